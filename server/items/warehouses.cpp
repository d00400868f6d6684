/*
 * Keeps things of players outside their belongings, in warehouses with numbers and names. Message
 * 446 lists, renames, shows, fills and empties them, and item 399, hooked into ItemUse, adds one.
 * A thing moves between Belongings and a warehouse whole, so the checks for room come before the
 * move.
 */
#include "server/items/warehouses.h"

#include "server/closet/closet.h"
#include "server/items/item_use.h"
#include "server/world/family.h"

namespace Local {

class WarehouseKeeper : public Family {
public:
    explicit WarehouseKeeper(GameWorld& world) : Family(world) {
        On(446, 1, List);
        On(446, 2, Rename);
        On(446, 3, Show);
        On(446, 4, PutIn);
        On(446, 5, TakeOut);
        MayRefuse(446);
    }
    // Hooks into another family's maps, so this waits for OnStart and is not done in the
    // constructor.
    void OnStart() override {
        world.Get<ItemUse>().Uses[ONE_MORE] = Add;
        world.Get<ItemUse>().Needed[ONE_MORE] = [this](GameAccount& account) { return RoomForMore(world, account); };
    }

private:
    static constexpr uint32_t ONE_MORE = 399;
    static constexpr uint8_t IS_FULL = 3;

    static uint32_t RoomForMore(GameWorld& world, GameAccount& account) {
        constexpr int64_t MOST = 1085;  // the text that tells players how many they may have
        auto most = size_t(world.Tables.Find("texttable", "ID", MOST)->Number("ENGLISH"));
        // The smaller number is subtracted, as these are unsigned: with a limit of 10 and 12
        // warehouses, 10 - 10 gives 0 and does not wrap around.
        return uint32_t(most - std::min(most, world.Of<Warehouses>(account).byIndex.size()));
    }

    static void Add(Request& request, OwnedThing* bought) {
        request.SkipRest();
        const Row& item = *request.world.Tables.Find("qva_generalitemtable", "iItemSN", ONE_MORE);
        uint32_t price = uint32_t(item.Numbers("iPrices").at(0));
        bool isAllowed = RoomForMore(request.world, request.account) > 0;
        // Charge is reached only when there is room, so a player who has the most already loses
        // neither the money nor the item.
        if (!isAllowed || !ItemUse::Charge(request, bought, PriceType::CASH, price))
            return ItemUse::RefuseUse(request, ONE_MORE);
        auto& all = request.Own<Warehouses>().byIndex;
        // One above the highest index: after 1, 2 and 3 comes 4. An empty map starts at 1.
        all[all.empty() ? 1 : all.rbegin()->first + 1] = {};
        request.Done(BodyWriter().U32(ONE_MORE));
    }

    // What is rented, worn or everyone's stays in the closet.
    static bool MayBeStored(const OwnedThing& thing) {
        bool isKept = thing.kind == ThingKind::PART || thing.kind == ThingKind::ACCESSORY ||
                      thing.kind == ThingKind::SET || thing.kind == ThingKind::BLUEPRINT;
        return isKept && thing.until.empty() && thing.period != 0 && !thing.isUsed;
    }

    // Points into the player's own map, so changes through it are kept. Null for an index that the
    // player does not have.
    static Warehouse* Find(Request& request, uint32_t index) {
        auto& all = request.Own<Warehouses>().byIndex;
        return all.contains(index) ? &all.at(index) : nullptr;
    }

    static void List(Request& request) {
        const auto& all = request.Own<Warehouses>().byIndex;
        BodyWriter answer;
        answer.U32(uint32_t(all.size()));
        for (const auto& [index, warehouse] : all) answer.U32(index).Text(warehouse.name, 60);
        request.Done(answer);
    }

    static void Rename(Request& request) {
        Warehouse* warehouse = Find(request, request.U32());
        std::string name = request.Text(60);
        if (warehouse) warehouse->name = name;
        request.DoneIf(warehouse);
    }

    static void Show(Request& request) {
        uint32_t index = request.U32();
        const Warehouse* warehouse = Find(request, index);
        if (!warehouse) return request.Refuse();
        BodyWriter answer;
        answer.U32(index).U32(uint32_t(warehouse->things.size()));
        for (const OwnedThing& thing : warehouse->things) answer.U64(thing.uid).U8(thing.kind).U32(thing.id);
        request.Done(answer);
    }

    static void PutIn(Request& request) {
        Warehouse* warehouse = Find(request, request.U32());
        uint8_t kind = request.U8();
        Belongings& own = request.Own<Belongings>();
        const OwnedThing* thing = own.InSlot(kind, request.U32());
        if (!warehouse || !thing || !MayBeStored(*thing)) return request.Refuse();
        // Tested before Take, or the thing would have left the belongings with nowhere to go.
        if (warehouse->things.size() >= Warehouse::ROOM) return request.Refuse(IS_FULL);
        // Take removes what the pointer refers to, so nothing may read it after this.
        warehouse->things.push_back(own.Take(*thing));
        request.Done();
    }

    static void TakeOut(Request& request) {
        Warehouse* warehouse = Find(request, request.U32());
        uint64_t uid = request.U64();
        if (!warehouse) return request.Refuse();
        // By uid and not by position, as positions shift when something is taken out.
        auto thing = std::ranges::find(warehouse->things, uid, &OwnedThing::uid);
        if (thing == warehouse->things.end()) return request.Refuse();
        Belongings& own = request.Own<Belongings>();
        if (!request.Own<Closet>().HasRoom(request.world, own, thing->kind)) return request.Refuse(IS_FULL);
        // Put reads the thing through the iterator, and the erase ends it, so this order must
        // stay.
        own.Put(*thing);
        warehouse->things.erase(thing);
        request.Done();
    }
};
FAMILY(WarehouseKeeper)

}  // namespace Local
