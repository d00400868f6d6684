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

    // How many more of an item would do something for this player, by its id. The shop sells no others.
    std::map<uint32_t, std::function<uint32_t(GameAccount&)>> Needed;
    uint32_t NeededBy(GameAccount& account, uint32_t id) const;
    // For what is also sold where it is used: one that was bought before goes in place of the money.
    static bool Charge(Request& request, OwnedThing* bought, uint32_t priceType, uint32_t price);

private:
    void Use(Request& request);
};

}  // namespace Local
