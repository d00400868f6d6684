#pragma once
#include "games/board/yut/yut_routes.h"
#include "platform/scene/scene_object.h"

class Sprite;
class YUT_Unit;

// The player's choice: an arrow over each unit, or each group of units, and then a mark on every stone that it can
// reach.
class YUT_UnitSelectPanel : public Component {
    COMPONENT(YUT_UnitSelectPanel)
public:
    struct Choice {
        int unitIndex = 0, targetStone = 0;
        eYUT_TYPE value{};
    };
    void OnLateFrame() override;

    void View(std::vector<Ref<YUT_Unit>> units, const std::vector<eYUT_TYPE>& held);
    void Close();
    const std::optional<Choice>& Chosen() const { return m_chosen; }
    std::optional<Choice> FirstChoice() const;  // for a player who lets the time run out

private:
    struct Mark {
        Ref<SceneObject> icon;
        glm::vec3 at{0};      // in the world
        glm::vec3 beside{0};  // on the screen
        Choice choice;
    };
    void ClickArrowButton(int unitIndex);
    void ClickBtn(int icon);
    void OnClicked();  // the board
    void DoScreenUnitSelect(Ref<YUT_Unit> unit);
    Mark ArrowOf(const YUT_Unit& unit, Ref<SceneObject> icon) const;
    // And the ways there, if somebody asks for them.
    std::vector<Choice> ChoicesOf(const YUT_Unit& unit, std::vector<YutRoutes::Route>* ways = nullptr) const;
    glm::vec2 OnScreen(glm::vec3 worldPoint) const;  // in the panel

    std::vector<Ref<SceneObject>> m_arrows, m_mapIcons;
    std::vector<Ref<YUT_Unit>> m_units;
    std::vector<eYUT_TYPE> m_held;
    std::vector<Mark> m_marks;  // what is shown
    std::optional<Choice> m_chosen;
};
