/*
 * Stores and tells a player's bonus switches, stores what the device reports, and sells extra
 * macro pages. The pages hook into ItemUse at the start: one entry carries out the use, the other
 * says how many more a player can take. All of it lives in PlayerOptions.
 */
#include "server/lobby/options.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"

namespace Local {

class OptionKeeper : public Family {
public:
    explicit OptionKeeper(GameWorld& world) : Family(world) {
        On(305, 29, TellBonusSwitches);
        On(305, 30, TakeBonusSwitches);
        On(396, 1, TakeDeviceReport);
    }

    void OnStart() override {
        world.Get<ItemUse>().Uses[MACRO_PAGE] = AddMacroPage;
        world.Get<ItemUse>().Needed[MACRO_PAGE] = [this](GameAccount& account) {
            // With one page owned this gives 1, with two 0; AddMacroPage stops at two, so the
            // subtraction doesn't wrap.
            return MOST_EXTRA_PAGES - world.Of<PlayerOptions>(account).extraMacroPages;
        };
    }

private:
    static constexpr uint32_t MACRO_PAGE = 111, MOST_EXTRA_PAGES = 2;

    static void TellBonusSwitches(Request& request) {
        BodyWriter answer;
        for (uint32_t isOn : request.Own<PlayerOptions>().bonusSwitches) answer.Bool(isOn);
        request.Done(answer);
    }

    static void TakeBonusSwitches(Request& request) {
        // Reads one byte for each stored switch, 13 by default.
        for (uint32_t& isOn : request.Own<PlayerOptions>().bonusSwitches) isOn = request.Bool();
        request.Done();
    }

    static void TakeDeviceReport(Request& request) {
        PlayerOptions& own = request.Own<PlayerOptions>();
        own.device = request.Text(200);
        own.soundDelay = request.I32();
    }

    static uint32_t PriceOfMacroPage(GameWorld& world) {
        return uint32_t(world.Tables.Find("qva_generalitemtable", "iItemSN", MACRO_PAGE)->Numbers("iPrices").back());
    }

    static void AddMacroPage(Request& request, OwnedThing* bought) {
        request.SkipRest();
        uint32_t price = PriceOfMacroPage(request.world);
        uint32_t& pages = request.Own<PlayerOptions>().extraMacroPages;
        // The limit is tested first, so a player with both pages is refused before Charge is
        // called.
        if (pages >= MOST_EXTRA_PAGES || !ItemUse::Charge(request, bought, PriceType::CASH, price))
            return ItemUse::RefuseUse(request, MACRO_PAGE);
        ++pages;
        request.Done(BodyWriter().U32(MACRO_PAGE));
    }
};
FAMILY(OptionKeeper)

}  // namespace Local
