/*
 * Judges a team song in rounds, carrying who is out, the rounds won and the crazy hits from one
 * mission to the next. Each Judge call updates these, tells everybody, and clears the round's
 * state if a team has fallen. How many missions the round has had sets the failing grade, and
 * where the last round ended sets the break.
 */
#include "server/team/survival.h"

#include "server/rooms/rooms.h"

namespace Local {

void Survival::OnOtherMessage(const Member& member, uint8_t subType, BodyReader&) {
    constexpr uint8_t CRAZY = 3;
    if (subType != CRAZY || song.style != Style::Bubble) return;
    CountCrazy(member.team);
    Tell(CRAZY, BodyWriter().U8(uint8_t(member.slot)));
}

void Survival::CountCrazy(uint8_t team) {
    ++m_crazy[TeamIndex(team)];
}

void Survival::Judge(uint32_t mission, const Entries& entries) {
    constexpr uint8_t GOES_ON = 1, IS_OVER = 2;
    constexpr size_t LONGEST_ROUND = 4;  // in missions
    std::array<uint32_t, 2> scores{}, players{};
    std::array<double, 2> gains{};  // by player: the teams need not be of one size
    std::array<bool, 2> isAlive{};
    for (const Entry& entry : entries) {
        size_t team = TeamIndex(entry.team);
        scores[team] += entry.dancer->score;
        gains[team] += entry.gain;
        ++players[team];
        // Who was silent isn't judged and so can't fail, but stays out if already out.
        if (entry.isJudged && entry.grade <= FailingGrade()) m_out.insert(entry.dancer->uid);
        isAlive[team] |= !m_out.contains(entry.dancer->uid);
        m_crazy[team] += entry.crazyHits;
    }
    for (size_t team : {0, 1}) gains[team] /= std::max(players[team], 1u);
    // The count doesn't include this mission yet, so 3 means the fourth. Equal averages let the
    // round go on, and the next mission is tested the same way.
    if (m_missionsOfRound >= LONGEST_ROUND - 1 && players[0] && players[1] && gains[0] != gains[1]) {
        size_t weaker = gains[0] < gains[1] ? 0 : 1;
        isAlive[weaker] = false;
        for (const Entry& entry : entries)
            if (TeamIndex(entry.team) == weaker) m_out.insert(entry.dancer->uid);
    }
    bool isOver = (players[0] && !isAlive[0]) || (players[1] && !isAlive[1]);
    // When both fall at once, the better mission decides.
    auto strengths = std::pair(std::pair(isAlive[0], gains[0]), std::pair(isAlive[1], gains[1]));
    // Being alive counts before the average gain. If both teams fall with equal gains, the round
    // ends and nobody wins it.
    if (isOver && strengths.first != strengths.second) ++m_rounds[strengths.first > strengths.second ? 0 : 1];
    m_doesRedLead = std::pair(m_rounds[0], scores[0]) > std::pair(m_rounds[1], scores[1]);

    BodyWriter body = BodyWriter().U8(isOver ? IS_OVER : GOES_ON);
    body.U32(scores[0]).U32(scores[1]).U32(m_rounds[0]).U32(m_rounds[1]);
    if (song.style == Style::Bubble) body.U32(m_crazy[0]).U32(m_crazy[1]);
    // The rows need m_out as it stands, so it is cleared only after telling.
    Tell(ScoreMessage(), body.Raw(Describe(mission, entries, m_out)));
    m_crazy = {};
    ++m_missionsOfRound;
    if (!isOver) return;
    m_out.clear();
    m_missionsOfRound = 0;
    // The cap keeps the index in IsResting within judgeTimes.
    m_lastOfRound = std::min<size_t>(mission - song.firstMission + 1, song.judgeTimes.size());
}

// Only the Classic style has a break.
bool Survival::IsResting(size_t mission) const {
    constexpr double BREAK = 11;
    // The argument counts from 0 and m_lastOfRound from 1. After a round that ended with mission
    // 4, whatever is judged less than 11 seconds after judgeTimes[3] is rested.
    return song.style == Style::Classic && m_lastOfRound > 0 &&
           song.judgeTimes[mission] < song.judgeTimes[m_lastOfRound - 1] + BREAK;
}

uint8_t Survival::FailingGrade() const {
    // Miss, Bad and Normal; in the Bubble style Miss, Bad and Cool.
    constexpr uint8_t CLASSIC[] = {0, 1, 2}, BUBBLE[] = {0, 1, 3};
    // The first mission fails only grade 0, the second also 1, and from the third on the last
    // entry holds.
    size_t step = std::min(m_missionsOfRound, std::size(CLASSIC) - 1);
    return song.style == Style::Classic ? CLASSIC[step] : BUBBLE[step];
}

static const GameOf<Survival> s_survivals[] = {
    {{.classic = 3, .bubble = 9}, {.teams = Teams::Two, .fewestPlayers = 2}},
    {{.classic = 28, .bubble = 29}, {.teams = Teams::Two, .fewestPlayers = 6, .visitors = Visitors::Always}}};

}  // namespace Local
