/*
 * Draws the way through the questions as a row of stations, with an icon that walks along them and
 * a mark for each outcome. ShowMap() chooses between walking, resting and being done at once,
 * depending on how much time has passed, and the screen polls isDone(). The station at
 * rankingCount belongs to the standings and gets no mark, which shifts the questions after it by
 * one.
 */
#include "games/quiz/king/screen/quiz_map_panel.h"

#include "games/common/quiz_ui_base.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(QuizMapPanel, Component, FIELDS(ingameQuizUI, m_all, tfNumber, tfCharIcon, goReward, tweenCharIcon))

static constexpr float STEP = 1, REST_AFTER_STEP = 1, REST_IN_PLACE = 0.5f;

// The first station is made, and the others are its copies at their own places.
void QuizMapPanel::OnCreate() {
    Ref<SceneObject> first;
    for (Ref<SceneObject> place : tfNumber->Children()) {
        SceneObject& station = first ? Scene::Copy(*first, place) : place->Child(0);
        if (!first) first = station;
        // The order of the places in the scene is the order of the stations, so the index here is
        // the station's number.
        m_marks.push_back(station.FindChild("Result")->Get<Sprite>());
    }
    for (const Ref<Sprite>& mark : m_marks) mark->Object().SetActive(false);
    tweenCharIcon->SetDuration(STEP);
    HideMap();
}

void QuizMapPanel::HideMap() {
    // isDone() won't become true after this, so whoever waits for it has to be stopped too.
    m_walk.Stop();
    m_all->SetActive(false);
}

// ---- Outcomes

void QuizMapPanel::Mark(int station, bool isSuccess) {
    if (station < 0 || station >= int(m_marks.size())) return;
    m_marks[size_t(station)]->SetSpriteName(isSuccess ? result_Success : result_Faild);
    m_marks[size_t(station)]->Object().SetActive(true);
    // One failure takes the reward away, and no method here brings it back.
    if (!isSuccess) goReward->SetActive(false);
}

void QuizMapPanel::SetQuizState(int question, bool isSuccess) {
    // Questions count from 1 and stations from 0. If rankingCount were 6, question 6 would be
    // station 5 and question 7 station 7, with 6 left for the standings.
    if (question >= 1) Mark(question <= rankingCount ? question - 1 : question, isSuccess);
}

// ---- The walk

float QuizMapPanel::ShowMap(int nextIndex, float time) {
    m_walk.Stop();
    // A question that has passed without an answer is a failure.
    for (int station = 0; station < std::min(nextIndex, int(m_marks.size())); ++station)
        if (station != rankingCount && !m_marks[size_t(station)]->Object().IsSelfActive()) Mark(station, false);
    m_all->SetActive(true);

    // A walk takes 2 seconds with its rest. With 5 gone the icon is put in place and 3 are
    // returned for the next phase; with 0.8 gone it rests for 1.2.
    float length = currentIndex == nextIndex ? REST_IN_PLACE : STEP + REST_AFTER_STEP;
    if (time >= length) {
        PutOn(nextIndex);
        m_isDone = true;
        return time - length;
    }
    m_isDone = false;
    if (!std::exchange(m_hasBegun, true)) ingameQuizUI->PlaySound("QZ_Ruzizoz", false, false, true);
    if (time == 0 && currentIndex != nextIndex) {
        m_walk = Walk(nextIndex);
    } else {
        PutOn(nextIndex);
        m_walk = Rest(length - time);
    }
    return 0;
}

// After the last question there is nowhere to go.
Routine QuizMapPanel::Walk(int nextIndex) {
    if (nextIndex < int(m_marks.size())) {
        tweenCharIcon->SetFrom(PlaceOf(nextIndex - 1));
        tweenCharIcon->SetTo(PlaceOf(nextIndex));
        tweenCharIcon->PlayForward();
        tweenCharIcon->ResetToBeginning();
        co_await Until([this] { return !tweenCharIcon->IsEnabled(); });
    }
    currentIndex = nextIndex;
    ingameQuizUI->PlaySound("QZ_Ruzizoz", false, false, true);
    co_await Rest(REST_AFTER_STEP);
}

Routine QuizMapPanel::Rest(float seconds) {
    co_await Seconds(seconds);
    m_isDone = true;
}

void QuizMapPanel::PutOn(int station) {
    // A tween still running would move the icon away again.
    tweenCharIcon->SetEnabled(false);
    tfCharIcon->SetLocalPosition(PlaceOf(station));
}

glm::vec3 QuizMapPanel::PlaceOf(int station) const {
    // A station past either end gives the nearest one: with 12 marks, 12 becomes 11. Icon and
    // stations have different parents, so the place goes through world coordinates.
    const SceneObject& mark = m_marks[size_t(std::clamp(station, 0, int(m_marks.size()) - 1))]->Object();
    return tfCharIcon->Parent()->ToLocal(mark.Parent()->Position());
}
