#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/enums.h"

// The kinds of dealer requests and answers. What is sold and bought is always meant from the player's side.
#define E_DEAR_PACKET_TYPE_LIST(X) X(NONE, 0) X(ON_OFF, 1) X(SELL, 2) X(BUY, 3)
ENUM(e_DEAR_PACKET_TYPE, E_DEAR_PACKET_TYPE_LIST)

struct Dealer_data {
    e_DEAR_PACKET_TYPE type{};
    bool isResult = false;  // the server has done it

    virtual ~Dealer_data() = default;
};

struct Dealer_Offer : Dealer_data {
    int no = 0;  // of the material
    int price = 0;
};

// What he takes from the player.
struct Dealer_SellData : Dealer_Offer {
    int count = 0;  // that he still takes
};

// What he has for the player.
struct Dealer_BuyData : Dealer_Offer {};

// When he is there, and all that he trades.
struct Dealer_InitData : Dealer_data {
    bool isopen = false;
    DateTime opentime, closetime;
    std::vector<std::shared_ptr<Dealer_SellData>> listSell;
    std::vector<std::shared_ptr<Dealer_BuyData>> listBuy;
};
