/*
 * Checks that the exit popup comes to a single answer when several touches compete for it.
 */
#include "platform/device/device.h"
#include "support/lobby_world.h"

TEST(ExitPopup, OfTwoFingersOnlyTheFirstAnswers) {
    LobbyWorld world;
    Bench& bench = world.bench;
    bench.PressKey(Key::Escape);
    bench.Step(20);
    glm::vec2 no = bench.PlaceOf("Popup_Exit/No"), yes = bench.PlaceOf("Popup_Exit/Yes");
    bench.Press(no, 0);
    bench.Press(yes, 1);
    // This lift goes straight to the window and the other follows through the bench, with no step
    // asked for in between. No was pressed first, so Yes must not count.
    Window::Current()->Push(InputEvent::Touch(0, TouchPhase::Ended, no));
    bench.Release(yes, 1);
    bench.StepSeconds(2);
    EXPECT_FALSE(Device::IsQuitting());
    EXPECT_TRUE(world.servers.SessionOf(world.Account()));
}

TEST(ExitPopup, AYesCannotBeTakenBackOnceTheSessionIsLoggedOut) {
    LobbyWorld world;
    Bench& bench = world.bench;
    bench.PressKey(Key::Escape);
    bench.Look("lobby/menu/exit");
    bench.Touch("Popup_Exit/Yes");
    bench.Touch("Popup_Exit/Yes");
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.Shows("Popup_Exit"));
    // By now Escape no longer closes the popup, and this No does not stop the quit either.
    bench.Touch("Popup_Exit/No");
    EXPECT_TRUE(bench.StepUntil(Device::IsQuitting, 2));
}
