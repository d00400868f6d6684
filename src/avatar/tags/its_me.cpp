/*
 * Moves its object evenly up and down between two heights, 0.8 seconds each way, and both are
 * raised if the player has titles.
 */
#include "avatar/tags/its_me.h"

#include "avatar/model/player_info.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(ItsMe, Component)

void ItsMe::OnStart() {
    constexpr float TITLE_HEIGHT = 83;
    if (!PlayerInfo::Inst() || PlayerInfo::Inst()->m_TitleCount < 1) return;
    m_Low += TITLE_HEIGHT;
    m_High += TITLE_HEIGHT;
}

void ItsMe::OnFrame() {
    m_Time += Time::Delta();
    float part = std::clamp(m_Time / m_Speed, 0.f, 1.f);
    // After 0.4 seconds it is at 55, or at 138 with titles.
    Object().SetLocalPosition({0, glm::mix(m_Low, m_High, m_isUp ? part : 1 - part), -10});
    if (m_Time <= m_Speed) return;
    m_Time = 0;
    m_isUp = !m_isUp;
}
