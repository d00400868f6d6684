#pragma once
#include "platform/scene/component.h"

class PopJoystick;
class WaitingRoomShortCut;

// Brings up a stick wherever a finger rests on the room. While the interface is hidden, it keeps that stick and the
// shortcuts on show.
class UIRestore : public Component {
    COMPONENT(UIRestore)
public:
    static Ref<UIRestore> Inst() { return inst; }
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    void LockJoystick(bool isLocked);
    void CancelTouch(bool immediately);
    glm::vec3 GetStickPos() const;
    void RestoreUI(bool isRestore);
    void SetJoystickParent(Ref<SceneObject> parent);

private:
    Routine Hold(glm::vec2 touch);

    static inline Ref<UIRestore> inst;

    Ref<PopJoystick> m_Joystic;
    Ref<WaitingRoomShortCut> m_ShortCut;
    bool m_isTouch = false;
    Routine m_holding;
};
