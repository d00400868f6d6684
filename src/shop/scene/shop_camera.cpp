#include "shop/scene/shop_camera.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/template/templates.h"

REFLECT(ShopCamera, CharacterWindowUI)
REFLECT(ShopBG, Component)

ShopCamera::ShopCamera() {
    m_charName = "Shop_Char";
    m_resetHeight = 0.95f;
    m_MaxZoom = 22;
}

void ShopCamera::OnCreate() {
    CharacterWindowUI::OnCreate();
    EventHub::OnChangeAcc.Add(this, &ShopCamera::OnChangeAcc);
}

void ShopCamera::Reposition() {
    if (!m_CharInfo) return;
    m_placing.Stop();
    m_placing = Place();
}

Routine ShopCamera::Place() {
    co_await Until([this] { return !NowLoading(); });
    co_await EndOfFrame();
    m_FaceY = m_CharInfo->FaceHeight();
    CharacterPos();
    CheckLimit();
}

void ShopCamera::CharacterPos() {
    float scale = m_CharInfo->m_Gender == GENDER::FEMALE ? 0.7f : 0.67f;
    m_Char->SetLocalScale(glm::vec3(scale));
    m_Char->SetLocalPosition({0, 0.05f, 0});
    m_isKid = m_CharInfo->IsKid();
    m_AddMaxY = m_CharInfo->MaxHeight() * scale;
}

// The closer the camera is, the further it may move. Where the bounds cross, the last one holds.
void ShopCamera::CheckLimit() {
    constexpr float FROM_AFAR = 0.955f;
    float view = FieldOfView(), closeness = m_MinZoom - view;
    if (closeness == 0) return SetCameraHeight(FROM_AFAR);
    float height = std::min(GetCameraHeight(), (m_AddMaxY - 1) / 24 * closeness + FROM_AFAR);
    height = std::max(height, 0.95f - closeness * 0.02f);
    SetCameraHeight(std::min(height, 2.1f - 0.03f * view));
}

void ShopCamera::OnChangeAcc(bool isEquip) {
    if (isEquip && RotationLock()) m_Char->SetEuler({0, 180, 0});
}

// ---- Behind it

void ShopBG::OnCreate() {
    Ref<SceneObject> root = UIManager::Inst()->UIRoot();
    for (auto [room, name] : {std::pair(&Shop, "Prefab/BG/M_Shop_bg"), {&Closet, "Prefab/BG/M_Closet_bg"}}) {
        *room = Templates::Create(name, root);
        SceneManager::Inst()->GameObject_AddScene(*room);
    }
    EventHub::OnShopButton.Add(this, &ShopBG::OnShopButton);
    EventHub::OnInvenButton.Add(this, &ShopBG::OnClosetButton);
}

void ShopBG::Show(bool isCloset) {
    Shop->SetActive(!isCloset);
    Closet->SetActive(isCloset);
}
