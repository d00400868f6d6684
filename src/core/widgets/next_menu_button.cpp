/*
 * Slides two rows of menu buttons past each other and keeps the choice in a static of
 * SceneManager, from which OnStart takes it. Next starts Swap unless one is under way; Swap flips
 * m_isFirstMenu first, so that PlaceOf gives the new places, and changes the button's picture
 * after the slide.
 */
#include "core/widgets/next_menu_button.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"

REFLECT(NextMenuButton, Component, FIELDS(MenuGroupArray, m_duration), METHODS(Next))

static constexpr float MENU_ROW_HEIGHT = 74;

// The row that isn't shown waits below or above the other.
glm::vec3 NextMenuButton::PlaceOf(int row) const {
    // First menu: row 0 at 0, row 1 at -74. Second menu: row 0 at 74, row 1 at 0.
    bool isShown = (row == 0) == m_isFirstMenu;
    return {0, isShown ? 0 : row == 0 ? MENU_ROW_HEIGHT : -MENU_ROW_HEIGHT, 0};
}

void NextMenuButton::OnStart() {
    if (MenuGroupArray.size() < 2) return Scene::Destroy(&Object());
    m_isFirstMenu = SceneManager::IsFirstMenu;
    ShowButton();
    for (int row : {0, 1}) MenuGroupArray[size_t(row)]->SetLocalPosition(PlaceOf(row));
}

void NextMenuButton::ShowButton() const {
    auto button = Object().Get<Button>();
    if (!button) return;
    using Names = ResourcesFileDefine::MenuBar;
    button->SetState(Button::State::Normal, true);
    button->SetNormalSprite(m_isFirstMenu ? Names::SwapButton_01 : Names::SwapButton_02);
}

void NextMenuButton::Next() {
    if (!m_isRunning) Swap();
}

Routine NextMenuButton::Swap() {
    m_isRunning = true;
    m_isFirstMenu = !m_isFirstMenu;
    SceneManager::IsFirstMenu = m_isFirstMenu;
    auto box = Object().Get<TouchBox>();
    // The button takes no tap until the slide is over.
    if (box) box->SetEnabled(false);
    for (int row : {0, 1}) TweenPosition::Begin(*MenuGroupArray[size_t(row)], m_duration, PlaceOf(row));
    co_await Seconds(m_duration);
    m_isRunning = false;
    ShowButton();
    if (box) box->SetEnabled(true);
}
