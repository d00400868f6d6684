#pragma once
#include "server/play/channel_game.h"

namespace Local {

// How far anybody has ever come on the bridge, and who they are.
struct BridgeFame {
    static constexpr const char* NAME = "bridgeFame";

    uint32_t level = 7;
    std::vector<std::string> names{"Mira", "Theo"};
    KEPT(level, names)

    void Note(uint32_t reached, const std::string& name);
};

// Vehicles cross a bridge, and the players count those that are asked for. After six rounds there are more as long as
// somebody counts right; there a wrong answer costs some of what was won.
//
// The clients ask for each round once they have shown the last one. One that is out of step doesn't, so the game also
// moves on by its own clock. Only a player without others is waited for.
class BridgeGame : public ChannelGame {
public:
    explicit BridgeGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnSeed(const Member& member, uint32_t seed) override;
    void OnLeave(Member& member) override;

    struct Round {
        uint8_t number = 0;
        uint8_t question = 0;  // 1: one kind in one colour; 2: one colour
        uint8_t kinds = 0;
        uint16_t vehicles = 0, answer = 0;
        uint32_t gold = 0;
        uint8_t seconds = 0;  // in which they set out
        float speed = 1;
    };
    uint8_t mostRounds = 12;
    Round round;                              // the present one, or the last
    std::map<uint32_t, std::string> answers;  // to it, by uid
    std::map<uint32_t, uint32_t> gold;        // won so far

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    enum Message : uint8_t { HALL_OF_FAME = 1, START, RESULT, ORDER };

    Round Compose(uint8_t number) const;
    void Rest(double seconds);
    void ShareSeed(uint32_t seed);
    void BeginRound();
    void TakeAnswer(const Member& member, const std::string& text);
    void JudgeIfAllHaveAnswered();
    void Judge();
    void MoveOnIn(double seconds, std::function<void()> step);
    void TellFame(const Member& asker) const;

    bool m_isResting = true;
    bool m_hasSeed = false;       // the next round's is known to all
    int m_step = 0;               // counts rests and rounds
    std::set<uint32_t> m_inStep;  // those who have answered the last round
};

}  // namespace Local
