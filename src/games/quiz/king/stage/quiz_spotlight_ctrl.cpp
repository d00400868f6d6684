/*
 * Moves the stage's single spotlight to a target and fades it in, or parks it far off the stage,
 * where it also starts.
 */
#include "games/quiz/king/stage/quiz_spotlight_ctrl.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"

REFLECT(QuizSpotlightCtrl, Component, FIELDS(goSpotlight))

void QuizSpotlightCtrl::OnCreate() {
    animSpotlight = goSpotlight->GetAllInChildren<Animator>(true);
    HideSpotlight();
}

// Takes the target's position once; the light doesn't follow if the target moves later.
void QuizSpotlightCtrl::ShowSpotlight(const SceneObject& target) {
    Object().SetPosition(target.Position());
    for (const Ref<Animator>& animator : animSpotlight) {
        animator->ResetTrigger("FadeIn");
        animator->SetTrigger("FadeIn");
    }
}

void QuizSpotlightCtrl::HideSpotlight() {
    Object().SetPosition({-9999, 0, 0});
    for (const Ref<Animator>& animator : animSpotlight) animator->Play("");
}
