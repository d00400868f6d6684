#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"

class Panel;
class ScrollView;

// Moves an object to a place, fast at first and ever slower, and disables itself there.
class SpringPosition : public Component {
    COMPONENT(SpringPosition)
public:
    // Uses the object's own one when it has one.
    static SpringPosition& Begin(SceneObject& object, glm::vec3 target, float strength = 10);

    glm::vec3 Target() const { return m_target; }
    void SetTarget(glm::vec3 target) { m_target = target; }
    float Strength() const { return m_strength; }
    CallbackList& FinishedHandlers() { return m_onFinished; }

    void OnFrame() override;

private:
    glm::vec3 m_target{0};
    float m_strength = 10;
    bool m_isInWorld = false;
    bool m_ignoresTimeScale = false;
    CallbackList m_onFinished;
};

// Scrolls a clipped panel to a place: the panel moves one way, its region the other.
class SpringPanel : public Component {
    COMPONENT(SpringPanel)
public:
    static SpringPanel& Begin(SceneObject& panel, glm::vec3 target, float strength = 10);
    static Ref<SpringPanel> Current();  // the one whose handlers run

    glm::vec3 Target() const { return m_target; }
    void SetTarget(glm::vec3 target) { m_target = target; }
    CallbackList& FinishedHandlers() { return m_onFinished; }

    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual void AdvanceTowardsPosition();
    // Moves the panel there at once, with its region and the scroll bars.
    void MovePanel(glm::vec3 position);
    void Finish();
    virtual void RunFinished() { m_onFinished.Run(); }

    glm::vec3 m_target{0};
    float m_strength = 10;
    CallbackList m_onFinished;
    Ref<Panel> m_panel;
    Ref<ScrollView> m_scrollView;
};
