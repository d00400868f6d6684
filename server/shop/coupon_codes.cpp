/*
 * Redeems the codes that players type in request 419. Take looks the code up in a fixed table and
 * refuses it if it is unknown, already used or listed with a failure. Otherwise it notes the code
 * in the player's UsedCodes and delivers the present as a letter.
 */
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "server/shop/coupons.h"
#include "server/social/post_office.h"

namespace Local {

struct UsedCodes {
    static constexpr const char* NAME = "usedCodes";
    std::vector<std::string> codes;
    KEPT(codes)
};

// Sends the presents that codes stand for. Some codes only show how the others can fail.
class CouponCodeDesk : public Family {
public:
    explicit CouponCodeDesk(GameWorld& world) : Family(world) {
        On(419, Call(&CouponCodeDesk::Take));
        MayRefuse(419);
    }

private:
    enum Result : uint8_t { USED = 3, UNKNOWN = 4, EXPIRED = 5, USED_TOO_OFTEN = 6, ON_THIS_DEVICE = 7 };
    // With DONE, thing and id say what the letter brings. With another result Take returns before
    // it reads them.
    struct Code {
        std::string_view text;
        uint8_t result, thing;
        uint32_t id;
    };
    static constexpr Code CODES[] = {{"WELCOME", DONE, Currency::BEAT, 5000},
                                     {"SAVE10", DONE, CouponBook::ALL_KINDS, 1},
                                     {"LASTYEAR", EXPIRED, 0, 0},
                                     {"FIRST100", USED_TOO_OFTEN, 0, 0},
                                     {"NEWPHONE", ON_THIS_DEVICE, 0, 0}};

    void Take(Request& request) {
        std::string typed = request.Text(100);
        std::string_view text = Text::Trim(typed);  // a copied one often brings a blank along
        auto code = std::ranges::find_if(CODES, [&](auto& code) { return Culture::EqualsIgnoreCase(code.text, text); });
        if (code == std::end(CODES)) return request.Refuse(UNKNOWN);
        std::vector<std::string>& used = request.Own<UsedCodes>().codes;
        // Only codes that brought something are ever noted, so one that is listed as a failure
        // gives its own result each time.
        if (std::ranges::count(used, code->text)) return request.Refuse(USED);
        if (code->result != DONE) return request.Refuse(code->result);
        // Kept in the table's spelling, not the typed one, so that "welcome" after "WELCOME" is
        // found by the count above.
        used.emplace_back(code->text);
        request.Done();
        Letter present{Letter::PRESENT_OF_THE_GAME, PRESENTER, "Have fun with it!", code->thing, code->id};
        world.Get<PostOffice>().Deliver(request.account, present);
    }

    static constexpr const char* PRESENTER = "The dance school";
};
FAMILY(CouponCodeDesk)

}  // namespace Local
