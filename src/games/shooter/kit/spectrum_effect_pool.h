/*
 * Declares the effect and its pool, which hold on to each other: the pool hands out effects, and
 * each effect returns through RestoreEffect.
 */
#pragma once
#include "games/shooter/kit/pool.h"
#include "platform/scene/component.h"
#include "platform/scene/shapes.h"

class Spectrum_EffectPool;
class Sprite;

// A spark: a few pictures, and it is back in its pool.
class Spectrum_Effect : public Component {
    COMPONENT(Spectrum_Effect)
public:
    void SetEffect(std::vector<std::string> spriteNames, glm::vec3 position, Color color);

private:
    // The pool sets m_pool and m_sprite and parks the effect before its first use.
    friend class Spectrum_EffectPool;
    Routine Play(std::vector<std::string> spriteNames);
    void Park();

    Ref<Spectrum_EffectPool> m_pool;
    Ref<Sprite> m_sprite;
    // Kept so that a new SetEffect can stop a sequence that still runs.
    Routine m_play;
};

// The sparks where a shot hits.
class Spectrum_EffectPool : public Component {
    COMPONENT(Spectrum_EffectPool)
public:
    void OnCreate() override;

    void SetEffect(float x, float y, float z, bool bossPhase3Effect);
    void RestoreEffect(Ref<Spectrum_Effect> effect) { m_effects.GiveBack(effect); }

private:
    std::vector<std::string> spriteNames;
    Color bossPhase3EffectColor;
    SpectrumPool<Spectrum_Effect> m_effects;
};
