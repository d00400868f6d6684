#pragma once
#include "net/request/event_component.h"

// A look as the server records it: the inventory slots of its items. -1 is none, and so is 0 for the set.
struct WearSlots {
    int figure = -1;
    std::array<int, 5> parts{-1, -1, -1, -1, -1};  // in the order of BODY_PARTS
    int set = -1;
    std::vector<int> accessories;
};

// Tells the server what the player wears. The outcome is also the event WearChange.
class NetComponent_ItemWear : public EventComponent {
public:
    Reply SetWear(const WearSlots& slots);
};
