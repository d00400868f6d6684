#pragma once
#include "server/world/kept.h"
#include "server/world/tables.h"

namespace Local {

// Who proposed is the sender. Items are 0 for what every couple has.
struct Couple {
    uint32_t uid = 0;
    uint32_t senderUid = 0, receiverUid = 0;
    uint32_t senderPoints = 0, receiverPoints = 0;  // what each has danced for it
    int64_t since = 0;                              // ticks
    std::string about;
    uint32_t pose = 0, background = 0, skin = 0, flower = 0;
    KEPT(uid, senderUid, receiverUid, senderPoints, receiverPoints, since, about, pose, background, skin, flower)

    uint32_t Points() const { return senderPoints + receiverPoints; }
    uint32_t Level(const Tables& tables) const;
    bool Has(uint32_t userUid) const { return userUid == senderUid || userUid == receiverUid; }
};

struct Couples {
    static constexpr const char* NAME = "couples";
    std::vector<Couple> all;
    KEPT(all)

    Couple* Of(uint32_t userUid) {
        auto found = std::ranges::find_if(all, [=](const Couple& couple) { return couple.Has(userUid); });
        return found == all.end() ? nullptr : &*found;
    }
};

}  // namespace Local
