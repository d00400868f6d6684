#pragma once
#include "play/net/net_scenario_ingame.h"

class NetComponent_QuizSurvival;
class NetComponent_Ready;

// All that the survival quiz says to the server and hears of it. Start and end are any game's; spectators take part in
// both.
class NetScenario_QuizSurvival : public NetScenario_Ingame {
    COMPONENT(NetScenario_QuizSurvival)
public:
    void OnCreate() override;
    void OnDestroy() override;

    NetComponent_QuizSurvival& Quiz() const { return *m_Quiz; }
    void Ping() { NetScenario_Ingame::Ping(false, true); }
    void EndGame() { IngameStop(); }

private:
    Request<NetComponent_QuizSurvival> m_Quiz;
    Request<NetComponent_Ready> m_Ready;
};
