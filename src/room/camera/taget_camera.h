#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/component.h"

class Camera;

// Slides the room's camera along the walking zone to keep its own object in view: the player's avatar, or a spectator's
// ObserverTaget. It moves aside for a half window.
class TagetCamera : public Component {
    COMPONENT(TagetCamera)
public:
    void OnStart() override;
    void OnLateFrame() override;

    void SetTarget(Ref<SceneObject> target);  // the middle of a group emote
    void Untarget();
    void SmoothMovingCamera();  // glides to its target; touches are off meanwhile
    void RoughMovingCamera();
    bool IsGliding() const { return m_smoothMoving; }

private:
    void OpenHalfPopup(bool isOpen) { m_isOpen = isOpen; }
    void SlideGap(float zoom, float targetDepth);
    float Follow(float rig, float goal);
    float KeepInZone(float rig, float zoom, float target);

    Ref<SceneObject> m_CamTR, m_TR;
    Ref<Camera> m_Cam;
    float Min_X = 0, Max_X = 0;
    float m_Gap = 0;     // how far it stands aside
    float tempVecX = 3;  // from where it returns to the left limit
    float m_glideSpeed = 0;
    bool m_isOpen = false, m_smoothMoving = false, m_onChangeTarget = false;
    Busy m_noTouch;
};

// What a spectator steers in place of an avatar. Nobody sees it.
class ObserverTaget : public Component {
    COMPONENT(ObserverTaget)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void SetMove(glm::vec3 direction);
    void SetStop() { m_isMove = false; }

    bool m_isMove = false;
    glm::vec3 m_Rot{0};  // per second
    glm::vec3 m_min{0}, m_max{0};
};
