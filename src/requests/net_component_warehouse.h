#pragma once
#include "net/request/event_component.h"
#include "platform/scene/enums.h"
#include "requests/warehouse_records.h"

#define WAREHOUSE_PACKET_TYPE_LIST(X) \
    X(NONE, 0)                        \
    X(WAREHOUSE_ALLLIST, 1)           \
    X(WAREHOUSE_MODIFY, 2) X(WAREHOUSE_LIST, 3) X(INVEN_TO_WAREHOUSE, 4) X(WAREHOUSE_TO_INVEN, 5)
ENUM(WAREHOUSE_PACKET_TYPE, WAREHOUSE_PACKET_TYPE_LIST)

// An item on its way into a warehouse or out of one.
struct WareHousePacketData {
    uint32_t UID = 0;  // of the request
    WAREHOUSE_PACKET_TYPE type{};
    int wareHouseIndex = 0;
    int itemType = 0;
    int invenSlot = 0;  // on the way in
    int ItemId = 0;
    uint64_t Uid64 = 0;  // of the item, on the way out
    Packet packet;
};

// The player's warehouses: their list, names and contents, and moving items. Moves wait in a queue and go out one at a
// time, so the owner calls Update each frame; two that follow each other at once count as one touch.
class NetComponent_WareHouse : public EventComponent {
public:
    Reply ReqAllList();
    Reply ReqModify(int warehouseIndex, const std::string& name);
    Reply ReqWareHouseList(int warehouseIndex);
    // False for a second touch at once, which moves nothing.
    bool ReqInvenToWarehouse(int warehouseIndex, int itemNo, int itemType, int itemSlot);
    bool ReqWarehouseToInven(int warehouseIndex, int itemNo, int itemType, uint64_t uid);
    void Update();

    const std::vector<WareHousePacketData>& GetListPacketData() const { return m_ListPacketData; }
    // Whether the item is on its way already. Copies in a warehouse count as one.
    bool CheckMovingPacket(WAREHOUSE_PACKET_TYPE type, int itemID, int itemType, int slot, uint64_t wareUID) const;

    // Without a list when the request has failed.
    Event<void(const std::optional<std::vector<WareHouseInfo>>& list)> OnWareHouseAllList;
    Event<void(int warehouseIndex, const std::optional<std::vector<WareHouseData>>& list)> OnWareHouseList;
    Event<void(bool isSuccess)> OnWareHouseModify, OnInvenToWareHouse, OnWareHouseInInven;
    Event<void(const WareHousePacketData& move)> OnUpdateItem;  // it has arrived

private:
    void OnDispose() override;
    bool BeginMove();
    void QueueMove(WareHousePacketData move);
    std::optional<WareHousePacketData> EndMove();

    void RecvAllList(Packet& packet);
    void RecvList(Packet& packet);
    void RecvMoveIn();
    void RecvMoveOut();
    void RecvMoveFailure(WAREHOUSE_PACKET_TYPE type, int result);

    static inline uint32_t UID = 0;  // the last request's number, whoever sent it
    uint32_t curUID = 0;             // of the move that waits for its answer
    static constexpr float delaytime = 0.3f;
    float delay = 0;
    std::vector<WareHousePacketData> m_ListPacketData;
};
