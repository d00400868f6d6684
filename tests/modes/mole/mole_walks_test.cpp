/*
 * Plays the mole mode on its screen against local servers and compares what a player sees with
 * what the server has counted. Hit plays for most of the walks: at each step it looks for lit
 * holes, touches them and then asks whether the awaited moment has come. Shown reads the score
 * back from the digit sprites, so a display that lags behind the server is noticed. The same Hit
 * serves the SURVIVES cases as their way of playing.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/mole/mole_field.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

// The roots of the three fields. Hit tries each of them, so it needn't know which one the date has
// chosen.
const char* FIELDS[] = {"MOLE_UI", "MOLE_APRIL_UI", "MOLE_BOKNAL_UI"};

// Taps what a player would: each mole that shines, and no mask.
bool Hit(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    Bench& bench = world.bench;
    // Gives the path to touch, or an empty string if the hole is dark, masked or in a field that
    // isn't shown. A hole with both its light and its mask visible counts as masked.
    auto lit = [&](int hole) {
        for (const char* field : FIELDS) {
            std::string path = fmt::format("{}/Hole{}", field, hole);
            if (!bench.Shows(path)) continue;
            bool isMasked = bench.Get<Sprite>(path + "/Window/Mole/Mask").Alpha() > 0;
            if (bench.Get<Sprite>(path + "/Light").Alpha() > 0 && !isMasked) return path + "/Front/Touch";
        }
        return std::string();
    };
    return bench.StepUntil(
        [&] {
            // Several holes may be lit at once, and each gets its touch in the same step, before
            // the condition is read.
            for (int hole = 0; hole < 9; ++hole)
                if (std::string touch = lit(hole); !touch.empty()) bench.Touch(touch);
            return condition();
        },
        limit);
}

// Builds the number from the last character of each sprite name, the highest place first: names
// ending in 0, 1, 3 and 7 give 0, 1, 13 and at last 137. It needs names that end in a digit, and
// four digits reach no further than 9999.
uint32_t Shown(Bench& bench) {
    uint32_t score = 0;
    for (int digit = 0; digit < 4; ++digit)
        score = 10 * score +
                uint32_t(bench.Get<Sprite>(fmt::format("MOLE_UI/Score/Digit{}", digit)).SpriteName().back() - '0');
    return score;
}

TEST(MoleWalk, TheServersScoreInDigits) {
    SongWorld world({.computers = 3, .mode = MOLE_CLASSIC, .choose = [](auto& room) { room.song = 4; }});
    Bench& bench = world.bench;
    // The seconds are those of PlayLength, not time since the call, so the moments have to be
    // asked for in rising order.
    auto playTo = [&](double seconds) {
        return Hit(
            world, [&] { return SongWorld::PlayLength() >= seconds; }, 100);
    };
    auto isCounted = [&] { return bench.Get<Sprite>("MOLE_UI/CountDown/Ready").Alpha() > 0; };
    ASSERT_TRUE(bench.StepUntil(isCounted, 20));
    bench.Look("modes/mole/begin");
    ASSERT_TRUE(playTo(9));
    bench.Look("modes/mole/plain");
    ASSERT_TRUE(playTo(26));
    bench.Look("modes/mole/masks");
    ASSERT_TRUE(playTo(45));
    bench.Look("modes/mole/helmets");
    uint32_t score = world.Game().performances.at(world.Me().Uid()).score;
    // Without this lower bound the next comparison could hold with zero on both sides.
    EXPECT_GT(score, 20u);
    EXPECT_EQ(Shown(bench), score);
    // The field's own ending has to come first, while the result is still hidden.
    ASSERT_TRUE(Hit(
        world, [&] { return bench.Shows("MOLE_UI/Over"); }, 100));
    EXPECT_FALSE(SongWorld::ShowsResult());
    bench.Look("modes/mole/over");
    ASSERT_TRUE(Hit(world, SongWorld::ShowsResult, 100));
    bench.StepSeconds(2);
    bench.Look("modes/mole/result");
    EXPECT_EQ(bench.Get<Label>("Records/Top/Score").Text(), "") << "the song's scores are no hits";
    world.CloseResult();
    SongWorld::ExpectNothingLeft({"Mole_CharManager", "Mole_ClassicManager"});
}

// On the first of April, and on the day that the texts name.
TEST(MoleWalk, TwoDaysHaveAFieldOfTheirOwn) {
    for (auto [month, day, field, picture] : {std::tuple(4, 1, FIELDS[1], "april"), {7, 20, FIELDS[2], "chicken"}}) {
        auto goTo = [=](LobbyWorld& world) {
            DateTime now = DateTime::Now();
            // Noon of that day in the coming year lies ahead of any date of today, so the
            // difference is positive, and it is half a day away from either midnight.
            world.servers.Rules.clockAhead = (DateTime(now.Year() + 1, month, day, 12) - now).TotalSeconds();
        };
        SongWorld world({.computers = 1, .mode = MOLE_CLASSIC, .player = {.prepare = goTo}});
        ASSERT_TRUE(world.bench.Shows(field));
        Hit(
            world, [] { return SongWorld::PlayLength() >= 7.5; }, 30);
        world.bench.Look(fmt::format("modes/mole/{}", picture));
    }
}

TEST(MoleWalk, WhoIsLeftAloneMayGo) {
    SongWorld world({.computers = 2, .mode = MOLE_CLASSIC});
    // After the first round one computer player is still there and Exit must stay hidden; after
    // the second the player is alone and Exit shows.
    for (bool isAlone : {false, true}) {
        world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
        world.bench.StepSeconds(0.5);
        EXPECT_EQ(world.bench.Shows("INGAME_SHORTCUT/Exit"), isAlone);
    }
    world.Touch("INGAME_SHORTCUT/Exit");
    world.Touch("Yes");
    EXPECT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 15));
    world.CloseResult();
}

TEST(MoleWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(MOLE_CLASSIC);
    world.StartSong();
    ASSERT_TRUE(Hit(world, SongWorld::ShowsResult, 150));
    world.CloseResult();
    world.Touch("ExitButton");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsInLobby());
}

// 4'000'000'000 still fits in 32 unsigned bits but would be negative as a signed number.
SURVIVES(Moles, SongWorld, .mode = MOLE_CLASSIC, .play = Hit, .isDanceTime = nullptr,
         .strangeMessages = {BodyWriter().U8(1).U8(77).U32(4'000'000'000).U32(4'000'000'000)})

}  // namespace

// Puts the options into a constructor without arguments, so that WANDER can be given the bare
// type.
struct MoleGarden : SongWorld {
    MoleGarden() : SongWorld({.computers = 2, .mode = GAMEMODE::MOLE_CLASSIC}) {}
};
WANDER(MoleGarden, MoleGarden, )
