/*
 * Plays a song in which top grades earn beads, each of them a vote for who gets the title drawn at
 * the start. Beads are worked out anew from the graded missions, and only those given away are
 * stored, in m_given. A second after somebody first asks for the winner, the votes are closed and
 * the title goes into the winner's Badges. TitleDesk works on those same Badges apart from any
 * game: it tells them on request and lets three items change them.
 */
#include "server/title_match/title_game.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/rooms/badges.h"

namespace Local {

static constexpr uint8_t TITLE = 1, VOTE = 3, WINNER = 4;

TitleGame::TitleGame(Room& room, Style style) : SongGame(room, style) {
    constexpr double WHEEL = 6, BEHIND_LOADING_SCREEN = 0.5;
    // Classic replaces the usual lead-in with the wheel's 6 seconds; the other style puts 6.5
    // seconds before its own.
    pace.leadIn = style == Style::Classic ? WHEEL : BEHIND_LOADING_SCREEN + WHEEL + pace.leadIn;
    pace.closing = 20;
    pace.patienceAtEnd = 40;
    const std::vector<Row>& titles = room.world.Tables.Rows("titletable");
    // The table needs at least one row, as the draw divides by its size.
    title = uint32_t(titles.at(room.world.Dice() % titles.size()).Number("ID"));
}

void TitleGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == TITLE) TellOnly(member, TITLE, BodyWriter().U32(title));
    if (subType == WINNER) TellWinner(member);
}

void TitleGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    // A vote during the game stops here and doesn't reach SongGame.
    if (subType == VOTE && IsRunning()) return Vote(member, body.U32());
    OnSpectatorMessage(member, subType);
    SongGame::OnMessage(member, subType, body);
}

// ---- Beads

uint32_t TitleGame::TopGradesOf(const Performance& dancer) const {
    constexpr uint8_t CLASSIC_TOP = 4, BUBBLE_TOP = 6;
    uint8_t top = song.style == Style::Classic ? CLASSIC_TOP : BUBBLE_TOP;
    auto isTop = [top](const auto& entry) { return entry.second.grade >= top; };
    return uint32_t(std::ranges::count_if(dancer.missions, isTop));
}

uint32_t TitleGame::BeadsEarnedBy(const Performance& dancer) const {
    constexpr uint32_t TOP_GRADES_FOR_A_BEAD = 3;
    // Eight top grades make 2 beads, and the comparison adds one more for the dancer HelpNearest
    // chose.
    return TopGradesOf(dancer) / TOP_GRADES_FOR_A_BEAD + (dancer.uid == m_nearest);
}

uint32_t TitleGame::BeadsOf(uint32_t uid) const {
    auto given = m_given.find(uid);
    // The difference is unsigned and relies on Vote, which refuses to spend when it is 0.
    return BeadsEarnedBy(performances.at(uid)) - (given == m_given.end() ? 0 : given->second);
}

// Without a single bead there would be nothing to vote with. The last mission's scores tell of it.
void TitleGame::HelpNearest() {
    auto hasEarned = [this](const auto& entry) { return BeadsEarnedBy(entry.second) > 0; };
    if (std::ranges::any_of(performances, hasEarned)) return;
    auto merit = [this](const auto& entry) { return std::pair(TopGradesOf(entry.second), entry.second.score); };
    // The most top grades win, then the score. The chosen dancer now has a bead, so the next call
    // stops at the test above.
    m_nearest = std::ranges::max_element(performances, {}, merit)->first;
}

void TitleGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    // With 20 missions the last is 19 when they count from 0 and 20 when they count from 1. The
    // help comes before the notice is built, so that its bead count already includes the gift.
    if (report.mission + 1 == song.firstMission + song.judgeTimes.size()) HelpNearest();
    BodyWriter notice = BodyWriter().U8(uint8_t(dancer.slot)).U32(report.mission).U32(report.score).U8(report.grade);
    if (song.style == Style::Classic) notice.U8(report.fever);
    Tell(ScoreMessage(), notice.U32(report.combo).U32(BeadsOf(dancer.uid)));
}

// ---- The vote

void TitleGame::OnStartNamed() {
    SongGame::OnStartNamed();
    // The song's end, counted from the start of the game. Computers vote 1 to 8 seconds after it,
    // when their beads are all earned.
    double vote = pace.startAhead + pace.leadIn + song.seconds;
    LetComputersAct(vote + 1, vote + 8, [this](const Member& computer) { VoteOfItsOwn(computer); });
}

void TitleGame::Vote(const Member& member, uint32_t uid) {
    // Once there is a winner, late votes are dropped and cost no bead. The one voted for must be
    // among the dancers.
    if (winner || BeadsOf(member.Uid()) == 0 || !performances.contains(uid)) return;
    ++m_given[member.Uid()];
    ++votes[uid];
    Tell(VOTE, BodyWriter().U32(member.Uid()).U32(uid));
}

// Mostly for one who dances better than all others.
void TitleGame::VoteOfItsOwn(const Member& computer) {
    std::vector<uint32_t> others;
    for (const auto& [uid, dancer] : performances)
        if (uid != computer.Uid()) others.push_back(uid);
    if (others.empty()) return;
    uint32_t best = std::ranges::max(others, {}, [this](uint32_t uid) { return performances.at(uid).score; });
    // The number of beads is read once, as each vote lowers it. Two throws in three go to the
    // best; the third picks among all others, the best included, so with three others the best
    // gets 7 votes in 9.
    for (uint32_t beads = BeadsOf(computer.Uid()); beads > 0; --beads)
        Vote(computer, room.world.Dice() % 3 ? best : others[room.world.Dice() % others.size()]);
}

// Others' last votes may still be on their way when the first one asks.
void TitleGame::TellWinner(const Member& asker) {
    constexpr double LAST_VOTES = 1;
    if (winner) return TellOnly(asker, WINNER, BodyWriter().U32(*winner));
    // Several may ask within that second, and each sets a timer. The first to fire chooses and
    // tells everybody, and the rest find a winner and stop. With no dancers left, 0 is told.
    After(LAST_VOTES, [this] {
        if (winner) return;
        ChooseWinner();
        Tell(WINNER, BodyWriter().U32(winner.value_or(0)));
    });
}

// Whoever has as many votes as another one wins by the score.
void TitleGame::ChooseWinner() {
    if (performances.empty()) return;
    // Votes are compared first, and the score only between equals. Who got no vote is entered with
    // 0 by the lookup.
    auto merit = [this](const auto& entry) { return std::pair(votes[entry.first], entry.second.score); };
    winner = std::ranges::max_element(performances, {}, merit)->first;
    Badges& badges = room.world.Of<Badges>(room.Find(*winner)->account);
    // The winner is still announced, but titles that are kept don't give way to a new one.
    if (badges.areTitlesKept) return;
    // A fourth one takes the place of the oldest.
    if (badges.title3) badges.title1 = badges.title2, badges.title2 = badges.title3, badges.title3 = 0;
    // The first free place is taken. Titles 5, 6, 7 have moved up to 6, 7, 0 by now, so a new 9
    // makes them 6, 7, 9.
    uint32_t& place = !badges.title1 ? badges.title1 : !badges.title2 ? badges.title2 : badges.title3;
    place = title;
}

static const GameOf<TitleGame> s_titleMatches({.classic = 11, .bubble = 12}, {.fewestPlayers = 2});

// What a player fetches of their own titles.
class TitleDesk : public Family {
public:
    explicit TitleDesk(GameWorld& world) : Family(world) {
        On(305, 15, [](Request& request) {
            const Badges& own = request.Own<Badges>();
            request.Done(BodyWriter().Bool(own.areTitlesKept).U32(own.title1).U32(own.title2).U32(own.title3));
        });
    }

    // Each item has a change of its own, which is refused when there is nothing to change.
    void OnStart() override {
        using Change = bool (*)(Badges&);
        static constexpr std::pair<uint32_t, Change> ITEMS[] = {{49, Erase}, {50, Keep}, {51, Remove}};
        for (auto [item, change] : ITEMS)
            world.Get<ItemUse>().Uses[item] = [item, change](Request& request, OwnedThing* thing) {
                // The change is tried before the item is used up, so a refusal costs nothing.
                // Without a thing the change isn't even tried.
                if (!thing || !change(request.Own<Badges>())) return ItemUse::RefuseUse(request, item);
                request.SkipRest();
                request.Own<Belongings>().UseUp(*thing);
                request.Done(BodyWriter().U32(item));
            };
    }

private:
    static bool Erase(Badges& own) {
        own.title2 = own.title3 = 0;
        own.areTitlesKept = false;
        // Places fill from the first, so an empty title1 means there was nothing to erase. Erasing
        // also lifts the keeping, so new titles can come in again.
        return std::exchange(own.title1, 0) != 0;
    }
    // This needs all three places filled and works once; a second try finds the flag set and is
    // refused.
    static bool Keep(Badges& own) { return own.title3 != 0 && !std::exchange(own.areTitlesKept, true); }
    static bool Remove(Badges& own) {
        // The newest title goes, but never the first: with only title1 set, this refers to the
        // empty title2 and the change is refused. It is also refused while titles are kept.
        uint32_t& last = own.title3 ? own.title3 : own.title2;
        return !own.areTitlesKept && std::exchange(last, 0) != 0;
    }
};
FAMILY(TitleDesk)

}  // namespace Local
