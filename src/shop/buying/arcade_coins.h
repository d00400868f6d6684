#pragma once
#include "platform/scene/component.h"

// What the games of the lab cost.
namespace ArcadeCoins {

// To a player who has none: sells the box in which they come. Whoever has bought it is led to the closet to open it.
Routine Offer(Component& host);

}  // namespace ArcadeCoins
