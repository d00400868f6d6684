/*
 * Plays both jelly cat modes against the local servers, from the first stage picture to the result
 * and back to the lobby. JellyCatWorld gives the tests the server's own game, so they can set hit
 * points there and watch the screen follow. One walk checks each judgement against the rules of
 * the war, another makes a tower fall, and a third starts from an own room. The rest describes to
 * the shared hardship checks how this mode ends, who wins when others leave and which odd messages
 * it must survive.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/hud/jelly_cat_manager.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/jelly_cat/jelly_cat_game.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

struct JellyCatWorld : TeamWorld {
    using TeamWorld::TeamWorld;
    // Casts to a reference, so asking while the server runs another kind of game throws instead of
    // giving null.
    Local::JellyCatGame& Game() { return dynamic_cast<Local::JellyCatGame&>(SongWorld::Game()); }
    std::string Shown(const char* label) { return bench.Get<Label>(label).Text(); }
};

class JellyCatTest : public testing::TestWithParam<GAMEMODE> {
protected:
    // Reads the parameter of the running test, so it can be used only inside a TEST_P.
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/jelly_cat/{}_{}", GetParam() == TEAM_JELLY_CAT_CLASSIC ? "classic" : "bubble", name);
    }
};
using JellyCatWalk = JellyCatTest;
auto StyleName = [](const auto& style) { return style.param == TEAM_JELLY_CAT_CLASSIC ? "Classic" : "Bubble"; };
// The macros go by the written name, so this must say JellyCatWalk as the TEST_Ps do, although it
// is an alias. StyleName puts Classic or Bubble into the test names instead of a number.
INSTANTIATE_TEST_SUITE_P(, JellyCatWalk, testing::Values(TEAM_JELLY_CAT_CLASSIC, TEAM_JELLY_CAT_BUBBLE), StyleName);

const std::vector<std::string> OWN_OBJECTS{"JELLY_CAT_MODE_UI"};

// Cats cancel each other, and each that is left does 1 damage. Balloons are told before the judgement that counts them,
// and do 50.
void ExpectFairWar(const Heard<void(const std::shared_ptr<JellyCatNetData>&)>& records) {
    // Stays null until the first judgement, which has nothing to be compared with and only sets
    // the start.
    std::shared_ptr<JellyCatStanding> before;
    std::array<int, 2> balloons{};
    int judgements = 0, volleys = 0;
    for (const auto& [record] : records.All()) {
        if (auto fire = std::dynamic_pointer_cast<JellyCatNetDataFire>(record)) {
            // Added up, as more than one volley may come between two judgements; the sum is
            // cleared after each.
            balloons[TeamIndex(fire->team)] += fire->count;
            ++volleys;
        }
        auto now = std::dynamic_pointer_cast<JellyCatNetDatajudge>(record);
        if (!now) continue;
        if (before) {
            std::array<int, 2> cats{};
            // Who succeeded is in this record, but how many cats they had is in the one before.
            // Even slots are team 0 and odd ones team 1.
            for (const JellyCatStanding::User& user : now->users)
                if (user.sussecs) cats[user.slot % 2] += int(before->Find(user.slot)->jellyCat);
            for (size_t team : {0, 1}) {
                // With 5 cats against 8, the first team loses 3, and one balloon of the other side
                // makes that 53. Nothing is cut off at zero, so this holds only while the towers
                // stand.
                int damage = std::max(cats[1 - team] - cats[team], 0) + 50 * balloons[1 - team];
                EXPECT_EQ(now->towers[team].hp, before->towers[team].hp - damage) << judgements << ", team " << team;
            }
        }
        before = now;
        balloons = {};
        ++judgements;
    }
    // Without these two, a song with no judgements or no balloons would pass unnoticed.
    EXPECT_GT(judgements, 5);
    EXPECT_GT(volleys, 0);
}

TEST_P(JellyCatWalk, TheTowersStandUntilTheSongIsOver) {
    JellyCatWorld world(GetParam());
    Bench& bench = world.bench;
    Heard records(EventHub::OnRecvJellyCat);
    bench.StepSeconds(0.5);
    bench.Look(Picture("start"), ON_STAGE);
    EXPECT_EQ(world.Shown("Field/Red/Hp"), "500");
    EXPECT_EQ(world.Shown("Field/Blue/Hp"), "500");
    // Waits for the first balloon, as the moment depends on how the dancing goes.
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return bench.Shows("Field/Balloon"); }));
    bench.StepSeconds(0.25);
    bench.SavePicture("screens/" + Picture("balloons"));
    bench.Look(Picture("after_fire"), ON_STAGE);
    for (int second : {26, 34, 42, 50}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    bench.Look(Picture("song"), ON_STAGE);
    EXPECT_EQ(bench.Get<Sprite>("TeamRed/Row0/Marks/Crazy/Word").Alpha(), 0);  // the gauge counts them
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return bench.Shows("JELLY_CAT_MODE_UI/Quit"); }));
    bench.StepSeconds(0.5);
    bench.Look(Picture("banner"), ON_STAGE);
    ExpectFairWar(records);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // Row 0 of the result is read before it closes, to be compared with the player's experience at
    // the end. That is a total, so the player must begin with none.
    int exp = std::stoi(bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    EXPECT_GT(exp, 0);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, uint32_t(exp));
}

TEST_P(JellyCatWalk, ATowerFallsAndTheMusicPlaysOn) {
    JellyCatWorld world({.computers = 1, .mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    world.WaitForSong();
    Heard notices(EventHub::OnRecvJellyCatParam);
    Heard ends(EventHub::OnRecvIngameQuit);
    // One step of the blue tower after the other.
    for (int hp : {252, 152, 2}) {
        world.Game().towers = {{{500, 0}, {hp, 0}}};
        int before = world.Game().towers[1].hp;
        // Watches the server's tower, not the label, which follows only when the cats arrive.
        ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return world.Game().towers[1].hp < before; }, 60));
        // After the last blow just a moment passes, so that the music is checked before the end
        // banner.
        world.bench.StepSeconds(hp == 2 ? 0.2 : 1.5);
        world.bench.SavePicture("screens/" + Picture(fmt::format("below_{}", hp)));
    }
    EXPECT_TRUE(SoundManager::Inst()->isPlaying());
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("JELLY_CAT_MODE_UI/Quit"); }, 10));
    world.bench.StepSeconds(0.5);
    world.bench.Look(Picture("fallen"), ON_STAGE);
    EXPECT_EQ(world.bench.Get<Sprite>("Quit/Winner").SpriteName(), "Jelly_result_red");
    EXPECT_EQ(world.Shown("Quit/Blue/Hp"), "0");
    std::vector<std::string> warnings;
    for (const auto& [kind, values] : notices.All())
        if (kind == "WARNING") warnings.push_back(values);
    // Each limit is announced once, in order, and the fall itself adds no warning.
    EXPECT_THAT(warnings, testing::ElementsAre("TEAM_B|50", "TEAM_B|30"));
    ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 10));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("won"));
    // The fall of the tower ends the game a single time, and the server hears of it in a single
    // message.
    EXPECT_EQ(ends.Count(), 1);
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST_P(JellyCatWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(GetParam());
    world.StartSong();
    world.DanceToTheLobby();
}

// ---- Bad days

bool IsEndShown(SongWorld& world) {
    return world.bench.Shows("JELLY_CAT_MODE_UI/Quit");
}

// Whoever stays has won, whatever is left of the towers.
void OthersFlee(SongWorld& world) {
    // Holds because the checks below are set up with JellyCatWorld.
    auto& cats = static_cast<JellyCatWorld&>(world);
    // Once the song runs, the red tower is put well behind, and eight seconds of dancing leave
    // time for that to be told. Red must still win, as its rivals are the ones who leave.
    if (SongWorld::PlayLength() > 0) {
        cats.Game().towers[0].hp = 300;
        cats.DanceTo(SongWorld::PlayLength() + 8);
    }
    cats.TeamLeaves(2);
    ASSERT_TRUE(world.bench.StepUntil([&] { return IsEndShown(world); }, 60));
    EXPECT_EQ(world.bench.Get<Sprite>("Quit/Winner").SpriteName(), "Jelly_result_red");
    // The rest of the player's own side goes only after the end is shown, so it can't have decided
    // the winner.
    cats.TeamLeaves(1);
}

GameAtRisk JellyCats(GAMEMODE mode) {
    GameAtRisk game{
        .mode = mode,
        .isDanceTime = nullptr,
        .isCeremony = IsEndShown,
        .expectPlaying = [](SongWorld& world) { EXPECT_NE(world.bench.Get<Label>("Field/Red/Hp").Text(), ""); },
        .ownObjects = OWN_OBJECTS,
        .othersLeave = OthersFlee,
        .endsWithin = 15,
        .questions = 1,
        .needsAnswer = true};
    // Volleys of three balloons. 1 and 2 are real teams, so these include volleys that the server
    // never counted; the other values name no team.
    for (uint8_t team : {0, 1, 2, 3, 200}) game.strangeMessages.push_back(BodyWriter().U8(3).U8(team).U8(3));
    // A second beginning in the middle of the song, with 7 hit points for each tower and no users.
    BodyWriter secondBeginning = BodyWriter().U8(1).U32(7).U32(7).U32(0).U32(0).U8(0);
    game.strangeMessages.push_back(secondBeginning);
    for (uint8_t value : {0, 9, 255}) {
        // Promises 200 rows but brings one of five bytes, and names a gauge far above full. It is
        // built anew in each pass, so the rows don't pile up in one message.
        BodyWriter judgement = BodyWriter().U8(2).U32(480).U32(470).U32(9999).U32(1).U8(200);
        game.strangeMessages.push_back(judgement.U8(value).U8(value).U8(value).U8(value).U8(value));
    }
    return game;
}
SURVIVES(JellyCatClassic, JellyCatWorld, JellyCats(TEAM_JELLY_CAT_CLASSIC))
SURVIVES(JellyCatBubble, JellyCatWorld, JellyCats(TEAM_JELLY_CAT_BUBBLE))

}  // namespace

// The mode is a template argument, so each of the two songs is a type of its own that can be made
// without arguments.
template <GAMEMODE mode>
struct WanderedJellyCatSong : TeamWorld {
    WanderedJellyCatSong() : TeamWorld(mode) {}
};
using ClassicJellyCatSong = WanderedJellyCatSong<GAMEMODE::TEAM_JELLY_CAT_CLASSIC>;
using BubbleJellyCatSong = WanderedJellyCatSong<GAMEMODE::TEAM_JELLY_CAT_BUBBLE>;
WANDER(JellyCatClassic, ClassicJellyCatSong, )
WANDER(JellyCatBubble, BubbleJellyCatSong, )
