#pragma once
#include "platform/scene/enums.h"

// Which panel of the shop's scene is open.
#define NOWSHOPSTATE_LIST(X) \
    X(SHOP, 0) X(INVEN, 1) X(CART, 2) X(FAM, 3) X(MAGICCLOSET, 4) X(BROOCH_LAB, 5) X(SALE, 6) X(WAREHOUSE, 7)
ENUM(NOWSHOPSTATE, NOWSHOPSTATE_LIST)
