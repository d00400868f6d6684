/*
 * Settles a match of two for the ladder. TellResult() compares the scores, pays both players fixed
 * amounts through Settle() and sends their rows. Whoever leaves early is settled at once as a
 * forfeit, and their row waits in m_leaversRows to be sent with the result.
 */
#include "server/items/belongings.h"
#include "server/play/song_game.h"
#include "server/rooms/badges.h"
#include "server/rooms/rooms.h"

namespace Local {

// Two players of the ladder. The higher score wins, and who leaves has lost.
class RankingDuel : public SongGame {
public:
    static constexpr uint32_t LUCKY_COINS = 0;

    RankingDuel(Room& room, Style style) : SongGame(room, style) { pace.leadIn += VERSUS_INTRO; }

    void OnLeave(Member& member) override {
        if (performances.contains(member.Uid())) m_leaversRows.push_back(Settle(member.account, FORFEIT));
        SongGame::OnLeave(member);
    }

protected:
    void TellResult() override {
        std::vector<BodyWriter> rows = m_leaversRows;
        for (const auto& [uid, dancer] : performances) {
            GameAccount& account = room.Find(uid)->account;
            Outcome outcome = OutcomeOf(dancer);
            // Without a score the player is still settled, but the song doesn't count for quests
            // and books.
            if (dancer.score > 0) CountSong(room.world, account, song, dancer, outcome.result == WIN.result);
            rows.push_back(Settle(account, outcome));
        }
        SendResult(rows);
    }

private:
    struct Outcome {
        uint8_t result;
        int points;
        uint32_t exp, beat;
    };
    // A forfeit has the result of a loss, but costs 20 points instead of 10 and pays nothing.
    static constexpr Outcome WIN{1, 25, 200, 250}, DRAW{2, 5, 140, 150}, LOSS{3, -10, 80, 50}, FORFEIT{3, -20, 0, 0};
    static constexpr double VERSUS_INTRO = 6.7;

    // The first other score that isn't lower decides, which is enough for two: 900 against 1000 is
    // a LOSS, 1000 against 1000 a DRAW for both. Whoever is left alone wins.
    Outcome OutcomeOf(const Performance& dancer) const {
        for (const auto& [uid, other] : performances)
            if (uid != dancer.uid && other.score >= dancer.score) return other.score > dancer.score ? LOSS : DRAW;
        return WIN;
    }

    // Pays the player, and gives their row of the result.
    BodyWriter Settle(GameAccount& account, Outcome outcome) {
        GameWorld& world = room.world;
        world.Of<Career>(account).CountDuel(world);
        // A reference, so it shows the new points after AddLadderPoints() while the copy below
        // keeps the old. A fall from 100 to 90 is sent as 4294967286, which is -10 in 32 bits.
        const uint32_t& points = world.Of<Career>(account).ladderPoints;
        uint32_t before = points;
        Career::AddLadderPoints(world, account, outcome.points);
        Career::AddExp(world, account, outcome.exp);
        world.Of<Belongings>(account).beat += outcome.beat;
        BodyWriter row;
        row.U32(account.uid).U8(outcome.result).U32(world.Of<Badges>(account).ladderGrade);
        return row.U32(points).U32(points - before).U32(outcome.exp).U32(outcome.beat);
    }

    std::vector<BodyWriter> m_leaversRows;
};

static const GameOf<RankingDuel> s_rankingDuels({.classic = 13, .bubble = 5},
                                                {.fewestPlayers = 2, .mostPlayers = 2, .visitors = Visitors::Never});

}  // namespace Local
