#pragma once
#include "platform/scene/component.h"

class Sprite;
class Tween;

// How many beats a team has, in four digits. It pops with each change.
class SMTB_Score_Beat : public Component {
    COMPONENT(SMTB_Score_Beat)
public:
    void SetPlayer();  // it is the player's own team
    void SetBeatCount(int count);

private:
    void ShowDigits();

    std::vector<Ref<Sprite>> m_Count;  // the thousands first
    Ref<Tween> m_TweenScale;
    int m_NowBeat = 0;
    bool m_isPlayer = false;
};

// The four digits of a count of beats, the thousands first. From 10,000 on those are more than 9, and shown as 9.
std::array<int, 4> DigitsOfBeats(int count);
