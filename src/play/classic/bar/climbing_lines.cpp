/*
 * Moves markers by the real time since their start, counted in beats. StartLine notes the time,
 * OnFrame hands the beats to Show, and the subclass places its marker and says whether it is still
 * running.
 */
#include "play/classic/bar/climbing_lines.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(ClimbingLine, Component)
REFLECT(Timeline, ClimbingLine, FIELDS(m_Sprite, m_Size))
REFLECT(SpaceCheck, ClimbingLine)

void ClimbingLine::OnCreate() {
    EventHub::OnSetBPM.Add(this, &ClimbingLine::SetBPM);
}

void ClimbingLine::SetBPM(float _bpm, float _bpmLevel) {
    m_BeatTerm = 60 / _bpm;
    m_BPMLevel = _bpmLevel;
}

void ClimbingLine::StartLine(float late) {
    // A late start is dated back: 0.1 s late with beats of 0.5 s, the line begins 0.2 beats into
    // its way.
    m_startedAt = Time::RealSinceStart() - late;
    OnFrame();
}

void ClimbingLine::OnFrame() {
    // Show is also called on the frame that ends the run, which lets it park or hide the marker
    // before the start time is dropped.
    if (m_startedAt && !Show(float(Time::RealSinceStart() - *m_startedAt) / m_BeatTerm)) m_startedAt.reset();
}

void ClimbingLine::SetY(float y) {
    Object().SetLocalPosition({Object().LocalPosition().x, y, 0});
}

// ---- Timeline

void Timeline::OnCreate() {
    ClimbingLine::OnCreate();
    EventHub::OnFeverTime.Add(this, &Timeline::FeverTime);
}

void Timeline::SetBPM(float _bpm, float _bpmLevel) {
    ClimbingLine::SetBPM(_bpm, _bpmLevel);
    // The line covers m_Size in _bpmLevel beats. A level of 4 makes two beats 152 high, and the
    // sprite moves up by (304 - 152) / 2 = 76 to keep its head in place.
    float height = 2 * float(m_Size) / _bpmLevel;
    m_Sprite->SetHeight(int(height));
    m_Sprite->Object().SetLocalPosition({0, (float(m_Size) - height) / 2, 0});
}

bool Timeline::Show(float beats) {
    // Goes from -1 through 0 at the key to 2. At a level of 2, three beats give 0.5, or y = 152.
    float way = beats / m_BPMLevel - 1;
    bool isRunning = way < 2;
    SetY(float(m_Size) * (isRunning ? way : -2));
    return isRunning;
}

void Timeline::FeverTime(bool _isFever) {
    using Names = ResourcesFileDefine::InGame_Classic;
    m_Sprite->SetSpriteName(_isFever ? Names::Fever_BeatLine : Names::Nomal_BeatLine);
}

// ---- SpaceCheck

void SpaceCheck::OnCreate() {
    ClimbingLine::OnCreate();
    m_Sprite = Object().Get<Sprite>();
    m_Sprite->SetAlpha(0);
}

bool SpaceCheck::Show(float beats) {
    constexpr float WAY = 320, REST_BEATS = 0.2f;
    bool isRunning = beats < m_BPMLevel + REST_BEATS;
    // The min holds the marker at 0 for the last 0.2 beats instead of letting it climb past the
    // key.
    SetY(isRunning ? WAY * std::min(beats / m_BPMLevel - 1, 0.f) : -WAY);
    m_Sprite->SetAlpha(isRunning ? 1 : 0);
    return isRunning;
}
