/*
 * Takes a loaded model onto the avatar in one of two ways: FitBoned binds it to the body's
 * skeleton, while FitIndependent hangs it under the root with its own bones. In both, dyes go on
 * before the materials are refreshed. Heights for the name tag are filed under the model's name,
 * so TakeOff must run while the slot still holds the model. Rigged models are also listed, so that
 * RigAgain can bind them to a new skeleton.
 */
#include "avatar/render/outfit/model_fitter.h"

#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/effects/followers.h"
#include "avatar/render/materials/shared_textures.h"
#include "data/catalogue/item_records.h"
#include "platform/device/culture.h"
#include "platform/stage/skinned_renderer.h"

ModelFitter::Fit ModelFitter::Fit::Of(const EquipInfo& item) {
    return {.item = &item, .height = item.NametagHeight};
}

void ModelFitter::FitBoned(SceneObject& model, const Fit& fit) {
    // The height and the shoes are recorded before the name tag is placed, so that it can take
    // them into account.
    m_avatar.heights.Add(model.Name(), fit.height);
    if (fit.hasShoes || Culture::ContainsIgnoreCase(model.Name(), "shoes")) m_avatar.body.MeasureShoes(model);
    m_avatar.overhead.PlaceNameTag();
    m_avatar.controllers.Register(model, fit.role, false);

    model.SetPosition(Body()->Position());
    model.SetParent(&Root());
    model.SetLocalScale(glm::vec3(1));
    model.SetLayerDeep(Root().Layer());
    if (fit.item) Dye(model, *fit.item, false);
    m_avatar.materials.Refresh(model, fit.isFace);

    // The model's own skeleton goes last, once the meshes use the body's bones and the children
    // have been gathered. A pet isn't bound, so it still needs its own bones and keeps them.
    if (!fit.isPet) BoneBinding::Bind(model, *Body());
    BoneBinding::GatherChildren(model, *m_avatar.body.RootBone());
    if (!fit.isPet) BoneBinding::DropOwnSkeleton(model);
}

bool ModelFitter::FitIndependent(SceneObject& model, const EquipInfo& item, bool isRide) {
    model.SetParent(&Root());
    model.SetLocalEuler(glm::vec3(0));
    model.SetLayerDeep(Root().Layer());
    // A model without a shown renderer gets no controllers and no dyes, and the caller learns of
    // it: Ride::Attach then doesn't take it as its ride.
    bool showsSomething = bool(FirstShownIn<Renderer>(model));
    if (showsSomething) {
        m_avatar.controllers.Register(model, std::nullopt, isRide);
        Dye(model, item, true);
    }
    m_avatar.materials.Refresh(model);
    return showsSomething;
}

void ModelFitter::Dye(SceneObject& model, const EquipInfo& item, bool isIndependent) {
    if (item.SharedTexture.empty()) return;
    SharedTextures& textures = m_avatar.materials.TexturesOf(model);
    for (Ref<Renderer> renderer : ShownIn<Renderer>(model)) {
        // On a boned model only the skinned meshes take the dye; an independent one is dyed on
        // whatever renderer it shows.
        if (!isIndependent && !renderer->Class().IsA(SkinnedRenderer::StaticClass())) continue;
        textures.Dye(*renderer, item.SharedTexture);
        if (isIndependent) textures.DyeByNumber(*renderer, item.SharedTexture);
    }
}

void ModelFitter::Redye(HeldModel& held, const EquipInfo& item, bool isIndependent) {
    // The new item is noted even when there is no model to dye.
    held.item = &item;
    if (!held.object) return;
    SceneObject& model = *held.object;
    // Only an entry that exists is renewed, because FitIndependent files no height and its models
    // shouldn't gain one here.
    if (m_avatar.heights.Has(model.Name())) m_avatar.heights.Add(model.Name(), item.NametagHeight);
    m_avatar.overhead.PlaceNameTag();
    // The old dyes are undone first. If the new item has no SharedTexture, Dye returns at once and
    // the model is left with its own textures.
    m_avatar.materials.TexturesOf(model).Undo();
    Dye(model, item, isIndependent);
    m_avatar.materials.Refresh(model);
}

// It came in a bundle of its own, or it is a part of the model.
void ModelFitter::AddParticle(HeldModel& held) {
    const EquipInfo& item = *held.item;
    if (item.AddParticle_ParticleName.empty()) return;
    Ref<SceneObject> bone = m_avatar.body.FindBone(item.AddParticle_BipName);
    Ref<SceneObject> particle = held.particle;
    if (particle) {
        // The avatar's bone comes first, then one of that name in the model, and failing both the
        // particle hangs on the model itself.
        Ref<SceneObject> own = bone ? nullptr : Skeleton::FindBone(*held.object, item.AddParticle_BipName);
        particle->SetParent(own ? own : held.object, false);
        particle->SetLayerDeep(held.object->Layer());
        particle->SetActive(true);
    } else {
        particle = Skeleton::FindBone(*held.object, item.AddParticle_ParticleName);
    }
    // The follower is needed only for a bone of the avatar; a particle hung on the model moves
    // with it already.
    if (!particle || !bone) return;
    // Read before the follower is added, while the rotation is still the particle's own.
    glm::quat tilt = particle->LocalRotation();
    particle->Add<CharRnd_AddParticlePos>().TargetTransform(bone);
    if (held.particle) particle->SetLocalRotation(tilt);  // as it was made, so that it may spray upwards
}

void ModelFitter::TakeOff(ModelSlot& slot) {
    // The name has to be read before the slot lets the model go.
    if (Ref<SceneObject> model = slot.Object()) m_avatar.heights.Remove(model->Name());
    slot.TakeOff();
}

void ModelFitter::Rig(SceneObject& model, float height) {
    FitBoned(model, {.height = height});
    // Models that have gone since are dropped here, so that the list doesn't grow with dead
    // entries.
    std::erase(rigged, nullptr);
    rigged.emplace_back(model);
}

void ModelFitter::RigAgain() {
    // Only the binding is renewed; heights, controllers and materials stay as Rig left them.
    for (Ref<SceneObject> model : rigged)
        if (model && Body()) BoneBinding::Bind(*model, *Body());
}
