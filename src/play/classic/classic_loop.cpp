/*
 * Plays a chart by taking timed steps from a schedule and turning them into calls on the bar, the
 * ready display and the subclass. SetChart fixes the tempo, StartMissions resets the counters and
 * builds the schedule, and TakeDueSteps hands due steps to Take, which sorts them by kind and by
 * the player's role. The current slot and key count are shared with the judging of presses;
 * EndBeat moves them on within a mission.
 */
#include "play/classic/classic_loop.h"

#include "core/sound/music_records.h"
#include "core/sound/sync_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "play/classic/bar/keynote_bar_classic.h"
#include "play/classic/display/ready_classic.h"

REFLECT(ClassicLoop, PlayLoop)

void ClassicLoop::OnEnable() {
    EventHub::OnInputCtrl.Add(this, &ClassicLoop::InputCtrl);
}

void ClassicLoop::OnDisable() {
    EventHub::OnInputCtrl.Remove(this, &ClassicLoop::InputCtrl);
}

// ---- The chart

void ClassicLoop::FindWidgets() {
    m_Keynote = Scene::FindFirst<KeynoteBar_Classic>();
    m_Ready = Scene::FindFirst<Ready_Classic>();
}

void ClassicLoop::SetChart(PatternManager_Classic patterns) {
    m_patternManager = std::move(patterns);
    m_tempo = ClassicTempo(m_patternManager->m_Keynote->BPM);
    // Has to go out before the steps run, as the bar, the lines and the pulses take their timings
    // from this event.
    EventHub::SetBPM(m_tempo.bpm, m_tempo.level);
}

double ClassicLoop::SongLength() const {
    return m_NowPlayMusic ? m_NowPlayMusic->Time() : 0;
}

void ClassicLoop::StartMissions(int changeBeats) {
    m_NowMission = m_NowKey = 0;
    m_NowSlot = 0;
    // Sized by m_Key, which must be filled by now. A mission sits out until its countdown gives it
    // a role.
    m_roles.assign(m_Key.size(), MissionRole::SitsOut);
    // Minus infinity stands for a moment not known yet: its distance from a real time is infinite,
    // whereas 0 could pass for a moment at the start.
    m_spaceTimes.fill(-std::numeric_limits<double>::infinity());
    m_schedule = ClassicSchedule(*m_patternManager->m_Keynote, m_Key, SyncManager::SoundDelay(), changeBeats);
    m_Keynote->EnableKeynoteBar(false);
    TakeDueSteps();
}

void ClassicLoop::TakeDueSteps() {
    // Read once, so after a long frame the overdue steps are taken together against the same time.
    // The loop tests m_EndGame before each, because a step may end the game.
    double now = PlayLength();
    while (!m_EndGame) {
        std::optional<ClassicStep> step = m_schedule.TakeDue(now);
        if (!step) return;
        Take(*step);
    }
}

// ---- A mission's steps

void ClassicLoop::Take(const ClassicStep& step) {
    using Kind = ClassicStep::Kind;
    // Set before the handlers run, because Lateness measures from it: a step due at 10 s and taken
    // at 10.03 s is 0.03 s late.
    m_TempSycn = step.time;
    switch (step.kind) {
        case Kind::Prepare:
            return ShowKeys(step.mission);
        case Kind::CountDown:
            return BeginMission(step.mission);
        case Kind::StartLine:
            return StartLine(step);
        case Kind::NextMission:
            return NextMission();
        default:
            // The kinds above run whatever the role; the rest need a player or a watcher, and are
            // passed over in a mission that sits out.
            if (m_roles[step.mission] == MissionRole::Plays) return TakePlayed(step);
            if (m_roles[step.mission] == MissionRole::Watches) return TakeWatched(step);
    }
}

void ClassicLoop::TakePlayed(const ClassicStep& step) {
    using Kind = ClassicStep::Kind;
    switch (step.kind) {
        case Kind::ShowBar:
            return ShowBar();
        case Kind::Dance:
            return Dance(step.mission);
        case Kind::OpenSlot:
            // Input then stays open from slot to slot until Judge or DropMission ends it.
            m_isInputEnd = false;
            return;
        case Kind::Beat:
            return StartBeat();
        case Kind::CloseSlot:
            return EndBeat();
        case Kind::Judge:
            m_isInputEnd = true;
            return MissionJudge(m_NowDouble());
        default:
            return;
    }
}

void ClassicLoop::TakeWatched(const ClassicStep& step) {
    if (step.kind == ClassicStep::Kind::ShowBar) WatchedMissionStart();
    if (step.kind == ClassicStep::Kind::Dance) Dance(step.mission);
    if (step.kind == ClassicStep::Kind::Judge) OnMissionWatched(step.mission);
}

void ClassicLoop::ShowKeys(uint32_t mission) {
    m_KeyPattern = m_Key[mission];
    // Only the first half fits on the bar; StartBeat brings in the rest of a doubled mission.
    for (int slot = 0; slot < CLASSIC_PLACES; ++slot) m_Keynote->SetKeynote(slot, m_KeyPattern[slot]);
}

void ClassicLoop::BeginMission(uint32_t mission) {
    MissionRole role = m_roles[mission] = RoleIn(mission);
    if (role == MissionRole::Plays) {
        ShowKeys(mission);
        m_Ready->Ready_4(m_NowDouble(), Lateness());
    }
    OnMissionBegins(mission, role);
}

void ClassicLoop::ShowBar() {
    if (!m_PauseSkip) m_Keynote->EnableKeynoteBar(true);
    // The exchange returns the old value, so the first bar shown leads to FirstMissionStart and
    // later ones to MissionStart.
    if (std::exchange(m_isStartMission, true))
        MissionStart();
    else
        FirstMissionStart();
}

void ClassicLoop::StartLine(const ClassicStep& step) {
    constexpr double IDEAL_DELAY = 0.01;  // of a press, after the marker has arrived
    bool isSpace = m_Key[step.mission][step.slot].IsSpace;
    // The marker arrives m_tempo.level beats after its start: from 8 s, with beats of 0.5 s and a
    // level of 2, the ideal moment is 9.01 s. With four references, slot 5 overwrites the entry of
    // slot 1.
    if (isSpace) m_spaceTimes[step.slot % m_spaceReferences] = step.time + m_tempo.beat * m_tempo.level + IDEAL_DELAY;
    m_Keynote->LineStart(step.slot, isSpace, Lateness());
}

void ClassicLoop::StartBeat() {
    m_Keynote->StartBeat(m_NowSlot, NowPattern().IsSpace);
    // Only slots of the first half queue a successor: slot 1 queues the pattern of slot 5 for the
    // same place.
    if (m_NowDouble() && m_NowSlot < CLASSIC_PLACES)
        m_Keynote->NextKeynote(m_NowSlot, m_KeyPattern[m_NowSlot + CLASSIC_PLACES], Lateness());
}

void ClassicLoop::EndBeat() {
    m_Keynote->EndBeat(m_NowSlot, NowPattern().IsSpace);
    // Comes before the slot and key count move on, as it judges the slot that is closing.
    BeatJudge();
    // Stops one past the last slot, where NowPattern gives an empty pattern.
    m_NowSlot = std::min(m_NowSlot + 1, CLASSIC_SLOTS);
    m_NowKey = 0;
    m_isJudgeComplete = false;
}

void ClassicLoop::NextMission() {
    m_NowSlot = 0;
    // Counts on in every role, so that missions sat out keep the number in step with the schedule.
    if (++m_NowMission < m_Key.size())
        OnMissionChanged(m_NowMission);
    else
        MissionsAreOver();
}

void ClassicLoop::DropMission() {
    // The mission's remaining beat, close and judge steps are now passed over, while NextMission
    // still comes. After the last mission the number is past the end, hence the check.
    if (m_NowMission < m_roles.size()) m_roles[m_NowMission] = MissionRole::SitsOut;
    m_Keynote->EndBeat(m_NowSlot, NowPattern().IsSpace);
    m_Keynote->EnableKeynoteBar(false);
    m_isInputEnd = true;
    m_isJudgeComplete = false;
    m_NowKey = 0;
    m_Beat_Total_Value = 0;
}

void ClassicLoop::HideKeynotePanel() {
    m_Keynote->EnableKeynoteBar(false);
    m_Ready->Hide();
    EventHub::EndMission();
}

const KeyPattern_Classic& ClassicLoop::NowPattern() const {
    // Static because a reference to it is returned and must outlive the call.
    static const KeyPattern_Classic none;
    return m_NowSlot < CLASSIC_SLOTS ? m_KeyPattern[m_NowSlot] : none;
}
