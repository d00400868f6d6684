#include "server/play/song_sheet.h"

namespace Local {

static std::vector<double> ClassicJudgeTimes(const Row& chart) {
    constexpr int SLOTS = 4;
    double beat = 60 / std::stod(chart.Text("BPM"));
    double firstSlot = std::stod(chart.Text("StartDelayTime"));
    std::vector<int64_t> lengths = chart.Numbers("Length"), secondHalves = chart.Numbers("MissionID2");
    std::vector<double> times;
    for (size_t mission = 0; mission < lengths.size(); ++mission) {
        times.push_back(firstSlot + beat * (secondHalves.at(mission) != 0 ? 2 * SLOTS : SLOTS));
        firstSlot += beat * double(lengths[mission]);
    }
    return times;
}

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

SongSheet::SongSheet(const Tables& tables, Style style, uint32_t id)
    : style(style), id(id), firstMission(style == Style::Classic ? 0 : 1) {
    bool isClassic = style == Style::Classic;
    const Row* song = tables.Find(isClassic ? "musiclisttable_classic" : "musiclisttable_bubble", "ID", id);
    if (!song) return;
    maxScore = uint32_t(song->Number(isClassic ? "MaxScore" : "iMaxScore"));
    for (const Row& sound : tables.Rows("musiclisttable_base"))
        if (sound.Text("AssetName") == song->Text(isClassic ? "Filename" : "AssetName"))
            seconds = double(sound.Number("Time"));

    if (const Row* chart = isClassic ? tables.Find("keynotetable_classic", "ID", id) : nullptr) {
        judgeTimes = ClassicJudgeTimes(*chart);
        slots = ClassicSlots(tables, *chart);
        return;
    }
    int64_t missions = song->Number("Mission_Count");
    for (int64_t done = 1; done <= missions; ++done)
        judgeTimes.push_back((seconds - 2) * double(done) / double(missions));
}

}  // namespace Local
