/*
 * Fits hit times into the classic and the bubble song loop. Each class decides when one begins and
 * how long it lasts, and switches the touching of notes. HitTimeLoop keeps the running state and
 * calls LetNotesBeTouched at both ends.
 */
#include "modes/hit_time/hit_time_loops.h"

#include "core/widgets/background_touch_area.h"
#include "platform/scene/scene.h"
#include "play/classic/input/input_classic.h"

REFLECT(ClassicHitTimeLoop, InGameManager_Classic)
REFLECT(BubbleHitTimeLoop, BubbleManager)

// ---- Classic

void ClassicHitTimeLoop::OnMusicStarts() {
    m_rules.danceTimeEvery = std::max(int(m_Key.size()) / 2, 1);
    m_rules.danceTimeLasts = HitTimeMissions();
    HitTimeLoop::OnMusicStarts();
}

MissionRole ClassicHitTimeLoop::RoleIn(uint32_t mission) {
    return m_isDanceTime ? MissionRole::SitsOut : HitTimeLoop::RoleIn(mission);
}

float ClassicHitTimeLoop::ChartedLength() const {
    constexpr int BEATS_FOR_THE_NEXT = 2;
    const std::vector<int>& lengths = m_patternManager->m_Keynote->Length;
    // A length of 16 gives 14 beats. Past the last mission it is 0, which AllowsDanceTime refuses.
    return m_NowMission < lengths.size() ? m_tempo.beat * float(lengths[m_NowMission] - BEATS_FOR_THE_NEXT) : 0;
}

float ClassicHitTimeLoop::HitTimeLength() const {
    float late = float(PlayLength() - m_TempSycn);
    // Starting 0.5 s late makes it 0.5 s shorter. At zero or less BeginHitTime calls OnNoHitTime
    // instead.
    return ChartedLength() - late;
}

void ClassicHitTimeLoop::EndDanceTime() {
    // Cleared first, because LetNotesBeTouched reads it: notes come back when both dance time and
    // hit time are over, whichever ends last.
    m_isDanceTime = false;
    m_rules.danceTimeEvery = std::numeric_limits<int>::max();  // there is only one
    LetNotesBeTouched(!IsHitTime());
}

// The missions that pass meanwhile take longer than the clock.
void ClassicHitTimeLoop::LetNotesBeTouched(bool canBe) {
    Ref<Input_Classic> input = Scene::FindFirst<Input_Classic>(true);
    if (input) input->m_Touch->SetActive(canBe && !m_isDanceTime);
}

// ---- Bubble

void BubbleHitTimeLoop::OnDanceTime(bool isDanceTime) {
    if (isDanceTime) BeginHitTime(GetWaitNextKeynoteTime());
}

void BubbleHitTimeLoop::LetNotesBeTouched(bool canBe) {
    if (Ref<TestBackgroundTouchArea> area = TestBackgroundTouchArea::Inst()) area->SetTouchable(canBe);
}
