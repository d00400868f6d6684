#pragma once

class KeyNoteInfo;

// The buttons, and the notes that each of them strikes. What is long takes both.
enum class Lane : uint8_t { Left, Right, Both };

struct LaneNote {
    Lane lane = Lane::Left;
    float time = 0;  // on the song's clock
    int length = 1;  // in beats
};

// A song's notes as they come down two lanes.
struct LaneChart {
    std::vector<LaneNote> notes;
    int weight = 0;      // of all notes together: a long one counts more
    float beatTime = 0;  // seconds

    LaneChart() = default;
    explicit LaneChart(const KeyNoteInfo& chart);
    int ShareOf(int whole) const;  // for each part of the weight, halves to the even number
};
