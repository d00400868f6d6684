#pragma once
#include "play/grades/judge_effect.h"

// A judgement whose picture is chosen by its owner.
class JudgeEffect_Bubble_TS : public JudgeEffect_Bubble {
    COMPONENT(JudgeEffect_Bubble_TS)
public:
    void SetSprite(const std::string& spriteName) { ShowWord(spriteName); }
    void SetEffectSprite(MISSION_JUDGE judge) override;
};

// How many Crazy hits a team has made in a mission, big and in the middle of the screen: up to three digits and a word.
class TeamCrazyCount : public Component {
    COMPONENT(TeamCrazyCount)
public:
    void Show(int count, bool isWin);  // nothing below 1

private:
    static void Start(JudgeEffect_Bubble_TS& effect, const std::string& sprite, bool isWin);

    Ref<JudgeEffect_Bubble_TS> Judge, Hundred, Ten, Unit;
};
