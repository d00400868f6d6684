#pragma once

struct ItemTableClass;

// What players may sell to each other on the market.
namespace MarketGoods {

bool IsTraded(const ItemTableClass& item);
int CountToOffer(const ItemTableClass& own);  // of a copy that the player owns; 0 for what will end

}  // namespace MarketGoods
