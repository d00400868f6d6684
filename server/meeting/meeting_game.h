#pragma once
#include "server/play/song_game.h"

namespace Local {

// Three men and three women. Whoever proposes shares what the mission brings with the partner; computer players vote
// for the one who has shared most with them.
class MeetingGame : public SongGame {
public:
    MeetingGame(Room& room, Style style);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    std::vector<uint32_t> roles;                                // the men, then the women
    std::map<uint32_t, std::map<uint32_t, uint32_t>> presents;  // by who got them, and from whom
    std::map<uint32_t, uint32_t> votes;

protected:
    void OnStartNamed() override;
    uint8_t ScoreMessage() const override { return 2; }
    ScoreReport ReadScore(BodyReader& body) const override;
    void TellScore(const Performance& dancer, const ScoreReport& report) override;
    void LetComputersDance(size_t missions) override;

private:
    enum class Turn { Men, Women, All, Nobody };
    struct Round {
        Turn turn;
        uint32_t moves;  // that the men have made by then
    };
    Round RoundOf(uint32_t mission) const;
    uint32_t ProposesTo(uint32_t uid, uint32_t mission) const;  // 0 for nobody
    bool Dances(uint32_t uid, uint32_t mission) const;
    bool IsMan(uint32_t uid) const;
    void TellRoles(const Member& asker);
    void Take(uint32_t uid, ScoreReport report, uint32_t gain, uint32_t partner);
    void Vote(const Member& member, uint32_t uid);
    void VoteOfItsOwn(const Member& computer);

    std::set<uint32_t> m_informed;
    std::map<uint32_t, uint32_t> m_totals;  // of computer players, without what others have shared
    uint32_t m_target = 0, m_share = 0;     // of the report that is being told
};

}  // namespace Local
