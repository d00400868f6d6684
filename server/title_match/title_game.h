#pragma once
#include "server/play/song_game.h"

namespace Local {

// A title that one of the players wins: three top grades are a bead, and each bead is a vote.
class TitleGame : public SongGame {
public:
    TitleGame(Room& room, Style style);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    uint32_t BeadsOf(uint32_t uid) const;  // that are left
    uint32_t title = 0;
    std::map<uint32_t, uint32_t> votes;  // by who has got them
    std::optional<uint32_t> winner;

protected:
    void OnStartNamed() override;
    uint8_t ScoreMessage() const override { return 2; }
    void TellScore(const Performance& dancer, const ScoreReport& report) override;

private:
    uint32_t TopGradesOf(const Performance& dancer) const;
    uint32_t BeadsEarnedBy(const Performance& dancer) const;
    void HelpNearest();
    void Vote(const Member& member, uint32_t uid);
    void VoteOfItsOwn(const Member& computer);
    void TellWinner(const Member& asker);
    void ChooseWinner();

    std::map<uint32_t, uint32_t> m_given;
    std::optional<uint32_t> m_nearest;  // gets a bead, as nobody has earned one
};

}  // namespace Local
