#pragma once
#include "platform/scene/component.h"

class Label;

// A number that counts up point by point, and glows meanwhile.
class Dancefighter_AddScore : public Component {
    COMPONENT(Dancefighter_AddScore)
public:
    void OnFrame() override;
    void SetScore(int prev, int cur);

private:
    void ShowNumber();
    void Glow();

    Ref<Label> m_label;
    int m_shown = 0, m_target = 0;
    float m_time = 0;   // since the last point
    float m_glows = 0;  // since the first
    bool m_isPlay = false;
};
