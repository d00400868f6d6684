#pragma once
#include "figures/figure.h"
#include "packer/asset_order.h"

// The models of clothes, sets and faces by their orders, for the game and for the icons.
namespace Wardrobe {

bool Has(const AssetOrder& order);
// Gives the figure that wears it. The icon of a costume shows a head where that helps.
FigureStyle Dress(const AssetOrder& order, GltfWriter& model, bool isForIcon = false);
// Named like "m1_face_02_smile_big". The middle of the picture is the front of the head.
std::vector<uint8_t> FacePicture(const std::string& name);

}  // namespace Wardrobe
