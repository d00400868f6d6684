/*
 * Shows the intro, and the frost over the player's picture when their own avatar falls. One
 * coroutine fades the frost in; whatever restarts or clears the frost stops it first, so that it
 * can't write the alpha again.
 */
#include "modes/frozen_world/frozen_world_main_manager.h"

#include "platform/scene/time.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

REFLECT(FrozenWorld_MainManager, FallenScreen, FIELDS(IntroSprite, FrozenTextSprite, FrozenPanel, FrozenDuration))

void FrozenWorld_MainManager::OnCreate() {
    FallenScreen::OnCreate();
    OffFrozen();
}

void FrozenWorld_MainManager::OffIntro() {
    IntroSprite->SetAlpha(0);
}

void FrozenWorld_MainManager::OnOwnFall() {
    m_animateFrozenCoroutine.Stop();
    m_animateFrozenCoroutine = AnimateFrozen();
}

Routine FrozenWorld_MainManager::AnimateFrozen() {
    FrozenTextSprite->SetAlpha(1);
    // With a duration of 2 seconds the frost is at 0.5 after one second. The loop ends before it
    // reaches 1, so the line after it sets the full value.
    for (float time = Time::Delta(); time < FrozenDuration; time += Time::Delta()) {
        FrozenPanel->SetAlpha(time / FrozenDuration);
        co_await NextFrame();
    }
    FrozenPanel->SetAlpha(1);
}

void FrozenWorld_MainManager::OffFrozen() {
    m_animateFrozenCoroutine.Stop();
    FrozenPanel->SetAlpha(0);
    FrozenTextSprite->SetAlpha(0);
}

void FrozenWorld_MainManager::EndOwnFall(bool isWon) {
    OffIntro();  // everybody may have left before the music
    FrozenTextSprite->SetAlpha(0);
    // After a loss the frost stays and only the text goes.
    if (isWon) OffFrozen();
}
