/*
 * Plays the beat runner's stories, raids and duels on the test's server, partly with raw messages
 * sent as the player and partly through the client's net components. A test opens or enters a
 * room, starts a game, reports scores or notes, and compares what the callbacks were given with
 * the state of the room. The last tests build a VersusRun by hand or call its static draw, to
 * check the arithmetic of damage, gauge and fever apart from messages. Waits are counted in pumped
 * steps, 60 to a second.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "core/time/time_manager.h"
#include "games/ruradivove/net/net_component_ingame_versus.h"
#include "games/ruradivove/net/net_component_ruradivove.h"
#include "requests/rooms/net_component_ready.h"
#include "server/rooms/crowd.h"
#include "server/rooms/rooms_fixture.h"
#include "server/ruradivove/runner_records.h"
#include "server/ruradivove/versus_run.h"

using testing::ElementsAre;
using testing::FieldsAre;

namespace {

constexpr uint32_t DUEL = 54, STORY = 74, RAID = 75, SONG = 3;

// The player with one arcade coin, who asks as the beat runner's menu does.
class RunnerGames : public ServerRooms {
protected:
    // The base has to come first, as it prepares the account whose coins are set here. With a
    // single coin, a start shows as a fall to 0.
    void SetUp() override {
        ServerRooms::SetUp();
        Coins() = 1;
    }
    uint32_t& Coins() { return Own().coins[15]; }
    static BodyWriter Named(const std::string& password) {
        return BodyWriter().Text("RuraDivove", 60).U8(1).Text(password, 20);
    }
    // Creating names no song, so the options follow in a second message. The room is looked up at
    // once, which needs SendAsPlayer to have had its effect when it returns.
    Local::Room& Create(uint32_t mode) {
        SendAsPlayer(307, Named("secret").U32(mode));
        Choose(mode);
        return *Rooms().RoomOf(*account);
    }
    static void Choose(uint32_t mode) {
        BodyWriter options = BodyWriter().U8(1).Raw(Named("secret")).U32(0).U32(mode).U32(1).U32(SONG);
        SendAsPlayer(337, options.U8(1).U8(1).U8(1).U8(0).U8(0));
    }
    Local::Room& OpenDuelOfComputer() {
        Local::RoomOptions options{.isSecret = true, .password = "&QX_MANTLE%", .mode = DUEL, .song = SONG};
        return Computers().OpenRoom(1, options, 1);
    }
};

TEST_F(RunnerGames, AStoryTakesACoinAndNamesTheSongsBestRunners) {
    GameAccount& other = world.AddAccount("phone-2", "Ada", GameAccount::FEMALE);
    auto& records = world.Shared<Local::RunnerRecords>().songs;
    // Ada is both the first runner and the best one, with 5000. A better run replaces only the
    // second of these names.
    records[SONG] = {other.uid, other.uid, 5000};
    auto story = MakeRequest<NetComponent_RuraDivove>();
    std::vector<std::tuple<bool, int, std::string, std::string>> results;
    story->GameScore = {account ? PlayerInfo::Inst() : nullptr,
                        [&](bool success, int score, uint32_t, std::string first, uint32_t, std::string best) {
                            results.emplace_back(success, score, first, best);
                        }};
    Local::Room& room = Create(STORY);
    // One whole run, from the options to the end of the game. The last five steps let the answer
    // to the score arrive before the next run. A failed ASSERT leaves only this lambda, so the
    // runs after it would still be tried.
    auto run = [&](bool isCleared, int score) {
        Choose(STORY);
        SendAsPlayer(320);
        ASSERT_TRUE(PumpUntil([&] { return room.game != nullptr; }));
        SendAsPlayer(355, BodyWriter().U32(30));
        story->ReqGameScore(isCleared, score);
        SendAsPlayer(323);
        Pump(5);
    };
    Coins() = 3;
    run(false, 9000);
    run(true, 4000);
    run(true, 6000);
    // 9000 was not cleared and 4000 is below 5000, so only the cleared 6000 changes the best name.
    // A run costs its coin whether it is cleared or not, which takes 3 down to 0.
    EXPECT_THAT(results, ElementsAre(FieldsAre(false, 9000, "Ada", "Ada"), FieldsAre(true, 4000, "Ada", "Ada"),
                                     FieldsAre(true, 6000, "Ada", "춤꾼")));
    EXPECT_EQ(Coins(), 0u);
    SendAsPlayer(320);
    Pump(60);
    EXPECT_EQ(room.state, Local::Room::State::Waiting) << "there is no coin left";
}

TEST_F(RunnerGames, OfARaidNothingIsReportedSoItsRoomIsFreeAtOnce) {
    Local::Room& room = Create(RAID);
    SendAsPlayer(320);
    // The spent coin is the sign that the raid has begun, because the room may be waiting again
    // before the test sees its game.
    ASSERT_TRUE(PumpUntil([&] { return Coins() == 0; }));
    Pump(5);
    EXPECT_EQ(room.state, Local::Room::State::Waiting);
    Choose(STORY);
    EXPECT_EQ(room.options.mode, STORY);
}

TEST_F(RunnerGames, AComputerWaitsForADuelAndAnswersEachNote) {
    Local::Room& room = OpenDuelOfComputer();
    room.members.front().account.level = 1;  // which judges 1 each time
    SendAsPlayer(312, BodyWriter().U32(room.number).Text("wrong", 20).U8(1));
    EXPECT_EQ(room.members.size(), 1u);
    // This gets in although it has underscores where the room's password has other signs; the
    // wrong word above did not.
    SendAsPlayer(312, BodyWriter().U32(room.number).Text("_QX_MANTLE_", 20).U8(1));
    ASSERT_EQ(room.members.size(), 2u);
    EXPECT_FALSE(room.FreeSlot(Local::Role::Player)) << "nobody else can come in";

    auto duel = MakeRequest<NetComponent_IngameVersus>();
    std::vector<std::pair<uint16_t, std::vector<VersusJudgement>>> notes;
    std::vector<std::pair<int, int>> motions;
    duel->GameMode = {PlayerInfo::Inst(),
                      [&](uint16_t number, std::vector<VersusJudgement> sides) { notes.emplace_back(number, sides); }};
    duel->Motion = {PlayerInfo::Inst(), [&](uint8_t slot, uint8_t motion) { motions.emplace_back(slot, motion); }};
    auto ready = MakeRequest<NetComponent_Ready>();
    Heard starts(EventHub::OnGameStart);
    ready->Ready(true);
    ASSERT_TRUE(PumpUntil([&] { return starts.Count() == 1; }));
    // The corrected play time is still negative at the start: the song begins about six seconds
    // later.
    EXPECT_NEAR(-TimeManager::CorrectPlayTime(PlayerPrefsManager::GetStartTime(), 0), 6, 0.5);
    EXPECT_EQ(Coins(), 0u);

    duel->ReqGameMode(7, 7, 1);  // Crazy weighs 6
    duel->ReqGameMode(7, 7, 1);  // again
    duel->ReqGameMode(8, 0, 4);  // a long note, missed
    duel->ReqMotion(2);
    Pump(5);
    // Three notes were sent, but the repeated 7 is judged once.
    ASSERT_EQ(notes.size(), 2u);
    // Finds a side by its uid, so the expectations don't depend on the order of the sides. The uid
    // must belong to one of the two players.
    auto sideOf = [&](size_t note, uint32_t uid) {
        const auto& sides = notes[note].second;
        const VersusJudgement& side = *std::ranges::find(sides, uid, &VersusJudgement::uid);
        return std::tuple(int(side.judge), side.damage, int(side.hp), int(side.feverGauge));
    };
    uint32_t computer = room.members.front().Uid();
    EXPECT_EQ(notes[0].first, 7);
    // The computer's 1 against 6 costs it 5 for one beat, so 200 becomes 195. A note adds 3 to a
    // gauge and also the damage taken: 3 for the player, 8 for the computer. The missed long note
    // then costs the player 1 times 4 beats and lifts that gauge by 7, to 10.
    EXPECT_EQ(sideOf(0, account->uid), std::tuple(5, 0, 200, 3));
    EXPECT_EQ(sideOf(0, computer), std::tuple(1, -5, 195, 8));
    EXPECT_EQ(sideOf(1, account->uid), std::tuple(0, -4, 196, 10));
    EXPECT_EQ(sideOf(1, computer), std::tuple(1, 0, 195, 11));
    EXPECT_THAT(motions, ElementsAre(FieldsAre(0, 1), FieldsAre(0, 1))) << "the computer's, and not one's own";

    // Each note takes (6 - 1) * 2 = 10, or 20 in a fever. 195 is no multiple of ten, so the last
    // blow would go below zero and the hit points stop at 0. The bound of 60 ends the loop should
    // the game not end.
    for (uint16_t note = 20; room.game && note < 60; ++note) duel->ReqGameMode(note, 7, 2), Pump(2);
    EXPECT_EQ(notes.back().second[0].hp, 0);
    EXPECT_FALSE(room.game) << "who has no hit points left has lost";
}

// Somebody else may be looking for one too.
TEST_F(RunnerGames, ADuelIsLeftToPeopleForTwelveSeconds) {
    Local::Room& room = Rooms().Open(1, {.isSecret = true, .password = "&QX_MANTLE%", .mode = DUEL, .song = SONG});
    Rooms().Enter(room, {.account = *account}).hasArrived = true;
    world.Get<Local::Crowd>().FillPeoplesRooms();
    Pump(11 * 60);
    EXPECT_EQ(room.members.size(), 1u);
    // Sixteen seconds in all, which is past the twelve.
    Pump(5 * 60);
    EXPECT_EQ(room.members.size(), 2u);
}

// Two people, one of whom says nothing, and then leaves.
TEST_F(RunnerGames, WhoIsSilentForTenSecondsHasMissed) {
    Local::Room& room = OpenDuelOfComputer();
    Local::Member& silent = room.members.front();
    Rooms().Enter(room, {.account = *account});
    // The run is made by hand and kept here, so that its hit points can be read after each answer.
    auto run = std::make_shared<Local::VersusRun>(room);
    room.game = run;
    std::vector<int> answers;
    auto duel = MakeRequest<NetComponent_IngameVersus>();
    duel->GameMode = {PlayerInfo::Inst(),
                      [&](uint16_t number, std::vector<VersusJudgement>) { answers.push_back(number); }};
    silent.ear = nullptr;
    duel->ReqGameMode(1, 3, 1);
    Pump(590);
    EXPECT_THAT(answers, ElementsAre()) << "the other's song may have begun later";
    Pump(20);
    EXPECT_THAT(answers, ElementsAre(1));
    // The silent side counts as a miss: 3 against 0 over one beat takes 3 from 200.
    EXPECT_EQ(run->sides[0].hp, 197);

    duel->ReqGameMode(5, 0, 9);  // a long note, which the other may still hold
    // The note lasts nine beats, so the wait is longer than the ten seconds that were enough for a
    // short one. Its answer comes somewhere between 640 and 890 steps.
    Pump(640);
    EXPECT_THAT(answers, ElementsAre(1));
    Pump(250);
    EXPECT_THAT(answers, ElementsAre(1, 5));
    duel->ReqGameMode(6, 3, 1);
    Pump(5);
    silent.ear = [](uint16_t, BodyReader) {};
    Rooms().Leave(silent.account);
    duel->ReqGameMode(7, 3, 1);
    Pump(5);
    EXPECT_THAT(answers, ElementsAre(1, 5, 6, 7));
    // Note 5 was missed by both and cost nothing; notes 6 and 7 took 3 each from 197. Once the
    // other has left, nobody is waited for.
    EXPECT_EQ(run->sides[0].hp, 191);
}

TEST_F(RunnerGames, TheBetterJudgementHurtsAndAFullGaugeDoublesThat) {
    Local::Room& room = OpenDuelOfComputer();
    Rooms().Enter(room, {.account = *account});
    struct Case {
        int mine, other, beats;
        int myDamage, otherDamage;
    };
    // Each case has a new run, with 200 hit points and empty gauges. A 5 weighs 6 and the others
    // their own number; the difference times the beats is the damage of the weaker side. So 5
    // against 4 gives 2, and 3 against 2 over eight beats gives 8.
    for (const Case& one : {Case{5, 4, 1, 0, -2}, {3, 2, 8, 0, -8}, {0, 5, 1, -6, 0}, {4, 4, 5, 0, 0}}) {
        Local::VersusRun run(room);
        run.sides[0].judge = one.mine;
        run.sides[1].judge = one.other;
        run.Judge(one.beats);
        EXPECT_EQ(run.sides[0].damage, one.myDamage);
        EXPECT_EQ(run.sides[1].damage, one.otherDamage);
        EXPECT_EQ(run.sides[0].gauge, 3 - one.myDamage);
        EXPECT_EQ(run.sides[1].hp, 200 + one.otherDamage);
    }

    Local::VersusRun run(room);
    Local::VersusRun::Side &mine = run.sides[0], &other = run.sides[1];
    // Two short of full: 98 + 3 is cut to 100. The note that fills the gauge still does the plain
    // 3, and the next one does 6.
    mine.gauge = 98;
    mine.judge = 3;
    run.Judge(1);
    EXPECT_EQ(other.damage, -3);
    EXPECT_EQ(mine.gauge, 100);
    run.Judge(1);
    EXPECT_EQ(other.damage, -6);
    EXPECT_EQ(mine.gauge, 100);
    Pump(601);
    run.Judge(1);
    // The first note after the fever leaves the gauge empty instead of adding its 3; the one after
    // that counts as usual.
    EXPECT_EQ(mine.gauge, 0) << "a fever lasts ten seconds";
    run.Judge(1);
    EXPECT_EQ(other.damage, -3);
    EXPECT_EQ(mine.gauge, 3);
}

TEST_F(RunnerGames, ComputersJudgeAsWellAsTheirLevel) {
    const std::map<uint32_t, std::set<int>> grades = {{1, {1}},    {2, {1, 2}}, {3, {2}},  {6, {3, 4}},
                                                      {8, {4, 5}}, {9, {5}},    {10, {5}}, {50, {5}}};
    for (const auto& [level, expected] : grades) {
        std::set<int> drawn;
        for (int i = 0; i < 100; ++i) drawn.insert(Local::VersusRun::DrawJudgement(level, world.Dice));
        // The sets must be equal, so where two grades are expected both have to turn up within the
        // hundred draws. From level 9 on it is always 5.
        EXPECT_EQ(drawn, expected) << level;
    }
}

}  // namespace
