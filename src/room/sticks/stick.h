#pragma once
#include "platform/scene/component.h"

class CharCtrl;

// A knob ("Inner") in a ring ("Out") that walks the player's avatar, or a spectator's camera.
class Stick : public Component {
    COMPONENT(Stick)
public:
    // Of both sticks of the room, where there are any.
    static void CancelAll(bool immediately);
    static void UnlockAll();

    void OnCreate() override;
    void Lock(bool isLocked) { m_isLock = isLocked; }   // it tells its direction, but nobody walks
    glm::vec2 Direction() const { return m_StickPos; }  // zero while it rests

protected:
    void Grab();
    void Steer(glm::vec2 touch);  // in pixels
    void CenterKnob();
    void StopSoon();
    void StopWalking(bool immediately);
    Ref<CharCtrl> Target() const;
    static bool IsSpectator();
    virtual void OnDeadZone() {}

    Ref<SceneObject> m_OutCircle, m_InnerCircle;
    glm::vec2 m_StickPos{0};
    bool m_isWalk = false;
    bool m_isImmediatelyStop = false;

private:
    void Walk(glm::vec3 direction);
    void StopInvoke() { StopWalking(m_isImmediatelyStop); }

    float m_dist = 0;      // how far the knob travels
    glm::vec2 m_taken{0};  // the last direction that counted
    bool m_isStopInvoke = false;
    bool m_isLock = false;
};
