#include "packer/asset_order.h"
#include "packer/dice.h"
#include "platform/device/digest.h"

namespace {

// Numbers as the play reads them, one after another.
class ChartFile {
public:
    ChartFile& Whole(int value) { return Raw(value); }
    ChartFile& Real(double value) { return Raw(float(value)); }
    ChartFile& Flag(bool value) { return Raw(uint8_t(value)); }
    ChartFile& Place(glm::vec2 place) { return Real(place.x).Real(place.y).Real(0); }
    void Add(const ChartFile& other) { m_bytes.insert(m_bytes.end(), other.m_bytes.begin(), other.m_bytes.end()); }
    const std::vector<uint8_t>& Bytes() const { return m_bytes; }

private:
    template <class T>
    ChartFile& Raw(T value) {
        auto* from = reinterpret_cast<const uint8_t*>(&value);
        m_bytes.insert(m_bytes.end(), from, from + sizeof(T));
        return *this;
    }
    std::vector<uint8_t> m_bytes;
};

constexpr int SINGLE = 0, LONG = 1, CHAIN = 2;
constexpr int STEPS = 8;  // of a bar; a block of the chart is a bar

struct Note {
    int kind;
    int step;    // since the song's start
    int length;  // in steps; of a single note 0
    int taps = 0;
    int mission = 0;  // on a mission's first note
    bool isShow = false;
    glm::vec2 place, target;
};

// Where a mission's notes go: along a curve that stays on the screen, so that the eye can follow.
class Walk {
public:
    explicit Walk(Dice& dice) : m_dice(dice), m_place(dice.Between(-300, 300), dice.Between(-120, 120)) {
        m_turn = dice.Between(0, 6.28f);
    }
    glm::vec2 Next(float distance) {
        for (int i = 0; i < 12; ++i) {
            m_turn += m_dice.Between(-0.5f, 0.7f);
            glm::vec2 next = m_place + distance * glm::vec2(std::cos(m_turn), std::sin(m_turn));
            if (std::abs(next.x) < 430 && std::abs(next.y) < 190) return m_place = next;
            m_turn += 1.1f;
        }
        return m_place = {0, 0};
    }

private:
    Dice& m_dice;
    glm::vec2 m_place;
    float m_turn;
};

// One mission: what is hit on each step of its bars.
std::vector<Note> Mission(Dice& dice, int start, int steps, int difficulty) {
    std::vector<Note> notes;
    Walk walk(dice);
    // Easy charts keep to the beats, hard ones fill the gaps.
    constexpr float OFF_BEAT[] = {0, 0.35f, 0.75f}, SKIP[] = {0.3f, 0.12f, 0.05f}, HELD[] = {0.1f, 0.16f, 0.2f};
    for (int step = 0; step < steps;) {
        bool isBeat = step % 2 == 0;
        bool isOn = step == 0 || (isBeat ? !dice.Chance(SKIP[difficulty - 1]) : dice.Chance(OFF_BEAT[difficulty - 1]));
        if (!isOn) {
            ++step;
            continue;
        }
        Note note{SINGLE, start + step, 0};
        note.place = walk.Next(isBeat ? 170 : 120);
        if (isBeat && step > 0 && step + 4 <= steps && dice.Chance(HELD[difficulty - 1])) {
            note.kind = dice.Chance(0.7f) ? LONG : CHAIN;
            note.length = 2 + dice.Below(2);
            note.taps = note.length + difficulty - 1;
            note.target = walk.Next(260);
        }
        notes.push_back(note);
        step += note.length ? note.length + 2 - note.length % 2 : 1;
    }
    return notes;
}

void AddNote(ChartFile& file, const Note& note, int beat, double stepTime) {
    file.Whole(note.kind).Real(note.step * stepTime).Place(note.place).Whole(beat).Whole(note.mission);
    file.Flag(note.isShow);
    if (note.kind == CHAIN) file.Whole(note.length + 1).Whole(note.taps);
    if (note.kind != LONG) return;
    file.Whole(note.length + 1).Place(note.target);
    // The path's head travels one curved piece. Its points are relative to the note, the inner ones each to its own
    // end.
    glm::vec2 way = note.target - note.place, bow(-way.y * 0.35f, way.x * 0.35f);
    double seconds = note.length * stepTime;
    file.Flag(false).Real(seconds).Whole(4);
    auto point = [&](glm::vec2 place, double time, bool isInner) { file.Place(place).Real(time).Flag(isInner); };
    point({0, 0}, 0, false);
    point(way / 3.f + bow, 0, true);
    point(-way / 3.f + bow, 0, true);
    point(way, seconds, false);
}

}  // namespace

std::vector<uint8_t> Makers::Chart(const AssetOrder& song, int difficulty) {
    double bar = 240 / song.Number("bpm"), stepTime = bar / STEPS;
    int bars = int((song.Number("seconds") - 1) / bar), missions = std::max(1, int(song.Number("missions")));
    Dice dice(fmt::format("{} {}", song.Fact("title"), difficulty));
    // Two bars before the first mission, and an empty one before each: the player is counted in during it.
    int barsEach = std::max(2, (bars - 1) / missions);
    missions = std::min(missions, (bars - 1) / barsEach);

    std::vector<Note> notes;
    for (int mission = 0; mission < missions; ++mission) {
        int steps = (barsEach - 1) * STEPS;
        std::vector<Note> next = Mission(dice, (2 + mission * barsEach) * STEPS, steps, difficulty);
        next.front().mission = mission + 1;
        // A part of the song in which the avatars dance freely.
        if (missions > 6 && mission == missions * 2 / 3) next.back().isShow = true;
        notes.insert(notes.end(), next.begin(), next.end());
    }

    ChartFile file;
    file.Real(0).Real(song.Number("bpm")).Real(bar).Whole(STEPS).Real(380).Real(2).Real(1).Whole(bars + 2);
    size_t next = 0;
    for (int group = 0; group < bars + 2; ++group) {
        ChartFile content;
        int count = 0;
        for (; next < notes.size() && notes[next].step < (group + 1) * STEPS; ++next, ++count)
            AddNote(content, notes[next], int(next) + 1, stepTime);
        file.Whole(group).Real(group * bar).Real((group + 1) * bar).Whole(count);
        file.Add(content);
    }
    return file.Bytes();
}
