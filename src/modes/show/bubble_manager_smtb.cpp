/*
 * Keeps the show's own UI in step with the Bubble loop, from the tempo it gets before the ping to
 * the end of each dance time.
 */
#include "modes/show/bubble_manager_smtb.h"

#include "play/bubble/chart/key_note_info.h"

REFLECT(BubbleManager_SMTB, BubbleManager)

Routine BubbleManager_SMTB::BeforePing() {
    SMTB_UI::Find()->Init(KeyNoteInfo::Inst().GetBPM());
    co_return;
}

void BubbleManager_SMTB::StartBubbleMode() {
    // A start that comes after the end opens nothing.
    if (m_EndGame) return;
    ShowLoop::StartBubbleMode();
    OpenShow();
}

void BubbleManager_SMTB::StartShowTime() {
    ShowLoop::StartShowTime();
    SMTB_UI::Find()->StartDanceTime();
}

void BubbleManager_SMTB::EndShowTime() {
    ShowLoop::EndShowTime();
    SMTB_UI::Find()->EndDanceTime();
}
