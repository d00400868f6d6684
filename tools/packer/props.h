#pragma once
#include "packer/asset_order.h"

class GltfWriter;
class Solid;

// Accessories, rides, pets and things of emotes by their orders, for the game and for the icons.
namespace Props {

// Around the bone that it hangs on, or standing on the floor.
Solid Make(const AssetOrder& order);
void AddTo(const AssetOrder& order, GltfWriter& model);

}  // namespace Props
