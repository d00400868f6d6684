#pragma once
#include "modes/show/board/smtb_score.h"
#include "modes/show/hud/smtb_ui.h"
#include "modes/show/show_channel.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/light/spotlight_manager.h"

class CameraCtrl_Base;

// The pair of the winners poses before the crowd.
Routine HonourPair(Ref<CameraCtrl_Base> camera);

// What the loops of both styles do alike in a show.
template <class Loop>
class ShowLoop : public Loop {
public:
    // The light follows the leading team.
    void UpdateTopSlot() override {
        if (Ref<SpotlightManager> light = this->Spotlight())
            light->SetSpotlightUserSlots(SMTB_Score::Find()->GetWinnerSlot());
    }

protected:
    Routine OpenShow() {
        co_await RealSeconds(1);
        if (!this->m_EndGame) SMTB_UI::Find()->Intro();
    }

    void AskForFirstBeats() {
        if (!this->m_EndGame && this->m_Net) this->m_Net->template Channel<ShowChannel>().ReqSMTB_FirstBeat();
    }

    Routine Ceremony() override {
        co_await Loop::Ceremony();
        Loop::ShowExitButton(false);
        if (co_await this->ResultComes()) co_await HonourPair(this->m_CameraCtrl);
    }
};
