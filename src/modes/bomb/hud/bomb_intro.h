#pragma once
#include "platform/scene/component.h"

class Label;
enum class TEAM : int;
struct BombTeamInfo;

// Names the two fams of a match while they meet, and how their matches have ended so far.
class BombIntro : public Component {
    COMPONENT(BombIntro)
public:
    void OnCreate() override;

private:
    void SetFamInformation(TEAM bombTeam, const std::vector<BombTeamInfo>& teams);

    Ref<Label> RedTeamNameLabel, BlueTeamNameLabel, RedTeamRecordLabel, BlueTeamRecordLabel;
};
