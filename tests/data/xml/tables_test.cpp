/*
 * These tests check how the table readers of XmlIO and BinaryDataXmlLoadCustom turn sheets into
 * records. A test typically builds a valid row of Cells, varies copies of it using With and +, has
 * SheetOf turn the rows into XML, and looks up the parsed records by key. Many cases differ from a
 * valid row in a single cell, so that cell alone explains a SheetError or a default. Readers
 * differ in how they treat duplicates, empty cells, letter case and "(And)", and the expectations
 * record those differences.
 */
#include <gmock/gmock-matchers.h>

#include "app/app_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/figure_char.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_effect.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/xml_io.h"
#include "games/game_records.h"
#include "lobby/tutorial/tutorial_records.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"
#include "xml_sheets.h"

using testing::ElementsAre;

namespace {

// "(And)" is how a sheet spells an ampersand. Some readers turn it into "&" and others keep it as
// written, so the expected name depends on the reader under test.
const Cells Asset{{"AssetName", "A(And)B"}, {"Version", "2"}, {"Path", "/p"}};
// An empty name means that there is no asset. ReadABTable refuses it, while notices, stages and
// emotes store a null pointer.
const Cells NoAsset{{"AssetName", ""}};
const Cells Icons = All("1", {"LIcon_AssetName", "LIcon_Version", "LIcon_Path", "SIcon_AssetName", "SIcon_Version",
                              "SIcon_Path", "RIcon_AssetName", "RIcon_Version", "RIcon_Path"});

// The keys come out in iteration order, so a check by ElementsAre covers the order of a table as
// well as its contents.
template <class Map>
std::vector<typename Map::key_type> Keys(const Map& map) {
    std::vector<typename Map::key_type> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    return keys;
}

}  // namespace

// ---- Assets

TEST(XmlTables, AnAssetIsListedOnce) {
    // Both rows have the same name. The first one wins and the second is dropped without an error,
    // hence Version 2 and not 3.
    auto assets = XmlIO::ReadABTable(SheetOf({Asset, With(Asset, {{"Version", "3"}})}, "Any"), "Any");
    ASSERT_THAT(Keys(assets), ElementsAre("A&B"));
    EXPECT_EQ(assets.at("A&B")->Version, 2);
    EXPECT_THROW(XmlIO::ReadABTable(SheetOf({NoAsset})), SheetError);
    // Notices keep their places.
    auto notices = XmlIO::ReadNoticeTextureTable(SheetOf({NoAsset, Asset}));
    // The row without an asset still takes up index 0. Dropping it would move the next notice from
    // 1 to 0.
    EXPECT_FALSE(notices[0]);
    EXPECT_TRUE(notices[1]);
}

TEST(XmlTables, APartOnTheWebDependsOnTheBody) {
    // Runs one row through the reader and returns its final path, so that the cases below vary
    // just the path and the figure.
    auto path = [](const char* path, const char* figure) {
        Cells row{{"Preload", "1"}, {"strFileName", "x"}, {"Version", "1"}, {"Path", path}, {"byClass", figure}};
        return XmlIO::ReadABTable_Char(SheetOf({row})).at("x")->Path.str();
    };
    // Each placeholder is filled in when the path is a web address and the figure is known. "M1T"
    // is no known figure and the last path is local, so those two keep the placeholder.
    EXPECT_EQ(path("http://h/(figure)/(figure)", "f2"), "http://h/F2/F2");
    EXPECT_EQ(path("http://h/(figure)", "M1T"), "http://h/(figure)");
    EXPECT_EQ(path("/(figure)", "F2"), "/(figure)");
    // The row has no column but this one, so it must be dropped on Preload alone, before its name
    // or path is needed. The ePart row below works the same way.
    EXPECT_TRUE(XmlIO::ReadABTable_Char(SheetOf({{{"Preload", "2"}}})).empty());
    EXPECT_TRUE(XmlIO::ReadABTable_Parts(SheetOf({{{"ePart", "face"}}})).empty());
}

TEST(XmlTables, IconsMayBeShared) {
    // The reader adds to a table that the caller already holds. The null entry lets the test see
    // whether an existing icon is overwritten.
    XmlIO::Table<std::string, ABInfo> icons{{"old_icon", nullptr}};
    // The first row is left out. The second has no shared icon, so it is named after its file,
    // "hat" plus "_icon", and its empty version becomes 1. The third names "old", whose "old_icon"
    // is already in the table, so that entry stays null in spite of Version 4.
    XmlIO::ReadABTable_Icon(SheetOf({{{"SharedIcon", "X"}},
                                     {{"SharedIcon", ""}, {"strFileName", "hat"}, {"Version", ""}},
                                     {{"SharedIcon", "old"}, {"Version", "4"}}}),
                            icons);
    EXPECT_THAT(Keys(icons), ElementsAre("old_icon", "hat_icon"));
    EXPECT_FALSE(icons.at("old_icon"));
    EXPECT_EQ(icons.at("hat_icon")->Version, 1);
    EXPECT_EQ(icons.at("hat_icon")->Path, "/QuaveraM/(os)/itemicon/hat_icon");
}

// 177573 is 5381 * 33. The sum is done in uint32_t, where overflow wraps round, and is cast to a
// signed key at the end; signed arithmetic would overflow.
TEST(XmlTables, SoundsGoByTheKeyOfTheirName) {
    // By hand: (5381 * 33 ^ 'a') + 5381 * 1566083941, in 32 bits.
    EXPECT_EQ(SoundEffectKey("a"), int32_t(uint32_t(177573 ^ 'a') + uint32_t(5381) * 1566083941u));
    // The key comes from Type, not from the asset's name. The name itself is put in lower case
    // with "(And)" replaced, and the sheet's Version 2 is not taken over: the record has 0.
    auto effects = XmlIO::ReadSoundEffectManager(SheetOf({Asset + Cells{{"Type", "SE_Snap"}}}));
    EXPECT_EQ(effects.at(SoundEffectKey("SE_Snap"))->AssetName, "a&b");
    EXPECT_EQ(effects.front().second->Version, 0);
}

TEST(XmlTables, ABackgroundNamesItsModeOrFollowsItsId) {
    Cells row{{"ID", "9"}, {"Mode", "Figure"}, {"byCondition", "RANK_CLASSIC"}, {"Version", "1"}, {"Path", "/p"}};
    // A Mode that isn't recognised falls back on the ID less one, so ID 10 gives mode 9. The first
    // row's Mode is recognised, and its ID plays no part in the mode.
    auto backgrounds = XmlIO::ReadBGTexture(SheetOf({row, With(row, {{"ID", "10"}, {"Mode", "?"}})}));
    EXPECT_EQ(backgrounds.at(9)->mode, BGType::Figure_Classic);
    EXPECT_EQ(backgrounds.at(9)->condition, GAMEMODE::RANK_CLASSIC);
    EXPECT_EQ(backgrounds.at(9)->assetname, "/p");
    EXPECT_EQ(int(backgrounds.at(10)->mode), 9);
}

// ---- Motions

TEST(XmlTables, MotionsBelongToABodyType) {
    Cells row =
        Asset +
        Cells{{"byClass", "M1"}, {"AniType", "Walk"}, {"AnimatorString", "W"}, {"PlayTime", "1.5"}, {"Loop", "true"}};
    auto table = XmlIO::ReadCharacterAniTable(SheetOf({row}));
    // The six body types are present even though the sheet has a row for M1 alone, so looking up
    // one of them finds a table, if an empty one. F1 is not among them and is refused below.
    EXPECT_THAT(Keys(table), ElementsAre(FIGURE::F2, FIGURE::F3, FIGURE::F4, FIGURE::M1, FIGURE::M3, FIGURE::M4));
    EXPECT_EQ(table.at(FIGURE::M1).at("Walk")->PlayTime, 1.5f);
    EXPECT_THROW(XmlIO::ReadCharacterAniTable(SheetOf({With(row, {{"byClass", "F1"}})})), SheetError);
    EXPECT_THROW(XmlIO::ReadCharacterAniTable(SheetOf({row, row})), SheetError);

    // The four lists run in parallel. The blank second name drops its whole position, so version
    // 2, path y and bone entry m go with it, and index 1 holds Version 3.
    Cells objects{{"Obj_AssetName", " a , ,c"}, {"Obj_Version", "1,2,3"}, {"Obj_Path", "x,y,z"}, {"Add_BIP", "l,m,r"}};
    // When one figure is asked for, the F1 row is passed over, although the same row is an error
    // when the whole table is read.
    auto motion =
        XmlIO::ReadCharacterAniTable(SheetOf({row + objects, With(row, {{"byClass", "F1"}})}), FIGURE::M1).at("Walk");
    ASSERT_EQ(motion->Obj_InfoList.size(), 2u);
    EXPECT_EQ(motion->Obj_InfoList[0]->AssetName, "a");
    EXPECT_EQ(motion->Obj_InfoList[1]->Version, 3);
    EXPECT_THAT(motion->Add_BipList, ElementsAre("l", "r"));
    // One path for three names is refused, because the lists could no longer be matched by
    // position.
    EXPECT_THROW(XmlIO::ReadCharacterAniTable(SheetOf({row + With(objects, {{"Obj_Path", "x"}})}), FIGURE::M1),
                 SheetError);

    Cells ride = row + Cells{{"Type", "Slave"}, {"Frequency", "2"}};
    // The type is matched by exact case: "Slave" is known, while "slave" is filed under NONE
    // instead of being refused. These rows also show that Multi may be absent.
    auto rides = XmlIO::ReadDualRideAnimation(SheetOf({ride, With(ride, {{"Type", "slave"}})}));
    EXPECT_THAT(Keys(rides.at(FIGURE::M1)), ElementsAre(DualRideAniType::SLAVE, DualRideAniType::NONE));
    EXPECT_EQ(XmlIO::ReadDualRideAnimation(SheetOf({ride + Cells{{"Multi", "4"}}}), FIGURE::M1, DualRideAniType::SLAVE)
                  .at("Walk")
                  ->Multi,
              4);
}

TEST(XmlTables, BalloonFramesComeInRuns) {
    // Flattens the nested result into "id/type:count" pieces in table order, so that one string
    // shows the grouping, the order and the number of frames.
    auto read = [](std::initializer_list<std::pair<const char*, const char*>> rows) {
        std::vector<Cells> cells;
        for (auto [id, type] : rows)
            cells.push_back({{"BalloonID", id}, {"BalloonType", type}, {"BalloonFileName", "f"}, {"Frame", "3"}});
        std::string text;
        for (const auto& [id, types] : XmlIO::ReadBalloonAniTable(SheetOf(cells)))
            for (const auto& [type, frames] : types) text += fmt::format("{}/{}:{} ", id, type, frames.size());
        return text;
    };
    EXPECT_EQ(read({{"1", "10"}, {"1", "10"}, {"1", "20"}, {"2", "10"}, {"2", "10"}}), "1/10:2 1/20:1 2/10:2 ");
    EXPECT_EQ(read({{"1", "10"}, {"2", "10"}}), "1/10:1 2/10:1 ");
    // A sheet without rows still gives one entry, 0/0 with no frames, and not an empty table.
    EXPECT_EQ(read({}), "0/0:0 ");
    // Rows of one balloon must stand together. Balloon 1 returning after balloon 2 is an error;
    // its frames are not merged into the earlier run.
    EXPECT_THROW(read({{"1", "10"}, {"2", "10"}, {"1", "10"}}), SheetError);
}

TEST(XmlTables, FacesChangeAfterTheirFrames) {
    // Only M1 has a frame column. The other figures have an empty file name, and then their frame
    // column is not needed.
    Cells row = Cells{{"AniType", "Joy"}, {"M1_FacialFileName", "glad"}, {"M1_Frame", "60"}} +
                All("", {"F2_FacialFileName", "F3_FacialFileName", "F4_FacialFileName", "M3_FacialFileName",
                         "M4_FacialFileName"});
    auto faces = XmlIO::ReadFacialTable(SheetOf({row, row}));
    ASSERT_EQ(faces.at("Joy").at(FIGURE::M1).size(), 2u);
    // 60 frames come out as a Time of 2, which is thirty frames to one unit of time.
    EXPECT_FLOAT_EQ(faces.at("Joy").at(FIGURE::M1)[1]->Time, 2);
    // The figure's key is there with an empty list, so at() does not throw for a figure without
    // faces.
    EXPECT_TRUE(faces.at("Joy").at(FIGURE::F2).empty());
    Cells ride{{"AniType", "Joy"}, {"RideName", "Sled"}, {"FacialFileName", "glad"}, {"Frame", "30"}};
    EXPECT_TRUE(XmlIO::ReadRideFacialTable(SheetOf({ride})).at("Joy").contains("Sled"));
    // This loader puts ride names in lower case, so "Sled" and "sled" share one list of two faces.
    // The XmlIO reader above keeps the name as written.
    EXPECT_EQ(BinaryDataXmlLoadCustom::ReadRideFacialTable(SheetOf({ride, With(ride, {{"RideName", "sled"}})}))
                  .at("Joy")
                  .at("sled")
                  .size(),
              2u);
}

TEST(XmlTables, EmotesKeepWhatEmptyCellsLeave) {
    // Flags come in two kinds: Permanent is written as a number, while bTogether takes true or
    // false, and a "1" there is refused at the end of this block.
    Cells row = NoAsset +
                Cells{{"ID", "5"},           {"Permanent", "1"}, {"ServerSendSN", "0"}, {"EmotionStr", "a(AND)b"},
                      {"enumParticle", "1"}, {"Type", "Pet"},    {"Object_Type", ""},   {"CouplePose", "3"}} +
                All("false", {"bTogether", "bUseAdultWithKid", "iPremium"}) +
                All("", {"EmotionName", "Chat_Single", "Chat_Single_Taget", "Chat_Together", "AccID", "GroupName"});
    auto emote = XmlIO::ReadEmotionTable(SheetOf({row})).at(5);
    EXPECT_TRUE(emote->Permanent);
    EXPECT_EQ(emote->EmotionStr, "a&b");
    EXPECT_EQ(emote->Type, EMOTION_TYPE::PET);
    // An empty Object_Type becomes -1 and not 0, which keeps it apart from a real type 0.
    EXPECT_EQ(emote->ObjType, -1);
    EXPECT_EQ(emote->couplePoseId, 3);
    // The row has no column of this name, so true is the reader's default.
    EXPECT_TRUE(emote->isShopListShow);
    EXPECT_FALSE(emote->ABInfo);
    EXPECT_THROW(XmlIO::ReadEmotionTable(SheetOf({With(row, {{"bTogether", "1"}})})), SheetError);

    Cells pose =
        Asset +
        Cells{{"ServerSendSN", "1"}, {"AnimatorString", "Hug"}, {"AniType", "t"}, {"PlayTime", "1"},
              {"byClass", "M1"},     {"Loop", "true"},          {"onLink", ""},   {"TargetFigure", "M1_F2_m3_ALL"},
              {"Obj_AssetName", ""}, {"Obj_Version", ""},       {"Obj_Path", ""}};
    // Poses are grouped by AnimatorString. Two equal rows make a list of two, where other tables
    // would drop or refuse the second.
    auto poses = XmlIO::ReadCouplePoseTable(SheetOf({pose, pose}));
    ASSERT_EQ(poses.at("Hug").size(), 2u);
    // The cell is split at the underscores. Of its four pieces M1 and F2 are recognised, and the
    // remaining two leave a single NONE between them.
    EXPECT_THAT(poses.at("Hug")[0]->TargetFigure, ElementsAre(FIGURE::M1, FIGURE::F2, FIGURE::NONE));
    EXPECT_EQ(poses.at("Hug")[0]->ABInfo->AssetName, "A(And)B");

    Cells effect = Asset + Cells{{"byClass", "All"}, {"AddBip", ""},    {"Type", "AddObj"},      {"Scale_BIP", ""},
                                 {"Scale", "1"},     {"PlayTime", "2"}, {"RemoveAccType", "Pet"}};
    // One of the three rows is left out. They differ in byClass alone, so its spelling decides
    // whether an effect applies to M1.
    auto effects = XmlIO::ReadRareAniTable(
        SheetOf({effect, With(effect, {{"byClass", "ALL"}}), With(effect, {{"byClass", "m1"}})}), FIGURE::M1);
    ASSERT_EQ(effects.size(), 2u);
    EXPECT_EQ(effects[0]->Type, RareAniType::ADD_OBJ);
    EXPECT_EQ(effects[0]->RemoveAccType, ACCESSORY_TYPE::PET);
}

TEST(XmlTables, DancesAreKnownByNumberOrByName) {
    Cells row{{"Nomal", "d(And)e"}, {"Nomal_Version", "1"}, {"Nomal_Path", "/n"},
              {"Small", "s"},       {"Small_Version", "2"}, {"Small_Path", "/s"},
              {"SN", "7"},          {"ID", "511"},          {"Standard_Bpm", "128"}};
    // The asset is taken from the Small columns, but the dance's name comes from the Nomal column
    // with "(And)" left as it is. The key is worked out from the number in ID: 511 is filed under
    // DANCE2 and, further down, 5 under READY.
    auto dance = XmlIO::ReadDance_SmallTable(SheetOf({row})).at(DANCETYPE::DANCE2)[0];
    EXPECT_EQ(dance->m_ABInfo->AssetName, "s");
    EXPECT_EQ(dance->m_DanceName, "d(And)e");
    EXPECT_EQ(dance->m_StandardBPM, 128);
    EXPECT_THAT(Keys(XmlIO::ReadDanceTable(SheetOf({With(row, {{"ID", "5"}})}))), ElementsAre(DANCETYPE::READY));

    XmlIO::Dances male, female;
    // One call fills both tables. Only the exact spelling "Male" in the first row reaches the male
    // table; the lower-case "male" is filed as female.
    XmlIO::ReadDance_GenderTable(SheetOf({row + Cells{{"Gender", "Male"}}, row + Cells{{"Gender", "male"}}}), male,
                                 female);
    EXPECT_EQ(male.at(DANCETYPE::DANCE2).size(), 1u);
    EXPECT_EQ(female.at(DANCETYPE::DANCE2)[0]->m_Gender, GENDER::FEMALE);
    auto fail =
        XmlIO::ReadFailDanceTable(SheetOf({row + Cells{{"Figure", "F2"}}})).at(DANCETYPE::DANCE2).at(FIGURE::F2);
    // The figure is the key of the inner table and is not repeated in the record, so code holding
    // just the record can't learn the figure from it.
    EXPECT_EQ(fail->m_Figure, FIGURE::NONE);

    // RightVersion 0 means that there is no right-hand asset, so its path and name columns may be
    // absent. The record still gets a second asset object with an empty name, not a null pointer.
    Cells pair{{"LeftVersion", "1"},  {"LeftPath", "/l"},  {"LeftAssetName", "l(And)"},
               {"RightVersion", "0"}, {"Type", "Propose"}, {"Figure", "M1"}};
    auto left = XmlIO::ReadDance_General(SheetOf({pair})).at(DANCETYPE::MEETING_PROPOSE).at(FIGURE::M1);
    EXPECT_EQ(left->m_ABInfo->AssetName, "l&");
    EXPECT_TRUE(left->m_ABInfo2->AssetName.empty());
    // This reader keeps "(And)" in the name, whereas ReadDance_General turned it into "&" just
    // above.
    EXPECT_EQ(XmlIO::ReadDance_Once(SheetOf({With(pair, {{"Type", "PP_Win"}})}))
                  .at(DANCETYPE::PP_Win)
                  .at(FIGURE::M1)
                  ->m_ABInfo->AssetName,
              "l(And)");
    EXPECT_THROW(XmlIO::ReadDance_General(SheetOf({With(pair, {{"Type", "Jump"}})})), SheetError);
    EXPECT_THROW(XmlIO::ReadDance_General(SheetOf({pair, pair})), SheetError);
    // An empty length counts as 0, and the asset's name is put in lower case to serve as the key.
    EXPECT_EQ(XmlIO::ReadDanceLength(SheetOf({{{"Length", ""}, {"AssetName", "Up"}}})),
              (OrderedMap<std::string, float>{{"up", 0}}));
}

// ---- Songs

TEST(XmlTables, SongListsBeginWithASongByChance) {
    Cells row{{"ID", "4"},      {"Difficulty", "2"},    {"BPM", "127.9"}, {"MaxScore", "9"},
              {"Label", "new"}, {"Mission_Count", "3"}, {"Filename", "f"}};
    // The row with ID 0 has no title, so "Random" comes from the reader, which puts its own song 0
    // first. The last row repeats ID 4 with BPM 1 and is dropped, because the first one wins.
    auto songs = XmlIO::ReadMusicInfoTable_Classic(
        SheetOf({With(row, {{"ID", "0"}}), row, With(row, {{"BPM", "1"}})}, "MusicTable"));
    ASSERT_THAT(Keys(songs), ElementsAre(0, 4));
    EXPECT_EQ(songs.at(0)->m_BaseInfo->m_Title, "Random");
    // The fraction is cut off, not rounded: 127.9 becomes 127.
    EXPECT_EQ(songs.at(4)->m_BPM, 127);
    // In this sheet Difficulty is the level of the song, which leaves m_Difficulty at None. In the
    // bubble sheet below, Difficulty 3 does set it, to Hard.
    EXPECT_EQ(songs.at(4)->m_Level, 2);
    EXPECT_EQ(songs.at(4)->m_Difficulty, eLevelOfDifficulty::None);
    EXPECT_EQ(songs.at(4)->m_Label, "NEW");
    EXPECT_EQ(songs.at(4)->m_SortingID, 4);

    Cells bubble{{"Level", "5"},      {"ID", "4"},        {"BPM", "90"}, {"KeyNote", "Song(AND)Dance"},
                 {"Difficulty", "3"}, {"iMaxScore", "9"}, {"Label", ""}, {"Mission_Count", "3"},
                 {"AssetName", "a"}};
    // Level 0 drops a row before its other columns are needed; the first row here has none.
    songs = XmlIO::ReadMusicInfoTable_Bubble(SheetOf({{{"Level", "0"}}, bubble}));
    EXPECT_EQ(songs.at(4)->m_Keynote, "song&dance");
    EXPECT_EQ(songs.at(4)->m_Difficulty, eLevelOfDifficulty::Hard);

    Cells base = Asset + Cells{{"Preload", "1"},    {"Title", "T"}, {"Singer", "S"}, {"Time", "90"},
                               {"JukeBox", "true"}, {"Index", "1"}, {"Mode", ""},    {"Label", "Hide"}};
    // Rows are keyed by asset name with the first one winning, so title "U" is lost. The Label
    // "Hide" is what sets isHide.
    auto bases = XmlIO::ReadMusicListTable_Base(SheetOf({base, With(base, {{"Title", "U"}})}));
    EXPECT_EQ(bases.at("A&B")->m_Title, "T");
    EXPECT_EQ(bases.at("A&B")->Mode, "");
    EXPECT_TRUE(bases.at("A&B")->isHide);
}

TEST(XmlTables, AChartIsReadUpToItsSong) {
    Cells row = Cells{{"ID", "2"},      {"Title", "T"},   {"Singer", "S"},           {"Difficulty", "1"},
                      {"BPM", "120.5"}, {"Second", "60"}, {"StartDelayTime", "0.5"}, {"MissionID1", "1,2"}} +
                All("16,16,32", {"Length", "KeyPatternID", "MissionID2", "MissionDanceID", "MissionSuccessDanceID",
                                 "MissionFailDanceID"});
    // The first row lacks the chart columns and is passed over by its ID. The last has an ID that
    // is no number and would throw if it were read, so the reader must stop once song 2 is found.
    std::string xml = SheetOf({{{"ID", "1"}}, row, {{"ID", "x"}}}, "MusicTable");
    auto chart = XmlIO::ReadMusicTable(xml, 2);
    // Count does not follow Length, which has three entries here, while MissionID1 has two.
    EXPECT_EQ(chart->Count, 2);
    EXPECT_THAT(chart->Length, ElementsAre(16, 16, 32));
    // A song that isn't in the sheet gives a chart with Count 0, not a null pointer, so callers
    // must look at Count.
    EXPECT_EQ(XmlIO::ReadMusicTable(SheetOf({row}, "MusicTable"), 3)->Count, 0);
    EXPECT_EQ(BinaryDataXmlLoadCustom::ReadMusicTable(SheetOf({row}, "MusicTable")).at(2)->StartDelay, 0.5f);
    // Beats are read as numbers, so the blank before 1 is ignored, and -1 and 0 are kept as they
    // stand.
    Cells mission{{"Beat_1", " 1"}, {"Beat_2", "2"}, {"Beat_3", "-1"}, {"Beat_4", "0"}, {"ID", "1"}};
    EXPECT_THAT(XmlIO::ReadMissionTable(SheetOf({mission}, "MissionTable")).at(1), ElementsAre(1, 2, -1, 0));
    EXPECT_THROW(XmlIO::ReadMissionTable(SheetOf({mission, mission}, "MissionTable")), SheetError);
}

TEST(XmlTables, KeyPatternsGoByTheirLength) {
    using enum KEYNOTETYPE_CLASSIC;
    // Key is the number of notes in the pattern, and the columns that follow hold the notes as
    // numbers: 1 is up, 2 down, 3 left and 4 right.
    Cells two{{"ID", "1"}, {"Key", "2"}, {"_1st_Key", "3"}, {"_2nd_Key", "4"}};
    // Notes are compared as exact text. "UP" and " 1" with its leading blank are both unknown and
    // become NONE, with no error.
    Cells four{{"ID", "1"}, {"Key", "4"}, {"_1st_Key", "1"}, {"_2nd_Key", "UP"}, {"_3rd_Key", "2"}, {"_4th_Key", " 1"}};
    std::string xml = SheetOf({two, four, With(two, {{"ID", "2"}})}, "KeyPatternTable_4Key");
    auto patterns = XmlIO::ReadKeyPattern(xml, 1);
    // The groups for lengths 1 to 4 exist even when they hold no pattern, and the row with ID 2 is
    // left out of the result for ID 1.
    EXPECT_THAT(Keys(patterns), ElementsAre(1, 2, 3, 4));
    // A pattern of two notes still has three entries, the last being NONE.
    EXPECT_THAT(patterns.at(2)[0]->Key, ElementsAre(LEFT, RIGHT, NONE));
    EXPECT_THAT(patterns.at(4)[0]->Key, ElementsAre(UP, NONE, DOWN, NONE));
    // This loader reads the whole sheet and keys it by pattern ID, not by length.
    EXPECT_THAT(Keys(BinaryDataXmlLoadCustom::ReadKeyPattern(xml)), ElementsAre(1, 2));
    // A length of 0 falls outside the groups 1 to 4.
    EXPECT_THROW(XmlIO::ReadKeyPattern(SheetOf({With(four, {{"Key", "0"}})}, "KeyPatternTable_4Key"), 1), SheetError);
}

// ---- Places, modes and characters

TEST(XmlTables, PlacesMayLackAnAsset) {
    Cells stage = NoAsset + Cells{{"ID", "3"}, {"StageType", "WinterSurvival"}} + Icons;
    // Missing removes the column altogether. A stage without StageType is NORMAL, so that column
    // is optional, and the empty AssetName gives a null ABInfo.
    auto stages = XmlIO::ReadStageTable(SheetOf({stage, With(stage, {{"ID", "4"}, {"StageType", Missing}})}, "Stage"));
    EXPECT_FALSE(stages.at(3)->ABInfo);
    EXPECT_EQ(stages.at(3)->StageType, StageType::WINTER_SURVIVAL);
    EXPECT_EQ(stages.at(4)->StageType, StageType::NORMAL);

    Cells mode = Icons + Cells{{"ID", "1"},       {"Type", "3"},     {"Sorting", "1"},
                               {"Quick", "True"}, {"isTest", "YES"}, {"Channel", "SERENTA"}};
    // Modes are keyed by Type, here 3 for TEAM_CLASSIC, and not by ID. Two rows with differing IDs
    // but the same Type therefore collide, which the last check of this block expects.
    auto modes = XmlIO::ReadModeTable(SheetOf({mode}));
    EXPECT_TRUE(modes.at(GAMEMODE::TEAM_CLASSIC)->isTest);
    // The channel is matched without regard to case: "SERENTA" gives Serenta.
    EXPECT_EQ(modes.at(GAMEMODE::TEAM_CLASSIC)->ChannelType, ChannelType::Serenta);
    EXPECT_THROW(XmlIO::ReadModeTable(SheetOf({mode, With(mode, {{"ID", "2"}})})), SheetError);

    Cells room = Asset + Cells{{"ID", "1"}, {"Default", "1"}} +
                 All("", {"SpriteName", "LargeSpriteName", "LargeSpritePath", "ItemID", "Active", "Animation_Idle",
                          "Animation_Walk"});
    auto rooms = XmlIO::ReadWaitingroomTable(SheetOf({room}, "Waitingroom"));
    EXPECT_TRUE(rooms.at(1)->IsDefault);
    // An empty ItemID reads as 0. The icon record below exists although SpriteName is empty, so
    // its presence alone says nothing about a picture.
    EXPECT_EQ(rooms.at(1)->ItemID, 0u);
    EXPECT_TRUE(rooms.at(1)->Icon_ABInfo);

    std::string names = SheetOf({{{"Index", "1"}, {"Message", "Come!"}, {"Message_Quiz", "Quiz!"}}}, "WaitRoomName");
    EXPECT_EQ(XmlIO::ReadWaitingroomName(names, 1), "Come!");
    // An index that isn't in the sheet gives a fixed default name rather than an empty string or
    // an error.
    EXPECT_EQ(XmlIO::ReadWaitingroomName(names, 2), "게임룸");
    OrderedMap<int, std::string> quiz;
    // The quiz names come back through the second argument, filled from the same rows as the
    // returned table.
    EXPECT_EQ(BinaryDataXmlLoadCustom::ReadWaitingroomName(names, quiz).at(1), "Come!");
    EXPECT_EQ(quiz.at(1), "Quiz!");
}

TEST(XmlTables, CharactersSpeakTheLinesOfAllTheirRows) {
    Cells parts = All("7", {"Hair", "Pants", "Shoes", "Tunic", "Face", "Set"});
    Cells head =
        parts + Cells{{"ID", "5"}, {"BalloonID", "2"}, {"Name", "Mira"}, {"byClass", "F2"}, {"Acc", "0,12,,34"}};
    Cells dj = All("", {"Ment_Intro", "Ment_MissionWin", "Ment_MissionLose", "Ment_Fighting"});
    // A further row for the same character has an empty BalloonID and none of the costume columns.
    // It contributes lines only, so the reader must not ask it for hair or clothes.
    Cells more = With(dj, {{"ID", "5"}, {"BalloonID", ""}, {"Ment_Fighting", "Go(And)win"}});
    std::string xml = SheetOf({head + dj, more, With(head + dj, {{"ID", "6"}})});
    // Both loaders must give the same character. The braces make copies of the two records that
    // live until the loop ends, so the temporary table behind the second may go.
    for (const DJInfo& info : {*XmlIO::ReadDJInfo(xml, 5), *BinaryDataXmlLoadCustom::DjInfoLoader(xml).at(5)}) {
        // The first row adds its line even when it is empty; the empty line of the second row is
        // not added. That leaves one empty intro, and two fighting lines of which the first is
        // empty.
        EXPECT_THAT(info.IntroArray, ElementsAre(""));
        EXPECT_THAT(info.FightingArray, ElementsAre("", "Go&win"));
        EXPECT_EQ(info.Costume->m_Set, 7);
        EXPECT_EQ(info.Costume->m_Figure, FIGURE::F2);
    }
    // The 0 and the empty place in "0,12,,34" are not accessories and are dropped.
    EXPECT_THAT(BinaryDataXmlLoadCustom::DjInfoLoader(xml).at(5)->Costume->GetAll_AccID(), ElementsAre(12, 34));
    // An unknown ID gives a blank record with ID 0, not a null pointer.
    EXPECT_EQ(XmlIO::ReadDJInfo(xml, 7)->ID, 0);
    // An empty BalloonID marks a further row, but a missing column is an error.
    EXPECT_THROW(XmlIO::ReadDJInfo(SheetOf({With(head + dj, {{"BalloonID", Missing}})}), 5), SheetError);

    Cells npc = All("", {"Ment_In", "Ment_Sell_1", "Ment_Sell_2", "Ment_Sell_3", "Ment_buy", "Ment_gacha",
                         "Ment_Notbuy", "Ment_NoInt", "Ment_Touch"});
    // Shopkeepers follow the same scheme of a full first row and further rows with lines. The next
    // character begins with lists of its own, so "Hi" must not show up under ID 6.
    auto npcs = BinaryDataXmlLoadCustom::NPCInfoLoader(SheetOf(
        {head + npc, With(npc, {{"ID", "5"}, {"BalloonID", ""}, {"Ment_In", "Hi"}}), With(head + npc, {{"ID", "6"}})}));
    EXPECT_THAT(npcs.at(5)->In, ElementsAre("", "Hi"));
    EXPECT_THAT(npcs.at(6)->In, ElementsAre(""));
}

TEST(XmlTables, SideShopsAndDrawBoards) {
    Cells shop = Cells{{"SlotID", "1"}, {"Title", "T"}, {"ShopOpen", "No"}, {"ShopType", "dealer"}} +
                 All("", {"NpcID", "DrawID_1", "DrawID_2", "DrawID_3", "PriceType"});
    // "No" closes a shop, while an empty cell leaves it open.
    auto shops = BinaryDataXmlLoadCustom::ReadShopInfoTable(SheetOf({shop, With(shop, {{"ShopOpen", ""}})}));
    EXPECT_EQ(shops[0]->ShopType, eShopSlotType::DEALER);
    EXPECT_FALSE(shops[0]->IsShopOpen);
    EXPECT_TRUE(shops[1]->IsShopOpen);
    EXPECT_THROW(BinaryDataXmlLoadCustom::ReadShopInfoTable(SheetOf({With(shop, {{"ShopType", "bakery"}})})),
                 SheetError);
    Cells offer{{"iItemSN", "1"}, {"item_type", "Item_Acce"}, {"item_seq", "4"}, {"Category", "c"}, {"eGender", "3"}};
    auto offers = BinaryDataXmlLoadCustom::ReadMonthlyShopTable(SheetOf({offer}));
    EXPECT_EQ(offers[0]->type, eItemType::Item_Acce);
    // Gender is given as a number here, and 3 stands for FEMALE.
    EXPECT_EQ(offers[0]->Gender, GENDER::FEMALE);
}

TEST(XmlTables, AQuizHasAPictureWhenItIsWhollyNamed) {
    Cells quiz{{"quiz_id", "1"},           {"quiz_type", "9"},  {"quiz_category", "4"}, {"question", "?"},
               {"wrong_answer", "a,b,,c"}, {"difficulty", "1"}, {"Examiner", ""}};
    // The second quiz has a picture name but an empty path, and that is enough to leave it without
    // a picture.
    auto table = XmlIO::ReadQuizTable(SheetOf({quiz + Asset, With(quiz + Asset, {{"quiz_id", "2"}, {"Path", ""}})}));
    EXPECT_EQ(table.at(1)->Image->AssetName, "A&B");
    EXPECT_FALSE(table.at(2)->Image);
    // The empty answer between the commas is kept, unlike the empty accessory numbers of a
    // character, which are dropped.
    EXPECT_THAT(table.at(1)->Wrongs, ElementsAre("a", "b", "", "c"));
    EXPECT_EQ(int(table.at(1)->Type), 9);
    Cells money{{"GameMode", "39"}, {"byPriceType", "Gold"}, {"iPrices", "5"}};
    // Prices are grouped by game mode and then by price type. Two types under mode 39 give two
    // entries; the same type twice is refused below.
    EXPECT_EQ(
        XmlIO::ReadQuizMoneyTable(SheetOf({money, With(money, {{"byPriceType", "GMoney"}})})).front().second.size(),
        2u);
    EXPECT_THROW(XmlIO::ReadQuizMoneyTable(SheetOf({money, money})), SheetError);
}

// ---- Texts

TEST(XmlTables, TextsAreInOneLanguage) {
    Cells text{{"ID", "1"}, {"ENGLISH", "a (SOI_L)b(SOI_R) (and) c"}};
    // (SOI_L) and (SOI_R) stand for the angle brackets and (and) for an ampersand, in lower case
    // too.
    EXPECT_EQ(XmlIO::ReadTextTable(SheetOf({text}), XmlIO::Language::ENGLISH).at(1), "a <b> & c");
    // The language picks the column, so a sheet without that column is an error and does not give
    // empty texts.
    EXPECT_THROW(XmlIO::ReadTextTable(SheetOf({text}), XmlIO::Language::KOREA), SheetError);
    EXPECT_THROW(XmlIO::ReadTextTable(SheetOf({text, text}), XmlIO::Language::ENGLISH), SheetError);
    // An empty word is left out, but one made of blanks is kept untrimmed.
    EXPECT_THAT(XmlIO::ReadAbusiveLang("<Sheet1><r><Word/></r><r><Word>  </Word></r></Sheet1>"), ElementsAre("  "));
    // The message is split at each bar, and the empty piece between two bars stays in the list.
    EXPECT_THAT(BinaryDataXmlLoadCustom::ReadLoadingToolTip(SheetOf({{{"ID", "1"}, {"Message", "a||b"}}})).at(1),
                ElementsAre("a", "", "b"));
    Cells step{{"strRuzizozSprite", "r"},
               {"strCaptionSprite", ""},
               {"strComment", "c"},
               {"strFunctionName", "F"},
               {"isCommentWithFunction", "true"}};
    EXPECT_EQ(BinaryDataXmlLoadCustom::ReadTutorialCommentInfoList(SheetOf({step}, "Classic"), 3)[0].FunctionName, "F");
    Cells love{{"Gender", "4"}, {"Percent", "x"}, {"Text", ""}, {"Size", "1"}, {"Condition", "1"}};
    // The row is left out of the result in the next check, yet its Percent must still be a number:
    // the cells are converted before the row is dropped.
    EXPECT_THROW(XmlIO::ReadCoupleLoveTextTable(SheetOf({love})), SheetError);
    EXPECT_TRUE(XmlIO::ReadCoupleLoveTextTable(SheetOf({With(love, {{"Percent", "1"}})})).empty());
}

TEST(XmlTables, LocalTextsShipWithTheProgram) {
    // No sheet is passed in. These texts are looked up by a word, where ReadTextTable goes by
    // number.
    EXPECT_EQ(XmlIO::ReadTextTable_Local(XmlIO::Language::ENGLISH).at("Quit"), "Quit");
    EXPECT_EQ(XmlIO::ReadTextTable_Local(XmlIO::Language::KOREA).at("Quit"), "종료");
}

TEST(XmlTables, SeasonColoursAreHexadecimal) {
    // The colour is returned by value, so it outlives the temporary table it is read from.
    auto read = [](const char* color) {
        return XmlIO::ReadSeasonTextable(SheetOf(
            {{{"id", "1"}, {"active", "true"}, {"season", "s"}, {"updatetext", color}, {"updatetext_shadow", "0"}}}))[0]
            ->textcolor;
    };
    EXPECT_EQ(read("0xFF8000ff"), 0xFF8000FFu);
    EXPECT_EQ(read("FF8000ff"), 0xFF8000FFu);
    // Colours are stricter than integer cells, which allow blanks around them: " 1" is refused.
    // The last one has nine digits and does not fit into 32 bits.
    for (const char* color : {"", "0x", "red", " 1", "1FF8000ff"}) EXPECT_THROW(read(color), SheetError) << color;
}

TEST(XmlTables, ABalloonHasThreeSizes) {
    Cells row{{"ID", "1"},        {"Path", "/b/"},           {"FileName1", "a,b"}, {"FileName2", ""},
              {"FileName3", "c"}, {"FontColor", "255,0,51"}, {"Acc_ID", " 9 "}};
    // The same triple serves the six position columns; FontPosition3 gives the z of 3 checked
    // below.
    row = row + All("1,2,3", {"BalloonPosition1", "BalloonPosition2", "BalloonPosition3", "FontPosition1",
                              "FontPosition2", "FontPosition3"});
    // The second row repeats the ID with another path and is dropped, so the paths below begin
    // with /b/.
    auto balloons = XmlIO::ReadBalloonTable(SheetOf({row, With(row, {{"Path", "/x/"}})}));
    BalloonInfo& balloon = *balloons.at(1);
    ASSERT_EQ(balloon.Size10List.size(), 2u);
    // Each name in FileName1 is appended to Path, so the second of "a,b" gives "/b/b". With an
    // empty FileName2 the path stays as bare "/b/".
    EXPECT_EQ(balloon.Size10List[1]->Path, "/b/b");
    EXPECT_EQ(balloon.Size10ABInfo, balloon.Size10List[0]);
    EXPECT_EQ(balloon.Size20ABInfo->Path, "/b/");
    EXPECT_EQ(balloon.Size40FontPosz, 3);
    // Colour parts are divided by 255: 51 / 255 is 0.2. The sheet gives three parts, and the alpha
    // defaults to 1.
    EXPECT_FLOAT_EQ(balloon.FontColorb, 0.2f);
    EXPECT_EQ(balloon.FontColora, 1);
    EXPECT_EQ(balloon.Acc_ID, 9);
}

// ---- Progress and rewards

TEST(XmlTables, LevelsAreFoundOrNot) {
    std::string xml = SheetOf({{{"LEVEL", "1"}, {"EXP", "10"}}, {{"LEVEL", "2"}, {"EXP", "30"}}}, "LevelTable");
    EXPECT_EQ(XmlIO::ReadExpTable(xml, 1), 10);
    // A level that isn't in the table gives -1, which can't be mistaken for an EXP of 0.
    EXPECT_EQ(XmlIO::ReadExpTable(xml, 3), -1);
    EXPECT_EQ(XmlIO::ReadMaxExp(xml), 30);
    EXPECT_EQ(BinaryDataXmlLoadCustom::LevelLoader(xml), (OrderedMap<int, int>{{1, 10}, {2, 30}}));
    // The maximum needs at least one row, so an empty table is an error here, although other
    // readers accept one.
    EXPECT_THROW(XmlIO::ReadMaxExp("<LevelTable/>"), SheetError);
    EXPECT_THROW(XmlIO::ReadCoupleMaxExpTable("<Sheet1> </Sheet1>"), SheetError);
}

TEST(XmlTables, ADeviceHasTheDelayOfItsVersionOrItsLast) {
    auto row = [](const char* device, const char* version, const char* latency) {
        return Cells{{"strDeviceName", device}, {"strAndroidVersion", version}, {"iLatency", latency}};
    };
    // Device A has three versions in a set order, because an unknown version falls back on the
    // device's last row, which gives 3 for version 9.
    std::string xml = SheetOf({row("A", "10", "1"), row("A", "11", "2"), row("A", "12", "3"), row("B", "10", "4")});
    bool exists = false;
    EXPECT_EQ(XmlIO::ReadLatency(xml, "A", "11", exists), 2);
    EXPECT_EQ(XmlIO::ReadLatency(xml, "A", "9", exists), 3);
    EXPECT_TRUE(exists);
    // Device names are case-sensitive. The flag still holds true from the calls above, so this
    // also checks that the reader resets it to false.
    EXPECT_EQ(XmlIO::ReadLatency(xml, "a", "10", exists), 0);
    EXPECT_FALSE(exists);
    EXPECT_EQ(BinaryDataXmlLoadCustom::ReadLatency(xml).at("A").at("12"), 3);
}

TEST(XmlTables, QuestsAndTheirBooks) {
    Cells quest = All("1", {"ID", "is_enable", "Title", "Desc", "Max_Count", "man_item_type", "man_item_seq",
                            "man_item_owner", "woman_item_type", "woman_item_seq", "woman_item_owner"}) +
                  Cells{{"TimeLimit", "false"}, {"QUEST_TYPE", "input"}};
    // The first row has nothing but is_enable 2 and must be dropped on that alone. The type
    // "input" is accepted and gives DEFAULT, whereas "Input" is refused.
    EXPECT_EQ(XmlIO::ReadQuestTable(SheetOf({{{"is_enable", "2"}}, quest})).at(1)->Type, QUEST_TYPE::DEFAULT);
    EXPECT_THROW(XmlIO::ReadQuestTable(SheetOf({With(quest, {{"QUEST_TYPE", "Input"}})})), SheetError);

    // reward_count says how many numbered groups of reward columns are read. With 1, only the
    // columns ending in _1 are needed.
    Cells book = Cells{{"questbook_uid", "8"},      {"strFileName", "Q"},      {"timeattack_opt", "2"},
                       {"timeattack_date", "1231"}, {"byCondition", "1"},      {"AssetName", ""},
                       {"reward_count", "1"},       {"man_itemtype_1", "1"},   {"man_itemseq_1", "2"},
                       {"man_itemowner_1", "A"},    {"woman_itemtype_1", "8"}, {"woman_itemseq_1", "3"},
                       {"woman_itemowner_1", "D"}} +
                 All("1", {"skip_point_price", "iPrice", "limit_level", "byDay", "byMonth", "wYear"}) +
                 All("", {"questbook_title", "questbook_desc", "questbook_type", "skip_opt", "skip_point_type",
                          "byRatingType", "bSellEnable", "byPriceType", "bTradeEnable"});
    auto books = XmlIO::ReadQuestBookTable(SheetOf({book}));
    // The date stays text, so nothing is lost of how the sheet writes it.
    EXPECT_EQ(books.at(8)->TimeAttackValue, "1231");
    EXPECT_EQ(books.at(8)->Path(), "Char/QuestBook/Q");
    EXPECT_THAT(books.at(8)->WomanItemOwner, ElementsAre(BUY_DATE::D));
    // The asset record exists even though AssetName is empty.
    EXPECT_TRUE(books.at(8)->UI_Info);
    // A count that goes beyond the numbered columns of the row is refused.
    EXPECT_THROW(XmlIO::ReadQuestBookTable(SheetOf({With(book, {{"reward_count", "255"}})})), SheetError);
}

TEST(XmlTables, ACollectionsFirstBonusIsItsKind) {
    auto read = [](const Cells& changes) {
        // Item columns are numbered from 0 here, so max_item 1 needs just the ones ending in _0.
        Cells row = Cells{{"collection_uid", "1"},  {"collection_name", "n"}, {"max_item", "1"},
                          {"Season", ""},           {"man_itemseq_0", "5"},   {"man_itemtype_0", "1"},
                          {"woman_itemseq_0", "6"}, {"woman_itemtype_0", "7"}} +
                    All("0", {"bonus_exp", "bonus_beat", "bonus_Love", "bonus_Fam"});
        // The record is copied out, because the table that owns it is a temporary.
        return *XmlIO::ReadCollectionItem(SheetOf({With(row, changes)})).at(1);
    };
    EXPECT_EQ(read({}).m_BonusType, CollectionBonus::None);
    // The columns are tried in order and compared as text: "0.0" is not "0", so Beat becomes the
    // kind although its value is zero. The later Fam bonus of 2 is still stored but does not
    // change the kind.
    EXPECT_EQ(read({{"bonus_beat", "0.0"}, {"bonus_Fam", "2"}}).m_BonusType, CollectionBonus::Beat);
    EXPECT_EQ(read({{"bonus_beat", "0.0"}, {"bonus_Fam", "2"}}).m_bonusFam, 2);
    EXPECT_THAT(read({}).m_FemaleItemID, ElementsAre(6));
    EXPECT_THROW(read({{"max_item", "-1"}}), SheetError);
    // A count this large must end in a SheetError as well, and not in an attempt to make room for
    // that many items.
    EXPECT_THROW(read({{"max_item", "2147483647"}}), SheetError);
}

TEST(XmlTables, EventDaysHaveLooksOfTheirOwn) {
    Cells look = Cells{{"uid", "1"},
                       {"event_trigger", "boo,hoo"},
                       {"start_date", "2024-10-30"},
                       {"end_date", "2024-11-02 12:00"},
                       {"byClass", "1"},
                       {"acc", "4,5"},
                       {"particleID", "14"}} +
                 All("-1", {"hair", "face", "tunic", "pants", "shoes", "set"});
    // The figure is given as a number: 1 is F2 and 4 is M1. The same uid may appear once under
    // each figure.
    auto looks = XmlIO::ReadEventEquip(SheetOf({look, With(look, {{"byClass", "4"}})}));
    // The time of day is optional: the start date has none, and the 12:00 of the end date is kept.
    EXPECT_EQ(looks.at(FIGURE::F2).at(1)->endTime, DateTime(2024, 11, 2, 12));
    EXPECT_THAT(looks.at(FIGURE::M1).at(1)->trigger, ElementsAre("boo", "hoo"));
    EXPECT_THROW(XmlIO::ReadEventEquip(SheetOf({With(look, {{"start_date", "soon"}})})), SheetError);

    Cells day =
        All("", {"StartDate", "EndDate", "tex_default", "ui_menubar", "ui_chatting", "ui_lobbytag", "ui_roomlist"});
    // The ten loading columns must be present but may be empty.
    for (int i = 1; i <= 10; ++i) day.push_back({fmt::format("tex_loading{}", i), ""});
    // Only the third picture is named, and only it has a percent column, so that column isn't
    // asked for when the name is empty.
    auto days = XmlIO::ReadEventUI(SheetOf({With(day, {{"tex_loading3", "snow"}, {"tex_loading3_percent", "50"}})}));
    EXPECT_THAT(days[0]->tex_loading, ElementsAre("snow"));
    // The weights run parallel to the names, with empty pictures left out of both lists, so index
    // 0 belongs to "snow". The weight is kept as text.
    EXPECT_THAT(days[0]->tex_loading_wieght, ElementsAre("50"));
}
