/*
 * Runs a room's list of spectators against a local server with computer players, comparing the
 * screen with the room that the server holds. OpenSpectators brings the list up by touch; the last
 * test opens it through the menu bar instead. Messages take time, so the tests step until an
 * expected state is reached before they check what follows from it.
 */
#include "core/screens/ui_manager.h"
#include "platform/ui/label.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "support/room_world.h"

using Local::Role;

// A failed ASSERT leaves only this helper, which has to return void for it; the calling test goes
// on.
static void OpenSpectators(RoomWorld& world) {
    world.Touch("Watch");
    ASSERT_TRUE(world.Shows("Selected/Plate"));
    world.bench.StepSeconds(1);
}

TEST(Spectators, APlayerWatchesAndJoinsAgain) {
    RoomWorld world({.computers = 2, .isMaster = false});
    OpenSpectators(world);
    world.Touch("Alter");
    world.bench.StepUntil([] { return Waitingroom_State::Inst()->IsPlayerObserver(); });
    EXPECT_EQ(world.Me().role, Role::Spectator);
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.bench.Get<Label>("List/Row0/Name").Text(), "Luna");
    EXPECT_EQ(world.bench.Get<Label>("Plate/Name").Text(), "Luna");
    // Whoever isn't the master gets no Kick, not even in the row with their own name.
    EXPECT_FALSE(world.bench.Shows("List/Row0/Kick"));
    world.bench.Look("room/spectators_self", {"runs into"});

    world.Touch("Alter");
    // Two computers and the player make three, so this count says that the player has left the
    // spectators.
    world.bench.StepUntil([] { return Waitingroom_State::Inst()->UserCount() == 3; });
    EXPECT_EQ(world.Me().role, Role::Player);
    EXPECT_EQ(world.bench.Get<Label>("Plate/Name").Text(), "");
    world.bench.PressKey(Key::Escape);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}

// Kick acts by the state of its row: it locks a free seat, sends out whoever sits on a taken one
// and opens a locked one.
TEST(Spectators, TheMasterKicksAndLocks) {
    RoomWorld world;
    std::string first = world.AddComputer({}, Role::Spectator).account.name;
    std::string second = world.AddComputer({}, Role::Spectator).account.name;
    OpenSpectators(world);
    EXPECT_EQ(world.bench.Get<Label>("Plate/Name").Text(), first);
    world.Touch("List/Row1");
    EXPECT_EQ(world.bench.Get<Label>("Plate/Name").Text(), second);
    world.bench.StepSeconds(2);
    world.Touch("List/Row2/Kick");
    world.bench.StepUntil([&] { return world.Room().closedSlots.contains({Role::Spectator, 2}); });
    world.bench.Look("room/spectators", {"runs into"});

    world.Touch("List/Row1/Kick");
    // The selected spectator is the one sent out, so the plate has to fall back to the one who
    // remains.
    world.bench.StepUntil([&] { return world.bench.Get<Label>("Plate/Name").Text() == first; });
    EXPECT_FALSE(world.Room().InSlot(Role::Spectator, 1));
    world.Touch("List/Row2/Kick");
    world.bench.StepUntil([&] { return world.Room().closedSlots.empty(); });
}

// The first tap frees the seat, and on a free seat the same button locks. A second tap 0.2 seconds
// later must therefore do nothing.
TEST(Spectators, ASecondTapLocksNoSeatBehindWhoWasSentOut) {
    RoomWorld world;
    world.AddComputer({}, Role::Spectator);
    OpenSpectators(world);
    world.bench.TouchTwice(world.bench.PlaceOf("List/Row0/Kick"), 0.2);
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.Room().InSlot(Role::Spectator, 0));
    EXPECT_TRUE(world.Room().closedSlots.empty());
}

// The finger aims at a free seat in order to lock it. Once a computer sits there, the same touch
// would send it out.
TEST(Spectators, WhoSitsDownUnderTheFingerIsNotSentOut) {
    RoomWorld world;
    OpenSpectators(world);
    glm::vec2 lock = world.bench.PlaceOf("List/Row0/Kick");
    world.AddComputer({}, Role::Spectator);
    // The name has to be on screen first, so that the touch surely falls after the button's
    // meaning has changed.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Get<Label>("List/Row0/Name").Text() != ""; }));
    world.bench.Touch(lock);
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.Room().InSlot(Role::Spectator, 0));
}

// Alter works both ways, so a second tap that counted would make the new spectator a player again.
TEST(Spectators, ASecondTapBringsNobodyBackAmongThePlayers) {
    RoomWorld world({.computers = 2, .isMaster = false});
    OpenSpectators(world);
    world.bench.TouchTwice("Alter");
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Me().role, Role::Spectator);
}

TEST(Spectators, AFullRoomTakesNoMorePlayers) {
    RoomWorld world({.computers = 6, .isMaster = false, .role = Role::Spectator});
    OpenSpectators(world);
    world.Touch("Alter");
    EXPECT_TRUE(world.Shows("No player slot is free."));
}

TEST(Spectators, TheListShowsOverTheHiddenInterface) {
    RoomWorld world;
    world.AddComputer({}, Role::Spectator);
    world.Touch("Photo");
    MenuBar_Waitingroom::Inst()->Observer();
    world.bench.StepSeconds(3);
    world.bench.Look("room/spectators_raised", {"runs into"});
    world.Touch("Slide/Close");
    world.bench.StepUntil([&] { return !world.bench.Shows("Alter"); });
}
