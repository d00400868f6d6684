/*
 * Ties the Bubble dancers to missions and judgements: a mission's start readies the stage and sets
 * them dancing, and a judgement that falls into a dance time opens the show.
 */
#include "modes/bomb/dancers/char_manager_bubble_bomb.h"

#include "events/event_hub.h"
#include "play/bubble/bubble_manager.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CharManager_Bubble_Bomb, CharManager_Bubble)

void CharManager_Bubble_Bomb::OnCreate() {
    BombDancers::OnCreate();
    EventHub::OnRecvScore_TS.Add(this, &CharManager_Bubble_Bomb::Score);
}

void CharManager_Bubble_Bomb::SetCurrentMission(uint32_t missionNumber, bool isDanceMission) {
    m_currentMission = missionNumber;
    m_nowDanceMission = isDanceMission;
    // Stops explosions still pending before the dance starts.
    m_stage->BeginMission();
    Dance();
}

// A dance time begins with the judgement of the mission before it.
void CharManager_Bubble_Bomb::Score(bool, const std::vector<JudgedPlayer>&) {
    if (m_stage->IsShowOn() && SpotlightManager::Inst()) SpotlightManager::Inst()->OffSpotlightImmediate();
    Ref<BubbleManager> loop = BubbleManager::Inst();
    if (!loop || !loop->IsDanceTime() || loop->HasEnded()) return;
    // Before Dance(), because it takes away the bomb that would keep its holder from dancing.
    m_stage->BeginShow();
    Dance();
}
