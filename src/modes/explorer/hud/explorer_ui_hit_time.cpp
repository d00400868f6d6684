/*
 * Runs one hit time: OnPlay starts the watch and the gauge and keeps the callback. The watch or
 * EndEarly leads to End, which reports the rate, while BreakOff clears up silently.
 */
#include "modes/explorer/hud/explorer_ui_hit_time.h"

#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/ui/sprite.h"

REFLECT(Explorer_UIHitTime, Component, FIELDS(m_clock, m_taps, Background, Foreground, TextSprite, HitTimeImageStrings))
REFLECT(ExplorerRuzizoz_UIHitTime, Explorer_UIHitTime)

void Explorer_UIHitTime::OnPlay(bool isDealer, float time, Callback<void(float rate)> ended) {
    constexpr double TAPS_A_SECOND = 30;  // that fill the gauge
    m_ended = std::move(ended);
    // The names lie in threes: a dealer takes 0 to 2, a healer 3 to 5.
    size_t picture = isDealer ? 0 : 3;
    for (const Ref<Sprite>& sprite : {Background, Foreground, TextSprite})
        sprite->SetSpriteName(HitTimeImageStrings.at(picture++));
    Object().SetActive(true);
    // A hit time of 5 seconds needs 150 taps for a full gauge.
    m_taps->Begin(time * TAPS_A_SECOND);
    m_taps->Object().SetActive(!PlayerInfo::Inst()->IsDied);
    m_clock->Run(time, {this, &Explorer_UIHitTime::End});
    SoundManager::Inst()->PlaySE(eSoundEffect::Monster_TimeWatch, true);
}

void Explorer_UIHitTime::End() {
    float rate = PlayerInfo::Inst()->IsDied ? 0 : m_taps->Rate();
    // BreakOff empties m_ended, so the callback is copied first. It is called last, when
    // everything is already cleared up.
    Callback<void(float)> ended = m_ended;
    BreakOff();
    ended(rate);
}

void Explorer_UIHitTime::EndEarly() {
    if (m_clock->IsRunning()) End();
}

bool Explorer_UIHitTime::BreakOff() {
    if (!m_clock->IsRunning() && !m_ended) return false;
    m_ended = nullptr;
    m_clock->Stop();
    m_taps->End();
    SoundManager::Inst()->StopSE(false, false);
    Object().SetActive(false);
    return true;
}
