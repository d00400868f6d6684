/*
 * Checks the liar game's messages byte by byte, in both directions. Requests made on the channel
 * are compared with what was sent as 345; bodies built by hand are told as 346 and must reach the
 * RoundInitialization and RoundResult handlers as parsed structs. The final result comes as 347
 * and ends up in a ResultKeeper, which has to be added before the message is told.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "games/party/liar/net_component_liar.h"
#include "play/result/result_keeper.h"
#include "support/game_channel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr GAMEMODE LIAR = GAMEMODE::QUIZ_LIAR_GOLD;
const char* const MOMENT = "2026/12/27-18:30:05:250";

// What each 346 message begins with: 63 in two bytes, the subtype, and the time as text in a field
// of 60 bytes.
BodyWriter Head(uint8_t subType) {
    return BodyWriter().U16(63).U8(subType).Text(MOMENT, 60);
}

class LiarMessages : public GameChannel {
protected:
    NetComponent_Liar& Liar() { return net->Channel<NetComponent_Liar>(); }
    void AskAll() {
        Liar().ReqRoundInitialization();
        Liar().ReqBetting(LiarBet::Half);
        Liar().ReqVote(7);
        Liar().ReqVoteTime(180'000);
    }
};

TEST_F(LiarMessages, AreSentByPlayers) {
    Begin(LIAR);
    AskAll();
    // Numbers go low byte first: 180000 is 0x0002BF20 and is sent as 20 BF 02 00.
    const Bytes ROUND{63, 0, 1}, VOTE_TIME{63, 0, 8, 0x20, 0xBF, 2, 0};
    EXPECT_THAT(Sent(345), ElementsAre(ROUND, Bytes{63, 0, 2, 2}, Bytes{63, 0, 4, 7, 0, 0, 0}, VOTE_TIME));

    // A text that isn't final has a 2, and what is too long is cut.
    sent.clear();
    Liar().ReqExplain(false, "Ab");
    Liar().ReqExplain(true, std::string(120, 'x'));
    ASSERT_EQ(Sent(345).size(), 2u);
    EXPECT_THAT(Bytes(sent[345][0].begin(), sent[345][0].begin() + 9), ElementsAre(63, 0, 3, 2, 'A', 0, 'b', 0, 0));
    // 63 takes two bytes, the subtype and the final mark one each, and the text a fixed 200: 204
    // in all. With two bytes a letter, 120 letters can't fit.
    EXPECT_EQ(sent[345][1].size(), 204u);
    EXPECT_EQ(sent[345][1][3], 1);

    Watch();
    Begin(LIAR);
    AskAll();
    Liar().ReqExplain(true, "");
    // Someone who only watches still asks for the round and the vote's time, but their bet, vote
    // and explanation are never sent.
    EXPECT_THAT(Sent(345), ElementsAre(ROUND, VOTE_TIME));
}

TEST_F(LiarMessages, TellOfRoundsAndResults) {
    Begin(LIAR);
    std::vector<LiarRound> rounds;
    std::vector<LiarRoundResult> results;
    DateTime moment;
    Liar().RoundInitialization = {net, [&](DateTime time, const LiarRound& round) {
                                      moment = time;
                                      rounds.push_back(round);
                                  }};
    Liar().RoundResult = {net, [&](DateTime, const LiarRoundResult& result) { results.push_back(result); }};

    BodyWriter round = Head(1).U16(3).U32(4800).Text("Fruit", 200).Text("pear", 200).U8(2).U8(2);
    // Ten bytes a player: turn, uid, money and the bankrupt mark. They stay in the order of the
    // message, so the one with turn 2 comes first.
    round.U8(2).U32(11).I32(-300).U8(1).U8(1).U32(12).I32(300).U8(0);
    Tell(346, round);
    Tell(346, round);  // which is nothing new
    ASSERT_EQ(rounds.size(), 1u);
    EXPECT_EQ(moment, DateTime(2026, 12, 27, 18, 30, 5, 250));
    EXPECT_EQ(std::tuple(rounds[0].number, rounds[0].fund, rounds[0].category, rounds[0].keyword, rounds[0].isLiar),
              std::tuple(3, 4800u, "Fruit", "pear", false));  // only 1 is a yes
    ASSERT_EQ(rounds[0].players.size(), 2u);
    const LiarPlayer& player = rounds[0].players[0];
    EXPECT_EQ(std::tuple(player.turn, player.uid, player.money, player.isBankrupt), std::tuple(2, 11u, -300, true));

    Tell(346,
         Head(5).U16(3).U32(6000).U32(11).U8(0).I32(-1200).Text("pear", 200).U8(1).U32(11).I32(-1500).U8(1).U16(4));
    ASSERT_EQ(results.size(), 1u);
    EXPECT_EQ(std::tuple(results[0].fund, results[0].liarUID, results[0].isLiarWin, results[0].liarCaptureMoney,
                         results[0].keyword, results[0].players.size(), results[0].nextRound),
              std::tuple(6000u, 11u, false, -1200, "pear", 1u, 4));

    // More players than there are, short ones, and those of another game.
    Tell(346, Head(1).U16(4).U32(1).Text("", 200).Text("", 200).U8(1).U8(200));
    // The round is still delivered although 200 players are announced and none follow; otherwise
    // back() would be the earlier round with its two players.
    EXPECT_THAT(rounds.back().players, IsEmpty());
    size_t before = rounds.size();
    Tell(346, Head(1).U16(5));
    // 408 zero bytes are exactly a round without players (2 + 4 + 200 + 200 + 1 + 1), so only the
    // 64 in front can be the reason to ignore it.
    Tell(346, BodyWriter().U16(64).U8(1).Text(MOMENT, 60).Raw(std::vector<uint8_t>(408)));
    EXPECT_EQ(rounds.size(), before);
}

TEST_F(LiarMessages, TheResultHasGold) {
    Begin(LIAR);
    ResultKeeper& keeper = net->Object().Add<ResultKeeper>();
    // The fields are slot, rank, gold, gauge, item type and item ID, and near the end bit 13 of
    // the flags, which is read as LuckyCoin. Gold is signed, as a player can lose it.
    BodyWriter row = BodyWriter().U8(3).U8(1).I32(-600).U32(250).U8(8).U32(301).U8(2).U32(1u << 13);
    Tell(347, BodyWriter().U16(63).U8(1).Raw(row));
    ASSERT_EQ(keeper.m_Result.size(), 1u);
    const ResultSlot& line = *keeper.m_Result[0];
    EXPECT_EQ(std::tuple(line.Slot, line.Rank, line.Gold, line.MagicGauge, line.ItemType, line.ItemID),
              std::tuple(3, 1, -600, 250u, 8, 301u));
    EXPECT_TRUE(line.Has(ResultFlag::LuckyCoin));
}

}  // namespace
