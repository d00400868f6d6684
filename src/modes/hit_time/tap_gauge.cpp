/*
 * Counts the taps between Begin and End and shows them as a filling gauge, with a sound and a
 * flash for each; the rate stays readable until the next Begin.
 */
#include "modes/hit_time/tap_gauge.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(TapGauge, Component, FIELDS(m_gauge, m_flash, m_flashes), METHODS(OnPress))

void TapGauge::OnStart() {
    if (m_flash) m_flash->SetAlpha(0);
}

void TapGauge::Begin(double taps) {
    m_tapsNeeded = taps;
    m_taps = 0;
    m_rate = 0;
    m_isOn = true;
    m_gauge->SetFillAmount(0);
}

float TapGauge::End() {
    m_isOn = false;
    m_flashing.Stop();
    if (m_flash) m_flash->SetAlpha(0);
    return m_rate;
}

void TapGauge::OnPress(bool isPressed) {
    if (isPressed) Tap();
}

void TapGauge::Tap() {
    // Once the gauge is full, further taps do nothing, not even a sound or a flash.
    if (!m_isOn || m_rate >= 1) return;
    ++m_taps;
    // 8 taps of 20 give 0.4. If none are needed, the first tap fills it.
    m_rate = m_tapsNeeded > 0 ? float(std::min(m_taps / m_tapsNeeded, 1.0)) : 1;
    m_gauge->SetFillAmount(m_rate);
    SoundManager::Inst()->PlaySE_UseSoundTurm(eSoundEffect::Monster_Hit);
    if (!m_flash) return;
    // The running flash has to stop first, or two routines would change the same sprite.
    m_flashing.Stop();
    m_flashing = Flash();
}

Routine TapGauge::Flash() {
    constexpr double SECONDS_OF_PICTURE = 0.1;
    SceneObject& flash = m_flash->Object();
    flash.SetLocalPosition({UiTools::FromScreen(UiInput::LastPosition(), *flash.Parent()), 0});
    m_flash->SetAlpha(1);
    for (const std::string& picture : m_flashes) {
        m_flash->SetSpriteName(picture);
        co_await Seconds(SECONDS_OF_PICTURE);
    }
    m_flash->SetAlpha(0);
}
