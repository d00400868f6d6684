#include "avatar/wardrobe/quiz_desk_model.h"

#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/render/material.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"

REFLECT(QuizDeskModel, Component)

void QuizDeskModel::Load(const AccessoryInfo& desk) {
    m_desk = &desk;
    m_modelUse.LoadModel(desk.ABInfo, AssetUse::Source::Scrambled, {this, &QuizDeskModel::ModelArrived});
}

void QuizDeskModel::ModelArrived(Ref<SceneObject> model) {
    if (!model) return;
    m_model = model;
    model->SetParent(Object(), false);
    model->SetLocalPlace(glm::vec3(0), FromEuler({90, 0, 0}), glm::vec3(1));
    model->SetLayerDeep(Object().Layer());
    auto texture = TableManager::GetSharedTextureABInfo(m_desk->AssetName().str() + "_1");
    if (texture) m_textureUse.LoadTexture(texture, {this, &QuizDeskModel::TextureArrived});
}

void QuizDeskModel::TextureArrived(AssetUse::Picture texture) {
    Ref<MeshRenderer> mesh = texture && m_model ? m_model->GetInChildren<MeshRenderer>() : nullptr;
    if (auto material = mesh ? mesh->OwnMaterial() : nullptr) material->SetMainTexture(std::move(texture));
}
