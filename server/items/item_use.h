#pragma once
#include "server/world/family.h"

namespace Local {

struct OwnedThing;

// Uses general items. One that has no use of its own is only used up.
class ItemUse : public Family {
public:
    explicit ItemUse(GameWorld& world);

    // By the item's id; other families add theirs in OnStart. The request is read up to behind the id, and the thing
    // is null when the player has none.
    std::map<uint32_t, std::function<void(Request&, OwnedThing*)>> Uses;
    static void RefuseUse(Request& request, uint32_t id);

private:
    void Use(Request& request);
};

}  // namespace Local
