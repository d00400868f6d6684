#pragma once
#include "packer/asset_order.h"

class Solid;

// Accessories, rides, pets and things of emotes by their orders, for the game and for the icons.
namespace Props {

bool Has(const AssetOrder& order);  // of icons: it is an accessory's
// Around the bone that it hangs on, or standing on the floor.
Solid Make(const AssetOrder& order);

}  // namespace Props
