#pragma once
#include "platform/scene/component.h"

class QuizUIBase;
class Sprite;
class TweenPosition;

// The way of a quiz: a station for each question and one for the standings in the middle, each with its outcome, and a
// mark that walks from one to the next.
class QuizMapPanel : public Component {
    COMPONENT(QuizMapPanel)
public:
    void OnCreate() override;

    // Gives back how much of `time`, which has passed already, its way didn't need.
    float ShowMap(int nextIndex, float time);
    void HideMap();
    void SetQuizState(int question, bool isSuccess);
    bool isDone() const { return m_isDone; }

    static constexpr int rankingCount = 6;  // the station of the standings

private:
    Routine Walk(int nextIndex);
    Routine Rest(float seconds);
    void Mark(int station, bool isSuccess);
    void PutOn(int station);
    glm::vec3 PlaceOf(int station) const;

    std::string result_Success = "popup_round_success", result_Faild = "popup_round_fail";
    Ref<QuizUIBase> ingameQuizUI;
    Ref<SceneObject> m_all, tfNumber, tfCharIcon, goReward;
    Ref<TweenPosition> tweenCharIcon;

    std::vector<Ref<Sprite>> m_marks;  // by station
    int currentIndex = 0;
    bool m_isDone = false, m_hasBegun = false;
    Routine m_walk;
};
