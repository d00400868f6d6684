/*
 * Fills in the cells of the song tables that can be worked out from other tables, and returns the
 * three tables it changed as XML text. SongSheets opens five sheets, looks up each song's sound
 * and, for classic songs, its chart, and writes through the row handles straight into the loaded
 * documents. The highest scores come from playing each song through without a mistake, with one
 * PerfectScore for each of the two modes. A missing row or a number out of range throws a
 * SheetError, which ends the whole run.
 */
#include "packer/song_sheets.h"

#include <pugixml.hpp>
#include <sstream>

#include "app/game_define.h"
#include "charts/composer.h"
#include "data/tables/binary_data_define.h"
#include "data/xml/sheet.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/judge/bubble_score.h"
#include "play/classic/classic_scoring.h"

namespace {

using Define = BinaryDataDefine;
using Row = pugi::xml_node;

class OpenSheet {
public:
    // Only the pointer to the name is kept, so the text behind it has to outlive the sheet.
    OpenSheet(const std::string& folder, const char* name) : name(name) {
        std::string text = TableSheets::FillIn(Files::Read(fmt::format("{}/{}.xml", folder, name)).value_or(""));
        pugi::xml_parse_result result = m_document.load_string(text.c_str());
        if (!result) throw SheetError(fmt::format("{}.xml: {}", name, result.description()));
    }

    auto Rows() const { return m_document.document_element().children(); }
    // The row with this value in the cell. `asker` is the sheet that names it.
    Row Find(const char* cell, const std::string& value, const OpenSheet& asker) const {
        // The first match wins. A missing cell reads as empty text, so an empty value finds a row
        // without that cell.
        Row row = m_document.document_element().find_child(
            [&](Row row) { return std::string_view(row.child_value(cell)) == value; });
        if (!row)
            throw SheetError(
                fmt::format("{}.xml names the {} '{}', which no row of {}.xml has", asker.name, cell, value, name));
        return row;
    }
    // Nothing sensible comes of one that is missing or out of its range.
    double Number(Row row, const char* cell, double least = 0, double most = 10000) const {
        // A missing cell becomes one less than the least, so the check below refuses it as well.
        double number = row.child(cell) ? row.child(cell).text().as_double() : least - 1;
        if (number < least || number > most)
            throw SheetError(fmt::format("{}.xml: the row {} has the {} '{}', which isn't {} to {}", name,
                                         row.first_child().child_value(), cell, row.child_value(cell), least, most));
        return number;
    }
    std::string Text() const {
        std::ostringstream text;
        m_document.save(text, "", pugi::format_raw);
        return text.str();
    }

    const char* const name;

private:
    pugi::xml_document m_document;
};

template <class Value>
void WorkOut(Row row, const char* cell, const Value& value) {
    // A cell that is already there wins, even an empty one, so values written by hand stay. The
    // value is still worked out before the call, along with its checks.
    if (!row.child(cell)) row.append_child(cell).text() = fmt::format("{}", value).c_str();
}

// Each is its slots, with their numbers of keys.
std::vector<std::vector<int>> Missions(Row chart, const OpenSheet& charts, const OpenSheet& halves) {
    std::vector<std::vector<int>> missions;
    for (const char* cell : {"MissionID1", "MissionID2"}) {
        // Both cells list one id for each mission, and entry i of the second adds its slots behind
        // those of the first. A "0" adds none but holds its place: "5,7" and "0,9" give four slots
        // to the first mission and eight to the second.
        std::vector<std::string> ids = Text::Split(chart.child_value(cell), ',');
        missions.resize(std::max(missions.size(), ids.size()));
        for (size_t i = 0; i < ids.size(); ++i)
            if (ids[i] != "0")
                for (const char* slot : {"Beat_1", "Beat_2", "Beat_3", "Beat_4"})
                    missions[i].push_back(int(halves.Number(halves.Find("ID", ids[i], charts), slot, -1, 4)));
    }
    return missions;
}

// By the rules of the loop, for a dance without a slip.
uint32_t PerfectScore(const std::vector<std::vector<int>>& missions) {
    uint32_t score = 0, combo = 0;
    int hits = 0, feverMissions = 0;
    for (const std::vector<int>& slots : missions) {
        for (int keys : slots) {
            using namespace ClassicScoring;
            // A slot with 0 or -1 keys is scored as a press of space and counts as one hit. Fever
            // doubles these points but not the combo bonus.
            uint32_t points = (keys > 0 ? OfKeys(uint32_t(keys), keys) : OfSpace(SPACE_JUDGE::BEAT_100)).points;
            score += feverMissions > 0 ? 2 * points : points;
            for (int hit = 0; hit < std::max(keys, 1); ++hit) score += ComboBonus(++combo);
            if (feverMissions == 0) hits += std::max(keys, 1);
        }
        // Fever begins with the mission after the one that filled the count. With a length of 3,
        // the next three missions count double and gather no hits; the fourth starts again from 0.
        if (feverMissions > 0) {
            if (--feverMissions == 0) hits = 0;
        } else if (hits >= ClassicDefine::FeverCount) {
            feverMissions = GameDefine::Fever_Length;
        }
    }
    return score;
}

uint32_t PerfectScore(const ChartFile& file) {
    KeyNoteInfo chart;
    chart.Parse(file.Bytes(), 0);
    BubbleScore score(chart);
    std::vector<int> missions = chart.GetMissionComboList();
    for (const KeyNoteRecord& note : chart.GetKeyNoteBaseInfoList()) {
        // Orders count from 1 and the list from 0. An order beyond the list throws.
        if (note->GetOrder() != 0) score.StartMission(missions.at(size_t(note->GetOrder() - 1)));
        for (int i = 0; i < note->GetJudgementCount(); ++i)
            score.Count(eInGameJudgeType::Crazy, 0, 0, i > 0 && note->GetPathObject());
        // The mission is judged only once its combo is complete, after all judgements of the note.
        if (score.MissionCombo() == score.MissionComboCount()) score.JudgeMission();
    }
    return score.Score();
}

}  // namespace

TableSheets::Texts SongSheets(const std::string& folder) {
    OpenSheet sounds(folder, Define::MusicListTable_Base), bubble(folder, Define::MusicListTable_Bubble),
        classic(folder, Define::MusicInfo_Classic), charts(folder, Define::Keynotetable_classic),
        halves(folder, Define::MissionTable);

    for (Row song : bubble.Rows()) {
        Row sound = sounds.Find("AssetName", song.child_value("AssetName"), bubble);
        WorkOut(song, "BPM", sound.child_value("BPM"));
        ChartedSong facts{sound.child_value("Title"), sounds.Number(sound, "BPM", 30), sounds.Number(sound, "Time"),
                          int(bubble.Number(song, "Mission_Count", 1)), bubble.Number(song, "DanceTime")};
        WorkOut(song, "iMaxScore", PerfectScore(ComposeChart(facts, int(bubble.Number(song, "Difficulty", 1, 3)))));
    }

    for (Row song : classic.Rows()) {
        Row sound = sounds.Find("AssetName", song.child_value("Filename"), classic);
        Row chart = charts.Find("ID", song.child_value("ID"), classic);
        // Has as many entries as the longer of the two lists, and that becomes Mission_Count.
        std::vector<std::vector<int>> missions = Missions(chart, charts, halves);
        WorkOut(song, "BPM", sound.child_value("BPM"));
        WorkOut(song, "Mission_Count", missions.size());
        WorkOut(song, "MaxScore", PerfectScore(missions));

        for (const char* cell : {"Title", "Singer"}) WorkOut(chart, cell, sound.child_value(cell));
        // This needs the song's BPM from above, so the order matters. A BPM written by hand in the
        // song's row goes on to the chart.
        for (const char* cell : {"Difficulty", "BPM"}) WorkOut(chart, cell, song.child_value(cell));
        WorkOut(chart, "Second", sound.child_value("Time"));
        // The loop needs 16 beats for each mission.
        double bpm = sounds.Number(sound, "BPM", 30);
        // Beats times 60 / BPM are seconds: 8 beats at 120 take 4.0000. The lower limit of 30
        // keeps the divisor away from zero.
        WorkOut(chart, "StartDelayTime", fmt::format("{:.4f}", ClassicBeatsBefore(bpm) * 60 / bpm));
        auto forEach = [&](int value) {
            return fmt::format("{}", fmt::join(std::vector(missions.size(), value), ","));
        };
        WorkOut(chart, "Length", forEach(16));
        // Rounds difficulties up in steps of three: 1 to 3 give 1, 4 to 6 give 2, 7 to 9 give 3,
        // and 10 gives 4.
        WorkOut(chart, "KeyPatternID", forEach((int(classic.Number(song, "Difficulty", 1, 10)) + 2) / 3));
    }
    return {{bubble.name, bubble.Text()}, {classic.name, classic.Text()}, {charts.name, charts.Text()}};
}
