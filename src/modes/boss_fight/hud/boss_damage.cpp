/*
 * Shows the damage done to the boss: the local player's number at once, those of the others
 * through a queue that keeps them more than a tenth of a second apart. While m_isBusy is set, new
 * ones wait their turn.
 */
#include "modes/boss_fight/hud/boss_damage.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(OwnDamageNumber, DamageNumberChild, FIELDS(m_ground, m_focus))
REFLECT(BossDamage, Component, FIELDS(m_own, m_others))

std::string OwnDamageNumber::DigitPicture(int digit) const {
    return fmt::format("Monster_damage_num{}", digit);
}

void OwnDamageNumber::OnLaidOut(float shift) {
    constexpr float MARGIN = 10;
    m_ground->SetLocalPosition({MARGIN - shift, 0, 0});
}

void OwnDamageNumber::OnFaded(float alpha) {
    if (!m_hasFocus) return;
    m_focus->SetAlpha(alpha);
    // The flash fades with its number. The next number has none unless Focus is called again.
    if (alpha == 0) m_hasFocus = false;
}

void BossDamage::ShowOther(int slot, uint32_t damage) {
    if (m_isBusy) return void(m_waiting.emplace_back(slot, damage));
    Show(slot, damage);
}

void BossDamage::Show(int slot, uint32_t damage) {
    m_isBusy = true;
    m_sinceLast = 0;
    // A slot without a number shows nothing, but still takes up its turn.
    if (slot >= 0 && size_t(slot) < m_others.size()) m_others[size_t(slot)]->OnDamage(damage);
}

void BossDamage::OnFrame() {
    constexpr float APART = 0.1f;
    if (!m_isBusy) return;
    m_sinceLast += Time::Delta();
    if (m_sinceLast <= APART) return;
    m_isBusy = !m_waiting.empty();
    if (!m_isBusy) return;
    auto [slot, damage] = m_waiting.front();
    m_waiting.pop_front();
    Show(slot, damage);
}
