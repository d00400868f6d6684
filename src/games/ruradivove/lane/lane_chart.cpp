/*
 * Turns a song's chart into notes for two lanes and sums up their weight, by which ShareOf divides
 * a whole.
 */
#include "games/ruradivove/lane/lane_chart.h"

#include "play/bubble/chart/key_note_info.h"

LaneChart::LaneChart(const KeyNoteInfo& chart) : beatTime(chart.GetBeatTime()) {
    constexpr int BEATS_OF_A_STEP = 10;
    for (const KeyNoteRecord& note : chart.GetKeyNoteBaseInfoList()) {
        // A long note of a single beat is treated as a short one and takes its lane from its
        // position.
        int beats = note->GetKeyNoteKind() == eKeyNoteKind::Long ? note->GetTakeBeat() : 1;
        if (beats > 1)
            notes.push_back({Lane::Both, note->GetTime(), beats});
        else
            notes.push_back({note->GetPos().x < 0 ? Lane::Left : Lane::Right, note->GetTime(), 1});
        // Lengths 1 to 10 weigh 1, and 11 weighs 2.
        weight += 1 + (notes.back().length - 1) / BEATS_OF_A_STEP;
    }
}

int LaneChart::ShareOf(int whole) const {
    return weight == 0 ? 0 : int(std::nearbyint(double(whole) / weight));
}
