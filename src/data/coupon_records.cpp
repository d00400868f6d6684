#include "data/coupon_records.h"

#include "data/nrbf.h"

STORED(CouponTableInfo, void, ID, ItemName, DiscountRate, Category, Day)
STORED(CouponInfo, void, TableInfo, UID, Slot, Used, IsLimited, Expiration, SortingRate)
