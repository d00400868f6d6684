/*
 * Plays whole games of the four modes in which dancers fall, two of the frozen world and two with
 * zombies, against the local servers. The walks run once for each mode and choose their pictures,
 * sprites and expectations by it. FallenWorld spares all dancers at the start, so a test decides
 * who falls and when, and a chosen dancer falls only with their next score. The hardships and the
 * wandering runs at the end use the same world.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "fallen_world.h"
#include "lobby/rooms/room_list_fixture.h"
#include "modes/fallen/fallen_stage.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/result/result_keeper.h"
#include "play/result/result_slot.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/rooms/rooms.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. ", "Gentleman\" at", "Lady\" at"};

class FallenWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsFrozenWorld() { return GetParam() == FROZEN_WORLD_CLASSIC || GetParam() == FROZEN_WORLD_BUBBLE; }
    static bool IsClassic() { return !CustomFunction::IsBubbleMode(GetParam()); }
    // Look takes this name as it is, and SavePicture gets it behind "screens/". For ZOMBIE_BUBBLE
    // and "won" it is "modes/zombie/bubble_won".
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/{}/{}_{}", IsFrozenWorld() ? "frozen_world" : "zombie",
                           IsClassic() ? "classic" : "bubble", name);
    }
    // The tests compare only the end of this name, "success" or "fail".
    static std::string Outcome(Bench& bench) {
        return bench.Get<Sprite>(IsFrozenWorld() ? "FROZEN_WORLD_UI/Over/Result" : "ZOMBIE_INGAME_UI/Over/Result")
            .SpriteName();
    }
    // The loop is used without a check, so this may be asked only while a PlayLoop is in the
    // scene.
    static bool IsOver() { return Scene::FindFirst<PlayLoop>()->HasEnded(); }
};
INSTANTIATE_TEST_SUITE_P(, FallenWalk,
                         testing::Values(FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE, ZOMBIE_CLASSIC, ZOMBIE_BUBBLE),
                         [](const auto& mode) { return std::string(EnumName(mode.param)); });

// Only the player's dancer is marked to fall. The four computers stay spared, and the player must
// still share their success.
TEST_P(FallenWalk, WhoFallsPlaysOnAndWinsWithTheOthers) {
    FallenWorld world({.computers = 4, .mode = GetParam(), .choose = [](auto& room) { room.song = 4; }});
    Bench& bench = world.bench;
    bench.StepSeconds(1);
    bench.Look(Picture("intro"), ON_STAGE);
    bench.StepSeconds(1.5);
    bench.SavePicture("screens/" + Picture("intro2"));
    world.DanceTo(12);
    bench.Look(Picture("dance"), ON_STAGE);

    // This only marks the dancer. The fall comes with the next score, so the test has to go on
    // dancing until IsDied is set.
    world.LetOwnFall();
    ASSERT_TRUE(Dancer(bench).DanceUntil([] { return PlayerInfo::Inst()->IsDied; }));
    bench.StepSeconds(0.4);
    bench.SavePicture("screens/" + Picture("hit"));
    // The capture is worked out once, when the lambda is made: if the song is at 15 seconds then,
    // the dance goes on until it has passed 19.
    ASSERT_TRUE(
        Dancer(bench).DanceUntil([end = SongWorld::PlayLength() + 4] { return SongWorld::PlayLength() > end; }));
    bench.Look(Picture("fallen"), ON_STAGE);
    // Dropping the earlier messages makes the check after second 40 prove that a fallen dancer
    // still reports scores.
    world.servers.Game.Forget();
    world.DanceTo(40);
    EXPECT_FALSE(world.servers.Game.Received(345).empty());

    ASSERT_TRUE(Dancer(bench).DanceUntil(IsOver));
    bench.StepSeconds(2.5);
    bench.Look(Picture("won"), ON_STAGE);
    EXPECT_TRUE(Outcome(bench).ends_with("success"));
    EXPECT_FALSE(CharManager_Ingame::Find()->GetCharCtrl(0)->m_isZombie);
    // Zombies rank below the living, whatever they score.
    ASSERT_TRUE(bench.StepUntil([] { return ResultKeeper::Find()->m_isRecvResult; }, 20));
    const ResultRows rows = ResultKeeper::Find()->m_Result;
    // The player is the only one who fell, and so must be in the last row even with a score as
    // high as that of the first.
    if (!IsFrozenWorld()) EXPECT_TRUE(rows.back()->IsPlayer && rows.back()->Score >= rows.front()->Score);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
    SongWorld::ExpectNothingLeft({"UI Background"});
}

// Leavers alone must not end the game as long as one dancer stands. The fall of that last one
// must.
TEST_P(FallenWalk, TheGameEndsWhenNobodyIsLeft) {
    FallenWorld world({.computers = 2, .mode = GetParam()});
    Bench& bench = world.bench;
    world.DanceTo(10);
    // The index stays 0 in both turns, which relies on Computer(0) naming the first computer still
    // in the room.
    for (int computers = 2; computers > 0; --computers)
        world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    bench.StepSeconds(1);
    EXPECT_FALSE(IsOver());
    EXPECT_FALSE(bench.Shows("INGAME_SHORTCUT/Exit")) << "the last one plays on";
    world.LetFall([](const Local::Member&) { return true; });
    ASSERT_TRUE(Dancer(bench).DanceUntil(IsOver, 30));
    double end = Time::RealSinceStart();
    bench.StepSeconds(0.5);
    // The half second lets the message arrive, and the exact count would also catch one that is
    // sent twice.
    EXPECT_EQ(world.servers.Game.Received(323).size(), IsFrozenWorld() ? 1u : 0u);
    ASSERT_TRUE(bench.StepUntil([&] { return Outcome(bench).ends_with("fail"); }, 10));
    // The span runs from the first step on which the loop has ended to the one on which the sprite
    // tells the failure, so the half second above is part of it.
    EXPECT_NEAR(Time::RealSinceStart() - end, GetParam() == ZOMBIE_BUBBLE ? 2 : 3, 0.3);
    bench.StepSeconds(1);
    bench.Look(Picture("lost"), ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
}

// Only the frozen world modes are entered from an own room here. The zombie modes are reached by
// their tile, in ZombieDay.
class FrozenWorldRoom : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, FrozenWorldRoom, testing::Values(FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE),
                         [](const auto& mode) { return std::string(EnumName(mode.param)); });

TEST_P(FrozenWorldRoom, ByTouchFromThereAndBackToTheLobby) {
    OwnRoom world(GetParam());
    world.StartSong();
    world.DanceToTheLobby();
}

class ZombieDay : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, ZombieDay, testing::Values(ZOMBIE_CLASSIC, ZOMBIE_BUBBLE),
                         [](const auto& mode) { return std::string(EnumName(mode.param)); });

// The first game ends in the lobby, and the second begins there.
TEST_P(ZombieDay, ByItsTileFromTheLobbyAndBack) {
    FallenWorld world({.computers = 5, .mode = GetParam(), .player = {.prepare = OnWeekday(6)}});
    world.DanceToResult();
    world.CloseResult();
    // The lobby is set to the ranked mode of the same style, RANK_BUBBLE for ZOMBIE_BUBBLE, so
    // that it is the tile that leads to the zombies.
    PlayerInfo::Inst()->SelectGameMode(CustomFunction::IsBubbleMode(GetParam()) ? RANK_BUBBLE : RANK_CLASSIC);
    Local::RoomOptions options{.isSecret = true, .password = "VELDSPAN", .mode = uint32_t(GetParam())};
    Local::Room& room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, options, 5);
    world.Touch("Today");
    world.WaitForRoom();
    // Comparing addresses proves that the tile led into this very room, secret and with a
    // password, and not into another of the same mode.
    EXPECT_EQ(&world.Room(), &room);
    world.WaitForSong();
    world.DanceToResult();
    world.CloseResult();
}

// ---- What they survive

GameAtRisk Falling(GAMEMODE mode, std::vector<std::string> only = {}) {
    bool hasFever = !CustomFunction::IsBubbleMode(mode);
    bool isFrozenWorld = mode == FROZEN_WORLD_CLASSIC || mode == FROZEN_WORLD_BUBBLE;
    auto state = [=](uint8_t slot, uint8_t grade) {
        // One row takes 17 bytes in the Classic style and 16 in the Bubble style. With the wrong
        // length all that follows would be read one byte off.
        BodyWriter body = BodyWriter().U8(1).U8(slot).U32(9).U32(1).U8(grade);
        if (hasFever) body.U8(99);
        return body.U32(1).U8(2);
    };
    // The strange messages name slots 77 and 99, which no dancer has, and a number that fits into
    // uint32_t but not into int32_t.
    return {.mode = mode,
            .only = std::move(only),
            .play = FallenWorld::Play,
            .leadIn = 8,
            .isDanceTime = isFrozenWorld ? nullptr : GameAtRisk::Moment(GameAtRisk::IsInTheLight),  // its song is drawn
            .isCeremony = [](SongWorld&) { return Scene::FindFirst<PlayLoop>()->HasEnded(); },
            .ownObjects = {"UI Background", "M_S_Camera_Frozen", "M_S_Dummy_Zombie"},
            .strangeMessages = {state(77, 3), state(99, 99), BodyWriter().U8(2).U32(4'000'000'000).U8(99)}};
}
const std::vector<std::string> WHAT_THE_STYLE_CHANGES{"Leavers", "Pauses", "OnlyWatching"};
// The world has to be a FallenWorld, because Play casts the SongWorld it is given to one without a
// check.
SURVIVES(FrozenWorldClassic, FallenWorld, Falling(FROZEN_WORLD_CLASSIC))
SURVIVES(FrozenWorldBubble, FallenWorld, Falling(FROZEN_WORLD_BUBBLE, WHAT_THE_STYLE_CHANGES))
SURVIVES(ZombieClassic, FallenWorld, Falling(ZOMBIE_CLASSIC, WHAT_THE_STYLE_CHANGES))
SURVIVES(ZombieBubble, FallenWorld, Falling(ZOMBIE_BUBBLE))

}  // namespace

// With the mode as a template argument each alias is a type of its own that can be built without
// arguments.
template <GAMEMODE mode>
struct WanderedFalls : FallenWorld {
    WanderedFalls() : FallenWorld({.computers = 3, .mode = mode}) {}
};
using FrozenWorldInClassic = WanderedFalls<GAMEMODE::FROZEN_WORLD_CLASSIC>;
using ZombiesInBubble = WanderedFalls<GAMEMODE::ZOMBIE_BUBBLE>;
WANDER(FrozenWorldInClassic, FrozenWorldInClassic, )
WANDER(ZombiesInBubble, ZombiesInBubble, )
