#pragma once
#include "server/team/team_game.h"

namespace Local {

// In rounds: who fails a mission is out, and when a whole team is, the others have won the round. Mission by mission it
// takes more to stay in, and in the fourth the team that makes less of it is out.
class Survival : public TeamGame {
public:
    using TeamGame::TeamGame;

protected:
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    // The players, as a judgement tells of them.
    virtual BodyWriter Describe(uint32_t mission, const Entries& entries, const std::set<uint32_t>& out) const {
        return Rows(mission, entries, &out);
    }
    bool IsResting(size_t mission) const override;

    void CountCrazy(uint8_t team);
    bool IsOut(uint32_t uid) const { return m_out.contains(uid); }
    bool DoesRedLead() const { return m_doesRedLead; }

private:
    static size_t TeamIndex(uint8_t team) { return team == 2; }
    uint8_t FailingGrade() const;

    std::set<uint32_t> m_out;
    std::array<uint32_t, 2> m_rounds{}, m_crazy{};
    bool m_doesRedLead = false;
    size_t m_missionsOfRound = 0;  // that have been judged
    size_t m_lastOfRound = 0;      // the mission that ended the last round, from 1
};

}  // namespace Local
