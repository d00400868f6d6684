#pragma once

// A warehouse of the player.
struct WareHouseInfo {
    int WarehouseIndex = 0;
    std::string WarehouseName;
};

// An item in a warehouse.
struct WareHouseData {
    int warehouseIndex = 0;
    uint64_t itemUid = 0;
    uint8_t itemType = 0;  // a TABLE_TYPE
    int itemIndex = 0;     // its id
};
