#pragma once
#include "platform/scene/component.h"

class RunnerFigure;

// One of a pair of runners. It is out of sight until somebody shows it.
class TeamDisplay : public Component {
    COMPONENT(TeamDisplay)
public:
    void OnStart() override;
    Routine LoadCharacter(int characterIndex);
    bool IsLoaded() const;

private:
    Ref<RunnerFigure> m_figure;
};

// Two runners side by side, who may slide in from both sides.
class TeamController : public Component {
    COMPONENT(TeamController)
public:
    void OnStart() override;
    Routine WaitForLoading();
    void Initialize(float startX);
    Routine EntryAnimation(float endX);

    bool LoadingComplete = false;

private:
    void Place(float x);

    Ref<TeamDisplay> TeamPlayer1, TeamPlayer2;
    float m_startX = 0;
};
