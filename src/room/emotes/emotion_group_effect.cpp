/*
 * Once Play has been called, counts the time and starts each effect when its frame is reached.
 * Effects that have gone off leave the list, so another Play doesn't repeat them.
 */
#include "room/emotes/emotion_group_effect.h"

#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"

REFLECT(EmotionGroupEffect, Component, FIELDS(effects, standardFrame), METHODS(Play))

void EmotionGroupEffect::OnCreate() {
    std::ranges::copy_if(effects, std::back_inserter(listEffect), [](const EffectInfo& it) { return bool(it.effect); });
    for (const EffectInfo& info : listEffect) info.effect->main.playsOnAwake = false;
}

void EmotionGroupEffect::Play() {
    m_Time = 0;
    isPlay = true;
}

void EmotionGroupEffect::OnFrame() {
    if (!isPlay) return;
    std::erase_if(listEffect, [this](const EffectInfo& info) {
        // At 30 frames a second, an effect at frame 45 is due after 1.5 seconds.
        bool isDue = float(info.frame) <= m_Time * float(standardFrame);
        if (isDue && info.effect) info.effect->Play();
        return isDue;
    });
    m_Time += Time::Delta();
}
