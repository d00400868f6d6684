/*
 * Plays pool and winter songs from their opening to the result, with computer players and local
 * servers. PoolWorld::Play dances, slices while a hit time runs, and dances on. The tests stop it
 * at moments read from the screen or from the server's PoolGame, and take their pictures there.
 * LetAllFall reaches the lost ending by writing into the server's states. AnyPool gives the same
 * way of playing, with the same moments and object names, to the bad-day cases.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/pool_party/stage/pool_party_stage_gimmick.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/widget.h"
#include "play/loop/play_loop.h"
#include "server/items/belongings.h"
#include "server/pool_party/pool_game.h"
#include "support/hardships.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using Local::PoolGame;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
// Names the screens of summer and winter together, so one list serves the final check of either.
const std::vector<std::string> OWN_OBJECTS{"POOL_PARTY_UI", "WINTER_SURVIVAL_UI", "CinemaCamera_PoolParty",
                                           "poolparty_effect_Splash"};

// Six players at the edge. The song is a short one, unless a test needs a long one's hit times.
class PoolWorld : public SongWorld {
public:
    // These are song numbers, not lengths.
    static constexpr uint32_t SHORT = 4, LONG = 21;

    explicit PoolWorld(const Options& options, Start start = Start::AtOnce) : SongWorld(options, start) {}
    explicit PoolWorld(GAMEMODE mode, uint32_t song = SHORT)
        : SongWorld({.computers = 5, .mode = mode, .choose = [song](Local::RoomOptions& room) { room.song = song; }}) {}

    // The cast to a reference throws if the running game isn't a pool game, so a wrong mode shows
    // up here.
    PoolGame& Server() { return dynamic_cast<PoolGame&>(Game()); }
    // The server's view, which may change before the screen shows it.
    PoolGame::State OwnState() { return Server().states.at(Me().Uid()); }
    // Also false while the scene has no clock, so it can be asked before the stage is there.
    static bool IsHitTime() {
        Ref<HitClock> clock = Scene::FindFirst<HitClock>();
        return clock && clock->IsRunning();
    }

    // Dances, and slices the melons as a person would.
    static bool Play(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
        // One dancer serves the whole call and is merely not stepped while melons are sliced.
        Dancer dancer(world.bench);
        // Each round counts as a 60th of a second, even one with a whole swipe, so a limit of 150
        // allows about 9000 rounds.
        for (double time = 0; time < limit; time += 1 / 60.0) {
            // Asked before anything is done, so a condition that already holds costs no step.
            if (condition()) return true;
            if (IsHitTime())
                world.bench.Drag({520, 370}, {820, 370}, 0.1);
            else
                dancer.Step();
        }
        ADD_FAILURE() << "It has taken longer than " << limit << " s";
        return false;
    }
    bool PlayUntil(const GameAtRisk::Condition& condition, double limit = 150) { return Play(*this, condition, limit); }
};

TEST(PoolWalk, ClassicIsWonWithAMelon) {
    PoolWorld world(DANGEROUS_POOL_CLASSIC);
    Bench& bench = world.bench;
    bench.StepSeconds(1.5);
    bench.SavePicture("screens/modes/pool_party/classic_opening");
    bench.StepSeconds(1);
    bench.Look("modes/pool_party/classic_intro", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 9; }));
    bench.Look("modes/pool_party/classic_missions", ON_STAGE);
    // Play returns as soon as the hit time starts, before the first slice, which leaves the melon
    // whole for its picture.
    ASSERT_TRUE(world.PlayUntil(PoolWorld::IsHitTime));
    bench.StepSeconds(0.4);
    bench.Look("modes/pool_party/classic_melon", ON_STAGE);
    // Must be read before the melon bursts, as the bonus is added to it.
    uint32_t beat = world.Own<Local::Belongings>().beat;
    ASSERT_TRUE(world.PlayUntil([&] { return !world.Server().bonuses.empty(); }));
    bench.StepSeconds(0.9);
    bench.Look("modes/pool_party/classic_bonus", ON_STAGE);
    int bonus = int(world.Server().bonuses.at(world.Me().Uid()));
    // The server has to book exactly the bonus that it has announced.
    EXPECT_EQ(world.Own<Local::Belongings>().beat, beat + uint32_t(bonus));

    ASSERT_TRUE(world.PlayUntil([&] { return bench.Shows("POOL_PARTY_UI/Win"); }));
    bench.StepSeconds(1.5);
    bench.Look("modes/pool_party/classic_won", ON_STAGE);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look("modes/pool_party/classic_result", ON_STAGE);
    // Message 323 must have reached the server once, not again with the result.
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST(PoolWalk, WhoFailsTwiceFallsInAndMayWatchWithoutNotes) {
    // The long song has to leave time for two failed missions and still bring a hit time after the
    // fall.
    PoolWorld world(DANGEROUS_POOL_BUBBLE, PoolWorld::LONG);
    Bench& bench = world.bench;
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 6; }));
    bench.Look("modes/pool_party/bubble_notes", ON_STAGE);
    // Here the bench only steps and nobody dances. The first failed mission puts the player in
    // danger, and the second makes it fall.
    ASSERT_TRUE(bench.StepUntil([&] { return world.OwnState() == PoolGame::IN_DANGER; }, 60));
    bench.StepSeconds(0.5);
    bench.Look("modes/pool_party/bubble_danger", ON_STAGE);
    bench.StepSeconds(1.6);
    bench.Look("modes/pool_party/bubble_danger_aside", ON_STAGE);
    ASSERT_TRUE(bench.StepUntil([&] { return world.OwnState() == PoolGame::FALLEN; }, 60));
    for (const char* moment : {"flies", "splashes"}) {
        bench.StepSeconds(0.8);
        bench.SavePicture(fmt::format("screens/modes/pool_party/bubble_{}", moment));
    }
    bench.StepSeconds(2);
    bench.Look("modes/pool_party/bubble_watching", ON_STAGE);
    EXPECT_TRUE(bench.Shows("SET_VISIBLE_KEYNOTEBUTTON"));

    // It still slices melons.
    ASSERT_TRUE(world.PlayUntil(PoolWorld::IsHitTime));
    // Asks for the player's own entry, since a bonus of somebody else would also make the list
    // non-empty.
    ASSERT_TRUE(world.PlayUntil([&] { return world.Server().bonuses.contains(world.Me().Uid()); }));
    world.WaitForResult();
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

// The computer players stop dancing too.
bool LetAllFall(SongWorld& world, double limit) {
    auto& game = dynamic_cast<PoolGame&>(world.Game());
    return world.bench.StepUntil(
        [&] {
            // Written anew in every step, whatever the state was, so that a passed mission can't
            // bring anybody back to safety for long.
            for (auto& [uid, state] : game.states) state = PoolGame::IN_DANGER;
            // The picture may be there before it has become visible, so its alpha counts too.
            return world.bench.Shows("Lose/Picture") && world.bench.Get<Widget>("Lose/Picture").Alpha() > 0;
        },
        limit);
}

class PoolIsEmpty : public testing::TestWithParam<GAMEMODE> {};
TEST_P(PoolIsEmpty, AndTheGameIsOver) {
    PoolWorld world(GetParam());
    bool isWinter = GetParam() == WINTER_SURVIVAL_CLASSIC || GetParam() == WINTER_SURVIVAL_BUBBLE;
    // With the others gone, the player's own fall is enough to end the game.
    GameAtRisk::OthersLeave(world);
    ASSERT_TRUE(LetAllFall(world, 60));
    world.bench.StepSeconds(3);
    world.bench.Look(fmt::format("modes/pool_party/{}_over", isWinter ? "winter" : "pool"), ON_STAGE);
    world.WaitForResult();
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    // The lost ending must not show the letters of the won one.
    EXPECT_FALSE(world.bench.Shows("Win/Letters"));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}
// The names go by position, 0 for Summer and 1 for Winter, so the order of the values must match
// them.
INSTANTIATE_TEST_SUITE_P(Pool, PoolIsEmpty, testing::Values(DANGEROUS_POOL_BUBBLE, WINTER_SURVIVAL_CLASSIC),
                         [](const auto& mode) { return std::string(mode.index ? "Winter" : "Summer"); });

TEST(PoolWalk, TheWinterHasIceAroundTheHole) {
    PoolWorld world(WINTER_SURVIVAL_BUBBLE);
    Bench& bench = world.bench;
    bench.StepSeconds(2.5);
    bench.Look("modes/pool_party/winter_intro", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 9; }));
    bench.Look("modes/pool_party/winter_notes", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil([&] { return bench.Shows("WINTER_SURVIVAL_UI/Win"); }));
    bench.StepSeconds(1.5);
    bench.Look("modes/pool_party/winter_won", ON_STAGE);
    world.WaitForResult();
}

TEST(PoolWalk, FromTheOwnRoomToTheLobby) {
    OwnRoom world(DANGEROUS_POOL_CLASSIC, {}, 6);
    world.StartSong();
    world.DanceToTheLobby();
}

// ---- Bad days

GameAtRisk AnyPool(GAMEMODE mode, std::vector<std::string> only = {}) {
    // Only this winter mode is told apart here; another one would have to be added to the
    // comparison before it is used.
    const char* screen = mode == WINTER_SURVIVAL_CLASSIC ? "WINTER_SURVIVAL_UI" : "POOL_PARTY_UI";
    // The lambdas copy the pointer to a literal, which stays valid after the return. The strange
    // bodies begin with the kind: 1, 9, 77 announces nine rows but ends after a single byte, 200
    // is a slot far past the six, and 9 is neither of the kinds for missions and melons.
    return {.mode = mode,
            .only = std::move(only),
            .play = PoolWorld::Play,
            .leadIn = 7,
            .isDanceTime = [](SongWorld&) { return PoolWorld::IsHitTime(); },
            .isCeremony = [screen](SongWorld& world) { return world.bench.Shows(fmt::format("{}/Win", screen)); },
            .expectPlaying =
                [screen](SongWorld& world) {
                    EXPECT_TRUE(world.bench.Shows(screen) && Scene::FindFirst<PoolPartyStageGimmick>());
                },
            .ownObjects = OWN_OBJECTS,
            .needsStage = true,
            .strangeMessages = {BodyWriter().U8(0), BodyWriter().U8(1).U8(9).U8(77),
                                BodyWriter().U8(1).U8(1).U8(200).U32(1).U32(1).U8(99).U32(1).U8(99),
                                BodyWriter().U8(2).U8(200).U32(UINT32_MAX), BodyWriter().U8(2).U8(0).U32(7),
                                BodyWriter().U8(9)}};
}
SURVIVES(PoolClassic, PoolWorld, AnyPool(DANGEROUS_POOL_CLASSIC))
SURVIVES(PoolBubble, PoolWorld, AnyPool(DANGEROUS_POOL_BUBBLE))
SURVIVES(WinterClassic, PoolWorld, AnyPool(WINTER_SURVIVAL_CLASSIC, {"APlainDevice"}))

}  // namespace

// Makes a type of its own for each mode, with a constructor that needs no arguments.
template <GAMEMODE mode>
struct WanderedPool : SongWorld {
    WanderedPool() : SongWorld({.computers = 5, .mode = mode}) {}
};
using ClassicPool = WanderedPool<GAMEMODE::DANGEROUS_POOL_CLASSIC>;
using WinterBubble = WanderedPool<GAMEMODE::WINTER_SURVIVAL_BUBBLE>;
WANDER(PoolClassic, ClassicPool, )
WANDER(WinterBubble, WinterBubble, )
