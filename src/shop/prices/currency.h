#pragma once
#include "data/catalogue/item_types.h"

enum class TextEnum : int;

// What prices are paid in, wherever the game sells something.
struct Currency {
    PRICE_TYPE type;
    const char* icon;  // beside a price
    const char* tag;   // the same in letters and on draw boards
    TextEnum name;
    int64_t (*balance)();  // the player's; of the fam's two purses what the player's fam has
    TextEnum refusal;      // for who has too little
    bool buysItems = true;

    static const Currency* Of(PRICE_TYPE type);  // null for a number that is no currency
    static std::string AmountText(PRICE_TYPE type, int64_t amount);  // "1,900 cash"
    // What somebody who wants to buy an item at this price is told. None when they can.
    static std::optional<TextEnum> Refusal(PRICE_TYPE type, int64_t price);
};
