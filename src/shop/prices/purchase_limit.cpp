#include "shop/prices/purchase_limit.h"

#include "core/rules/custom_function_texts.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"

static constexpr uint32_t FOR_EACH_DAY = 2;

// The server tells of yesterday's purchases too, and the client may have been running since then.
uint32_t BoughtOf(const ItemInfo& item) {
    bool isOver = item.LimitedItemType == FOR_EACH_DAY && CustomFunction::IsPastTime(item.BuyedDay);
    return isOver ? 0 : item.BuyingCount;
}

std::optional<TextEnum> LimitReached(const ItemInfo& item) {
    if (item.LimitedCount == 0 || BoughtOf(item) < item.LimitedCount) return std::nullopt;
    return item.LimitedItemType == FOR_EACH_DAY ? TextEnum::LimitedItemDayOver : TextEnum::LimitedItemAccountOver;
}
