/*
 * Runs a song for two teams in which one dancer of each decides the round while the gains of all
 * still add up. The constructor queues the players by team and puts the first of each queue on
 * turn. For each mission Judge sums the gains, asks Winner who won, lets EndRound count the win
 * and pass the turn on through SendNext, and then tells the whole standing.
 */
#include "server/fighter/fighter_game.h"

#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t TEAMS = 1, CRAZY = 3;

// Team 2 becomes index 1 and every other number index 0, so the result fits the arrays of two.
static size_t IndexOf(uint8_t team) {
    return team == 2;
}

FighterGame::FighterGame(Room& room, Style style) : TeamGame(room, style) {
    for (const Member* player : room.Players())
        m_teams[IndexOf(player->team)].order.push_back({player->Uid(), player->slot});
    // A team without players keeps uid 0 as its dancer.
    for (size_t team : {0, 1})
        if (!m_teams[team].order.empty()) dancers[team] = m_teams[team].order.front().uid;
}

// ---- Messages

void FighterGame::TellTeams(const Member& asker) const {
    BodyWriter body = BodyWriter().U8(uint8_t(m_teams[0].order.size() + m_teams[1].order.size()));
    for (uint8_t team : {0, 1}) {
        uint8_t order = 0;
        for (const Dancer& dancer : m_teams[team].order) body.U8(uint8_t(dancer.slot)).U8(team + 1).U8(++order);
    }
    TellOnly(asker, TEAMS, body);
}

// Asked while the game still loads.
void FighterGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == TEAMS) return TellTeams(member);
    TeamGame::OnMessage(member, subType, body);
}

void FighterGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == TEAMS) TellTeams(member);
}

void FighterGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader&) {
    if (subType != CRAZY || song.style != Style::Bubble) return;
    ++m_teams[IndexOf(member.team)].crazy;
    Tell(CRAZY, BodyWriter().U8(uint8_t(member.slot)));
}

// Braces are read from left to right, so the body must hold mission, score and grade in this
// order.
ScoreReport FighterGame::ReadScore(BodyReader& body) const {
    return {.mission = body.U32(), .score = body.U32(), .grade = body.U8()};
}

// ---- Rounds

// Who has left loses. When nobody has danced for either team, the other players decide.
std::optional<size_t> FighterGame::Winner(const Entries& entries) const {
    // -1 stands for a dancer without an entry, so one who is there and gains 0 still beats one who
    // isn't. Equal gains give no winner, and both stay on turn. If neither has an entry, a tie
    // between the teams goes to index 0.
    std::array<int64_t, 2> gains{-1, -1};
    for (const Entry& entry : entries)
        for (size_t team : {0, 1})
            if (entry.dancer->uid == dancers[team]) gains[team] = entry.gain;
    if (gains[0] < 0 && gains[1] < 0) return m_teams[0].gain < m_teams[1].gain;
    if (gains[0] == gains[1]) return std::nullopt;
    return gains[0] < gains[1];
}

void FighterGame::SendNext(size_t team) {
    m_wins.erase(dancers[team]);
    std::vector<Dancer>& order = m_teams[team].order;
    if (order.empty()) return;
    // The dancer comes to the front and the others keep their order behind, so the search from the
    // second place goes round the whole queue. If B is on turn in A, B, C, it becomes B, C, A, and
    // C is next if still in the room.
    std::ranges::rotate(order, std::ranges::find(order, dancers[team], &Dancer::uid));
    // Who is alone dances again.
    auto next = std::find_if(order.begin() + 1, order.end(), [this](const Dancer& one) { return IsThere(one); });
    if (next != order.end()) dancers[team] = next->uid;
}

void FighterGame::EndRound(size_t winner) {
    constexpr int64_t SHORTEST_RUN = 2;
    uint32_t run = ++m_wins[dancers[winner]];
    ++rounds[winner];
    auto opponents =
        std::ranges::count_if(m_teams[1 - winner].order, [this](const Dancer& one) { return IsThere(one); });
    // With three opponents in the room the third win in a row beats them all, and this round
    // brings 1 + 3 = 4 points. With a single opponent it still takes two wins.
    bool hasBeatenAll = run >= std::max<int64_t>(opponents, SHORTEST_RUN);
    if (hasBeatenAll) rounds[winner] += run;
    if (hasBeatenAll || !room.Find(dancers[winner])) SendNext(winner);
    SendNext(1 - winner);
}

void FighterGame::Judge(uint32_t mission, const Entries& entries) {
    for (Standing& team : m_teams) team.gain = 0;
    for (const Entry& entry : entries) {
        Standing& team = m_teams[IndexOf(entry.team)];
        team.gain += entry.gain;
        team.crazy += entry.crazyHits;
    }
    for (size_t team : {0, 1}) keyPoints[team] += m_teams[team].gain;
    if (std::optional<size_t> winner = Winner(entries)) EndRound(*winner);

    // Written after EndRound, so the dancers told here are those of the next round, and whoever
    // has just beaten all shows 0 wins.
    BodyWriter body = BodyWriter().U32(mission);
    body.U32(rounds[0]).U32(rounds[1]).U32(keyPoints[0]).U32(keyPoints[1]);
    if (song.style == Style::Bubble) body.U32(m_teams[0].crazy).U32(m_teams[1].crazy);
    body.U32(dancers[0]).U32(dancers[1]).U8(uint8_t(entries.size()));
    for (const Entry& entry : entries) {
        body.U8(uint8_t(entry.dancer->slot)).U32(entry.dancer->score);
        body.U8(uint8_t(m_wins[entry.dancer->uid])).U8(entry.grade).Bool(entry.isJudged);
    }
    Tell(ScoreMessage(), body);
    // Crazy hits come from OnOtherMessage between the missions and from the entries, so they may
    // only go back to 0 once they have been told.
    for (Standing& team : m_teams) team.crazy = 0;
}

static const GameOf<FighterGame> s_fighters({.classic = 58, .bubble = 59}, {.teams = Teams::Two, .fewestPlayers = 4});

}  // namespace Local
