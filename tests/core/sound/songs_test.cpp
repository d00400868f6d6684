/*
 * Tests how songs are listed, graded, drawn at random and queued in the juke box. The fixture
 * fills the static tables of `BinaryDataReader` with a few songs, and `Start` then creates the
 * `SoundManager`, whose `MusicInfoTable` answers from those tables. Tests therefore add songs and
 * stored settings before they call `Start`. What they expect follows from the level, tempo and
 * mission count given to each song.
 */
#include <gmock/gmock-more-matchers.h>
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "support/every_table.h"
#include "support/sample_world.h"
#include "support/temp_folder.h"

using Reader = BinaryDataReader;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using enum GAMEMODE;

class SongsTest : public testing::Test {
protected:
    // The cut lines are 24 numbers, eight groups of three: four groups for each of the two styles.
    // Using 1 to 24 lets a test see from the numbers which group was taken. Song 0 is put into
    // both tables, because it is the answer for an id that isn't found.
    SongsTest() {
        Engine::Clear();
        Time::UseManualClock(0);
        Settings::Reload();
        Reader::dicTextTable[int(TextEnum::Ingame_Cutline)] =
            "1|2|3|4|5|6|7|8|9|10|11|12|13|14|15|16|17|18|19|20|21|22|23|24";
        for (auto* table : {&Reader::dicMusicInfo_TableClassic, &Reader::dicMusicInfo_TableBubble})
            AddSong(*table, 0, "", 0, 0);
    }
    // The tables are static and would otherwise carry their songs into the next test.
    ~SongsTest() override {
        Engine::Clear();
        Reader::dicTextTable.clear();
        Reader::dicMusicListTable_Base.clear();
        Reader::dicMusicInfo_TableClassic.clear();
        Reader::dicMusicInfo_TableBubble.clear();
    }

    // The reference stays valid as long as the table holds the song, so tests can change a song
    // after adding it or read its record later.
    static MusicInfo& AddSong(OrderedMap<int, std::shared_ptr<MusicInfo>>& table, int id, const std::string& asset,
                              int level, int bpm) {
        auto song = std::make_shared<MusicInfo>();
        song->SetInfo(id, level, bpm, "", 0, 1000, "", 10, asset);
        table[id] = song;
        return *song;
    }
    // Has no asset name, so the song needs no row in the base table to be listed.
    static MusicInfo& AddClassic(int id, int level, int bpm) {
        return AddSong(Reader::dicMusicInfo_TableClassic, id, "", level, bpm);
    }
    static MusicInfo& AddBubble(int id, int level, int bpm) {
        return AddSong(Reader::dicMusicInfo_TableBubble, id, "", level, bpm);
    }
    // The base table is keyed by asset name, which also serves as the title here. `index` is the
    // id under which the full list and the juke box know the song.
    static void AddBase(const std::string& asset, int index, bool isJukeBox = true) {
        auto base = std::make_shared<MusicBaseInfo>();
        base->SetInfo(asset, "singer", 60, std::make_shared<ABInfo>(asset, 1, "/music/" + asset), isJukeBox, false);
        base->Index = index;
        Reader::dicMusicListTable_Base[asset] = base;
    }
    MusicInfoTable& Start() {
        Scene::Create("SoundManager").Add<SoundManager>();
        return *SoundManager::MusicInfoTable();
    }
    static std::vector<int> Ids(const MusicInfoTable::Songs& songs) {
        std::vector<int> ids;
        for (const auto& song : songs) ids.push_back(song->m_ID);
        return ids;
    }

    TempFolder m_folder;
};

TEST_F(SongsTest, ListsHoldWhatIsShownAndHasItsAudio) {
    AddBase("tune", 1);
    // Song 3 names no audio and is kept. Song 4 is hidden by its label, whatever the case of the
    // letters. Song 6 names audio that has no base row and is left out, while song 5 finds "tune".
    AddClassic(3, 1, 100);
    AddClassic(4, 1, 100).m_Label = "HiDe";
    AddSong(Reader::dicMusicInfo_TableClassic, 5, "tune", 1, 100);
    AddSong(Reader::dicMusicInfo_TableClassic, 6, "lost", 1, 100);
    MusicInfoTable& songs = Start();
    EXPECT_THAT(Ids(songs.GetMusicInfo(INDIVIDUAL_CLASSIC)), ElementsAre(0, 3, 5));
    EXPECT_EQ(songs.GetMusicInfo(5, INDIVIDUAL_CLASSIC)->Title(), "tune");
    EXPECT_EQ(songs.GetMusicInfo(3, INDIVIDUAL_CLASSIC)->Title(), "");
    EXPECT_EQ(songs.GetMusicInfo(12345, INDIVIDUAL_CLASSIC)->m_ID, 0);
    EXPECT_TRUE(songs.CheckMusicList(5, TEAM_CLASSIC));
    EXPECT_FALSE(songs.CheckMusicList(5, TEAM_BUBBLE));
    EXPECT_FALSE(songs.CheckMusicList(5, QUIZ_KING));
}

TEST_F(SongsTest, GradesFollowTheCutLinesOfStyleAndLevel) {
    MusicInfo& song = AddBubble(7, 5, 100);
    MusicInfoTable& songs = Start();
    // Each row gives style, level and the first number of the expected group. Classic level 8 gets
    // group 7, 8, 9 and bubble level 7 gets 19, 20, 21. The last two rows are levels outside the
    // range, which fall back to the first group.
    const std::tuple<bool, int, int> firstLines[] = {{false, 3, 1}, {false, 4, 4}, {false, 8, 7}, {false, 10, 10},
                                                     {true, 1, 13}, {true, 6, 16}, {true, 7, 19}, {true, 9, 22},
                                                     {true, 11, 1}, {false, 0, 1}};
    for (auto [isBubble, level, first] : firstLines)
        EXPECT_EQ(songs.GetCutline(isBubble, level), (std::array{first, first + 1, first + 2})) << isBubble << level;

    songs.SetMusicInfo(TEAM_BUBBLE, 7, 179);
    EXPECT_EQ(song.Record, 2);
    songs.SetMusicInfo(TEAM_BUBBLE, 7, 1000);
    EXPECT_EQ(song.Record, 3);
    // A mode without a song table and an id that isn't in the table are both ignored, so the
    // record stays.
    songs.SetMusicInfo(QUIZ_KING, 7, 0);
    songs.SetMusicInfo(TEAM_BUBBLE, 8, 0);
    EXPECT_EQ(song.Record, 3);

    // Reaching a line is enough: 800 of 1000 is exactly 80 percent and already gives grade 1.
    const std::pair<int, int> grades[] = {{799, 0}, {800, 1}, {899, 1}, {900, 2}, {1000, 3}};
    for (auto [score, grade] : grades) EXPECT_EQ(CustomFunction::GetRecordByScore(score, 1000, {80, 90, 100}), grade);
}

TEST_F(SongsTest, WithoutCutLinesNobodyIsGraded) {
    Reader::dicTextTable[int(TextEnum::Ingame_Cutline)].clear();
    AddBubble(7, 5, 100);
    // Even a full score gets grade 0 when there are no lines to compare it with.
    Start().SetMusicInfo(TEAM_BUBBLE, 7, 1000);
    EXPECT_EQ(Reader::dicMusicInfo_TableBubble.at(7)->Record, 0);
}

TEST_F(SongsTest, HotSongsAreRankedWithoutGaps) {
    MusicInfo &seven = AddBubble(7, 1, 100), &three = AddBubble(3, 1, 100);
    MusicInfoTable& songs = Start();
    // Song 99 doesn't exist and uses up no rank, so song 3 comes second and not third. A new list
    // replaces the old one, which is why song 7 is no longer hot afterwards.
    songs.SetHotMusicList(false, {7, 99, 3});
    EXPECT_EQ(seven.m_hotRanking, 1);
    EXPECT_EQ(three.m_hotRanking, 2);
    songs.SetHotMusicList(false, {3});
    EXPECT_FALSE(seven.m_isHotMusic);
    EXPECT_EQ(three.m_hotRanking, 1);
}

TEST_F(SongsTest, RandomSongsFitTempoFirstAndThenLevel) {
    AddClassic(1, 1, 80);
    AddClassic(2, 3, 130);
    AddClassic(3, 4, 149);
    AddClassic(4, 9, 200);
    MusicInfoTable& songs = Start();
    auto ids = [&](MusicBPMSection bpm, LevelSection level) {
        return Ids(songs.GetRandomInfo(INDIVIDUAL_CLASSIC, bpm, level));
    };
    using enum MusicBPMSection;
    using Level = LevelSection;
    // A section includes its lower bound and not its upper one: 130 belongs to `BPM130_150`, but
    // 200 is not in `BPM170_200`. If no song fits both wishes, tempo wins: `BPM200_` with level 1
    // gives song 4 of level 9. If no tempo fits, level decides, so `BPM170_200` with level 1 gives
    // song 1. If neither fits, the whole table is returned, song 0 included.
    EXPECT_THAT(ids(BPM130_150, Level::Level3_4), ElementsAre(2, 3));
    EXPECT_THAT(ids(MusicBPMSection::RANDOM, Level::Level4), ElementsAre(3));
    EXPECT_THAT(ids(BPM200_, Level::Level1), ElementsAre(4));
    EXPECT_THAT(ids(BPM170_200, Level::Level1), ElementsAre(1));
    EXPECT_THAT(ids(BPM170_200, Level::Level10), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_THAT(ids(BPM60_90, Level::RANDOM), ElementsAre(1));
    EXPECT_THAT(Ids(songs.GetRandomInfo(INDIVIDUAL_BUBBLE, BPM200_, Level::Level1)), ElementsAre(0));
    EXPECT_EQ(songs.GetRandomMusicId(INDIVIDUAL_CLASSIC, 3, 9), 3);
    EXPECT_THAT(Ids(songs.GetRandomInfoList(3, 4, false)), ElementsAre(2, 3));
}

TEST_F(SongsTest, SomeModesHaveSongsOfTheirOwn) {
    // Song 4 lies between 1 and 2 in level and has the mission count of 2, so it is its tempo of
    // 100 that keeps it from the figures. Songs 3 and 5 are above level 8.
    AddClassic(1, 4, 120).MissionCount = 12;
    AddClassic(2, 8, 200).MissionCount = 21;
    AddClassic(3, 9, 249).MissionCount = 41;
    AddClassic(4, 7, 100).MissionCount = 21;
    AddClassic(5, 10, 240).MissionCount = 21;
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    MusicInfoTable& songs = Start();
    auto ids = [&](GAMEMODE mode) {
        return Ids(songs.GetRandomInfo(mode, MusicBPMSection::RANDOM, LevelSection::RANDOM));
    };
    EXPECT_THAT(ids(FIGURE_CLASSIC), ElementsAre(1, 2));
    EXPECT_THAT(ids(EXPLORER_ZODARAZO_CLASSIC), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(Ids(songs.GetMusicInfo(EXPLORER_ZODARAZO_CLASSIC)), ElementsAre(1, 2, 3, 4, 5));
    // One draw returns only the songs of the level it drew, so the results of many draws are
    // gathered. Song 1, with 12 missions, must never be among them.
    std::set<int> monsters;
    for (int i = 0; i < 200; ++i)
        for (int id : ids(MONSTER_CLASSIC)) monsters.insert(id);
    EXPECT_THAT(monsters, ElementsAre(2, 3, 4, 5));
    player.InMeetingRoom = true;
    EXPECT_THAT(ids(MEETING_CLASSIC), ElementsAre(1, 4));
}

// A boss fight draws a level first. Figures and meetings need a long song for all that they show.
TEST_F(SongsTest, TheSampleWorldHasSongsForEveryMode) {
    SampleWorld::LoadTables();
    MusicInfoTable& songs = Start();
    auto draw = [&](GAMEMODE mode) {
        return songs.GetRandomInfo(mode, MusicBPMSection::RANDOM, LevelSection::RANDOM);
    };
    // The level is drawn at random, so a level without songs would show only now and then; hence a
    // hundred draws.
    for (GAMEMODE mode : {MONSTER_CLASSIC, MONSTER_BUBBLE, EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE})
        for (int i = 0; i < 100; ++i) EXPECT_THAT(draw(mode), Not(IsEmpty())) << int(mode);
    // Among the long songs, those with 18 missions, each level from 4 to 8 has to occur.
    std::set<int> levels;
    for (const auto& song : draw(FIGURE_CLASSIC))
        if (song->MissionCount == 18) levels.insert(song->m_Level);
    EXPECT_THAT(levels, ElementsAre(4, 5, 6, 7, 8));
    Scene::Create("PlayerInfo").Add<PlayerInfo>().InMeetingRoom = true;
    for (GAMEMODE mode : {MEETING_CLASSIC, MEETING_BUBBLE}) EXPECT_THAT(draw(mode), Not(IsEmpty())) << int(mode);
    // The destructor empties only a few tables, so the sample world's have to be cleared here.
    ClearTables();
}

TEST_F(SongsTest, TheSameSongIsNotDrawnTwiceInARow) {
    AddClassic(1, 4, 100);
    AddClassic(2, 4, 100);
    AddClassic(3, 6, 100);
    Start();
    // "MusicID" holds the song played last. Songs 1 and 2 both fit level 4, so with 2 excluded
    // only 1 is left. Song 3 is the only one of level 6 and is repeated rather than returning
    // nothing. A level without songs gives null.
    Settings::SetInt("MusicID", 2);
    for (int i = 0; i < 20; ++i) EXPECT_EQ(CustomFunction::GetBoundaryRandomMusic(4, 4, false)->m_ID, 1);
    Settings::SetInt("MusicID", 3);
    EXPECT_EQ(CustomFunction::GetBoundaryRandomMusic(6, 6, false)->m_ID, 3);
    EXPECT_EQ(CustomFunction::GetBoundaryRandomMusic(9, 9, false), nullptr);
}

TEST_F(SongsTest, SelectedSongsSortBehindTheOthers) {
    MusicInfo song;
    song.SetInfo(12, 1, 1, "", 0, 0, "", 0, "");
    song.SetIsSelectedMusic(true);
    // Selecting adds 10,000,000 to the sorting id, here 10,000,000 + 12. Deselecting goes back to
    // the song's own id and drops the 5 that was set in between.
    EXPECT_EQ(song.m_SortingID, 10'000'012);
    song.SetSortingID(5);
    EXPECT_EQ(song.m_SortingID, 10'000'005);
    song.SetIsSelectedMusic(false);
    EXPECT_EQ(song.m_SortingID, 12);
    // On a song that isn't selected this does more than set a number: it selects the song and adds
    // 20,000,000, so it sorts behind those selected the other way.
    song.SetSortingID(5);
    EXPECT_TRUE(song.m_isSelectedMusic);
    EXPECT_EQ(song.m_SortingID, 20'000'005);
}

TEST_F(SongsTest, TheFullListTellsTempoFromTheStyleThePlayerIsRankedIn) {
    AddBase("tune", 12);
    AddBase("air", 30);
    // Index 0 keeps a song out of the full list.
    AddBase("jingle", 0);
    AddSong(Reader::dicMusicInfo_TableClassic, 1, "tune", 1, 100);
    AddSong(Reader::dicMusicInfo_TableBubble, 2, "tune", 1, 200);
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    MusicInfoTable& songs = Start();
    EXPECT_THAT(Ids(songs.GetMusicInfo()), ElementsAre(12, 30));
    EXPECT_EQ(songs.GetMusicInfo()[0]->m_BPM, 200);
    // The list is asked for again and follows the change at once: the tempo now comes from the
    // classic row, 100 in place of 200.
    player.RankingMode = RANK_CLASSIC;
    EXPECT_EQ(songs.GetMusicInfo()[0]->m_BPM, 100);
}

TEST_F(SongsTest, TheJukeBoxKeepsTheOrderOfTheStoredList) {
    AddBase("tune", 12);
    AddBase("air", 30);
    AddBase("jingle", 40, false);
    Settings::SetInt("PlayListShuffle", 0);
    // Pairs of song and place: 30 comes first, 12 second. No song has index 77, so that entry is
    // dropped.
    Settings::SetString("PlayListData", "12:2,30:1,77:3");
    MusicInfoTable& songs = Start();
    ASSERT_EQ(songs.LastIndex(), 2);
    EXPECT_EQ(songs.GetJukeBoxIndex(0)->m_ID, 30);
    EXPECT_EQ(songs.GetJukeBoxIndex(1)->m_ID, 12);

    // Nothing in this list can be used, so the juke box falls back to all of its songs in table
    // order. "jingle" isn't one of them, as its flag is false.
    Settings::SetString("PlayListData", "77:1");
    songs.ResetPlayList();
    ASSERT_EQ(songs.GetLength(), 2);
    EXPECT_EQ(songs.GetJukeBoxIndex(0)->Title(), "tune");
}

TEST_F(SongsTest, TheJukeBoxStandsBeforeTheSongThatComesNext) {
    for (int i = 1; i <= 3; ++i) AddBase(std::string(1, char('a' + i - 1)), i);
    Settings::SetInt("PlayListShuffle", 0);
    Settings::SetString("PlayListData", "1:1,2:2,3:3");
    MusicInfoTable& songs = Start();
    JukeBox& box = *SoundManager::JukeBox();
    // Spells previous, current and next as one word, with a dash for none.
    auto places = [&] {
        std::string names;
        for (const auto& song : {box.m_Pre(), box.m_Now(), box.m_Next()}) names += song ? song->Title() : "-";
        return names;
    };
    // The song passed in becomes the next one, not the current one. With b next, a is current, and
    // the one before it wraps round to c.
    box.ResetPlayList(songs.GetJukeBoxIndex(1));
    EXPECT_EQ(places(), "cab");
    box.ResetPlayList(songs.GetJukeBoxIndex(0));
    EXPECT_EQ(places(), "bca");
    Settings::SetString("PlayListData", "1:1,2:2");
    // Without a song the first of the list comes next, so the last is current. Two songs leave no
    // previous one, and a single song has no neighbours at all.
    box.ResetPlayList(nullptr);
    EXPECT_EQ(places(), "-ba");
    Settings::SetString("PlayListData", "2:2");
    box.ResetPlayList(nullptr);
    EXPECT_EQ(places(), "-b-");
}
