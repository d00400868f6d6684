#include "platform/device/device.h"
#include "support/lobby_world.h"

TEST(ExitPopup, AYesCannotBeTakenBackOnceTheSessionIsLoggedOut) {
    LobbyWorld world;
    Bench& bench = world.bench;
    bench.PressKey(Key::Escape);
    bench.Look("menu/exit");
    bench.Touch("Popup_Exit/Yes");
    bench.Touch("Popup_Exit/Yes");
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.Shows("Popup_Exit"));
    bench.Touch("Popup_Exit/No");
    EXPECT_TRUE(bench.StepUntil(Device::IsQuitting, 2));
}
