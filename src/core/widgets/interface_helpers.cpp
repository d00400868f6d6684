/*
 * Small helpers for interface objects: one holds an object on a named layer, one ties callback
 * lists to the steps of its life, and one scales it in and out with tweens.
 */
#include "core/widgets/interface_helpers.h"

#include "core/rules/custom_function_ui.h"
#include "platform/scene/scene.h"
#include "platform/ui/tweens.h"

REFLECT(FixedLayer, Component, FIELDS(Layer))
REFLECT(MonoEventTrigger, Component, FIELDS(onAwake, onEnable, onStart, onDisable, onDestroy))
REFLECT(UIScaleAnimation, Component, FIELDS(duration, startDelay, scaleTo, animationCurve), METHODS(Open, Close))

void FixedLayer::OnCreate() {
    m_Layer = Layers::Index(Layer);
}

void FixedLayer::OnFrame() {
    if (Object().Layer() != m_Layer) CustomFunction::ChangeLayer(Object(), Layer);
}

void UIScaleAnimation::OnStart() {
    Object().SetLocalScale(glm::vec3(0));
}

void UIScaleAnimation::Open() {
    // The default curve reaches 1.2 after 0.7 of the duration, 0.14 of 0.2 seconds, and settles at
    // 1.
    TweenScale& tween = TweenScale::Begin(Object(), duration, scaleTo, startDelay);
    tween.SetMethod(Tween::Method::Linear);
    tween.SetCurve(animationCurve);
}

void UIScaleAnimation::Close() {
    TweenScale& tween = TweenScale::Begin(Object(), duration, glm::vec3(0), startDelay);
    tween.SetMethod(Tween::Method::EaseIn);
    // Sets a straight curve, so that the overshoot used by Open has no part in the way back.
    tween.SetCurve(Curve::Linear(0, 0, 1, 1));
}
