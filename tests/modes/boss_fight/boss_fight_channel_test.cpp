/*
 * Checks the boss fight's messages in both directions, byte by byte and without a stage. Begin
 * picks the mode; calls on net must then give the exact bodies of message 345, and bodies handed
 * to Tell as message 346 must come out as events. Both messages open with the mode as U16 and a
 * sub type.
 */
#include "modes/boss_fight/boss_fight_channel.h"

#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using BossFightMessages = GameChannel;

BodyWriter Head(GAMEMODE mode, uint8_t subType) {
    return BodyWriter().U16(uint16_t(mode)).U8(subType);
}

TEST_F(BossFightMessages, AskForTheLivesAndReport) {
    Begin(MONSTER_CLASSIC);
    net->ReqModeInitialize();
    net->SendScore(3, 800, MISSION_JUDGE::COOL, 5, 7);
    net->Channel<BossFightChannel>().ReqHitTime(0.999f);
    // 800 goes out lowest byte first, as 32, 3, 0, 0 (3 * 256 + 32). The rate 0.999 becomes 99: it
    // is cut off, not rounded up to a full gauge. Classic has one byte more than Bubble, between
    // the judge and the closing 7.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{41, 0, 1}, Bytes{41, 0, 3, 3, 0, 0, 0, 32, 3, 0, 0, 3, 0, 7, 0, 0, 0},
                                       Bytes{41, 0, 2, 99}));
    Begin(MONSTER_BUBBLE).SendScore(3, 800, MISSION_JUDGE::ALL_WOW, 0, 7);
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{40, 0, 3, 3, 0, 0, 0, 32, 3, 0, 0, 6, 7, 0, 0, 0}));

    // Whoever watches still asks for the lives, but neither the score nor the hit time is sent.
    Watch();
    Begin(MONSTER_BUBBLE).ReqModeInitialize();
    net->SendScore(3, 800, MISSION_JUDGE::COOL, 0, 7);
    net->Channel<BossFightChannel>().ReqHitTime(1);
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{40, 0, 1}));
}

TEST_F(BossFightMessages, TheServersWordComesAsLivesDamageAndGrades) {
    Heard lives(EventHub::OnMonsterLife);
    Heard full(EventHub::OnInitializeMonsterLife);
    Heard own(EventHub::OnInitializeUserLife);
    Heard grades(EventHub::OnMonsterJudge);
    for (GAMEMODE mode : {MONSTER_CLASSIC, MONSTER_BUBBLE}) {
        Begin(mode);
        Tell(346, Head(mode, 1).U32(900'000).U32(5));
        EXPECT_EQ(std::pair(full.Last(), own.Last()), std::pair(std::tuple(900'000u), std::tuple(5u)));
        BodyWriter mission = Head(mode, 3).U32(884'000).U8(2).U32(4).U32(1200).U8(3);
        // Classic carries a byte here that reaches no event. The two numbers after it change
        // places on the way: 12 comes out last, 4 before it.
        if (mode == MONSTER_CLASSIC) mission.U8(77);
        Tell(346, mission.U32(12).U32(4));
        EXPECT_EQ(lives.Last(), std::tuple(884'000u));
        EXPECT_EQ(scores.Last(), std::tuple(4u, 1200u, 2, MISSION_JUDGE::COOL, 4, 12u));
        Tell(346, Head(mode, 4).U32(0).U8(4).U8(2));
        EXPECT_EQ(grades.Last(), std::tuple(MISSION_JUDGE::WOW, true));
    }
}

TEST_F(BossFightMessages, AHitTimeHurtsByHowFullTheGaugeWas) {
    Begin(MONSTER_CLASSIC);
    // Each step is tried on both sides of its edge. Only exactly 100 gives 20'000; 101 falls back
    // to 16'000. Below 25 no damage is told, though the boss's life still is.
    for (auto [rate, damage] : {std::pair(24, 0u),
                                {25, 8'000u},
                                {49, 8'000u},
                                {50, 12'000u},
                                {74, 12'000u},
                                {75, 16'000u},
                                {99, 16'000u},
                                {100, 20'000u},
                                {101, 16'000u}}) {
        SCOPED_TRACE(rate);
        Heard hits(EventHub::OnDamagedMonster);
        Heard lives(EventHub::OnMonsterLife);
        Tell(346, Head(MONSTER_CLASSIC, 2).U32(500'000).U8(1).U8(uint8_t(rate)));
        EXPECT_EQ(lives.Count(), 1);
        ASSERT_EQ(hits.Count(), damage > 0);
        if (damage > 0) EXPECT_EQ(hits.Last(), std::tuple(1, damage));
    }
}

TEST_F(BossFightMessages, ShortUnknownAndForeignOnesAreDropped) {
    Heard lives(EventHub::OnMonsterLife);
    Heard grades(EventHub::OnMonsterJudge);
    Begin(MONSTER_CLASSIC);
    // Five bytes follow the head, one too few for sub types 2 and 4. The Bubble message after the
    // loop is complete and dropped only for its mode.
    for (uint8_t subType = 0; subType < 9; ++subType) Tell(346, Head(MONSTER_CLASSIC, subType).U32(1).U8(1));
    Tell(346, Head(MONSTER_BUBBLE, 4).U32(0).U8(4).U8(2));
    EXPECT_EQ(lives.Count() + grades.Count() + scores.Count(), 0);
}

}  // namespace
