#pragma once
#include "server/team/team_game.h"

namespace Local {

// One dancer of each team decides a round, while all play. The loser makes way for the next one; the winner stays until
// the whole other team is beaten, which brings more points.
class FighterGame : public TeamGame {
public:
    FighterGame(Room& room, Style style);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    // By team: red, blue
    std::array<uint32_t, 2> rounds{}, keyPoints{}, dancers{};  // points, and the uids of those whose turn it is

protected:
    uint8_t ScoreMessage() const override { return 2; }
    ScoreReport ReadScore(BodyReader& body) const override;
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;

private:
    struct Dancer {
        uint32_t uid;
        int slot;
    };
    struct Standing {
        std::vector<Dancer> order;  // also of those who have left
        uint32_t gain = 0;          // in this mission, of all
        uint32_t crazy = 0;
    };
    void TellTeams(const Member& asker) const;
    std::optional<size_t> Winner(const Entries& entries) const;
    void EndRound(size_t winner);
    bool IsThere(const Dancer& dancer) const { return room.Find(dancer.uid) != nullptr; }
    void SendNext(size_t team);

    std::array<Standing, 2> m_teams;
    std::map<uint32_t, uint32_t> m_wins;  // in a row
};

}  // namespace Local
