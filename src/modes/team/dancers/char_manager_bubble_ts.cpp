/*
 * Runs the Bubble team dancers from hub events. Scores go through m_stage, which keeps who is out,
 * and a finished round brings those back into the running dance. While the loop is in dance time,
 * a score also puts the winners on their stands in the light, until ReturnOwnPosition sends them
 * back. The show leaves the stage's list of those out untouched, so that it can still tell who
 * goes back under the bucket.
 */
#include "modes/team/dancers/char_manager_bubble_ts.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"
#include "platform/scene/scene.h"
#include "play/bubble/bubble_manager.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CharManager_Bubble_TS, CharManager_Bubble)

void CharManager_Bubble_TS::OnCreate() {
    CharManager_Bubble::OnCreate();
    EventHub::OnOutChar.Add(this, &CharManager_Bubble_TS::OutChar);
    EventHub::OnRecvScore_TS.Add(this, &CharManager_Bubble_TS::RecvScore_TS);
    EventHub::OnRoundComplete.Add(this, &CharManager_Bubble_TS::RoundComplete);
    EventHub::OnReturnOwnPosition.Add(this, &CharManager_Bubble_TS::ReturnOwnPosition);
}

// ---- Building

void CharManager_Bubble_TS::ChooseLayout() {
    TeamDancers::ChooseLayout();
    m_winnersStands = WinnersStands(Object());
}

void CharManager_Bubble_TS::InitController(CharCtrl_Ingame& controller) {
    TeamDancers::InitController(controller);
    controller.Init("BubbleDance_TS", m_Mode);
}

// ---- Missions

void CharManager_Bubble_TS::SetCurrentMission(uint32_t missionNumber, bool isDanceMission) {
    m_currentMission = missionNumber;
    m_nowDanceMission = isDanceMission;
    m_failUserSlotList.clear();
    Dance();
}

void CharManager_Bubble_TS::RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players) {
    // A later score in the same dance time puts the light out before LightTheWinners sets it on
    // the current winners.
    if (m_isDanceTime && SpotlightManager::Inst()) SpotlightManager::Inst()->OffSpotlightImmediate();
    for (const JudgedPlayer& player : players) m_stage.Take(player, isComplete);
    Ref<BubbleManager> loop = BubbleManager::Inst();
    if (loop && loop->IsDanceTime() && !loop->HasEnded()) LightTheWinners();
}

// Those who are out join the others' dance where it is.
void CharManager_Bubble_TS::Resume(const std::vector<int>& slots) {
    for (const Ref<CharCtrl_TS>& reference : m_stage.All()) {
        // The first dancer found who is not out gives the state and time to join. If everybody is
        // out, there is no dance to join and nobody changes.
        if (reference->IsOut) continue;
        auto [state, time] = reference->GetCurrentDanceInfo();
        for (int slot : slots)
            if (Ref<CharCtrl_TS> dancer = m_stage.Dancer(slot)) dancer->ResumeDance(state, time);
        return;
    }
}

void CharManager_Bubble_TS::RoundComplete() {
    // Resume has to come first: it reads the stage's own list, which BeginRound empties.
    Resume(m_stage.Out());
    m_stage.BeginRound();
}

// ---- Dance time

void CharManager_Bubble_TS::LightTheWinners() {
    if (!m_scoreMgr) m_scoreMgr = Scene::FindFirst<ScoreManager_Classic_TS>();
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    if (!m_scoreMgr || !spotlight) return;
    m_isDanceTime = true;
    m_winnerSlotList = m_scoreMgr->GetWinnerSlot();
    Resume(m_winnerSlotList);
    for (size_t i = 0; i < m_winnerSlotList.size(); ++i) {
        Ref<CharCtrl_TS> dancer = m_stage.Dancer(m_winnerSlotList[i]);
        if (!dancer) continue;
        dancer->StandAt(m_winnersStands.Place(m_winnerSlotList.size(), i));
        // From here on LineUp can't walk the dancer away, as SetPos ignores who is in a show.
        dancer->m_isDanceTime = true;
    }
    spotlight->SetSpotlightUserSlots(m_winnerSlotList);
    spotlight->ShowFeverEffect();
    spotlight->OnSpotLight();
}

void CharManager_Bubble_TS::ReturnOwnPosition() {
    // A second call, or one without a show before it, ends here.
    if (!std::exchange(m_isDanceTime, false)) return;
    // The index in the winners' list serves as the rank: slots 4 and 7 of one team go to its
    // places 0 and 1, or aside if the stage still lists them as out.
    for (size_t i = 0; i < m_winnerSlotList.size(); ++i)
        if (Ref<CharCtrl_TS> dancer = m_stage.Dancer(m_winnerSlotList[i]))
            dancer->ReturnTo(m_stage.Stands().Place(dancer->m_Team, int(i)), m_stage.IsOut(m_winnerSlotList[i]));
}
