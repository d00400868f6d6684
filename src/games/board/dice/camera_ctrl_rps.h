#pragma once
#include "platform/scene/scene_object.h"

class Camera;
class TweenAlpha;

// Films the board from above, or follows whose turn it is. It can darken all but what has been moved to the layer
// "TargetCamera".
class CameraCtrl_RPS : public Component {
    COMPONENT(CameraCtrl_RPS)
public:
    void OnCreate() override;
    void OnLateFrame() override;

    void SetTopViewTransform(Ref<SceneObject> place);
    void ChangeViwe();
    void ChangeTarget(Ref<SceneObject> target);

    void ShowBlind();
    void HideBlind();
    void ResetCaemra();  // bright, at once

private:
    glm::vec3 BehindTarget() const;
    Routine Brighten();

    Ref<Camera> m_cameraChar, m_cameraEnding;
    Ref<TweenAlpha> m_tweenBlind;
    Ref<SceneObject> m_tfCharacterView, m_tfTopView;
    float m_viewHeight = 0.5f, m_viewLenght = 12, m_targetMoveSmoothTime = 0.2f;

    Ref<SceneObject> m_tfTarget;
    bool m_isCharacterView = true, m_isChangeView = false, m_isChangeTarget = false;
    glm::vec3 m_followVelocity{0}, m_cameraVelocity{0}, m_turnVelocity{0};
    Routine m_brighten;
};
