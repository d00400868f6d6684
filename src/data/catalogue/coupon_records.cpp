/*
 * Sets a coupon's kind by looking its id up in the item table; without that table the kind becomes
 * null.
 */
#include "data/catalogue/coupon_records.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/nrbf.h"

STORED(CouponTableInfo, void, ID, ItemName, DiscountRate, Category, Day)
STORED(CouponInfo, void, TableInfo, UID, Slot, Used, IsLimited, Expiration, SortingRate)

void CouponInfo::SetID(int id) {
    TableInfo = ItemManager::Item() ? ItemManager::Item()->GetCouponInfo(id) : nullptr;
}
