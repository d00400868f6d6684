/*
 * Shows the alarm and, to an infected player, a warning, a lasting mark and two scratches. The
 * sprites start at alpha 0; two routines raise and lower them in real time without their callers
 * waiting, and m_isInfected tells OnDanceTime whether there is a mark to hide. EndOwnFall brings
 * back the state that OnCreate set.
 */
#include "modes/zombie/zombie_ingame_ui.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ZombieIngameUI, FallenScreen,
        FIELDS(IntroSprite, WarningSprite, InfectionSprite, Scratch1, Scratch2, WarningAlpha))

void ZombieIngameUI::OnCreate() {
    FallenScreen::OnCreate();
    for (const Ref<Sprite>& sprite : {IntroSprite, WarningSprite, InfectionSprite, Scratch1, Scratch2})
        sprite->SetAlpha(0);
    WarningAlpha->SetEnabled(false);
}

void ZombieIngameUI::OnIntro() {
    Intro();
}

Routine ZombieIngameUI::Intro() {
    SoundManager::Inst()->PlaySE(eSoundEffect::Zombie_Siren);
    IntroSprite->SetAlpha(1);
    co_await RealSeconds(2);
    IntroSprite->SetAlpha(0);
}

void ZombieIngameUI::OnOwnFall() {
    m_isInfected = true;
    WarningAlpha->ResetToBeginning();
    WarningAlpha->SetEnabled(true);
    InfectionSprite->SetAlpha(1);
    Infection();
}

Routine ZombieIngameUI::Infection() {
    constexpr double SECOND_SCRATCH = 0.2, SECONDS = 2;
    Scratch1->SetAlpha(1);
    SoundManager::Inst()->PlaySE(eSoundEffect::Zombie_Scrach);
    co_await RealSeconds(SECOND_SCRATCH);
    Scratch2->SetAlpha(1);
    SoundManager::Inst()->PlaySE(eSoundEffect::Zombie_Scrach);
    // 0.2 are gone, so 1.8 remain and both scratches vanish 2 seconds after the first appeared.
    co_await RealSeconds(SECONDS - SECOND_SCRATCH);
    Scratch1->SetAlpha(0);
    Scratch2->SetAlpha(0);
}

void ZombieIngameUI::OnDanceTime(bool isOn) {
    // !isOn gives alpha 0 or 1. Without the check, the end of a show would mark a healthy player.
    if (m_isInfected) InfectionSprite->SetAlpha(!isOn);
}

void ZombieIngameUI::EndOwnFall(bool) {
    // Without this, an Infection cut off at 0.1 seconds would still light Scratch2 at 0.2, after
    // all was cleared.
    StopRoutines();
    m_isInfected = false;
    WarningAlpha->SetEnabled(false);
    for (const Ref<Sprite>& sprite : {IntroSprite, WarningSprite, InfectionSprite, Scratch1, Scratch2})
        sprite->SetAlpha(0);
}
