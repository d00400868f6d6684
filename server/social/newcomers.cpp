#include "server/world/family.h"

namespace Local {

// What no family does for fams yet.
class Newcomers : public Family {
public:
    explicit Newcomers(GameWorld& world) : Family(world) {
        OnOtherKinds(389, AboutFams);
        MayRefuse(389);
    }

private:
    static void AboutFams(Request& request) {
        constexpr uint8_t ITEMS = 34;
        request.SkipRest();
        request.kind == ITEMS ? request.DoneWithList({}) : request.Refuse();
    }
};
FAMILY(Newcomers)

}  // namespace Local
