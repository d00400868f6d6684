#include "server/world/family.h"

namespace Local {

// Where no family keeps fams and couples, nobody has any.
class Newcomers : public Family {
public:
    explicit Newcomers(GameWorld& world) : Family(world) {
        OnOtherKinds(389, AboutFams);
        OnOtherKinds(424, AboutCouples);
        for (uint16_t type : {389, 424}) MayRefuse(type);
    }

private:
    static void AboutFams(Request& request) {
        constexpr uint8_t MEMBERSHIP = 3, ITEMS = 34;
        request.SkipRest();
        if (request.kind == MEMBERSHIP) return request.Done(BodyWriter().Bool(false).U32(0).Text("", 60).U32(0));
        request.kind == ITEMS ? request.DoneWithList({}) : request.Refuse();
    }

    static void AboutCouples(Request& request) {
        constexpr uint8_t ITEMS = 16;
        request.SkipRest();
        if (request.kind == ITEMS) request.DoneWithList({});
    }
};
FAMILY(Newcomers)

}  // namespace Local
