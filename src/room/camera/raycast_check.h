#pragma once
#include "platform/scene/component.h"

class Camera;
class CharInfo;

// Taps on the room itself: one on an avatar opens the emotes towards that player, one on a pet or its tag strokes it.
class RaycastCheck : public Component {
    COMPONENT(RaycastCheck)
public:
    static Ref<CharInfo> AvatarUnder(const Camera& camera, glm::vec2 touch);  // or none

    void OnCreate() override;
    void OnFrame() override;
    void Cancel();  // the touch has become a zoom

private:
    void Press(glm::vec2 touch);
    void Release(glm::vec2 touch);
    void EndPick();

    Ref<SceneObject> m_avatar, m_pet, m_petTag;  // what the finger went down on
};
