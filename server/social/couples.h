#pragma once
#include "server/social/notes.h"
#include "server/world/tables.h"

class GameWorld;

namespace Local {

// What is asked and told about couples.
namespace CoupleNews {
constexpr uint16_t ASKED = 424, TOLD = 425;
// What the partner has done to their page: it may be open here too, and a change sends all of it back.
void TellChange(GameWorld& world, uint32_t uid);
}  // namespace CoupleNews

// Who proposed is the sender. Items are 0 for what every couple has.
struct Couple {
    uint32_t uid = 0;
    uint32_t senderUid = 0, receiverUid = 0;
    uint32_t senderPoints = 0, receiverPoints = 0;  // what each has danced for it
    int64_t since = 0;                              // ticks
    std::string about;
    uint32_t pose = 0, background = 0, skin = 0, flower = 0;
    uint32_t partingUid = 0;  // who has asked to part
    int64_t partingSince = 0;
    bool isPartingRefused = false;  // who was asked may still agree
    KEPT(uid, senderUid, receiverUid, senderPoints, receiverPoints, since, about, pose, background, skin, flower,
         partingUid, partingSince, isPartingRefused)

    uint32_t Points() const { return senderPoints + receiverPoints; }
    uint32_t Level(const Tables& tables) const;
    uint32_t& PointsOf(uint32_t userUid) { return userUid == senderUid ? senderPoints : receiverPoints; }
    bool IsPartingAsked(int64_t now) const;  // until there is an answer, or the letter that asks is gone
    uint32_t PartnerOf(uint32_t userUid) const { return userUid == senderUid ? receiverUid : senderUid; }
    bool Has(uint32_t userUid) const { return userUid == senderUid || userUid == receiverUid; }
};

struct Couples {
    static constexpr const char* NAME = "couples";
    std::vector<Couple> all;
    KEPT(all)

    const Couple* Of(uint32_t userUid) const { return const_cast<Couples*>(this)->Of(userUid); }
    Couple* Of(uint32_t userUid) {
        auto found = std::ranges::find_if(all, [=](const Couple& couple) { return couple.Has(userUid); });
        return found == all.end() ? nullptr : &*found;
    }
};

// By the couples' UIDs. The talk is for the two alone.
struct CoupleTalks : NoteBoards {
    static constexpr const char* NAME = "coupleTalks";
};
struct CoupleGuestBooks : NoteBoards {
    static constexpr const char* NAME = "coupleGuestBooks";
};

}  // namespace Local
