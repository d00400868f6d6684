/*
 * Tests the rules of song games without a client: pay, levels, records, ladder grades, the daily
 * challenge, the scores of computer dancers and the song data. Most of it runs on one room of two
 * computers, whose dancers are paid directly through PayForSong. Pay changes the accounts in the
 * world, so within a test each payment builds on the ones before. The last test loads the client's
 * own tables and holds each song against the servers' reading of it.
 */
#include <gmock/gmock.h>

#include "core/sound/music_records.h"
#include "data/tables/binary_data_reader.h"
#include "server/items/belongings.h"
#include "server/play/daily_challenge.h"
#include "server/play/song_game.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/couples.h"
#include "server/wardrobe/wardrobe.h"
#include "support/bench.h"
#include "support/every_table.h"
#include "support/sample_world.h"

namespace {

using namespace Local;

// A room without a client: whoever stands in it is paid as a player would be.
class SongRules : public testing::Test {
protected:
    // A fixed maximum turns scores into plain shares, so 50000 is half. Equal levels keep the
    // computers' own levels out of the pay.
    SongRules() {
        song.maxScore = 100000;
        for (Member& member : room.members) member.account.level = 1;
    }
    GameAccount& Dancer(int slot = 0) { return room.InSlot(Role::Player, slot)->account; }
    Reward Pay(uint32_t score, int beaten = 0, int slot = 0) {
        return PayForSong(room, song, {.uid = Dancer(slot).uid, .score = score}, beaten, true);
    }

    Bench bench;
    GameWorld world;
    // The room lives in the world and the song reads its tables, so both must be declared after
    // it.
    Room& room = world.Get<ComputerPlayers>().OpenRoom(1, {.mode = Mode::CLASSIC}, 2);
    SongSheet song{world.Tables, Style::Classic, 4};
};

TEST_F(SongRules, PaysForTakingPartForTheScoreAndForThoseLeftBehind) {
    struct Case {
        uint32_t score;
        int beaten;
        uint32_t premium;
        uint32_t exp, beat, ladder;
    };
    // The figures fit a fixed part of 60 experience, 50 beat and 2 points plus up to 120, 150 and
    // 8 by the share of the score: half gives 120, 125 and 6. Each dancer beaten adds 10, 20 and
    // 5. A score of 0 gets nothing, not even the fixed part, and one beyond the maximum counts as
    // the maximum. Premium 502 adds a fifth to experience and beat, but none to the ladder.
    for (Case one : {Case{0, 0, 0, 0, 0, 0},
                     {50000, 0, 0, 120, 125, 6},
                     {100000, 5, 0, 230, 300, 35},
                     {4000000000, 0, 0, 180, 200, 10},
                     {50000, 0, 502, 144, 150, 6}}) {
        room.options.premium = one.premium;
        // The balance is read anew in each round because the same dancer is paid five times.
        uint32_t before = world.Of<Belongings>(Dancer()).beat;
        Reward reward = Pay(one.score, one.beaten);
        EXPECT_EQ(std::tuple(reward.exp, reward.beat, reward.ladderGain), std::tuple(one.exp, one.beat, one.ladder))
            << one.score;
        EXPECT_EQ(world.Of<Belongings>(Dancer()).beat, before + one.beat);
    }
}

// All that the things of a dancer promise, together: 100 % of 120 experience and 125 beat without them.
TEST_F(SongRules, PaysWhatBroochCollectionsAndCouplesPagePromise) {
    Belongings& own = world.Of<Belongings>(Dancer());
    // Accessories the account starts with could bring bonuses of their own and spoil the sums.
    std::erase_if(own.things, [](const OwnedThing& thing) { return thing.kind == ThingKind::ACCESSORY; });
    auto couples = [&]() -> std::vector<Couple>& { return world.Shared<Couples>().all; };
    couples().push_back({.uid = 1, .senderUid = Dancer().uid, .receiverUid = Dancer(1).uid});
    EXPECT_EQ(Pay(50000).exp, 120u);
    // The couple's points grow by the experience the dancer has earned.
    EXPECT_EQ(couples().back().senderPoints, 120u);

    couples().back().pose = 7;                                           // 1 % and 3 %
    world.Of<CollectionBook>(Dancer()).looks[1] = {{0, "a"}, {1, "b"}};  // of three
    OwnedThing& brooch = own.Add(ThingKind::ACCESSORY, 9000003);
    brooch.bonuses = {50, 20, 6, 3, 90};
    // The couple's 1 % makes 121.2 of 120, which is rounded down. The brooch isn't worn and the
    // collection lacks its third look, so neither adds anything.
    EXPECT_EQ(Pay(50000).exp, 121u) << "a brooch that isn't worn";
    brooch.isUsed = true;
    world.Of<CollectionBook>(Dancer()).looks[1][2] = "c";  // 2 % experience
    Reward reward = Pay(50000);
    // The percentages are added up before they are applied: 120 * (100 + 50 + 1 + 2) % = 183.6 and
    // 125 * (100 + 20 + 3) % = 153.75, both rounded down.
    EXPECT_EQ(std::pair(reward.exp, reward.beat), std::pair(183u, 153u));
    // The experience of the three payments, and 6 more from the third bonus of the brooch.
    EXPECT_EQ(couples().back().senderPoints, 120u + 121 + 183 + 6);
}

TEST_F(SongRules, ALevelAndAFullMagicGaugeComeOnce) {
    world.Of<Career>(Dancer()) = {.exp = 119, .magic = 700};
    EXPECT_EQ(Pay(50000).flags & (Reward::LEVEL_UP | Reward::MAGIC), 0u);  // 239 of 240, and 875

    Reward reward = Pay(50000);
    // Now the experience is 359 and past the 240. The gauge reaches 875 + 175 = 1050, is emptied
    // by 1000 and keeps the 50 checked below. Comparing the whole flags also shows that an equal
    // score sets no record.
    EXPECT_EQ(reward.flags, Reward::LEVEL_UP | Reward::MAGIC);
    EXPECT_EQ(Dancer().level, 2u);
    EXPECT_EQ(reward.magic, 50u);
    EXPECT_TRUE(world.Of<Belongings>(Dancer()).Find(reward.prize.kind, reward.prize.id));
}

TEST_F(SongRules, OnlyAHigherScoreIsARecord) {
    constexpr uint32_t BOTH = Reward::TOP_RECORD | Reward::PERSONAL_BEST;
    // The first score is a record for the table and the dancer; the same score again is neither.
    // The other dancer's 500 is their own best but only equals the top, and 501 beats both.
    EXPECT_EQ(Pay(500).flags & BOTH, BOTH);
    EXPECT_EQ(Pay(500).flags & BOTH, 0u);
    EXPECT_EQ(Pay(500, 0, 1).flags & BOTH, Reward::PERSONAL_BEST);
    EXPECT_EQ(Pay(501, 0, 1).flags & BOTH, BOTH);
    EXPECT_EQ(Career::TopDancer(world, Style::Classic, 4), &Dancer(1));
    // Records are kept by style, so a Classic record leaves the Bubble one empty.
    EXPECT_EQ(Career::TopDancer(world, Style::Bubble, 4), nullptr);
}

TEST_F(SongRules, EachHundredLadderPointsAreAGradeThatStays) {
    struct Case {
        int gained;
        uint32_t points, grade;
    };
    // The cases build on each other: 99 + 130 = 229 and 229 - 150 = 79, where the grade stays at
    // 2. Another 100 less stops at 0 and doesn't wrap around. 5000 points reach the highest grade,
    // 10.
    for (Case one : {Case{99, 99, 1}, {130, 229, 2}, {-150, 79, 2}, {-100, 0, 2}, {5000, 5000, 10}}) {
        Career::AddLadderPoints(world, Dancer(), one.gained);
        EXPECT_EQ(world.Of<Career>(Dancer()).ladderPoints, one.points);
        EXPECT_EQ(world.Of<Badges>(Dancer()).ladderGrade, one.grade) << one.points;
    }
}

TEST_F(SongRules, TheDaysStagesHaveADjAndASongEach) {
    constexpr double DAY = 86'400;
    // Each turn of the loop moves the clock on by a day, so twelve different days are looked at.
    for (int day = 0; day < 12; ++day, Time::Advance(DAY)) {
        const ChallengeDay& today = world.Get<DailyChallenge>().Today();
        std::set<uint32_t> djs;
        std::set<std::string> sounds;
        for (const ChallengeStage& stage : today.stages) {
            djs.insert(stage.dj);
            const Row* song =
                world.Tables.Find(SongTable(today.IsClassic() ? Style::Classic : Style::Bubble), "ID", stage.song);
            // The sounds are compared and not the numbers of the songs, since several charts can
            // share one sound. The column with its name depends on the style.
            sounds.insert(song->Text(today.IsClassic() ? "Filename" : "AssetName"));
        }
        EXPECT_EQ(djs.size(), size_t(ChallengeDay::STAGES));
        EXPECT_EQ(sounds.size(), size_t(ChallengeDay::STAGES)) << "of type " << today.type;
    }
}

// Dances a whole song and gives the score of its last report, which is the total because the
// reports carry a running score. The missions must come without a gap, counted from the song's
// first.
uint32_t ComputersTotal(const SongSheet& song, double skill, std::mt19937& dice) {
    ComputerDancer computer(skill);
    ScoreReport last;
    for (size_t mission = 0; mission < song.judgeTimes.size(); ++mission) {
        last = computer.DanceNext(song, dice);
        EXPECT_EQ(last.mission, song.firstMission + mission);
    }
    return last.score;
}

TEST_F(SongRules, ComputersScoreByTheirSkill) {
    SongSheet bubble(world.Tables, Style::Bubble, 4);
    EXPECT_LT(ComputersTotal(bubble, 0.35, world.Dice), ComputersTotal(bubble, 0.95, world.Dice));
    // Without skill nothing is scored at all, whatever the dice say.
    EXPECT_EQ(ComputersTotal(bubble, 0, world.Dice), 0u);
    EXPECT_LT(ComputersTotal(song, 0.35, world.Dice), ComputersTotal(song, 0.95, world.Dice));
}

// The client's tables are worked out by the client's rules.
TEST_F(SongRules, EverySongIsWhatTheClientKnowsOfIt) {
    // This fills tables that belong to the whole program, so they are cleared again at the end of
    // the test.
    SampleWorld::LoadTables();
    for (auto [style, songs] : {std::pair(Style::Classic, &BinaryDataReader::dicMusicInfo_TableClassic),
                                {Style::Bubble, &BinaryDataReader::dicMusicInfo_TableBubble}}) {
        EXPECT_GT(songs->size(), 20u);
        for (const auto& [id, song] : *songs) {
            if (id == 0) continue;  // the one by chance
            SCOPED_TRACE(fmt::format("{} {}", song->m_AssetName, id));
            SongSheet sheet(world.Tables, style, uint32_t(id));
            EXPECT_EQ(int(sheet.maxScore), song->MaxScore);
            // The count is asserted because the next line takes the last element, which an empty
            // list doesn't have.
            ASSERT_EQ(int(sheet.judgeTimes.size()), song->MissionCount);
            // The last judgement has to fall before the song is over, or it would never be danced.
            EXPECT_LT(sheet.judgeTimes.back(), sheet.seconds);
        }
    }
    ClearTables();
}

}  // namespace
