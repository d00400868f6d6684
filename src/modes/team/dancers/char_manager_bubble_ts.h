#pragma once
#include "modes/team/dancers/team_stage.h"
#include "play/bubble/char_manager_bubble.h"

class ScoreManager_Classic_TS;
struct JudgedPlayer;

// The dancers of a Bubble team song. They dance on through the rounds; in a dance time the leading team has the light.
class CharManager_Bubble_TS : public CharManager_Bubble {
    COMPONENT(CharManager_Bubble_TS)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SetCurrentMission(uint32_t missionNumber, bool isDanceMission) override;
    using CharManager_Bubble::Dance;
    void Dance() override { DanceInTurns(); }
    void SetPosToSlot(int posNum, int slot) override { m_stage.LineUp(posNum, slot); }

protected:
    virtual void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    virtual void OutChar(int slot) { m_stage.SendAside(slot); }
    virtual void RoundComplete();
    virtual void ReturnOwnPosition();

    void ChooseLayout() override;
    int SpotOf(const UserInfo& user, int index) const override;
    CharCtrl_Ingame& AddController(SceneObject& avatar) override;
    void InitController(CharCtrl_Ingame& controller) override;
    void LoadDance() override { CharManager_Ingame::LoadDance(); }
    void MakeFootHold() override {}
    void OnOneLeft() override {}  // a team without players ends the game by itself

    TeamStage m_stage{*this};

private:
    void LightTheWinners();
    void Resume(const std::vector<int>& slots);

    WinnersStands m_winnersStands;
    Ref<ScoreManager_Classic_TS> m_scoreMgr;
    bool m_isDanceTime = false;
    std::vector<int> m_winnerSlotList;
};
