/*
 * Shows two numbers in digit sprites and counts them from the shown value to a new target. SetInfo
 * sets the targets and starts AddValue, which runs the users first and the prize after them;
 * SetInfo_Immediately jumps there. Each Value keeps target and now apart, so that a run cut off by
 * newer values goes on from what is on screen.
 */
#include "games/quiz_survival/hud/quiz_survival_reward.h"

#include "app/resources_file_define.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(QuizSurvival_Reward, Component, FIELDS(Effect1, Effect2, m_Reward, m_User))

// What is too large for the highest place shows as 0 there.
static void Print(const std::vector<Ref<Sprite>>& places, uint32_t value, std::string (*nameOf)(uint32_t digit)) {
    uint32_t unit = 1;
    // Four places give a unit of 1000, so 1234 is split into 1, 2, 3 and 4. Ten places are the
    // most for which the unit fits into 32 bits.
    for (size_t i = 1; i < places.size(); ++i) unit *= 10;
    for (Ref<Sprite> place : places) {
        place->SetSpriteName(nameOf(value / unit));
        value %= unit;
        unit /= 10;
    }
}

void QuizSurvival_Reward::SetSprite() {
    Print(m_Reward, m_RewardValue.now, ResourcesFileDefine::Quiz_Survival::GetRewordString);
    Print(m_User, m_UserValue.now, ResourcesFileDefine::Quiz_Survival::GetUserString);
}

void QuizSurvival_Reward::SetInfo_Immediately(uint32_t prize, uint32_t users) {
    Co_Coroutine.Stop();
    for (Ref<Tween> effect : {Effect1, Effect2}) effect->Object().SetActive(false);
    m_RewardValue = {prize, prize};
    m_UserValue = {users, users};
    SetSprite();
}

void QuizSurvival_Reward::SetInfo(uint32_t prize, uint32_t users) {
    // It compares with the targets, not with what is shown, so that the same values sent again
    // don't restart a run.
    if (prize == m_RewardValue.target && users == m_UserValue.target) return;
    if (prize == 0) return SetInfo_Immediately(prize, users);
    Co_Coroutine.Stop();
    m_RewardValue.target = prize;
    m_UserValue.target = users;
    SetSprite();
    Co_Coroutine = AddValue();
}

Routine QuizSurvival_Reward::AddValue() {
    co_await Count(&QuizSurvival_Reward::m_UserValue, Effect1);
    co_await Count(&QuizSurvival_Reward::m_RewardValue, Effect2);
}

// The pointer to a member picks which of the two values runs.
Routine QuizSurvival_Reward::Count(Value QuizSurvival_Reward::*which, Ref<Tween> effect) {
    constexpr int STEPS = 40;
    constexpr double STEP_SECONDS = 0.05;
    Value& value = this->*which;
    if (value.now == value.target) co_return;
    effect->Object().SetActive(true);
    effect->PlayForward();
    // From 100 to 20 the step is -2, and 40 steps of 0.05 seconds take about two seconds. The
    // fraction is kept in running; from 3 to 5 the step is only 0.05 and would be lost in a whole
    // number.
    float running = float(value.now), step = (float(value.target) - running) / STEPS;
    for (int i = 0; i < STEPS && value.now != value.target; ++i) {
        running += step;
        value.now = uint32_t(std::lrint(running));
        SetSprite();
        if (value.now != value.target) co_await Seconds(STEP_SECONDS);
    }
    // Added floats can miss a large target slightly, so the exact value is set at the end.
    value.now = value.target;
    SetSprite();
    effect->Object().SetActive(false);
}
