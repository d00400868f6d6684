#pragma once
#include "play/classic/pattern_manager_classic.h"

// Something that happens at a time of the play clock.
struct ClassicStep {
    enum class Kind : uint8_t {
        Prepare,     // the mission's keys go to the hidden bar
        CountDown,   // four beats before its first slot
        ShowBar,     // a beat later
        Dance,       // just before the first slot
        StartLine,   // the slot's line begins to climb
        OpenSlot,    // presses count for it
        Beat,        // the line reaches the key
        CloseSlot,   // what wasn't pressed has failed
        Judge,       // on the beat after the last slot
        NextMission  // the next one becomes the current one
    };
    double time;
    Kind kind;
    uint32_t mission;
    int slot = 0;
};

// The tempo as the bar and the schedule need it.
struct ClassicTempo {
    explicit ClassicTempo(float chartBPM = 120);

    float bpm;
    float level;  // the beats that a line takes to its key
    float beat;   // seconds
};

// All steps of a song in their order. However late a frame comes, none is left out and none overtakes another.
class ClassicSchedule {
public:
    ClassicSchedule() = default;
    // The next mission becomes the current one `changeBeats` before its first slot.
    ClassicSchedule(const Keynote_Classic& chart, std::span<const MissionKeys> keys, float soundDelay, int changeBeats);

    std::optional<ClassicStep> TakeDue(double now);

private:
    std::vector<ClassicStep> m_steps;
    size_t m_next = 0;
};

inline bool IsDoubled(const MissionKeys& keys) {
    return keys[CLASSIC_PLACES].Count != 0;
}
