/*
 * Plays the liar game with four people, whose messages go straight to the game and whose ears note
 * what it tells them. A round goes through fixed steps: the liar is named, all report, bets are
 * sent, each speaks in turn, and all vote. The helpers take a round through these steps in that
 * order, since the game moves on only when the awaited messages are in. Gold, pot and phase are
 * then read from the game itself.
 */
#include "server/liar/liar_game.h"

#include <gmock/gmock.h>

#include "server/items/belongings.h"
#include "server/rooms/rooms_fixture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using namespace Local;
using Phase = LiarGame::Phase;

// Four people, played by the test, who have 2000 gold left after the stake. It hears what each of them is told.
class LiarRules : public ServerRooms {
protected:
    LiarRules()
        : room(Computers().OpenRoom(Rooms::QUIZ_SERVER, {.mode = 63}, 4, {.getsReady = false, .starts = false})) {
        world.Habits.isCrowded = false;  // the game runs on while the client logs in
        for (Member& member : room.members) {
            member.ear = nullptr;
            // The start of the game takes a stake of 800 from each, which leaves 2000 and makes a
            // pot of 3200.
            GoldOf(member.slot) = 2800;
        }
        game = std::dynamic_pointer_cast<LiarGame>(Rooms().Modes.at(63).makeGame(room));
        room.game = game;
        for (int slot = 0; slot < 4; ++slot) game->OnLoaded(Player(slot));
        EXPECT_TRUE(PumpUntil([this] { return game->IsRunning(); }, 12));
        // Nobody listens before the game runs, so heard begins empty and not with the messages of
        // loading.
        for (Member& member : room.members)
            member.ear = [this, slot = member.slot](uint16_t type, BodyReader body) { Hear(slot, type, body); };
    }
    Member& Player(int slot) { return *std::ranges::find(room.members, slot, &Member::slot); }
    // A reference into the account's record, so tests can set the gold as well as read it.
    uint32_t& GoldOf(int slot) { return world.Of<Belongings>(Player(slot).account).gold; }
    LiarGame::Gambler& Gambler(int slot) { return game->gamblers[size_t(slot)]; }
    void Say(int slot, uint8_t subType, const BodyWriter& message = {}) {
        BodyReader body(message);
        game->OnMessage(Player(slot), subType, body);
    }
    // The first byte is 1 for a finished explanation and 2 for one still being typed.
    void Talk(int slot, bool isDone, const std::string& text) {
        Say(slot, 3, BodyWriter().U8(isDone ? 1 : 2).Text(text, 200));
    }
    // Turns count from 1 to 4 and differ from the slots, so whoever speaks must be looked up.
    int SlotOfTurn(int turn) { return std::ranges::find(game->gamblers, turn, &LiarGame::Gambler::turn)->slot; }

    // Notes the kind of each game message by listener. The fields are read strictly in order, so
    // those that no test needs must be read past too.
    void Hear(int slot, uint16_t type, BodyReader body) {
        if (type == 347) {
            auto bytes = body.Raw(body.Left());
            result.assign(bytes.begin(), bytes.end());
        }
        if (type != 346) return;
        body.U16();
        uint8_t subType = body.U8();
        heard[slot].push_back(subType);
        body.Text(60);
        if (subType == 1) {
            body.U16();
            body.U32();
            body.Text(200);
            words[slot] = body.Text(200);
        }
        if (subType == 5) {
            body.U16();
            body.U32();
            body.U32();
            body.U8();
            captured = body.I32();
        }
    }

    // The liar has to be named before the four report, as their reports begin the round. The
    // vote's time is chosen only if the game still asks for it, so this also serves for later
    // rounds.
    void BeginRound(int liar) {
        game->nextLiarUid = Player(liar).Uid();
        if (game->phase == Phase::ChoosingVoteTime) Say(0, 8, BodyWriter().U32(60'000));
        for (int slot = 0; slot < 4; ++slot) Say(slot, 1);
    }
    // All four have to send a bet, but only the liar's means anything; the others send 0.
    void Bet(int liar, uint8_t bet) {
        for (int slot = 0; slot < 4; ++slot) Say(slot, 2, BodyWriter().U8(slot == liar ? bet : 0));
    }
    // Leaves the game in the voting phase, as the fourth finished explanation ends the talking.
    void TalkInTurns() {
        for (int turn = 1; turn <= 4; ++turn) {
            Talk(SlotOfTurn(turn), false, "w");
            Talk(SlotOfTurn(turn), true, "word");
        }
    }

    Room& room;
    std::shared_ptr<LiarGame> game;
    std::map<int, std::vector<int>> heard;
    // By slot; the liar's stays empty.
    std::map<int, std::string> words;
    // What the liar gains from the pot, negative if he pays into it.
    int32_t captured = 0;
    std::vector<uint8_t> result;
};

TEST_F(LiarRules, ARoundIsToldInItsOrder) {
    EXPECT_EQ(game->fund, 3200u);
    Say(1, 8, BodyWriter().U32(60'000));  // only the master chooses the vote's time
    // The master's choice is ignored too if it is 61000; BeginRound's 60000 is taken.
    Say(0, 8, BodyWriter().U32(61'000));
    EXPECT_THAT(heard[0], IsEmpty());
    BeginRound(2);
    EXPECT_THAT(heard[0], ElementsAre(8, 1, 7));
    EXPECT_EQ(words[0], game->word);
    EXPECT_EQ(words[2], "");

    // The bet is told when all have sent theirs, and not before.
    for (int slot : {0, 2, 3}) Say(slot, 2, BodyWriter().U8(slot == 2 ? 2 : 0));
    // Slot 1 hasn't sent its bet yet.
    EXPECT_EQ(game->phase, Phase::Opening);
    Say(1, 2, BodyWriter().U8(0));
    EXPECT_EQ(heard[0].back(), 2);

    // The empty texts of those who listen are no explanations, the late ones of the next speaker neither.
    int first = SlotOfTurn(1), second = SlotOfTurn(2);
    heard[0].clear();
    for (int slot = 0; slot < 4; ++slot) Talk(slot, true, "");
    EXPECT_THAT(heard[0], IsEmpty());
    Talk(first, false, "It");
    Talk(second, false, "I am next");
    Talk(first, true, "It purrs");
    Talk(second, true, "");
    // Both are the first speaker's, "It" and "It purrs". The second spoke too early, and then sent
    // an empty text in the new turn, which doesn't end it.
    EXPECT_THAT(heard[0], ElementsAre(3, 3));
    EXPECT_EQ(Gambler(first).talk, "It purrs");
    EXPECT_EQ(game->speakerUid, Player(second).Uid());
    for (int turn = 2; turn <= 4; ++turn) Talk(SlotOfTurn(turn), true, "So do I");
    EXPECT_EQ(game->phase, Phase::Voting);

    // A vote for nobody counts, and isn't told. Who has voted can't do so again.
    heard[0].clear();
    Say(0, 4, BodyWriter().U32(0));
    Say(0, 4, BodyWriter().U32(Player(2).Uid()));
    Say(1, 4, BodyWriter().U32(4711));
    Say(2, 4, BodyWriter().U32(Player(1).Uid()));
    Say(3, 4, BodyWriter().U32(Player(2).Uid()));
    // Two votes are told, those of slots 2 and 3. Slot 0's vote for nobody and slot 1's for an
    // unknown uid count silently, so four votes are in and the result follows as 5.
    EXPECT_THAT(heard[0], ElementsAre(4, 4, 5));
}

// The pot holds 2400, and the liar has 2000.
TEST_F(LiarRules, TheLiarWinsOrPaysTheBet) {
    // The liar pays only if more suspect him than anyone else; a tie of 2 to 2 lets him win. Bet 2
    // is worth 1200 here and bet 1 is worth 100. He can't pay more than the 2000 he has.
    struct {
        const char* what;
        uint8_t bet;
        int votesAgainst, votesForAnother;
        int32_t captured;
    } cases[] = {
        {"found by most", 2, 2, 1, -1200},
        {"found by all, with more than there is", 3, 3, 0, -2000},
        {"as suspect as another", 2, 2, 2, 1200},
        {"suspected by nobody", 1, 0, 0, 100},
        {"an unknown bet is the least", 9, 3, 0, -100},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.what);
        // All cases share one game, so pot, gold and bankruptcy are set back before each;
        // otherwise the one who lost everything would enter the next round bankrupt.
        game->fund = 2400;
        GoldOf(1) = 2000;
        Gambler(1).isBankrupt = false;
        BeginRound(1);
        Bet(1, expected.bet);
        TalkInTurns();
        int against = expected.votesAgainst, forAnother = expected.votesForAnother;
        // The liar votes last, so the votes against him come from the others. For 2 against and 1
        // for another, slots 0 and 2 name him, slot 3 names player 0, and he names nobody.
        for (int slot : {0, 2, 3, 1}) {
            uint32_t suspect = against-- > 0 ? Player(1).Uid() : forAnother-- > 0 ? Player(0).Uid() : 0;
            Say(slot, 4, BodyWriter().U32(suspect));
        }
        EXPECT_EQ(captured, expected.captured);
        EXPECT_EQ(GoldOf(1), uint32_t(2000 + expected.captured));
        // What the liar wins leaves the pot, and what he pays goes into it.
        EXPECT_EQ(game->fund, uint32_t(2400 - expected.captured));
        EXPECT_EQ(Gambler(1).isBankrupt, expected.captured == -2000);
    }
}

// Whoever is still in shares the pot, and nothing is gained or lost by the game itself.
TEST_F(LiarRules, AtTheEndThePotIsShared) {
    // Makes the coming round the last, after which the pot is shared.
    game->lastRound = 1;
    BeginRound(3);
    Bet(3, 3);
    TalkInTurns();
    for (int slot = 0; slot < 4; ++slot) Say(slot, 4, BodyWriter().U32(Player(3).Uid()));
    // The liar loses all his 2000, which join the 3200 of the stakes.
    EXPECT_EQ(game->fund, 5200u);
    for (int slot = 0; slot < 4; ++slot) game->OnStop(Player(slot));
    BodyReader notice(result);
    notice.U16();
    std::vector<std::tuple<int, int, int>> rows;
    for (int left = notice.U8(); left > 0; --left) {
        int slot = notice.U8(), rank = notice.U8();
        rows.emplace_back(slot, rank, notice.I32());
        // Skips the rest of the row, so that the next one is read from its start.
        notice.Raw(14);
    }
    // 5200 among three is 1733 each with 1 over, which goes to the first: 1734. Less the stake of
    // 800 that makes 934, 933 and 933, together the 2800 that the liar lost.
    EXPECT_THAT(rows, ElementsAre(std::tuple(0, 1, 934), std::tuple(1, 2, 933), std::tuple(2, 3, 933),
                                  std::tuple(3, 4, -2800)));
    EXPECT_EQ(GoldOf(0), 2000u + 1734);
    EXPECT_EQ(GoldOf(3), 0u);
}

}  // namespace
