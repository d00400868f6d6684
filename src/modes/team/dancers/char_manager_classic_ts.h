#pragma once
#include "modes/team/dancers/team_dancers.h"
#include "play/classic/char_manager_classic.h"

struct JudgedPlayer;

// The dancers of a Classic team song. A round's winners dance for themselves while the others stand under their
// buckets, and then all line up again.
class CharManager_Classic_TS : public TeamDancers<CharManager_Classic, CharCtrl_Classic_TS> {
    COMPONENT(CharManager_Classic_TS)
public:
    void OnCreate() override;

    Ref<CharCtrl_Classic_TS> GetCharCtrl_TS(int slot) const;

protected:
    virtual void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    virtual void OutChar(int slot) { m_stage.SendAside(slot); }
    virtual void WinnerTeam(TEAM team);
    virtual void NewRound(bool nextMission);

    void InitController(CharCtrl_Ingame& controller) override;

private:
    int FailPose(uint32_t mission) const;
    std::vector<Ref<CharCtrl_Classic_TS>> TeamDancers() const;
};
