#pragma once
#include "platform/scene/component.h"

class Animator;

// The one spotlight of the quiz's stage.
class QuizSpotlightCtrl : public Component {
    COMPONENT(QuizSpotlightCtrl)
public:
    void OnCreate() override;
    void ShowSpotlight(const SceneObject& target);
    void HideSpotlight();

private:
    Ref<SceneObject> goSpotlight;
    std::vector<Ref<Animator>> animSpotlight;
};
