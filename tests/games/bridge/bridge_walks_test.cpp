/*
 * Plays the bridge game by counting the vehicles that cross the screen and comparing the count
 * with the answer the server holds. In each round the test reads from the panel what to count,
 * lets a Watcher look at the scene on every step until the question is asked, and then answers by
 * keypad. The first test goes through seven rounds with right, wrong and empty answers and adds up
 * the gold. The second sleeps through some rounds and must then see the same traffic as the server
 * ordered. The rest are shared hardships and a round without vehicles.
 */
#include <gmock/gmock.h>

#include "bridge_world.h"
#include "core/rules/game_mode.h"
#include "games/bridge/hud/rudeva_bridge_character_view.h"
#include "games/bridge/ingame_manager_rudeva_bridge.h"
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "games/bridge/traffic/vehicles.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/widget.h"
#include "server/items/belongings.h"
#include "support/hardships.h"
#include "support/one_clock.h"
#include "support/own_room.h"
#include "support/wanderer.h"

using testing::HasSubstr;

namespace {

// Counts what it sees cross, as a player would.
struct Watcher {
    // Remembers for each object whether it was in sight at the last look, so a vehicle is counted
    // when it appears and not on each step.
    std::map<const SceneObject*, bool> isThere;
    std::map<std::string, int> seen;  // by their pictures

    void Look() {
        for (Ref<RudevaBridge_TransportController> body : Scene::FindAll<RudevaBridge_TransportController>()) {
            // An object at -100 or further left counts as away.
            bool isHere = body->Object().Position().x > -100;
            // The exchange gives the former state, so the count goes up just on the change from
            // away to here. Away, here, here, away, here makes two.
            if (isHere && !std::exchange(isThere[&body->Object()], isHere))
                ++seen[body->Object().Get<Sprite>()->SpriteName()];
            isThere[&body->Object()] = isHere;
        }
    }
    // Adds up the pictures whose names contain the part. A colour such as "_orange" therefore
    // takes in vehicles of different kinds.
    int Count(const std::string& part) const {
        int count = 0;
        for (const auto& [picture, number] : seen) count += picture.find(part) == picture.npos ? 0 : number;
        return count;
    }
};

// What the panel asks for, as a part of the pictures' names.
std::string Asked(Bench& bench) {
    // A round asks for a kind of vehicle or for a colour. If no picture of a kind is shown, it
    // must be the colour.
    for (const char* kind : {"Car", "Subway", "Boat", "Helicopter"})
        if (std::string path = fmt::format("Question/Object/{}", kind); bench.Shows(path))
            return bench.Get<Sprite>(path).SpriteName();
    // The colour is what follows the last underscore. The panel's picture spells it "orenge" where
    // the vehicles' pictures have "orange", so it is translated, or nothing would be counted.
    std::string color = bench.Get<Sprite>("Question/Color/Picture").SpriteName();
    color = color.substr(color.rfind('_') + 1);
    return "_" + (color == "orenge" ? "orange" : color);
}

}  // namespace

// Six rounds and a bonus, with a glance at everything.
TEST(BridgeWalks, CountsWhatCrosses) {
    BridgeWorld world(3, 7);
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Fame/Record"); }, 30));
    EXPECT_THAT(world.bench.Get<Label>("Fame/Record").Text(), HasSubstr("7"));
    EXPECT_TRUE(world.bench.Shows("Mira") && world.bench.Shows("Theo"));
    world.bench.Look("games/bridge/fame");
    world.WaitForSong();
    EXPECT_FALSE(world.bench.Shows("Fame"));
    world.bench.StepSeconds(2.5);
    world.bench.Look("games/bridge/intro");

    uint32_t won = 0;
    std::set<int> questions;
    for (int round = 1; round <= 7; ++round) {
        SCOPED_TRACE(round);
        ASSERT_TRUE(world.bench.StepUntil([=] { return BridgeWorld::RoundShown() == round; }, 20));
        world.bench.StepSeconds(1);
        // A copy, because the server's round moves on while the test still needs the answer and
        // the gold of this one.
        const Local::BridgeGame::Round order = world.Bridge().round;
        questions.insert(order.question);
        std::string asked = Asked(world.bench);
        if (round == 1) world.bench.Look("games/bridge/question");
        if (round == 2) world.bench.Look("games/bridge/color");
        if (round == 7) world.bench.Look("games/bridge/bonus");
        Watcher watcher;
        bool hasLooked = false;
        // Looks on every step, since a vehicle that came and went between two looks would be
        // missed. The question is asked when the traffic is over, so the count is complete then.
        ASSERT_TRUE(world.bench.StepUntil(
            [&] {
                watcher.Look();
                if (!hasLooked && watcher.seen.size() > 8 && round == 3) {
                    world.bench.Look("games/bridge/traffic");
                    hasLooked = true;
                }
                return BridgeWorld::IsAsked(world.bench);
            },
            60));
        EXPECT_EQ(watcher.Count(asked), order.answer) << asked;
        EXPECT_LE(watcher.Count("bridge_"), order.vehicles);

        bool isRight = round != 2;
        if (round == 1) {
            world.bench.Touch("Question/Box");
            world.bench.StepSeconds(0.5);
            world.bench.Look("games/bridge/keypad");
            world.Room().Say(world.Computer(0), "I lost count...");
            world.bench.StepSeconds(0.5);
            // Accepting without a digit sends an empty answer, and that is final: the touch on the
            // box afterwards changes nothing on the server.
            world.bench.Touch("Answers/Subjective/Accept");  // without a digit
            isRight = false;
            world.bench.StepSeconds(0.5);
            world.bench.Touch("Question/Box");  // too late
            EXPECT_EQ(world.Bridge().answers.at(world.Account().uid), "");
            world.bench.Look("games/bridge/answered");
        } else {
            // In round 2 one is added to make the answer wrong, so 5 would be sent as 6. From
            // round 3 on it is right.
            BridgeWorld::Answer(world, std::to_string(order.answer + !isRight));
            if (round == 3) world.bench.Look("games/bridge/typed");
        }
        // Rounds 1 and 2 bring nothing, so the sum is that of rounds 3 to 7. The label is compared
        // with it after each round, and the player's gold at the end.
        won += isRight ? order.gold : 0;
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Question/Title"); }, 30));
        EXPECT_EQ(world.bench.Get<Label>("Question/Answer").Text(), std::to_string(order.answer));
        EXPECT_THAT(world.bench.Get<Label>("Player0/Gold").Text(), HasSubstr(std::to_string(won)));
        if (round == 2 || round == 7) world.bench.Look(fmt::format("games/bridge/result{}", round));
    }
    // Both kinds of question must have come up, or one way through Asked would have gone untested.
    EXPECT_EQ(questions.size(), 2u);
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look("games/bridge/end");
    EXPECT_EQ(world.Own<Local::Belongings>().gold, won);
    world.CloseResult();
    world.ExpectNothingLeft({"RudevaBridge_Manager", "CharManager_RudevaBridge", "QuizBridge", "Portrait_Camera"});
}

// From the lobby and back, by touch. The player is away for two rounds.
TEST(BridgeWalks, FromTheOwnRoomToTheLobby) {
    OwnRoom world(GAMEMODE::QUIZ_RUDEVABRIDGE);
    world.StartSong();
    // Read from the server, because the round on the screen stands still while the client is
    // paused.
    auto round = [&] { return int(dynamic_cast<Local::BridgeGame&>(*world.Room().game).round.number); };
    BridgeWorld::AnswerAll(
        world, [] { return BridgeWorld::RoundShown() == 2; }, 60);
    world.bench.StepSeconds(3);
    // The engine sleeps while the clock is moved on by hand, one second at a time, so the server
    // plays on without this client. It falls asleep in round 2 and wakes when the server is in
    // round 4.
    Engine::SetPaused(true);
    for (int second = 0; second < 200 && round() < 4; ++second) {
        Time::Advance(1);
        OneClock::Settle();
    }
    Engine::SetPaused(false);
    ASSERT_EQ(round(), 4);
    world.bench.StepSeconds(2);
    // Round 4 is already under way, so the player can't have seen all its traffic and has to wait.
    // From round 5 they play again.
    EXPECT_TRUE(world.bench.Shows("Wait for the next question"));
    world.bench.Look("games/bridge/waiting");
    ASSERT_TRUE(world.bench.StepUntil([] { return BridgeWorld::RoundShown() == 5; }, 80));
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("Wait for the next question"));

    // It sees the same traffic as the others again.
    std::string asked = Asked(world.bench);
    // A fresh watcher, so that nothing seen before the pause is counted.
    Watcher watcher;
    auto hasPassed = [&] {
        watcher.Look();
        return BridgeWorld::IsAsked(world.bench);
    };
    ASSERT_TRUE(world.bench.StepUntil(hasPassed, 60));
    EXPECT_EQ(watcher.Count(asked), dynamic_cast<Local::BridgeGame&>(*world.Room().game).round.answer);
    BridgeWorld::AnswerAll(world, SongWorld::ShowsResult, 600);
    world.WaitForResult();
    world.CloseResult();
    world.Touch("ExitButton");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsInLobby());
}

// Progress is the round on the screen, so .middle and .pauses are numbers of rounds.
SURVIVES(
    Bridge, BridgeWorld, .mode = GAMEMODE::QUIZ_RUDEVABRIDGE, .computers = 2,
    .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "OnlyWatching", "StrangeMessages",
             "MissingMessages"},
    .play = BridgeWorld::AnswerAll, .progress = [](SongWorld&) { return double(BridgeWorld::RoundShown()); },
    .middle = 1, .pauses = {1}, .isDanceTime = nullptr,
    .isCeremony =
        [](SongWorld&) {
            // The manager may be gone when this is asked, and then there is no ceremony.
            Ref<InGameManager_RudevaBridge> game = InGameManager_RudevaBridge::instance();
            return game && game->IsLastRoundOver();
        },
    .ownObjects = {"RudevaBridge_Manager", "CharManager_RudevaBridge", "QuizBridge", "Portrait_Camera"},
    .endsWithin = 200, .questions = 1)

// The server may say anything: a round without vehicles asks at once. Who plays alone is never out of step.
TEST(BridgeWalks, AloneWithAnEmptyRound) {
    BridgeWorld world(0);
    world.WaitForSong();
    Local::Room& room = world.Room();
    world.bench.StepSeconds(1);
    // Without its game the server sends no rounds of its own, and the message written below is
    // what the client goes by. Its fields must keep the order and the widths the client reads.
    room.game = nullptr;
    BodyWriter start = BodyWriter().U16(uint16_t(GAMEMODE::QUIZ_RUDEVABRIDGE)).U8(2);
    room.TellAll(346, start.U8(1).U8(1).U8(2).U16(0).U16(0).U32(10).U8(20).F32(0));
    world.bench.StepSeconds(2);
    SongWorld::Pause(5);
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("Wait for the next question"));
    EXPECT_TRUE(world.bench.StepUntil([&] { return BridgeWorld::IsAsked(world.bench); }, 7));
}

WANDER(Bridge, BridgeWorld, world.WaitForSong())
