/*
 * Puts made-up tables into a TableBundle, loads them, and checks what arrives in the static stores
 * of BinaryDataReader. The fixture empties these stores around each test and collects the log,
 * where damaged tables and empty rows are reported. Tests often fill a store before Load, because
 * a table that is missing or damaged must leave the earlier content standing. Further tests cover
 * merged catalogues, the progress count, the recipe database with its fallback table, and the
 * lookups that the game makes on loaded stores.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>
#include <sqlite3.h>

#include "app/app_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/sound/music_records.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "games/game_records.h"
#include "lobby/login/login_ui.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"
#include "support/every_table.h"
#include "support/temp_folder.h"

using Reader = BinaryDataReader;
using Define = BinaryDataDefine;

// Lets a test write a row as a braced value with named members and get the shared pointer that the
// stores hold.
template <class T>
static std::shared_ptr<T> Row(T row) {
    return std::make_shared<T>(std::move(row));
}

class TableLoadingTest : public testing::Test {
protected:
    // The listener keeps a pointer to this fixture, so it must be removed before the fixture goes.
    TableLoadingTest() {
        Engine::Clear();
        Time::UseManualClock(0);
        ClearTables();
        m_log = Log::AddListener(
            [this](const std::string& text, const std::string&, Log::Kind) { m_lines += text + "\n"; });
    }
    // Loading can leave the item database open. It is closed here, so that the next test doesn't
    // start with the connection of this one.
    ~TableLoadingTest() override {
        Log::RemoveListener(m_log);
        ItemTable::UnloadItemDataBase();
        Engine::Clear();
        ClearTables();
    }
    void Load() { m_bundle.Load(); }

    TempFolder m_folder;
    TableBundle m_bundle;
    std::string m_lines;
    int m_log;
};

TEST_F(TableLoadingTest, FillsStoresAndKeepsThoseWhoseTableIsMissingOrDamaged) {
    // Old values for three stores. One gets a good table and must change, and two get bad ones and
    // must stay.
    Reader::dicQuizInfo = {{1, Row(QUIZDATA{.ID = 1})}};
    Reader::dicTextTable = {{5, "old"}};
    Reader::dicLevelTable = {{1, 10}};
    m_bundle.AddTable(Define::LevelTable, OrderedMap<int, int>{{1, 100}, {2, 300}});
    std::vector<uint8_t> damaged = Nrbf::Write(OrderedMap<int, std::string>{{5, "new"}});
    // Three bytes short, so the table breaks off before its end.
    damaged.resize(damaged.size() - 3);
    m_bundle.Add(Define::TextTable, damaged);
    // Whole in itself but of the wrong type: a list of numbers where rows under ids are expected.
    m_bundle.AddTable(Define::QuizTable, std::vector<int>{1});

    // This one asset holds two lists, one behind the other. The first belongs to the titles and
    // the second to the texts.
    std::vector<uint8_t> options = Nrbf::Write(std::vector<std::string>{"title"});
    std::vector<uint8_t> second = Nrbf::Write(std::vector<std::string>{"text"});
    options.insert(options.end(), second.begin(), second.end());
    m_bundle.Add(Define::TextTable_Option, options);
    Load();

    EXPECT_EQ(Reader::GetExp(2), 300);
    // A level without a row gives -1, while the highest value of an empty table, checked at the
    // end, is 0.
    EXPECT_EQ(Reader::GetExp(3), -1);
    EXPECT_EQ(Reader::GetMaxExp(), 300);
    EXPECT_EQ(Reader::dicTextTable.get(5), "old");
    EXPECT_TRUE(Reader::dicQuizInfo.contains(1));
    EXPECT_THAT(m_lines, testing::HasSubstr("The table texttable is damaged"));
    EXPECT_THAT(m_lines, testing::HasSubstr("The table quizTable is damaged"));
    EXPECT_EQ(Reader::listTitleTable_Option, std::vector<std::string>{"title"});
    EXPECT_EQ(Reader::listTextTable_Option, std::vector<std::string>{"text"});

    Reader::dicLevelTable.clear();
    EXPECT_EQ(Reader::GetMaxExp(), 0);
}

TEST_F(TableLoadingTest, LeavesOutRowsThatAreNone) {
    // Nulls are dropped at both depths: whole rows (1 and 3) and single places in a row's own
    // list. Those two and the one in Optional are the 3 that the log reports.
    auto blueprint = std::make_shared<BlueprintInfo>();
    blueprint->Optional = {nullptr, Row(CreateItemInfo{})};
    m_bundle.AddTable(Define::BluePrintTable, Reader::Rows<BlueprintInfo>{{1, nullptr}, {2, blueprint}, {3, nullptr}});
    m_bundle.AddTable(Define::RandomBoxTable,
                      decltype(Reader::dicRandomboxTable){{7, {nullptr, Row(BoxItemInfo_Couple{}), nullptr}}});
    Load();

    ASSERT_EQ(Reader::dicBluePrintTable.size(), 1u);
    EXPECT_THAT(Reader::dicBluePrintTable.at(2)->Optional, testing::ElementsAre(testing::NotNull()));
    EXPECT_THAT(Reader::dicRandomboxTable.at(7), testing::ElementsAre(testing::NotNull()));
    EXPECT_THAT(m_lines, testing::HasSubstr("The table blueprinttable has 3 empty rows"));
}

TEST_F(TableLoadingTest, ReadsTheRowsOfEveryTable) {
    AddEveryTable(m_bundle, 2);
    Load();
// table_list.inc names the tables through macros that the includer defines. Here each entry
// becomes a check that its store was filled, and the kinds of entry without a store of their own
// to check become nothing. RECIPES may name TABLE before it exists, since a macro is expanded
// where it is used.
#define AGAIN(...)
#define RECIPES TABLE
#define MERGED(...)
#define STEP(...)
#define TABLE(name, asset, store, ...) EXPECT_FALSE(Reader::store.empty()) << #store;
#define PAIR(name, asset, first, second, ...) EXPECT_FALSE(Reader::first.empty() || Reader::second.empty()) << #first;
#define SECOND(name, store, ...) EXPECT_FALSE(Reader::store.empty()) << #store;
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef SECOND
#undef AGAIN
#undef RECIPES
#undef MERGED
#undef STEP
    // The dance tables share one store with six places, so the check above would pass with a
    // single one loaded. The last place is looked at by itself.
    EXPECT_EQ(Reader::dicDanceTables.size(), 6u);
    EXPECT_FALSE(Reader::dicDanceTables[5].empty());
    EXPECT_FALSE(Reader::dicWaitingRoomName_Quiz.empty());
    EXPECT_FALSE(m_lines.find("damaged") != std::string::npos) << m_lines;
}

// A name table lists further tables that together make one catalogue. Rows are joined in the order
// of the names, and the old content goes only when all parts could be read.
TEST_F(TableLoadingTest, MergesTheTablesThatTheNameTablesList) {
    Reader::dicPartsInfo = {{1, Row(PartsInfo())}};
    Reader::dicAccInfos = {{1, Row(AccessoryInfo())}};
    m_bundle.AddTable(Define::PartsItemTableNameTable, std::vector<std::string>{"parts_a", "parts_b"});
    m_bundle.AddTable(Define::PartsAccItemTableNameTable, std::vector<std::string>{"acc_a", "missing", "acc_b"});
    // Id 3 is in both tables, the second time as null. It keeps its first row and its place, which
    // gives 9, 3, 7.
    Reader::Rows<PartsInfo> a{{9, Row(PartsInfo())}, {3, Row(PartsInfo())}}, b{{7, Row(PartsInfo())}, {3, nullptr}};
    m_bundle.AddTable("parts_a", a);
    m_bundle.AddTable("parts_b", b);
    m_bundle.AddTable("acc_a", Reader::Rows<AccessoryInfo>{{2, Row(AccessoryInfo())}});
    Load();

    std::vector<int> ids;
    for (const auto& [id, info] : Reader::dicPartsInfo) ids.push_back(id);
    EXPECT_EQ(ids, (std::vector<int>{9, 3, 7}));
    EXPECT_NE(Reader::dicPartsInfo.get(3), nullptr) << "the first row of an id stays";
    EXPECT_TRUE(Reader::dicAccInfos.contains(1)) << "a catalogue with a missing part stays as it was";
    // The 2 and the 3 are the names listed for parts and accessories. A name whose table is
    // missing counts as well.
    EXPECT_EQ(Reader::maxcount, 2 + 115 + 0 + 3);
}

// Each mode has a shown and a hidden song. The hidden ones go, and so do the modes "default" and
// "Orivel"; the case of the letters matters, as "Default" stays.
TEST_F(TableLoadingTest, KeepsTheShownSongsOfThisEdition) {
    OrderedMap<std::string, std::shared_ptr<MusicBaseInfo>> songs;
    for (const char* mode : {"Default", "default", "Serenta", "Orivel"}) {
        songs[mode] = Row(MusicBaseInfo{.Mode = mode});
        songs[mode + std::string("_hidden")] = Row(MusicBaseInfo{.Mode = mode, .isHide = true});
    }
    m_bundle.AddTable(Define::MusicListTable_Base, songs);
    Load();
    std::vector<std::string> kept;
    for (const auto& [name, song] : Reader::dicMusicListTable_Base) kept.push_back(name);
    EXPECT_EQ(kept, (std::vector<std::string>{"Default", "Serenta"}));
}

TEST_F(TableLoadingTest, CountsProgressOnlyForALogInScreen) {
    // The name tables are there but empty, so the catalogues add no steps and the expected number
    // stays easy to work out.
    m_bundle.AddTable(Define::PartsItemTableNameTable, std::vector<std::string>{});
    m_bundle.AddTable(Define::PartsFaceItemTableNameTable, std::vector<std::string>{});
    m_bundle.AddTable(Define::PartsAccItemTableNameTable, std::vector<std::string>{});
    Load();
    // Nothing shows progress yet, so a full load leaves the counter at 0.
    EXPECT_EQ(Reader::loadingcount, 0);
    // As much of the log-in screen as shows progress.
    SceneObject& screen = Scene::Create("LoginUI");
    for (const char* name : {"UpdateBarLabel", "VerLabel"}) Scene::Create(name, &screen).Add<Label>();
    for (const char* name : {"GaugePanel", "TotalGaugePanel"}) Scene::Create(name, &screen).Add<Panel>();
    Scene::Create("Log Tracer");
    screen.Add<LoginUI>().SetEnabled(false);  // it has no buttons to start with
    Load();
    // 132 steps: without the database, its opening and the three empty catalogues, but one for the six dance tables,
    // of which the first one is missing already.
    EXPECT_EQ(Reader::loadingcount, 132 - 2 - 3);
}

// Makes a database with one table and no rows. It is closed before the file is read, so that all
// of it has been written.
static std::vector<uint8_t> MakeDatabase(const std::string& path, const char* table) {
    sqlite3* database = nullptr;
    sqlite3_open(path.c_str(), &database);
    sqlite3_exec(database, fmt::format("CREATE TABLE {} (composition_seq INTEGER)", table).c_str(), nullptr, nullptr,
                 nullptr);
    sqlite3_close(database);
    return *Files::ReadBytes(path);
}

// Recipes come from the database when there is a good one, else from the table.
TEST_F(TableLoadingTest, FallsBackToTheRecipeTableWithoutAGoodDatabase) {
    // This table has one recipe and the databases have none, so the count tells the source: 1 is
    // the table, 0 the database.
    m_bundle.AddTable(Define::CompositionTable,
                      std::vector<std::shared_ptr<CompositionTable>>{Row(CompositionTable())});
    auto recipes = [&] {
        // A failed load keeps what a store had, so without this an earlier result would look like
        // a new one.
        Reader::listComposition.clear();
        Load();
        return Reader::listComposition.size();
    };
    EXPECT_EQ(recipes(), 1u) << "no database at all";
    // Not a database at all. The next one can be opened but lacks tbl_composition, and that must
    // lead to the table as well.
    m_bundle.Add(Define::ItemDB, std::vector<uint8_t>(5000, 'x'));
    EXPECT_EQ(recipes(), 1u) << "damaged";
    m_bundle.Add(Define::ItemDB, MakeDatabase(m_folder.File("other.db"), "other"));
    EXPECT_EQ(recipes(), 1u) << "without recipes";
    std::vector<uint8_t> good = MakeDatabase(m_folder.File("good.db"), "tbl_composition");
    m_bundle.Add(Define::ItemDB, good);
    EXPECT_EQ(recipes(), 0u);
    // The database is opened from a copy in the data folder, which must match the bundle's byte
    // for byte. Loading once more has to manage while that copy is still in use.
    EXPECT_EQ(Files::ReadBytes(Files::DataFolder() + "/db_item.db"), good);
    EXPECT_EQ(recipes(), 0u) << "loading again while the last connection is open";
}

TEST_F(TableLoadingTest, LooksUpWhatTheGameAsksFor) {
    auto costume = std::make_shared<FigureChar>();
    costume->m_Figure = FIGURE::F2;
    costume->m_Hair = 12;
    // Two rows whose record has ID 5, under the keys 1 and 2. The lookup goes by the record and
    // takes the later one.
    Reader::dicNPCInfoTable = {{1, Row(NPCInfo{.ID = 5, .DJ_Name = "first"})},
                               {2, Row(NPCInfo{.ID = 5, .DJ_Name = "second", .Costume = costume})}};
    auto npc = Reader::ReadNPCInfo(5);
    EXPECT_EQ(npc->m_nickName, "second");
    EXPECT_EQ(npc->Hair(), 12);
    // No gender is given in the row, so it follows from the costume's figure F2.
    EXPECT_EQ(npc->Gender, GENDER::FEMALE);
    EXPECT_EQ(Reader::ReadNPCInfo(1), nullptr) << "by the record's own id";
    // An unknown DJ gives an empty record and not null, so its members can be read without a
    // check.
    EXPECT_EQ(Reader::GetDJInfo(99)->Costume, nullptr);

    // The first of the pair is for men, the second for women. NONE gets neither, and a missing id
    // gives null too.
    auto reward = Row(ChallengeReward_Couple{Row(ChallengeReward{.ItemID = 1}), Row(ChallengeReward{.ItemID = 2})});
    Reader::dicChallengeRewardTable = {{3, reward}};
    EXPECT_EQ(Reader::GetChallengeReward(GENDER::FEMALE, 3)->ItemID, 2);
    EXPECT_EQ(Reader::GetChallengeReward(GENDER::NONE, 3), nullptr);
    EXPECT_EQ(Reader::GetChallengeReward(GENDER::MALE, 4), nullptr);

    Reader::dicDeviceLatency = {{"phone", {{"12", 0}}}};
    // A latency of 0 is a measured value and has to differ from a version that isn't listed, which
    // gives no value.
    EXPECT_EQ(Reader::GetDeviceLatency("phone", "12"), 0);
    EXPECT_EQ(Reader::GetDeviceLatency("phone", "13"), std::nullopt);
    EXPECT_TRUE(Reader::GetKeyPattern(77).empty());
}

// The table keeps both halves of each pair, and the gender is looked up at each call. A change of
// player therefore shows without loading again.
TEST_F(TableLoadingTest, ShowsTheBoxOfWhoeverIsLoggedInNow) {
    Reader::dicRandomboxTable = {
        {8, {Row(BoxItemInfo_Couple{Row(BoxItemInfo{.ItemSeq = 1}), Row(BoxItemInfo{.ItemSeq = 2})})}}};
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    player.m_Gender = GENDER::MALE;
    EXPECT_EQ(Reader::GetRandombox(8).at(0)->ItemSeq, 1);
    player.m_Gender = GENDER::FEMALE;
    EXPECT_EQ(Reader::GetRandombox(8).at(0)->ItemSeq, 2);
    player.m_Gender = GENDER::NONE;
    // With no gender neither half fits and the list is empty, just as for a box that doesn't
    // exist.
    EXPECT_TRUE(Reader::GetRandombox(8).empty());
    EXPECT_TRUE(Reader::GetRandombox(9).empty());
}

TEST(BinaryDataDefine, NamesListsAndBackgrounds) {
    // No number is added for 0, while the bundle path below carries its 4 in the name.
    EXPECT_EQ(Define::startLoadCRC(0), "startloadcrc.bytes");
    EXPECT_EQ(Define::animationBundlePathFile(4), "animationbundlepath4.bytes");
    EXPECT_EQ(Define::resourcePath("x"), "/quaveram/android/packresource/x");
    // The name decides where it is known, letter case included. "figure" isn't, so the id is used
    // instead: 9 - 1 = 8.
    EXPECT_EQ(Define::StringToBGType("Figure", 9), BGType::Figure_Classic);
    EXPECT_EQ(Define::StringToBGType("figure", 9), BGType(8)) << "the one before the row's id";
    EXPECT_EQ(Define::StringToBGType("Standard", 4), BGType::Standard);
    EXPECT_EQ(Define::StringToBGType("Liar", 4), BGType::Standard);
    EXPECT_EQ(Define::StringToBGType("WinterSurvival_Bubble", 1), BGType::WinterSurvival_Bubble);
}
