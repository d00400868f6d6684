/*
 * Lets a player pick a unit and then a throw to move it by, in two stages that share m_marks. View
 * fills m_marks with arrows over the units that can move; a touch on an arrow or near a unit leads
 * to DoScreenUnitSelect, which replaces them with marks on the target stones. ClickBtn then stores
 * the choice, which the caller reads through Chosen. OnLateFrame places whatever m_marks holds, so
 * both stages follow the scene in the same way.
 */
#include "games/board/yut/yut_unit_select_panel.h"

#include "avatar/model/char_info.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/yut_map_controller.h"
#include "games/board/yut/yut_unit.h"
#include "games/common/avatar_portrait.h"
#include "platform/render/camera.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(YUT_UnitSelectPanel, Component, FIELDS(m_arrows, m_mapIcons), METHODS(ClickArrowButton, ClickBtn, OnClicked))

// ---- What is possible

std::vector<YUT_UnitSelectPanel::Choice> YUT_UnitSelectPanel::ChoicesOf(const YUT_Unit& unit,
                                                                        std::vector<YutRoutes::Route>* ways) const {
    // Grows in step with ways: entry i of one belongs to entry i of the other, which
    // DoScreenUnitSelect relies on. A throw that is held twice gives its choices twice.
    std::vector<Choice> choices;
    if (unit.Stone() == YutRoutes::FINISH) return choices;
    for (eYUT_TYPE value : m_held)
        for (const YutRoutes::Route& route : YutRoutes::From(unit.Stone(), YutRoutes::MoveCount(value))) {
            // An empty route has no last stone, so back() must not be reached.
            if (route.empty()) continue;
            choices.push_back({unit.Index(), route.back(), value});
            if (ways) ways->push_back(route);
        }
    return choices;
}

// Whoever is on the board goes first.
std::optional<YUT_UnitSelectPanel::Choice> YUT_UnitSelectPanel::FirstChoice() const {
    // Overwritten by each unit that can still enter, so with nobody on the board the last such
    // unit in m_units is taken, with its first held throw.
    std::optional<Choice> fromHome;
    for (Ref<YUT_Unit> unit : m_units) {
        std::vector<Choice> choices = ChoicesOf(*unit);
        if (choices.empty()) continue;
        if (unit->IsOnBoard()) return choices.front();
        fromHome = choices.front();
    }
    return fromHome;
}

// ---- Arrows

void YUT_UnitSelectPanel::View(std::vector<Ref<YUT_Unit>> units, const std::vector<eYUT_TYPE>& held) {
    // Clears the marks and icons of an earlier view. It also switches the panel off, so
    // SetActive(true) has to follow. Close itself leaves m_chosen alone, which is why a new view
    // resets it.
    Close();
    Object().SetActive(true);
    m_units = std::move(units);
    m_held = held;
    m_chosen.reset();
    std::set<int> stones;  // a group has one arrow
    size_t next = 0;
    for (Ref<YUT_Unit> unit : m_units) {
        // Only units on the board are put in the set, so those waiting at home get an arrow each
        // even though they share one stone number.
        if (ChoicesOf(*unit).empty() || (unit->IsOnBoard() && !stones.insert(unit->Stone()).second)) continue;
        if (next < m_arrows.size()) m_marks.push_back(ArrowOf(*unit, m_arrows[next++]));
    }
    // Places the arrows now instead of leaving them where they last stood until the next late
    // frame.
    OnLateFrame();
}

void YUT_UnitSelectPanel::Close() {
    for (Ref<SceneObject> icon : m_arrows) icon->SetActive(false);
    for (Ref<SceneObject> icon : m_mapIcons) icon->SetActive(false);
    m_marks.clear();
    Object().SetActive(false);
}

// Arrows of neighbours point from different sides, so that none hides another.
YUT_UnitSelectPanel::Mark YUT_UnitSelectPanel::ArrowOf(const YUT_Unit& unit, Ref<SceneObject> icon) const {
    enum Direction { DOWN, RIGHT, UP, LEFT };
    static constexpr const char* NAMES[] = {"down", "right", "up", "left"};
    static constexpr glm::vec3 BESIDE[] = {{0, 72, 0}, {-72, 0, 0}, {0, -72, 0}, {72, 0, 0}};
    auto isTaken = [this](int stone) {
        return std::ranges::any_of(m_units, [stone](Ref<YUT_Unit> other) { return other->Stone() == stone; });
    };
    // Counts the stones from the start of the route that hold one of the viewed units, and turns 1
    // to 4 into 0 to 3. With the first two taken and the third free, the count is 2 and the result
    // 1, which is RIGHT on stones 1 to 5 and LEFT on stones 10 to 15. A count of 0 is treated as
    // 1.
    auto inARow = [&](const YutRoutes::Route& stones) {
        return std::clamp(int(std::ranges::find_if_not(stones, isTaken) - stones.begin()), 1, 4) - 1;
    };
    int stone = unit.Stone(), direction = DOWN;
    auto atHome = std::ranges::count(m_units, YutRoutes::START, [](Ref<YUT_Unit> other) { return other->Stone(); });
    if (stone == YutRoutes::ENTRY || (stone >= 1 && stone <= 5)) direction = inARow(YutRoutes::Ahead(stone));
    if (stone >= 10 && stone <= 15)
        direction = std::array{DOWN, LEFT, UP, RIGHT}[size_t(inARow(YutRoutes::Behind(stone)))];
    if (stone >= 6 && stone <= 9) direction = atHome > 0 ? UP : DOWN;
    if (stone == YutRoutes::START && atHome == 3)
        direction = unit.Index() == 0 ? RIGHT : unit.Index() == 1 ? DOWN : LEFT;
    // With two at home, unit 1 keeps DOWN. The others look for unit 1 on stone 0: if it isn't
    // there, they point DOWN too; if it is, unit 0 gets RIGHT and any other LEFT.
    if (stone == YutRoutes::START && atHome == 2 && unit.Index() != 1)
        direction = std::ranges::none_of(m_units,
                                         [](Ref<YUT_Unit> other) { return other->Index() == 1 && other->Stone() == 0; })
                        ? DOWN
                    : unit.Index() == 0 ? RIGHT
                                        : LEFT;

    float height = AvatarPortrait::HeightOf(unit.Object().Get<CharInfo>()->Figure());
    // The arrow aims at the head when it points down, at the feet when it points up, and at half
    // the height from the sides.
    float share = direction == DOWN ? 1 : direction == UP ? 0 : 0.5f;
    icon->SetActive(true);
    icon->Get<Sprite>()->SetSpriteName(fmt::format("yut_move_me_{}", NAMES[direction]));
    // Only the unit's index is filled in; the target and the throw aren't known until the second
    // stage.
    return {icon,
            unit.Object().Position() + glm::vec3(0, height * share, 0),
            BESIDE[direction],
            {.unitIndex = unit.Index()}};
}

glm::vec2 YUT_UnitSelectPanel::OnScreen(glm::vec3 worldPoint) const {
    Ref<Camera> stage = Camera::Main();
    return stage ? UiTools::FromScreen(stage->WorldToScreen(worldPoint), Object()) : glm::vec2(0);
}

void YUT_UnitSelectPanel::OnLateFrame() {
    // The offset is added after the projection, so the gap on the screen stays the same however
    // far the camera is.
    for (const Mark& mark : m_marks) mark.icon->SetLocalPosition(glm::vec3(OnScreen(mark.at), 0) + mark.beside);
}

// ---- Touches

void YUT_UnitSelectPanel::ClickArrowButton(int arrow) {
    // The argument is an index into m_arrows, not a unit's index: if unit 0 has finished, the
    // first arrow may belong to unit 1. The loop runs over a copy because DoScreenUnitSelect
    // clears m_marks.
    for (const Mark& mark : std::vector(m_marks))
        if (mark.icon == m_arrows[size_t(arrow)])
            for (Ref<YUT_Unit> unit : m_units)
                if (unit->Index() == mark.choice.unitIndex) return DoScreenUnitSelect(unit);
}

void YUT_UnitSelectPanel::OnClicked() {
    constexpr float NEAR = 62;
    glm::vec2 touch = UiTools::FromScreen(UiInput::LastPosition(), Object());
    Ref<YUT_Unit> nearest;
    float best = NEAR;
    for (Ref<YUT_Unit> unit : m_units) {
        float distance = glm::distance(OnScreen(unit->Object().Position() + glm::vec3(0, 0.7f, 0)), touch);
        // The limit shrinks to the best distance so far: of units at 50 and 30 the second wins,
        // and one at 62 or more is never taken.
        if (distance < best && !ChoicesOf(*unit).empty()) best = distance, nearest = unit;
    }
    if (nearest) DoScreenUnitSelect(nearest);
}

// Several throws may lead to the finish. Their marks lie in a row that begins beside the last player's slot.
void YUT_UnitSelectPanel::DoScreenUnitSelect(Ref<YUT_Unit> unit) {
    constexpr float FIRST = -30, STEP = -120;
    constexpr glm::vec3 ABOVE{0, 0.5f, 0};
    for (const Mark& mark : m_marks) mark.icon->SetActive(false);
    m_marks.clear();
    int atFinish = 0;
    std::vector<YutRoutes::Route> ways;
    std::vector<Choice> choices = ChoicesOf(*unit, &ways);
    std::vector<glm::vec3> asides = YutRoutes::MarksBeside(ways);
    // Choices beyond the number of icons get no mark.
    for (size_t i = 0; i < std::min(choices.size(), m_mapIcons.size()); ++i) {
        const Choice& choice = choices[i];
        Ref<SceneObject> icon = m_mapIcons[i];
        bool isFinish = choice.targetStone == YutRoutes::FINISH;
        icon->SetActive(true);
        icon->Get<Sprite>()->SetSpriteName(
            fmt::format("{}{}", isFinish ? "yut_move_goal_num" : "yut_move_target_num", int(choice.value)));
        // The first mark at the finish is moved by -30, the second by -150, the third by -270.
        glm::vec3 beside(isFinish ? FIRST + STEP * float(atFinish++) : 0, 0, 0);
        glm::vec3 stone = InGameManager_Yut::Inst()->Map()->StonePosition(choice.targetStone);
        m_marks.push_back({icon, stone + ABOVE + asides[i], beside, choice});
    }
    OnLateFrame();
}

void YUT_UnitSelectPanel::ClickBtn(int icon) {
    // The panel stays open, so a later touch on another mark replaces the choice.
    for (const Mark& mark : m_marks)
        if (mark.icon == m_mapIcons[size_t(icon)]) m_chosen = mark.choice;
}
