/*
 * Maps a note's height to a speaker row and walks a throw along the rows, turning at the ends.
 */
#include "games/shooter/foes/speaker_walk.h"

#include "games/shooter/kit/spectrum_define.h"

int SpeakerWalk::RowAt(float y, int rows) {
    int interval = int(Spectrum_Define::FULL_HEIGHT) / std::max(rows, 1);
    int fromTop = int(Spectrum_Define::HALF_HEIGHT) - int(y);
    return std::clamp(fromTop / interval, 0, std::max(rows - 1, 0));
}

void SpeakerWalk::Step() {
    if (isZigzag) {
        isLeft = !isLeft;
        // exchange returns the old value, so the row moves on every second step only.
        if (!std::exchange(isSecond, !isSecond)) return;
    }
    row += isUp ? -1 : 1;
    if (row >= 0 && row < rows) return;
    row = std::clamp(row, 0, rows - 1);
    isUp = !isUp;
    if (!isZigzag) isLeft = !isLeft;
}
