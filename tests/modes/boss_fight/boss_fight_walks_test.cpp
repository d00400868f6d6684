/*
 * Plays boss fights from the landing to the result, with a simulated server behind the client.
 * BossWorld launches the song, may change the boss's life in the server's fight, and then waits
 * for the song; the walks dance, tap or stand still until the screen reaches the phase they need.
 * That life sets the course: with 300'000 the boss falls within the song, 5'000'000 leaves time
 * for hit times and deaths, and 50'000'000 outlasts the song. The hardship and wander suites at
 * the end build on the same world.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/ui/label.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/boss_fight/boss_fight.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using ePhase = DefeatMonster_UIManager::ePhase;

// What lies over the stage goes where its dancers go.
const std::vector<std::string> ON_STAGE{"NameTag", "Lv. ", "Damage/"};

// A fight whose boss may be given less life than usual, before the clients ask for it.
class BossWorld : public SongWorld {
public:
    explicit BossWorld(Options options, Start start = Start::AtOnce) : BossWorld(std::move(options), 0, start) {}
    // The base is always told Start::Later, as it would otherwise launch before the life can be
    // changed. If the caller asks for Start::Later too, launching is left to them and life is not
    // applied. A life of 0 keeps the server's own.
    BossWorld(Options options, uint32_t life, Start start = Start::AtOnce)
        : SongWorld(WithSong(std::move(options)), Start::Later) {
        if (start == Start::Later) return;
        Launch();
        // Both numbers are set together, so that the boss begins unhurt. This must follow Launch,
        // as it needs the running fight.
        if (life > 0) Fight().bossLife = Fight().fullLife = life;
        WaitForSong();
    }

    // Throws std::bad_cast if the room is playing some other game.
    Local::BossFight& Fight() { return dynamic_cast<Local::BossFight&>(Game()); }
    // Uses the screen without asking whether there is one, so call it only while the fight's
    // screen exists.
    static ePhase Phase() { return DefeatMonster_UIManager::Find()->Phase(); }
    bool DanceUntil(ePhase phase, Dancer::Manner manner = {}) {
        return Dancer(bench, std::move(manner)).DanceUntil([phase] { return Phase() == phase; });
    }
    // With two fingers, as fast as a person can.
    void TapUntilOver() {
        // The condition does the tapping itself. Each round presses two fingers and lets both go
        // again, so that the next press is a new tap: four steps for two taps. After 30 seconds it
        // gives up without telling the caller.
        bench.StepUntil(
            [&] {
                bench.Press({500, 300});
                bench.Press({700, 300}, 1);
                bench.Step(2);
                bench.Release({500, 300});
                bench.Release({700, 300}, 1);
                bench.Step(2);
                return Phase() != ePhase::HITTIME;
            },
            30);
    }

private:
    static Options WithSong(Options options) {
        // Kept aside first, because options.choose is replaced on the next line and the new
        // function still calls the old one. Song 4 is set before that call, so a caller who picks
        // a song has the last word.
        auto chosen = options.choose;
        options.choose = [chosen](Local::RoomOptions& room) {
            room.song = 4;
            if (chosen) chosen(room);
        };
        return options;
    }
};

class BossWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == MONSTER_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/boss_fight/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
    // Experience and beat, as the result shows them.
    static std::pair<int, int> OwnRewards(Bench& bench) {
        // Looks through up to six rows. The nickname is compared with the end of the text, which
        // allows for something in front of it. If no row is the player's, the answer is {0, 0}.
        for (int row = 0; row < 6; ++row) {
            auto text = [&](const char* what) {
                return bench.Get<Label>(fmt::format("GAMERESULT/Content/Row{}/{}", row, what)).Text();
            };
            if (text("Nickname").ends_with(PlayerInfo::Inst()->m_Nickname))
                return {std::stoi(text("Exp")), std::stoi(text("Beat"))};
        }
        return {};
    }
};
INSTANTIATE_TEST_SUITE_P(, BossWalk, testing::Values(MONSTER_CLASSIC, MONSTER_BUBBLE),
                         [](const auto& mode) { return mode.param == MONSTER_CLASSIC ? "Classic" : "Bubble"; });

TEST_P(BossWalk, ItLandsRagesAndFalls) {
    BossWorld world({.computers = 3, .mode = GetParam()}, 300'000);
    Bench& bench = world.bench;
    // Noted before the fight, since the result shows only the gain: after the restart the player
    // must own money + beat.
    int money = PlayerInfo::Inst()->GameMoney();
    bench.StepSeconds(1);
    bench.Look(Picture("warning"), ON_STAGE);
    // These are pauses between pictures, not points in time. They add up to 4.2 seconds, so the
    // landing has been followed to 5.2 seconds in all.
    for (double second : {2.6, 0.3, 0.3, 0.4, 0.6}) {
        bench.StepSeconds(second);
        bench.SavePicture(fmt::format("screens/{}_{:.0f}", Picture("landing"), 10 * second));
    }
    if (!IsClassic()) {  // whose music begins two seconds later
        bench.StepSeconds(1.8);
        bench.Look(Picture("wait"), ON_STAGE);
    }
    ASSERT_TRUE(bench.StepUntil([] { return SongWorld::PlayLength() > 0; }, 12));
    world.DanceTo(3);
    bench.Look(Picture("dance"), ON_STAGE);

    // Listens only from here on, so that the dancing below waits for a fresh hit.
    Heard damage(EventHub::OnDamagedMonster);
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return damage.Count() > 0; }));
    bench.StepSeconds(0.3);
    bench.SavePicture("screens/" + Picture("damage"));
    // The phases are awaited in the order in which the fight brings them. DanceUntil sees only the
    // current one, so swapping the waits could mean waiting for a phase that has already passed.
    ASSERT_TRUE(world.DanceUntil(ePhase::OUTRAGE));
    bench.StepSeconds(0.7);
    bench.Look(Picture("rage"), ON_STAGE);
    ASSERT_TRUE(world.DanceUntil(ePhase::BLOCKED));
    bench.StepSeconds(0.2);
    bench.SavePicture("screens/" + Picture("blocked"));
    ASSERT_TRUE(world.DanceUntil(ePhase::WIN));
    EXPECT_EQ(world.Fight().bossLife, 0u);
    bench.StepSeconds(1.5);
    bench.Look(Picture("won"), ON_STAGE);
    // After a win no 323 has reached the server, unlike in a bomb match, where exactly one is
    // expected.
    EXPECT_TRUE(world.servers.Game.Received(323).empty());
    ASSERT_TRUE(bench.StepUntil(SongWorld::ShowsResult, 10));
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // Has to be read before CloseResult, while the rows are still there. The restart further down
    // then shows that both gains were stored.
    auto [exp, beat] = OwnRewards(bench);
    world.CloseResult();
    SongWorld::ExpectNothingLeft({"M_S_Camera_Monster", "Boss", "Monster"});
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, exp);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), money + beat);
}

TEST_P(BossWalk, ARageHitsWhoeverStandsStill) {
    BossWorld world({.computers = 3, .mode = GetParam()}, 300'000);
    ASSERT_TRUE(world.DanceUntil(ePhase::OUTRAGE));
    // A reference into the server's map, so it follows each loss, while before keeps the old
    // count.
    uint32_t& lives = world.Fight().lives.at(PlayerInfo::Inst()->m_UID);
    uint32_t before = lives;
    // No Dancer is at work here: time passes without a key being pressed, and the rage must
    // therefore cost a life.
    ASSERT_TRUE(world.bench.StepUntil([] { return BossWorld::Phase() == ePhase::DAMAGED; }, 40));
    EXPECT_LT(lives, before);
    world.bench.StepSeconds(0.2);
    world.bench.SavePicture("screens/" + Picture("hit"));
}

TEST_P(BossWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(GetParam());
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("room"), {"runs into"});
    world.StartSong();
    auto& fight = dynamic_cast<Local::BossFight&>(world.Game());
    Dancer(world.bench, {.error = 0.06})
        .DanceUntil(
            [&] {
                // The screen may be missing when this is asked, so it is looked up each time. WIN
                // and every phase after it in the enum end the dancing; the boss's life below then
                // tells how the fight went.
                Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find();
                return screen && screen->Phase() >= ePhase::WIN;
            },
            200);
    EXPECT_EQ(fight.bossLife, 0u);  // somebody who plays well wins
    EXPECT_GT(fight.lives.at(PlayerInfo::Inst()->m_UID), 0u);
    world.DanceToTheLobby();
}

TEST_P(BossWalk, AllTapInAHitTime) {
    BossWorld world({.computers = 2, .mode = GetParam()}, 5'000'000);
    Bench& bench = world.bench;
    ASSERT_TRUE(world.DanceUntil(ePhase::HITTIME));
    bench.StepSeconds(0.5);
    // A pause in the middle must not end the hit time: the picture and the taps that follow need
    // it still running.
    SongWorld::Pause(0.6);
    bench.StepSeconds(0.5);
    bench.Look(Picture("hit_time"), ON_STAGE);
    float rate = 0;
    // Different keys count as taps. Each press must lift the gauge above the rate before it,
    // starting from 0.
    for (Key finger : {Key::Space, Key::Left}) {
        bench.PressKey(finger);
        EXPECT_GT(Scene::FindFirst<TapGauge>()->Rate(), rate) << int(finger);
        rate = Scene::FindFirst<TapGauge>()->Rate();
    }
    // Taken while the hit time still runs. The second after its end gives the report time to reach
    // the server and cost the boss life.
    uint32_t before = world.Fight().bossLife;
    world.TapUntilOver();
    bench.StepSeconds(1);
    EXPECT_LT(world.Fight().bossLife, before);
    bench.SavePicture("screens/" + Picture("after_hit_time"));
    world.DanceToResult();
    world.CloseResult();
}

TEST_P(BossWalk, WhoWatchesSeesTheHitTimesToo) {
    BossWorld world({.computers = 4, .mode = GetParam(), .isMaster = false, .role = Local::Role::Spectator}, 5'000'000);
    EXPECT_TRUE(world.DanceUntil(ePhase::HITTIME));
}

TEST_P(BossWalk, WhoDiesBecomesAGraveStoneAndTheLastOneLoses) {
    BossWorld world({.computers = 2, .mode = GetParam()}, 5'000'000);
    Bench& bench = world.bench;
    uint32_t own = PlayerInfo::Inst()->m_UID;
    world.DanceTo(2);
    // The player has one life left and does not dance from here on, so the next loss is the last.
    // The others get the full number and keep the fight going meanwhile.
    for (auto& [uid, left] : world.Fight().lives) left = uid == own ? 1 : Local::BossFight::LIVES;
    Heard deaths(EventHub::OnDied);
    ASSERT_TRUE(bench.StepUntil([&] { return deaths.Count() > 0; }, 60));
    bench.StepSeconds(2.5);
    bench.Look(Picture("grave"), ON_STAGE);
    EXPECT_TRUE(CharManager_Ingame::Find()->GetCharCtrl(0)->m_isZombie);
    EXPECT_TRUE(PlayerInfo::Inst()->IsDied);
    for (auto& [uid, left] : world.Fight().lives) left = uid == own ? 0 : 1;
    std::vector<GameAccount*> others;
    // Gathered first, so that no Leave changes the list while it is being walked. Once they are
    // gone only the dead player is left, and the fight must be lost although the others still had
    // a life each.
    for (Local::Member& member : world.Room().members)
        if (member.IsComputer()) others.push_back(&member.account);
    for (GameAccount* account : others) world.servers.Get<Local::Rooms>().Leave(*account);
    ASSERT_TRUE(bench.StepUntil([] { return BossWorld::Phase() == ePhase::LOSE; }, 10));
    bench.StepSeconds(1);
    bench.Look(Picture("lost"), ON_STAGE);
    ASSERT_TRUE(bench.StepUntil(SongWorld::ShowsResult, 10));
    world.CloseResult();
}

TEST_P(BossWalk, TheSongEndsBeforeTheBoss) {
    BossWorld world({.computers = 2, .mode = GetParam()}, 50'000'000);
    // With 100 lives each and a boss far too strong to fall, only the end of the song can decide
    // the fight.
    for (auto& [uid, left] : world.Fight().lives) left = 100;
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([] {
        Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find();
        return screen && screen->Phase() == ePhase::LOSE;
    }));
    world.bench.StepSeconds(1);
    world.bench.Look(Picture("draw"), ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
}

TEST_P(BossWalk, WithoutItsBossThereIsNoFight) {
    BossWorld world({.computers = 1, .mode = GetParam()}, SongWorld::Start::Later);
    world.bench.AllowErrors("");
    // Must be arranged before Launch, hence Start::Later: the boss's set is answered with 404, and
    // the player has to get a message and a way back to the lobby.
    world.content->Misbehave("/set/set_monster", {.status = 404});
    world.Launch();
    ASSERT_TRUE(world.Shows("Popup_Ok/Close", 60));
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.IsInLobby());
}

GameAtRisk BossFight(GAMEMODE mode) {
    // The strange bodies begin with the sub type. One ends right after it, others name slots such
    // as 77 or 200, a judge of 99 or a rate of 255. The last has 23 bytes after its sub type, as
    // many as a Classic mission, though its single byte stands at the end and not behind the
    // judge.
    return {
        .mode = mode,
        .leadIn = 8,
        .isDanceTime = [](SongWorld&) { return BossWorld::Phase() == ePhase::HITTIME; },
        .isCeremony = [](SongWorld&) { return DefeatMonster_UIManager::Find() && BossWorld::Phase() >= ePhase::WIN; },
        .questions = 1,
        .needsAnswer = true,
        .strangeMessages = {BodyWriter().U8(1), BodyWriter().U8(1).U32(0).U32(0),
                            BodyWriter().U8(2).U32(7).U8(200).U8(255),
                            BodyWriter().U8(2).U32(4'000'000'000).U8(1).U8(9), BodyWriter().U8(4).U32(1).U8(99).U8(99),
                            BodyWriter().U8(3).U32(9).U8(77).U32(1).U32(1).U8(99).U32(1).U32(1).U8(0)}};
}
SURVIVES(BossClassic, BossWorld, BossFight(MONSTER_CLASSIC))
SURVIVES(BossBubble, BossWorld, BossFight(MONSTER_BUBBLE))

}  // namespace

// Carries the mode in the type, so that the world can be built without arguments. No life is
// given, so the boss keeps the server's own.
template <GAMEMODE mode>
struct WanderedBossFight : BossWorld {
    WanderedBossFight() : BossWorld({.computers = 3, .mode = mode}) {}
};
using ClassicBossFight = WanderedBossFight<GAMEMODE::MONSTER_CLASSIC>;
using BubbleBossFight = WanderedBossFight<GAMEMODE::MONSTER_BUBBLE>;
WANDER(ClassicBossFight, ClassicBossFight, )
WANDER(BubbleBossFight, BubbleBossFight, )
