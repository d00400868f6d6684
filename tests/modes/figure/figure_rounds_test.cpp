/*
 * Checks how a figure song is divided into rounds and breaks, how much its missions count, and
 * what this mode sends and receives. The round tests build a FigureRounds from a list of mission
 * lengths in beats and need no stage; Filled() answers for the round reached so far, so the order
 * of the Next() calls matters. The message tests go through GameChannel instead: they send a score
 * and compare the bytes, or tell a notice and look at the score it becomes.
 */
#include "modes/figure/figure_rounds.h"

#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/figure/figure_channel.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

// The first missions of the breaks.
std::vector<uint32_t> Breaks(int missions) {
    FigureRounds rounds(std::vector<int>(size_t(missions), 16));
    std::vector<uint32_t> breaks;
    // Starts at mission 1, so songs of 0 or 1 missions never enter the loop and only have to be
    // constructed.
    for (uint32_t mission = 1; mission < uint32_t(missions); ++mission) {
        if (!rounds.BeginsBreak(mission)) continue;
        breaks.push_back(mission);
        // Jumps over the break just found. With 18 missions the break at 3 moves the counter to 6,
        // which must be the round's total, and the loop goes on with 7.
        mission += RoundData::BREAK_MISSIONS;
        EXPECT_EQ(int(mission), rounds.Now().roundTotalKeynote);
        rounds.Next();
    }
    return breaks;
}

TEST(FigureRounds, TwoOfThreeEndInABreak) {
    EXPECT_THAT(Breaks(30), ElementsAre(7, 17));
    EXPECT_THAT(Breaks(31), ElementsAre(7, 17));
    EXPECT_THAT(Breaks(18), ElementsAre(3, 9));
    EXPECT_THAT(Breaks(12), ElementsAre(1, 5));
    for (int tooShort : {0, 1, 8, 11}) EXPECT_TRUE(Breaks(tooShort).empty()) << tooShort;
}

TEST(FigureRounds, LaterMissionsCountForMore) {
    struct Case {
        int missions;
        std::vector<uint32_t> lastOfEach;  // that counts once, and twice
    };
    // A zero says that no mission counts that little: of seven missions the first already counts
    // three times. Of 18, mission 4 counts once, 8 twice and 9 three times.
    for (const Case& it : {Case{30, {8, 16}}, Case{31, {8, 16}}, Case{18, {4, 8}}, Case{7, {0, 0}}}) {
        SCOPED_TRACE(it.missions);
        for (size_t part = 0; part < 2; ++part) {
            uint32_t last = it.lastOfEach[part];
            if (last > 0) EXPECT_EQ(FigureRounds::GetScoreMag(last, it.missions), int(part) + 1);
        }
        EXPECT_EQ(FigureRounds::GetScoreMag(it.lastOfEach[1] + 1, it.missions), 3);
    }
}

// Eighteen missions of 16 beats, two beats a second.
TEST(FigureRounds, TheBarFillsFromRoundToRound) {
    FigureRounds rounds(std::vector<int>(18, 16));
    constexpr double BEAT = 0.5, START = -4;
    struct Case {
        double playLength;
        bool isBreak;
        float filled;
    };
    // Four missions are 32 s; the break counts from the end of the fourth, a second early, to that of the seventh.
    for (const Case& it : {Case{0, false, 0}, Case{14, false, 0.5f}, Case{28, false, 1}, Case{40, false, 1},
                           Case{27, true, 0}, Case{39.5, true, 0.5f}, Case{52, true, 1}})
        EXPECT_FLOAT_EQ(rounds.Filled(it.playLength, START, BEAT, it.isBreak), it.filled) << it.playLength;
    // The second round starts after six missions of 8 s, less the 4 s before zero: 6 * 8 - 4 = 44.
    rounds.Next();
    EXPECT_FLOAT_EQ(rounds.Filled(44, START, BEAT, false), 0);  // after six missions
    rounds.Next();
    EXPECT_FLOAT_EQ(rounds.Filled(92, START, BEAT, false), 0);
    EXPECT_FLOAT_EQ(rounds.Filled(142, START, BEAT, false), 1);  // four beats after the last
}

TEST(FigureRounds, AShortSongIsASingleRound) {
    FigureRounds rounds(std::vector<int>(7, 16));
    EXPECT_EQ(rounds.Now().index, 1);
    // Seven missions and four more beats last 58 s; less the 4 s before zero that makes 54, so 27
    // is half.
    EXPECT_FLOAT_EQ(rounds.Filled(27, -4, 0.5, false), 0.5f);  // of 116 beats, less the start
    EXPECT_FLOAT_EQ(rounds.Filled(54, -4, 0.5, false), 1);
}

// ---- Messages

using FigureMessages = GameChannel;

TEST_F(FigureMessages, AReportNamesTheGradeBeforeThePoints) {
    Begin(GAMEMODE::FIGURE_CLASSIC).SendScore(2, 0x104, MISSION_JUDGE::WOW, 9, 17);
    // The mode in two bytes, the sub type, the first argument in four bytes, the grade, then 0x104
    // with its low byte first. The last two arguments, 9 and 17, aren't sent.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{55, 0, 1, 2, 0, 0, 0, 4, 4, 1, 0, 0}));
}

TEST_F(FigureMessages, EveryNoticeIsAScore) {
    Begin(GAMEMODE::FIGURE_CLASSIC);
    auto notice = [](uint8_t subType) { return BodyWriter().U16(55).U8(subType).U8(3).U32(7).U8(2).U32(900); };
    for (uint8_t subType : {1, 2, 9}) Tell(346, notice(subType));
    EXPECT_EQ(scores.Count(), 3);
    EXPECT_EQ(scores.Last(), std::tuple(7, 900, 3, MISSION_JUDGE::NORMAL, 0, 0));
    // Cut off before the grade and the points, so it must not become a score.
    Tell(346, BodyWriter().U16(55).U8(1).U8(3).U32(7));
    EXPECT_EQ(scores.Count(), 3);
}

TEST_F(FigureMessages, WithoutASongNothingIsObserved) {
    Watch();
    Heard observed(EventHub::OnSendScore_Observer);
    Begin(GAMEMODE::FIGURE_CLASSIC).SendScore(1, 100, MISSION_JUDGE::WOW, 0, 0);
    EXPECT_TRUE(Sent(345).empty());
    EXPECT_EQ(observed.Count(), 0);
}

}  // namespace
