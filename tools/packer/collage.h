#pragma once
#include "platform/render/image.h"

// Lays a picture over another, with its lower left corner at x, y.
void Put(Image& on, const Image& picture, int x, int y);
