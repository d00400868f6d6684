/*
 * Checks that a click on a guarded object reaches its target only for the listed users, while
 * others get a message. The click is sent to the guard, and GuardedButton counts what comes
 * through.
 */
#include "app/small_app_objects.h"

#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/template/templates.h"
#include "support/game_bench.h"

class GuardedButton : public Component {
    COMPONENT(GuardedButton)
public:
    void Open() { ++opened; }
    int opened = 0;
};
REFLECT(GuardedButton, Component, METHODS(Open))

TEST(InspectionMessagePopup, LetsOnlyItsUsersThrough) {
    GameBench world;
    // The method is found by its names: the guard looks for class GuardedButton from targetObject
    // on and calls Open there.
    Templates::AddText("guard", R"({"name": "guard",
        "components": [{"type": "InspectionMessagePopup", "Text": "Back soon", "targetObject": "/",
                        "className": "GuardedButton", "functionName": "Open", "uids": [7, 9]}],
        "children": [{"name": "Button", "components": [{"type": "GuardedButton"}]}]})");
    SceneObject& guard = *Templates::Create("guard");
    auto& button = *guard.GetInChildren<GuardedButton>();
    PlayerInfo::Inst()->m_UID = 9;
    guard.SendMessage("OnClick");
    EXPECT_EQ(button.opened, 1);
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());
    // User 8 isn't in the list of 7 and 9, so the count stays at 1 and the text appears instead.
    PlayerInfo::Inst()->m_UID = 8;
    guard.SendMessage("OnClick");
    EXPECT_EQ(button.opened, 1);
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    world.bench.Step(2);
    EXPECT_TRUE(world.bench.Shows("Back soon"));
}
