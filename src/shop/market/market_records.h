#pragma once
#include "data/catalogue/item_types.h"

// What the player market's screens, requests and settings share.

#define AUCTOINHOUSE_TYPE_LIST(X) X(REGIST, 1) X(SEARCH, 2) X(BUY, 3) X(SELL_LIST, 4) X(SELL_CANCEL, 5)
ENUM(AUCTOINHOUSE_TYPE, AUCTOINHOUSE_TYPE_LIST)

// The currencies of the market, in the order of their buttons: PRICE_TYPE less 2.
#define MARKET_ITEM_PRICE_LIST(X) X(BEAT, 0) X(CASH, 1) X(GOLD, 2)
ENUM(MARKET_ITEM_PRICE, MARKET_ITEM_PRICE_LIST)

#define ACTIONHOUSE_RESULT_LIST(X) X(SUCCESS, 1) X(ERROR, 2) X(ERROR_MONEY, 3) X(ERROR_FULL, 4)
ENUM(ACTIONHOUSE_RESULT, ACTIONHOUSE_RESULT_LIST)

#define MARKET_INVEN_TYPE_LIST(X) X(NONE, 0) X(FEES, 1) X(COUNT, 2) X(WHALE_COIN, 7)
ENUM(MARKET_INVEN_TYPE, MARKET_INVEN_TYPE_LIST)

struct AuctionInven {
    MARKET_INVEN_TYPE Type{};
    uint32_t Value = 0;
};

struct MarketReqSearch {
    int itemID = 0;
    int sortOption = 0;  // 1: the highest price first
    PRICE_TYPE pricetype{};
    TABLE_TYPE tableType{};
};

struct MarketReqRegist {
    int slot = 0;
    int itemCount = 0;
    int price = 0;  // of all of them together
    uint64_t itemUID = 0;
    TABLE_TYPE tableType{};
    PRICE_TYPE pricetype{};
};

// An offer on the market.
struct Market_Item {
    bool m_isSearCh = false;  // found by a search, not one of the player's own
    uint64_t RegistNum = 0;
    TABLE_TYPE ItemType{};
    int ItemID = 0;
    int ItemCount = 0;
    PRICE_TYPE PriceType{};
    int Price = 0;             // of all of them together
    std::string CompleteTime;  // when one of the player's own ends
    // Of a brooch decimals split by commas: from the second on its fusion count and its bonus rates for exp, beat,
    // couple points, fam points and lucky coins.
    std::string expansion;
};

struct MarketUI_INI {
    static constexpr const char* SEARCH_PREFAB_KEY = "MarketSearch";
    static constexpr const char* ITEM_PRICE_KEY = "SearchItemPriceKey";
    static constexpr const char* ADD_MARKET_KEY = "AddMarketKey";
    static constexpr const char* ITEM_PRICE_SORT = "ItemPriceSort";
    static constexpr int REGIST_PRICE_MIN = 100;
    static constexpr int REGIST_SELL_MIN = 1;
    static constexpr int MARKET_ADD_MAXCOUNT = 100;
    static constexpr int REGIST_DEFAULT_VALUE = -1;  // a count or price that isn't entered yet
    static constexpr size_t SLOT_MAX = 100;
    static constexpr size_t SLOT_MOVECOUNT = 7;  // offers that fit without scrolling
    static inline bool MARKET_HIDE = false;      // the menu bar has no button for it
};
