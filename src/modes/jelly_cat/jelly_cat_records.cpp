/*
 * Multiplies instead of dividing, in 64 bits, so that nothing is rounded or overflows: with 1000
 * full hit points, a fall from 500 to 499 gives 50.
 */
#include "modes/jelly_cat/jelly_cat_records.h"

int PassedMark(int hpBefore, int hp, int fullHp) {
    for (int percent : {50, 30}) {
        int64_t mark = int64_t(fullHp) * percent;
        if (int64_t(hpBefore) * 100 >= mark && int64_t(hp) * 100 < mark) return percent;
    }
    return 0;
}
