#include "shop/boxes/package_box_ui.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "requests/user_info_types.h"
#include "shop/boards/draw_prize.h"
#include "shop/shop_records.h"

REFLECT(PackageBoxUI, BoxUI_Base, FIELDS(IconBase, CongratSprite, m_row, m_buttons, m_skip))

// The icons' places are in units of their row, which is scaled to the window.
static constexpr float GAP = 20, FIRST_Y = -30, LAST_Y = -20;

void PackageBoxUI::OnCreate() {
    BoxUI_Base::OnCreate();
    m_inst = this;
    EventHub::OnPackageBoxSuccess.Add(this, &PackageBoxUI::PackageBoxSuccess);
}

void PackageBoxUI::SetBox(int boxID) {
    m_List = ItemManager::Item()->GetPackageBox(boxID);
    CongratSprite->Object().SetActive(false);
    m_skip->SetActive(false);
    m_buttons->SetActive(true);
}

void PackageBoxUI::Open() {
    if (m_isOpen) return;
    BoxUI_Base::Open();
    ItemManager::Func()->UseItem(m_ID, ItemUseType::PackageBox);
}

void PackageBoxUI::PackageBoxSuccess(bool isSuccess) {
    if (!IsShown() || !m_isOpen) return;
    if (!isSuccess) {
        m_isOpen = false;
        return FadeMusicIn();
    }
    constexpr float SCALE = 8, WIDEST = 46;  // of all icons together
    float scale = std::min(SCALE, WIDEST / float(std::max<size_t>(m_List.size(), 1)));
    m_row->SetLocalScale(glm::vec3(scale));
    m_row->SetLocalPosition({GAP / 2 * scale, -LAST_Y * scale, 0});
    for (const auto& content : m_List) AddIcon(*content);
    m_buttons->SetActive(false);
    m_skip->SetActive(true);
    m_animation = BoxAnimation();
}

void PackageBoxUI::AddIcon(const BoxItemInfo& content) {
    Ref<DrawPrizeView> icon = Scene::Copy(IconBase->Object(), *m_row).Get<DrawPrizeView>();
    icon->Object().SetActive(true);
    icon->Object().Get<Panel>()->SetAlpha(0);
    icon->Show({int(content.ItemType), content.ItemSeq, int(content.Day)});
    m_IconList.push_back(icon);
}

glm::vec3 PackageBoxUI::PlaceOf(size_t icon, float y) const {
    return {GAP * float(icon) - GAP / 2 * float(m_IconList.size()), y, 0};
}

// ---- The opening

Routine PackageBoxUI::BoxAnimation() {
    constexpr std::pair<float, float> RISE[] = {{0.1f, -28}, {0.3f, -26}, {0.5f, -24}, {0.8f, -22}, {1, LAST_Y}};
    m_PlayingAnimation = true;
    for (int i = 9; i >= 0; --i) {
        BoxAni->SetAlpha(float(i) / 10);
        co_await Seconds(0.05);
    }
    BoxAni->Object().SetActive(false);
    BoxAni->SetAlpha(1);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    CongratSprite->Object().SetActive(true);
    CongratSprite->ResetToBeginning();
    CongratSprite->PlayForward();
    co_await Seconds(CongratSprite->Duration());
    for (size_t i = 0; i < m_IconList.size(); ++i) {
        m_IconList[i]->Object().SetLocalPosition(PlaceOf(i, FIRST_Y));
        for (auto [alpha, y] : RISE) {
            co_await Seconds(0.1);
            m_IconList[i]->Object().Get<Panel>()->SetAlpha(alpha);
            m_IconList[i]->Object().SetLocalPosition(PlaceOf(i, y));
        }
        co_await Seconds(0.5);
    }
    m_PlayingAnimation = false;
    FadeMusicIn();
    co_await EndSoon();
}

Routine PackageBoxUI::EndSoon() {
    co_await Seconds(3);
    SetInit();
}

void PackageBoxUI::EndAni() {
    BoxAni->Object().SetActive(false);
    CongratSprite->Object().SetActive(true);
    CongratSprite->SetEnabled(false);
    CongratSprite->Object().SetLocalScale(glm::vec3(1));
    for (size_t i = 0; i < m_IconList.size(); ++i) {
        m_IconList[i]->Object().SetLocalPosition(PlaceOf(i, LAST_Y));
        m_IconList[i]->Object().Get<Panel>()->SetAlpha(1);
    }
}

void PackageBoxUI::Skip() {
    if (!m_isOpen) return;
    m_animation.Stop();
    if (!std::exchange(m_PlayingAnimation, false)) return SetInit();
    EndAni();
    m_animation = EndSoon();
}

void PackageBoxUI::SetInit() {
    m_PlayingAnimation = false;
    for (const Ref<DrawPrizeView>& icon : std::exchange(m_IconList, {})) Scene::Destroy(&icon->Object());
    BoxUI_Base::SetInit();
}
