#pragma once
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "play/loop/play_records.h"

// What the loops of both styles do alike in a duel.
template <class Loop>
class FighterLoop : public Loop {
protected:
    // Also for a mission whose count-down has fallen into a pause.
    void OnMissionBegins(uint32_t, MissionRole) override { DanceFighterManager::Find()->MissinStart(); }

    Routine Ceremony() override {
        Loop::ShowExitButton(false);
        if (!m_isSkipEnding) co_await DanceFighterManager::Find()->Ending(this->m_CameraCtrl);
    }

    bool m_isSkipEnding = false;  // a team has left
};
