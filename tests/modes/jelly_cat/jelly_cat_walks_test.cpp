#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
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
#include "server/rooms/crowd.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

struct JellyCatWorld : TeamWorld {
    using TeamWorld::TeamWorld;
    Local::JellyCatGame& Game() { return dynamic_cast<Local::JellyCatGame&>(SongWorld::Game()); }
    std::string Shown(const char* label) { return bench.Get<Label>(label).Text(); }
};

class JellyCatTest : public testing::TestWithParam<GAMEMODE> {
protected:
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/jelly_cat/{}_{}", GetParam() == TEAM_JELLY_CAT_CLASSIC ? "classic" : "bubble", name);
    }
};
using JellyCatWalk = JellyCatTest;
using JellyCatBadDay = JellyCatTest;
auto StyleName = [](const auto& style) { return style.param == TEAM_JELLY_CAT_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, JellyCatWalk, testing::Values(TEAM_JELLY_CAT_CLASSIC, TEAM_JELLY_CAT_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, JellyCatBadDay, testing::Values(TEAM_JELLY_CAT_CLASSIC, TEAM_JELLY_CAT_BUBBLE), StyleName);

void ExpectNothingLeft() {
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<PlayLoop>());
    EXPECT_FALSE(CharManager_Ingame::Find() || JellyCatManager::Find());
}

// Cats cancel each other, and each that is left does 1 damage. Balloons are told before the judgement that counts them,
// and do 50.
void ExpectFairWar(const Heard<void(const std::shared_ptr<JellyCatNetData>&)>& records) {
    std::shared_ptr<JellyCatStanding> before;
    std::array<int, 2> balloons{};
    int judgements = 0, volleys = 0;
    for (const auto& [record] : records.All()) {
        if (auto fire = std::dynamic_pointer_cast<JellyCatNetDataFire>(record)) {
            balloons[TeamIndex(fire->team)] += fire->count;
            ++volleys;
        }
        auto now = std::dynamic_pointer_cast<JellyCatNetDatajudge>(record);
        if (!now) continue;
        if (before) {
            std::array<int, 2> cats{};
            for (const JellyCatStanding::User& user : now->users)
                if (user.sussecs) cats[user.slot % 2] += int(before->Find(user.slot)->jellyCat);
            for (size_t team : {0, 1}) {
                int damage = std::max(cats[1 - team] - cats[team], 0) + 50 * balloons[1 - team];
                EXPECT_EQ(now->towers[team].hp, before->towers[team].hp - damage) << judgements << ", team " << team;
            }
        }
        before = now;
        balloons = {};
        ++judgements;
    }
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
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return bench.Shows("Field/Balloon"); }));
    bench.StepSeconds(0.25);
    bench.SavePicture("screens/" + Picture("balloons"));
    bench.Look(Picture("after_fire"), ON_STAGE);
    for (int second : {26, 34, 42, 50}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    bench.Look(Picture("song"), ON_STAGE);
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return bench.Shows("JELLY_CAT_MODE_UI/Quit"); }));
    bench.StepSeconds(0.5);
    bench.Look(Picture("banner"), ON_STAGE);
    ExpectFairWar(records);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    int exp = std::stoi(bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    EXPECT_GT(exp, 0);
    world.CloseResult();
    ExpectNothingLeft();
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
        ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return world.Game().towers[1].hp < before; }, 60));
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
    EXPECT_THAT(warnings, testing::ElementsAre("TEAM_B|50", "TEAM_B|30"));
    ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 10));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("won"));
    EXPECT_EQ(ends.Count(), 1);
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    ExpectNothingLeft();
}

TEST_P(JellyCatWalk, ByTouchFromAnOwnRoom) {
    SongWorld world(
        {.player = {.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Crowd>().FillPeoplesRooms(); }}},
        SongWorld::Start::Later);
    world.Touch("Choices/Mode");
    world.Touch(fmt::format("Mode {}", int(GetParam())));
    world.bench.StepSeconds(0.5);
    world.Touch("Apply");
    auto areReady = [&] {
        const auto& members = world.Room().members;
        return members.size() >= 4 && members.size() % 2 == 0 &&
               std::ranges::all_of(members,
                                   [&](const Local::Member& one) { return one.isReady || world.Room().IsMaster(one); });
    };
    ASSERT_TRUE(world.bench.StepUntil(areReady, 90));
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    world.DanceToResult();
    world.CloseResult();
    world.Touch("ExitButton");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsInLobby());
}

TEST_P(JellyCatWalk, ASpectatorSeesTheCatsAndReportsNothing) {
    JellyCatWorld world({.computers = 6, .mode = GetParam(), .isMaster = false, .role = Local::Role::Spectator});
    world.DanceTo(20);
    world.bench.Look(Picture("spectator"), ON_STAGE);
    EXPECT_EQ(world.Shown("Field/Red/Hp").empty(), false);
    world.WaitForResult();
    world.CloseResult();
    EXPECT_EQ(world.servers.Game.Received(345).size(), 1u);  // the question for the towers
}

TEST_P(JellyCatWalk, WithoutMovingCameraStageAndEffects) {
    JellyCatWorld world({.computers = 5, .mode = GetParam(), .beforeScene = SwitchOffTheShow});
    world.DanceWithoutTheShow(Picture("plain"), ON_STAGE);
}

// ---- Bad days

TEST_P(JellyCatBadDay, WhenATeamHasLeftTheOtherOneHasWon) {
    for (double playLength : {-1., 15.}) {
        SCOPED_TRACE(playLength);
        JellyCatWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
        world.Launch();
        if (playLength > 0) {
            world.WaitForSong();
            world.Game().towers[0].hp = 60;
            world.DanceTo(playLength);
        }
        world.TeamLeaves(2);
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("JELLY_CAT_MODE_UI/Quit"); }, 60));
        EXPECT_EQ(world.bench.Get<Sprite>("Quit/Winner").SpriteName(), "Jelly_result_red");
        world.TeamLeaves(1);  // in the ending, the player's own
        ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 60));
        EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
        world.CloseResult();
        ExpectNothingLeft();
    }
}

TEST_P(JellyCatBadDay, APauseAtEveryStage) {
    JellyCatWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    TeamWorld::Pause(1);
    world.WaitForSong();
    TeamWorld::Pause(4);  // over the music's start
    for (int second : {8, 13, 16, 22, 34, 38}) {
        world.DanceTo(second);
        TeamWorld::Pause(second == 16 ? 0.4 : 4);
    }
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return world.bench.Shows("JELLY_CAT_MODE_UI/Quit"); }));
    TeamWorld::Pause(2);
    world.WaitForResult();
    world.CloseResult();
    ExpectNothingLeft();
}

TEST_P(JellyCatBadDay, StrangeMessagesChangeNothing) {
    JellyCatWorld world(GetParam());
    auto head = [](uint8_t subType) { return BodyWriter().U16(uint16_t(GetParam())).U8(subType); };
    auto tell = [&](const BodyWriter& body) { world.Room().TellAll(346, body); };
    world.servers.Misbehave(Trouble::Repeat);
    world.DanceTo(12);
    tell(BodyWriter().U16(uint16_t(GetParam())));
    for (uint8_t subType : {0, 1, 2, 3, 4, 255}) tell(head(subType).U8(9));
    for (uint8_t team : {0, 1, 2, 3, 200}) tell(head(3).U8(team).U8(3));
    tell(head(1).U32(7).U32(7).U32(0).U32(0).U8(0));  // a second beginning
    for (uint8_t value : {0, 9, 255})
        tell(head(2).U32(480).U32(470).U32(9999).U32(1).U8(200).U8(value).U8(value).U8(value).U8(value).U8(value));
    world.bench.StepSeconds(1);
    EXPECT_FALSE(Scene::FindFirst<PlayLoop>()->HasEnded());
    world.DanceToResult();
    world.CloseResult();
}

TEST_P(JellyCatBadDay, WithoutTowersThePlayerIsToldAndLedBack) {
    JellyCatWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    world.servers.Game.On(345, [](ServerSession&, BodyReader) {});
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Shows("Popup_Ok"); }, 60));
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.IsInLobby());
}

TEST_P(JellyCatBadDay, MissingDancesAndSoundsHoldNothingUp) {
    JellyCatWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    world.bench.AllowErrors("");
    for (const char* folder : {"/stage/", "/dance/", "/animation/", "/sound/"})
        world.content->Misbehave(folder, {.status = 404});
    world.Launch();
    world.WaitForSong();
    world.IdleTo(20);
    world.DanceToResult();
    world.CloseResult();
}

}  // namespace

template <GAMEMODE mode>
struct WanderedJellyCatSong : TeamWorld {
    WanderedJellyCatSong() : TeamWorld(mode) {}
};
using ClassicJellyCatSong = WanderedJellyCatSong<GAMEMODE::TEAM_JELLY_CAT_CLASSIC>;
using BubbleJellyCatSong = WanderedJellyCatSong<GAMEMODE::TEAM_JELLY_CAT_BUBBLE>;
WANDER(JellyCatClassic, ClassicJellyCatSong, )
WANDER(JellyCatBubble, BubbleJellyCatSong, )
