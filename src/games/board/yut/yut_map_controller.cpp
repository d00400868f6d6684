/*
 * Tells where units stand on the board, and shows the turn mark, the effects and the pot. Stones
 * and homes are found as named children, so the names in the scene have to match those built here.
 * SetTeams has to come before StartPosition and ShowTurn, which find a home by the team's place in
 * that order. FinishPosition is a lookup that also changes state: it hands out places in the order
 * in which units first ask.
 */
#include "games/board/yut/yut_map_controller.h"

#include "games/board/yut/yut_routes.h"
#include "games/game_records.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(YUT_MapController, Component,
        FIELDS(m_stones, m_homes, m_topView, m_turnMark, m_rideGrounds, m_effects, m_labelMoney, m_imageMoney))

void YUT_MapController::SetTeams(const std::vector<TEAM>& order) {
    m_order = order;
    // These are the templates of MakeRideGround; only their copies are switched on.
    for (Ref<SceneObject> ground : m_rideGrounds) ground->SetActive(false);
    ShowTurn(TEAM::NONE);
}

glm::vec3 YUT_MapController::StonePosition(int stone) const {
    // The start, 0, is raised to 1 and so shares the position of stone 1.
    Ref<SceneObject> place = m_stones->FindChild(std::to_string(std::clamp(stone, 1, YutRoutes::FINISH)));
    return place ? place->Position() : glm::vec3(0);
}

glm::vec3 YUT_MapController::StartPosition(TEAM team, int unitIndex) const {
    // The second team in the order looks for Home2, and its unit 0 for Spot1 in there. When no
    // such child exists, the position of m_homes has to do.
    auto place = std::ranges::find(m_order, team) - m_order.begin();
    Ref<SceneObject> home = m_homes->FindChild(fmt::format("Home{}/Spot{}", place + 1, unitIndex + 1));
    return home ? home->Position() : m_homes->Position();
}

// In two rows along the mat, from the last stone on: whoever has finished stays there, whatever the team. In a single
// one the names would cover the faces behind them.
glm::vec3 YUT_MapController::FinishPosition(TEAM team, int unitIndex) {
    constexpr glm::vec3 STEP{0, 0, 0.85f}, SECOND_ROW{0.8f, 0, 0};
    std::pair unit(team, unitIndex);
    auto place = std::ranges::find(m_finished, unit);
    // A new unit goes to the end, so nobody who has a place loses it. The second to arrive has
    // number 1 and stands 0.85 further along and 0.8 aside.
    if (place == m_finished.end()) place = m_finished.insert(place, unit);
    auto number = place - m_finished.begin();
    return StonePosition(YutRoutes::FINISH) + STEP * float(number) + SECOND_ROW * float(number % 2);
}

glm::vec3 YUT_MapController::PlaceInGroup(size_t member, size_t count) {
    constexpr glm::vec3 PAIR[] = {{-0.32f, 0, 0}, {0.32f, 0, 0}};
    constexpr glm::vec3 THREE[] = {{-0.36f, 0, -0.2f}, {0.36f, 0, -0.2f}, {0, 0, 0.36f}};
    // A lone unit stands in the middle, and a fourth member would share the spot of the first.
    if (count == 2) return PAIR[member % 2];
    return count >= 3 ? THREE[member % 3] : glm::vec3(0);
}

Ref<SceneObject> YUT_MapController::MakeRideGround(TEAM team) const {
    // A team of value 0 wraps round to a huge index and gets nullptr, like a team without a
    // ground.
    size_t index = size_t(team) - 1;
    if (index >= m_rideGrounds.size()) return nullptr;
    SceneObject& ground = Scene::Copy(*m_rideGrounds[index], Object());
    ground.SetActive(true);
    return ground;
}

void YUT_MapController::ShowTurn(TEAM team) {
    m_turnMark->SetActive(team != TEAM::NONE);
    if (team != TEAM::NONE) m_turnMark->SetPosition(StartPosition(team, 1));
}

void YUT_MapController::PlayEffect(Effect effect, int stone) {
    // In the order of Effect, which m_effects has to follow too: FINISH is the third in both and
    // emits 50.
    constexpr int PARTICLES[] = {14, 30, 50, 40};
    Ref<ParticleSystem> particles = m_effects.at(size_t(effect));
    particles->Object().SetPosition(StonePosition(stone));
    particles->Emit(PARTICLES[size_t(effect)]);
}

void YUT_MapController::SetMoney(DiceGoodsType goods, int money) {
    m_labelMoney->SetText(std::to_string(money));
    m_imageMoney->SetSpriteName(goods == DiceGoodsType::Gold ? "yut_cash_gold" : "yut_cash_beat");
}
