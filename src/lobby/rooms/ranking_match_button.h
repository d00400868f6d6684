#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class NetComponent_Ladder;
enum class GAMEMODE : int;

// The room list's tile of the ranking match. It shows the day's style, and leads into a ranking room or into the queue.
// The list hides its tiles at will, so no step is a routine.
class RankingMatchButton : public Component {
    COMPONENT(RankingMatchButton)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnRankingMatch();

private:
    enum LadderType { CLOSED, CLASSIC_ONLY, BUBBLE_ONLY, FREE_CHOICE };
    enum class Step { None, SettingUp, AskingHours, AskingGroup, Registering };

    void Begin(Step step);
    void End();
    void EndWith(const std::string& message);

    void RecvLadderType(int type);
    void RecvRankingMatchingTime();
    void IsNotRankingMatchingTime(const std::string& text);
    void RequestGroupRanking();
    void RecvGroupRanking(bool isSuccess);
    void RequestRankingMatching(int gradeOfGroup);
    void SuccessRankingMatching();
    void FailureRankingMatching(int result);

    void TakeStyleOfTheDay();
    void ChangeRankingMatchModeType(GAMEMODE style);
    void ChangeRankingMatchModeType_Direct(GAMEMODE style);

    Request<NetComponent_Ladder> m_netLadder;
    int m_ladderType = FREE_CHOICE;
    Step m_step = Step::None;
    Busy m_busy;
};
