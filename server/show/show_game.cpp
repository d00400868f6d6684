/*
 * Scores three teams mission by mission and pays the beats on the board to a single best team.
 * Scores and beats add up over the game, while crazy counts gather from messages and entries until
 * Judge has sent them and clears them.
 */
#include "server/show/show_game.h"

#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t BEATS = 1, OUTCOME = 2, CRAZY = 3;

static size_t IndexOf(uint8_t team) {
    // Teams 1 to 3 become indexes 0 to 2. Other values are clamped, so 0 gives 0 and 7 gives 2,
    // and the arrays are never overrun.
    return size_t(std::clamp<int>(team, 1, 3) - 1);
}

// Whoever asks hears what lies there: nobody puts more by asking.
void ShowGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == BEATS) TellOnly(member, BEATS, BodyWriter().U32(m_board).U32(m_board));
}

void ShowGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader&) {
    if (subType == BEATS) return OnSpectatorMessage(member, subType);
    if (subType != CRAZY || song.style != Style::Bubble) return;
    ++m_crazy[IndexOf(member.team)];
    Tell(CRAZY, BodyWriter().U8(uint8_t(member.slot)));
}

void ShowGame::Judge(uint32_t mission, const Entries& entries) {
    ByTeam gains{};
    for (const Entry& entry : entries) {
        gains[IndexOf(entry.team)] += entry.gain;
        m_crazy[IndexOf(entry.team)] += entry.crazyHits;
    }
    for (size_t team = 0; team < gains.size(); ++team) m_scores[team] += gains[team];
    auto best = std::ranges::max_element(gains);
    // A tie has no winner: gains of 30, 50, 20 give team 2, but 30, 50, 50 give 0, and so do three
    // zeros.
    uint8_t winner = std::ranges::count(gains, *best) == 1 ? uint8_t(best - gains.begin() + 1) : uint8_t(0);
    // The prize is noted before the board is emptied. From a board of 30, a win leaves 10 and a
    // tie 40.
    uint32_t prize = m_board;
    if (winner != 0) m_beats[IndexOf(winner)] += std::exchange(m_board, 0);
    m_board += NEW_BEATS;

    BodyWriter body = BodyWriter().U32(m_board).U32(prize).U8(winner);
    for (const ByTeam& column : {m_scores, m_beats})
        for (uint32_t value : column) body.U32(value);
    if (song.style == Style::Bubble)
        for (uint32_t count : m_crazy) body.U32(count);
    Tell(OUTCOME, body.Raw(Rows(mission, entries, nullptr)));
    m_crazy = {};
}

// After ten missions the Classic style has a dance time of two.
bool ShowGame::IsResting(size_t mission) const {
    // Missions 10 and 11 rest, then 22 and 23.
    return song.style == Style::Classic && mission % 12 >= 10;
}

static const GameOf<ShowGame> s_shows[] = {
    {{.classic = 14, .bubble = 15}, {.teams = Teams::Pairs, .fewestPlayers = 4}},
    {{.classic = 30, .bubble = 31}, {.teams = Teams::Pairs, .fewestPlayers = 6, .visitors = Visitors::Always}}};

}  // namespace Local
