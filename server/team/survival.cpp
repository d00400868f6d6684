#include "server/rooms/rooms.h"
#include "server/team/team_game.h"

namespace Local {

// In rounds: who fails a mission is out, and when a whole team is, the others have won the round. Mission by mission it
// takes more to stay in, and in the fourth the team that makes less of it is out.
class Survival : public TeamGame {
public:
    using TeamGame::TeamGame;

protected:
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader&) override {
        constexpr uint8_t CRAZY = 3;
        if (subType != CRAZY || song.style != Style::Bubble) return;
        ++m_crazy[TeamIndex(member.team)];
        Tell(CRAZY, BodyWriter().U8(uint8_t(member.slot)));
    }

    void Judge(uint32_t mission, const Entries& entries) override {
        constexpr uint8_t GOES_ON = 1, IS_OVER = 2;
        std::array<uint32_t, 2> scores{}, gains{};
        std::array<bool, 2> hasPlayers{}, isAlive{};
        for (const Entry& entry : entries) {
            size_t team = TeamIndex(entry.team);
            scores[team] += entry.dancer->score;
            gains[team] += entry.gain;
            hasPlayers[team] = true;
            if (entry.isJudged && entry.grade <= FailingGrade()) m_out.insert(entry.dancer->uid);
            isAlive[team] |= !m_out.contains(entry.dancer->uid);
            m_crazy[team] += entry.crazyHits;
        }
        if (m_missionsOfRound >= LONGEST_ROUND - 1 && hasPlayers[0] && hasPlayers[1] && gains[0] != gains[1]) {
            size_t weaker = gains[0] < gains[1] ? 0 : 1;
            isAlive[weaker] = false;
            for (const Entry& entry : entries)
                if (TeamIndex(entry.team) == weaker) m_out.insert(entry.dancer->uid);
        }
        bool isOver = (hasPlayers[0] && !isAlive[0]) || (hasPlayers[1] && !isAlive[1]);
        // When both fall at once, the better mission decides.
        auto strengths = std::pair(std::pair(isAlive[0], gains[0]), std::pair(isAlive[1], gains[1]));
        if (isOver && strengths.first != strengths.second) ++m_rounds[strengths.first > strengths.second ? 0 : 1];

        BodyWriter body = BodyWriter().U8(isOver ? IS_OVER : GOES_ON);
        body.U32(scores[0]).U32(scores[1]).U32(m_rounds[0]).U32(m_rounds[1]);
        if (song.style == Style::Bubble) body.U32(m_crazy[0]).U32(m_crazy[1]);
        Tell(1, body.Raw(Rows(mission, entries, &m_out)));
        m_crazy = {};
        ++m_missionsOfRound;
        if (!isOver) return;
        m_out.clear();
        m_missionsOfRound = 0;
        m_lastOfRound = m_computerMissions;
    }

    // Only the Classic style has a break.
    bool IsResting(size_t mission) const override {
        constexpr double BREAK = 11;
        return song.style == Style::Classic && m_lastOfRound > 0 &&
               song.judgeTimes[mission] < song.judgeTimes[m_lastOfRound - 1] + BREAK;
    }

private:
    static constexpr size_t LONGEST_ROUND = 4;  // in missions
    static size_t TeamIndex(uint8_t team) { return team == 2; }
    uint8_t FailingGrade() const {
        // Miss, Bad and Normal; in the Bubble style Miss, Bad and Cool.
        constexpr uint8_t CLASSIC[] = {0, 1, 2}, BUBBLE[] = {0, 1, 3};
        size_t step = std::min(m_missionsOfRound, std::size(CLASSIC) - 1);
        return song.style == Style::Classic ? CLASSIC[step] : BUBBLE[step];
    }

    std::set<uint32_t> m_out;
    std::array<uint32_t, 2> m_rounds{}, m_crazy{};
    size_t m_missionsOfRound = 0;  // that have been judged
    size_t m_lastOfRound = 0;  // missions that had been danced by then
};

class SurvivalSongs : public Family {
public:
    using Family::Family;

    void OnStart() override {
        for (uint32_t mode : {3, 28}) Offer(mode, Style::Classic);
        for (uint32_t mode : {9, 29}) Offer(mode, Style::Bubble);
    }

private:
    void Offer(uint32_t mode, Style style) {
        ModeRules& rules = world.Get<Rooms>().Modes.at(mode);
        rules.luckyCoins = 1;
        rules.makeGame = [=](Room& room) { return std::make_shared<Survival>(room, style); };
    }
};
FAMILY(SurvivalSongs)

}  // namespace Local
