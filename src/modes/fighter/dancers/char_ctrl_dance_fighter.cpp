/*
 * Decides on each Dance call whether the avatar dances or cheers, from the turn flag that the
 * stage has set beforehand.
 */
#include "modes/fighter/dancers/char_ctrl_dance_fighter.h"

#include "avatar/model/user_info.h"

REFLECT(CharCtrl_DanceFighter, CharCtrl_Ingame)
REFLECT(CharCtrl_Classic_DanceFighter, CharCtrl_DanceFighter)
REFLECT(CharCtrl_Bubble_DanceFighter, CharCtrl_DanceFighter)

void CharCtrl_DanceFighter::Strike(const std::string& pose) {
    ResetPreTrigger();
    m_preTrigger = pose;
    PlayAni(pose, true, false);
}

void CharCtrl_DanceFighter::Dance(int rand) {
    if (m_hasEnded) return;
    if (!m_isOnTurn) return Strike(m_userInfo->m_Team == TEAM::TEAM_A ? "DF_Cheer_1" : "DF_Cheer_2");
    CharCtrl_Ingame::Dance(rand);
    FacialNormal();
}

void CharCtrl_DanceFighter::Ending(int motion) {
    Strike(fmt::format("DF_Victory_{}", motion));
    // From here on Dance returns at once, so neither a new dance nor a cheer replaces the victory
    // pose.
    m_hasEnded = true;
}
