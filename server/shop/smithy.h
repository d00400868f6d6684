#pragma once
#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

// Makes what blueprints describe, out of the player's materials. The result comes by mail. After that the blueprint
// rests for some hours, which can be paid off.
class Smithy : public Family {
public:
    explicit Smithy(GameWorld& world);

    enum Result : uint8_t {
        NO_SUCH_PLAYER = 3,
        NO_BLUEPRINT = 4,
        TOO_FEW_MATERIALS = 5,
        OTHER_GENDER = 6,
        NOT_RESTING = 7,
        WRONG_PRICE = 8,
        NOT_ENOUGH_MONEY = 9,
    };
    uint32_t PriceOfRest(const OwnedThing& blueprint, double secondsLater = 0) const;  // in beat, 0 when it is over

private:
    void MakeForOneself(Request& request);
    void MakeForAnother(Request& request);
    uint8_t Make(GameAccount& maker, GameAccount& receiver, uint32_t slot, uint8_t figure);
    void EndRest(Request& request);
};

}  // namespace Local
