#pragma once
#include "data/catalogue/item_types.h"

// What the player market's screens, requests and settings share.

#define AUCTOINHOUSE_TYPE_LIST(X) \
    X(NONE, 0) X(REGIST, 1) X(SEARCH, 2) X(BUY, 3) X(SELL_LIST, 4) X(SELL_CANCEL, 5) X(VALUE, 6)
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

// Requests. The plain one with SELL_LIST asks for the player's own offers.
struct MarketReqData {
    AUCTOINHOUSE_TYPE ReqType = AUCTOINHOUSE_TYPE::NONE;
};

struct MarketReqSearch : MarketReqData {
    MarketReqSearch() : MarketReqData{AUCTOINHOUSE_TYPE::SEARCH} {}

    int itemID = 0;
    int sortOption = 0;  // 1: the highest price first
    PRICE_TYPE pricetype{};
    TABLE_TYPE tableType{};
};

struct MarketReqRegist : MarketReqData {
    MarketReqRegist() : MarketReqData{AUCTOINHOUSE_TYPE::REGIST} {}

    int slot = 0;
    int itemCount = 0;
    int price = 0;  // of all of them together
    uint64_t itemUID = 0;
    TABLE_TYPE tableType{};
    PRICE_TYPE pricetype{};
};

struct MarketReqBuy : MarketReqData {
    MarketReqBuy() : MarketReqData{AUCTOINHOUSE_TYPE::BUY} {}

    uint64_t registNo = ~uint64_t(0);
};

struct MarketReqSellCancel : MarketReqData {
    MarketReqSellCancel() : MarketReqData{AUCTOINHOUSE_TYPE::SELL_CANCEL} {}

    uint64_t registNo = ~uint64_t(0);
};

// Offers. The expansion of a brooch is a list of decimals split by commas: from the second on its fusion count and its
// bonus rates for exp, beat, couple points, fam points and lucky coins.
struct Market_Item {
    bool m_isSearCh = false;  // found by a search, not an offer of the player's own
    uint64_t RegistNum = 0;
    TABLE_TYPE ItemType{};
    int ItemID = 0;
    int ItemCount = 0;
    PRICE_TYPE PriceType{};
    std::string expansion;
};

struct MarKet_NetSearch : Market_Item {
    MarKet_NetSearch() { m_isSearCh = true; }

    int Price = 0;
};

struct Market_NetSell : Market_Item {
    int PriceCount = 0;        // the price asked
    std::string CompleteTime;  // when the offer ends
};

struct MarketUI_INI {
    static constexpr glm::vec3 DEFAULTPOS{-1445, 0, 0};  // where the window hides
    static constexpr glm::vec3 ACTIONPOS{0, 0, 0};
    static constexpr const char* SEARCH_PREFAB_KEY = "MarketSearch";
    static constexpr const char* ITEM_PRICE_KEY = "SearchItemPriceKey";
    static constexpr const char* ADD_MARKET_KEY = "AddMarketKey";
    static constexpr const char* ITEM_PRICE_SORT = "ItemPriceSort";
    static constexpr int REGIST_PRICE_MIN = 100;
    static constexpr int REGIST_SELL_MIN = 1;
    static inline int LUCKY_COUNT_COUNT = 20;  // lucky coins that an offer costs; the window learns the real number
    static constexpr int MARKET_ADD_MAXCOUNT = 100;
    static constexpr bool MARKET_OPENTEST = true;  // the market keeps to its open days
    static constexpr int REGIST_DEFAULT_VALUE = -1;
    static constexpr int SLOT_MAX = 100;
    static constexpr int SLOT_MOVECOUNT = 7;  // offers that fit without scrolling
    static inline bool MARKET_HIDE = false;
    static constexpr const char* POPUP_BEAT_OFF = "market_popup_btn_beat_off";
    static constexpr const char* POPUP_BEAT_ON = "market_popup_btn_beat_on";
    static constexpr const char* POPUP_CASH_OFF = "market_popup_btn_cash_off";
    static constexpr const char* POPUP_CASH_ON = "market_popup_btn_cash_on";
    static constexpr const char* POPUP_GOLD_OFF = "market_popup_btn_gold_off";
    static constexpr const char* POPUP_GOLD_ON = "market_popup_btn_gold_on";
    static constexpr const char* POPUP_PRICEDOWN_OFF = "market_popup_btn_PriceDown_off";
    static constexpr const char* POPUP_PRICEDOWN_ON = "market_popup_btn_PriceDown_on";
    static constexpr const char* POPUP_PRICEUP_OFF = "market_popup_btn_PriceUp_off";
    static constexpr const char* POPUP_PRICEUP_ON = "market_popup_btn_PriceUp_on";
};
