#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

// What all players are told alike: best sellers and sales. Where no family knows better, there are none.
class News : public Family {
public:
    explicit News(GameWorld& world) : Family(world) { OnOtherKinds(444, TellNothingNew); }

private:
    static void TellNothingNew(Request& request) {
        using namespace ThingKind;
        BodyWriter answer;
        switch (*request.kind) {
            case 5:
                return request.Answer(answer.U8(1).U32(0).U8(2).U32(0));
            case 7:
                return request.Answer(answer.U8(PART).U32(0).U8(ACCESSORY).U32(0).U8(SET).U32(0));
            case 8:
                answer.U8(0).Text("", 200).Text("2024-01-01 00:00:00", 60).Text("2024-01-01 00:00:00", 60);
                return request.Answer(answer.U8(0).U8(0).U8(0).U8(0).U32(0));
            case 21:
                return request.Answer(answer.U8(0));
            default:
                return request.SkipRest();  // a report
        }
    }
};
FAMILY(News)

}  // namespace Local
