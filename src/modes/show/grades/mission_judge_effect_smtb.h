#pragma once
#include "platform/scene/component.h"

class Sprite;

// In the Classic style: the teams that were all Wow in a mission.
class MissionJudgeEffect_SMTBClassic : public Component {
    COMPONENT(MissionJudgeEffect_SMTBClassic)
public:
    void OnStart() override;

private:
    void TeamJudge(bool teamA, bool teamB, bool teamC);
    void Hide();

    std::vector<Ref<Sprite>> m_Team;
};
