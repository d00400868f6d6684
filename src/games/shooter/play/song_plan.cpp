/*
 * Cuts a chart into missions and shares them among three phases, and finds the gap for a bonus.
 * The constructor fills starts in note order; StartAt looks them up while the song plays.
 */
#include "games/shooter/play/song_plan.h"

#include "play/bubble/chart/key_note_info.h"

static constexpr float SHORTEST_MISSION = 5;

SongPlan::SongPlan(const KeyNoteInfo& chart, int onlyPhase) {
    const std::vector<KeyNoteRecord>& notes = chart.GetKeyNoteBaseInfoList();
    std::vector<float> intervals = chart.GetMissionIntervalList3();
    auto isLong = [&](size_t mission) { return mission < intervals.size() && intervals[mission] >= SHORTEST_MISSION; };
    size_t mission = 0;
    for (size_t i = 0; i < notes.size(); ++i) {
        if (notes[i]->GetOrder() == 0) continue;
        // The first mission always counts, which also keeps starts.back() valid. With short
        // missions at 10, 13 and 16 seconds, 13 is merged and 16 counts, being 6 after 10.
        bool counts = mission == 0 || (isLong(mission - 1) && isLong(mission)) ||
                      notes[i]->GetTime() - notes[size_t(starts.back().note)]->GetTime() >= SHORTEST_MISSION;
        if (counts) starts.push_back({int(i)});
        // Merged missions are counted too, to stay in step with intervals.
        ++mission;
    }

    constexpr int PHASES = 3;
    // Seven starts give two per phase and the rest to the last: 1, 1, 2, 2, 3, 3, 3.
    int missionsOfPhase = int(starts.size()) / PHASES, phase = onlyPhase ? onlyPhase : 1, passed = 0;
    for (size_t i = 0; i < starts.size(); ++i) {
        if (i > 0 && phase < PHASES && ++passed >= missionsOfPhase) {
            ++phase;
            passed = 0;
            starts[i].isPhaseStart = true;
        }
        starts[i].phase = phase;
    }
}

const SongPlan::Start* SongPlan::StartAt(int note) const {
    auto found = std::ranges::find(starts, note, &Start::note);
    return found == starts.end() ? nullptr : &*found;
}

SongPlan::Bonus SongPlan::FindBonus(const std::vector<KeyNoteRecord>& notes) {
    constexpr float LEAD_IN = 3.5f, MISSION = 5.2f;
    Bonus bonus;
    // A gap must exceed 8.7 seconds; among equals the first stays.
    float longest = LEAD_IN + MISSION;
    for (size_t i = 0; i + 1 < notes.size(); ++i) {
        float gap = notes[i + 1]->GetTime() - notes[i]->GetTime();
        if (!notes[i]->GetShowTime() || gap <= longest) continue;
        longest = gap;
        // A gap of 15 holds int(11.5 / 5.2) = 2 missions.
        bonus = {int(i), std::clamp(int((gap - LEAD_IN) / MISSION), 1, 3)};
    }
    return bonus;
}
