/*
 * Runs the missions of a meeting in both styles. MeetingLoop holds what they share: it waits for
 * the roles, lets the player dance or watch by turn, attaches the proposal to a report and hands
 * the end over to the vote. The two loops below it turn mission numbers into labels, moves of the
 * men and camera aims. Roles and partners live in MeetingMode_UI, which has to exist before any of
 * this runs.
 */
#include "modes/meeting/meeting_loops.h"

#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "modes/meeting/dancers/meeting_stage.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "modes/meeting/meeting_channel.h"
#include "modes/meeting/stage/camera_ctrl_meeting.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(IngameManager_MeetingClassic, InGameManager_Classic)
REFLECT(BubbleManager_Meeting, BubbleManager)

using MeetingTurns::IsMan, MeetingTurns::IsWoman;

static void SetLabel(MeetingModeLabelType type) {
    MeetingMode_UI::Inst()->SetLabel(type);
}

static MeetingModeLabelType LabelOf(MeetingTurn turn) {
    if (turn == MeetingTurn::Propose_Male) return MeetingModeLabelType::Propose_Male;
    if (turn == MeetingTurn::Propose_Female) return MeetingModeLabelType::Propose_Female;
    return MeetingModeLabelType::CoupleMissin;
}

// ---- The start

template <class Loop>
void MeetingLoop<Loop>::SetNetScenario(Ref<NetScenario_Ingame> net) {
    Loop::SetNetScenario(net);
    if (net) net->ReqModeInitialize();
}

template <class Loop>
Routine MeetingLoop<Loop>::BeforePing() {
    // An ended game also ends the wait, so that GiveUp is kept for roles that really failed to
    // come in time.
    auto haveRoles = [this] { return this->m_EndGame || MeetingMode_UI::Inst()->IsInit(); };
    if (!co_await Within(LONGEST_WAIT, haveRoles)) this->GiveUp(TextEnum::Network_Slowness);
}

// ---- Turns

template <class Loop>
MeetingGenderType MeetingLoop<Loop>::Part() const {
    return MeetingMode_UI::Inst()->OwnType();
}

template <class Loop>
MissionRole MeetingLoop<Loop>::RoleIn(uint32_t mission) {
    MeetingTurn turn = MeetingTurns::Of(mission).turn;
    // In a Propose_Male mission a woman watches and a man gets the role that the base loop gives
    // him; in Propose_Female it is the other way round. In the remaining turns the base decides
    // for both.
    bool isOthersTurn = (turn == MeetingTurn::Propose_Male && IsWoman(Part())) ||
                        (turn == MeetingTurn::Propose_Female && IsMan(Part()));
    return isOthersTurn ? MissionRole::Watches : Loop::RoleIn(mission);
}

template <class Loop>
void MeetingLoop<Loop>::ReportMission(const MissionReport& report) {
    MeetingTurn turn = MeetingTurns::Of(report.mission).turn;
    // OwnType rather than Part: in the bubble style Part makes a Male1 of somebody without a role,
    // who may dance along but has no partner to propose to.
    MeetingGenderType own = MeetingMode_UI::Inst()->OwnType();
    bool proposes = !IsShowTime() && ((turn == MeetingTurn::Propose_Male && IsMan(own)) ||
                                      (turn == MeetingTurn::Propose_Female && IsWoman(own)));
    // Set for every report, since the channel keeps the last uid, and before the base gets the
    // report, so that the proposal travels with it.
    if (this->m_Net)
        this->m_Net->template Channel<MeetingChannel>().ProposeTo(proposes ? MeetingMode_UI::Inst()->PartnerUID() : 0);
    Loop::ReportMission(report);
}

template <class Loop>
void MeetingLoop<Loop>::MoveOn(int moves) {
    // The number is a total, not a step. Roles and stage must get the same one, or the partner on
    // record would differ from the one standing there.
    MeetingMode_UI::Inst()->MoveOn(moves);
    MeetingStage::Find()->MoveOn(moves);
}

template <class Loop>
Ref<CameraCtrl_Meeting> MeetingLoop<Loop>::MeetingCamera() const {
    return this->m_CameraCtrl.template As<CameraCtrl_Meeting>();
}

template <class Loop>
void MeetingLoop<Loop>::AimCamera() {
    Ref<MeetingMode_UI> meeting = MeetingMode_UI::Inst();
    MeetingGenderType own = meeting->OwnType();
    if (own == MeetingGenderType::None || !MeetingCamera()) return;
    // The camera is given the woman's place in either case: a man's couple is found through his
    // partner, a woman's through herself.
    MeetingCamera()->SetPlayerSlot(IsMan(own) ? meeting->PartnerType() : own);
}

template <class Loop>
Routine MeetingLoop<Loop>::Close() {
    return MeetingMode_UI::Inst()->CheckVoting();
}

// ---- Classic

void IngameManager_MeetingClassic::ShowTurn(uint32_t mission) {
    SetLabel(LabelOf(MeetingTurns::OfClassic(mission).turn));
}

void IngameManager_MeetingClassic::OnMusicStarts() {
    MeetingLoop::OnMusicStarts();
    ShowTurn(0);
}

void IngameManager_MeetingClassic::OnMissionBegins(uint32_t mission, MissionRole) {
    MeetingRound round = MeetingTurns::OfClassic(mission);
    // The men move before the camera is aimed, because AimCamera asks who the partner is now.
    MoveOn(round.moves);
    MeetingStage::Find()->SetMission(mission);
    MeetingMode_UI::Inst()->SetMissionCount(mission);
    if (round.turn == MeetingTurn::Propose_Male && !m_isDanceTime) AimCamera();
}

void IngameManager_MeetingClassic::OnMissionChanged(uint32_t mission) {
    // During dance time the label stays empty; EndDanceTime shows the turn that was held back
    // here.
    if (!m_isDanceTime) ShowTurn(mission);
}

// What comes next is announced at once.
void IngameManager_MeetingClassic::MissionEnd() {
    MeetingRound round = MeetingTurns::OfClassic(m_NowMission);
    // Partners change only after CoupleMissin2. After any other turn the label of the following
    // mission is enough.
    if (round.turn != MeetingTurn::CoupleMissin2) return ShowTurn(m_NowMission + 1);
    // One more than the total of the round that ends: after a round with 1 move the men are sent
    // on to 2.
    MoveOn(round.moves + 1);
    if (MeetingCamera()) MeetingCamera()->DefultCamera();
    SetLabel(MeetingModeLabelType::CoupleChange);
}

void IngameManager_MeetingClassic::DanceTime() {
    MeetingLoop::DanceTime();
    // Kept in m_show so that EndDanceTime can stop it.
    m_show = StageDanceTime();
}

Routine IngameManager_MeetingClassic::StageDanceTime() {
    co_await Until([] { return !MeetingStage::Find()->MovingChar(); });
    // The game may have ended while the men were still walking.
    if (m_EndGame) co_return;
    MeetingStage::Find()->LightTheBest();
    SetLabel(MeetingModeLabelType::None);
    if (m_CameraCtrl) m_CameraCtrl->StartDanceCamera();
}

void IngameManager_MeetingClassic::EndDanceTime() {
    // Stopped first: a routine still waiting for the men would otherwise light the stage and blank
    // the label after dance time is over.
    m_show.Stop();
    MeetingLoop::EndDanceTime();
    if (m_CameraCtrl) m_CameraCtrl->EndDanceCamera();
    AimCamera();
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlight();
    ShowTurn(m_NowMission);
}

// ---- Bubble

// Who has no part plays along with the men.
MeetingGenderType BubbleManager_Meeting::Part() const {
    MeetingGenderType own = MeetingLoop::Part();
    return own == MeetingGenderType::None ? MeetingGenderType::Male1 : own;
}

void BubbleManager_Meeting::OnMissionBegins(uint32_t mission, MissionRole) {
    MeetingRound round = MeetingTurns::OfBubble(mission);
    MeetingMode_UI::Inst()->HideHeartEffect();
    MoveOn(round.moves);
    if (round.turn != MeetingTurn::Propose_Male) return SetLabel(LabelOf(round.turn));
    // With no moves made there is no change of couples to announce; the label then comes from
    // DrawKeynote.
    if (round.moves == 0) return;
    SetLabel(MeetingModeLabelType::CoupleChange);
    if (MeetingCamera()) MeetingCamera()->DefultCamera();
}

// With the first note that is drawn of a mission, which a pause may have made another than its first.
void BubbleManager_Meeting::DrawKeynote(size_t index) {
    // exchange stores the current mission and returns the one before. With 3 stored and 4 current,
    // the first note finds 3 and enters; the next finds 4 and passes by.
    if (std::exchange(m_drawnMission, m_CurrentMission) != m_CurrentMission) {
        MeetingMode_UI::Inst()->SetMissionCount(m_CurrentMission);
        AimCamera();
        if (MeetingTurns::OfBubble(m_CurrentMission).turn == MeetingTurn::Propose_Male)
            SetLabel(MeetingModeLabelType::Propose_Male);
    }
    MeetingLoop::DrawKeynote(index);
}

void BubbleManager_Meeting::SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo) {
    MeetingLoop::SendScore(score, judge, combo);
    // Called after every report; outside dance time it returns at once. Those who watch get there
    // through OnMissionWatched.
    DanceTime();
}

// When the others have reported.
Routine BubbleManager_Meeting::DanceTime() {
    if (!IsDanceTime()) co_return;
    co_await Seconds(1.5);
    // Asked again, because dance time or the game may have ended within the 1.5 seconds.
    if (!IsDanceTime() || m_EndGame) co_return;
    SetLabel(MeetingModeLabelType::None);
    MeetingStage::Find()->LightTheBest();
    if (m_CharManager) m_CharManager->Dance();
}

// Without a vote.
void BubbleManager_Meeting::AllStopBubbleMode() {
    if (m_EndGame) return;
    RemoveIngameUI();
    EndPlay(Music::Stops, EndRequest::Now);
}
