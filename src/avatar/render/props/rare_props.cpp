/*
 * Fits the props of a rare accessory to the avatar and holds their animators still until Play sets
 * them off together. Fit binds a skinned prop to the body and hands the animator of a prop that
 * means no bone to Hold, which notes it in m_animators. Play starts those that still exist, then
 * the single controllers.
 */
#include "avatar/render/props/rare_props.h"

#include "assets/object_effects.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/materials/material_pass.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"

void RareProps::Fit(SceneObject& model, float scale, const std::string& bone) {
    MaterialPass::ShadersOnly().Run(model);
    model.SetParent(&Root());
    if (Body() && FirstShownIn<SkinnedRenderer>(model)) {
        if (BoneBinding::Bind(model, *Body(), {.isFirstMeshOnly = true, .scale = scale})) {
            BoneBinding::GatherChildren(model, *m_avatar.body.RootBone(), scale);
        } else {
            // Without a binding the prop rests at the root's origin.
            model.SetLocalPosition(glm::vec3(0));
            model.SetLocalEuler(glm::vec3(0));
        }
        BoneBinding::DropOwnSkeleton(model);
    }
    // A prop with a bone is finished here; one that means no bone goes to the root's origin at
    // full size, whatever the scale was.
    if (!BoneBinding::MeansNoBone(bone)) return;
    model.SetLocalPosition(glm::vec3(0));
    model.SetLocalScale(glm::vec3(1));
    Hold(FirstShownIn<Animator>(model));
}

void RareProps::Hold(Ref<Animator> animator) {
    if (!animator) return;
    animator->SetEnabled(false);
    // An animator held twice is listed once, so that Play triggers it once.
    std::erase_if(m_animators, [&](Ref<Animator> other) { return !other || other == animator; });
    m_animators.push_back(animator);
}

void RareProps::Play() {
    for (Ref<Animator> animator : m_animators) {
        if (!animator) continue;
        if (Ref<AppearObject_AddObj> appearing = animator->Object().Get<AppearObject_AddObj>()) {
            appearing->Play();
        } else {
            // Hold switched it off, so it has to be on again before it gets its trigger.
            animator->SetEnabled(true);
            animator->SetTrigger("Rare");
        }
    }
    m_avatar.controllers.PlaySingle();
}

void RareProps::LetWornAppear() {
    Ref<SceneObject> worn = m_avatar.accessories.Object(ACCESSORY_TYPE::RARE_2);
    if (Ref<AppearObject> appearing = worn ? worn->Get<AppearObject>() : nullptr) appearing->Play();
}
