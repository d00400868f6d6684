/*
 * Plays the whale merge game from the client's side, by touches and by animals laid on the board,
 * and compares what the screen shows with what the server keeps. Alone starts a game without
 * rivals and waits until its board is active; tests that need rivals, a spectator or the way
 * through the lobby use WhaleWorld directly. A Ref to a piece turns false once the piece is
 * destroyed, which is how the tests notice what popped or left the box. SecondsPlayed and Drop at
 * the end let the shared survival checks play this game too.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "games/party/suika/suika_slot.h"
#include "games/party/suika/tuning/test_panel.h"
#include "games/party/suika/whale/lucky_coins.h"
#include "games/party/suika/whale_world.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/net/net_scenario_ingame.h"
#include "server/items/belongings.h"
#include "server/suika/whale_coins.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/wanderer.h"

namespace {

using testing::HasSubstr;

// Hanging dereferences what it finds on the hook, so a caller has to know that a piece hangs
// there. Between a drop and the landing the hook is empty, and HasPiece tells the two apart.
struct Alone : WhaleWorld {
    Alone() : WhaleWorld({.player = {.name = "MoonlightWhisper"}}) { Begin(); }  // as long as names may be
    float DropperAt() { return bench.Find("Dropper").LocalPosition().x; }
    CollisionDetector& Hanging() { return *bench.Find("Dropper/Hook").GetInChildren<CollisionDetector>(); }
    bool HasPiece() { return bench.Find("Dropper/Hook").ChildCount() > 0; }
    bool IsThere(const Ref<CollisionDetector>& piece) { return bool(piece); }
};

TEST(Whale, TheDropperFollowsStickButtonsAndMouse) {
    Alone world;
    Bench& bench = world.bench;
    // Both places are taken before anything is touched, and the same points then serve the finger
    // and the mouse.
    glm::vec2 knob = bench.PlaceOf("Screen/Controls/Stick/Knob"), right = bench.PlaceOf("Controls/Right");
    constexpr int MOUSE = -1;
    for (int finger : {0, MOUSE}) {
        // Half a second to the left and half a second to the right make about 100 units each way,
        // so the second round starts near where the first one did. The tolerance of 15 leaves room
        // for the frames in which the movement starts and ends.
        float before = world.DropperAt();
        bench.Press(knob, finger);
        bench.Move(knob + glm::vec2(-200, 0), finger);
        bench.StepSeconds(0.5);
        EXPECT_NEAR(world.DropperAt(), before - 100, 15) << finger;  // 200 units a second
        bench.Release(knob + glm::vec2(-200, 0), finger);
        bench.Step(2);
        float left = world.DropperAt();
        bench.Press(right, finger);
        bench.StepSeconds(0.5);
        EXPECT_NEAR(world.DropperAt(), left + 100, 15) << finger;
        bench.Release(right, finger);
        bench.Step(2);
        float still = world.DropperAt();
        bench.StepSeconds(0.3);
        EXPECT_EQ(world.DropperAt(), still);
    }
    bench.Press(right);
    // Three seconds would carry it 600 units, far more than the box is wide, so the exact 210
    // shows that it stops at the edge. The other edge is -110, which puts the middle at 50, the
    // same offset that Put adds to its places.
    bench.StepSeconds(3);
    EXPECT_EQ(world.DropperAt(), 210);
    // A second finger doesn't take the stick over.
    bench.Press(knob, 1);
    // Finger 2 comes down beside the knob and is lifted again while finger 1 still holds it. If
    // either event reached the stick, it would lose the pull to the left and the dropper wouldn't
    // arrive at -110.
    bench.Press(knob + glm::vec2(10, 0), 2);
    bench.Move(knob + glm::vec2(-90, 0), 1);
    bench.Release(knob + glm::vec2(10, 0), 2);
    bench.Release(right);
    bench.StepSeconds(5);
    EXPECT_EQ(world.DropperAt(), -110);
    bench.Release(knob, 1);
}

TEST(Whale, PiecesFallByTouchAndByTheClock) {
    Alone world;
    Bench& bench = world.bench;
    Ref<CollisionDetector> first = world.Hanging();
    bench.Touch("Drop");
    EXPECT_FALSE(world.HasPiece());
    EXPECT_TRUE(bench.StepUntil([&] { return world.HasPiece(); }, 3));  // it has landed
    Ref<CollisionDetector> second = world.Hanging();
    // A hanging piece falls by itself after about three seconds. The 2.8 seconds here and the 0.3
    // after the pause lie on either side of that, so the piece would be gone too early if the
    // minute away counted.
    bench.StepSeconds(2.8);
    EXPECT_TRUE(second->Object().IsChildOf(bench.Find("Dropper")));
    SongWorld::Pause(60);  // the board goes on where it stood
    bench.Step();
    EXPECT_TRUE(second->Object().IsChildOf(bench.Find("Dropper")));
    bench.StepSeconds(0.3);
    EXPECT_FALSE(second->Object().IsChildOf(bench.Find("Dropper")));
    // The guide ends on what lies below.
    EXPECT_TRUE(bench.StepUntil([&] { return world.HasPiece(); }, 3));
    // Put adds 50 to x, so -105 becomes -55, exactly below where the dropper is placed next. The
    // guide's spot must then stay above the floor by more than the piece's edge could explain. The
    // wait of 1.5 seconds is short enough for the hanging piece not to fall by the clock.
    world.Put(11, {-105, 110});
    bench.Find("Dropper").SetLocalPosition({-55, 312, 0});
    bench.StepSeconds(1.5);
    float floor = world.Board().Object().ToWorld({0, -266, 0}).y;
    EXPECT_GT(bench.Find("Guide/Spot").Position().y, floor + 0.2f);
    // What leaves the box takes nobody's turn.
    Ref<CollisionDetector> third = world.Hanging();
    bench.Touch("Drop");
    // The piece is moved far outside while it falls, so it can't land. The next one must come all
    // the same, or the player would wait for a landing that doesn't happen.
    third->Object().SetLocalPosition({900, 0, 0});
    bench.Step(3);
    EXPECT_FALSE(third);
    EXPECT_TRUE(world.HasPiece());
}

// Somebody plays in earnest: each piece goes to one of its kind, or to the lowest place. Whatever merges, pops or rolls
// away meanwhile, there is always a next one.
TEST(Whale, OneDropAfterTheOther) {
    Alone world;
    SceneObject& dropper = world.bench.Find("Dropper");
    for (int drop = 0; drop < 150 && !world.Board().isSink(); ++drop) {
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.HasPiece() || world.Board().isSink(); }, 5)) << drop;
        // The wait also ends when the board sinks, and then there may be no piece for Hanging to
        // return.
        if (world.Board().isSink()) break;
        int type = world.Hanging().Type();
        float x = 50, best = -1000;
        for (const Ref<CollisionDetector>& piece : world.Board().Object().GetAllInChildren<CollisionDetector>()) {
            glm::vec3 at = piece->Object().LocalPosition();
            // A piece of the same kind beats any other: at a height of -200 it is worth 800, while
            // another kind there is worth 200. Among its own kind the highest wins, among the
            // others the lowest. On an empty board x stays at 50, the middle.
            float worth = piece->Type() == type ? 1000 + at.y : -at.y;
            // The hanging piece is a descendant of the board too. Without this test it would be
            // found as one of its own kind and chosen as the target.
            if (piece->Object().IsChildOf(dropper) || worth < best) continue;
            best = worth;
            x = at.x;
        }
        dropper.SetLocalPosition({std::clamp(x, -110.0f, 210.0f), dropper.LocalPosition().y, 0});
        world.Board().OnSpawnAnimal();
        world.bench.Step(6);
    }
    EXPECT_GE(world.Board().Board().Largest(), 6);
    world.bench.Look("games/suika/pile");
}

TEST(Whale, ATurnOfThePhoneMovesNothingInTheBox) {
    Alone world;
    // Three rows of four, 90 units apart from -135 to 135, and each column holds one type from 2
    // to 5. They settle for three seconds before the 9 that is watched comes down on them.
    for (int i = 0; i < 12; ++i) world.Put(2 + i % 4, {float(i % 4) * 90 - 135, 60.0f + 110 * float(i / 4)});
    world.bench.StepSeconds(3);
    Ref<CollisionDetector> big = world.Put(9, {0, 350});
    world.bench.StepSeconds(3);
    auto place = [&] { return big->Object().LocalPosition(); };
    float size = big->Object().WorldScale().x;
    glm::vec3 before = place();
    // Upright comes first and then the way back, and both are compared with the place before any
    // turn, so a drift that adds up over two turns is noticed as well. The scale has to match
    // closely, while the place may shift a little as the pile goes on settling.
    for (bool isLandscape : {false, true}) {
        isLandscape ? CustomFunction::SetLandscape() : CustomFunction::SetPortrait();  // as the chat does
        world.bench.StepSeconds(1.5);
        EXPECT_EQ(ScreenSize().x > ScreenSize().y, isLandscape);
        EXPECT_NEAR(big->Object().WorldScale().x, size, size * 0.001f);
        world.bench.SavePicture(isLandscape ? "turned_back" : "upright");
        EXPECT_NEAR(place().x, before.x, 8);
        EXPECT_NEAR(place().y, before.y, 12);
    }
}

TEST(Whale, NailsAndLuckyCoins) {
    Alone world;
    Bench& bench = world.bench;
    // The target differs from game to game, so the test picks a second type that a nail pops but
    // that isn't wanted: 5, or 6 when the target is 5 itself.
    int target = Scene::FindFirst<LuckyCoins>()->Target(), other = target == 5 ? 6 : 5;
    // Lays an animal down with a nail above it and returns whether the animal survived. Nail and
    // animal must share their fate: both are gone after a hit, and both remain when the animal is
    // too small. Whatever remains is removed, so that the next strike finds the place empty.
    auto strike = [&](int type) {
        Ref<CollisionDetector> animal = world.Put(type, {-120, 150}), nail = world.Put(0, {-120, 330});
        bench.StepSeconds(2);
        bool isThere = bool(animal);
        EXPECT_EQ(bool(nail), isThere);
        if (nail) Scene::Destroy(nail->Object());
        if (animal) Scene::Destroy(animal->Object());
        bench.Step(2);
        return isThere;
    };
    EXPECT_TRUE(strike(3));
    EXPECT_FALSE(strike(other));
    EXPECT_EQ(bench.Get<Label>("LuckyCoins/Panel/State").Text(), "0 / 3");
    EXPECT_FALSE(strike(target));
    EXPECT_EQ(bench.Get<Label>("LuckyCoins/Panel/State").Text(), "1 / 3");
    EXPECT_EQ(bench.Get<Sprite>("LuckyCoins/Panel/Picture").SpriteName(), fmt::format("whale_animal_{:02}", target));
    bench.Look("games/suika/lucky_coin");
    // One nail between two of them brings one coin.
    world.Put(target, {-110, 110});
    world.Put(target, {110, 110});
    bench.StepSeconds(1.5);
    Ref<CollisionDetector> nail = world.Put(0, {0, 300});
    bench.StepSeconds(2);
    // One coin is there from the strike before. A nail that is still there hit nothing and leaves
    // it at 1; a spent one makes it 2, and 3 would mean that it had counted for both animals.
    EXPECT_EQ(world.Whales().players.at(world.Me().Uid()).luckyCoins, nail ? 1u : 2u);
}

// Alone, and the whole way by touch: the pile grows over the top, and nobody has got further.
TEST(Whale, AloneUntilItSinks) {
    // The empty options replace the default of five computers, so the player is alone. Starting
    // later leaves choosing the mode and pressing start to the test.
    WhaleWorld world({}, SongWorld::Start::Later);
    Bench& bench = world.bench;
    world.Touch("Choices/Mode");
    EXPECT_TRUE(world.Shows("Mode 73"));
    bench.Look("games/suika/modes");
    world.Touch("Apply");
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    world.Begin();
    // The stake of 500 has left the 10,000 that WhaleWorld hands out. With no rival the pot is
    // that same 500, so the player ends with 10,000 again.
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 9500u);
    world.Overfill();
    ASSERT_TRUE(bench.StepUntil([&] { return world.Board().isSink(); }));
    bench.StepSeconds(1.5);
    bench.Look("games/suika/sunk");
    EXPECT_GT(bench.Get<Sprite>("Sunk/Text").Alpha(), 0.9f);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look("games/suika/result_alone");
    world.CloseResult();
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), 10'000u);
    WhaleWorld::ExpectNothingLeft({"Ingame_Whale", "DanceTable", "Portrait_Camera"});
    world.Touch("ExitButton");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsInLobby());
}

TEST(Whale, AgainstFiveTwice) {
    WhaleWorld world;
    Bench& bench = world.bench;
    Heard told(EventHub::OnSystemMessage);
    bench.StepSeconds(2.5);
    bench.Look("games/suika/intro");
    world.Begin();
    Local::MergeGame& game = world.Whales();
    for (int step = 2; step <= 8; ++step) game.Rise(world.Computer(0), step);
    game.Sink(world.Computer(1));
    world.Room().Say(world.Computer(2), "Mine is [b]huge[/b]!");
    world.Room().Emote(world.Computer(3), 226);
    world.Room().Emote(world.Computer(4), 225);
    bench.Touch("Emotes/Smile");
    for (int i = 0; i < 3; ++i) {
        bench.Touch("Drop");
        bench.StepSeconds(0.05);
    }
    bench.StepSeconds(0.3);
    bench.Look("games/suika/rivals", {"Emotes"});
    world.MakeTheLast();
    // Two animals of type 10 merge into 11, the last step, which wins at once. Six stakes of 500
    // make a pot of 3,000, and so 9,500 becomes 12,500.
    ASSERT_TRUE(bench.StepUntil([&] { return game.players.at(world.Me().Uid()).progress == 11; }));
    bench.StepSeconds(2.5);
    bench.Look("games/suika/won", {"Emotes"});
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look("games/suika/result_won");
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 12'500u);
    world.CloseResult();
    bench.Look("games/suika/coins");
    using Told = std::vector<std::tuple<std::string>>;
    EXPECT_EQ(told.All(), Told{{"You got 5 whale coins (5 of 10 today)."}});

    while (world.Room().Count(Local::Role::Player) < 6) world.AddComputer();
    bench.StepSeconds(1);
    world.Launch();
    world.WaitForSong();
    world.Begin();
    // This time a rival reaches 11. The player loses the second stake, from 12,500 to 12,000, and
    // gets no more coins: the count for today stays at 5, and the message isn't repeated after the
    // restart.
    for (int step = 2; step <= 11; ++step) world.Whales().Rise(world.Computer(2), step);
    bench.StepSeconds(2);
    bench.Look("games/suika/rival_wins", {"Emotes"});
    world.WaitForResult();
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 12'000u);
    world.CloseResult();
    WhaleWorld::ExpectNothingLeft({"Ingame_Whale"});

    world.RestartClient();
    ASSERT_TRUE(world.IsInLobby());
    EXPECT_EQ(told.Count(), 1);
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), 12'000u);
    EXPECT_EQ(Local::WhaleCoins::CollectedToday(world.servers, world.Account()), 5u);
}

// Once no person is afloat, nobody has to watch the rivals for long. The best of them takes the pot.
TEST(Whale, RivalsDontPlayOnAlone) {
    WhaleWorld world({.computers = 2});
    world.Begin();
    const Local::Member& best = world.Computer(1);
    // Read once the game has begun, so the whole pot of three stakes, 1,500, comes on top of it.
    uint32_t before = world.servers.Of<Local::Belongings>(best.account).gold;
    for (int step = 2; step <= 8; ++step) world.Whales().Rise(best, step);
    world.Overfill();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Board().isSink(); }));
    EXPECT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 20));
    EXPECT_EQ(world.servers.Of<Local::Belongings>(best.account).gold, before + 1500);
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 9500u);
}

// Who watches has a board as well. It starts again when it sinks, and the server hears nothing of it. The players have
// got on while the spectator's phone was loading.
TEST(Whale, AnObserversBoardStartsAgain) {
    WhaleWorld world({.computers = 3, .isMaster = false, .role = Local::Role::Spectator}, SongWorld::Start::Later);
    world.Launch();
    constexpr uint8_t MERGE_GAME = 73, UPDATE = 1, SUNK = 3, SLOT = 1, STEP = 7;
    // Both messages go out between the launch and the end of loading, when the slots may not be on
    // the screen yet. What they say must be kept and shown once the slots are there. The body is
    // the game's number in two bytes, then the kind and the slot in one byte each; an update adds
    // the step.
    world.Room().TellAll(346, BodyWriter().U16(MERGE_GAME).U8(UPDATE).U8(SLOT).U8(STEP));
    world.Room().TellAll(346, BodyWriter().U16(MERGE_GAME).U8(SUNK).U8(SLOT));
    world.WaitForSong();
    EXPECT_EQ(world.bench.Get<Suika_Slot>("Slots/Slot1").Score, STEP);
    EXPECT_EQ(world.bench.Get<Sprite>("Slots/Slot1/Taken/Sunk").Alpha(), 1);
    world.Begin();
    world.Overfill();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Board().isSink(); }));
    world.bench.StepSeconds(2);
    EXPECT_TRUE(world.Board().isActive);
    EXPECT_TRUE(world.Board().Board().Types().empty());
    world.bench.Look("games/suika/observer");
    EXPECT_FALSE(world.bench.Shows("Smile") || world.bench.Shows("LuckyCoins/Panel"));
    // Message 345 is what a player's client would send about its own board.
    EXPECT_TRUE(world.servers.Game.Received(345).empty());
}

TEST(Whale, DevelopersTuneThePieces) {
    Alone world;
    Bench& bench = world.bench;
    bench.StepSeconds(1);
    for (int i = 0; i < 2; ++i) bench.Touch("Tuning/Open");
    bench.Step(2);
    bench.Look("games/suika/tuning");
    bench.Touch("Tuning/Controls/MassUp");
    EXPECT_EQ(bench.Get<Label>("Tuning/Controls/Mass").Text(), "mess:10.9");
    bench.Touch("Tuning/Controls/FrictionDown");
    EXPECT_EQ(bench.Get<Label>("Tuning/Controls/Friction").Text(), "fric:0.39");
    world.Board().isActive = false;  // else the player's own pieces fall onto the pile, and it sinks
    size_t pieces = 0;
    for (size_t drops : {11, 6, 8, 7}) {  // from the second layout on
        bench.Touch("Tuning/Controls/AllCreate");
        bench.StepSeconds(1.5);
        // The expected number grows inside the comparison, to 11, 17, 25 and 32, because the
        // pieces of earlier layouts stay when the next one is dropped. The layout is switched
        // after the check, so each pass counts the one it has just dropped.
        EXPECT_EQ(Scene::Find("Tuning")->FindChild("Pieces")->ChildCount(), pieces += drops);
        if (drops == 11) bench.Look("games/suika/tuning_layout");
        bench.Touch("Tuning/Controls/Layout");
    }
    EXPECT_EQ(InGameManager_Suika::inst()->GetScore(), 10);  // it counts like the player's own
    EXPECT_EQ(world.Whales().players.at(world.Me().Uid()).progress, 10);
}

TEST(Whale, PlayersHaveNoTuningPanel) {
    // The switch is static and would outlast this test. It is turned off before the world is
    // built, and the inner block ends that world before the old value returns. The check is an
    // EXPECT, so a failure still gets as far as restoring it.
    bool wasAllowed = std::exchange(TestPanel::s_isAllowed, false);
    {
        Alone world;
        EXPECT_FALSE(Scene::FindFirst<TestPanel>(true));
    }
    TestPanel::s_isAllowed = wasAllowed;
}

TEST(Whale, WithoutPiecesThereIsNoGame) {
    Alone world;
    SuikaTable::GetInsance()->SetText("");
    // The table's text has to be replaced before this call, since the new beginning is the one
    // that should find no pieces.
    InGameManager_Suika::inst()->SetNetScenario(Scene::FindFirst<NetScenario_Ingame>());  // it begins again
    ASSERT_TRUE(world.Shows("Popup_Ok/Close", 10));
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.IsInLobby());
}

TEST(Whale, TheResultWaitsForNoCoinCount) {
    Alone world;
    // The handler takes request 305 and sends nothing back, so the count of coins doesn't arrive.
    // It has to be in place before the win.
    world.servers.Game.On(305, [](ServerSession&, BodyReader) {});
    world.MakeTheLast();
    world.WaitForResult();
    EXPECT_EQ(PlayerPrefsManager::GetWhaleResultMsg(), "");
}

TEST(Whale, TenCoinsADay) {
    LobbyWorld world;
    auto grant = [&](uint32_t count) { return Local::WhaleCoins::Grant(world.servers, world.Account(), count); };
    EXPECT_EQ(grant(5), 5u);
    EXPECT_EQ(grant(4), 4u);
    // Grant returns what was really credited: after 5 and 4 there is room for one more of the ten,
    // then for none, until a day has passed.
    EXPECT_EQ(grant(5), 1u);
    EXPECT_EQ(grant(5), 0u);
    Time::Advance(24 * 60 * 60);
    EXPECT_EQ(grant(5), 5u);
}

// ---- What every game survives

double SecondsPlayed(SongWorld&) {
    static double begin = 0;
    Ref<InGameManager_Suika> game = InGameManager_Suika::inst();
    // While there is no game, or it isn't ready, each call moves the beginning to now and returns
    // 0 through the comma. The count therefore starts at the last call before the game was ready,
    // and this has to be called at least once before then.
    if (!game || !game->isReadyComplete) return begin = Time::RealSinceStart(), 0;
    return Time::RealSinceStart() - begin;
}

// One drop after the other. After a minute the player has what it takes.
bool Drop(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    constexpr double LONG_ENOUGH = 60;
    for (double time = 0; time < limit; time += 0.5) {
        if (condition()) return true;
        // The order matters: Board dereferences the spawner it finds, so its existence is tested
        // first. Observers are left out because their board isn't part of the game.
        bool isPlaying =
            !PlayerInfo::Inst()->IsObserver() && Scene::FindFirst<AnimalSpawner>() && WhaleWorld::Board().isActive;
        if (isPlaying) WhaleWorld::Board().OnSpawnAnimal();
        if (isPlaying && SecondsPlayed(world) > LONG_ENOUGH) static_cast<WhaleWorld&>(world).MakeTheLast();
        world.bench.StepSeconds(0.5);
    }
    return condition();
}

// Progress is measured in seconds here. Drop lays the last pair only after 60, so that doesn't end
// a game by 10 or 40.
SURVIVES(Whale, WhaleWorld, .mode = GAMEMODE::QUIZ_SUIKA_GOLD, .play = Drop, .progress = SecondsPlayed, .middle = 10,
         .end = 40, .pauses = {2, 6, 12}, .leadIn = 3, .isDanceTime = nullptr,
         .ownObjects = {"Ingame_Whale", "SUIKA_UI"})

WANDER(MergeGame, WhaleWorld)

}  // namespace
