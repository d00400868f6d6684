#pragma once

// Which speaker throws next while a long note lasts. They stand in a row along each side, counted from the top.
struct SpeakerWalk {
    int rows = 1;
    int row = 0;
    bool isLeft = true, isUp = false;
    bool isZigzag = false;  // from side to side, or else along one side
    bool isSecond = false;  // throw on this row

    // Notes beyond the first or last speaker take that one.
    static int RowAt(float y, int rows);
    void Step();
};
