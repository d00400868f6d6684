/*
 * Takes the board games through a whole visit: from a room or a tile of the lobby, through a
 * shortened game, to the result and out again. While a game is played nobody touches anything, and
 * the server's state is moved towards the end in every frame once a few turns are over. Afterwards
 * the money that the client shows must equal what the server's belongings hold.
 */
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "lobby/rooms/room_list_fixture.h"
#include "platform/scene/time.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/rooms.h"
#include "server/yut/yut_game.h"
#include "server/zoo/zoo_game.h"
#include "support/own_room.h"

// The board games from the lobby and back to it.

namespace {

using enum GAMEMODE;

// A whole game takes minutes: it goes on shortly before its end.
void Shorten(Local::RoomGame& game) {
    // Called in every frame, so it has to bear repetition. Yut and Dice wait for more than 3
    // answers or rolls, so that some real play comes first. Units that have reached FINISH are
    // left there; otherwise they would be put back on the board and the game wouldn't end.
    if (auto* yut = dynamic_cast<Local::YutGame*>(&game); yut && yut->Answers() > 3)
        for (Local::YutGame::Side& side : yut->sides)
            for (Local::YutGame::Unit& unit : side.units)
                if (unit.stone != Local::YutGame::FINISH) unit.stone = 20;
    if (auto* dice = dynamic_cast<Local::DiceGame*>(&game); dice && dice->Rolls() > 3)
        for (Local::DiceGame::Runner& runner : dice->runners) runner.tile = 29;
    // Only during this one turn, because isOpen is overwritten for every card: later it would
    // close pairs that were found since.
    if (auto* zoo = dynamic_cast<Local::ZooGame*>(&game); zoo && zoo->Turns() == 2)
        for (int card = 0; card < Local::ZooGame::CARDS; ++card)
            zoo->isOpen[size_t(card)] = zoo->animals[size_t(card)] > 1;
}

// Without a touch: everybody's clock plays.
void PlayToTheResult(SongWorld& world) {
    // The limit of 400 seconds stops the loop if no result comes, and the wait below then gets its
    // turn.
    double end = Time::RealSinceStart() + 400;
    while (!SongWorld::ShowsResult() && Time::RealSinceStart() < end) {
        // The room may have no game, so this is asked anew in each frame.
        if (world.Room().game) Shorten(*world.Room().game);
        world.bench.Step();
    }
    world.WaitForResult();
}

std::string Name(const testing::TestParamInfo<GAMEMODE>& mode) {
    return std::string(EnumName(mode.param));
}

class BoardForGold : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, BoardForGold, testing::Values(QUIZ_YUT_GOLD, QUIZ_DICE_GOLD, QUIZ_ZOO_GOLD), Name);

TEST_P(BoardForGold, FromTheOwnRoomToTheLobby) {
    OwnRoom world(GetParam(), [](LobbyWorld& world) { world.Own<Local::Belongings>().gold = 1000; });
    world.StartSong();
    // The stake is taken when the game begins, not with the result.
    EXPECT_LT(world.Own<Local::Belongings>().gold, 1000u);
    PlayToTheResult(world);
    world.CloseResult();
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    uint32_t gold = world.Own<Local::Belongings>().gold;
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), gold);
    world.RestartClient();
    // The new client has nothing left from the game, so its amount shows what it is told at the
    // start.
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), gold);
}

class BoardForBeat : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, BoardForBeat, testing::Values(QUIZ_YUT_BEAT, QUIZ_DICE_BEAT), Name);

// The first game ends in the lobby, and the second begins there.
TEST_P(BoardForBeat, ByItsTileFromTheLobbyAndBack) {
    // The lobby's tile depends on the weekday: 0 stands for the dice game here and 1 for Yut. The
    // day is set before the first game, so the same tile is there after it.
    int weekday = GetParam() == QUIZ_DICE_BEAT ? 0 : 1;
    auto enrich = [](RoomWorld& world) { world.Own<Local::Belongings>().beat = 100'000; };
    SongWorld world(
        {.computers = 5, .mode = GetParam(), .beforeScene = enrich, .player = {.prepare = OnWeekday(weekday)}});
    PlayToTheResult(world);
    world.CloseResult();
    Local::RoomOptions options{.isSecret = true, .password = "VELDSPAN", .mode = uint32_t(GetParam())};
    // The second game is one of computers alone, which the player joins through the tile.
    Local::Room& room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, options, 5);
    world.bench.Look(fmt::format("games/{}/tile", weekday == 0 ? "dice" : "yut"));
    world.Touch("Today");
    world.WaitForRoom();
    // Compared by address: it must be this very room, not another one of the same mode.
    EXPECT_EQ(&world.Room(), &room);
    world.WaitForSong();
    PlayToTheResult(world);
    world.CloseResult();
    // Checked after two games, so a change missed in either of them would show.
    EXPECT_EQ(uint32_t(PlayerInfo::Inst()->GameMoney()), world.Own<Local::Belongings>().beat);
}

}  // namespace
