/*
 * Plays the loaded chart against the play clock and turns what the player does into combos,
 * mission grades and score reports. DrawSequence is the spine: a routine that walks the note list
 * through m_nextNote, waits for the moments at which things are due, announces missions and hands
 * notes to the NoteField. The field answers through the callbacks bound in OnCreate, which feed
 * ComboManager and end in JudgeMission and SendScore. After a pause all of this is torn down and
 * rebuilt from the clock by SetKeyNoteList, so the position in the chart must always follow from
 * the current time. m_CurrentMission, m_countedMission and m_announcedMission may differ for a
 * while around a mission change.
 */
#include "play/bubble/bubble_manager.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/background_touch_area.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/panel.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/display/combo_manager.h"
#include "play/bubble/display/mission_manager.h"
#include "play/bubble/judge/lucky_notes.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_head.h"
#include "play/bubble/notes/note_field.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"
#include "play/stage/board/music_info_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(BubbleManager, PlayLoop)

constinit Ref<BubbleManager> BubbleManager::m_Inst;

// The stage is lit again so long before a count-down.
constexpr float LIGHTS_BEFORE_COUNT = 1;

// When the count-down before this note begins. If notes were shown 2 s early and the block time
// were 4 s, a note at 20 s would have its count-down at 14 s.
static float CountDownTime(const KeyNoteBaseInfo& firstNote) {
    return firstNote.GetTime() - NoteRules::SHOWN_EARLY - KeyNoteInfo::Inst().GetBlockTime();
}

// Whether the mission of the next note has lost its count-down.
static bool IsUnderWay(const KeyNoteBaseInfo& next, float now) {
    // An order of 0 marks a note inside a mission; any other value is the number of the mission
    // that the note opens.
    return next.GetOrder() == 0 || CountDownTime(next) <= now;
}

// ---- Setting up

void BubbleManager::OnCreate() {
    PlayLoop::OnCreate();
    m_Inst = this;
    const KeyNoteInfo& chart = KeyNoteInfo::Inst();
    // A copy of its own, because InitUpdateTime takes the reported seconds off these spans as the
    // song goes on.
    m_MissionIntervalList = chart.GetMissionIntervalList();
    m_MissionComboList = chart.GetMissionComboList();
    m_DanceTimeList = chart.GetDanceTimeList();
    if (m_rules.notePanelDepth) Object().GetInParents<Panel>()->SetDepth(*m_rules.notePanelDepth);

    m_field = Object().Get<NoteField>();
    m_field->Prepare(chart, NoteRules::Song(), {this, &BubbleManager::CurrentTime});
    m_field->Pressed = {this, &BubbleManager::NotePressed};
    m_field->Judged = {this, &BubbleManager::NoteJudged};
    m_field->Missed = {this, &BubbleManager::NoteMissed};
    m_field->MissionPlayed = {this, &BubbleManager::MissionPlayed};
    m_field->MissionSettled = {this, &BubbleManager::JudgeMission};
    // Both displays get depths beyond the field's highest, and different ones, so that neither
    // shares a depth with the notes or with the other.
    ComboManager::Inst()->Init(m_field->TopDepth() + 1);
    MissionManager::Inst()->Init(chart.GetBlockTime() / 4, m_field->TopDepth() + 2);
}

void BubbleManager::OnDisable() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->StopSE(false, false);
}

void BubbleManager::OnDestroy() {
    PlayLoop::OnDestroy();
    // Unless the next game has loaded its own already.
    if (!m_field || m_field->Notes() == KeyNoteInfo::Inst().GetKeyNoteBaseInfoList()) KeyNoteInfo::Inst().Clear();
}

// Needs the field that OnCreate finds.
void BubbleManager::SetParticles(Ref<SceneObject> touchEffects) {
    CustomFunction::RefreshShader(*touchEffects);
    m_field->SetParticles(touchEffects->FindChild("Single Effect")->Get<ParticleSystem>(),
                          touchEffects->FindChild("Drag Effect")->Get<ParticleSystem>());
}

void BubbleManager::ReadyBubbleMode(Ref<CharManager_Bubble> avatars, Ref<NetScenario_Ingame> net,
                                    Ref<CameraCtrl_Base> camera, GAMEMODE mode) {
    m_CharManager = avatars;
    m_Mode = mode;
    SetCameraCtrl(camera);
    SetLuckyCoin();
    m_ScoreMgr = Scene::FindFirst<ScoreManager_Classic>(true);
    TestBackgroundTouchArea::Inst()->SetTouchable(true);
    SetNetScenario(net);
}

void BubbleManager::SetLuckyCoin() {
    // The coins are drawn from a sequence of the player's own: their number comes from local
    // preferences, so drawing them from the shared one would use up a different number of draws on
    // each client.
    ChanceSequence own(PrivateSeed());
    ChooseLuckyNotes(m_field->Notes(), PlayerPrefsManager::GetLuckyCoinCount(), own);
    // Every client of a room starts the shared draws anew here, with or without coins.
    Chance::SetSeed(Chance::Seed());
}

// ---- The start

void BubbleManager::StartBubbleMode() {
    // The game may have been ended before its start was reached.
    if (m_EndGame) return;
    if (m_CameraCtrl) m_CameraCtrl->StartCamera();
    StartLeadIn();
}

// Only a mode that doesn't show its scene early has this pause to wait for; without a row there is
// none either.
static double LastPauseOfScene() {
    const ModeRow* row = ModeRow::Current();
    return row && !row->rules.showsSceneEarly ? double(row->buildUp.lastPause) : 0;
}

// The delays add up: a last pause of 1.5 s, a show of 3 s and a lead-in of 2 s start the music
// after 6.5 s. Without an agreed start the scene's pause drops out, which leaves 5 s.
void BubbleManager::StartLeadIn(double seconds) {
    if (Ref<SpotlightManager> light = Spotlight()) light->StartPosCorrection();
    m_songLength = SoundManager::Inst()->GetBGMLength();
    StartGameAfterStart((HasAgreed() ? LastPauseOfScene() : 0) + seconds + m_rules.leadIn);
}

double BubbleManager::SongLength() const {
    // Falls back to asking the sound manager as long as StartLeadIn has not stored a length above
    // 0.
    return m_songLength > 0 ? m_songLength : SoundManager::Inst()->GetBGMLength();
}

// A pause in the lead-in may have lasted beyond the first count-down, if the chart leaves room for one.
void BubbleManager::OnMusicStarts() {
    KeyNoteRecord next = SetKeyNoteList();
    // Judged by the first note of the whole chart, not by the next one. If its count-down would
    // fall at or before 0, the chart never had room for it and nothing was lost; DrawSequence then
    // begins the mission without one.
    bool hadCountDown = next && CountDownTime(*m_field->Notes().front()) > 0;
    if (hadCountDown && IsUnderWay(*next, CurrentTime())) BeginLate(m_CurrentMission);
}

void BubbleManager::OnResumed(double) {
    // Everything drawn or pending belongs to the time before the pause, so it goes first, even if
    // the song turns out to be over.
    ClearKeyNoteList();
    if (IsSongOver()) return EndGame();
    CatchUpMusic();
    // Must be read before SetKeyNoteList, which overwrites m_countedMission with the mission it
    // finds.
    uint32_t missionBefore = m_countedMission;
    // The count-down that would have ended a dance time and begun a mission may have fallen into the pause.
    if (KeyNoteRecord next = SetKeyNoteList()) {
        bool isUnderWay = IsUnderWay(*next, CurrentTime());
        // The second condition covers the last second before a count-down, when the light should
        // already be off.
        if (isUnderWay || GetWaitNextKeynoteTime() <= 0) OffSpotlight();
        // The mission is opened by hand if the pause has skipped into another one, or if it had
        // not yet been marked as playing.
        if (isUnderWay && (m_CurrentMission != missionBefore || !m_isPlayingKeynote)) BeginLate(m_CurrentMission);
        return;
    }
    // No later report brings the points that were made before.
    if (m_role == MissionRole::Plays && ComboManager::Inst()->GetScore() != m_reportedScore) JudgeMission();
    MissionsAreOver();
}

void BubbleManager::BeginLate(uint32_t mission) {
    // Does without a count-down what would otherwise happen at its two ends: EnterMission when it
    // begins, OnFixedCamera when it is over.
    EnterMission(mission);
    if (m_role != MissionRole::SitsOut) OnFixedCamera(mission, MissionComboCount(mission));
}

// ---- Drawing the notes

// Goes on with the first note that lies ahead, if any.
KeyNoteRecord BubbleManager::SetKeyNoteList() {
    const std::vector<KeyNoteRecord>& notes = m_field->Notes();
    // Tracks the mission on the way, so it is right even when the next note has order 0. With
    // notes at 10 s (order 1), 12 s (order 0) and 14 s (order 2), a clock at 11 s stops at the
    // second note in mission 1; at exactly 12 s that note no longer lies ahead, and the third is
    // next, in mission 2.
    for (m_nextNote = 0; m_nextNote < notes.size(); ++m_nextNote) {
        if (uint32_t mission = notes[m_nextNote]->GetOrder()) m_CurrentMission = mission;
        if (notes[m_nextNote]->GetTime() > CurrentTime()) break;
    }
    // m_CurrentMission now holds the chart's last mission, which is the one OnResumed may still
    // have to grade.
    if (m_nextNote == notes.size()) return nullptr;
    KeyNoteRecord next = notes[m_nextNote];
    // A mission that loses its count-down must not be graded by the counts of the one before.
    if (std::exchange(m_countedMission, m_CurrentMission) != m_CurrentMission)
        ComboManager::Inst()->SetMissionComboCount(MissionComboCount(m_CurrentMission));
    // The old routine must not run beside the new one, since both would advance m_nextNote.
    m_drawing.Stop();
    m_drawing = DrawSequence();
    return next;
}

Routine BubbleManager::DrawSequence() {
    for (; m_nextNote < m_field->Notes().size() && !m_EndGame; ++m_nextNote) {
        KeyNoteRecord note = m_field->Notes()[m_nextNote];
        uint32_t mission = note->GetOrder();
        float shownAt = note->GetTime() - NoteRules::SHOWN_EARLY;
        float countDownAt = CountDownTime(*note);
        // Skipped when the count-down's moment has passed. ChooseRole and DrawKeynote below then
        // make up for the role and the end of the dance time.
        if (mission != 0 && countDownAt > CurrentTime()) co_await AnnounceMission(mission, countDownAt);
        if (note->GetTime() >= CurrentTime()) co_await Reach(shownAt);
        // Taken over after the wait, since SendScore reports under m_CurrentMission and a grade
        // may come in meanwhile. It happens for a skipped note too, or the rest of its mission
        // would count for the one before.
        if (mission != 0) m_CurrentMission = mission;
        // One that a long frame has left behind is not drawn late, and counts as missed.
        if (note->GetTime() < CurrentTime()) continue;
        ChooseRole(m_CurrentMission);
        DrawKeynote(m_nextNote);
    }
}

// For a count-down at 14 s the spotlight goes off at 13 s. If it is already 13.5 s, it goes off at
// 14 s together with the start of the count-down.
Routine BubbleManager::AnnounceMission(uint32_t mission, float countDownTime) {
    OnMissionChanged(mission);
    float lightsAt = countDownTime - LIGHTS_BEFORE_COUNT;
    co_await Reach(lightsAt > CurrentTime() ? lightsAt : countDownTime);
    OffSpotlight();
    co_await Reach(countDownTime);
    EnterMission(mission);
    StartMission(mission);
}

void BubbleManager::EnterMission(uint32_t mission) {
    if (std::exchange(m_IsFirstMission, false)) EndIntro();
    // Has to come before StartMission, which reads m_role.
    ChooseRole(mission);
    SetDanceTime(false);
}

void BubbleManager::ChooseRole(uint32_t mission) {
    // Called for each drawn note as well as at the count-down, but takes effect once per mission,
    // so OnMissionBegins isn't repeated.
    if (std::exchange(m_announcedMission, mission) == mission) return;
    m_role = RoleIn(mission);
    OnMissionBegins(mission, m_role);
}

void BubbleManager::DrawKeynote(size_t index) {
    const KeyNoteBaseInfo& note = *m_field->Notes()[index];
    if (m_CharManager) m_CharManager->StartKeynote();
    // This note opens a mission.
    if (note.GetOrder() != 0) {
        EventHub::InitCrazyCount();
        m_TouchedKeynote = true;
    }
    // Notes of a mission that is watched or sat out never reach the field, so no verdicts come
    // back for them.
    if (m_role != MissionRole::Plays) return PassOver(index);
    // Ends a dance time that no count-down has ended.
    if (!note.GetShowTime()) SetDanceTime(false);
    m_field->Draw(index);
}

// A note of somebody else's turn is no miss.
void BubbleManager::PassOver(size_t index) {
    KeyNoteRecord note = m_field->Notes()[index], next = m_field->NoteAfter(index);
    ComboManager::Inst()->SetNextBeat((next ? next : note)->GetBeat());
    // With no successor, or one that opens another mission, this note is its mission's last. The
    // mission's end must then be timed here, as the field won't report it.
    if (!next || next->GetOrder() != 0) m_watching = WatchToTheEnd(note, !next);
}

Routine BubbleManager::WatchToTheEnd(KeyNoteRecord last, bool endsSong) {
    // Kept from before the wait, because the next mission may have changed m_role by the time the
    // last note ends.
    bool isWatched = m_role == MissionRole::Watches;
    co_await Reach(InGame_KeyNoteHead::GetEndTime(*last));
    if (endsSong) MissionsAreOver();
    if (!isWatched) co_return;
    // JudgeMission resets this for a mission that is played; a watched one has to do it here.
    m_isPlayingKeynote = false;
    if (last->GetShowTime() && AllowsDanceTime()) SetDanceTime(true);
    OnMissionWatched(m_CurrentMission);
}

void BubbleManager::ClearKeyNoteList() {
    // Both routines stop first, so that neither draws into the emptied field or ends a mission
    // later. m_nextNote is left as it is and found anew by SetKeyNoteList.
    m_drawing.Stop();
    m_watching.Stop();
    m_field->Clear();
    m_field->StopEffects();
    MissionManager::Inst()->CancelMission();
    ComboManager::Inst()->Hide();
}

// ---- Missions

int BubbleManager::MissionComboCount(uint32_t mission) const {
    // No full combo is possible in a mission whose number the chart has got wrong.
    return mission >= 1 && mission <= m_MissionComboList.size() ? m_MissionComboList[mission - 1] : -1;
}

bool BubbleManager::IsDanceMission(uint32_t mission) const {
    return std::ranges::count(m_DanceTimeList, mission) > 0;
}

void BubbleManager::StartMission(uint32_t mission) {
    // Without a count-down the calls at its end don't come either: no fixed camera and no periodic
    // reports.
    if (m_role == MissionRole::SitsOut) return;
    MissionManager::Inst()->StartMission(mission, MissionComboCount(mission), m_role == MissionRole::Plays);
}

void BubbleManager::OnFixedCamera(uint32_t mission, int missionComboCount) {
    m_isPlayingKeynote = true;
    // Marking the mission as counted keeps a later SetKeyNoteList within it from setting the combo
    // count again.
    m_CurrentMission = m_countedMission = mission;
    if (m_CameraCtrl && m_rules.hasCameraCuts) m_CameraCtrl->OnFixedCamera(true);
    if (m_CharManager) m_CharManager->SetCurrentMission(mission, IsDanceMission(mission));
    ComboManager::Inst()->SetMissionComboCount(missionComboCount);
}

void BubbleManager::OffFixedCamera() {
    m_isPlayingKeynote = false;
    if (m_CameraCtrl && m_rules.hasCameraCuts) m_CameraCtrl->OnFixedCamera(false);
}

void BubbleManager::NotePressed(InGame_KeyNote& note, eInGameJudgeType grade) {
    // A lucky note pays only for the best press; anything less lets the coin go.
    if (grade != eInGameJudgeType::Crazy || !note.CurrentBaseInfo->isLucky) return;
    EventHub::LuckyCoin(PlayerInfo::Inst()->m_UID);
    PlayerInfo::Inst()->SendGetLuckyCoin();
}

void BubbleManager::NoteJudged(InGame_KeyNote& note, const Judgement& judgement) {
    EventHub::RecvKeyNiteIndex(note.CurrentBaseInfo.get());
    // A press outside the windows only shows its word.
    if (judgement.grade != eInGameJudgeType::Miss) Count(note, judgement);
}

void BubbleManager::NoteMissed(InGame_KeyNote& note) {
    Count(note, {eInGameJudgeType::Miss});
}

void BubbleManager::Count(InGame_KeyNote& note, const Judgement& judgement) {
    int beat = note.CurrentBaseInfo->GetBeat();
    // A note can be judged several times. With one on beat 8 and the next on beat 12, earlier
    // judgements pass 8 and 8, and the last passes 8 and 12.
    ComboManager::Inst()->Count(judgement.grade, beat, judgement.isLast ? note.NextBeat() : beat, judgement.isDrag,
                                note.Head->Object());
    OnJudged(judgement.grade);
}

void BubbleManager::OnJudged(eInGameJudgeType grade) {
    if (grade == eInGameJudgeType::Crazy && m_rules.reportsCrazy && m_Net) m_Net->SendCrazy();
    if (m_rules.tellsEveryGrade) EventHub::RecvCrazyCount_TEAMNPC(grade);
}

void BubbleManager::MissionPlayed(InGame_KeyNote& note) {
    const KeyNoteRecord& next = note.NextBaseInfo;
    if (!next) MissionsAreOver();
    if (!note.CurrentBaseInfo->GetShowTime() || !AllowsDanceTime()) return;
    SetDanceTime(true);
    // The time until the next note less the block time: a next note at 40 s, a block time of 4 s
    // and a clock at 30 s give 6 s. After the last note it is 0.
    WaitForRecvScore(next ? next->GetTime() - KeyNoteInfo::Inst().GetBlockTime() - CurrentTime() : 0);
    m_TouchedKeynote = false;
}

// Runs when the field has settled a mission, and from OnResumed for points left over at the end of
// the chart.
void BubbleManager::JudgeMission() {
    Ref<ComboManager> score = ComboManager::Inst();
    MISSION_JUDGE judge = score->JudgeMission();
    MissionManager::Inst()->EndMission(judge, false);
    OffFixedCamera();
    SendScore(score->GetScore(), judge, score->GetCombo());
}

// ---- Reports

void BubbleManager::SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo) {
    // Nothing is reported once the game has ended, so a last grade has to come before EndGame.
    if (m_EndGame) return;
    m_reportDue.reset();
    // The total is remembered whichever form is sent. After 3200, a total of 5000 goes out as
    // 1800, or as 5000 where the rules ask for totals.
    uint32_t before = std::exchange(m_reportedScore, score);
    ReportMission({m_CurrentMission, m_rules.isTotalScore ? score : score - before, judge, 0, combo});
    if (judge >= MISSION_JUDGE::ALL_WOW && m_rules.cheersAllWow) EventHub::Judge_Wow();
}

void BubbleManager::InitUpdateTime() {
    constexpr float SHORTEST_REST = 3;  // the mission's own report is about to come
    m_reportDue.reset();
    uint32_t mission = MissionManager::Inst()->GetMission();
    if (!m_rules.hasPeriodicReports || mission < 1 || mission > m_MissionIntervalList.size()) return;
    float& unreported = m_MissionIntervalList[mission - 1];
    // A mission of 14 s leaves 9, then 4, and gets reports after 5 s and 10 s; a third would leave
    // less than nothing. One of 12 s leaves 7 and then would leave 2, so it gets a single report.
    if (unreported - FixedMissionMinInterval <= SHORTEST_REST) return;
    unreported -= FixedMissionMinInterval;
    m_reportDue = PlayLength() + FixedMissionMinInterval;
}

void BubbleManager::OnPlayFrame() {
    if (m_reportDue && PlayLength() > *m_reportDue) UpdateScore();
}

void BubbleManager::UpdateScore() {
    Ref<ComboManager> score = ComboManager::Inst();
    // Mission 0 marks a score in between, for which CharManager_Bubble shows no grade.
    // m_reportedScore stays untouched, so the mission's own report still covers all its points.
    ReportMission({0, score->GetScore(), MISSION_JUDGE::MISS, 0, score->GetCombo()});
    InitUpdateTime();
}

// ---- Dance time

void BubbleManager::SetDanceTime(bool isDanceTime) {
    // Only a change is passed on, so callers may end a dance time that isn't running.
    if (std::exchange(m_isDanceTime, isDanceTime) != isDanceTime) OnDanceTime(isDanceTime);
}

float BubbleManager::GetWaitNextKeynoteTime() const {
    if (m_nextNote >= m_field->Notes().size()) return 0;
    // With a count-down at 14 s and a clock at 10 s this gives 3; from 13 s on it stays 0.
    return std::max(CountDownTime(*m_field->Notes()[m_nextNote]) - LIGHTS_BEFORE_COUNT - CurrentTime(), 0.f);
}

void BubbleManager::WaitForRecvScore(float) {
    if (m_ScoreMgr) m_ScoreMgr->StartRecvScore();
}

void BubbleManager::OffSpotlight() {
    Ref<SpotlightManager> light = Spotlight();
    // Without a spotlight the dance time runs on until EnterMission ends it.
    if (!light) return;
    light->OffSpotlight();
    SetDanceTime(false);  // or a score that comes late would light somebody for the whole next mission
}

void BubbleManager::StartShowTime() {
    if (m_CameraCtrl) m_CameraCtrl->StartDanceCamera();
    if (m_rules.showsDanceTimeBanner) MissionManager::Inst()->StartDanceTime();
}

bool BubbleManager::SendsLeaderBack() const {
    return Settings::GetInt("ShadowPlayer") == 1;
}

void BubbleManager::EndShowTime() {
    // CharManager_Bubble::MoveTop sends back whoever it remembers, whatever slot is given with a
    // return.
    if (SendsLeaderBack()) EventHub::MoveTop(0, true);
    if (m_CameraCtrl) m_CameraCtrl->EndDanceCamera();
    MissionManager::Inst()->EndDanceTime();
}

// ---- The end

static void HideSongInfo() {
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::CLASSIC_MUSICINFO))
        screen->Get<MusicInfo_Classic>()->SetVisible(false);
}

void BubbleManager::RemoveIngameUI() {
    m_reportDue.reset();
    HideSongInfo();
    if (!m_rules.musicOutlastsGame) SoundManager::Inst()->StopBGM();
    // Runs without ending the game, so the points made so far stay in ComboManager.
    ClearKeyNoteList();
}

void BubbleManager::AllStopBubbleMode() {
    RemoveIngameUI();
    EndGame();
}

void BubbleManager::ForcedEnd(bool sendEndPacket) {
    if (!m_EndGame) HideSongInfo();
    PlayLoop::ForcedEnd(sendEndPacket);
}

void BubbleManager::OnPlayEnds() {
    ClearKeyNoteList();
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlightImmediate();
    // Also holds back a leader's return from the front, since MoveTop checks the flag first.
    if (m_CharManager) m_CharManager->OnFixedPosition(true);  // a score may still come in
}

PlayTally BubbleManager::Tally() const {
    NoteResult result = ComboManager::Inst()->GetNoteResult();
    return {{result.crazy, result.wow, result.cool, result.bad, result.miss}, result.maxCombo};
}

void BubbleManager::Leave() {
    PlayLoop::Leave();
    RemoveNetwork();
}
