#pragma once
#include "modes/team/dancers/team_stage.h"
#include "play/classic/char_manager_classic.h"

class CharCtrl_Classic_TS;
struct JudgedPlayer;

// The dancers of a Classic team song. A round's winners dance for themselves while the others stand under their
// buckets, and then all line up again.
class CharManager_Classic_TS : public CharManager_Classic {
    COMPONENT(CharManager_Classic_TS)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SetPosToSlot(int posNum, int slot) override { m_stage.LineUp(posNum, slot); }
    Ref<CharCtrl_Classic_TS> GetCharCtrl_TS(int slot) const;

protected:
    virtual void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    virtual void OutChar(int slot) { m_stage.SendAside(slot); }
    virtual void WinnerTeam(TEAM team);
    virtual void NewRound(bool nextMission);

    void ChooseLayout() override;
    int SpotOf(const UserInfo& user, int index) const override;
    CharCtrl_Ingame& AddController(SceneObject& avatar) override;
    void InitController(CharCtrl_Ingame& controller) override;
    void MakeFootHold() override {}
    void OnOneLeft() override {}  // a team without players ends the game by itself

    TeamStage m_stage{*this};

private:
    int FailPose(uint32_t mission) const;
    std::vector<Ref<CharCtrl_Classic_TS>> TeamDancers() const;
};
