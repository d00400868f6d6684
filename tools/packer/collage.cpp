/*
 * Blends one picture onto another pixel by pixel, leaving out whatever falls beyond the edges.
 */
#include "packer/collage.h"

void Put(Image& on, const Image& picture, int x, int y) {
    for (int v = 0; v < picture.height; ++v)
        for (int u = 0; u < picture.width; ++u) {
            if (x + u < 0 || y + v < 0 || x + u >= on.width || y + v >= on.height) continue;
            Color above = picture.Get(u, v), below = on.Get(x + u, y + v);
            // Half opaque over half opaque gives 0.75, of which the upper colour weighs two
            // thirds. Skipping clear pixels also avoids dividing by zero.
            float alpha = above.a + below.a * (1 - above.a);
            if (above.a > 0) on.Set(x + u, y + v, Mix(below, above, above.a / alpha).WithAlpha(alpha));
        }
}
