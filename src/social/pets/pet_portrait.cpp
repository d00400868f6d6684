/*
 * Renders a pet's model into a texture that the picture widget shows. Show loads the model, Place
 * dresses it, puts it on the portrait's layer and aims the camera, and Play runs a clip on it.
 * Camera and picture are off until a pet stands there, and Clear turns them off again. Since the
 * camera and the model are scene objects of their own, they are destroyed by hand.
 */
#include "social/pets/pet_portrait.h"

#include "assets/asset_use.h"
#include "avatar/render/layers.h"
#include "avatar/render/materials/material_pass.h"
#include "avatar/render/materials/shared_textures.h"
#include "core/rules/custom_function_ui.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/ui/sprite.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(PetPortrait, Component, FIELDS(m_number, m_size, m_aimsAtHead))

PetPortrait::PetPortrait() = default;
// Both are defined here because unique_ptr needs the whole AssetUse to delete it, and the header
// only declares that class.
PetPortrait::~PetPortrait() = default;

void PetPortrait::OnCreate() {
    constexpr int SHARPNESS = 2;
    Ref<TextureWidget> picture = Object().Get<TextureWidget>();
    m_camera = Scene::Create("Pet_Camera").Add<Camera>();
    m_camera->SetOrthographic(true);
    m_camera->SetDepth(-10);
    // Twice the widget's size each way: a widget of 200 by 300 gets a target of 400 by 600.
    m_camera->SetTarget(
        std::make_shared<RenderTarget>(picture->Width() * SHARPNESS, picture->Height() * SHARPNESS, "pet"));
    m_camera->Object().SetActive(false);
    picture->SetTexture(m_camera->Target()->Picture());
    picture->SetEnabled(false);
}

void PetPortrait::OnDestroy() {
    Clear();
    if (m_camera) Scene::Destroy(m_camera->Object());
}

void PetPortrait::Clear() {
    // The model goes before the asset that it was loaded from, and m_model is already null while
    // it is destroyed.
    if (m_model) Scene::Destroy(*std::exchange(m_model, nullptr));
    // A Show that is still waiting sees by this that its asset is gone and returns without placing
    // anything.
    m_asset = nullptr;
    m_isLoading = false;
    if (m_camera) m_camera->Object().SetActive(false);
    if (Ref<TextureWidget> picture = Object().Get<TextureWidget>()) picture->SetEnabled(false);
}

Routine PetPortrait::Show(int accID) {
    // Comes before the lookup, so an unknown item leaves the portrait empty, not with the last
    // pet.
    Clear();
    const AccessoryInfo* item = ItemManager::Item()->GetAccItem(accID);
    if (!item) co_return;
    // Place and Play look up the pet's records by this number.
    m_accID = accID;
    m_isLoading = true;
    m_asset = std::make_unique<AssetUse>();
    auto arrived = [this](Ref<SceneObject> model) {
        m_model = model;
        m_isLoading = false;
    };
    m_asset->LoadModel(item->ABInfo, AssetUse::Source::Scrambled, {this, arrived});
    AssetUse* own = m_asset.get();
    co_await Until([this, own] { return !m_isLoading || m_asset.get() != own; });
    // A load may also end without a model; then camera and picture stay off.
    if (m_asset.get() != own || !m_model) co_return;
    Place();
}

void PetPortrait::Place() {
    // Away from the stage's floor; only the portrait's own layer tells it from the others that stand there.
    constexpr glm::vec3 CARD{0, -10, 0}, LOOKS{0, -2, 0};
    constexpr glm::vec3 FROM_ABOVE{0, 0.075f, -2};
    const AccessoryInfo& item = *ItemManager::Item()->GetAccItem(m_accID);
    for (Ref<Renderer> renderer : m_model->GetAllInChildren<Renderer>(true))
        m_model->GetOrAdd<SharedTextures>().Dye(*renderer, item.SharedTexture);
    MaterialPass::ForItem().Run(*m_model);
    m_model->SetEuler({0, 180, 0});
    m_model->SetPosition(m_aimsAtHead ? LOOKS : CARD);
    // Layer and mask must come from the same m_number, or the camera misses its pet. A number set
    // later counts from the next Place on.
    m_model->SetLayerDeep(GameLayers::PlayerRenderTarget(m_number));
    m_camera->SetLayerMask(1u << GameLayers::PlayerRenderTarget(m_number) |
                           Layers::Mask({"TargetCamera", "HIDEMASK_RndTarget"}));

    std::shared_ptr<PetInfo> pet = ItemManager::Item()->GetPetInfo(m_accID);
    // With an m_size of 0.5 and a pet_fovAdd of 0.1 the size is 0.6, and the picture spans 1.2
    // units from top to bottom.
    m_camera->SetOrthographicSize(m_size + (pet ? pet->pet_fovAdd : 0));
    Ref<SceneObject> head = Skeleton::FindBone(*m_model, "Bip01 Head");
    Ref<SkinnedRenderer> mesh = m_model->GetInChildren<SkinnedRenderer>(true);
    // Read after the model was moved, since these are places in the world. The head counts only if
    // it is asked for and found, then the middle of the mesh, then the model's own position.
    glm::vec3 aim = m_aimsAtHead && head ? head->Position() : mesh ? mesh->Middle() : m_model->Position();
    if (pet) aim += pet->CardAddPos();
    // An aim at (0, -10, 0) puts the camera at (0, -9.925, -2).
    m_camera->Object().SetPosition(aim + FROM_ABOVE);
    // Switched on last, when model, layer and camera are in place.
    m_camera->Object().SetActive(true);
    Object().Get<TextureWidget>()->SetEnabled(true);
}

// In whole seconds, as everything that waits for it counts.
float PetPortrait::LengthOf(const PetInfo& pet, const std::string& clip) {
    constexpr int FRAMES_PER_SECOND = 30;
    // Whole numbers are divided before the cast: 100 frames give 3 seconds, 29 give 0.
    return float(pet.GetFrame(clip) / FRAMES_PER_SECOND);
}

float PetPortrait::Play(const std::string& clip) {
    Ref<Animator> animator = m_model ? m_model->GetInChildren<Animator>(true) : nullptr;
    std::shared_ptr<PetInfo> pet = ItemManager::Item()->GetPetInfo(m_accID);
    // The clip starts only if the animator and the pet's record are both there, as the length
    // comes from the record.
    if (!animator || !pet || !animator->Play(clip)) return 0;
    // The controller is optional; where there is one, it learns which clip now runs.
    if (Ref<PetAnimationController> controller = m_model->Get<PetAnimationController>()) controller->Started(clip);
    return LengthOf(*pet, clip);
}
