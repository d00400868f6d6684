#pragma once

struct ItemInfo;

// One player's offer to another.
struct TradeInfo {
    uint32_t UID = 0;  // the other one's
    std::string Name;
    const ::ItemInfo* ItemInfo = nullptr;
    int ItemCount = 0;
    int ItemPrice = 0;
};
