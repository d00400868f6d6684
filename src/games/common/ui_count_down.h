#pragma once
#include "platform/scene/component.h"

class Label;

// Counts whole seconds down on a label, by the game's own clock, and hides at its end. Its owner hides it at first.
class UICountDown : public Component {
    COMPONENT(UICountDown)
public:
    void OnFrame() override;

    void CountStart(float seconds);
    void Pause(bool isPaused) { m_isPause = isPaused; }
    void Hide();  // it is done then, too
    bool IsDone() const { return m_left <= 0; }

private:
    void Show();

    Ref<Label> m_lbNum;
    float m_left = 0;
    bool m_isPause = false;
};
