#pragma once
#include "games/ruradivove/versus/duel_judge.h"
#include "games/ruradivove/versus/versus_ingame_scene_controller.h"

// A duel with the computer, which is as good as the song is hard. The server has no part in it.
class VersusAIIngameSceneController : public VersusIngameSceneController {
    COMPONENT(VersusAIIngameSceneController)
public:
    void OnCreate() override;
    void ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count) override;
    void ReqMotion(RunnerMotion) override {}

protected:
    UITYPE Screen() const override;
    Routine AwaitTime() override { co_return; }

private:
    std::optional<DuelJudge> m_judge;
};
