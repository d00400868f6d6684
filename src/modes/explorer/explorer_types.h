#pragma once
#include <map>
#include <memory>

// One of three teams of a dealer, who hurts the boss, and a healer, who keeps the team alive.
struct ExplorerData {
    static constexpr uint8_t DEALER = 1, HEALER = 2;

    uint32_t UID = 0;
    uint8_t TEAM = 0;  // 1 to 3
    uint8_t CLASS = 0;
    bool DEAD = false;  // the team was struck down

    bool IsDealer() const { return CLASS == DEALER; }
    size_t Team() const { return size_t(TEAM - 1); }
};
using ExplorersBySlot = std::map<uint8_t, std::shared_ptr<ExplorerData>>;

// What the server says after a turn. Teams are in the order of their numbers.
struct ExplorerTurn {
    struct Team {
        uint32_t damage;     // done to the boss
        uint8_t life;        // of Ruzizoz's guests: how electric they are
        uint8_t mark;        // trapped; of Ruzizoz's guests: on a mission as a team
        uint8_t target = 0;  // the grade that such a mission asks for

        bool IsMarked() const { return mark == 2; }
    };
    uint8_t outrage;  // 1 to 3
    uint32_t bossLife;
    std::array<Team, 3> teams;
};

struct ExplorerScore {
    static constexpr uint8_t DEBUFFED = 2;

    uint8_t slot;
    uint8_t judge;   // of MISSION_JUDGE
    uint32_t value;  // the damage, or whatever else it was good for
    uint8_t turn;    // the class whose turn it was
    bool isDebuffed = false;

    bool IsTurnOf(const ExplorerData& explorer) const { return turn == explorer.CLASS; }
    // The screen takes any turn that isn't the dealers' for the healers'.
    bool CountsFor(const ExplorerData& explorer) const { return (turn == ExplorerData::DEALER) == explorer.IsDealer(); }
    static bool IsBubble();
    // Full marks of the style. The strongest bosses ask for a perfect mission in the Bubble style.
    bool IsGood(bool mustBePerfect = false) const;
};
