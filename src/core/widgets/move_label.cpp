/*
 * Moves a label leftwards through a field of m_MoveCount units if it is at least that wide.
 * CheckMove measures the label and sets both ends of the run; OnFrame moves it and jumps back to
 * the start.
 */
#include "core/widgets/move_label.h"

#include "platform/scene/time.h"
#include "platform/ui/label.h"

REFLECT(MoveLabel, Component, FIELDS(m_Label, m_MoveCount, m_Speed, m_PauseText))

Ref<Label> MoveLabel::GetLabel() {
    if (!m_Label) m_Label = Object().GetInChildren<Label>(true);
    return m_Label;
}

std::string MoveLabel::Text() {
    return GetLabel() ? m_Label->Text() : "";
}

void MoveLabel::SetText(const std::string& text) {
    if (!GetLabel()) return;
    m_Label->SetText(text);
    CheckMove();
}

void MoveLabel::CheckMove() {
    if (!GetLabel()) return;
    SceneObject& object = m_Label->Object();
    float width = float(m_Label->Width()), y = object.LocalPosition().y;
    m_isMoving = width >= m_MoveCount;
    // For a label placed by its middle these are the points just outside the field: a width of 400
    // gives 364 and -364.
    m_StartPos = (m_MoveCount + width) / 2;
    m_EndPos = -m_StartPos;
    // The first run begins further in, at 72 for that width, so the text is in view at once.
    object.SetLocalPosition({m_isMoving ? width - m_MoveCount : 0, y, 0});
}

void MoveLabel::OnFrame() {
    if (m_PauseText || !m_isMoving || !m_Label) return;
    SceneObject& object = m_Label->Object();
    glm::vec3 position = object.LocalPosition();
    position.x -= m_Speed * Time::Delta();
    object.SetLocalPosition(position.x < m_EndPos ? glm::vec3(m_StartPos, 0, 0) : glm::vec3(position.x, 0, position.z));
}
