/*
 * Finds the game in play and lets the back key leave it; one whose Visit has ended no longer
 * counts, even if it still exists.
 */
#include "games/lab/lab_game.h"

#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"

REFLECT(LabGame, Component, METHODS(Leave))

constinit Ref<LabGame> LabGame::s_playing;

Ref<LabGame> LabGame::Playing() {
    return s_playing && s_playing->Visit ? s_playing : nullptr;
}

void LabGame::Close() {
    UIManager::Inst()->Remove(m_screen);
}

bool BackKey::LeaveLabGame() {
    Ref<LabGame> game = LabGame::Playing();
    if (game) game->Leave();
    return bool(game);
}
