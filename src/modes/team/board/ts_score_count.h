#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Sprite;
enum class TEAM : int;

// Between the two teams: the rounds that each has won, its score, and the trophy over the one that leads.
class TS_Score_Count : public Component {
    COMPONENT(TS_Score_Count)
public:
    void OnCreate() override;
    void SetCount(int teamACount, int teamBCount, int teamAScore, int teamBScore, TEAM type);

private:
    Ref<Label> RedCount, BlueCount, RedScore, BlueScore;
    Ref<SceneObject> Trophy;
};

// It glitters.
class TS_Trophy : public Component {
    COMPONENT(TS_Trophy)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<Sprite> m_Sprite;
    int m_Index = 0;
    float m_Time = 0, m_delay = 0.2f;  // from frame to frame
};
