#pragma once
#include "requests/wardrobe/net_component_item_wear.h"

struct FigureChar;

// Tells the server of a look that the client had to repair.
class NetScenario_WearRefresh {
public:
    Reply SetWear(const FigureChar& look) { return Wear->SetWear(SlotsOf(look)); }

private:
    static WearSlots SlotsOf(const FigureChar& look);

    Request<NetComponent_ItemWear> Wear = MakeRequest<NetComponent_ItemWear>();
};
