/*
 * Checks the pool party's messages byte by byte in both directions, without its screen. Sent(345)
 * holds what the channel has written, while Tell(346, ...) hands it a body and Heard collects the
 * events that come of it. The byte after the mode tells the kind: 1 is for missions and 2 for
 * melons. The last test reads a result packet directly through a derived channel.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/pool_party/pool_party_channel.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using enum MISSION_JUDGE;
using PoolMessages = GameChannel;

// The values that the tests vary; Scores fills in the rest of a row with constants.
struct Row {
    uint8_t slot;
    uint32_t mission;
    uint8_t state;
};

// Four bytes of head (mode, kind and number of rows), then 15 bytes for each row.
BodyWriter Scores(const std::vector<Row>& rows) {
    BodyWriter body = BodyWriter().U16(uint16_t(DANGEROUS_POOL_CLASSIC)).U8(1).U8(uint8_t(rows.size()));
    for (const Row& row : rows) body.U8(row.slot).U32(row.mission).U32(700).U8(3).U32(9).U8(row.state);
    return body;
}

TEST_F(PoolMessages, APlayerReportsMissionsAndMelons) {
    for (GAMEMODE mode : {DANGEROUS_POOL_CLASSIC, WINTER_SURVIVAL_BUBBLE}) {
        Begin(mode).SendScore(2, 0x104, COOL, 0, 17);
        net->Channel<PoolPartyChannel>().ReqHitTime(1);
        // Numbers go low byte first, so 0x104 becomes 4, 1, 0, 0. COOL is the 3, and the fourth
        // argument of SendScore doesn't appear.
        EXPECT_THAT(Sent(345), ElementsAre(Bytes{uint8_t(mode), 0, 1, 2, 0, 0, 0, 4, 1, 0, 0, 3, 17, 0, 0, 0},
                                           Bytes{uint8_t(mode), 0, 2, 1}));
    }
    Begin(DANGEROUS_POOL_CLASSIC);
    // After Watch the same two calls must send nothing.
    Watch();
    net->SendScore(2, 300, COOL, 0, 17);
    net->Channel<PoolPartyChannel>().ReqHitTime(1);
    EXPECT_TRUE(Sent(345).empty());
}

TEST_F(PoolMessages, WhoIsNotNamedIsAsBefore) {
    Heard heard(EventHub::OnRecvScorePoolParty);
    Begin(DANGEROUS_POOL_CLASSIC);
    // Slots 6 and 255 lie past the six players. Their rows are skipped but still read to their
    // end, so the row of slot 3 is found, and its state 9 becomes UNKNOWN.
    Tell(346, Scores({{1, 4, 2}, {6, 4, 1}, {255, 4, 1}, {3, 4, 9}}));
    // Slot 3 isn't named here and keeps mission 4 from the first message, while slot 1 is
    // overwritten.
    Tell(346, Scores({{0, 5, 1}, {1, 5, 3}}));
    auto player = [](uint32_t mission, PoolState state) { return PoolPlayer{mission, 700, COOL, 9, state}; };
    using enum PoolState;
    ASSERT_EQ(heard.Count(), 2);
    EXPECT_THAT(std::get<0>(heard.All()[0]), ElementsAre(PoolPlayer(), player(4, IN_DANGER), PoolPlayer(),
                                                         player(4, UNKNOWN), PoolPlayer(), PoolPlayer()));
    EXPECT_THAT(std::get<0>(heard.All()[1]), ElementsAre(player(5, SAFE), player(5, FALLEN), PoolPlayer(),
                                                         player(4, UNKNOWN), PoolPlayer(), PoolPlayer()));
    EXPECT_EQ(scores.Count(), 0);  // they are for the stage only
}

TEST_F(PoolMessages, WhatIsCutShortCountsAsFarAsItGoes) {
    Heard heard(EventHub::OnRecvScorePoolParty);
    Heard melons(EventHub::OnRecvHitTimePoolParty);
    Begin(DANGEROUS_POOL_CLASSIC);
    Bytes body = Scores({{0, 4, 1}, {1, 4, 1}}).Bytes();
    // Of 4 + 2 * 15 = 34 bytes 32 are left. The second row lacks its state and one byte of the
    // number before it, and is dropped whole.
    body.resize(body.size() - 2);
    Tell(346, BodyWriter().Raw(body));
    ASSERT_EQ(heard.Count(), 1);
    EXPECT_EQ(std::get<0>(heard.Last())[0].mission, 4u);
    EXPECT_EQ(std::get<0>(heard.Last())[1], PoolPlayer());

    BodyWriter melon = BodyWriter().U16(uint16_t(DANGEROUS_POOL_CLASSIC)).U8(2).U8(4);
    // It ends after the slot, so no event may come of it; with the amount added, the next one
    // counts.
    Tell(346, melon);
    Tell(346, melon.U32(5000));
    EXPECT_THAT(melons.All(), ElementsAre(std::tuple(4, 5000u)));
}

TEST(PoolResult, NamesWhatMelonsWereWorth) {
    // Keeps the rows that RecvResult has parsed, in place of passing them on.
    struct Reader : PoolPartyChannel {
        void DeliverResult(const ResultRows& read) override { rows = read; }
        ResultRows rows;
    } reader;
    constexpr int PLAIN_ROW = 28;
    Packet packet;
    // Two rows are announced. The first has its 28 bytes and the four of 1050; the second has 31
    // of the 32 it needs and is left out.
    packet.Write(BodyWriter().U8(2).Raw(Bytes(PLAIN_ROW)).U32(1050).Raw(Bytes(PLAIN_ROW + 3)).Bytes());
    packet.BeginRead();
    reader.RecvResult(packet);
    ASSERT_EQ(reader.rows.size(), 1u);
    EXPECT_EQ(reader.rows[0]->GainBeat, 1050);
}

}  // namespace
