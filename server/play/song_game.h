#pragma once
#include "server/play/channel_game.h"
#include "server/play/rewards.h"

namespace Local {

// A song that everybody dances for themselves, and the base of the modes that are danced otherwise.
class SongGame : public ChannelGame {
public:
    static constexpr uint32_t LUCKY_COINS = 1;

    SongGame(Room& room, Style style, bool isForLadder = false);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnLuckyCoin(const Member& member) override;
    void OnLeave(Member& member) override;

    SongSheet song;                                // a constructor may number its missions as the mode's clients do
    std::map<uint32_t, Performance> performances;  // by uid, of those who are still there

protected:
    void OnStartNamed() override;
    virtual uint8_t ScoreMessage() const { return 1; }  // the sub-type
    virtual ScoreReport ReadScore(BodyReader& body) const;
    virtual void TellScore(const Performance& dancer, const ScoreReport& report);
    void Count(Performance& dancer, const ScoreReport& report);
    virtual void LetComputersDance(size_t missions);  // until they have danced so many
    void TellResult() override;
    // What the result ranks by.
    virtual uint64_t MeritOf(const Performance& dancer) const { return dancer.score; }
    virtual BodyWriter BeginResult() { return {}; }  // before the players' rows
    virtual BodyWriter DescribeResult(const Performance& dancer, int rank, const Reward& reward);

    std::map<uint32_t, ComputerDancer> m_computers;
    size_t m_computerMissions = 0;  // that they have danced

private:
    bool m_isForLadder;
};

}  // namespace Local
