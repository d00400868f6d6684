/*
 * Steps a sprite through the atlas names that share a prefix. OnFrame gathers time and, once a
 * picture's share is over, moves m_index and has ShowSprite set the name. ShowSprite needs a
 * filled list, so its callers go through FrameCount first, which lists the names on first use.
 */
#include "platform/ui/sprite_animation.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(SpriteAnimation, Component, FIELDS(m_framesPerSecond, m_namePrefix, m_loops, m_keepsSize, m_isPlaying),
        METHODS(Play, Pause, ResetToBeginning))

void SpriteAnimation::FindSprites() {
    auto sprite = Object().Get<Sprite>();
    if (m_isListed || !sprite || !sprite->GetAtlas()) return;
    m_isListed = true;
    m_names.clear();
    for (const SpriteData& data : sprite->GetAtlas()->Sprites())
        if (data.name.starts_with(m_namePrefix)) m_names.push_back(data.name);
    // This is plain string order: "run10" comes before "run2".
    std::ranges::sort(m_names);
}

int SpriteAnimation::FrameCount() {
    FindSprites();
    return int(m_names.size());
}

void SpriteAnimation::SetNamePrefix(const std::string& prefix) {
    if (prefix == m_namePrefix) return;
    m_namePrefix = prefix;
    m_isListed = false;
    m_index = 0;
}

void SpriteAnimation::ResetToBeginning() {
    m_isPlaying = true;
    m_index = 0;
    m_time = 0;
    if (FrameCount() > 0) ShowSprite();
}

void SpriteAnimation::ShowSprite() {
    auto sprite = Object().Get<Sprite>();
    sprite->SetSpriteName(m_names[m_index]);
    if (!m_keepsSize) sprite->MakePixelPerfect();
}

void SpriteAnimation::OnFrame() {
    if (!m_isPlaying || FrameCount() < 2) return;
    m_time += Time::Delta();
    float frame = 1.f / float(std::max(m_framesPerSecond, 1));
    if (m_time < frame) return;
    // At 30 pictures a second, a delta of 0.08 seconds moves on by one picture and keeps about
    // 0.013; pictures are not skipped to catch up.
    m_time = std::fmod(m_time, frame);
    if (++m_index >= m_names.size()) {
        m_index = 0;
        m_isPlaying = m_loops;
        if (!m_loops) return;
    }
    ShowSprite();
}
