/*
 * Walks through the Beat Runner menu: choosing songs, paying with coins, starting games, waiting
 * for or joining duels, and finding the way back to the lobby. RunnerWorld holds the client and
 * its local servers, so a walk can touch the screen on one side and change rooms, coins or answers
 * on the other. With small games a start leads to a simple SmallRun screen, which keeps the walks
 * about the menu; with hasSmallGames off the real games run. Many walks end by asking WhatIsLeft,
 * which must be empty once the player is back outside.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/widgets/custom_ui_input.h"
#include "games/lab/lab_game.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/device/device.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "runner_world.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/crowd.h"
#include "social/mail/mail_alert.h"
#include "support/wanderer.h"

using testing::Contains;
using testing::Each;
using testing::SizeIs;

namespace {

auto Numbers(const KeynoteList::Songs& songs, int MusicInfo::*number) {
    std::vector<int> numbers;
    // The star binds tighter than the member access, so this reads the member of the song that the
    // pointer leads to.
    for (const auto& song : songs) numbers.push_back(*song.*number);
    return numbers;
}

TEST(RunnerMenu, SongsAreSortedFilteredSearchedAndHeard) {
    RunnerWorld world;
    Bench& bench = world.bench;
    world.OpenMenu();
    bench.Look("games/ruradivove/menu");
    // A reference, so it follows each sorting and filter below, while the size is kept as a number
    // to compare with.
    const KeynoteList& list = world.Menu().Songs();
    size_t all = list.Shown().size();
    // The random entry has id 0 and stays in front whatever the order, so it is checked and then
    // taken out before the numbers are compared.
    auto behindRandom = [&](int MusicInfo::*number) {
        EXPECT_EQ(list.Shown().front()->m_ID, 0);
        std::vector<int> numbers = Numbers(list.Shown(), number);
        numbers.erase(numbers.begin());
        return numbers;
    };
    EXPECT_TRUE(std::ranges::is_sorted(behindRandom(&MusicInfo::m_ID), std::greater()));
    // The list is already sorted by this head, newest first, so touching it turns the order round.
    // A head touched for the first time, as BPM below, starts with the highest.
    world.Touch("Heads/New");
    EXPECT_TRUE(std::ranges::is_sorted(behindRandom(&MusicInfo::m_ID)));
    world.Touch("Heads/BPM");
    EXPECT_TRUE(std::ranges::is_sorted(behindRandom(&MusicInfo::m_BPM), std::greater()));

    // The bands of the random entry. Each choice also turns the order round.
    world.Touch("Rows/0/Song/Random/Levels");
    bench.Look("games/ruradivove/menu_levels");
    // The back key closes only the panel. The menu has to stay, as the next touch needs it.
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("LevelPanel"));
    world.Touch("Rows/0/Song/Random/Levels");
    world.Touch("3-4");
    // The random entry is not bound by the band, which is another reason to leave it out here.
    EXPECT_THAT(behindRandom(&MusicInfo::m_Level), Each(testing::AnyOf(3, 4)));
    EXPECT_LT(list.Shown().size(), all);
    world.Touch("Rows/0/Song/Random/Tempos");
    bench.Look("games/ruradivove/menu_tempos");
    world.Touch("BPMPanel/Band0");
    world.Touch("Rows/0/Song/Random/Levels");
    // Band0 lifts a limit. With both panels at Band0 the list has its full length again.
    world.Touch("LevelPanel/Band0");
    EXPECT_EQ(list.Shown().size(), all);

    // Both titles are copied before the search, because afterwards the list holds other songs at
    // these places.
    std::string title = list.Shown()[3]->Title(), part = title.substr(0, 4), other = list.Shown()[4]->Title();
    bench.Touch("TopBar/Search");
    bench.Type(part);
    bench.PressKey(Key::Return);
    bench.StepSeconds(0.3);
    EXPECT_THAT(world.Titles(), Contains(title));
    EXPECT_LT(list.Shown().size(), all);
    bench.Look("games/ruradivove/menu_search");
    bench.Touch("TopBar/Search");
    bench.Type(other);
    world.Touch("TopBar/Find");
    EXPECT_THAT(world.Titles(), Contains(other)) << "the button takes the next text as well";
    EXPECT_LT(list.Shown().size(), all);
    // Touched again without new text, the button ends the search and brings the full list back.
    world.Touch("TopBar/Find");
    EXPECT_EQ(list.Shown().size(), all);

    world.ChooseSong(2);
    EXPECT_TRUE(RuraDivoveSoundManager::Inst()->HasSong());
    // Rows are numbered like the shown list, with the random entry as row 0, so row 2 is the song
    // at index 2.
    EXPECT_EQ(KeynoteData::Info, list.Shown()[2]);
    EXPECT_EQ(bench.Get<Sprite>("Rows/2/Song").SpriteName(), "wsetting_music_slot_focus");
    bench.Look("games/ruradivove/menu_chosen");
    bench.Drag(bench.PlaceOf("Rows/4/Song"), bench.PlaceOf("Rows/1/Song"));
    bench.StepSeconds(1);
    bench.Look("games/ruradivove/menu_scrolled");
}

TEST(RunnerMenu, TheRandomEntryGivesAnyOtherSongAndTheRunnerIsKept) {
    RunnerWorld world;
    world.OpenMenu();
    std::set<int> chosen;
    for (int i = 0; i < 5; ++i) {
        // Nothing is chosen in the first round. The 0 then stands for the random entry, which must
        // not come out as a song either.
        int before = KeynoteData::Info ? KeynoteData::Info->m_ID : 0;
        world.Touch("Rows/0/Song/TitlePanel");
        world.bench.StepUntil([&] { return !world.Menu().Choosing(); }, 20);
        ASSERT_TRUE(KeynoteData::Info);
        EXPECT_NE(KeynoteData::Info->m_ID, 0);
        EXPECT_NE(KeynoteData::Info->m_ID, before);
    }
    // The mark stays on the random entry and does not move to the song it drew.
    EXPECT_EQ(world.bench.Get<Sprite>("Rows/0/Song").SpriteName(), "wsetting_music_slot_focus");
    world.Touch("Menu/Runner");
    EXPECT_EQ(world.bench.Get<Sprite>("Menu/Runner/Picture").SpriteName(), "runner_1");
    // A new client has to read the runner from what was saved, not from memory.
    world.RestartClient();
    world.OpenMenu();
    EXPECT_EQ(world.bench.Get<Sprite>("Menu/Runner/Picture").SpriteName(), "runner_1");
}

TEST(RunnerMenu, GamesFollowEachOtherInOneRoomAndTheLobbyIsAsBefore) {
    RunnerWorld world({.coins = 4});
    Bench& bench = world.bench;
    world.OpenMenu();
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Choose a song first."));
    world.Touch("Popup_Ok/Close");

    world.ChooseSong(1);
    ASSERT_TRUE(KeynoteData::Info);
    int song = KeynoteData::Info->m_ID;
    ASSERT_TRUE(world.Play());
    // Kept to see that the later games use the same room instead of opening one each.
    uint32_t room = world.Room()->number;
    EXPECT_EQ(world.Room()->options.mode, 74u);
    EXPECT_EQ(int(world.Room()->options.song), song);
    EXPECT_EQ(world.Coins(), 3u);
    EXPECT_FALSE(bench.Shows("Menu/Start"));
    world.Touch("SmallRun/Game/Quit");
    ASSERT_TRUE(world.Shows("Menu/Start"));
    // The sign shows the number of coins left, so it has to be renewed after the game.
    ASSERT_TRUE(world.Shows("(3)"));
    bench.Look("games/ruradivove/menu_after_game");
    world.Touch("Menu/Start");
    // A finished game clears the choice, so a song must be chosen again before each start.
    ASSERT_TRUE(world.Shows("Choose a song first.")) << "the last one is gone";
    world.Touch("Popup_Ok/Close");

    world.servers.Get<Local::Rooms>().RoomOf(world.Account())->EndGame();  // as the real one's client asks for
    for (const char* game : {"Raid", "Computer"}) {
        world.Touch(fmt::format("Menu/{}", game));
        world.ChooseSong(2);
        ASSERT_TRUE(world.Play()) << game;
        EXPECT_EQ(world.Room()->number, room);
        // Only the raid is left here. The computer duel keeps running, because its Again button is
        // needed below.
        if (game == std::string("Raid")) world.Touch("SmallRun/Game/Quit"), world.Shows("Menu/Start");
    }
    EXPECT_EQ(QVE_SceneManager::EnumyName, "CPU");
    // Four coins, less one each for the story, the raid and the duel.
    EXPECT_EQ(world.Coins(), 1u);

    // Played again from within, until the coins are used up.
    world.Touch("SmallRun/Game/Again");
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Menu().NowLoading(); }, 20));
    // Playing again costs a coin like a start from the menu, so the last one goes here and the
    // next try is refused.
    EXPECT_EQ(world.Coins(), 0u);
    EXPECT_TRUE(bench.Shows("SmallRun"));
    world.Touch("SmallRun/Game/Again");
    ASSERT_TRUE(world.Shows("You need more arcade coins."));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.Shows("Menu/Start"));
    EXPECT_TRUE(world.Shows("Get coins"));

    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    EXPECT_EQ(world.WhatIsLeft(), "");
    auto& rooms = world.servers.Get<Local::Rooms>();
    // During the visit the player was in a room. Back outside, the server has to count them in the
    // lobby again.
    EXPECT_THAT(rooms.InLobby(1), Contains(&world.Account())) << "who else hears the lobby's talk";
    bench.PressKey(Key::Escape);  // the lab
    bench.Step(20);
    world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Afterwards"}, 2);
    EXPECT_TRUE(world.Shows("1. Afterwards")) << "the room list is up to date";

    // Changed on the server only. The menu has to fetch the number when it opens, or it would
    // still show none.
    world.Coins() = 1;
    world.OpenMenu();
    EXPECT_TRUE(world.Shows("(1)"));
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

TEST(RunnerMenu, WithoutACoinStartAndSignLeadToTheLabWhichSellsThem) {
    for (const char* way : {"Menu/Start", "TopBar/Coins"}) {
        // One coin is needed to begin with, as the menu is opened before the purse is emptied.
        RunnerWorld world({.coins = 1});
        world.OpenMenu();
        world.Coins() = 0;
        // The menu does not notice a change on the server by itself, so it is told to look again.
        world.Menu().RefreshMenu();
        ASSERT_TRUE(world.Shows("Get coins"));
        world.Touch(way);
        ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON")) << way;
        EXPECT_EQ(world.WhatIsLeft(), "");
    }
}

TEST(RunnerMenu, ADuelIsOpenedAndAnotherPlayerJoins) {
    RunnerWorld world;
    Bench& bench = world.bench;
    world.OpenMenu();
    world.ChooseSong(1);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Waiting for another player..."));
    bench.Look("games/ruradivove/menu_waiting");
    // The back key ends only the waiting. The menu stays, and the same song can be started once
    // more.
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("Waiting for another player..."); }));
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Waiting for another player..."));
    // Leaves in the middle of waiting, which must also give up the room that was opened for it.
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
    bench.PressKey(Key::Escape);  // the lab
    bench.Step(20);

    world.OpenMenu();
    world.ChooseSong(1);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Waiting for another player..."));
    world.Touch("Waiting/Sign/Cancel");
    // The server has to lose the room too, not just the screen its sign; otherwise somebody could
    // still join.
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Room(); }));
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("Waiting for another player..."));

    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Waiting for another player..."));
    EXPECT_EQ(int(world.Room()->options.song), KeynoteData::Info->m_ID);
    world.servers.Get<Local::Crowd>().FillPeoplesRooms();
    ASSERT_TRUE(bench.StepUntil([&] { return world.IsPlaying(); }, 30));
    // Three waits were given up before this duel and cost nothing. The one coin is gone because a
    // game began.
    EXPECT_EQ(world.Coins(), 4u);
    // The opponent came last into the room, so the name is that of the last member and the slot is
    // 1.
    EXPECT_EQ(QVE_SceneManager::EnumyName, world.Room()->members.back().account.name);
    EXPECT_EQ(QVE_SceneManager::EnumySlot, 1);

    // Nobody can come into the room of a duel that is over, also when the next one is looked for.
    world.Touch("SmallRun/Game/Quit");
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Room(); }));
    Local::Room& next = world.servers.Get<Local::ComputerPlayers>().OpenRoom(
        1, {.name = "RuraDivove_Ada", .isSecret = true, .password = "&QX_MANTLE%", .mode = 54, .song = 3}, 1);
    world.ChooseSong(2);
    ASSERT_TRUE(world.Play());
    // Compared by address: the player must sit in the room that was waiting, not in a new one with
    // the same options.
    EXPECT_EQ(world.Room(), &next);

    // A story follows in a room of its own.
    world.Touch("SmallRun/Game/Quit");
    world.Shows("Menu/Start");
    world.Touch("Menu/Story");
    world.ChooseSong(2);
    ASSERT_TRUE(world.Play());
    EXPECT_EQ(world.Room()->options.mode, 74u);
    // The duel's room had two members. A story must not take the opponent along.
    EXPECT_THAT(world.Room()->members, SizeIs(1));
}

TEST(RunnerMenu, AWaitingDuelIsJoinedAndGivesItsSong) {
    RunnerWorld world;
    // The room list comes only once, so the menu has to find the duel from that single answer.
    world.servers.Habits.listsRoomsOnce = true;
    Local::RoomOptions options{.name = "RuraDivove_Ada", .isSecret = true, .password = "&QX_MANTLE%", .mode = 54};
    options.song = 0;
    auto& computers = world.servers.Get<Local::ComputerPlayers>();
    Local::RoomOptions full = options;
    // A full room with the same name is listed as well, and has to be passed over for the one with
    // a free place.
    computers.OpenRoom(1, full, 2, {.starts = false});
    Local::Room& room = computers.OpenRoom(1, options, 1);
    world.OpenMenu();
    world.ChooseSong(1);
    // If the player had chosen song 2 already, the check at the end would prove nothing about the
    // room's song.
    ASSERT_TRUE(KeynoteData::Info && KeynoteData::Info->m_ID != 2);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Room() == &room; }, 20));
    world.bench.Step(10);  // its master is still choosing
    // Song 0 meant that none was settled yet. The joined player has to wait for the new options
    // and then load that song in place of their own.
    room.options.song = 2;
    room.TellOptions();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.IsPlaying(); }, 30));
    EXPECT_EQ(KeynoteData::Info->m_ID, 2);
    EXPECT_EQ(QVE_SceneManager::UserSlot, 1);
    EXPECT_EQ(QVE_SceneManager::EnumySlot, 0);
}

TEST(RunnerMenu, ADuelThatCantBeEnteredLeadsToTheLobby) {
    RunnerWorld world;
    Local::RoomOptions options{.name = "RuraDivove_Ada", .isSecret = true, .password = "&QX_MANTLE%", .mode = 54};
    // The room is listed like any other, but the server refuses this player, so the failure comes
    // only on entering.
    world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, options, 1).kicked.insert(world.Account().uid);
    world.OpenMenu();
    world.ChooseSong(1);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("You could not enter the room."));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    EXPECT_EQ(world.WhatIsLeft(), "");
    EXPECT_THAT(world.servers.Get<Local::Rooms>().InLobby(1), Contains(&world.Account()));
}

// Whatever doesn't come, the menu takes touches again, and the next start works.
TEST(RunnerMenu, AStartThatFailsLeavesTheMenuAsItWas) {
    RunnerWorld world;
    Bench& bench = world.bench;
    bench.AllowErrors("can't be had");
    world.OpenMenu();
    // The first failure: the song's files can't be loaded. It is met while choosing, before a room
    // or a coin is involved.
    world.content->Misbehave("/music/", {.status = 404});
    world.ChooseSong(1);
    ASSERT_TRUE(world.Shows("Popup_Ok"));
    world.Touch("Popup_Ok/Close");
    EXPECT_FALSE(KeynoteData::Info) << "a song that can't be had is no choice";
    world.content->Behave();
    world.ChooseSong(1);
    ASSERT_TRUE(KeynoteData::Info);
    constexpr uint16_t COINS = 305;
    // Sets the trouble anew for each message by its type, so that only the request for coins stays
    // unanswered and the rest of the start goes on as usual.
    world.servers.Game.Watch([&](uint16_t type, BodyReader) {
        world.servers.Game.Misbehave(type == COINS ? Trouble::Silent : Trouble::None);
    });
    world.Touch("Menu/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Popup_Ok"); }, 60));
    // The watcher goes first. Left in place, it would silence the server again at the next request
    // for coins.
    world.servers.Game.Watch([](uint16_t, BodyReader) {});
    world.servers.Misbehave(Trouble::None);
    world.Touch("Popup_Ok/Close");
    EXPECT_FALSE(world.Menu().NowLoading());

    // Another kind of failure: an answer does come, but one that lets no game begin. The menu has
    // to return without a message being closed.
    world.servers.Game.On(320, [](ServerSession& session, BodyReader) { session.Send(321, BodyWriter().U8(2)); });
    world.Touch("Menu/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Menu().NowLoading(); }, 60));
    EXPECT_FALSE(bench.Shows("SmallRun"));
    EXPECT_TRUE(bench.Shows("Menu/Start"));
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

TEST(RunnerMenu, TheBackKeyLeadsFromEachGameToTheMenuAndFromThereToTheLobby) {
    RunnerWorld world({.hasSmallGames = false});
    Bench& bench = world.bench;
    // The duel in the first round needs an opponent, and nothing in the loop brings one.
    world.servers.Get<Local::Crowd>().FillPeoplesRooms();
    world.OpenMenu();
    for (std::string game : {"Versus", "Story", "Raid", "Computer"}) {
        SCOPED_TRACE(game);
        world.Touch("Menu/" + game);
        // Chosen in each round, since the game before has used up the choice.
        world.ChooseSong(1);
        world.Touch("Menu/Start");
        ASSERT_TRUE(bench.StepUntil([&] { return !world.Menu().NowLoading(); }, 60));
        EXPECT_FALSE(bench.Shows("Menu/Start"));
        // Long enough for the game to be under way, so that the key meets the game and not its
        // loading.
        bench.StepSeconds(9);
        bench.SavePicture("screens/games/ruradivove/back_from_" + game);
        bench.PressKey(Key::Escape);
        // The story answers the key with its pause card, the others with a question.
        world.Touch(game == "Story" ? "Paused/Card/Buttons/Quit" : "Popup_YesOrNo/Yes");
        ASSERT_TRUE(world.Shows("Menu/Start"));
        bench.StepSeconds(2);
        EXPECT_TRUE(Device::IsLandscape());
        // A game left while paused must not leave the time scale changed, or the menu and the next
        // game would run at the wrong speed.
        EXPECT_EQ(Time::Scale(), 1);
    }
    bench.Look("games/ruradivove/menu_at_last");
    // The alert appears while the menu is open and outlives it, so its layer has to be set back
    // when the lab is left.
    MailAlert::Inst()->AlertLetter(1, "Ada");
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    EXPECT_EQ(MailAlert::Inst()->Object().Layer(), CustomFunction::GetTopLayer()) << "it lay over the lab";
    EXPECT_EQ(world.WhatIsLeft(), "");
    // Five coins, less one for each of the four games.
    EXPECT_EQ(world.Coins(), 1u);
}

// One that leads away by itself, from the middle of a game that has turned the display.
TEST(RunnerMenu, AnInvitationEndsTheVisit) {
    RunnerWorld world({.hasSmallGames = false});
    world.OpenMenu();
    world.Touch("Menu/Raid");
    world.ChooseSong(1);
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.Menu().NowLoading(); }, 60));
    world.bench.StepSeconds(5);
    // Makes sure that the raid has turned the display; otherwise the return would not be tried at
    // all.
    ASSERT_FALSE(Device::IsLandscape());
    constexpr uint8_t BY_FORCE = 3;
    uint32_t room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2).number;
    // The fields are written in the order in which the client reads them, texts with their fixed
    // widths. A change of order or width would shift whatever follows.
    BodyWriter invitation = BodyWriter().U8(BY_FORCE).Text("Luna", 60).U32(1).U32(room).Text("", 20);
    world.servers.Tell(world.Account(), 453, invitation.CountedText("Come").Text("Jasper", 60));
    ASSERT_TRUE(world.bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::WAITINGROOM && !SceneManager::Inst()->Loading(); }, 60));
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.Room()->number, room);
    // The player now sits in the inviter's room, so that room is the one thing that may be left.
    EXPECT_EQ(world.WhatIsLeft(), "room ");
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::BEAT_RUNNER_INGAME_PORTRAIT));
    world.bench.Look("games/ruradivove/after_invitation");
}

TEST(RunnerMenu, ALostLinkLeadsBackToTheLobby) {
    RunnerWorld world;
    Bench& bench = world.bench;
    world.OpenMenu();
    world.ChooseSong(1);
    ASSERT_TRUE(world.Play());
    // Closes the sessions from the server's side in the middle of a game, so the client learns of
    // it without having asked for anything.
    world.servers.Game.ForEach([](ServerSession& session) { session.Close(); });
    ASSERT_TRUE(world.Shows("The connection was lost."));
    bench.Look("games/ruradivove/lost_link");
    bench.StepSeconds(40);
    ASSERT_TRUE(world.Shows("The connection was lost.")) << "nothing else takes the place of the way back";
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    // Only after a new way in can it be seen that neither the game nor its room has survived the
    // lost link.
    world.GoToLobby();
    EXPECT_EQ(world.WhatIsLeft(), "");
    EXPECT_FALSE(bench.Shows("SmallRun"));
}

// WANDER is given only the name of a type, so the choice of the real games has to be made in a
// constructor without arguments.
struct WholeBeatRunner : RunnerWorld {
    WholeBeatRunner() : RunnerWorld({.hasSmallGames = false}) {}
};

}  // namespace

// Begins in the menu, not in a game, so the choice of songs and games is part of the wandering.
WANDER(BeatRunner, WholeBeatRunner, world.OpenMenu())
