/*
 * Shows one of a prop's looks and replays the effect that sits on it; EffectPlay does nothing
 * until SetType has found one.
 */
#include "room/emotes/emotion_object_controller.h"

#include "assets/particle_effects.h"
#include "platform/scene/scene_object.h"

REFLECT(EmotionObjectController, Component, FIELDS(ObjTypes))

void EmotionObjectController::OnCreate() {
    for (Ref<SceneObject> look : ObjTypes)
        if (look) look->SetActive(false);
}

void EmotionObjectController::SetType(int type) {
    if (type < 1 || size_t(type) > ObjTypes.size()) return;
    // Types count from 1, so type 3 shows ObjTypes[2].
    Ref<SceneObject> look = ObjTypes[size_t(type) - 1];
    if (!look) return;
    look->SetActive(true);
    currentEffectController = look->Get<EffectController>();
}

void EmotionObjectController::EffectPlay() {
    if (currentEffectController) currentEffectController->Play();
}
