#pragma once
#include "games/ruradivove/net/net_component_ruradivove.h"
#include "play/net/net_scenario_ingame.h"

// What the story says to the server from one start to the end. A retry is a game of its own, for the same scenario:
//   scenario->Reset();
//   scenario->Ping(true);  // the answer is StartTime(), and EventHub::NotifyLatency
class NetScenario_RuraDivove : public NetScenario_Ingame {
    COMPONENT(NetScenario_RuraDivove)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void RegistGameScoreEvent(NetComponent_RuraDivove::ScoreEvent scoreEvent);
    void ReqGameScore(bool success, int score);

private:
    Request<NetComponent_RuraDivove> m_RuraDivove;
};
