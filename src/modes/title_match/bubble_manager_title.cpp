#include "modes/title_match/bubble_manager_title.h"

REFLECT(BubbleManager_Title, BubbleManager)

void BubbleManager_Title::StartBubbleMode() {
    // pending: Ingame_TitleModeManager.Match, which takes over the next call, and SpinStart
    StartTitleMode();
}

void BubbleManager_Title::EndGame() {
    if (m_EndGame) return;
    EndPlay(Music::PlaysOn, EndRequest::Later);
    ShowExitButton(false);
    // pending: Ingame_TitleModeManager.StartVote, which takes over the next call
    SendEndPacket();
}
