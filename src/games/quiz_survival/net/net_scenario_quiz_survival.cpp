/*
 * Creates the quiz and ready requests after the base class has set itself up, and drops them
 * before it is torn down, so they live within its lifetime.
 */
#include "games/quiz_survival/net/net_scenario_quiz_survival.h"

#include "games/quiz_survival/net/net_component_quiz_survival.h"
#include "requests/rooms/net_component_ready.h"

REFLECT(NetScenario_QuizSurvival, NetScenario_Ingame)

void NetScenario_QuizSurvival::OnCreate() {
    NetScenario_Ingame::OnCreate();
    m_Quiz = MakeRequest<NetComponent_QuizSurvival>();
    m_Ready = MakeRequest<NetComponent_Ready>();
}

void NetScenario_QuizSurvival::OnDestroy() {
    m_Quiz.reset();
    m_Ready.reset();
    NetScenario_Ingame::OnDestroy();
}
