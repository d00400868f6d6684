/*
 * Fits a show into the steps of the Classic loop. The screen is set up before the ping, opens once
 * the start time is known, and asks for the first beats shortly before the first note. DanceTime
 * turns camera, light and own position to the leading pair, and EndDanceTime has to take back each
 * of these.
 */
#include "modes/show/ingame_manager_smtb_classic.h"

#include "events/event_hub.h"
#include "play/stage/cameras/camera_ctrl_base.h"

REFLECT(IngameManager_SMTBClassic, InGameManager_Classic)

// ---- The start

Routine IngameManager_SMTBClassic::BeforePing() {
    SMTB_UI::Find()->Init(m_tempo.bpm);
    co_return;
}

// The show opens while the others are waited for.
Routine IngameManager_SMTBClassic::OnStartTimeKnown() {
    if (Ref<SpotlightManager> light = Spotlight()) light->StartPosCorrection();
    // Not awaited, so the second that OpenShow waits does not hold up the start.
    OpenShow();
    co_return;
}

void IngameManager_SMTBClassic::OnMusicStarts() {
    ShowLoop::OnMusicStarts();
    HideIntro();
}

Routine IngameManager_SMTBClassic::HideIntro() {
    constexpr int BEATS_BEFORE_FIRST_NOTE = 8;
    // With a StartDelay of 6 s and beats of 0.5 s, the wait ends at 6 - 8 * 0.5 = 2 s.
    co_await Reach(m_patternManager->m_Keynote->StartDelay - BEATS_BEFORE_FIRST_NOTE * m_tempo.beat);
    AskForFirstBeats();
}

// ---- Dance time

// The show has a banner of its own.
void IngameManager_SMTBClassic::DanceTime() {
    if (m_CameraCtrl) m_CameraCtrl->StartDanceCamera();
    std::vector<int> winners = SMTB_Score::Find()->GetWinnerSlot();
    std::vector<int> pair = winners;
    // The event wants exactly two slots, so missing ones become -1. The light gets the list
    // without this filling.
    pair.resize(2, -1);
    EventHub::SetOwnSlotNumbers(pair[0], pair[1]);
    if (Ref<SpotlightManager> light = Spotlight()) {
        light->SetSpotlightUserSlots(winners);
        light->ShowFeverEffect();
        light->OnSpotLight();
    }
    SMTB_UI::Find()->StartDanceTime();
}

void IngameManager_SMTBClassic::EndDanceTime() {
    ShowLoop::EndDanceTime();
    if (m_CameraCtrl) m_CameraCtrl->EndDanceCamera();
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlight();
    EventHub::ReturnOwnPosition();  // also without a light
    SMTB_UI::Find()->EndDanceTime();
}
