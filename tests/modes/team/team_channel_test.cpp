/*
 * Checks the bytes that the team modes exchange with the server and the events they turn into. A
 * test begins a mode, hands in a message 346 and listens to the hub, or lets the net object send
 * and reads the bytes of message 345. The mode decides the layout: Bubble has two more totals and
 * a message for crazy hits, and Classic numbers its reports by itself.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/team/judged_player.h"
#include "support/game_channel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using enum GAMEMODE;

// One player's part of a judgement, in the order in which it is written: sixteen bytes, as the
// flag takes one byte too.
struct Row {
    uint8_t slot;
    uint32_t mission, score;
    uint8_t grade;
    uint32_t combo;
    // One means still in the round. Zero and two are both read as out.
    uint8_t state;
    bool isJudged;
};

// State 2 marks the judgement that ends a round. The number of totals isn't written, so the reader
// must know from the mode whether four or six of them come before the count of rows.
BodyWriter Judgement(GAMEMODE mode, uint8_t state, const std::vector<uint32_t>& totals, const std::vector<Row>& rows) {
    BodyWriter body = BodyWriter().U16(uint16_t(mode)).U8(1).U8(state);
    for (uint32_t total : totals) body.U32(total);
    body.U8(uint8_t(rows.size()));
    for (const Row& row : rows)
        body.U8(row.slot).U32(row.mission).U32(row.score).U8(row.grade).U32(row.combo).U8(row.state).U8(row.isJudged);
    return body;
}

using TeamScores = GameChannel;

TEST_F(TeamScores, AJudgementGoesToTheBoardsAndEndsARound) {
    const std::pair<GAMEMODE, std::vector<uint32_t>> cases[] = {
        {TEAM_CLASSIC, {900, 800, 1, 0}},
        {ROTATION_TEAM_CLASSIC, {900, 800, 1, 0}},
        {TEAM_BUBBLE, {900, 800, 1, 0, 12, 5}},
        {ROTATION_TEAM_BUBBLE, {900, 800, 1, 0, 12, 5}},
    };
    // The rows are out of slot order on purpose, since they must arrive in the order sent. The
    // grade 200 is no known one and has to be read as a MISS.
    const std::vector<Row> rows{{4, 7, 900, 3, 21, 1, true}, {0, 7, 800, 0, 0, 0, false}, {2, 7, 0, 200, 0, 2, true}};
    for (const auto& [mode, totals] : cases) {
        SCOPED_TRACE(int(mode));
        Begin(mode);
        // The listeners are made anew for each state, so one event of each kind is expected every
        // time.
        for (uint8_t state : {0, 1, 2}) {
            Heard teams(EventHub::OnRecvTeamScore_TS);
            Heard players(EventHub::OnRecvScore_TS);
            Heard rounds(EventHub::OnRoundComplete);
            Tell(346, Judgement(mode, state, totals, rows));
            bool isOver = state == 2;
            ASSERT_EQ(std::pair(teams.Count(), players.Count()), std::pair(1, 1));
            EXPECT_EQ(teams.Last(), std::tuple(isOver, std::vector<int>(totals.begin(), totals.end())));
            const auto& [isComplete, judged] = players.Last();
            EXPECT_EQ(isComplete, isOver);
            using enum MISSION_JUDGE;
            EXPECT_THAT(judged, ElementsAre(JudgedPlayer{4, 7, 900, COOL, 21, false, true},
                                            JudgedPlayer{0, 7, 800, MISS, 0, true, false},
                                            JudgedPlayer{2, 7, 0, MISS, 0, true, true}));
            EXPECT_EQ(rounds.Count(), isOver);
        }
    }
}

// The missions that a round's end has left out are not counted.
TEST_F(TeamScores, AClassicReportIsNumberedByTheLastJudgement) {
    Begin(TEAM_CLASSIC);
    // Sends a report as mission 99 and returns the number that went out instead, from the low byte
    // of its mission field. Minus one stands for anything but a single report of sixteen bytes.
    auto numberOfReport = [&] {
        sent.clear();
        net->SendScore(99, 300, MISSION_JUDGE::WOW, 0, 8);
        const std::vector<Bytes>& reports = Sent(345);
        return reports.size() == 1 && reports[0].size() == 16 ? int(reports[0][3]) : -1;
    };
    // The slots are counted up from zero in the order of the pairs.
    auto judge = [&](std::vector<std::pair<uint32_t, bool>> missions) {
        std::vector<Row> rows;
        for (auto [mission, isJudged] : missions) rows.push_back({uint8_t(rows.size()), mission, 0, 3, 0, 1, isJudged});
        Tell(346, Judgement(TEAM_CLASSIC, 1, {0, 0, 0, 0}, rows));
    };
    EXPECT_EQ(numberOfReport(), 1);
    judge({{1, true}, {1, true}});
    EXPECT_EQ(numberOfReport(), 2);
    // One row was not judged, and the number goes from 2 to 4. The next judgement is about mission
    // 9 but moves it on by just one, to 5.
    judge({{4, true}, {4, true}, {3, false}});
    EXPECT_EQ(numberOfReport(), 4);
    judge({{9, true}, {9, true}});
    EXPECT_EQ(numberOfReport(), 5);
    // Low bytes come first: 44 and 1 are 300. Neither the 99 nor the zero before the combo is in
    // the report.
    EXPECT_THAT(sent[345], ElementsAre(Bytes{3, 0, 1, 5, 0, 0, 0, 44, 1, 0, 0, 4, 8, 0, 0, 0}));
}

TEST_F(TeamScores, ABubbleReportCarriesTheMissionAndTheCrazyHitsComeOneByOne) {
    Begin(TEAM_BUBBLE).SendScore(6, 300, MISSION_JUDGE::COOL, 0, 8);
    // A crazy hit is just the mode and sub type 3; it names no player.
    net->SendCrazy();
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{9, 0, 1, 6, 0, 0, 0, 44, 1, 0, 0, 3, 8, 0, 0, 0}, Bytes{9, 0, 3}));

    Heard hits(EventHub::OnIncreaseCrazyCount);
    // Of these sub types 3 alone is a crazy hit, so one event is heard, for slot 5.
    for (uint8_t subType : {2, 3, 4}) Tell(346, BodyWriter().U16(9).U8(subType).U8(5));
    EXPECT_THAT(hits.All(), ElementsAre(std::tuple(5)));
}

TEST_F(TeamScores, WhatIsCutShortCountsAsFarAsItGoes) {
    Heard teams(EventHub::OnRecvTeamScore_TS);
    Heard players(EventHub::OnRecvScore_TS);
    Begin(TEAM_BUBBLE);
    // Three of Bubble's six totals. Without all of them neither the teams nor the players are told
    // anything.
    Tell(346, Judgement(TEAM_BUBBLE, 1, {1, 2, 3}, {}));
    EXPECT_EQ(teams.Count() + players.Count(), 0);

    // A byte left over after the last row is ignored.
    Tell(346, Judgement(TEAM_BUBBLE, 1, {1, 2, 3, 4, 5, 6}, {{1, 2, 3, 3, 4, 1, true}}).U8(7));
    std::vector<uint8_t> body = Judgement(TEAM_BUBBLE, 1, {1, 2, 3, 4, 5, 6}, {{1, 2, 3, 3, 4, 1, true}, {}}).Bytes();
    // Leaves 13 of the second row's 16 bytes. The count still says two, but just the complete
    // first row is passed on.
    body.resize(body.size() - 3);
    Tell(346, BodyWriter().Raw(body));
    ASSERT_EQ(players.Count(), 2);
    for (const auto& heard : players.All()) EXPECT_EQ(std::get<1>(heard).size(), 1u);
}

TEST_F(TeamScores, ASpectatorOnlyReads) {
    Watch();
    for (GAMEMODE mode : {TEAM_CLASSIC, TEAM_BUBBLE}) {
        Begin(mode).SendScore(1, 300, MISSION_JUDGE::COOL, 0, 8);
        net->SendCrazy();
        EXPECT_THAT(Sent(345), IsEmpty());
    }
}

}  // namespace
