#pragma once
#include "modes/bomb/dancers/bomb_dancers.h"
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "play/bubble/char_manager_bubble.h"

struct JudgedPlayer;

// The dancers around a bomb in the Bubble style. They dance on from mission to mission; in the chart's dance times the
// leading team has the light.
class CharManager_Bubble_Bomb : public BombDancers<CharManager_Bubble, CharCtrl_Bubble_Bomb> {
    COMPONENT(CharManager_Bubble_Bomb)
public:
    void OnCreate() override;

    void SetCurrentMission(uint32_t missionNumber, bool isDanceMission) override;
    using CharManager_Bubble::Dance;
    void Dance() override { DanceInTurns(); }

protected:
    BombStage::Moves Moves() const override { return BombStage::Moves::AtOnce; }
    void LoadDance() override { CharManager_Ingame::LoadDance(); }
    void OnOneLeft() override {}

private:
    void Score(bool isComplete, const std::vector<JudgedPlayer>& players);
};
