/*
 * Places the dancers and turns judgements into poses. Build has to run first, for it supplies the
 * dancers and the stands; the init event then puts everybody on the stand of their own role, and
 * MoveOn sends the men from there to new partners. Judge serves both the senders' own scores and
 * the partner reports from the event hub. During the light show the best two stand elsewhere, and
 * m_best remembers whom BringBack has to return.
 */
#include "modes/meeting/dancers/meeting_stage.h"

#include "avatar/render/layers.h"
#include "core/rules/custom_function_ui.h"
#include "events/event_hub.h"
#include "modes/meeting/board/score_manager_meeting.h"
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/judge_types.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/dancers/glide.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(MeetingStage, Component)

void MeetingStage::OnCreate() {
    EventHub::OnRecvMeetingInitComplete.Add(this, &MeetingStage::RecvMeetingInitComplete);
    EventHub::OnRecvPartnerScore.Add(this, &MeetingStage::RecvPartnerScore);
    EventHub::OnMeetingMode_CharacterDraw.Add(this, &MeetingStage::DrawCharacter);
    EventHub::OnScoreUpdate.Add(this, &MeetingStage::ScoreUpdate);
    EventHub::OnReturnOwnPosition.Add(this, &MeetingStage::BringBack);
}

Ref<MeetingStage> MeetingStage::Find() {
    return Scene::FindFirst<MeetingStage>();
}

std::vector<Ref<CharCtrl_Meeting>> MeetingStage::All() const {
    std::vector<Ref<CharCtrl_Meeting>> all;
    for (const auto& [slot, dancer] : m_dancers->GetCharCtrl()) all.push_back(dancer.As<CharCtrl_Meeting>());
    return all;
}

// ---- Places

void MeetingStage::Build(CharManager_Ingame& dancers) {
    m_dancers = dancers;
    // The order of the template's children gives the stands their numbers, which NowPos and
    // StandOf use as indices.
    m_places = Templates::Create("Dummy/M_S_Dummy_Meeting", Object())->Children();
    m_showPlaces = Templates::Create("Dummy/M_S_Meeting_Showtime", Object())->Children();
}

void MeetingStage::RecvMeetingInitComplete() {
    for (const Ref<CharCtrl_Meeting>& dancer : All()) {
        // Before the first move, stand and role have the same number.
        dancer->NowPos = MeetingMode_UI::Inst()->GetType(dancer->m_Slot);
        m_dancers->SetPos(dancer->m_Slot, int(dancer->NowPos));
    }
}

void MeetingStage::MoveOn(int moves) {
    // A repeated count starts no new walk. As m_moves begins at 0, MoveOn(0) at the start does
    // nothing either.
    if (std::exchange(m_moves, moves) == moves) return;
    m_walks.clear();
    for (const Ref<CharCtrl_Meeting>& dancer : All()) {
        MeetingGenderType type = MeetingMode_UI::Inst()->GetType(dancer->m_Slot);
        if (!MeetingTurns::IsMan(type)) continue;
        // Worked out from the role and the total of moves, not from the present stand, so a
        // skipped call does no harm to the result. The women keep their stands.
        dancer->NowPos = MeetingTurns::StandOf(type, moves);
        m_walks.push_back(Glide(dancer->Object(), m_places[size_t(dancer->NowPos)]->Position(), 1));
    }
}

bool MeetingStage::MovingChar() const {
    return std::ranges::any_of(m_walks, &Routine::IsRunning);
}

// ---- Missions

void MeetingStage::RecvPartnerScore(uint32_t, uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge) {
    // The report is about someone who was proposed to, so the dancer reacts instead of proposing.
    Judge(mission, slot, judge, false);
}

void MeetingStage::Judge(uint32_t mission, int slot, MISSION_JUDGE judge, bool isSender) {
    if (!m_dancers) return;  // they aren't there yet
    Ref<CharCtrl_Meeting> dancer = m_dancers->GetCharCtrl(slot).As<CharCtrl_Meeting>();
    // The index goes round: with three fail dances it runs 0, 1, 2, 0. With none it stays at 0
    // here, and the check for an empty list below keeps it from being used.
    if (m_failIndex >= m_failNum.size()) m_failIndex = 0;
    // A judgement of another mission changes no pose, though in the Bubble style it still shows
    // over the head.
    bool isNow = mission == m_mission;
    if (dancer && isNow && !dancer->IsGeneric) {
        if (MeetingTurns::Of(mission).turn <= MeetingTurn::Propose_Female)
            dancer->Propose(isSender, judge);
        else if (judge == MISSION_JUDGE::MISS && !m_failNum.empty())
            dancer->Result(false, m_failNum[m_failIndex]);
    }
    if (dancer && (isNow || dancer->m_isBubble)) dancer->HeadJudge(judge);
    // Moves on only with the player's own judgements, hit or miss. Dancers who miss between two of
    // these take the same fail dance.
    if (IsOwnSlot(slot)) ++m_failIndex;
}

// From near by, a couple is alone. Who belongs to none sees everybody.
void MeetingStage::DrawCharacter(bool isAll) {
    Ref<MeetingMode_UI> meeting = MeetingMode_UI::Inst();
    if (!m_dancers || !meeting) return;
    // Without a role there is no partner to be alone with, so an onlooker gets the view of
    // everybody even from near by.
    bool isCouple = !isAll && meeting->OwnType() != MeetingGenderType::None;
    for (const Ref<CharCtrl_Meeting>& dancer : All()) {
        bool isShown = !isCouple || IsOwnSlot(dancer->m_Slot) || dancer->UID() == meeting->PartnerUID();
        // Changes the layer and leaves the object active, so that showing a dancer again takes no
        // more than the layer.
        CustomFunction::ChangeLayer(dancer->Object(), isShown ? "Default" : GameLayers::HIDDEN);
    }
}

// ---- Dance times

void MeetingStage::LightTheBest() {
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    if (!light) return;
    // The stars take their places and the spotlight gets their slots before it is switched on.
    BringBest();
    light->ShowFeverEffect();
    light->OnSpotLight();
}

void MeetingStage::BringBest() {
    BringBack();  // whoever isn't among them any more would stay there after the show
    // The man comes first and the woman second, and m_showPlaces is read in the same order. A slot
    // without a dancer leaves its place empty.
    m_best = Scene::FindFirst<ScoreManager_Meeting>(true)->GetWinnerSlot();
    for (size_t i = 0; i < m_best.size(); ++i)
        if (Ref<CharCtrl_Ingame> star = m_dancers->GetCharCtrl(m_best[i])) star->StandAt(m_showPlaces[i]);
    // Both callers have checked that there is a spotlight manager.
    SpotlightManager::Inst()->SetSpotlightUserSlots(m_best);
}

// A late report may name others, and so does who leaves.
void MeetingStage::ScoreUpdate() {
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    // With the light off nobody is on the show places, and a new score moves no one.
    if (light && light->IsTurnOn()) BringBest();
}

void MeetingStage::BringBack() {
    // Empties m_best before the walk back, so a second call finds nobody to move. A star whose
    // stand is not among the places is given none.
    for (int slot : std::exchange(m_best, {}))
        if (Ref<CharCtrl_Meeting> star = m_dancers->GetCharCtrl(slot).As<CharCtrl_Meeting>())
            star->StandAt(size_t(star->NowPos) < m_places.size() ? m_places[size_t(star->NowPos)] : nullptr);
}
