#include "server/items/warehouses.h"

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

private:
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
        if (!warehouse || !thing) return request.Refuse();
        warehouse->things.push_back(own.Take(*thing));
        request.Done();
    }

    static void TakeOut(Request& request) {
        Warehouse* warehouse = Find(request, request.U32());
        uint64_t uid = request.U64();
        if (!warehouse) return request.Refuse();
        auto thing = std::ranges::find(warehouse->things, uid, &OwnedThing::uid);
        if (thing == warehouse->things.end()) return request.Refuse();
        request.Own<Belongings>().Put(*thing).isUsed = false;
        warehouse->things.erase(thing);
        request.Done();
    }
};
FAMILY(WarehouseKeeper)

}  // namespace Local
