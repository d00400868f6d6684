/*
 * Checks how the pool's stage answers the players' states: the dancers' motions, the machines at
 * their places, the camera and the end of the game. Pool remembers all six players between
 * notices. Say changes some of them, sends the whole list and steps once, so that the stage has
 * acted before a test reads it. Motions and machines are compared by the names of their animator
 * states, and longer waits let one motion run out into the next.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/pool_party/pool_player.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;
using testing::StartsWith;

namespace {

using enum GAMEMODE;
using enum MISSION_JUDGE;
using enum PoolState;

// The pool with its dancers and its screen, and no song.
struct Pool : StageBench {
    // The list has six entries even if a test fills fewer slots, because a notice covers all
    // places.
    explicit Pool(Options options = {.slots = {0, 1, 2, 3, 4, 5}}) : StageBench(OnThePool(options)) {
        Load({UITYPE::POOL_PARTY_UI});
        players.resize(6);
        for (PoolPlayer& player : players) player = {.judge = WOW, .state = SAFE};
    }
    // Static, because it prepares the argument of the base constructor, before there is a Pool.
    // Mode and stage are overwritten whatever the test has given.
    static Options OnThePool(Options options) {
        options.mode = DANGEROUS_POOL_CLASSIC;
        options.stage = 108;
        return options;
    }
    // Players that aren't named keep their state and judge from earlier calls. For the named ones
    // the judge follows the state, so a test that wants another judge sets it in players and
    // leaves that slot out.
    void Say(const std::map<int, PoolState>& states) {
        for (auto [slot, state] : states) {
            players[size_t(slot)].state = state;
            players[size_t(slot)].judge = state == SAFE ? WOW : MISS;
        }
        EventHub::RecvScorePoolParty(players);
        bench.Step();
    }

    std::string Siren(int slot) { return Machine("Siren", slot); }
    std::string Plate(int slot) { return Machine("Chair", slot); }
    // The objects are named by kind and slot, such as Siren4 or Chair4.
    std::string Machine(const char* kind, int slot) {
        return bench.Get<Animator>(fmt::format("{}{}", kind, slot)).CurrentState().name;
    }

    std::vector<PoolPlayer> players;
};

TEST(PoolStage, DangerRecoveryAndTheFall) {
    Pool pool;
    for (int slot = 0; slot < 6; ++slot) EXPECT_THAT(pool.StateOf(slot), StartsWith("Idle")) << slot;
    // Neighbours must not idle in the same motion.
    EXPECT_NE(pool.StateOf(0), pool.StateOf(1));

    pool.Say({{1, IN_DANGER}, {4, IN_DANGER}});
    EXPECT_EQ(pool.StateOf(1), "Attack1");
    EXPECT_EQ(pool.Siren(1), "siren_on");
    EXPECT_EQ(pool.Siren(0), "Stop");
    pool.bench.StepSeconds(4);
    EXPECT_EQ(pool.StateOf(1), "Attack1");  // it trembles on

    // One notice brings a recovery and a fall, and each dancer has to follow its own.
    pool.Say({{1, SAFE}, {4, FALLEN}});
    EXPECT_EQ(pool.StateOf(1), "Attack2");
    EXPECT_EQ(pool.Siren(1), "Stop");
    EXPECT_THAT(pool.StateOf(4), StartsWith("Fail"));
    EXPECT_EQ(pool.Plate(4), "Tip");
    EXPECT_EQ(pool.Siren(4), "Stop");
    // By now the recovery has played out and led back to idling, whereas the fall has no way back.
    pool.bench.StepSeconds(4);
    EXPECT_THAT(pool.StateOf(1), StartsWith("Idle"));
    EXPECT_THAT(pool.StateOf(4), StartsWith("Fail"));
    EXPECT_LT(pool.Avatar(4).FindDeep("Bip01")->Position().y, 0);  // in the water

    // A safe one who misses is disappointed, and the fallen one stays where it is.
    pool.players[0].judge = BAD;
    // Slot 0 isn't in the map, so its BAD goes out together with its state SAFE.
    pool.Say({{4, SAFE}});
    EXPECT_EQ(pool.StateOf(0), "Attack3");
    EXPECT_THAT(pool.StateOf(4), StartsWith("Fail"));
}

TEST(PoolStage, OneFallOfANoticeIsFilmedAndThePlayersOwnBeforeOthers) {
    Pool pool;
    pool.bench.StepSeconds(1);
    auto at = [&](int slot) { return pool.Avatar(slot).FindDeep("Bip01 Head")->Position(); };
    // Filmed means that the head is within 200 pixels of the screen's middle. The camera is looked
    // up on each call, so a change of camera is followed.
    auto isFilmed = [&](int slot) {
        glm::vec3 seen = Camera::ForLayer(pool.Avatar(slot).Layer())->WorldToScreen(at(slot));
        return glm::distance(glm::vec2(seen), glm::vec2(640, 360)) < 200;
    };
    pool.Say({{0, FALLEN}, {3, FALLEN}});
    pool.bench.StepSeconds(0.5);
    EXPECT_TRUE(isFilmed(0));
    EXPECT_FALSE(isFilmed(3));
    pool.Say({{5, FALLEN}});  // no second shot within it
    pool.bench.StepSeconds(0.5);
    EXPECT_FALSE(isFilmed(5));
    // That makes 3.2 s since the first falls, time enough for the shot to end.
    pool.bench.StepSeconds(2.2);
    // Slot 5 was already FALLEN in the last notice. Only a change of state is a fall, so no shot
    // starts.
    pool.Say({{5, FALLEN}});
    pool.bench.StepSeconds(0.5);
    EXPECT_FALSE(isFilmed(5));
    // A new fall is filmed again, which shows that the camera was free for slot 5 too.
    pool.Say({{2, FALLEN}});
    pool.bench.StepSeconds(0.5);
    EXPECT_TRUE(isFilmed(2));
}

TEST(PoolStage, TheGameIsOverWhenNobodyStands) {
    Pool pool({.slots = {0, 2, 5}});
    Heard stops(EventHub::OnStopGame);
    Heard ends(EventHub::OnEndGame);
    pool.Say({{0, FALLEN}});
    pool.Leave(0);  // who has fallen and leaves is not counted twice
    pool.Say({{2, FALLEN}});
    EXPECT_EQ(stops.Count(), 0);
    // Slot 5 was the last one standing and leaves without a fall, which ends the game just as a
    // fall would.
    pool.Leave(5);
    EXPECT_EQ(stops.Count(), 1);
    // The stop comes at once and the end about three seconds later: none after 2.8 s, one after
    // 3.2 s.
    pool.bench.StepSeconds(2.8);
    EXPECT_EQ(ends.Count(), 0);
    pool.bench.StepSeconds(0.4);
    EXPECT_THAT(ends.All(), ElementsAre(std::tuple(true)));
    EXPECT_THAT(pool.StateOf(2), StartsWith("Fail"));
    // Neither event may come a second time.
    pool.bench.StepSeconds(3);
    EXPECT_EQ(std::pair(stops.Count(), ends.Count()), std::pair(1, 1));
}

TEST(PoolStage, WhoStandsAtTheEndCheers) {
    Pool pool;
    // Who is in danger still stands, and so cheers with the safe ones.
    pool.Say({{1, FALLEN}, {2, IN_DANGER}});
    EventHub::EndGame(false);
    pool.bench.StepSeconds(4);
    EXPECT_EQ(pool.StateOf(0), "Win");
    EXPECT_EQ(pool.StateOf(2), "Win");
    EXPECT_THAT(pool.StateOf(1), StartsWith("Fail"));
}

TEST(PoolStage, WithoutAMovingCameraNobodyIsFilmed) {
    Pool pool({.slots = {0, 1, 2}, .movesCamera = false});
    Ref<Camera> camera = Camera::ForLayer(pool.Avatar(0).Layer());
    glm::vec3 before = camera->Object().Position();
    pool.Say({{0, FALLEN}});
    pool.bench.StepSeconds(1);
    // The positions are compared exactly, so even a slight movement of the camera fails.
    EXPECT_EQ(Camera::ForLayer(pool.Avatar(0).Layer())->Object().Position(), before);
}

}  // namespace
