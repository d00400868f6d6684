/*
 * Runs the song of a prison break in both styles around an escape that a separate main manager
 * stages. BeforePing creates that manager, Begin starts its intro and sets when the server is
 * asked for the locks, and the calls for missions and hit times then pass through it. EndGame lets
 * it show the outcome, after which EndEarly stops the play and sends the end packet. The styles
 * share the template and differ in how they time the locks, the missions and the stop.
 */
#include "modes/explorer/prison/prison_loops.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/explorer/prison/match/explorer_zodarazo_main_manager.h"
#include "modes/explorer/prison/prison_channel.h"
#include "modes/explorer/prison/prison_types.h"
#include "platform/scene/scene.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/display/mission_manager.h"
#include "play/bubble/judge/note_rules.h"

REFLECT(ExplorerZodaRazo_ClassicManager, ClassicHitTimeLoop)
REFLECT(ExplorerZodaRazo_BubbleManager, BubbleHitTimeLoop)

// ---- Both

template <class Loop>
void PrisonLoop<Loop>::OnCreate() {
    Loop::OnCreate();
    EventHub::OnRequestHitTimeExplorerZodaRazo.Add(this, &PrisonLoop::HitTimePlayed);
    EventHub::OnGameOverExplorerZodaRazo.Add(this, &PrisonLoop::GameOver);
}

template <class Loop>
void PrisonLoop<Loop>::OnDestroy() {
    Loop::OnDestroy();
    // The manager sits on an object that this loop created, so the loop takes it down again. There
    // is none if the game had ended before BeforePing.
    if (m_mainMgr) Scene::Destroy(m_mainMgr->Object());
}

// Stage, screens and avatars are there.
template <class Loop>
Routine PrisonLoop<Loop>::BeforePing() {
    if (!this->m_EndGame) m_mainMgr = Scene::Create("ExplorerZodaRazo_MainManager").Add<ExplorerZodaRazo_MainManager>();
    co_return;
}

// Here secondsToLocks still includes the lead-in. With the 5 seconds that BuildPrison sets, 12
// becomes 7, and that is the time AskForLocksAt waits for.
template <class Loop>
void PrisonLoop<Loop>::Begin(double secondsToLocks) {
    if (this->m_EndGame) return;
    m_mainMgr->StartGame();
    AskForLocksAt(secondsToLocks - double(this->m_rules.leadIn));
}

template <class Loop>
Routine PrisonLoop<Loop>::AskForLocksAt(double playLength) {
    co_await this->Reach(playLength);
    // The game can end during the wait, so this is tested after it and not before.
    if (this->m_Net && !this->m_EndGame) AskForLocks(this->m_Net->template Channel<ZodaRazoChannel>());
}

template <class Loop>
void PrisonLoop<Loop>::OnHitTime(float seconds) {
    // The 0 is no result: what the player did in the hit time reaches the server through
    // HitTimePlayed.
    m_mainMgr->OnHitTime(seconds, {this, [this] { this->EndHitTime(0); }});
}

template <class Loop>
void PrisonLoop<Loop>::HitTimePlayed(uint8_t openLocks, uint8_t isExplosion) {
    if (this->m_Net && !this->m_EndGame)
        this->m_Net->template Channel<ZodaRazoChannel>().ReqHitTime(SecondsOfMission(), openLocks, isExplosion);
}

template <class Loop>
void PrisonLoop<Loop>::ReportMission(const MissionReport& report) {
    if (this->m_Net) this->m_Net->template Channel<ZodaRazoChannel>().SendGrade(SecondsOfMission(), report.judge);
    m_mainMgr->EndMission();
}

template <class Loop>
void PrisonLoop<Loop>::EndLastBeat() {
    m_mainMgr->EndLastBeat();
}

template <class Loop>
void PrisonLoop<Loop>::EndGame() {
    // The end packet has to wait for the outcome on the stage, so EndEarly is handed over as a
    // callback and not called here.
    if (m_mainMgr) m_mainMgr->EndMusic({this, [this] { this->EndEarly(); }});
}

template <class Loop>
void PrisonLoop<Loop>::EndEarly() {
    StopPlaying();
    this->SendEndPacket();
}

// Who finds that the bomb's time is over tells the server by a miss, and the server says that it is so.
template <class Loop>
void PrisonLoop<Loop>::GameOver(bool callByServer) {
    constexpr double PATIENCE = 10;
    EventHub::BombExplode();
    StopPlaying();
    if (callByServer) return this->SendEndPacket();
    if (this->m_Net) this->m_Net->template Channel<ZodaRazoChannel>().SendGrade(0, MISSION_JUDGE::MISS);
    this->SendEndPacketIn(PATIENCE);
}

template <class Loop>
Routine PrisonLoop<Loop>::Ceremony() {
    co_await Loop::Ceremony();
    // A manager that was never created or is already gone ends the wait too.
    co_await Until([this] { return !m_mainMgr || m_mainMgr->IsOutcomeSeen(); });
}

// ---- Classic

Routine ExplorerZodaRazo_ClassicManager::LeadIn() {
    m_NowLoading = false;
    StartGameAfterStart(m_rules.leadIn);
    // The locks are asked for four beats before the notes' start delay. With a delay of 8 seconds
    // and a beat of 0.5 this is 6, and Begin takes the lead-in of 5 off, which leaves 1.
    Begin(m_patternManager->m_Keynote->StartDelay - 4 * m_tempo.beat);
    co_return;
}

void ExplorerZodaRazo_ClassicManager::AskForLocks(ZodaRazoChannel& channel) {
    channel.ReqInitialize(0);
}

// The avatars dance on while the player has other things to do.
MissionRole ExplorerZodaRazo_ClassicManager::RoleIn(uint32_t mission) {
    return InGameManager_Classic::RoleIn(mission);
}

void ExplorerZodaRazo_ClassicManager::MissionStart() {
    m_mainMgr->StartMission();
}

// As many as it takes, or as there are.
int ExplorerZodaRazo_ClassicManager::HitTimeMissions() const {
    const std::vector<int>& lengths = m_patternManager->m_Keynote->Length;
    float seconds = 0;
    int missions = 0;
    for (size_t next = lengths.size() / 2; next < lengths.size() && seconds < SECONDS_OF_HIT_TIME; ++next, ++missions)
        seconds += float(lengths[next]) * m_tempo.beat;
    return std::max(missions, 1);
}

void ExplorerZodaRazo_ClassicManager::OnEndMissed() {
    StopPlaying();
    EndGame();
}

// ---- Bubble

void ExplorerZodaRazo_BubbleManager::OnCreate() {
    PrisonLoop::OnCreate();
    EventHub::OnJudgeExplorerZodaRazo.Add(this, &ExplorerZodaRazo_BubbleManager::Judged);
}

void ExplorerZodaRazo_BubbleManager::StartBubbleMode() {
    if (m_EndGame) return;
    StartLeadIn();
    const KeyNoteInfo& chart = KeyNoteInfo::Inst();
    const std::vector<KeyNoteRecord>& notes = chart.GetKeyNoteBaseInfoList();
    // The opening is the first note whose order isn't 0, or the very first note if all are 0. The
    // list must not be empty, as front() needs an element.
    auto first = std::ranges::find_if(notes, [](const KeyNoteRecord& note) { return note->GetOrder() != 0; });
    const KeyNoteRecord& opening = first == notes.end() ? notes.front() : *first;
    Begin(opening->GetTime() - NoteRules::SHOWN_EARLY - chart.GetBlockTime());
}

// Missions that the chart doesn't have take no time.
void ExplorerZodaRazo_BubbleManager::AskForLocks(ZodaRazoChannel& channel) {
    std::vector<float> intervals = KeyNoteInfo::Inst().GetMissionIntervalList2();
    std::array<uint32_t, 4> next{};
    // Seconds are cut, not rounded, while the longest is taken over all intervals and not just
    // these four. Intervals of 12.7 and 9.2 send 12 as the longest and 12, 9, 0, 0 as the next
    // ones.
    for (size_t i = 0; i < std::min(next.size(), intervals.size()); ++i) next[i] = uint32_t(intervals[i]);
    channel.ReqInitialize(intervals.empty() ? 0 : uint32_t(std::ranges::max(intervals)), next);
}

uint32_t ExplorerZodaRazo_BubbleManager::SecondsOfMission() const {
    std::vector<float> intervals = KeyNoteInfo::Inst().GetMissionIntervalList2();
    return m_hitTimeWait.IsRunning() || m_CurrentMission >= intervals.size() ? 0
                                                                             : uint32_t(intervals[m_CurrentMission]);
}

void ExplorerZodaRazo_BubbleManager::OnMissionBegins(uint32_t, MissionRole) {
    // A judgement that comes late must not start a hit time inside the new mission.
    m_hitTimeWait.Stop();
    m_mainMgr->StartMission();
}

void ExplorerZodaRazo_BubbleManager::WaitForRecvScore(float duration) {
    constexpr float SHORTEST_GAP = 4;
    if (duration <= SHORTEST_GAP) return;
    // Cleared before the new wait starts, or the judgement of an earlier mission would end it at
    // once.
    m_isJudged = false;
    m_hitTimeWait.Stop();
    m_hitTimeWait = WaitForHitTime(duration);
}

Routine ExplorerZodaRazo_BubbleManager::WaitForHitTime(float duration) {
    constexpr float SHORTEST_WAIT = 0.5f;
    float begin = CurrentTime();
    co_await Reach(begin + SHORTEST_WAIT);
    co_await Until([this] { return m_isJudged; });
    // The time spent waiting comes off the hit time: of 10 seconds, a judgement after 2.5 leaves
    // 7.5.
    if (IsDanceTime()) BeginHitTime(duration - (CurrentTime() - begin));
}

// Until the player is free, only the locks tell what a mission was worth.
void ExplorerZodaRazo_BubbleManager::Judged(uint32_t, DateTime, uint8_t, uint8_t, const std::vector<uint32_t>& uids,
                                            Bytes states, Bytes grades, Bytes) {
    // Set before the player is looked up, so the hit time can begin even if the list doesn't name
    // him.
    m_isJudged = true;
    auto own = std::ranges::find(uids, PlayerInfo::Inst()->m_UID);
    if (own == uids.end() || m_EndGame) return;
    auto place = size_t(own - uids.begin());
    // The old state decides. The judgement that brings state 2 is only stored, and the grade of
    // the next one is the first to be shown. From then on the state stays as it is.
    if (m_state == BROKEN_OUT)
        MissionManager::Inst()->EndMission(MISSION_JUDGE(grades[place]), true);
    else
        m_state = states[place];
}

// One that ends before its last note, after a pause perhaps, has no outcome.
void ExplorerZodaRazo_BubbleManager::EndGame() {
    if (m_areMissionsOver) return PrisonLoop::EndGame();
    EndPlay(Music::Stops, EndRequest::Now);
}

void ExplorerZodaRazo_BubbleManager::StopPlaying() {
    RemoveIngameUI();
    // The request is put off because EndEarly and GameOver send the end packet themselves.
    EndPlay(EndRequest::Later);
}
