// Two clients, each a process with a data folder of its own, at one board.
#include "core/rules/game_mode.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/yut/char_manager_yut.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/yut_unit.h"
#include "games/board/zoo/in_game_manager_zoo.h"
#include "games/board/zoo/zoo_channel.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "support/lock_step.h"
#include "support/song_world.h"

namespace {

using enum GAMEMODE;

// The first process puts these variables into its environment and the second reads them back with
// getenv. SECOND_PHONE names the guest's account on both sides, in AddAccount and in Join.
constexpr const char *SECOND_PHONE = "phone-2", *STORY_VARIABLE = "SECOND_PLAYERS_STORY", *WATCHES = "SECOND_WATCHES",
                     *BOARD = "SECOND_PLAYERS_BOARD";

// Gives whoever is on turn as text, so that one comparison serves three boards: the name at the
// top for the zoo, a user number for dice and yut. Without a board it gives "" or "0", which
// WatchTurns takes for nobody.
std::string OnTurn(Bench& bench, GAMEMODE mode) {
    if (mode == QUIZ_ZOO_GOLD)
        return bench.Shows("ZOO_UI/Play/Top/Name") ? bench.Get<Label>("ZOO_UI/Play/Top/Name").Text() : "";
    if (mode == QUIZ_DICE_GOLD)
        return InGameManager_RPS::Inst() ? std::to_string(InGameManager_RPS::Inst()->NowPlayUser()) : "0";
    return InGameManager_Yut::Inst() ? std::to_string(InGameManager_Yut::Inst()->NowPlayUser()) : "0";
}

// Writes the board as this client's own scene has it, so equal strings from two processes mean
// equal boards. For yut these are the stones of team 1, then of team 2, as in " 5 0 0 0 0 0". The
// managers are used without a null check, so the board must already be up.
std::string State(GAMEMODE mode) {
    std::string state;
    if (mode == QUIZ_ZOO_GOLD)
        for (auto [uid, score] : InGameManager_Zoo::Inst()->Channel().dic_pScore)
            state += fmt::format(" {}:{}", uid, score);
    else if (mode == QUIZ_DICE_GOLD)
        for (const CharManager_RPS::Player& player : GameCast::Find().As<CharManager_RPS>()->rankSort())
            state += fmt::format(" {}:{}", player->nowTile, player->acquireMoney);
    else
        for (TEAM team : {TEAM(1), TEAM(2)})
            for (Ref<YUT_Unit> unit : GameCast::Find().As<CharManager_Yut>()->GetTeamUnit(team))
                state += fmt::format(" {}", unit->Stone());
    return state;
}

// Whose turn it is, and how the board stands then. Nobody touches anything.
std::string WatchTurns(Bench& bench, GAMEMODE mode) {
    constexpr int TURNS = 4;
    // A turn already under way at the call is not written down. The story begins with the next
    // change.
    std::string story, last = OnTurn(bench, mode);
    for (int turn = 0; turn < TURNS; ++turn) {
        // A second throw by the same player is no new turn, and the blank between two turns is
        // none either.
        auto isNext = [&] {
            std::string now = OnTurn(bench, mode);
            return now != last && now != "" && now != "0";
        };
        EXPECT_TRUE(bench.StepUntil(isNext, 150)) << "turn " << turn;
        last = OnTurn(bench, mode);
        story += last + State(mode) + "\n";
    }
    return story;
}

}  // namespace

class TwoAtABoard : public testing::TestWithParam<std::tuple<GAMEMODE, bool>> {};
INSTANTIATE_TEST_SUITE_P(
    , TwoAtABoard, testing::Combine(testing::Values(QUIZ_YUT_GOLD, QUIZ_DICE_GOLD, QUIZ_ZOO_GOLD), testing::Bool()),
    [](const auto& one) {
        return std::string(EnumName(std::get<0>(one.param))) + (std::get<1>(one.param) ? "_OneWatches" : "_BothPlay");
    });

TEST_P(TwoAtABoard, SeeTheSameTurns) {
    auto [mode, watches] = GetParam();
    auto enrich = [](LobbyWorld& world) { world.Own<Local::Belongings>().gold = 1000; };
    // When the second client just watches, a computer takes the other seat. Otherwise the guest is
    // the opponent, so the game must not start before they have joined.
    SongWorld world({.computers = watches ? 1 : 0, .mode = mode, .player = {.prepare = enrich}},
                    SongWorld::Start::Later);
    GameAccount& second = world.servers.AddAccount(SECOND_PHONE, "Milo", GameAccount::FEMALE);
    world.servers.Of<Local::Belongings>(second).gold = 1000;
    std::string storyFile = world.bench.Folder().File("story.txt");
    // The variables must be set before SecondProcess is created, because a child gets its
    // environment when it starts.
    setenv(STORY_VARIABLE, storyFile.c_str(), true);
    setenv(WATCHES, watches ? "1" : "0", true);
    setenv(BOARD, std::to_string(int(mode)).c_str(), true);
    SecondProcess guest("TheOtherAtTheBoard.DISABLED_Joins", world.servers.MasterAddress());
    size_t before = world.Room().members.size();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Room().members.size() > before; }, 120));
    world.bench.StepSeconds(12);
    // The newest member stands last in the list, so this is the guest. The server's flag is set
    // directly, without a touch in the other process.
    if (!watches) world.Room().SetReady(world.Room().members.back(), true);
    world.bench.StepSeconds(1);
    world.Touch("START_BUTTON/Start");
    std::string story = WatchTurns(world.bench, mode);
    // The guest writes its story after its last turn, so the file is read once that process has
    // ended. If there is no file, the comparison is with "" and fails.
    ASSERT_TRUE(world.bench.StepUntil([&] { return guest.HasEnded(); }, 60));
    EXPECT_TRUE(guest.HasPassed());
    EXPECT_EQ(Files::Read(storyFile).value_or(""), story);
}

// Disabled only so that it never runs by itself: the case above starts it.
TEST(TheOtherAtTheBoard, DISABLED_Joins) {
    // Without a master address nobody has started this as a second process, so even a run that
    // includes disabled tests skips it.
    if (!SecondProcess::MasterAddress()) GTEST_SKIP();
    // Declared before the world, so that it outlives the world whose preparation fills it.
    std::optional<LockStep> step;
    LobbyWorld world({.prepare = [&](LobbyWorld&) { SecondProcess::Join(SECOND_PHONE, step); }});
    EnterQuizRoom(world, std::string(getenv(WATCHES)) == "1");
    Files::Write(getenv(STORY_VARIABLE), WatchTurns(world.bench, GAMEMODE(std::stoi(getenv(BOARD)))));
    world.bench.StepSeconds(5);  // the first one still looks at the last turn
}
