/*
 * Fades a helper and a grey screen in and out, and swaps the music for a song meanwhile.
 * CharacterShow stops the routines of an earlier call and starts two side by side, one for the
 * picture and one for the volumes. The player's effect volume is remembered on creation, before
 * anything here moves it.
 */
#include "games/iq_tower/hud/iq_tower_resurrection.h"

#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "platform/scene/motion.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/camera_effect.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(IQTowerResurrection, Component, FIELDS(tfHour, tfMinute, resurrectionCharacter, tweenCharacter, towerUI))

void IQTowerResurrection::OnCreate() {
    m_effectVolume = SoundManager::Inst()->SoundEffectVolume();
    grayscale = UIManager::Inst()->UIRoot().FindChild("UICamera")->Add<GrayscaleEffect>();
    grayscale->SetEnabled(false);
    resurrectionCharacter->Object().SetActive(false);
}

void IQTowerResurrection::OnDestroy() {
    GiveVolumesBack();
    Scene::Destroy(Ref<Component>(grayscale));
}

void IQTowerResurrection::GiveVolumesBack() {
    Ref<SoundManager> sounds = SoundManager::Inst();
    // The flag is taken down as it is read, so the volumes are given back once, whether the hiding
    // ends or the component goes first.
    if (!std::exchange(m_areVolumesChanged, false) || !sounds) return;
    sounds->BGMVolume(sounds->OptionBGMVolume());
    sounds->SetSoundEffectVolume(m_effectVolume);
    sounds->QuizStopSE(true);
}

float IQTowerResurrection::Alpha() const {
    // The sprite may keep its last alpha while hidden, so it is asked only when active.
    return resurrectionCharacter->Object().IsSelfActive() ? resurrectionCharacter->Alpha() : 0;
}

void IQTowerResurrection::TimerUpdate(float velocity) {
    constexpr float TURN = 80, HOUR_HAND = 0.0833f;
    float turn = velocity * Time::Delta() * TURN;
    // At velocity 1 the minute hand turns 80 a second and the hour hand about a twelfth of that,
    // 6.7.
    tfHour->Rotate({0, 0, turn * HOUR_HAND});
    tfMinute->Rotate({0, 0, turn});
}

void IQTowerResurrection::CharacterShow(bool isShow, float duration) {
    // Two routines of opposite directions would otherwise pull at the same values.
    m_fade.Stop();
    m_volume.Stop();
    m_fade = Fade(isShow, duration);
    m_volume = BGMVolumeControl(isShow);
}

Routine IQTowerResurrection::Fade(bool isShow, float duration) {
    if (isShow) {
        resurrectionCharacter->Object().SetActive(true);
        towerUI->StopBlind();
        grayscale->SetAmount(0);
        grayscale->SetEnabled(true);
    }
    tweenCharacter->SetDuration(duration);
    tweenCharacter->Play(isShow);
    while (tweenCharacter->IsEnabled()) {
        grayscale->SetAmount(std::clamp(tweenCharacter->Factor(), 0.f, 1.f));
        co_await NextFrame();
    }
    if (isShow) co_return;
    resurrectionCharacter->Object().SetActive(false);
    grayscale->SetEnabled(false);
}

// The angels' song rises as the music sinks, and the other way round.
Routine IQTowerResurrection::BGMVolumeControl(bool isShow) {
    constexpr float QUIET = 0.1f, A_SECOND = 0.9f;
    Ref<SoundManager> sounds = SoundManager::Inst();
    if (isShow) {
        m_areVolumesChanged = true;
        towerUI->PlaySound("QZ_Heaven", false, true, true);
        // The song begins silent and rises to the player's volume in the loop below.
        sounds->SetSoundEffectVolume(0);
    }
    const float wanted = isShow ? QUIET : sounds->OptionBGMVolume(), wantedEffects = isShow ? m_effectVolume : 0;
    float music = sounds->BGMVolume(), effects = sounds->SoundEffectVolume();
    // MoveTowards lands exactly on its goal, so this comparison ends: from 1 to 0.1 the music
    // takes one second.
    while (music != wanted || effects != wantedEffects) {
        sounds->BGMVolume(music = MoveTowards(music, wanted, A_SECOND * Time::Delta()));
        sounds->SetSoundEffectVolume(effects = MoveTowards(effects, wantedEffects, A_SECOND * Time::Delta()));
        co_await NextFrame();
    }
    // The effects have sunk to 0 by now, so the song can stop unheard before the player's volume
    // returns.
    if (!isShow) GiveVolumesBack();
}
