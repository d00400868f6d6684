/*
 * Works out from the item levels all the values that depend on them. Apply starts from fixed
 * defaults, so it can run again without adding up, and it has to follow a change of levels.
 */
#include "games/shooter/cat/cat_items.h"

void CatItems::Apply() {
    auto less = [&](int type) { return float(Level(type)) * -0.1f; };
    auto more = [&](int type) { return float(Level(type)) * 0.1f + 1; };
    // Each level takes a tenth off: 0.5 seconds at level 3 become 0.35. The fifth interval, for
    // recovery, is not touched.
    for (size_t slot = 0; slot < 4; ++slot)
        shootIntervals[slot] =
            DEFAULT_INTERVALS[slot] + DEFAULT_INTERVALS[slot] * less(slot < 3 ? FIRE_RATE : AREA_RATE);
    areaSize = Level(AREA) ? 120 + 24 * Level(AREA) : 0;
    maxHP = int(float(Level(HEALTH)) * 0.2f * 1000 + 1000);
    recoveryHP = 2 * Level(RECOVERY);
    damageRate = less(DEFENSE) + 1;
    speedRate = more(SPEED);
    expRate = more(EXPERIENCE);
    areaRate = float(Level(MAGNET));
}
