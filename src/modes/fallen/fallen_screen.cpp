/*
 * Shows how the game ended: ShowResult ends the player's own fall, puts the outcome's sprite and a
 * background in place of the board and the stage, and starts the music. The background lives until
 * the screen is destroyed.
 */
#include "modes/fallen/fallen_screen.h"

#include "core/sound/sound_manager.h"
#include "modes/outcome/backdrop.h"
#include "modes/outcome/song_screens.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "play/stage/board/score_manager_classic.h"

REFLECT(FallenScreen, Component, FIELDS(ResultSprite, ResultBackgroundSprite, m_outcomes, m_board))

Ref<FallenScreen> FallenScreen::Find() {
    return Scene::FindFirst<FallenScreen>();
}

void FallenScreen::OnCreate() {
    ResultSprite->SetAlpha(0);
}

void FallenScreen::OnDestroy() {
    Scene::Destroy(m_background);
}

void FallenScreen::ShowResult(bool isWon) {
    EndOwnFall(isWon);
    // False picks entry 0, the defeat, and true entry 1.
    ResultSprite->SetSpriteName(m_outcomes.at(isWon));
    ResultSprite->SetAlpha(1);
    m_board->SetVisible(false);
    ShowSongScreens(false);
    m_background = HideStageBehind(*ResultBackgroundSprite);
    SoundManager::Inst()->PlayResultBGM(isWon);
}
