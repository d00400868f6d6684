#include "server/play/computer_dancer.h"

namespace Local {

namespace {

struct Grade {
    double from;  // the share of a perfect mission
    uint8_t grade;
};
// Wow, Cool, Normal, Bad and Miss.
constexpr Grade CLASSIC_GRADES[] = {{1, 4}, {0.83, 3}, {0.67, 2}, {0.5, 1}, {0, 0}};

// Crazy, Wow and Cool: a press's points, and the grade and the bonus of a mission in which no note was worse.
constexpr struct {
    uint32_t points;
    uint8_t grade;
    float bonus;
} BUBBLE_HITS[] = {{1400, 7, 3000}, {800, 6, 1500}, {400, 5, 500}};
constexpr size_t BUBBLE_MISS = std::size(BUBBLE_HITS);

constexpr int FULL_SLOT = 6, HITS_FOR_FEVER = 50, FEVER_MISSIONS = 2;
constexpr uint32_t SLOT_POINTS[] = {4000, 1000, 2200, 3600, 4000};  // of a space, and of one to four keys

uint8_t GradeOf(double share, std::span<const Grade> grades) {
    return std::ranges::find_if(grades, [&](const Grade& one) { return share >= one.from; })->grade;
}

bool Succeeds(double likelihood, std::mt19937& dice) {
    return double(dice() % 1000) < likelihood * 1000;
}

}  // namespace

ScoreReport ComputerDancer::DanceNext(const SongSheet& song, std::mt19937& dice) {
    if (song.style == Style::Classic)
        DanceClassic(song.slots.at(m_danced), dice);
    else
        DanceBubble(song.notes.at(m_danced), dice);
    m_last.mission = song.firstMission + m_danced++;
    return m_last;
}

// By the rules that people are scored by, so that a perfect dancer always leads.
void ComputerDancer::DanceClassic(const std::vector<int>& slots, std::mt19937& dice) {
    int value = 0;
    for (int keys : slots) value += DanceSlot(keys, dice);
    m_last.grade = GradeOf(double(value) / double(FULL_SLOT * slots.size()), CLASSIC_GRADES);
    if (m_feverMissions == 0)
        m_feverMissions = m_last.fever >= HITS_FOR_FEVER ? FEVER_MISSIONS : 0;
    else if (--m_feverMissions == 0)
        m_last.fever = 0;
}

int ComputerDancer::DanceSlot(int keys, std::mt19937& dice) {
    constexpr double SLIPS_OF_THE_WORST = 0.6;
    if (keys < 0 || !Succeeds(1 - SLIPS_OF_THE_WORST * (1 - m_skill), dice)) {
        m_last.combo = 0;
        return 0;
    }
    for (int hit = 0; hit < std::max(keys, 1); ++hit) {
        uint32_t combo = ++m_last.combo;
        m_last.score += 2000 * (combo - 1) / (combo + 50);
        if (m_feverMissions == 0) ++m_last.fever;
    }
    bool isOffBeat = keys == 0 && !Succeeds(m_skill, dice);
    m_last.score += SLOT_POINTS[std::min(keys, 4)] * (m_feverMissions > 0 ? 2 : 1) / (isOffBeat ? 2 : 1);
    return isOffBeat ? FULL_SLOT - 1 : FULL_SLOT;
}

void ComputerDancer::DanceBubble(const std::vector<BubbleNote>& notes, std::mt19937& dice) {
    constexpr uint8_t COOL = 3, BAD = 1, MISS = 0;
    int hits = 0, all = 0;
    size_t worst = 0;
    m_last.crazyHits = 0;
    for (BubbleNote note : notes) {
        size_t grade = DanceNote(note, dice);
        worst = std::max(worst, grade);
        all += note.presses + note.ticks;
        if (grade == 0) m_last.crazyHits += uint32_t(note.presses + note.ticks);
        hits += grade == BUBBLE_MISS ? 0 : note.presses + note.ticks;
    }
    if (worst == BUBBLE_MISS) {
        m_last.grade = hits == 0 ? MISS : hits >= all / 2 ? COOL : BAD;
        return;
    }
    float bonus = BUBBLE_HITS[worst].bonus;
    m_last.grade = BUBBLE_HITS[worst].grade;
    m_last.score += uint32_t(bonus - (bonus / (float(hits + 10) / 6) + 1));
}

size_t ComputerDancer::DanceNote(BubbleNote note, std::mt19937& dice) {
    // Each slip costs a grade. Bad notes are as good as missed, and are left out.
    size_t grade = 0;
    while (grade < BUBBLE_MISS && !Succeeds(m_skill, dice)) ++grade;
    if (grade == BUBBLE_MISS) {
        m_last.combo = 0;
        return grade;
    }
    for (int hit = 0; hit < note.presses + note.ticks; ++hit) {
        uint32_t combo = ++m_last.combo;
        m_last.score += BUBBLE_HITS[grade].points / (hit < note.presses ? 1 : 2) + 1500 * (combo - 1) / (combo + 50);
    }
    return grade;
}

}  // namespace Local
