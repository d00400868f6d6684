#include "games/party/suika/tuning/suika_stick.h"

#include "games/party/suika/ingame_manager_suika.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(SuikaStick, Component, FIELDS(m_ground, m_stick, m_label))

void SuikaStick::OnStart() {
    m_radius = float(m_ground->Get<Widget>()->Width()) / 2;
    EventListener& touches = EventListener::On(*m_ground);
    touches.Press.Add(this, [this](SceneObject*, bool isPressed) { EventPress(isPressed); });
    touches.Drag.Add(this, [this](SceneObject*, glm::vec2) { EventDrag(); });
}

glm::vec3 SuikaStick::GetMoveVecter() const {
    return m_stick->LocalPosition() - m_ground->LocalPosition();
}

glm::vec3 SuikaStick::CheckRadius(glm::vec3 point) const {
    constexpr float NOWHERE = 1e-5f;
    glm::vec3 centre = m_ground->LocalPosition(), way = point - centre;
    float length = glm::length(way);
    return length <= NOWHERE ? centre : centre + way / length * std::min(length, m_radius);
}

void SuikaStick::Follow() {
    const std::shared_ptr<UiTouch>& touch = UiInput::CurrentTouch();
    if (!touch) return;
    glm::vec3 point(UiTools::FromScreen(touch->position, Object()), 0);
    m_stick->SetLocalPosition({CheckRadius(point).x, m_ground->LocalPosition().y, 0});
    if (m_label)
        m_label->SetText(fmt::format("{:.1f}, {:.1f}", m_stick->LocalPosition().x, m_stick->LocalPosition().y));
}

void SuikaStick::EventPress(bool isPressed) {
    if (isPressed)
        Follow();
    else
        m_stick->SetLocalPosition(m_ground->LocalPosition());
    InGameManager_Suika::EventDelegate(eSuika_Param::TOUCH, isPressed ? "on" : "off");
}

void SuikaStick::EventDrag() {
    Follow();
    InGameManager_Suika::EventDelegate(eSuika_Param::TOUCH, "drag");
}
