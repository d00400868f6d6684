#pragma once
#include "games/ruradivove/net/net_component_ingame_versus.h"
#include "platform/device/date_time.h"

// Decides a duel with the computer, note by note, and answers as the server does for two players.
class DuelJudge {
public:
    static constexpr uint32_t COMPUTER_UID = std::numeric_limits<uint32_t>::max();
    static constexpr int HIT_POINTS = 200, FULL_GAUGE = 100;

    // What the computer's judgements are drawn from, in tenths: from the first number to below the second.
    struct Band {
        int from = 0, to = 60;
        friend bool operator==(const Band&, const Band&) = default;
    };
    static Band BandOf(int level);  // from 1 to 10; any other can do everything

    explicit DuelJudge(uint32_t player) : m_sides{Side{player}, Side{COMPUTER_UID}} {}

    bool IsOver() const { return m_sides[PLAYER].hp == 0 || m_sides[COMPUTER].hp == 0; }
    // The player's judgement is a code, the computer's a JudgeType.
    std::vector<VersusJudgement> Judge(uint8_t code, int computer, int count, DateTime now);

private:
    enum : size_t { PLAYER, COMPUTER };
    struct Side {
        uint32_t uid;
        int judge = 0, damage = 0;  // of the last note
        int hp = HIT_POINTS;
        int gauge = 0;
        std::optional<DateTime> feverEnd;  // while one is on

        int Weight() const;
        void TakeFever(DateTime now);
    };
    static void Compare(const Side& winner, Side& loser, int count);

    std::array<Side, 2> m_sides;
};
