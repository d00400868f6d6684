#pragma once
#include "net/request/event_component.h"

enum class TABLE_TYPE : int;

// What becomes of an item that is given up.
#define EITEMDELECTTYPE_LIST(X) X(NONE, 0) X(DELECT, 1) X(PAWDER, 2) X(PAINT, 3) X(POWERSTONE, 4)
ENUM(eItemDelectType, EITEMDELECTTYPE_LIST)

// Gives up one copy of an item for good.
class NetComponent_ItemDelete : public EventComponent {
public:
    Reply DeleteItem(TABLE_TYPE type, int itemSlot, eItemDelectType delectType);
};
