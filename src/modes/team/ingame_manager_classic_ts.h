#pragma once
#include "play/classic/ingame_manager_classic.h"

// A Classic song between teams. When a round is over, everybody rests until twelve seconds after its last mission began.
class InGameManager_Classic_TS : public InGameManager_Classic {
    COMPONENT(InGameManager_Classic_TS)
public:
    void OnEnable() override;
    void OnDisable() override;

    bool m_isPass = false;  // between two rounds

protected:
    float CameraSpeed(float bpm) const override;
    bool MayHideOthers() const override { return false; }

    void OnMusicStarts() override;
    MissionRole RoleIn(uint32_t mission) override;
    void OnMissionChanged(uint32_t mission) override;
    void MissionEnd() override;

    virtual void RoundComplete();
    void SkipMission() override;  // also after a pause
    virtual void NextRoundStart();
    virtual void NewRound() { m_isPass = false; }

    Routine Ceremony() override { co_return; }

private:
    void CheckScore();

    uint32_t m_Pre_Combo = 0;
    double m_MissionStartTime = 0;  // on the play clock
};
