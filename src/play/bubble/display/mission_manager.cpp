/*
 * Runs the count-down before a mission as a routine on the play clock, then hands the mission to
 * BubbleManager. It also shows the mission's grade and moves the dance-time banner in and out.
 * Init has to come first, as the count-down takes its pace from the step time set there.
 */
#include "play/bubble/display/mission_manager.h"

#include "events/event_hub.h"
#include "play/bubble/bubble_manager.h"
#include "play/bubble/display/count_number.h"
#include "play/bubble/notes/rewind.h"
#include "play/grades/judge_effect.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(MissionManager, Component, FIELDS(Count, DanceTimeSprite, DanceTimeScale, JudgeEffect))

constinit Ref<MissionManager> MissionManager::m_Inst;

void MissionManager::OnCreate() {
    m_Inst = this;
    DanceTimeScale->SetValue(glm::vec3(0));
    EventHub::OnHideKeynote.Add(this, &MissionManager::OnHideKeynote);
}

void MissionManager::Init(float beatTime, int depth) {
    Count->SetStepTime(beatTime);
    Count->SetDepth(depth);
    DanceTimeScale->SetDuration(beatTime);
    DanceTimeSprite->SetDepth(depth);
}

void MissionManager::StartMission(uint32_t missionNumber, int missionComboCount, bool visibleCount) {
    // Once another mission has started, nothing here sets this back, so the first count-down's
    // sounds and its 0 don't return.
    if (missionNumber != 1) mIsFirstMission = false;
    // Stops a count-down that still runs, or two would change the same number.
    CancelMission();
    m_countDown = ShowCount(missionNumber, missionComboCount, visibleCount);
}

Routine MissionManager::ShowCount(uint32_t missionNumber, int missionComboCount, bool visibleCount) {
    Ref<BubbleManager> loop = BubbleManager::Inst();
    double target = loop->PlayLength();
    // The first mission counts 3, 2, 1, 0 and the later ones 4, 3, 2, 1, so both take four steps.
    int last = mIsFirstMission ? 0 : 1;
    for (int number = last + 3; number >= last; --number) {
        if (visibleCount) Count->Show(number, mIsFirstMission);
        // Steps are added to the starting time, not to the time of waking, so late frames don't
        // add up: from 10 with steps of 0.5 the ends are 10.5, 11, 11.5 and 12.
        target += Count->StepTime();
        co_await Until([loop, target] { return loop && loop->PlayLength() >= target; });
    }
    Count->Hide();
    // Until here GetMission still gives the mission before.
    mMissionNumber = missionNumber;
    loop->InitUpdateTime();
    loop->OnFixedCamera(missionNumber, missionComboCount);
}

void MissionManager::CancelMission() {
    m_countDown.Stop();
    Count->Hide();
}

void MissionManager::EndMission(MISSION_JUDGE judge, bool onEnable) {
    Ref<BubbleManager> loop = BubbleManager::Inst();
    MissionGradeShown shown = loop->Rules().missionGradeShown;
    // Never also holds back the fever effect below; a grade that merely wasn't asked for doesn't.
    if (!JudgeEffect || shown == MissionGradeShown::Never) return;
    if (shown == MissionGradeShown::Always || (shown == MissionGradeShown::OnRequest && onEnable))
        JudgeEffect->SetEffectSprite(judge);
    if (loop->IsDanceTime() && SpotlightManager::Inst()) SpotlightManager::Inst()->ShowFeverEffect();
}

void MissionManager::StartDanceTime() {
    m_isBannerShown = true;
    PlayBanner({{{0, 0, 0, 0}, {0.8f, 1.5f, 5, -5}, {1, 1, 0, 0}}});
}

// Its way out begins at full size, so one that isn't shown would flash up.
void MissionManager::EndDanceTime() {
    if (std::exchange(m_isBannerShown, false)) PlayBanner({{{0, 1, 0, 0}, {1, 0, 0, 0}}});
}

void MissionManager::PlayBanner(Curve curve) {
    DanceTimeScale->SetCurve(std::move(curve));
    Replay(*DanceTimeScale);
}

// The notes run on beside the screen.
void MissionManager::OnHideKeynote(bool hide) {
    constexpr float FAR_ABOVE = 5'000'000;
    // Showing puts the parent at its origin, not at some earlier place.
    Object().Parent()->SetLocalPosition({0, hide ? FAR_ABOVE : 0, 0});
}
