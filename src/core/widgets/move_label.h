#pragma once
#include "platform/scene/component.h"

class Label;

// Lets a text that is too long for its field run through the field again and again. The label lies below its object.
class MoveLabel : public Component {
    COMPONENT(MoveLabel)
public:
    void OnCreate() override { CheckMove(); }
    void OnEnable() override { CheckMove(); }
    void OnFrame() override;

    std::string Text();
    void SetText(const std::string& text);
    Ref<Label> GetLabel();
    void CheckMove();  // after the text or its look has changed
    bool PauseText() const { return m_PauseText; }
    void SetPauseText(bool isPaused) { m_PauseText = isPaused; }

private:
    Ref<Label> m_Label;
    float m_MoveCount = 328;  // the field's width
    float m_Speed = 60;       // units a second
    bool m_PauseText = false;
    bool m_isMoving = false;
    float m_StartPos = 0, m_EndPos = 0;
};
