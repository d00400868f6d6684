#include "avatar/wardrobe/quiz_desk.h"

#include "assets/asset_bundle_loader.h"
#include "avatar/model/char_info.h"
#include "core/tables/table_manager.h"
#include "core/widgets/character_window_loading.h"
#include "data/catalogue/item_records.h"
#include "platform/render/material.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/template/templates.h"

REFLECT(QuizDesk, Component)

static constexpr glm::vec3 AVATAR_PLACE{0, 0.05f, 0};

static std::shared_ptr<ABInfo> TextureOf(const AccessoryInfo& desk) {
    return TableManager::GetSharedTextureABInfo(desk.AssetName().str() + "_1");
}

void QuizDesk::Show(const AccessoryInfo& desk) {
    m_desk = &desk;
    m_building = LoadQuizTable();
}

bool QuizDesk::Remove() {
    if (!std::exchange(m_desk, nullptr)) return false;
    m_building.Stop();
    Scene::Destroy(std::exchange(m_frame, nullptr));
    if (auto loader = AssetBundleLoader::Present()) {
        if (m_load) loader->SetUnload(*m_load);
        for (const auto& address : m_loaded) loader->UnloadAsset(address);
    }
    m_loaded.clear();
    EndLoad();
    Object().SetPosition(AVATAR_PLACE);
    return true;
}

Routine QuizDesk::LoadQuizTable() {
    constexpr glm::vec3 OUT_OF_VIEW{-9999, 0, 0};
    co_await Until([this] { return !Object().Get<CharInfo>()->NowLoading(); });
    co_await NextFrame();  // the avatar's own loading display ends first
    if (auto display = CharacterWindowLoading::Inst()) display->StartLoading_NoImage();
    Object().SetPosition(AVATAR_PLACE);

    m_frame = Templates::Create("Quiz/Table_Frame");
    m_frame->Child(0).SetActive(false);
    m_frame->SetLocalPlace(OUT_OF_VIEW, FromEuler({-90, -172, 0}), Object().WorldScale());
    m_load = AssetBundleLoader::Inst()->ID();
    AssetBundleLoader::Inst()->LoadEncryptedAsset(m_desk->ABInfo, *m_load, {this, &QuizDesk::ModelArrived},
                                                  {this, &QuizDesk::EndLoad});
}

void QuizDesk::ModelArrived(Ref<SceneObject> model, int) {
    m_loaded.push_back(m_desk->ABInfo);
    if (!model) return EndLoad();
    model->SetParent(m_frame, false);
    model->SetLocalPlace(glm::vec3(0), FromEuler({90, 0, 0}), glm::vec3(1));
    auto texture = TextureOf(*m_desk);
    if (!texture) return Reveal();
    m_load = AssetBundleLoader::Inst()->ID();
    AssetBundleLoader::Inst()->LoadSharedTexture(texture, *m_load, nullptr, m_desk->AssetName(),
                                                 {this, &QuizDesk::TextureArrived}, {this, &QuizDesk::Reveal});
}

void QuizDesk::TextureArrived(std::shared_ptr<Material>, std::shared_ptr<Texture> texture, int, std::string) {
    m_loaded.push_back(TextureOf(*m_desk));
    Ref<MeshRenderer> mesh = m_frame->GetInChildren<MeshRenderer>();
    if (auto material = mesh ? mesh->OwnMaterial() : nullptr) material->SetMainTexture(std::move(texture));
    Reveal();
}

void QuizDesk::Reveal() {
    constexpr float KIDS_STOOL = 0.65f;
    const CharInfo& avatar = *Object().Get<CharInfo>();
    m_frame->SetLayerDeep(avatar.Layer);
    m_frame->SetPosition(Object().Position());
    if (avatar.IsKid()) Object().SetPosition(AVATAR_PLACE + glm::vec3(0, KIDS_STOOL * Object().WorldScale().x, 0));
    m_load.reset();
    if (auto display = CharacterWindowLoading::Inst()) display->EndLoading();
}

void QuizDesk::EndLoad() {
    if (!std::exchange(m_load, std::nullopt)) return;
    if (auto display = CharacterWindowLoading::Inst()) display->EndLoadingImmediately();
}
