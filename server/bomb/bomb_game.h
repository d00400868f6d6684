#pragma once
#include "server/team/team_game.h"

namespace Local {

// Two teams pass a bomb to each other. Whoever dances a mission well gets rid of it; otherwise somebody of the team may
// save it, or it takes as much life as its level says. A team without life has lost.
class BombGame : public TeamGame {
public:
    static constexpr uint32_t LIFE = 8;

    BombGame(Room& room, Style style, bool isFamMatch);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    std::map<uint8_t, uint32_t> lives{{1, LIFE}, {2, LIFE}};  // by team: red, blue
    uint32_t holder = 0;                                      // its uid

protected:
    uint8_t ScoreMessage() const override { return 2; }
    void Judge(uint32_t mission, const Entries& entries) override;
    bool IsResting(size_t mission) const override;
    void TellResult() override;
    BodyWriter BeginResult() override;

private:
    struct Holder {
        uint32_t uid = 0;
        uint8_t team = 0, level = 1;
    };
    Holder NextIn(uint8_t team, uint8_t level);  // its players take turns
    void TellTeams(const Member& asker);
    uint8_t Winner() const;

    bool m_isFamMatch;
    uint8_t m_team, m_level = 1;
    std::map<uint8_t, uint32_t> m_last;  // who had it last, by team
    std::map<uint8_t, uint32_t> m_fams;  // that meet. All of one may have left by the end
};

// How the fams' matches have ended.
struct FamMatches {
    static constexpr const char* NAME = "famMatches";
    struct Record {
        uint32_t fam = 0, won = 0, drawn = 0, lost = 0;
        KEPT(fam, won, drawn, lost)
    };
    std::vector<Record> all;
    KEPT(all)

    Record& Of(uint32_t fam);
};

}  // namespace Local
