#pragma once
#include "modes/bomb/bomb_loop.h"
#include "play/classic/ingame_manager_classic.h"

// The Classic song around a bomb. After every ten missions the leading team has the stage for two.
class InGameManager_BombClassic : public BombLoop<InGameManager_Classic> {
    COMPONENT(InGameManager_BombClassic)
public:
    static bool IsPlayingMission();  // never in the Bubble style
    void EndEarly() override;

protected:
    bool MayHideOthers() const override { return false; }
    Routine LeadIn() override;

    void OnMissionBegins(uint32_t mission, MissionRole role) override;
    void MissionEnd() override { m_isPlayMission = false; }
    void DanceTime() override;
    void EndDanceTime() override;

private:
    bool m_isPlayMission = false;
};
