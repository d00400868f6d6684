#pragma once
#include "server/items/belongings.h"
#include "server/social/notes.h"

namespace Local {

struct FamPrize {
    uint8_t kind = 0;  // of money
    uint32_t amount = 0;
    KEPT(kind, amount)
};

// A contest in who earns most for the fam.
struct FamEvent {
    std::string title;
    int64_t start = 0, end = 0;      // ticks; without an end there is none
    std::vector<FamPrize> prizes{};  // from rank 1; the fam has paid them already
    KEPT(title, start, end, prizes)

    bool IsRunning(int64_t now) const { return now < end; }
    bool IsOver(int64_t now) const { return end != 0 && now >= end; }  // and its prizes are still to be given out
};

// A fam as everybody sees it. Its members carry it among their Badges.
struct Fam {
    static constexpr uint32_t MOST_MEMBERS = 60;

    uint32_t uid = 0;
    std::string name;
    uint32_t level = 1, points = 0;
    uint32_t masterUid = 0;
    uint32_t gold = 0, silver = 0, bronze = 0;  // its medals
    uint32_t cash = 0, beat = 0;                // its funds
    std::string introduction, notice;
    int64_t founded = 0, bellUntil = 0;  // ticks; the golden bell rings until then
    uint32_t skin = 0, background = 0;   // 0 for what every fam has
    std::vector<uint32_t> applicants{};
    std::vector<OwnedThing> decorations{};
    FamEvent event{};
    KEPT(uid, name, level, points, masterUid, gold, silver, bronze, cash, beat, introduction, notice, founded,
         bellUntil, skin, background, applicants, decorations, event)
};

struct Fams {
    static constexpr const char* NAME = "fams";
    std::vector<Fam> all;
    uint32_t lastUid = 0;
    KEPT(all, lastUid)
};

// What a player is to the own fam.
struct FamMember {
    static constexpr const char* NAME = "famMember";
    bool isSubmaster = false;
    uint32_t points = 0;
    uint32_t contribution = 0;  // to the event
    int64_t lastSeen = 0;       // ticks
    KEPT(isSubmaster, points, contribution, lastSeen)
};

// By the fams' UIDs.
struct FamBoards : NoteBoards {
    static constexpr const char* NAME = "famBoards";
};

}  // namespace Local
