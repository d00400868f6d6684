#pragma once
#include "modes/team/dancers/team_dancers.h"
#include "play/bubble/char_manager_bubble.h"

class ScoreManager_Classic_TS;
struct JudgedPlayer;

// The dancers of a Bubble team song. They dance on through the rounds; in a dance time the leading team has the light.
class CharManager_Bubble_TS : public TeamDancers<CharManager_Bubble, CharCtrl_Bubble_TS> {
    COMPONENT(CharManager_Bubble_TS)
public:
    void OnCreate() override;

    void SetCurrentMission(uint32_t missionNumber, bool isDanceMission) override;
    using CharManager_Bubble::Dance;
    void Dance() override { DanceInTurns(); }

protected:
    virtual void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    virtual void OutChar(int slot) { m_stage.SendAside(slot); }
    virtual void RoundComplete();
    virtual void ReturnOwnPosition();

    void ChooseLayout() override;
    void InitController(CharCtrl_Ingame& controller) override;
    void LoadDance() override { CharManager_Ingame::LoadDance(); }

private:
    void LightTheWinners();
    void Resume(const std::vector<int>& slots);

    WinnersStands m_winnersStands;
    Ref<ScoreManager_Classic_TS> m_scoreMgr;
    bool m_isDanceTime = false;
    std::vector<int> m_winnerSlotList;
};
