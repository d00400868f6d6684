/*
 * Lays out a whole song in advance as timed steps, then hands them out one at a time. The
 * constructor walks the missions, turns beats into seconds through timeOf and sorts the result.
 * TakeDue gives the next step whose time has come, so a caller repeats it until it gets nothing.
 * The order of writing matters, since it decides between steps of the same moment.
 */
#include "play/classic/classic_schedule.h"

namespace {

// In beats from a mission's first slot, or from a slot's own.
constexpr double COUNT_DOWN_AT = -4, BAR_SHOWS_AT = -3, DANCE_AT = -0.3, SLOT_CLOSES_AT = 0.85;
constexpr double EARLIEST_LINE = 1;  // seconds

}  // namespace

// The floor of 2 keeps the beat finite, at most 30 seconds. At 120 BPM a beat is 0.5 s and the
// level 2.5, so a line climbs for 1.25 s.
ClassicTempo::ClassicTempo(float chartBPM)
    : bpm(std::max(chartBPM, 2.f)), level(1.5f + std::max(chartBPM, 0.f) / 120), beat(60 / bpm) {}

ClassicSchedule::ClassicSchedule(const Keynote_Classic& chart, std::span<const MissionKeys> keys, float soundDelay,
                                 int changeBeats) {
    using enum ClassicStep::Kind;
    ClassicTempo tempo(chart.BPM);
    double firstBeat = 0;
    auto timeOf = [&](double beats) {
        return double(chart.StartDelay) + soundDelay + (firstBeat + beats) * tempo.beat;
    };

    double preparedAt = std::min(timeOf(COUNT_DOWN_AT), 0.0);
    for (uint32_t mission = 0; mission < keys.size(); ++mission) {
        auto add = [&](double beats, ClassicStep::Kind kind, int slot = 0) {
            m_steps.push_back({timeOf(beats), kind, mission, slot});
        };
        m_steps.push_back({preparedAt, Prepare, mission});
        add(COUNT_DOWN_AT, CountDown);
        add(BAR_SHOWS_AT, ShowBar);
        add(DANCE_AT, Dance);
        int slots = IsDoubled(keys[mission]) ? CLASSIC_SLOTS : CLASSIC_PLACES;
        for (int slot = 0; slot < slots; ++slot) {
            m_steps.push_back({std::max(timeOf(slot - tempo.level), EARLIEST_LINE), StartLine, mission, slot});
            // Slot 2 opens at beat 1.85, the moment slot 1 closes; that CloseSlot was written
            // earlier and so comes first.
            add(slot == 0 ? DANCE_AT : slot - 1 + SLOT_CLOSES_AT, OpenSlot, slot);
            add(slot, Beat, slot);
            add(slot + SLOT_CLOSES_AT, CloseSlot, slot);
        }
        add(slots, Judge);
        // Never before its own count-down, however short it is.
        add(std::max(double(chart.Length[mission]) - changeBeats, COUNT_DOWN_AT), NextMission);
        // Must directly follow the NextMission step, whose time it reads: the next mission is
        // prepared right when it becomes current.
        preparedAt = m_steps.back().time;
        firstBeat += std::max(chart.Length[mission], 0);
    }
    // Steps of the same moment keep the order in which they were written.
    std::ranges::stable_sort(m_steps, {}, &ClassicStep::time);
}

std::optional<ClassicStep> ClassicSchedule::TakeDue(double now) {
    if (m_next == m_steps.size() || m_steps[m_next].time > now) return std::nullopt;
    return m_steps[m_next++];
}
