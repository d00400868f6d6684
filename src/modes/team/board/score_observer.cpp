/*
 * Shows the local player's nickname and the score that the event hub reports, on a row whose
 * height is set from outside. Where the mode has no scores, another base picture is used and the
 * score is hidden.
 */
#include "modes/team/board/score_observer.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/result/score_slot.h"
#include "play/row/mode_row.h"

REFLECT(Score_Observer, Component, FIELDS(m_NameLabel, m_baseSprite, m_ScoreSlot))

void Score_Observer::OnCreate() {
    m_NameLabel->SetText(PlayerInfo::Inst()->m_Nickname);
    if (!ModeRow::Of(GAMEMODE(SceneManager::GameMode())).teams.hasScores) {
        m_baseSprite->SetSpriteName("Jelly_rank_blue_other_base");
        m_baseSprite->MakePixelPerfect();
        m_baseSprite->Object().SetLocalPosition({-42, 0, 0});
        m_ScoreSlot->Object().SetActive(false);
    }
    EventHub::OnSendScore_Observer.Add(this, &Score_Observer::SendScore_Observer);
}

void Score_Observer::SetPos(float y) {
    glm::vec3 place = Object().LocalPosition();
    // x and z are kept, and an unchanged height is not written again.
    if (place.y != y) Object().SetLocalPosition({place.x, y, place.z});
}

// The unnamed parameters are there only to fit the event.
void Score_Observer::SendScore_Observer(uint32_t, uint32_t score, MISSION_JUDGE, int, uint32_t) {
    m_ScoreSlot->SetScore(score);
}
