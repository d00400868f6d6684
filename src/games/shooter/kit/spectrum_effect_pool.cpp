/*
 * Plays a short picture sequence at a given place, using a fixed set of child effects: the pool
 * takes a free one, which shows its frames, parks itself and gives itself back, and a request made
 * while none is free shows nothing.
 */
#include "games/shooter/kit/spectrum_effect_pool.h"

#include "games/shooter/kit/frames.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Effect, Component)
REFLECT(Spectrum_EffectPool, Component, FIELDS(spriteNames, bossPhase3EffectColor))

void Spectrum_Effect::SetEffect(std::vector<std::string> spriteNames, glm::vec3 position, Color color) {
    Object().SetLocalPosition(position);
    // Park left the alpha at 0, so it is set to 1 whatever alpha the colour brings.
    m_sprite->SetColor(color.WithAlpha(1));
    m_play.Stop();
    m_play = Play(std::move(spriteNames));
}

Routine Spectrum_Effect::Play(std::vector<std::string> spriteNames) {
    co_await ShowFrames(m_sprite, std::move(spriteNames), 0.1f);
    // Parked first, because once given back it can be taken again.
    Park();
    m_pool->RestoreEffect(this);
}

void Spectrum_Effect::Park() {
    m_sprite->SetAlpha(0);
    Object().SetLocalPosition({0, 700, 0});
}

void Spectrum_EffectPool::OnCreate() {
    auto effects = Object().GetAllInChildren<Spectrum_Effect>(true);
    for (Ref<Spectrum_Effect> effect : effects) {
        effect->m_pool = this;
        effect->m_sprite = effect->Object().Get<Sprite>();
        effect->Park();
    }
    m_effects.Fill(std::move(effects));
}

void Spectrum_EffectPool::SetEffect(float x, float y, float z, bool bossPhase3Effect) {
    if (Ref<Spectrum_Effect> effect = m_effects.Take())
        effect->SetEffect(spriteNames, {x, y, z}, bossPhase3Effect ? bossPhase3EffectColor : Color());
}
