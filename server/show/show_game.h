#pragma once
#include "server/team/team_game.h"

namespace Local {

// Pairs dance for the beats on a board. A mission's best team takes them all; when nobody is the best they stay, and
// more come on top.
class ShowGame : public TeamGame {
public:
    static constexpr uint32_t NEW_BEATS = 10;
    using TeamGame::TeamGame;

    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

protected:
    uint8_t ScoreMessage() const override { return 2; }
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    bool IsResting(size_t mission) const override;

private:
    using ByTeam = std::array<uint32_t, 3>;

    uint32_t m_board = NEW_BEATS;
    ByTeam m_scores{}, m_beats{}, m_crazy{};
};

}  // namespace Local
