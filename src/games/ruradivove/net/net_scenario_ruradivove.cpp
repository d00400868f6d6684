/*
 * Adds the story's score exchange to the in-game scenario. The component lives from OnCreate to
 * OnDestroy, so both calls belong between them, and a newly registered callback replaces the
 * former one.
 */
#include "games/ruradivove/net/net_scenario_ruradivove.h"

REFLECT(NetScenario_RuraDivove, NetScenario_Ingame)

void NetScenario_RuraDivove::OnCreate() {
    NetScenario_Ingame::OnCreate();
    m_RuraDivove = MakeRequest<NetComponent_RuraDivove>();
}

void NetScenario_RuraDivove::OnDestroy() {
    m_RuraDivove.reset();
    NetScenario_Ingame::OnDestroy();
}

void NetScenario_RuraDivove::RegistGameScoreEvent(NetComponent_RuraDivove::ScoreEvent scoreEvent) {
    m_RuraDivove->GameScore = std::move(scoreEvent);
}

void NetScenario_RuraDivove::ReqGameScore(bool success, int score) {
    m_RuraDivove->ReqGameScore(success, score);
}
