#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;

// A score in digit pictures, or as plain text where a game's score is no number of points.
class Result_Player_Score : public Component {
    COMPONENT(Result_Player_Score)
public:
    void OnCreate() override { Init(); }
    void Init();
    void SetScore(int value);  // as text
    void SetScore(uint32_t score, bool isNegative);

private:
    void ShowMinusBefore(const Sprite& digit);

    std::vector<Ref<Sprite>> m_ScoreNum, m_Comma;  // the lowest first
    Ref<Sprite> m_minus;
    Ref<Label> m_Text;
};
