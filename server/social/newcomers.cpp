#include "server/world/family.h"

namespace Local {

// Where no family keeps fams, nobody has one.
class Newcomers : public Family {
public:
    explicit Newcomers(GameWorld& world) : Family(world) {
        OnOtherKinds(389, AboutFams);
        MayRefuse(389);
    }

private:
    static void AboutFams(Request& request) {
        constexpr uint8_t MEMBERSHIP = 3, ITEMS = 34;
        request.SkipRest();
        if (request.kind == MEMBERSHIP) return request.Done(BodyWriter().Bool(false).U32(0).Text("", 60).U32(0));
        request.kind == ITEMS ? request.DoneWithList({}) : request.Refuse();
    }
};
FAMILY(Newcomers)

}  // namespace Local
