/*
 * Shows a life with two bars: m_bar jumps to the new value, and m_lost follows to show what the
 * hit has cost. A new Drop or Show stops the routine under way, so the earlier callback is not
 * called.
 */
#include "modes/boss_fight/hud/boss_life_bar.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(BossLifeBar, Component, FIELDS(m_bar, m_lost, m_flash, m_pictures))

void BossLifeBar::OnCreate() {
    m_flash->SetAlpha(0);
}

void BossLifeBar::Fill(float part) {
    m_bar->SetFillAmount(part);
    // The limits belong to the lower picture: exactly 0.5 takes picture 1, exactly 0.25 picture 0.
    m_bar->SetSpriteName(m_pictures.at(part > 0.5f ? 2 : part > 0.25f ? 1 : 0));
}

void BossLifeBar::Show(float part) {
    m_settling.Stop();
    m_isSliding = false;
    m_flash->SetAlpha(0);
    Fill(part);
    m_lost->SetFillAmount(part);
}

void BossLifeBar::Drop(float part, Callback<void()> settled) {
    // Must come before Fill. If a slide from 0.8 to 0.6 is met by a drop to 0.5, the trail jumps
    // to 0.6 first and then shows only the new loss.
    if (std::exchange(m_isSliding, false)) m_lost->SetFillAmount(m_bar->FillAmount());
    Fill(part);
    m_settling.Stop();
    m_settling = Settle(std::move(settled));
}

Routine BossLifeBar::Settle(Callback<void()> settled) {
    constexpr float HALF_A_SECOND = 0.5f;
    for (float time = 0; time < HALF_A_SECOND; time += Time::Delta()) {
        m_flash->SetAlpha(time / HALF_A_SECOND);
        co_await NextFrame();
    }
    m_isSliding = true;
    float from = m_lost->FillAmount();
    for (float time = 0; time < HALF_A_SECOND; time += Time::Delta()) {
        m_lost->SetFillAmount(glm::mix(from, m_bar->FillAmount(), time / HALF_A_SECOND));
        m_flash->SetAlpha(1 - time / HALF_A_SECOND);
        co_await NextFrame();
    }
    m_isSliding = false;
    m_lost->SetFillAmount(m_bar->FillAmount());
    m_flash->SetAlpha(0);
    settled();
}
