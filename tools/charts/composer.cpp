#include "charts/composer.h"

#include "packer/dice.h"
#include "platform/scene/entity.h"

namespace {

using Note = ChartFile::Note;

// Seconds that the loop needs around a mission, besides the block of its count-down.
constexpr double BEFORE_FIRST = 2, BETWEEN = 1.1, AFTER_LAST = 2;
constexpr int MISSIONS_OF_LONG_SONG = 12;

// What is hit on the eight steps of a bar, by difficulty. A mission keeps to one, so that the hands can learn it.
const std::vector<std::string_view> RHYTHMS[] = {
    {"x.x.x.x.", "x.x.x...", "x...x.x."},
    {"x.x.x.x.", "x.x.xxx.", "x.xxx.x.", "xxx.x.x."},
    {"x.xxx.xx", "xxx.xxx.", "x.x.xxxx", "xxxxx.x."},
};
constexpr float HELD_SHARE[] = {0.25f, 0.25f, 0.2f};

// Where a mission's notes go: along a curve that the eye can follow, clear of the scoreboard and of the notes that are
// still on the screen.
class Walk {
public:
    explicit Walk(Dice& dice) : m_dice(dice), m_turn(dice.Between(0, 6.28f)), m_bend(dice.Chance(0.5f) ? 1 : -1) {
        m_places.push_back({dice.Between(-120, 120), dice.Between(-90, 30)});
    }

    glm::vec2 Next(float distance) {
        float bend = m_dice.Between(-0.2f, 0.5f), bestRoom = -1e9f, bestTurn = 0;
        // Straight on if there is room, else with the least turn that finds some.
        for (int tried = 0; tried < 24 && bestRoom < ROOM; ++tried) {
            float turn = m_turn + m_bend * (bend + 0.26f * float((tried + 1) / 2) * (tried % 2 ? 1 : -1));
            if (float room = RoomAt(Ahead(turn, distance)); room > bestRoom) bestRoom = room, bestTurn = turn;
        }
        m_turn = bestTurn;
        return m_places.emplace_back(Ahead(m_turn, distance));
    }

private:
    static constexpr float ROOM = 145;

    glm::vec2 Ahead(float turn, float distance) const {
        return glm::round(m_places.back() + distance * glm::vec2(std::cos(turn), std::sin(turn)));
    }
    float RoomAt(glm::vec2 place) const {
        float outside =
            std::max({std::abs(place.x) - 430, place.y - 150, -190 - place.y, std::min(-190 - place.x, place.y - 20)});
        if (outside > 0) return -outside;
        float room = ROOM;
        for (glm::vec2 other : std::span(m_places).last(std::min<size_t>(m_places.size(), 5)))
            room = std::min(room, glm::distance(place, other));
        return room;
    }

    Dice& m_dice;
    float m_turn, m_bend;
    std::vector<glm::vec2> m_places;
};

// Makes it a long note or a chain, if one fits into the steps that are left.
void Hold(Note& note, Dice& dice, double stepTime, int stepsLeft, int difficulty) {
    // On a slow song a finger can tap every step, on a fast one every beat.
    int tapSteps = stepTime > 0.3 ? 1 : 2, taps = difficulty > 1 && dice.Chance(0.6f) ? 3 : 2;
    bool isChain = dice.Chance(0.4f);
    int length = isChain ? taps * tapSteps : 2 * std::max(1, int(std::lround(0.45 / stepTime)));
    if (length > stepsLeft) return;
    note.kind = isChain ? ChartFile::CHAIN : ChartFile::LONG;
    note.length = length;
    note.taps = taps;
}

// Its first note stands on `first`, and its last ends by `last`.
void AddMission(ChartFile& chart, Dice& dice, int number, int first, int last, int difficulty) {
    std::string_view rhythm = dice.Of(RHYTHMS[difficulty - 1]);
    Walk walk(dice);
    for (int step = first; step <= last; ++step) {
        if (rhythm[size_t(step - first) % rhythm.size()] != 'x') continue;
        bool isBeat = step % 2 == 0;
        Note note{.step = step, .place = walk.Next(isBeat ? 180 : 150), .mission = step == first ? number : 0};
        if (isBeat && step > first && dice.Chance(HELD_SHARE[difficulty - 1]))
            Hold(note, dice, chart.StepTime(), last - step, difficulty);
        if (note.kind == ChartFile::LONG) {
            note.way = walk.Next(300) - note.place;
            // Towards the middle, where there is room for it.
            note.bow = note.way.x * note.place.y > note.way.y * note.place.x ? -0.3f : 0.3f;
            ++step;  // the finger needs a moment to get to the next
        }
        step += note.kind == ChartFile::CHAIN ? note.length - 1 : note.length;
        chart.notes.push_back(note);
    }
}

}  // namespace

ChartFile ComposeChart(const ChartedSong& song, int difficulty) {
    ChartFile chart{.bpm = song.bpm};
    if (chart.BlockTime() > 2) chart.blockSteps /= 2;
    // Missions begin and end on beats, which are two steps.
    auto beatsOf = [&](double seconds) { return int(std::ceil(seconds / (2 * chart.StepTime()))); };
    int missions = std::max(1, song.missions);
    // A long song has two dance times, after each third of it.
    std::vector<int> shows{missions * 2 / 3};
    if (missions >= MISSIONS_OF_LONG_SONG) shows.push_back(missions / 3);
    auto isShow = [&](int mission) { return mission > 0 && std::ranges::count(shows, mission) > 0; };
    int gap = beatsOf(chart.BlockTime() + BETWEEN), showGap = beatsOf(chart.BlockTime() + BETWEEN + song.danceTime);
    int beat = beatsOf(chart.BlockTime() + BEFORE_FIRST), end = beatsOf(song.seconds - AFTER_LAST) - 1;
    int free = end - beat - (missions - 1) * gap - (isShow(shows[0]) ? int(shows.size()) * (showGap - gap) : 0);
    if (free < missions) throw Error(fmt::format("{} is too short for {} Bubble missions", song.title, missions));

    Dice dice(fmt::format("{} {}", song.title, difficulty));
    for (int mission = 1; mission <= missions; ++mission) {
        int beats = free / (missions - mission + 1);
        AddMission(chart, dice, mission, 2 * beat, 2 * (beat + beats), difficulty);
        chart.notes.back().isShow = isShow(mission);
        free -= beats;
        beat += beats + (isShow(mission) ? showGap : gap);
    }
    return chart;
}

int ClassicBeatsBefore(double bpm) {
    constexpr double LONGEST_OPENING = 2.25;  // seconds from the music's start: the duel's, which a count-down ends
    constexpr int BAR = 4;
    return BAR * (1 + int(std::ceil(LONGEST_OPENING * bpm / 60 / BAR)));
}
