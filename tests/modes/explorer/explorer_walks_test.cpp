/*
 * Plays songs against a local server with a simulated dancer, from the room or the entrance to the
 * result. The tests dance until something is shown or has happened. To get there sooner, they
 * change the fight's numbers on the server or send news in its name with TellLives. Several then
 * close the result and check that nothing of the fight is left in the scene. The end of the file
 * hands the modes to the shared tests behind SURVIVES and WANDER.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/explorer/match/explorer_main_manager.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/bubble/bubble_manager.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/explorer/explorer_fight.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using Fight = Local::ExplorerFight;

// What lies over the stage goes where its dancers go.
const std::vector<std::string> ON_STAGE{"NameTag", "Lv. ", "Damage/", "Intro/"};
const std::vector<std::string> OWN_OBJECTS{"EXPLORER_UI", "EXPLORER_RUZIZOZ_UI", "M_S_Camera_Monster", "Zare",
                                           "Ruzizoz"};

// A short song with three full teams. The player is a dealer, unless somebody changes classes with them.
class ExplorerWorld : public TeamWorld {
public:
    explicit ExplorerWorld(Options options, Start start = Start::AtOnce) : TeamWorld(std::move(options), start) {}
    // Starts later, so that the classes can still be changed in the room before Launch. For a
    // player who is to heal, one healer becomes a dealer first, which keeps three of each.
    ExplorerWorld(GAMEMODE mode, uint8_t role, uint32_t level = 1) : TeamWorld(AtLevel(mode, level), Start::Later) {
        if (role == Fight::HEALER) {
            for (Local::Member* other : Room().Players())
                if (other->team == role) {
                    Room().SetTeam(*other, Fight::DEALER);
                    break;
                }
            Room().SetTeam(Me(), role);
        }
        bench.StepSeconds(1);
        Launch();
        WaitForSong();
    }

    // Asks for the running game on each call, as a second song has its own. The cast throws
    // std::bad_cast if that game is not an ExplorerFight.
    Fight& Server() { return dynamic_cast<Fight&>(Game()); }
    std::string Shown(const std::string& path) {
        Sprite& sprite = bench.Get<Sprite>(path);
        return sprite.Alpha() > 0 ? sprite.SpriteName() : "";
    }
    bool DanceUntilShown(const std::string& path, const std::string& picture) {
        return Dancer(bench).DanceUntil([&] { return Shown(path) == picture; }, 60);
    }
    // A missing clock counts as no hit time, so this can also be asked when no fight is on.
    static bool IsHitTime() {
        Ref<HitClock> clock = Scene::FindFirst<HitClock>();
        return clock && clock->IsRunning();
    }
    // With two fingers, as fast as a person can.
    void TapUntilOver() {
        // The tapping is done by the condition itself, so it goes on for as long as StepUntil
        // keeps asking. A round is two taps, with steps between press and release.
        bench.StepUntil(
            [&] {
                bench.Press({500, 300});
                bench.Press({700, 300}, 1);
                bench.Step(2);
                bench.Release({500, 300});
                bench.Release({700, 300}, 1);
                bench.Step(2);
                return !IsHitTime();
            },
            30);
    }
    // In the server's place: how the teams are after the running turn.
    void TellLives(std::array<uint8_t, 3> lives) {
        auto mode = uint16_t(Room().options.mode);
        BodyWriter turn = BodyWriter().U16(mode).U8(4).U32(1).U8(1).U8(1).U32(Server().bossLife);
        for (uint8_t life : lives) {
            turn.U32(0).U8(life).U8(1);
            // Ruzizoz turns have a fourth value for each team, and a turn without it would be too
            // short. The comparison relies on both Ruzizoz modes coming after the two others in
            // GAMEMODE.
            if (mode >= uint16_t(EXPLORER_RUZIZOZ_BUBBLE)) turn.U8(0);
        }
        Room().TellAll(346, turn);
        bench.Step(2);
    }
    void LookAtResult(const std::string& picture) {
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_TRUE(bench.StepUntil(ShowsResult, 10));
        bench.StepSeconds(2);
        bench.Look(picture);
    }

private:
    // The stars are the level. Five computers and the player fill three teams of two. The level is
    // captured by value because prepare outlives this function.
    static Options AtLevel(GAMEMODE mode, uint32_t level) {
        auto prepare = [level](LobbyWorld& world) { world.Own<Local::Career>().stars = level; };
        return {.computers = 5, .mode = mode, .player = {.prepare = prepare}};
    }
};

// By mission, as the server has passed them on.
std::map<uint32_t, int> OwnGrades(const auto& scores) {
    std::map<uint32_t, int> grades;
    for (const auto& [slot, mission, score, judge, combo, value, turn] : scores.All())
        if (slot == PlayerInfo::Inst()->SlotNumber) grades[mission] = judge;
    return grades;
}

TEST(ExplorerRoom, NoPassNoFight) {
    RoomWorld world({.computers = 5, .mode = EXPLORER_CLASSIC});
    world.bench.StepSeconds(1);
    world.Touch("START_BUTTON/Start");
    ASSERT_TRUE(world.Shows("You need this mode's pass to play it."));
    world.bench.Look("modes/explorer/no_pass", ON_STAGE);
    // The refusal must leave the room as it was, without a song begun.
    EXPECT_EQ(world.Room().state, Local::Room::State::Waiting);
}

TEST(ExplorerRoom, AFightFromTheRoomToTheResultAndBack) {
    auto givePass = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().Add(Local::ThingKind::GENERAL, 260);
        world.Own<Local::Career>().stars = 3;
    };
    // The room opens in another mode, so that the fight has to be chosen from the list as a player
    // would do it.
    ExplorerWorld world({.computers = 5, .mode = INDIVIDUAL_CLASSIC, .player = {.prepare = givePass}},
                        SongWorld::Start::Later);
    Bench& bench = world.bench;
    world.Touch("Choices/Mode");
    bench.StepSeconds(0.5);
    // Drags the list until the entry's y reaches 180, but at most nine times. The second after a
    // drag lets the list come to rest.
    for (int i = 0; i < 9 && bench.PlaceOf("Mode 44").y < 180; ++i) {
        bench.Drag({640, 200}, {640, 500});
        bench.StepSeconds(1);
    }
    world.Touch("Mode 44");
    bench.StepSeconds(0.5);
    bench.Look("modes/explorer/mode", ON_STAGE);
    world.Touch("Apply");
    ASSERT_TRUE(world.Shows("X 3"));
    bench.Look("modes/explorer/room", ON_STAGE);
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    std::map<uint8_t, int> classes;
    for (const Local::Member* player : world.Room().Players()) ++classes[player->team];
    EXPECT_EQ(classes, (std::map<uint8_t, int>{{Fight::DEALER, 3}, {Fight::HEALER, 3}}));
    // Little enough for the boss to be beaten within the short song.
    world.Server().bossLife = 10'000;
    world.DanceToResult();
    int exp = std::stoi(bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    EXPECT_GT(exp, 0);
    world.CloseResult();
    EXPECT_TRUE(world.Shows("X 4"));
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    // After the restart the experience and the fourth star have to come from what was stored. The
    // total equals this one fight's gain, so the player began with none.
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, uint32_t(exp));
    EXPECT_EQ(world.Own<Local::Career>().stars, 4u);
}

TEST(ExplorerWalk, ADealerBeatsZare) {
    ExplorerWorld world(EXPLORER_CLASSIC, Fight::DEALER);
    Bench& bench = world.bench;
    bench.StepSeconds(2.5);
    bench.Look("modes/explorer/classic_entrance", ON_STAGE);
    Heard scores(EventHub::OnScoreExplorer);
    ASSERT_TRUE(world.DanceUntilShown("State/Picture", "Monster_outrage_save"));
    bench.StepSeconds(0.2);
    bench.SavePicture("screens/modes/explorer/classic_guarded_now");
    bench.Look("modes/explorer/classic_guarded", ON_STAGE);
    EXPECT_LT(world.Server().bossLife, world.Server().fullLife);

    ASSERT_TRUE(Dancer(bench).DanceUntil(ExplorerWorld::IsHitTime, 60));
    bench.StepSeconds(0.5);
    bench.Look("modes/explorer/classic_hit_time", ON_STAGE);
    uint32_t before = world.Server().bossLife;
    world.TapUntilOver();
    bench.StepSeconds(0.4);
    bench.Look("modes/explorer/classic_after_hit_time", ON_STAGE);
    EXPECT_LT(world.Server().bossLife, before);

    // Takes life away if there is more than 12'000 but never gives any back, so the rest of the
    // song is enough to win.
    world.Server().bossLife = std::min(world.Server().bossLife, 12'000u);
    ASSERT_TRUE(Dancer(bench).DanceUntil([] { return Scene::FindFirst<PlayLoop>()->HasEnded(); }, 60));
    // Only in the dealers' turns did the player have anything to dance.
    for (auto [mission, grade] : OwnGrades(scores)) EXPECT_EQ(grade > 0, mission % 2 == 1) << mission;
    bench.StepSeconds(3);
    bench.Look("modes/explorer/classic_won", ON_STAGE);
    world.LookAtResult("modes/explorer/classic_result");
    world.CloseResult();
    SongWorld::ExpectNothingLeft(OWN_OBJECTS);
}

TEST(ExplorerWalk, AHealersTeamFallsAndTheSongEndsInGrey) {
    ExplorerWorld world(EXPLORER_BUBBLE, Fight::HEALER);
    Bench& bench = world.bench;
    for (Fight::Team& team : world.Server().teams) team.life = 4;
    ASSERT_TRUE(world.DanceUntilShown("State/Picture", "Explorer_outrage_heal"));
    bench.StepSeconds(0.2);
    bench.SavePicture("screens/modes/explorer/bubble_healed_now");
    bench.Look("modes/explorer/bubble_healed", ON_STAGE);
    ASSERT_TRUE(Dancer(bench).DanceUntil(ExplorerWorld::IsHitTime, 60));
    bench.StepSeconds(0.5);
    bench.Look("modes/explorer/bubble_hit_time", ON_STAGE);
    world.TapUntilOver();
    bench.StepSeconds(1.5);

    // The player's team comes first, so they fall while the two other teams keep the fight going.
    world.TellLives({0, 5, 5});
    bench.StepSeconds(1.5);
    bench.Look("modes/explorer/bubble_fallen", ON_STAGE);
    EXPECT_TRUE(PlayerInfo::Inst()->IsDied);
    EXPECT_TRUE(CharManager_Ingame::Find()->GetCharCtrl(0)->m_isZombie);
    world.TellLives({0, 0, 0});
    ASSERT_TRUE(Scene::FindFirst<PlayLoop>()->HasEnded());
    bench.StepSeconds(3);
    bench.Look("modes/explorer/bubble_lost", ON_STAGE);
    EXPECT_EQ(world.Shown("State/Picture"), "rank_result_lose");
    world.LookAtResult("modes/explorer/bubble_result");
    world.CloseResult();
    SongWorld::ExpectNothingLeft(OWN_OBJECTS);

    // The next fight begins with new life.
    world.Launch();
    world.WaitForSong();
    EXPECT_FALSE(PlayerInfo::Inst()->IsDied);
    world.DanceTo(4);
    EXPECT_EQ(bench.Get<Sprite>("Teams/A/Base/Heart2").FillAmount(), 1);

    // In the middle of the player's own turn, which then counts for nothing.
    auto isOwnTurn = [] {
        Ref<BubbleManager> loop = BubbleManager::Inst();
        // Healers have the even missions.
        return loop->IsPlayingKeynote() && loop->GetCurrentMission() % 2 == 0;
    };
    ASSERT_TRUE(Dancer(bench).DanceUntil(isOwnTurn, 60));
    // TellLives reaches the clients alone, so the server's own team is set to 0 as well.
    world.Server().teams[0].life = 0;
    world.TellLives({0, 5, 5});
    // Listening starts after the fall, so the first own grade heard is that of the turn it
    // interrupted.
    Heard scores(EventHub::OnScoreExplorer);
    Heard cheers(EventHub::OnJudge_Wow);
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return !OwnGrades(scores).empty(); }, 30));
    EXPECT_EQ(OwnGrades(scores).begin()->second, 0);
    EXPECT_EQ(cheers.Count(), 0);
}

TEST(ExplorerWalk, RuzizozIsBeaten) {
    ExplorerWorld world(EXPLORER_RUZIZOZ_CLASSIC, Fight::DEALER);
    Bench& bench = world.bench;
    bench.StepSeconds(3.5);
    bench.Look("modes/explorer/ruzizoz_entrance", ON_STAGE);
    // In this mode life is the charge, and 2 is still below the strike at 4.
    for (Fight::Team& team : world.Server().teams) team.life = 2;
    ASSERT_TRUE(Dancer(bench).DanceUntil(ExplorerWorld::IsHitTime, 60));
    // Goes straight to the gauge and lets no time pass, so that the picture shows it partly filled
    // while the clock still runs.
    for (int i = 0; i < 30; ++i) Scene::FindFirst<TapGauge>()->Tap();
    bench.Look("modes/explorer/ruzizoz_hit_time", ON_STAGE);
    world.TapUntilOver();
    bench.StepSeconds(1.4);
    bench.Look("modes/explorer/ruzizoz_after_hit_time", ON_STAGE);
    world.Server().bossLife = 9'000;
    world.DanceToResult();
    // The player came with one star, and the win adds another.
    EXPECT_EQ(world.Own<Local::Career>().stars, 2u);
    world.CloseResult();
    SongWorld::ExpectNothingLeft(OWN_OBJECTS);
}

TEST(ExplorerWalk, RuzizozsHammerFallsAtTheHighestLevel) {
    ExplorerWorld world(EXPLORER_RUZIZOZ_BUBBLE, Fight::DEALER, 28);
    Bench& bench = world.bench;
    EXPECT_EQ(Explorer_MainManager::Level(), 28);
    // All but perfect is a failure now.
    ASSERT_TRUE(Dancer(bench, {.error = 0.08})
                    .DanceUntil([&] { return world.Shown("State/Picture") == "Monster_outrage_electric"; }, 60));
    bench.StepSeconds(0.2);
    bench.SavePicture("screens/modes/explorer/ruzizoz_charged_now");
    bench.Look("modes/explorer/ruzizoz_charged", ON_STAGE);
    // No team has reached 4 yet, so nobody is struck. The next news puts team B there, whose first
    // player is slot 2, and the last one puts all three there, which ends the fight.
    world.TellLives({3, 2, 1});
    bench.StepSeconds(0.5);
    bench.Look("modes/explorer/ruzizoz_electric", ON_STAGE);
    world.TellLives({3, 4, 1});
    bench.StepSeconds(1.2);
    bench.Look("modes/explorer/ruzizoz_hammer", ON_STAGE);
    EXPECT_TRUE(CharManager_Ingame::Find()->GetCharCtrl(2)->m_isZombie);
    world.TellLives({4, 4, 4});
    bench.StepSeconds(3);
    bench.Look("modes/explorer/ruzizoz_lost", ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
    SongWorld::ExpectNothingLeft(OWN_OBJECTS);
}

// ---- Bad days

// The boss holds out to the end, so that there is time for everything.
bool DanceWithoutEnd(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    auto strengthen = [&] {
        if (auto* fight = dynamic_cast<Fight*>(world.Room().game.get())) fight->bossLife = fight->fullLife;
    };
    return Dancer(world.bench).DanceUntil([&] { return strengthen(), condition(); }, limit);
}

TEST(ExplorerWalk, WhoMissesTheHitTimeStillCountsWithTheOthers) {
    ExplorerWorld world(EXPLORER_CLASSIC, Fight::DEALER);
    Heard scores(EventHub::OnScoreExplorer);
    std::vector<double> judged(world.Server().song.judgeTimes.begin(), world.Server().song.judgeTimes.end());
    // Takes the mission in the middle and is away around it. With nine judge times that is index
    // 4: the player dances until half a second before time 3 and is paused until time 5.
    size_t hitTime = judged.size() / 2;
    auto danceTo = [&](double time) {
        return DanceWithoutEnd(
            world, [=] { return SongWorld::PlayLength() >= time; }, 90);
    };
    ASSERT_TRUE(danceTo(judged[hitTime - 1] - 0.5));
    SongWorld::Pause(judged[hitTime + 1] - SongWorld::PlayLength());
    ASSERT_TRUE(danceTo(judged.back() + 0.5));
    // The map is sorted by mission, so its last key is the latest one graded. It must be the
    // song's last mission, which shows that the player is counted again after the gap.
    EXPECT_EQ(OwnGrades(scores).rbegin()->first, judged.size() - 1);
}

// Also serves as isCeremony below, hence the world it does not use. The picture may not exist yet,
// which counts as no outcome; winning and losing both begin with rank_result.
bool IsOutcomeShown(SongWorld&) {
    Ref<SceneObject> picture = Scene::Find("State/Picture");
    return picture && picture->Get<Sprite>()->Alpha() > 0 &&
           picture->Get<Sprite>()->SpriteName().starts_with("rank_result");
}

TEST(ExplorerWalk, WhoComesBackAfterTheSongSeesTheDefeat) {
    ExplorerWorld world(EXPLORER_CLASSIC, Fight::DEALER);
    world.DanceTo(5);
    // Long enough for the song to be over on return. The defeat must then be up although the game
    // server has received no message 323.
    SongWorld::Pause(200);
    world.bench.StepSeconds(2);
    EXPECT_TRUE(IsOutcomeShown(world));
    EXPECT_TRUE(world.servers.Game.Received(323).empty());
    world.WaitForResult();
    world.CloseResult();
}

// Describes a fight to the shared tests: how to keep it going, how to tell a hit time and the
// outcome, and which objects must not stay behind. Dancing goes through DanceWithoutEnd, or an
// early win could end the song before a test gets to its moment.
GameAtRisk AnyFight(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    .play = DanceWithoutEnd,
                    .leadIn = 8,
                    .isDanceTime = [](SongWorld&) { return ExplorerWorld::IsHitTime(); },
                    .isCeremony = IsOutcomeShown,
                    .expectPlaying = [](SongWorld&) { EXPECT_TRUE(Explorer_MainManager::Find()); },
                    .ownObjects = OWN_OBJECTS,
                    .questions = 1,
                    .needsAnswer = true};
    // These bodies begin with the subtype, without the mode. They are long enough for the layouts
    // in the channel tests, so it is their values that are strange: team and class 9, slots 200
    // and 77, grade 99. The scores carry the extra byte of the Ruzizoz modes.
    BodyWriter secondRoster = BodyWriter().U8(1).U32(5).U8(1).U32(1).U8(9).U8(9);
    BodyWriter unknownSlot = BodyWriter().U8(3).U8(200).U32(9).U32(9).U8(99).U32(9).U32(9).U8(9).U8(9);
    BodyWriter unknownGrade = BodyWriter().U8(3).U8(0).U32(9).U32(9).U8(99).U32(9).U32(9).U8(1).U8(1);
    BodyWriter unknownTaps = BodyWriter().U8(2).U32(4'000'000'000).U8(77).U8(255).U8(255);
    game.strangeMessages = {BodyWriter().U8(1).U32(0).U8(0), secondRoster, unknownSlot, unknownGrade, unknownTaps};
    return game;
}
SURVIVES(ExplorerClassic, ExplorerWorld, AnyFight(EXPLORER_CLASSIC))
SURVIVES(ExplorerBubble, ExplorerWorld, AnyFight(EXPLORER_BUBBLE))
SURVIVES(RuzizozClassic, ExplorerWorld, AnyFight(EXPLORER_RUZIZOZ_CLASSIC))
SURVIVES(RuzizozBubble, ExplorerWorld, AnyFight(EXPLORER_RUZIZOZ_BUBBLE))

}  // namespace

// Fixes the mode in the type, so that the world can be made without arguments and WANDER can be
// given a plain type name.
template <GAMEMODE mode>
struct WanderedFight : TeamWorld {
    WanderedFight() : TeamWorld(mode) {}
};
using ClassicExplorerFight = WanderedFight<GAMEMODE::EXPLORER_CLASSIC>;
using BubbleRuzizozFight = WanderedFight<GAMEMODE::EXPLORER_RUZIZOZ_BUBBLE>;
// One mode for each boss, one in classic and one in bubble style.
WANDER(ExplorerClassic, ClassicExplorerFight, )
WANDER(RuzizozBubble, BubbleRuzizozFight, )
