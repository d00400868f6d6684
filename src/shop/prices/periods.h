#pragma once
#include "data/catalogue/item_types.h"

// The periods for which an item is sold, the shortest first. One that is sold without them has none.
std::span<const DAY> PeriodsOf(BUY_DATE offer);
bool IsSoldFor(BUY_DATE offer, DAY period);
DAY ShortestPeriod(BUY_DATE offer);  // also what an item without periods is bought for
std::string PeriodText(DAY period);
