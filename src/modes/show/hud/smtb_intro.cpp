/*
 * Shows and hides the opening of a show and the banner of a dance time. The banner is hidden by a
 * scale of zero, not by switching it off, and its tween brings it back within the time set for a
 * beat.
 */
#include "modes/show/hud/smtb_intro.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"
#include "room/room_types.h"

REFLECT(SMTB_Intro, Component, FIELDS(m_IntroTween, DanceTimeSprite, DanceTimeScale))

void SMTB_Intro::OnStart() {
    EndDanceTime();
}

void SMTB_Intro::PlayIntro() {
    m_IntroTween->Object().SetActive(true);
    m_IntroTween->SetEnabled(true);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_SMTB_Intro);
}

void SMTB_Intro::HideIntro() {
    m_IntroTween->Object().SetActive(false);
}

void SMTB_Intro::SetDanceTimeScaleDuration(float beatTime) {
    DanceTimeScale->SetDuration(beatTime);
}

void SMTB_Intro::StartDanceTime(TEAM leader) {
    // Without a leader the banner keeps the sprite it had.
    if (leader == TEAM::TEAM_A) DanceTimeSprite->SetSpriteName("Dance_Time_red");
    if (leader == TEAM::TEAM_B) DanceTimeSprite->SetSpriteName("Dance_Time_blue");
    if (leader == TEAM::TEAM_C) DanceTimeSprite->SetSpriteName("Dance_Time_green");
    // The curve overshoots to 1.5 at 80% of the time and settles at 1.
    DanceTimeScale->SetCurve({.keys = {{0, 0, 0, 0}, {0.8f, 1.5f, 5, -5}, {1, 1, 0, 0}}});
    DanceTimeScale->ResetToBeginning();
    DanceTimeScale->SetEnabled(true);
}

void SMTB_Intro::EndDanceTime() {
    // The tween stops first, or it could write its own scale over the zero.
    DanceTimeScale->SetEnabled(false);
    DanceTimeSprite->Object().SetLocalScale(glm::vec3(0));
}
