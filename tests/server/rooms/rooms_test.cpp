/*
 * Tests the server's rooms from the side of one client. A room comes from EnterRoomOf, from the
 * server's own Open or OpenRoom, or from message 307 that the player sends. The tests then act
 * through numbered messages or straight on the room, pump the time that an answer needs, and check
 * the room's state. Computers come unasked into a person's room only where a test has called
 * FillPeoplesRooms; a player who opened the room by message then has to send 332 twice before
 * anybody joins.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "requests/rooms/net_component_emotion.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "server/ranking/regulars.h"
#include "server/rooms/badges.h"
#include "server/rooms/crowd.h"
#include "server/rooms/punching.h"
#include "server/rooms/room_messages.h"
#include "server/rooms/rooms_fixture.h"
#include "server/social/fam_office.h"

TEST_F(ServerRooms, ANewcomerHearsOfEverybodyAndJoinsTheSmallerTeam) {
    auto users = MakeRequest<NetComponent_NotifyUserList>();
    PlayerInfo::Inst()->InitWaitingRoomSlot();
    Heard added(users->OnAddUser);
    EnterRoomOf(3, {.mode = 9});

    std::vector<std::tuple<int, TEAM, bool>> seen;
    for (const auto& [user] : added.All()) seen.emplace_back(user->m_SlotNum, user->m_Team, user->m_isMaster);
    using enum TEAM;
    // Three computers take the slots 0 to 2 and the teams A, B, A. The player comes fourth and
    // finds two against one, so they get team B.
    EXPECT_EQ(seen, (decltype(seen){{0, TEAM_A, true}, {1, TEAM_B, false}, {2, TEAM_A, false}, {3, TEAM_B, false}}));
    UserInfo& self = *std::get<0>(added.Last());
    EXPECT_EQ(self.m_nickName, "춤꾼");
    EXPECT_EQ(self.Level, 7);
    EXPECT_EQ(self.Figure(), FIGURE::M1);
    EXPECT_EQ(self.Tunic(), 1301);
    EXPECT_EQ(PlayerInfo::Inst()->SlotNumber, 3);
}

TEST_F(ServerRooms, AComputerStartsItsRoomWhenThePlayerIsReadyAndHasTheSong) {
    auto ready = MakeRequest<NetComponent_Ready>();
    Heard starts(EventHub::OnGameStart);
    Local::Room& room = EnterRoomOf(2);
    room.SetDownloading(Me(), true);
    ready->Ready(true);
    // Being ready isn't enough while the song is still downloading; this gives the computer time
    // to start too early if it were going to.
    Pump(180);
    EXPECT_EQ(starts.Count(), 0);

    room.SetDownloading(Me(), false);
    ASSERT_TRUE(PumpUntil([&] { return starts.Count() == 1; }, 2));
    EXPECT_EQ(PlayerPrefsManager::GetDanceSeed(), int(room.danceSeed));
    EXPECT_EQ(room.state, Local::Room::State::Playing);
}

// Builds the options that message 337 carries. The order of the fields is the format, so none may
// move: the byte after the name is 2 without a password and 1 with one, and premium stands before
// mode. The tests of the punching event append further fields.
static BodyWriter WishFor(uint32_t mode, uint32_t premium = 0, const std::string& password = "") {
    BodyWriter body;
    body.U8(1).Text("New", 60).U8(password.empty() ? 2 : 1).Text(password, 20).U32(premium).U32(mode).U32(1).U32(1);
    return body.U8(1).U8(1).U8(1).U8(0).U8(0);
}

TEST_F(ServerRooms, OnlyTheMasterCommands) {
    Local::Room& room = EnterRoomOf(2, {}, {.starts = false});
    Pump(60);
    auto tryEverything = [] {
        SendAsPlayer(337, WishFor(1));
        SendAsPlayer(339, BodyWriter().U8(1).U8(1).U8(5));  // close
        SendAsPlayer(339, BodyWriter().U8(3).U8(1).U8(0));  // kick
        SendAsPlayer(320);
    };
    auto facts = [&] {
        return std::tuple(room.options.mode, room.closedSlots.size(), room.members.size(), room.state);
    };
    room.SetReady(Me(), true);
    tryEverything();
    EXPECT_EQ(facts(), std::tuple(2u, 0u, 3u, Local::Room::State::Waiting));

    room.HandOver(Me());
    // Even a master is refused some things. The computers sit in slots 0 and 1 and the player in
    // 2, so none of these slots can be closed, and there is no game for mode 47.
    for (uint8_t slot : {1, 2, 6}) SendAsPlayer(339, BodyWriter().U8(1).U8(1).U8(slot));  // taken, own, none
    SendAsPlayer(337, WishFor(47));
    SendAsPlayer(337, WishFor(1, 501));  // not their room
    EXPECT_EQ(facts(), std::tuple(2u, 0u, 3u, Local::Room::State::Waiting));
    // Now each command goes through: mode 2 becomes 1, slot 5 is closed, the computer in slot 0 is
    // kicked, which leaves 2 of 3 members, and the game starts.
    tryEverything();
    EXPECT_EQ(facts(), std::tuple(1u, 1u, 2u, Local::Room::State::Playing));
}

TEST_F(ServerRooms, TheStartWaitsForAClientThatIsStillBuildingTheRoom) {
    Local::Room& room = EnterRoomOf(1, {}, {.starts = false});
    room.Start();
    // The first 332 leaves the room in Starting, and only the second lets the game begin. That is
    // why other tests send it twice.
    SendAsPlayer(332);
    Pump(120);
    EXPECT_EQ(room.state, Local::Room::State::Starting);
    SendAsPlayer(332);
    Pump(20);
    EXPECT_EQ(room.state, Local::Room::State::Playing);

    SendAsPlayer(309);  // the computers' room goes on without its guest
    EXPECT_EQ(room.state, Local::Room::State::Waiting);
}

TEST_F(ServerRooms, AStartForWhichTooFewAreLeftIsTakenBack) {
    constexpr uint32_t DICE = 39;
    // Two turns: the player as the master, who is told REFUSED when the start is taken back, and
    // as a guest, who hears no answer because they asked for nothing. In both they end up as a
    // master who isn't ready.
    for (bool hasStartedIt : {true, false}) {
        Local::Room& room = EnterRoomOf(1, {.mode = DICE}, {.starts = false});
        hasStartedIt ? room.HandOver(Me()) : room.SetReady(Me(), true);
        std::vector<int> answers;
        Me().ear = [&](uint16_t type, BodyReader body) {
            if (type == 321) answers.push_back(body.U8());
        };
        room.Start();
        Rooms().Leave(room.InSlot(Local::Role::Player, 0)->account);
        Pump(120);
        EXPECT_EQ(room.state, Local::Room::State::Waiting);
        EXPECT_EQ(answers, hasStartedIt ? std::vector<int>{Local::REFUSED} : std::vector<int>{});
        EXPECT_TRUE(room.IsMaster(Me()) && !Me().isReady);
        // The ear refers to this turn's answers, so the player has to leave before the turn ends.
        Rooms().Leave(*account);
    }
}

TEST_F(ServerRooms, APersonInheritsTheRoomAndAKickedOneStaysOut) {
    Local::Room& room = EnterRoomOf(2, {}, {.starts = false});
    room.SetReady(Me(), true);
    // The front member is the computer that is master. Another computer is left as well, yet the
    // room must go to the person, and their readiness is reset with it.
    Rooms().Leave(room.members.front().account);
    EXPECT_TRUE(room.IsMaster(Me()) && !Me().isReady);

    room.HandOver(room.members.front());
    room.Kick(Me());
    SendAsPlayer(312, BodyWriter().U32(room.number).Text("", 20).U8(1));
    EXPECT_EQ(Rooms().RoomOf(*account), nullptr);
}

TEST_F(ServerRooms, EveryModeOfTheClientIsKnown) {
    for (const EnumEntry& mode : EnumInfoOf(GAMEMODE::NONE).entries)
        if (GAMEMODE(mode.value) != GAMEMODE::NONE) EXPECT_NO_THROW(Rooms().RulesOf(uint32_t(mode.value))) << mode.name;
    EXPECT_THAT([this] { Rooms().RulesOf(47); },
                testing::ThrowsMessage<std::out_of_range>(testing::HasSubstr("no game for mode 47")));
}

TEST_F(ServerRooms, ModesSayWhichTeamsMakeAGame) {
    struct Case {
        uint32_t mode;
        std::vector<uint8_t> teams;
        bool isAllowed;
    };
    // Teams by slot, so the length of a row is also the number of computers. Mode 9 takes one
    // against one, but neither two on the same side nor one against two; mode 48 takes teams 1, 2
    // and 3, but not a second player in team 3.
    const Case cases[] = {{2, {0}, true},        {10, {0, 0}, false},       {11, {0}, false},
                          {9, {1, 2}, true},     {9, {1, 1}, false},        {9, {1, 2, 2}, false},
                          {16, {1, 2}, false},   {14, {1, 1, 3, 3}, true},  {14, {1, 1, 1, 2, 2, 2}, false},
                          {48, {1, 2, 3}, true}, {48, {1, 2, 3, 3}, false}, {66, {1, 1, 1, 1}, false}};
    for (const Case& c : cases) {
        Local::Room& room = Computers().OpenRoom(1, {.mode = c.mode}, int(c.teams.size()));
        // Set directly and checked without a pump in between, so the computers get no time to even
        // out the teams.
        for (Local::Member* player : room.Players()) player->team = c.teams[player->slot];
        EXPECT_EQ(room.Rules().Allows(room), c.isAllowed) << c.mode << " with " << testing::PrintToString(c.teams);
    }
}

TEST_F(ServerRooms, ComputersEvenOutTheTeams) {
    Local::Room& room = EnterRoomOf(3, {.mode = 2}, {.starts = false});
    room.SetOptions({.mode = 14});
    EXPECT_EQ(room.TeamSizes(), (std::array{2, 2, 0}));
    // Four players stand two against two. This move makes it 1, 2 and 1 or the like, so a computer
    // has to change sides as well to get two pairs again, such as 0, 2 and 2.
    SendAsPlayer(363, BodyWriter().U8(3));
    Pump(120);
    EXPECT_EQ(Me().team, 3);
    EXPECT_TRUE(room.Rules().Allows(room));
}

TEST_F(ServerRooms, APunchingHostPaysOnceAndTheEventEndsWithThem) {
    Local::Room& room = EnterRoomOf(0);
    Computers().Add(room);
    BodyWriter event = WishFor(22, 0, "1234").U8(8).U32(8).U8(4);  // a name change, for 900 cash
    Own().cash = 899;
    SendAsPlayer(337, event);
    EXPECT_FALSE(room.prize);
    Own().cash = 2000;
    SendAsPlayer(337, event);
    // The same event once more must cost nothing: 2000 - 900 = 1100, and not 200.
    SendAsPlayer(337, event);
    EXPECT_EQ(Own().cash, 1100u);
    EXPECT_TRUE(room.prize);

    uint32_t beat = Own().beat;
    for (int guess = 0; guess < 3; ++guess) room.FillPot(Local::Punching::PRICE_OF_A_GUESS);
    // What the guessers pay stays in the pot for now. The three prices, 300 together, reach the
    // host only when they leave and the event ends.
    EXPECT_EQ(Own().beat, beat);
    SendAsPlayer(309);
    EXPECT_FALSE(room.prize || room.options.isSecret);
    EXPECT_EQ(Own().beat, beat + 300) << "the pot is theirs";
}

TEST_F(ServerRooms, PassersByCrackAPersonsCodeInTheEnd) {
    world.Get<Local::Crowd>().FillPeoplesRooms();
    Local::Room& room = EnterRoomOf(0);
    Own().cash = 2000;
    SendAsPlayer(337, WishFor(22, 0, "1234").U8(8).U32(8).U8(4));
    ASSERT_TRUE(room.prize);
    SendAsPlayer(332), SendAsPlayer(332);
    uint32_t beat = Own().beat;
    ASSERT_TRUE(PumpUntil([&] { return !room.prize; }, 1500));
    EXPECT_GT(Own().beat, beat);
    EXPECT_TRUE(PumpUntil([&] { return room.members.size() == 2; }, 3)) << "the winner comes in";
    EXPECT_TRUE(PumpUntil([&] { return room.members.size() == 4; }, 60)) << "and company after them";
}

TEST_F(ServerRooms, TheCrowdFillsAPlayersRoomStrollsAndLeavesWithThem) {
    world.Get<Local::Crowd>().FillPeoplesRooms();
    SendAsPlayer(307, BodyWriter().Text("Mine", 60).U8(2).Text("", 20).U32(9));
    Local::Room& room = *Rooms().RoomOf(*account);
    Pump(600);
    EXPECT_EQ(room.members.size(), 1u);  // nobody comes to a loading screen

    SendAsPlayer(332), SendAsPlayer(332);
    // Keeps every size seen on the way, to show afterwards that the guests came one by one: 2 and
    // 3 must have occurred as well as 4.
    std::set<size_t> sizes;
    auto hasStrolled = [](const auto& member) { return member.whereabouts.has_value(); };
    auto isReady = [&](const auto& member) { return member.isReady || room.IsMaster(member); };
    EXPECT_TRUE(PumpUntil(
        [&] {
            sizes.insert(room.members.size());
            return sizes.contains(4) && std::ranges::all_of(room.members, isReady) &&
                   std::ranges::any_of(room.members, hasStrolled);
        },
        60));
    Pump(600);
    EXPECT_EQ(room.TeamSizes(), (std::array{2, 2, 0}));
    EXPECT_TRUE(sizes.contains(2) && sizes.contains(3));

    SendAsPlayer(309);
    // With the last person gone the room is closed, so the reference to it must not be used from
    // here on.
    EXPECT_TRUE(Rooms().All().empty());
}

TEST_F(ServerRooms, WhoIsSentOutStaysAwayUntilInvitedAgain) {
    world.Get<Local::Crowd>().FillPeoplesRooms();
    SendAsPlayer(307, BodyWriter().Text("Mine", 60).U8(2).Text("", 20).U32(2));
    SendAsPlayer(332), SendAsPlayer(332);
    Local::Room& room = *Rooms().RoomOf(*account);
    ASSERT_TRUE(PumpUntil([&] { return room.members.size() == 4; }, 60));
    // Refers to the account, which outlasts the member. After the kick members.back() is somebody
    // else.
    const GameAccount& guest = room.members.back().account;
    SendAsPlayer(339, BodyWriter().U8(3).U8(1).U8(room.members.back().slot));
    Pump(1200);
    EXPECT_EQ(room.members.size(), 3u) << "and nobody takes the place";
    EXPECT_EQ(room.Find(guest.uid), nullptr);

    SendAsPlayer(452, BodyWriter().U8(1).Text(guest.name, 60).U32(1).U32(room.number).Text("", 20).CountedText("Come"));
    EXPECT_TRUE(PumpUntil([&] { return room.Find(guest.uid) != nullptr; }, 3));
}

TEST_F(ServerRooms, ComputersLeaveTheirLikeForAPersonWhoInvitesThem) {
    Local::Room& own = EnterRoomOf(0);
    auto comes = [&](Local::Room& from) {
        GameAccount& guest = from.members.back().account;
        Computers().Invite(guest, *account);
        return PumpUntil([&] { return own.Find(guest.uid) != nullptr; }, 3);
    };
    Local::Room& among = Computers().OpenRoom(1, {}, 2, {.starts = false});
    EXPECT_TRUE(comes(among));
    among.awaited.insert(4711);
    EXPECT_FALSE(comes(among)) << "it expects somebody there";
    Local::Room& withPerson = Computers().OpenRoom(1, {}, 2, {.starts = false});
    Rooms().Enter(withPerson, {.account = world.AddAccount("friend", "Ada", GameAccount::FEMALE)});
    // The friend came last and would be the one picked by comes. Turned round, the list has a
    // computer at its end again, and that one must stay with the person.
    withPerson.members.reverse();
    EXPECT_FALSE(comes(withPerson));
}

TEST_F(ServerRooms, AMatchOfFamsTakesTwoFamsAndNobodyWithoutOne) {
    constexpr uint32_t FAM_BOMB = 19;
    struct {
        uint32_t fam;
        bool mayPlay;
    } cases[] = {{0, false}, {1, true}, {2, true}, {3, false}};
    Local::Room& room = Rooms().Open(1, {.mode = FAM_BOMB});
    for (auto [name, fam] : {std::pair("Ada", 1), {"Bo", 1}, {"Cleo", 2}}) {
        GameAccount& player = world.AddAccount(name, name, GameAccount::FEMALE);
        world.Of<Local::Badges>(player).famUid = uint32_t(fam);
        Rooms().Enter(room, {.account = player});
    }
    // Three are in already, two of fam 1 and one of fam 2. Fam 0 stands for none and 3 would be a
    // third fam, so only 1 and 2 may play.
    for (auto [fam, mayPlay] : cases) {
        SCOPED_TRACE(fam);
        world.Of<Local::Badges>(*account).famUid = fam;
        SendAsPlayer(312, BodyWriter().U32(room.number).Text("", 20).U8(uint8_t(Local::Role::Player)));
        EXPECT_EQ(room.Find(account->uid) != nullptr, mayPlay);
        // The same question by the other way in: anybody may watch, but message 408, which turns a
        // spectator into a player, has to refuse the same ones.
        Rooms().Enter(room, {.account = *account, .role = Local::Role::Spectator});
        SendAsPlayer(408, BodyWriter().U8(uint8_t(Local::Role::Player)));
        EXPECT_EQ(Me().role == Local::Role::Player, mayPlay);
        Rooms().Leave(*account);
    }
}

TEST_F(ServerRooms, EveryMatchOfFamsGetsItsFour) {
    constexpr uint32_t FAM_BOMB = 19;
    world.Get<Local::Regulars>().MoveIn();
    std::vector<Local::Room*> rooms;
    Local::FamOffice& office = world.Get<Local::FamOffice>();
    std::vector<Local::Fam>& fams = world.Shared<Local::Fams>().all;
    // The others find their rivals in the third one's fam, and that has no more.
    std::vector<GameAccount*> dropouts = office.Members(fams[1]);
    // Spares the last two members, so the fam has just two regulars left to lend. It needs at
    // least two to begin with, or the size would wrap round.
    dropouts.resize(dropouts.size() - 2);
    for (GameAccount* account : dropouts) world.Of<Local::Badges>(*account).famUid = 0;
    for (auto [name, fam] : {std::pair("Ada", 0), {"Bo", 0}, {"Cleo", 1}}) {
        GameAccount& host = world.AddAccount(name, name, GameAccount::FEMALE);
        office.Join(host, fams[size_t(fam)]);
        rooms.push_back(&Rooms().Open(1, {.mode = FAM_BOMB}));
        Rooms().Enter(*rooms.back(), {.account = host, .hasArrived = true});
    }
    // From before the host chose the mode.
    world.Of<Local::Badges>(Computers().Add(*rooms.back()).account).famUid = 0;
    // Ada's room begins with four members, herself against three of the last fam, so the size
    // alone proves nothing here and Allows has to hold as well.
    for (int i = 0; i < 3; ++i)
        world.Of<Local::Badges>(Computers().Add(*rooms.front()).account).famUid = fams.back().uid;
    world.Get<Local::Crowd>().KeepRoomsAlive();
    world.Get<Local::Crowd>().FillPeoplesRooms();
    for (Local::Room* room : rooms)
        EXPECT_TRUE(PumpUntil([&] { return room->members.size() == 4 && room->Rules().Allows(*room); }, 60));
}

TEST_F(ServerRooms, AMatchOfFamsCanStartWhoeverWatchesAndComputersMakeWayForAThirdFam) {
    constexpr uint32_t FAM_BOMB = 19;
    world.Get<Local::Regulars>().MoveIn();
    Local::FamOffice& office = world.Get<Local::FamOffice>();
    std::vector<Local::Fam>& fams = world.Shared<Local::Fams>().all;
    GameAccount& host = world.AddAccount("Ada", "Ada", GameAccount::FEMALE);
    office.Join(host, fams.front());
    Local::Room& room = Rooms().Open(1, {.mode = FAM_BOMB});
    Rooms().Enter(room, {.account = host, .hasArrived = true});
    world.Get<Local::Crowd>().FillPeoplesRooms();
    auto canStart = [&] {
        Pump(1200);
        return PumpUntil([&] { return room.Rules().Allows(room); }, 20);
    };
    for (const Local::Fam* fam : {&fams.front(), &fams.back()}) {
        office.Join(*account, *fam);
        Rooms().Enter(room, {.account = *account, .role = Local::Role::Spectator, .hasArrived = true});
        EXPECT_TRUE(canStart()) << fam->name;
    }
    // The player belongs to the last fam by now. Stepping in can make a third fam beside the
    // host's and its rivals, so computers have to go until two are left.
    SendAsPlayer(408, BodyWriter().U8(uint8_t(Local::Role::Player)));
    EXPECT_EQ(Me().role, Local::Role::Player);
    EXPECT_TRUE(canStart());
    room.SetRole(*room.Find(host.uid), Local::Role::Spectator);
    EXPECT_TRUE(canStart());
}

TEST_F(ServerRooms, WhoseLinkBreaksFindsTheirPlaceFreeForAWhile) {
    world.Get<Local::Crowd>().FillPeoplesRooms();
    SendAsPlayer(307, BodyWriter().Text("Ours", 60).U8(2).Text("", 20).U32(2));
    SendAsPlayer(332), SendAsPlayer(332);
    Local::Room& room = *Rooms().RoomOf(*account);
    GameAccount& friendOfMine = world.AddAccount("friend", "Ada", GameAccount::FEMALE);
    Rooms().Enter(room, {.account = friendOfMine, .hasArrived = true});
    ASSERT_TRUE(PumpUntil([&] { return room.members.size() == 4; }, 60));
    // OnLeave stands for the broken link, where Leave means going on purpose. The place is still
    // free after 40 and taken within 200 more.
    Rooms().OnLeave(friendOfMine);
    EXPECT_FALSE(PumpUntil([&] { return room.members.size() == 4; }, 40));
    EXPECT_TRUE(PumpUntil([&] { return room.members.size() == 4; }, 200)) << "but not for ever";
}

// In a mode that needs six, so that each free place has its next computer player at once.
TEST_F(ServerRooms, AFriendFindsAPlaceAfterTheSongAndWhenOneIsMadeForThem) {
    constexpr uint32_t EXPLORER = 43, MOST = 6;
    world.Get<Local::Crowd>().FillPeoplesRooms();
    SendAsPlayer(307, BodyWriter().Text("Ours", 60).U8(2).Text("", 20).U32(EXPLORER));
    SendAsPlayer(332), SendAsPlayer(332);
    Local::Room& room = *Rooms().RoomOf(*account);
    GameAccount& friendOfMine = world.AddAccount("friend", "Ada", GameAccount::FEMALE);
    Rooms().Enter(room, {.account = friendOfMine, .hasArrived = true});
    auto isFull = [&] { return room.members.size() == MOST; };
    ASSERT_TRUE(PumpUntil(isFull, 60));
    // Set by hand, which gives a song without a game to run. The wait for the friend may not run
    // out during it: the place stays free for 40 after the song, and is filled within 60 more.
    room.state = Local::Room::State::Playing;
    Rooms().OnLeave(friendOfMine);
    Pump(90 * 60);
    room.state = Local::Room::State::Waiting;
    EXPECT_FALSE(PumpUntil(isFull, 40));
    ASSERT_TRUE(PumpUntil(isFull, 60));

    // A friend who only watches may want to play too, so the place freed by the kick must stay
    // open for them instead of going to the next computer.
    Rooms().Enter(room, {.account = friendOfMine, .role = Local::Role::Spectator, .hasArrived = true});
    room.Kick(*room.InSlot(Local::Role::Player, 3));
    Pump(10 * 60);
    EXPECT_TRUE(room.FreeSlot(Local::Role::Player));
}

// The DJs are for three, and a room keeps its players when its mode changes.
TEST_F(ServerRooms, AMasterCanSendOutAsManyAsAModeForFewerNeeds) {
    constexpr uint32_t EXPLORER = 43;
    world.Get<Local::Crowd>().FillPeoplesRooms();
    SendAsPlayer(307, BodyWriter().Text("Mine", 60).U8(2).Text("", 20).U32(EXPLORER));
    SendAsPlayer(332), SendAsPlayer(332);
    Local::Room& room = *Rooms().RoomOf(*account);
    auto isFull = [&] { return room.members.size() == 6; };
    ASSERT_TRUE(PumpUntil(isFull, 60));
    for (int i = 0; i < 3; ++i) {
        room.Kick(room.members.back());
        // Short enough that no computer takes the place before the next kick, so 6 - 3 = 3 are
        // left.
        Pump(4 * 60);
    }
    EXPECT_EQ(room.members.size(), 3u);
    EXPECT_TRUE(PumpUntil(isFull, 60)) << "the mode hasn't changed";
}

TEST_F(ServerRooms, NobodyAppearsInsideSomebody) {
    Local::Room& room = EnterRoomOf(1, {}, {.starts = false});
    Local::Spot placeOfTheNext{-1.05f, 0.5f};
    // The player stands on the very spot where the next computer would appear, so that one has to
    // be moved aside. The computer after it gets no whereabouts at all, which means its usual
    // place will do.
    Me().whereabouts = {placeOfTheNext, {0, 1}};
    std::optional<Local::Whereabouts> next = Computers().Add(room).whereabouts;
    ASSERT_TRUE(next);
    EXPECT_GT(std::hypot(next->at.x - placeOfTheNext.x, next->at.z - placeOfTheNext.z), 0.6f);
    EXPECT_FALSE(Computers().Add(room).whereabouts) << "the place after it is free";
}

TEST_F(ServerRooms, WhoHasWalkedLooksWhereTheyWent) {
    Local::Room& room = EnterRoomOf(1, {}, {.getsReady = false, .isLively = true});
    const Local::Member& computer = room.members.front();
    auto isWalking = [&] { return computer.whereabouts && computer.whereabouts->since != 0; };
    ASSERT_TRUE(PumpUntil(isWalking, 120));
    // A copy, because computer refers to the live member, whose place changes as it walks.
    Local::Spot from = computer.whereabouts->at;
    ASSERT_TRUE(PumpUntil([&] { return !isWalking(); }, 10));
    auto [at, heading, since] = *computer.whereabouts;
    // The scalar product of the way walked and the heading is positive if they differ by less than
    // a right angle: for a walk from (0, 0) to (2, 0), a heading of (1, 0) gives 2 and one of (-1,
    // 0) gives -2.
    EXPECT_GT((at.x - from.x) * heading.x + (at.z - from.z) * heading.z, 0);
}

TEST_F(ServerRooms, TheCrowdPlaysOnTheQuizServerWhatCanBePlayedThere) {
    auto modes = [this] {
        std::set<uint32_t> found;
        for (Local::Room* room : Rooms().All())
            if (room->server == Local::Rooms::QUIZ_SERVER) found.insert(room->options.mode);
        return found;
    };
    // Without makeGame no mode can be played, so the crowd must open nothing on the quiz server.
    // Mode 23 is then given a game and has to be the only one found there.
    for (auto& [mode, rules] : Rooms().Modes) rules.makeGame = nullptr;
    world.Get<Local::Crowd>().KeepRoomsAlive();
    EXPECT_EQ(modes(), std::set<uint32_t>());
    Rooms().Modes.at(23).makeGame = [](Local::Room&) { return std::make_shared<Local::RoomGame>(); };
    Pump(1000);
    EXPECT_EQ(modes(), std::set<uint32_t>{23});
}

TEST_F(ServerRooms, ComputersAnswerProposalsAsTheirMannersSay) {
    Local::Room& room = EnterRoomOf(1, {}, {.starts = false});
    uint32_t willing = room.masterUid, unwilling = Computers().Add(room, {.accepts = false}).Uid();
    auto net = MakeRequest<NetComponent_Emotion>();
    Heard answers(EventHub::OnGroupEmotionResponse);
    net->SendGroupEmotionProposal(21, willing);
    net->SendGroupEmotionProposal(21, unwilling);
    Pump(120);
    // In any order, as it doesn't matter which of the two computers answers first.
    EXPECT_THAT(answers.All(),
                testing::UnorderedElementsAre(std::tuple(21, willing, true), std::tuple(21, unwilling, false)));
}
