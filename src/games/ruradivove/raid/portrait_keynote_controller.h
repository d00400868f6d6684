#pragma once
#include "games/ruradivove/lane/lane_keynote_controller.h"

class PortraitIngameSceneController;
class PortraitUserController;

// The notes of a raid: hits hurt the boss, what is missed or let go hurts the runner.
class PortraitKeynoteController : public LaneKeynoteController {
    COMPONENT(PortraitKeynoteController)
public:
    int JudgeDamage() const;  // of one hit: all of them together beat the boss

protected:
    Fade FadeIn() const override { return {.hidden = 0.12f, .solid = 0.5f, .bodyBehind = 0.3f}; }
    void OnStruck(size_t index, JudgeType judge) override;
    void OnMissed(size_t index) override;
    void OnHoldBegun(size_t index, JudgeType judge) override;
    void OnBeatHeld(JudgeType judge) override;
    void OnHoldOver(size_t index, JudgeType judge, int beats, bool isBroken) override;

private:
    PortraitIngameSceneController& Raid() const;
    PortraitUserController& Runner() const;
    void HurtRunner();
};
