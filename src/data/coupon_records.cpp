/*
 * Names the stored coupon fields and links a coupon to its table row, or null without an item
 * table.
 */
#include "data/coupon_records.h"

#include "data/item_manager.h"
#include "data/item_table.h"
#include "data/nrbf.h"

STORED(CouponTableInfo, void, ID, ItemName, DiscountRate, Category, Day)
STORED(CouponInfo, void, TableInfo, UID, Slot, Used, IsLimited, Expiration, SortingRate)

void CouponInfo::SetID(int id) {
    TableInfo = ItemManager::Item() ? ItemManager::Item()->GetCouponInfo(id) : nullptr;
}
