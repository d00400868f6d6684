/*
 * Cycles a sprite through a list of names, starting over after the last.
 */
#include "core/widgets/sprite_ani.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(SpriteAni, Component, FIELDS(m_Sprite, m_SpriteName, m_Frame))

void SpriteAni::OnCreate() {
    // Gives every name a time, so m_Index fits both lists; added times are 0.
    m_Frame.resize(m_SpriteName.size());
    for (float& frames : m_Frame) frames /= 30;
}

void SpriteAni::OnFrame() {
    if (m_SpriteName.empty() || !m_Sprite) return;
    m_Temp += Time::Delta();
    if (m_Temp <= m_Frame[m_Index]) return;
    m_Temp = 0;
    m_Index = (m_Index + 1) % m_SpriteName.size();
    m_Sprite->SetSpriteName(m_SpriteName[m_Index]);
}
