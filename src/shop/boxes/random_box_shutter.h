#pragma once
#include "platform/scene/component.h"

class TouchBox;

// Comes down over a prize, and is pulled up by a finger.
class RandomBoxShutter : public Component {
    COMPONENT(RandomBoxShutter)
public:
    void Init();  // up
    void ShutterClose() { m_moving = Close(); }
    void SetIcon();  // what lies behind it is ready: it can be pulled
    bool IsClose() const { return m_isClose; }

    void OnPress(bool press);
    void OnFrame() override;

private:
    void SetHeight(float y);
    void SetPullable(bool isPullable);
    float FingerHeight(glm::vec2 finger) const;  // in the interface's units
    void LetGo();
    Routine Open();
    Routine Close();

    bool m_isClose = false;
    bool m_isTouch = false;
    int m_TouchIndex = 0;
    float m_TouchPos = 0;  // where the pull began
    Routine m_moving;
    Ref<SceneObject> m_hint;  // how to pull
};
