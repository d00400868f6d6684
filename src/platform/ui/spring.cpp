/*
 * Moves objects to a target by covering a part of the remaining distance in each frame, then
 * disables itself and runs its handlers. SpringPosition moves just the object; SpringPanel also
 * shifts the clip region and updates the scroll bars. Begin starts either one, or redirects the
 * one that is already there.
 */
#include "platform/ui/spring.h"

#include "platform/scene/time.h"
#include "platform/ui/handlers.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/ui_tools.h"

REFLECT(SpringPosition, Component, FIELDS(m_target, m_strength, m_isInWorld, m_ignoresTimeScale, m_onFinished))
REFLECT(SpringPanel, Component, FIELDS(m_target, m_strength, m_onFinished))

static Ref<SpringPanel> s_currentSpring;

// Only the target and strength are replaced; the space, the choice of time and the handlers stay
// as they were.
SpringPosition& SpringPosition::Begin(SceneObject& object, glm::vec3 target, float strength) {
    SpringPosition& spring = object.GetOrAdd<SpringPosition>();
    spring.m_target = target;
    spring.m_strength = strength;
    spring.SetEnabled(true);
    return spring;
}

void SpringPosition::OnFrame() {
    SceneObject& object = Object();
    glm::vec3 position = m_isInWorld ? object.Position() : object.LocalPosition();
    float part = UiTools::SpringPart(m_strength, m_ignoresTimeScale ? Time::UnscaledDelta() : Time::Delta());
    position = glm::mix(position, m_target, part);
    // In the world a unit of the interface is about a three hundredth.
    bool isThere = glm::distance(position, m_target) < (m_isInWorld ? 0.0003f : 0.1f);
    // A part of the rest never quite arrives, so the last bit is a jump to the exact target.
    if (isThere) position = m_target;
    if (m_isInWorld)
        object.SetPosition(position);
    else
        object.SetLocalPosition(position);
    if (!isThere) return;
    // Disabled before the handlers run, so that one of them can call Begin again without being
    // switched off afterwards.
    SetEnabled(false);
    m_onFinished.Run();
}

Ref<SpringPanel> SpringPanel::Current() {
    return s_currentSpring;
}

SpringPanel& SpringPanel::Begin(SceneObject& panel, glm::vec3 target, float strength) {
    SpringPanel& spring = panel.GetOrAdd<SpringPanel>();
    spring.m_target = target;
    spring.m_strength = strength;
    spring.SetEnabled(true);
    return spring;
}

// Either may be absent; MovePanel then skips its part.
void SpringPanel::OnCreate() {
    m_panel = Object().Get<Panel>();
    m_scrollView = Object().Get<ScrollView>();
}

void SpringPanel::OnFrame() {
    AdvanceTowardsPosition();
}

void SpringPanel::MovePanel(glm::vec3 position) {
    SceneObject& object = Object();
    // Taken before the object moves, as the clip offset needs the difference.
    glm::vec3 way = position - object.LocalPosition();
    object.SetLocalPosition(position);
    if (m_panel) m_panel->SetClipOffset(m_panel->ClipOffset() - glm::vec2(way));
    if (m_scrollView) m_scrollView->UpdateScrollBars();
}

// Runs on unscaled time, so a paused or slowed game does not hold up scrolling.
void SpringPanel::AdvanceTowardsPosition() {
    glm::vec3 position =
        glm::mix(Object().LocalPosition(), m_target, UiTools::SpringPart(m_strength, Time::UnscaledDelta()));
    bool isThere = glm::distance(position, m_target) < 0.1f;
    MovePanel(isThere ? m_target : position);
    if (!isThere) return;
    Finish();
}

void SpringPanel::Finish() {
    SetEnabled(false);
    // Lets handlers find this spring through Current.
    CurrentScope scope(s_currentSpring, this);
    RunFinished();
}
