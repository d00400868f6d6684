#pragma once
#include "games/common/stake_channel.h"
#include "games/party/suika/suika_types.h"

// What the merge game says and hears: how far each player has got, whose whale has sunk, and the end. The news go out
// as texts on the game's event channel.
class NetScenario_IngameSuika : public StakeChannel {
public:
    NetScenario_IngameSuika();
    void Request(eRecvPacketType_Suika type, int step = 0) const;  // UPDATE and SINK; nothing else is sent
    void RecvScore(uint8_t subType, Packet& packet) override;
    // What has become of this player so far, once more: it came before the slot was theirs.
    void RepeatNews(int slot) const;

    bool clearGame = false;                    // the player has cleared the board
    std::optional<int> gainWhaleCoin() const;  // none unless they have
    QuizResultData quizResultData;

protected:
    int ResultRowBytes() const override { return StakeChannel::ResultRowBytes() + 1; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override;

private:
    std::map<int, int> m_progress;  // by slot
    std::set<int> m_sunk;
    std::optional<int> m_coins;  // that the server has granted
};
