/*
 * Plays whole yut games through the client's own buttons against a server in the same process.
 * YutWorld fixes the next throws on the server, touches the throw button, a unit's arrow and a
 * target's icon, and waits for the server's count of answers to rise. The tests then compare the
 * stones the client draws with the places expected. One game is scripted from the first throw to
 * the prize, one looks at the emote picker, and one is left to the clocks with three teams. The
 * last part hands the game to the shared hardship and wandering tests.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/tags/speech_balloon.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "games/board/yut/char_manager_yut.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/in_game_ui_yut.h"
#include "games/board/yut/yut_map_controller.h"
#include "games/board/yut/yut_unit.h"
#include "games/board/yut/yut_unit_select_panel.h"
#include "lobby/rooms/room_list_fixture.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "server/yut/yut_game.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/screen_places.h"
#include "support/wanderer.h"

namespace {

using Thrown = Local::YutGame::Throw;

// A yut room whose server can be reached from the test. Yut() shows and changes what the server
// holds, Stones() reads what the client draws, and the two may differ while a figure still walks.
struct YutWorld : SongWorld {
    // The player's team begins.
    explicit YutWorld(int computers = 1, GAMEMODE mode = GAMEMODE::QUIZ_YUT_GOLD)
        : SongWorld({.computers = computers,
                     .mode = mode,
                     .beforeScene = [](RoomWorld& world) { world.Own<Local::Belongings>().gold = 1000; }},
                    Start::Later) {
        // The game must have been launched before its sides can be reordered. Partition brings the
        // player's side to the front, which is why the tests may take sides[0] as their own.
        Launch();
        std::ranges::partition(Yut().sides, [this](const auto& side) { return side.team == Me().team; });
    }
    // Leaves the order of the sides as the server made it, so whoever uses this must wait for
    // their turn.
    YutWorld(const Options& options, Start start) : SongWorld(options, start) {}

    // Needs a running yut game: the cast to a reference throws std::bad_cast for a game of another
    // kind.
    Local::YutGame& Yut() { return dynamic_cast<Local::YutGame&>(*Room().game); }
    bool IsMyThrow() { return bench.Shows("YUT_UI/Play/Throw/Button"); }
    // The throw is fixed after the button appears, so that it goes to the player and not to a side
    // that throws before. The answers are counted before the touch, so that a quick reply is not
    // missed.
    void Throw(Thrown thrown) {
        ASSERT_TRUE(bench.StepUntil([this] { return IsMyThrow(); }, 60));
        Yut().nextThrows = {thrown};
        uint32_t answers = Yut().Answers();
        bench.Touch("YUT_UI/Play/Throw/Button");
        ASSERT_TRUE(bench.StepUntil([&] { return Yut().Answers() > answers; }));
    }
    // An arrow stands for a unit that can be moved now, so it may take a while to appear after a
    // throw or a walk. Touching it brings up the icons that PickTarget needs.
    void PickUnit(int arrow) {
        std::string path = fmt::format("YUT_UI/Play/Select/Arrow{}", arrow);
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows(path); }, 30));
        bench.StepSeconds(0.2f);
        bench.Touch(path);
    }
    // Returns when the server has answered. The figure may still be walking then, so the callers
    // wait for the stones as well.
    void PickTarget(int icon) {
        uint32_t answers = Yut().Answers();
        bench.Touch(fmt::format("YUT_UI/Play/Select/Icon{}", icon));
        ASSERT_TRUE(bench.StepUntil([&] { return Yut().Answers() > answers; }));
    }
    void Move(int arrow, int icon) {
        PickUnit(arrow);
        PickTarget(icon);
    }
    // The places come in the order of the team's units, so units that ride together show the same
    // number twice, as in 5, 5, 0.
    std::vector<int> Stones(TEAM team) {
        std::vector<int> stones;
        for (Ref<YUT_Unit> unit : GameCast::Find().As<CharManager_Yut>()->GetTeamUnit(team))
            stones.push_back(unit->Stone());
        return stones;
    }
};

// A figure is touched where it is drawn, whatever the screen's shape, and beside it nobody is.
void TouchFigures(YutWorld& world, const std::vector<Ref<YUT_Unit>>& units, const std::vector<eYUT_TYPE>& held) {
    constexpr int CENTRE = 25;
    Ref<YUT_UnitSelectPanel> panel = Scene::FindFirst<YUT_UnitSelectPanel>();
    auto touch = [&](glm::vec3 place) {
        world.bench.Touch(glm::vec2(Camera::Main()->WorldToScreen(place)));
        return world.bench.Shows("YUT_UI/Play/Select/Icon0");
    };
    // The last shape stays for the rest of the test.
    for (glm::ivec2 size : {glm::ivec2(960, 720), {1600, 720}, {720, 1280}, {1280, 720}}) {
        SCOPED_TRACE(size.x);
        Window::Current()->Resize(size.x, size.y);
        // A touch that hits opens the icons, so the panel is set up anew for each shape. Otherwise
        // an icon left from the round before would pass for a hit.
        panel->View(units, held);
        world.bench.Step(2);
        EXPECT_FALSE(touch(InGameManager_Yut::Inst()->Map()->StonePosition(CENTRE)));
        EXPECT_TRUE(touch(units[1]->Object().Position() + glm::vec3(0, 0.5f, 0)));
    }
    // Brings back the choice of units, with which the caller goes on.
    panel->View(units, held);
}

TEST(YutGame, FromTheFirstThrowToTheWinners) {
    YutWorld world;
    world.WaitForSong();
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 950u);
    TEAM mine = TEAM(world.Yut().sides[0].team), theirs = TEAM(world.Yut().sides[1].team);
    // The wait ends early when the stones are right. If they never are, the comparison below
    // prints where they stand instead.
    auto expectMine = [&](std::vector<int> stones) {
        world.bench.StepUntil([&] { return world.Stones(mine) == stones; }, 12);
        EXPECT_EQ(world.Stones(mine), stones);
    };

    // Two throws of five give another one each. Two units ride together, and take the short cut.
    world.Throw(Thrown::MO);
    world.bench.StepSeconds(0.9f);
    world.bench.Look("games/yut/throw");
    world.bench.StepSeconds(1.2f);
    world.bench.Look("games/yut/thrown");
    world.Throw(Thrown::MO);
    world.Throw(Thrown::GE);
    world.bench.StepUntil([&] { return world.bench.Shows("YUT_UI/Play/Select/Arrow1"); }, 20);
    world.bench.Look("games/yut/arrows");
    TouchFigures(world, GameCast::Find().As<CharManager_Yut>()->GetTeamUnit(mine), {eYUT_TYPE::GE, eYUT_TYPE::MO});
    world.PickUnit(0);
    world.bench.Look("games/yut/targets");
    // With GE and MO held, icon 0 stands for GE and icon 1 for MO. MO is five steps, so the unit
    // goes from 0 to 5, and the next one follows with the second MO.
    world.PickTarget(1);
    expectMine({5, 0, 0});
    world.PickUnit(1);
    world.PickTarget(1);
    expectMine({5, 5, 0});
    world.PickUnit(0);
    world.bench.Look("games/yut/group");
    // The last throw held is about to be used up and the turn passes with it, so the other side's
    // throws must be fixed before the touch. MO and GEOL take it five steps to 5 and then over 21
    // and 22 to 25.
    world.Yut().nextThrows = {Thrown::MO, Thrown::GEOL};  // the other goes to the centre
    // GE takes the pair from 5 over 21 to 22, since a unit that starts from the crossing at 5
    // turns off there.
    world.PickTarget(0);
    expectMine({22, 22, 0});

    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Stones(theirs)[0] == 25; }, 60));
    // One step from 22 leads to 25, where the other side's unit stands. That unit goes back to 0,
    // which is checked below.
    world.Throw(Thrown::DO);
    world.PickUnit(0);
    world.PickTarget(0);
    world.bench.StepSeconds(3);
    world.bench.Look("games/yut/capture");
    expectMine({25, 25, 0});
    EXPECT_EQ(world.Stones(theirs)[0], 0);

    // Whoever catches throws again. From the centre, a step back leads two ways.
    world.Throw(Thrown::BACK_DO);
    world.PickUnit(0);
    world.bench.Look("games/yut/back");
    // Fixed before the touch for the same reason as above: this answer hands the turn to the
    // computer.
    world.Yut().nextThrows = {Thrown::OUT};
    // From 25 a step back leads to 27 or to 22, and icon 0 is 27.
    world.PickTarget(0);
    expectMine({27, 27, 0});

    // Changed on the server alone. The third unit now stands one step before the goal, so that the
    // DO thrown below can finish the game.
    world.Yut().sides[0].units[2].stone = 20;
    world.Throw(Thrown::MO);
    world.Throw(Thrown::DO);
    world.bench.StepSeconds(3);
    world.bench.Look("games/yut/choice");
    world.PickUnit(0);
    // Icon 1 is the MO again: from 27 over 25, 28, 29 and 20 to the goal at 30. The DO is kept for
    // the unit at 20.
    world.PickTarget(1);
    expectMine({30, 30, 20});
    world.PickUnit(0);
    world.bench.Look("games/yut/last");
    world.PickTarget(0);
    world.bench.StepSeconds(1);
    world.bench.Look("games/yut/finish");
    world.bench.StepUntil([] { return bool(Scene::Find("YUT_ResultCtrl")); }, 30);
    world.bench.StepSeconds(1.5f);
    world.bench.Look("games/yut/winners");
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look("games/yut/result");
    // Of 1000 gold, 50 went as the stake at the start, and 100 came back to the winner.
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 1050u);
    world.CloseResult();
    world.ExpectNothingLeft({"YUT_UI", "Quiz_Manager", "Yut_Forest", "YUT_CameraCtrl"});
}

// There the slots hide who their players are. The picker of emotes knows them by what the slots say.
TEST(YutGame, ForBeatThePickerNamesItsPlayer) {
    YutWorld world({.computers = 1,
                    .mode = GAMEMODE::QUIZ_YUT_BEAT,
                    .beforeScene = [](RoomWorld& room) { room.Own<Local::Belongings>().beat = 100'000; },
                    .player = {.prepare = OnWeekday(1)}},
                   SongWorld::Start::AtOnce);
    PlayerInfo::Inst()->nowRotationMode = RotationGameMode::YUT;  // as the lobby's tile does
    world.WaitForSong();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.IsMyThrow(); }, 100));
    world.bench.Touch("YUT_UI/Play/Slot1/Content/Ground");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Picker/Window"); }));
    std::string name = world.bench.Get<Label>("YUT_UI/Play/Slot1/Content/Strip/Name").Text();
    // Two empty labels would be equal too, so the name must first be there.
    EXPECT_NE(name, "");
    EXPECT_EQ(world.bench.Get<Label>("Picker/Window/Target/Name").Text(), name);
}

// Teams of two, three of them, and nobody touches anything: the clocks throw and move.
TEST(YutGame, ThreeTeamsPlayByTheClock) {
    YutWorld world({.computers = 5,
                    .mode = GAMEMODE::QUIZ_YUT_GOLD,
                    .beforeScene =
                        [](RoomWorld& room) {
                            uint8_t team = 0;
                            // Six members get the teams 1, 2, 3, 1, 2, 3, so each team has two
                            // players.
                            for (Local::Member& member : room.Room().members)
                                room.Room().SetTeam(member, 1 + team++ % 3);
                        }},
                   SongWorld::Start::AtOnce);
    world.WaitForSong();
    EXPECT_EQ(world.Yut().sides.size(), 3u);
    world.bench.StepUntil([&] { return world.IsMyThrow(); }, 100);
    world.bench.Touch("YUT_UI/Play/Slot1/Content/Ground");
    world.bench.StepSeconds(0.6f);
    world.bench.Look("games/yut/emotes");
    world.bench.Touch("Hello");
    auto isGreeting = [](Ref<CharAni> motions) { return motions->currentEmotionName == "Hello"; };
    EXPECT_TRUE(world.bench.StepUntil([&] { return std::ranges::any_of(Scene::FindAll<CharAni>(), isGreeting); }));
    constexpr int LAUGH = 2, MOONWALK = 31;  // which has no line
    Heard lines(EventHub::OnSystemMessage);
    for (int emote : {LAUGH, MOONWALK}) EventHub::OnEmotion(emote, world.Computer(0).Uid(), world.Computer(1).Uid());
    // Two emotes are sent and one line is expected: the laugh brings it, the moonwalk adds none.
    ASSERT_EQ(lines.Count(), 1);
    EXPECT_EQ(std::get<0>(lines.Last()),
              fmt::format("{} laughs with {}.", world.Computer(0).account.name, world.Computer(1).account.name));
    world.Room().Say(world.Computer(0), "Good luck!");
    world.bench.StepSeconds(0.4f);
    world.bench.Look("games/yut/three_teams");
    auto isShown = [](Ref<SpeechBalloon> balloon) { return balloon->IsShown(); };
    EXPECT_TRUE(std::ranges::none_of(Scene::FindAll<SpeechBalloon>(), isShown)) << "only the slot says it";

    // Whoever has finished stands beside the others, of whatever team. Meanwhile the middle player on the right thinks.
    CharManager_Yut& cast = *GameCast::Find().As<CharManager_Yut>();
    // These teams are made up for the client and the server doesn't hear of them. The first two
    // units of each team are put at the goal and the others at the start, which makes six finished
    // figures.
    std::vector<YutTeam> teams;
    std::vector<Ref<YUT_Unit>> finished;
    for (TEAM team : {TEAM::TEAM_A, TEAM::TEAM_B, TEAM::TEAM_C}) {
        teams.push_back({.team = team});
        for (Ref<YUT_Unit> unit : cast.GetTeamUnit(team)) {
            bool isHome = unit->Index() < 2;
            teams.back().units.push_back({unit->Index(), unit->UID(), isHome ? YutRoutes::FINISH : YutRoutes::START});
            if (isHome) finished.push_back(unit);
        }
    }
    cast.RefreshCharacterData(teams);
    uint32_t thinker = std::ranges::find(cast.Players(), 3, &YutPlayer::seat)->userInfo->m_UID;
    InGameManager_Yut::Inst()->UI()->SetMessageBox(thinker, InGameUI_Yut::Thinking::AboutThrow);
    ASSERT_EQ(finished.size(), 6u);
    // Compares each pair once, 15 in all, so that no two figures stand in one another.
    for (size_t i = 0; i < finished.size(); ++i)
        for (size_t other = 0; other < i; ++other)
            EXPECT_GT(glm::distance(finished[i]->Object().Position(), finished[other]->Object().Position()), 0.6f);
    world.bench.StepSeconds(0.5f);
    // Turns two points of the scene into a rectangle on the screen. The margin widens it on both
    // sides: from 100 to 110 with a margin of 14, it begins at 86 and is 38 wide.
    auto seen = [](glm::vec3 lowest, glm::vec3 highest, float margin = 0) {
        glm::vec2 low(Camera::Main()->WorldToScreen(lowest)), high(Camera::Main()->WorldToScreen(highest));
        return Rect{low.x - margin, low.y, high.x - low.x + 2 * margin, high.y - low.y};
    };
    for (size_t i = 0; i < 5; ++i) {  // the sixth is too far away for that
        glm::vec3 neck = finished[i]->Object().FindDeep("Bip01 Head")->Position();
        Rect head = seen(neck, neck + glm::vec3(0, 0.25f, 0), 14);
        // The figure's own name plate is among those checked, as it may not cover the head either.
        for (Ref<YUT_Unit> other : finished) {
            auto corners = other->Object().FindDeep("NamePlate")->Get<Widget>()->WorldCorners();
            EXPECT_LT(ScreenPlaces::ShareIn(head, seen(corners[0], corners[2])), 0.15f) << "a name hides number " << i;
        }
    }
    world.bench.Look("games/yut/finished");

    // Counted from here, so that the 14 answers are new ones, given by the clocks after the
    // made-up teams were shown.
    uint32_t answers = world.Yut().Answers();
    world.bench.StepUntil([&] { return world.Yut().Answers() >= answers + 14; }, 200);
    EXPECT_EQ(world.Yut().OnTurn() != 0, true);
    for (const Local::YutGame::Side& side : world.Yut().sides) {
        std::vector<int> stones(side.units.size());
        std::ranges::transform(side.units, stones.begin(), &Local::YutGame::Unit::stone);
        world.bench.StepUntil([&] { return world.Stones(TEAM(side.team)) == stones; }, 10);
    }
}

// Gives null when no game runs or it is of another kind, where Yut() would not do. The hardships
// may ask at such a moment.
Local::YutGame* GameOf(SongWorld& world) {
    return dynamic_cast<Local::YutGame*>(world.Room().game.get());
}

// A whole game takes minutes: after some answers all stand shortly before the goal.
bool RaceOn(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    constexpr uint32_t ANSWERS = 8;
    double end = Time::RealSinceStart() + limit;
    while (!condition() && Time::RealSinceStart() < end) {
        world.bench.Step();
        Local::YutGame* game = GameOf(world);
        // Below eight answers the game runs as usual. From then on, each step puts every
        // unfinished unit back to 20, so that a single step forward brings it home and the end
        // comes soon.
        if (game && game->Answers() >= ANSWERS)
            for (Local::YutGame::Side& side : game->sides)
                for (Local::YutGame::Unit& unit : side.units)
                    if (unit.stone != Local::YutGame::FINISH) unit.stone = 20;
    }
    return condition();
}

double AnswersOf(SongWorld& world) {
    return GameOf(world) ? GameOf(world)->Answers() : 0;
}

// Progress is counted in the server's answers, so .middle, .end and .pauses are such counts. The
// .end of 8 is the same number as ANSWERS in RaceOn, from which the units are moved up to the
// goal.
SURVIVES(Yut, YutWorld, .mode = GAMEMODE::QUIZ_YUT_GOLD, .computers = 3,
         .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "OnlyWatching", "StrangeMessages",
                  "MissingMessages", "SilenceAtItsStart"},
         .play = RaceOn, .progress = AnswersOf, .middle = 4, .end = 8, .pauses = {0, 3, 6}, .leadIn = 9,
         .isDanceTime = nullptr, .ownObjects = {"YUT_UI", "Quiz_Manager", "Yut_Forest"}, .endsWithin = 60,
         .questions = 1, .needsAnswer = true,
         .strangeMessages = {BodyWriter().U8(1).U32(5).U32(9).U8(3), BodyWriter().U8(2).U32(77).U8(200).U32(1).U8(9),
                             BodyWriter().U8(3).U32(9).U8(77).U8(99).U8(44).U32(5).U8(3)})

WANDER(Yut, YutWorld, )

}  // namespace
