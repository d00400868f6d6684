#pragma once
#include "platform/scene/component.h"

class Label;
enum class TEAM : int;

// Names the two fams of a match while they meet, and how their matches have ended so far.
class BombIntro : public Component {
    COMPONENT(BombIntro)
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void SetFamInformation(TEAM bombTeam, const std::vector<TEAM>& team, const std::vector<uint32_t>& life,
                           const std::vector<uint32_t>& user1, const std::vector<uint32_t>& user2,
                           const std::vector<uint32_t>& user3, const std::vector<uint32_t>& win,
                           const std::vector<uint32_t>& draw, const std::vector<uint32_t>& lose);

    Ref<Label> RedTeamNameLabel, BlueTeamNameLabel, RedTeamRecordLabel, BlueTeamRecordLabel;
};
