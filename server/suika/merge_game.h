#pragma once
#include "server/play/stake_game.h"

namespace Local {

// The merge game on the whale. Everybody puts 500 gold into the pot; who first makes the eleventh animal takes it. When
// all whales have sunk before that, it goes to whoever got furthest.
class MergeGame : public StakeGame {
public:
    static constexpr uint32_t LUCKY_COINS = 3;
    static constexpr int LAST_ANIMAL = 11;

    explicit MergeGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSeed(const Member& member, uint32_t seed) override { TellFirstSeed(member, seed); }
    void OnLuckyCoin(const Member& member) override;
    void OnLeave(Member& member) override;

    // What a player's client, or a computer player, reports.
    void Rise(const Member& member, int step);
    void Sink(const Member& member);

    struct Player {
        int progress = 1;
        bool hasSunk = false;
        uint32_t luckyCoins = 0;
    };
    std::map<uint32_t, Player> players;  // by uid, of those who are still there

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    enum SubType : uint8_t { UPDATE = 1, END, SUNK, ALL_SUNK };

    void LetPlay(uint32_t uid, int givesUpAt, double pace);
    void SinkSoon(uint32_t uid);
    void EndIfAllHaveSunk();
    void NoticeWhoSleeps();
    bool Sleeps(const Member& member) const;
    void Decide();
    bool HasPersonAfloat() const;
    std::vector<uint32_t> Leaders() const;
    uint32_t GiveCoins(GameAccount& account, const Player& player);  // beside the pot; gives how many are the whale's

    bool m_isDecided = false;
    std::map<uint32_t, uint64_t> m_oldKeys;  // of the people's sessions, some minutes ago
};

}  // namespace Local
