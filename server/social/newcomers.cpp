#include "server/world/family.h"

namespace Local {

// Where no family keeps fams, couples and rankings, everybody is single and in no fam, and the lists are empty.
class Newcomers : public Family {
public:
    explicit Newcomers(GameWorld& world) : Family(world) {
        OnOtherKinds(389, AboutFams);
        OnOtherKinds(424, AboutCouples);
        OnOtherKinds(400, [](Request& request) { request.DoneWithList({}); });
        for (uint8_t ladder : {6, 7})
            On(402, ladder, [](Request& request) { request.Answer(BodyWriter().U32(1).U32(0).U8(0)); });
        for (uint16_t type : {389, 400, 424}) MayRefuse(type);
    }

private:
    static void AboutFams(Request& request) {
        constexpr uint8_t MEMBERSHIP = 3, ITEMS = 34;
        request.SkipRest();
        if (request.kind == MEMBERSHIP) return request.Done(BodyWriter().Bool(false).U32(0).Text("", 60).U32(0));
        request.kind == ITEMS ? request.DoneWithList({}) : request.Refuse();
    }

    static void AboutCouples(Request& request) {
        constexpr uint8_t RECORD = 9, ITEMS = 16, SINGLE = 8;
        request.SkipRest();
        if (request.kind == RECORD) request.Refuse(SINGLE);
        if (request.kind == ITEMS) request.DoneWithList({});
    }
};
FAMILY(Newcomers)

}  // namespace Local
