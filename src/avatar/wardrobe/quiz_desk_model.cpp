#include "avatar/wardrobe/quiz_desk_model.h"

#include "assets/asset_bundle_loader.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/render/material.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"

REFLECT(QuizDeskModel, Component)

static std::shared_ptr<ABInfo> TextureOf(const AccessoryInfo& desk) {
    return TableManager::GetSharedTextureABInfo(desk.AssetName().str() + "_1");
}

void QuizDeskModel::OnDestroy() {
    auto loader = AssetBundleLoader::Present();
    if (!loader) return;
    if (m_load) loader->SetUnload(*m_load);
    for (const auto& address : m_loaded) loader->UnloadAsset(address);
}

void QuizDeskModel::Load(const AccessoryInfo& desk) {
    m_desk = &desk;
    m_load = AssetBundleLoader::Inst()->ID();
    AssetBundleLoader::Inst()->LoadEncryptedAsset(desk.ABInfo, *m_load, {this, &QuizDeskModel::ModelArrived},
                                                  {this, &QuizDeskModel::End});
}

void QuizDeskModel::ModelArrived(Ref<SceneObject> model, int) {
    m_loaded.push_back(m_desk->ABInfo);
    if (!model) return End();
    m_model = model;
    model->SetParent(Object(), false);
    model->SetLocalPlace(glm::vec3(0), FromEuler({90, 0, 0}), glm::vec3(1));
    model->SetLayerDeep(Object().Layer());
    auto texture = TextureOf(*m_desk);
    if (!texture) return End();
    m_load = AssetBundleLoader::Inst()->ID();
    AssetBundleLoader::Inst()->LoadSharedTexture(texture, *m_load, nullptr, m_desk->AssetName(),
                                                 {this, &QuizDeskModel::TextureArrived}, {this, &QuizDeskModel::End});
}

void QuizDeskModel::TextureArrived(std::shared_ptr<Material>, std::shared_ptr<Texture> texture, int, std::string) {
    m_loaded.push_back(TextureOf(*m_desk));
    Ref<MeshRenderer> mesh = m_model ? m_model->GetInChildren<MeshRenderer>() : nullptr;
    if (auto material = mesh ? mesh->OwnMaterial() : nullptr) material->SetMainTexture(std::move(texture));
    End();
}
