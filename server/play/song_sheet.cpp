/*
 * Gathers what the tables say of one song into a sheet that games and computer dancers read. The
 * constructor finds the song's sound data, then fills the missions: Classic from the key note
 * table, Bubble from a chart composed on the spot. At last it lets a flawless computer dancer go
 * through the finished sheet to learn the highest score.
 */
#include "server/play/song_sheet.h"

#include "charts/composer.h"
#include "server/play/computer_dancer.h"

namespace Local {

// A mission lasts 16 beats and is judged 4 beats after its first slot, or 8 if it has a second
// half. At 120 bpm that is 2 or 4 seconds, and the next mission starts 8 seconds after this one.
static std::vector<double> ClassicJudgeTimes(const Row& chart, double bpm) {
    constexpr int SLOTS = 4, BEATS_OF_MISSION = 16;
    double beat = 60 / bpm, firstSlot = beat * ClassicBeatsBefore(bpm);
    std::vector<double> times;
    for (int64_t secondHalf : chart.Numbers("MissionID2")) {
        times.push_back(firstSlot + beat * (secondHalf != 0 ? 2 * SLOTS : SLOTS));
        firstSlot += beat * BEATS_OF_MISSION;
    }
    return times;
}

// Each half found in the mission table adds four slots, so a mission has four or eight; a half
// that isn't found adds none. Both lists must be equally long, as at() throws when the second is
// shorter.
static std::vector<std::vector<int>> ClassicSlots(const Tables& tables, const Row& chart) {
    std::vector<int64_t> firstHalves = chart.Numbers("MissionID1"), secondHalves = chart.Numbers("MissionID2");
    std::vector<std::vector<int>> missions(firstHalves.size());
    for (size_t mission = 0; mission < missions.size(); ++mission)
        for (int64_t half : {firstHalves[mission], secondHalves.at(mission)})
            if (const Row* row = tables.Find("missiontable", "ID", half))
                for (const char* cell : {"Beat_1", "Beat_2", "Beat_3", "Beat_4"})
                    missions[mission].push_back(int(row->Number(cell)));
    return missions;
}

static void AddBubbleMissions(SongSheet& sheet, const ChartFile& chart) {
    constexpr double GRADED_LATE = 0.3;
    sheet.beatSeconds = chart.StepTime();
    for (const ChartFile::Note& note : chart.notes) {
        // A note with a mission number opens a new mission, and those with 0 belong to the one
        // before. So the first note of a chart must have a number.
        if (note.mission != 0) {
            sheet.notes.emplace_back();
            sheet.judgeTimes.emplace_back();
        }
        sheet.notes.back().push_back(
            {note.kind == ChartFile::CHAIN ? note.taps : 1, note.kind == ChartFile::LONG ? note.length : 0});
        // Each note overwrites the time, so the end of the mission's last note counts. A note at
        // step 32 of length 8, with steps of 0.125 seconds, gives 40 * 0.125 + 0.3 = 5.3.
        sheet.judgeTimes.back() = (note.step + note.length) * chart.StepTime() + GRADED_LATE;
    }
}

SongSheet::SongSheet(const Tables& tables, Style style, uint32_t id)
    : style(style), id(id), firstMission(style == Style::Classic ? 0 : 1) {
    bool isClassic = style == Style::Classic;
    const Row* song = tables.Find(SongTable(style), "ID", id);
    if (!song) return;
    std::string title;
    double bpm = 0;
    for (const Row& sound : tables.Rows("musiclisttable_base")) {
        if (sound.Text("AssetName") != song->Text(isClassic ? "Filename" : "AssetName")) continue;
        seconds = double(sound.Number("Time"));
        title = sound.Text("Title");
        bpm = std::stod(sound.Text("BPM"));
    }

    if (!isClassic) {
        ChartedSong facts{title, bpm, seconds, int(song->Number("Mission_Count")), double(song->Number("DanceTime"))};
        AddBubbleMissions(*this, ComposeChart(facts, int(song->Number("Difficulty"))));
    } else if (const Row* chart = tables.Find("keynotetable_classic", "ID", id)) {
        judgeTimes = ClassicJudgeTimes(*chart, bpm);
        slots = ClassicSlots(tables, *chart);
    }

    // This must come last, since the dancer needs the missions. Its score is a running total, so
    // the last one is the maximum, and the default seed makes it the same each time.
    ComputerDancer flawless(1);
    std::mt19937 dice;
    for (size_t mission = 0; mission < judgeTimes.size(); ++mission) maxScore = flawless.DanceNext(*this, dice).score;
}

}  // namespace Local
