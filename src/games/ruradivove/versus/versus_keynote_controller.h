#pragma once
#include "games/ruradivove/lane/lane_keynote_controller.h"

class VersusIngameSceneController;

// The notes of a duel: each is reported once, a long one when it is over. Who lets it go has it judged by how far it
// was held.
class VersusKeynoteController : public LaneKeynoteController {
    COMPONENT(VersusKeynoteController)
public:
    static JudgeType LoweredBy(JudgeType judge, int beats, int length);

protected:
    Fade FadeIn() const override { return {.hidden = ViewRate, .solid = 0.6f, .bodyBehind = ViewRate}; }
    void OnStruck(size_t index, JudgeType judge) override;
    void OnMissed(size_t index) override;
    void OnHoldBegun(size_t index, JudgeType judge) override;
    void OnHoldOver(size_t index, JudgeType judge, int beats, bool isBroken) override;
    void TellMotion(RunnerMotion motion) override;

private:
    VersusIngameSceneController& Duel() const;

    float ViewRate = 0.1f;  // of its way, a note covers so much unseen
};
