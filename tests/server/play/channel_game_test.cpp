/*
 * Tests what games without a song have in common, with two tiny quizzes made for it. ChannelGames
 * seats a computer as master in slot 0 and the player in slot 1, puts the game into the room and
 * records each message the computer hears. The player's messages go through the server to the
 * game, while frames pumped by the test drive its timers. The tests then look at the record: when
 * a game starts and ends, how its result is laid out and whose seed is told.
 */
#include "server/play/channel_game.h"

#include "server/rooms/rooms_fixture.h"

namespace {

using namespace Local;

// A quiz of one question. It doesn't wait for anybody's last word.
class Guessing : public ChannelGame {
public:
    explicit Guessing(Room& room) : ChannelGame(room) {
        pace.startAhead = 1;
        DrawSeed();
    }
    void OnMessage(const Member& member, uint8_t, BodyReader& body) override { Guess(member, body.U8()); }

    std::map<int, uint8_t> guesses;  // by slot

protected:
    // The computer answers at a random moment between the second and the fourth second, so the end
    // after six seconds leaves room for it.
    void OnStartNamed() override {
        LetComputersAct(2, 4, [this](Member& computer) { Guess(computer, 42); });
        After(6, [this] { Finish(); });
    }
    // The winners' rows are longer.
    void TellResult() override {
        // Each row has its own writer because the rows differ in length; SendResult joins them
        // behind the mode and the answer.
        std::vector<BodyWriter> rows;
        for (auto [slot, guess] : guesses) {
            rows.push_back(BodyWriter().U8(uint8_t(slot)).Bool(guess == 42));
            if (guess == 42) rows.back().U32(1000);
        }
        SendResult(rows, BodyWriter().U8(42));
    }

private:
    void Guess(const Member& member, uint8_t guess) {
        // A later guess of the same slot replaces the earlier one.
        guesses[member.slot] = guess;
        // The others learn who has guessed, but not what.
        Tell(1, BodyWriter().U8(uint8_t(member.slot)));
    }
};

// Everybody proposes a seed for each round, and the first counts.
class GuessingInRounds : public Guessing {
public:
    using Guessing::Guessing;
    // The exchange gives the old flag and sets it in one step, so only the first seed of a round
    // is told. Later ones are dropped until BeginRound.
    void OnSeed(const Member&, uint32_t seed) override {
        if (!std::exchange(m_hasSeed, true)) TellSeed(seed);
    }
    void BeginRound() { m_hasSeed = false; }

private:
    bool m_hasSeed = false;
};

// The player in a room of the quiz server whose master is a computer player, which hears what all are told.
class ChannelGames : public ServerRooms {
protected:
    template <class Game>
    std::shared_ptr<Game> Play() {
        constexpr uint32_t QUIZ_KING = 23;
        // The computer neither gets ready nor starts, so nothing begins before the test puts its
        // own game into the room.
        room = &Computers().OpenRoom(Local::Rooms::QUIZ_SERVER, {.mode = QUIZ_KING}, 1,
                                     {.getsReady = false, .starts = false});
        // The body is copied out of the reader, as the record is looked at long after the call.
        room->members.front().ear = [this](uint16_t type, BodyReader body) {
            std::span<const uint8_t> bytes = body.Raw(body.Left());
            told.push_back({type, {bytes.begin(), bytes.end()}});
        };
        Rooms().Enter(*room, {.account = *account});
        auto game = std::make_shared<Game>(*room);
        room->game = game;
        return game;
    }
    std::vector<std::vector<uint8_t>> Told(uint16_t type) const {
        std::vector<std::vector<uint8_t>> bodies;
        for (const auto& [kind, body] : told)
            if (kind == type) bodies.push_back(body);
        return bodies;
    }
    // A seed may be told many times; the set shows how many different ones there were.
    std::set<uint32_t> Seeds() const {
        std::set<uint32_t> seeds;
        for (const auto& body : Told(358)) seeds.insert(BodyReader(body).U32());
        return seeds;
    }
    void Propose(uint32_t seed) { SendAsPlayer(357, BodyWriter().U32(seed)); }

    Room* room = nullptr;
    std::vector<std::pair<uint16_t, std::vector<uint8_t>>> told;
};

TEST_F(ChannelGames, AGameWithoutASongActsByTheClockAndTellsItsResultBeforeTheEnd) {
    auto game = Play<Guessing>();
    // The mode, the kind of message, which Guessing ignores, and the guess. It is sent before the
    // player has loaded and must still count.
    SendAsPlayer(345, BodyWriter().U16(23).U8(1).U8(7));
    SendAsPlayer(355, BodyWriter().U32(0));
    ASSERT_TRUE(game->IsRunning());
    // At 60 frames a second 115 frames are 1.9 s, just before the computer may act. With the next
    // 130 it is 4.1 s, after its last moment and before the end at 6 s.
    Pump(115);  // a little less than 2 s
    EXPECT_EQ(game->guesses, (std::map<int, uint8_t>{{1, 7}}));
    Pump(130);
    EXPECT_EQ(game->guesses, (std::map<int, uint8_t>{{0, 42}, {1, 7}}));
    EXPECT_TRUE(Told(347).empty());

    EXPECT_TRUE(PumpUntil([this] { return !room->game; }, 3));
    // Mode, answer, two rows: slot, whether they knew it, and a prize for the one who did.
    ASSERT_EQ(Told(347).size(), 1u);
    EXPECT_EQ(Told(347)[0], BodyWriter().U16(23).U8(42).U8(2).U8(0).Bool(true).U32(1000).U8(1).Bool(false).Bytes());
    auto at = [this](uint16_t type) {
        return std::ranges::find(told, type, [](const auto& one) { return one.first; });
    };
    // The result must stand before the end in the record. A missing 325 would be found at the end
    // of the list and pass this line too, hence the next check.
    EXPECT_LT(at(347), at(325));
    EXPECT_NE(at(325), told.end());
}

TEST_F(ChannelGames, AllWaitForTheSlowestButNotForGood) {
    // The limit lies at 180 s: after 120 the game still waits for the player, after 185 it has
    // started without them.
    for (int seconds : {120, 185}) {
        auto game = Play<Guessing>();
        Pump(60 * seconds);
        EXPECT_EQ(Told(356).size(), seconds > 180);
        SendAsPlayer(355, BodyWriter().U32(0));
        // In the first round the player's report brings the start. In the second the start has
        // been told already and must not be told again.
        EXPECT_EQ(Told(356).size(), 1u);
        told.clear();
    }
}

TEST_F(ChannelGames, ThePlayersGamesOfAModeAreCounted) {
    Heard counts(EventHub::OnModeCount);
    auto count = [&] {
        SendAsPlayer(305, BodyWriter().U8(19).U32(23));
        return std::pair(std::get<1>(counts.Last()), std::get<2>(counts.Last()));  // in all, and today
    };
    for (int game = 0; game < 2; ++game) {
        Play<Guessing>();
        SendAsPlayer(355, BodyWriter().U32(0));
        ASSERT_TRUE(PumpUntil([this] { return !room->game; }, 10));
    }
    EXPECT_EQ(count(), std::pair(2u, 2u));
    // One day in seconds: the total stays while the count of today begins at zero.
    world.Rules.clockAhead += 86400;
    EXPECT_EQ(count(), std::pair(2u, 0u));
}

TEST_F(ChannelGames, TheServerDrawsTheSeedWhoeverIsTheMaster) {
    world.Habits.tellsSeedOnce = false;
    auto game = Play<Guessing>();
    // The player proposes once as a guest and once as the master. Neither makes 4711 the seed, and
    // the one drawn at first stays through the change of master.
    Propose(4711);
    Pump(200);
    EXPECT_GT(Told(358).size(), 1u);  // for those who still build their scene
    room->HandOver(*room->Find(account->uid));
    Propose(4711);
    Pump(200);
    EXPECT_EQ(Seeds().size(), 1u);
    EXPECT_FALSE(Seeds().contains(4711));
}

TEST_F(ChannelGames, AGameDecidesWhoseSeedCounts) {
    auto game = Play<GuessingInRounds>();
    // Of 5 and 6 the first counts; the new round opens the choice again, and of 7 and 8 it is 7.
    Propose(5), Propose(6);
    game->BeginRound();
    Propose(7), Propose(8);
    EXPECT_EQ(Seeds(), (std::set<uint32_t>{5, 7}));
}

}  // namespace
