#pragma once
#include "platform/scene/component.h"

class Sprite;
class Tween;

// The prize of each survivor and how many there are, in digits that count to their next value.
class QuizSurvival_Reward : public Component {
    COMPONENT(QuizSurvival_Reward)
public:
    void SetInfo(uint32_t prize, uint32_t users);
    void SetInfo_Immediately(uint32_t prize, uint32_t users);

private:
    struct Value {
        uint32_t target = 0, now = 0;
    };
    void SetSprite();
    Routine AddValue();
    Routine Count(Value QuizSurvival_Reward::*which, Ref<Tween> effect);

    Ref<Tween> Effect1, Effect2;                // flash while the users and the prize run
    std::vector<Ref<Sprite>> m_Reward, m_User;  // from the highest digit
    Value m_RewardValue, m_UserValue;
    Routine Co_Coroutine;
};
