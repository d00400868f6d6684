/*
 * Reads the song lists, the note charts, the key patterns and the missions. The two song lists
 * share AddSong and differ in the column function passed to it; both start with the random entry.
 * Charts and patterns can be loaded in two ways, one id at a time through XmlIO or all at once
 * through BinaryDataXmlLoadCustom, and both ways use the same column helpers. How a doubled id
 * ends depends on the loader: some keep the first row, others the last.
 */
#include "core/sound/music_records.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"
#include "play/chart_records.h"

namespace {

// Every list begins with the entry for a song by chance.
XmlIO::Table<int, MusicInfo> WithRandomSong() {
    auto random = std::make_shared<MusicInfo>();
    random->m_BaseInfo = std::make_shared<MusicBaseInfo>();
    random->m_BaseInfo->SetInfo("Random", "", 0, nullptr, false, false);
    // Key 0 is taken by this entry. AddSong uses emplace, so a row with the ID 0 wouldn't replace
    // it.
    return {{0, random}};
}

std::string ToCapitals(const std::string& text) {
    return Culture::ToUpper(text);
}

void ClassicSongColumns(SheetRow& row, MusicInfo& song) {
    row("ID", song.m_ID)("Difficulty", song.m_Level)("MaxScore", song.MaxScore)("Filename", song.m_AssetName);
}

// The level comes from the column Level here, but from Difficulty in the classic list; in this
// list Difficulty fills a field of its own.
void BubbleSongColumns(SheetRow& row, MusicInfo& song) {
    row("ID", song.m_ID)("Level", song.m_Level)("iMaxScore", song.MaxScore)("AssetName", song.m_AssetName);
    row("Difficulty", song.m_Difficulty);
    row("KeyNote", song.m_Keynote, [](const std::string& text) { return Culture::ToLower(ChangeSpecial(text)); });
}

void AddSong(SheetRow& row, XmlIO::Table<int, MusicInfo>& songs, void (*columns)(SheetRow&, MusicInfo&)) {
    auto song = std::make_shared<MusicInfo>();
    columns(row, *song);
    // Needs the ID that the column function has just read.
    song->m_SortingID = song->m_ID;
    // The cell may hold a fraction, which is cut off and not rounded: 127.5 becomes 127.
    song->m_BPM = int(row.Get<float>("BPM"));
    row("Label", song->m_Label, ToCapitals)("Mission_Count", song->MissionCount);
    // With a doubled ID the first row stays and later ones are dropped.
    songs.emplace(song->m_ID, song);
}

void ChartColumns(SheetRow& row, Keynote_Classic& chart) {
    CELLS(row, chart, ID, Difficulty, BPM, Second, Length, KeyPatternID, MissionID1, MissionID2);
    row("Title", chart.Title, ChangeSpecial)("Singer", chart.Singer, ChangeSpecial)("StartDelayTime", chart.StartDelay);
    row("MissionDanceID", chart.DanceID)("MissionSuccessDanceID", chart.SuccessID)("MissionFailDanceID", chart.FailID);
    // Follows from the list in MissionID1, so it can't be set before CELLS has read that.
    chart.Count = int(chart.MissionID1.size());
}

constexpr const char* PatternSheet = "KeyPatternTable_4Key";

OrderedMap<int, XmlIO::List<KeyPattern_Classic>> EmptyPatterns() {
    return {{1, {}}, {2, {}}, {3, {}}, {4, {}}};
}

void AddKeyPattern(SheetRow& row, OrderedMap<int, XmlIO::List<KeyPattern_Classic>>& patterns) {
    auto pattern = std::make_shared<KeyPattern_Classic>();
    row("Key", pattern->Count);
    // The four prepared keys double as the range check. It has to come before the resize, where a
    // negative count would turn into a huge size.
    if (!patterns.contains(pattern->Count)) row.Fail("has a pattern of another length than 1 to 4 keys");
    // Key holds at least three entries: a pattern of 2 keys has a third one that no cell fills,
    // and one of 4 keys has four. Code that walks the pattern should go by Count, not by the size
    // of Key.
    pattern->Key.resize(std::max<size_t>(3, size_t(pattern->Count)));
    constexpr const char* cells[] = {"_1st_Key", "_2nd_Key", "_3rd_Key", "_4th_Key"};
    for (int i = 0; i < pattern->Count; ++i) row(cells[i], pattern->Key[size_t(i)], XmlIO::StringToKeynoteType);
    patterns[pattern->Count].push_back(pattern);
}

}  // namespace

XmlIO::Table<std::string, MusicBaseInfo> XmlIO::ReadMusicListTable_Base(Xml xml) {
    Table<std::string, MusicBaseInfo> songs;
    for (SheetRow row : Sheet(xml)) {
        auto song = std::make_shared<MusicBaseInfo>();
        row("Preload", song->m_isPreLoad, IsPreload)("Title", song->m_Title, ChangeSpecial);
        row("Singer", song->m_Singer, ChangeSpecial)("Time", song->m_Time)("JukeBox", song->m_isJukeBox);
        row("Index", song->Index)("Mode", song->Mode);
        song->isHide = Culture::ToLower(row.Text("Label")) == "hide";
        song->m_ABInfo = ReadABInfo(row);
        if (!song->m_ABInfo) row.Fail("names no asset");
        // The asset name is the key, which is why a song without an asset is refused above. Of two
        // songs with the same asset the first stays.
        songs.emplace(song->m_ABInfo->AssetName, song);
    }
    return songs;
}

XmlIO::Table<int, MusicInfo> XmlIO::ReadMusicInfoTable_Classic(Xml xml) {
    Table<int, MusicInfo> songs = WithRandomSong();
    for (SheetRow row : Sheet(xml, "MusicTable")) AddSong(row, songs, ClassicSongColumns);
    return songs;
}

XmlIO::Table<int, MusicInfo> XmlIO::ReadMusicInfoTable_Bubble(Xml xml) {
    Table<int, MusicInfo> songs = WithRandomSong();
    for (SheetRow row : Sheet(xml))
        if (row.Get<int>("Level") != 0) AddSong(row, songs, BubbleSongColumns);
    return songs;
}

// Takes the first row with the id. An unknown id gives a blank chart and not a null pointer, so
// callers can't tell it by testing the pointer.
std::shared_ptr<Keynote_Classic> XmlIO::ReadMusicTable(Xml xml, int id) {
    auto chart = std::make_shared<Keynote_Classic>();
    for (SheetRow row : Sheet(xml, "MusicTable")) {
        if (row.Get<int>("ID") != id) continue;
        ChartColumns(row, *chart);
        break;
    }
    return chart;
}

XmlIO::Table<int, Keynote_Classic> BinaryDataXmlLoadCustom::ReadMusicTable(Xml xml) {
    Table<int, Keynote_Classic> charts;
    for (SheetRow row : Sheet(xml, "MusicTable")) {
        auto chart = std::make_shared<Keynote_Classic>();
        ChartColumns(row, *chart);
        // Here a later row with the same ID replaces the earlier one, unlike in the loader for a
        // single chart.
        charts[chart->ID] = chart;
    }
    return charts;
}

// The result has the keys 1 to 4 even for an unknown id, with empty lists. In the table of all
// patterns such an id is absent altogether.
OrderedMap<int, XmlIO::List<KeyPattern_Classic>> XmlIO::ReadKeyPattern(Xml xml, int patternID) {
    OrderedMap<int, List<KeyPattern_Classic>> patterns = EmptyPatterns();
    for (SheetRow row : Sheet(xml, PatternSheet))
        if (row.Get<int>("ID") == patternID) AddKeyPattern(row, patterns);
    return patterns;
}

OrderedMap<int, OrderedMap<int, XmlIO::List<KeyPattern_Classic>>> BinaryDataXmlLoadCustom::ReadKeyPattern(Xml xml) {
    OrderedMap<int, OrderedMap<int, List<KeyPattern_Classic>>> tables;
    for (SheetRow row : Sheet(xml, PatternSheet))
        AddKeyPattern(row, tables.emplace(row.Get<int>("ID"), EmptyPatterns()).first->second);
    return tables;
}

OrderedMap<int, std::vector<int>> XmlIO::ReadMissionTable(Xml xml) {
    OrderedMap<int, std::vector<int>> missions;
    for (SheetRow row : Sheet(xml, "MissionTable")) {
        std::vector<int> beats;
        // The beats are always four, in the order of the columns.
        for (const char* cell : {"Beat_1", "Beat_2", "Beat_3", "Beat_4"}) beats.push_back(row.Get<int>(cell));
        row.Add(missions, row.Get<int>("ID"), beats);
    }
    return missions;
}
