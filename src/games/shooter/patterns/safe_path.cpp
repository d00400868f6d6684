/*
 * Picks a random gap for each row and closes the loop at the last one, which works because any two
 * of three columns have a column within one step of both.
 */
#include "games/shooter/patterns/safe_path.h"

#include "platform/device/chance.h"

static constexpr int COLUMNS = 3;

// One that both gaps can be reached from.
static int GapBetween(int before, int after) {
    // Between 0 and 2 both ends come out as 1. Between 0 and 0 the choice is 0 or 1.
    int from = std::max({before, after, 1}) - 1, to = std::min({before, after, COLUMNS - 2}) + 1;
    return Chance::Cosmetic().Int(from, to + 1);
}

std::vector<int> ChooseSafePath(int rows) {
    std::vector<int> gaps;
    for (int row = 0; row < rows; ++row) {
        bool isLast = row == rows - 1;
        if (row == 0)
            gaps.push_back(Chance::Cosmetic().Int(0, COLUMNS));
        else
            gaps.push_back(GapBetween(gaps.back(), isLast ? gaps.front() : gaps.back()));
    }
    return gaps;
}
