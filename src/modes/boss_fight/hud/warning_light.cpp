/*
 * Drives the alpha of the widget on its own object as a triangle wave one second long, which Blink
 * restarts and Stay ends.
 */
#include "modes/boss_fight/hud/warning_light.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/widget.h"

REFLECT(WarningLight, Component)

void WarningLight::Blink() {
    m_time = 0;
    m_isBlinking = true;
}

void WarningLight::BlinkOnce() {
    Blink();
    m_isOnce = true;
}

void WarningLight::Stay(bool isLit) {
    m_isBlinking = false;
    Object().Get<Widget>()->SetAlpha(isLit);
}

void WarningLight::OnFrame() {
    if (!m_isBlinking) return;
    m_time += Time::Delta();
    if (m_time >= 1 && std::exchange(m_isOnce, false)) return Stay(false);
    float part = glm::fract(m_time);
    // Rises for half a second and falls for the other half: 0.25 gives 0.5, 0.5 gives 1, 0.75
    // gives 0.5 again.
    Object().Get<Widget>()->SetAlpha(part <= 0.5f ? 2 * part : 2 - 2 * part);
}
