#pragma once
#include "figures/figure.h"
#include "packer/asset_order.h"

// Sets: clothes for several places at once, and the characters of the modes.
namespace Costumes {

// `style` is how its body looks every day. An icon shows that where the set covers nothing.
FigureStyle Dress(const AssetOrder& order, FigureStyle style, GltfWriter& model, bool isForIcon);

}  // namespace Costumes
