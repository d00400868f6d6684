/*
 * Plays the host of a punching room, from choosing the mode and setting the code to paying for the
 * prize, and then the charging of tickets in an NPC mode. ChoosePunching leads to the code lock;
 * Host asks for consent, and Yes sends the request that takes the cash and puts the prize into the
 * server's room. The tests compare the screen with the server's record, also when the answer is
 * late or missing.
 */
#include "app/server.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/scene/scene.h"
#include "platform/ui/widget.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/rooms/net_scenario_together.h"
#include "room/options/mode_setting.h"
#include "room/state/waitingroom_state.h"
#include "server/djs/dj_tickets.h"
#include "server/items/belongings.h"
#include "support/room_world.h"

// The stage and mode are set on the panel directly, but Apply is touched, because that is what
// brings up the code lock.
static void ChoosePunching(RoomWorld& world) {
    world.Touch("Choices/Mode");
    ModeSetting::Inst()->SelectStage(3);
    ModeSetting::Inst()->SelectMode(GAMEMODE::ROOM_PUNCHING);
    world.Touch("Apply");
}

// This is the server's side of the purse, so the tests can fill it beforehand and see what was
// really charged.
static Local::Belongings& BelongingsIn(LobbyWorld& world) {
    return world.servers.Of<Local::Belongings>(world.Account());
}

TEST(PunchingHost, PutsUpAPrizeBehindACode) {
    // A purse of 1000 pays for one prize at 900 and leaves 100, too little for another.
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) { BelongingsIn(world).cash = 1000; }}});
    ChoosePunching(world);
    ASSERT_TRUE(world.Shows("CodeLock"));
    // The options are sent again while the code lock is open, and it has to stay open with its
    // state intact.
    world.Room().TellOptions();  // somebody takes a spectator's seat
    glm::vec2 wheel = world.bench.PlaceOf("CodeLock/Ten");
    // Only the tens wheel is turned, so the code reads 00, a digit and 0. The pattern wants 1 to 9
    // there, so a drag without effect would fail.
    world.bench.Drag(wheel, wheel + glm::vec2(0, 80), 1);
    world.bench.StepSeconds(2);
    world.bench.Look("room/punching_host");
    world.Touch("Host");
    EXPECT_TRUE(world.Shows("The prize costs you 900 cash. Open the event?"));
    world.Touch("Yes");
    world.bench.StepUntil([&] { return world.Room().prize.has_value(); });
    EXPECT_EQ(world.Room().prize->id, 8u);
    EXPECT_EQ(world.Room().options.stage, 3u);
    EXPECT_THAT(world.Room().options.password, testing::MatchesRegex("00[1-9]0"));
    EXPECT_EQ(BelongingsIn(world).cash, 100u);  // the first prize costs 900
    EXPECT_TRUE(world.Shows("EventBar"));

    // So does following somebody.
    Scene::Create("Together")
        .Add<NetScenario_Together>()
        .GotoMine(Server::Inst()->m_NowServer->UID, NetComponent_EnterRoom::LOBBY, "");
    // Declining stays in the room, and the prize stays with it.
    world.Touch("No");
    EXPECT_TRUE(world.Room().prize);

    // A second prize would cost as much again.
    world.bench.StepSeconds(2);
    world.Touch("Choices/Mode");
    ModeSetting::Inst()->SelectStage(4);
    world.Touch("Apply");
    // Changing only the stage is refused while the prize stands, before the code lock could open
    // again.
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Error_CannotUseAtEvent)));
    EXPECT_FALSE(world.bench.Shows("CodeLock"));

    // Another mode ends it, and opens the room.
    ModeSetting::Inst()->SelectMode(GAMEMODE::INDIVIDUAL_CLASSIC);
    world.Touch("Apply");
    world.Touch("No");
    EXPECT_TRUE(world.Room().prize);
    // The refusal above has not used up the choice, so Apply asks once more.
    world.Touch("Apply");
    world.bench.Look("room/punching_given_up");
    // The same options arrive again while the question is open, and the question must survive that
    // for the touch on Yes.
    world.Room().TellOptions();
    world.Touch("Yes");
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.Room().prize; }));
    EXPECT_EQ(world.Room().options.password, "");
}

TEST(PunchingHost, NothingElseIsChosenWhileThePrizeIsBeingPaid) {
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) { BelongingsIn(world).cash = 1000; }}});
    ChoosePunching(world);
    world.Touch("Host");
    // Set between Host and Yes, so that only the payment is slow. Touches stay locked for these
    // two seconds and must be freed by the answer.
    world.servers.Misbehave(Trouble::Delay, 2);
    world.Touch("Yes");
    EXPECT_FALSE(TouchCtrl::IsOpen());
    EXPECT_TRUE(world.bench.StepUntil(&TouchCtrl::IsOpen));
    EXPECT_TRUE(world.Room().prize);
    EXPECT_EQ(Waitingroom_State::Inst()->m_SelectMode(), GAMEMODE::ROOM_PUNCHING);
}

TEST(PunchingHost, WhatHasBecomeOfAPrizeIsAskedForAfterASilence) {
    constexpr uint16_t OPTIONS = 337;
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) { BelongingsIn(world).cash = 1000; }}});
    ChoosePunching(world);
    world.Touch("Host");
    // Looks at each request and decides whether it is answered. Changes of the options meet
    // silence, and other requests are served, so the client can still ask about the room
    // afterwards.
    world.servers.Game.Watch([&](uint16_t type, BodyReader request) {
        // These eight bytes come first and have to be read past before the byte that tells a
        // change.
        request.U64();
        bool isChange = type == OPTIONS && request.U8() == 1;
        world.servers.Game.Misbehave(isChange ? Trouble::Silent : Trouble::None);
    });
    world.Touch("Yes");
    EXPECT_FALSE(TouchCtrl::IsOpen());
    // By then the client must have stopped waiting, learned that the prize was accepted and freed
    // the touches, without an error popup and without leaving the room.
    world.bench.StepSeconds(60);
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_FALSE(world.bench.Shows("Popup_Ok/Close"));
    ASSERT_TRUE(Waitingroom_State::Inst());
    EXPECT_TRUE(world.Room().prize);
    EXPECT_EQ(Waitingroom_State::Inst()->m_SelectMode(), GAMEMODE::ROOM_PUNCHING);
}

TEST(PunchingHost, WhoThinksBetterOfItIsNotAskedAgain) {
    RoomWorld world;
    ChoosePunching(world);
    ASSERT_TRUE(world.Shows("CodeLock"));
    // Backing out of the code lock has to undo the choice of mode as well. If it stayed selected,
    // the next Apply would open the lock again.
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(1);
    world.Touch("Choices/Mode");
    world.Touch("Apply");
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("CodeLock"));
}

TEST(PunchingHost, NeedsTheMoneyForThePrize) {
    // No cash is added here, and what the player has does not cover the prize. The refusal offers
    // a way to the item window.
    RoomWorld world;
    ChoosePunching(world);
    world.Touch("Host");
    EXPECT_TRUE(world.Shows("You don't have enough money."));
    world.Touch("Change");
    EXPECT_TRUE(world.Shows("ITEM_WINDOW"));
}

TEST(Tickets, AHeldTicketIsChargedWhenTheDaysAreGone) {
    // Leaves no free turns for today but one ticket among the belongings, which is the state in
    // which charging is offered.
    auto giveTicket = [](LobbyWorld& world) {
        Local::DjTickets::LeftToday(world.servers, world.Account()) = 0;
        BelongingsIn(world).Add(Local::ThingKind::GENERAL, 700);
    };
    RoomWorld world({.mode = GAMEMODE::TEAM_NPC_CLASSIC2, .player = {.prepare = giveTicket}});
    ASSERT_TRUE(world.Shows("Tickets/Charge"));
    world.bench.Look("room/tickets_gone", {"runs into"});
    world.Touch("Tickets/Charge");
    EXPECT_TRUE(world.Shows("Tickets: 1 of 3", 5));

    Widget& widget = world.bench.Get<Widget>("Tickets");
    // Default options take the room out of the ticket mode, and the widget must have faded
    // completely within 0.4 seconds.
    world.Room().SetOptions({});
    world.bench.StepSeconds(0.4);
    EXPECT_EQ(widget.Alpha(), 0);
}
