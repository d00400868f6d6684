/*
 * Checks the sample tables under content/tables as a whole, where a number in one table has to fit
 * the program and the other tables. The fixture packs the sheets once, hands them to the game's
 * own loader before each test and notes whatever is logged or asked for in vain. The tests then
 * compare the static tables of BinaryDataReader with enums, fixed item numbers and each other.
 * After that come tests with small sheets of their own, for the defaults that TableSheets::FillIn
 * puts into rows and for what SongSheets adds to the sheets of a song or refuses in them. The
 * paths are relative, so the tests have to run in the folder that holds content.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "app/app_records.h"
#include "app/game_define.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/figure_char.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/screens/loading_process.h"
#include "core/screens/particle_type.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_effect.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "data/xml/sheet.h"
#include "data/xml/table_sheets.h"
#include "data/xml/xml_io.h"
#include "games/game_records.h"
#include "packer/song_sheets.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"
#include "support/temp_folder.h"

// The sample tables, packed and then loaded as the game loads them.
class XmlSample : public testing::Test {
protected:
    using Tables = BinaryDataReader;

    // SongSheets completes the sheets of the songs first, and Pack puts its results in with the
    // other tables.
    static TableSheets::Assets Pack() { return TableSheets::Pack("content/tables", SongSheets("content/tables")); }
    // Packed on the first call and kept for the whole run, so that a test only pays for the
    // loading. SetUp makes that first call with its listener already in place, so the warnings of
    // the packing land in the problems of whichever test runs first.
    static TableSheets::Assets& Assets() {
        static TableSheets::Assets assets = Pack();
        return assets;
    }
    // The order matters: the listener, the source of the assets and the list of names all have to
    // be there before the loading starts, or early warnings and requests would go unnoticed.
    void SetUp() override {
        Engine::Clear();
        // Everything but plain information counts as a problem, warnings as well as errors.
        m_log = Log::AddListener([this](const std::string& text, const std::string&, Log::Kind kind) {
            if (kind != Log::Kind::Info) m_problems.push_back(text);
        });
        // Stands in for the asset bundles of the game. A name that was packed gives a copy of its
        // bytes, and an unknown one gives null and is noted as a problem, so the test can report
        // it by name.
        Tables::assetBundleBinary = [this](const std::string& name) -> Tables::Bytes {
            m_missing.erase(name);
            auto asset = Assets().find(name);
            if (asset == Assets().end()) m_problems.push_back(name + " is missing");
            return asset == Assets().end() ? nullptr : std::make_shared<const std::vector<uint8_t>>(asset->second);
        };
        for (const auto& [name, bytes] : Assets()) m_missing.insert(name);
        Routine loading = Tables::Inst()->BinaryDataRead();
        // The loading is a routine that moves on with the frames. The limit of 1000 steps, ten
        // seconds of game time, keeps a loading that does not end from hanging the tests. What it
        // did not get to ask for then stays in m_missing.
        for (int i = 0; i < 1000 && loading.IsRunning(); ++i) Engine::Step(0.01);
    }
    void TearDown() override {
        // The listener holds a pointer to this fixture, so it has to go before the fixture does.
        Log::RemoveListener(m_log);
        ItemTable::UnloadItemDataBase();
        Engine::Clear();
    }

    // The texts logged as anything but information, and the names of assets that were asked for
    // but not packed.
    std::vector<std::string> m_problems;
    std::set<std::string> m_missing;  // what the game never asked for
    // The handle that RemoveListener needs.
    int m_log = 0;
};

// Each start packs them, and shows its warnings to whoever plays.
TEST_F(XmlSample, NoCellIsWarnedOf) {
    // Forgets what the loading in SetUp logged, so that only the packing counts. Pack is called
    // instead of Assets, since the kept result would log nothing a second time.
    m_problems.clear();
    Pack();
    EXPECT_THAT(m_problems, testing::ElementsAre());
}

// Looks in both directions: the game asks for nothing that was not packed, and nothing is packed
// that the game does not ask for.
TEST_F(XmlSample, EveryTableLoads) {
    EXPECT_THAT(m_problems, testing::ElementsAre());
    m_missing.erase(BinaryDataDefine::CompositionTable);  // the item database stands in for it
    EXPECT_THAT(m_missing, testing::ElementsAre());
}

// Goes through the members of an enum and asks the given function whether the table has a row for
// each. The function gets both value and name, because some tables are keyed by number and others
// by name. The enum must be named in the call, as it cannot be deduced from a lambda.
template <class T>
void ExpectRows(const char* file, const std::function<bool(T member, const std::string& name)>& has) {
    for (const EnumEntry& member : EnumInfoOf(T{}).entries)
        EXPECT_TRUE(has(T(member.value), member.name))
            << fmt::format("{}::{} has no row in content/tables/{}", EnumInfoOf(T{}).name, member.name, file);
}

// A number that is missing here shows as an error text or an empty screen in the game.
TEST_F(XmlSample, WhatTheProgramNamesIsThere) {
    ExpectRows<TextEnum>("texttable.xml",
                         [](TextEnum text, auto&) { return Tables::dicTextTable.contains(int(text)); });
    // Keyed by name. NONE stands for no screen and needs no row, and the same goes for the
    // effects, modes and backgrounds below.
    ExpectRows<UITYPE>("uitable.xml", [](UITYPE screen, auto& name) {
        return screen == UITYPE::NONE || Tables::dicUITable.contains(name);
    });
    // The rows are not filed under the bare name of the member, so SoundEffectKey makes the key
    // from it.
    ExpectRows<eSoundEffect>("soundeffecttable.xml", [](eSoundEffect, auto& name) {
        return Tables::dicSoundEffectList.contains(SoundEffectKey(name));
    });
    ExpectRows<PARTICLE_TYPE>("particletable.xml", [](PARTICLE_TYPE effect, auto& name) {
        return effect == PARTICLE_TYPE::NONE || Tables::dicParticleTable.contains(name);
    });
    ExpectRows<GAMEMODE>("modeinfo.xml", [](GAMEMODE mode, auto&) {
        return mode == GAMEMODE::NONE || Tables::dicModeTable.contains(mode);
    });
    // This table has a key of another kind, so the rows are searched for one whose mode is the
    // background. The stages below are searched in the same way.
    ExpectRows<BGType>("bgtexture.xml", [](BGType background, auto&) {
        auto isItsRow = [&](const auto& row) { return row.second->mode == background; };
        return background == BGType::None || std::ranges::any_of(Tables::dicBGTextureInfo, isItsRow);
    });
    // A kind without tips gives an empty list instead of an error, hence the test for empty.
    ExpectRows<eLoadingSceneType>("loadingtooltip.xml", [](eLoadingSceneType kind, auto&) {
        return !Tables::GetLoadingToolTip(int(kind)).empty();
    });
    ExpectRows<StageType>("stagetable.xml", [](StageType stage, auto&) {
        auto isItsRow = [&](const auto& row) { return int(row.second->StageType) == int(stage); };
        return std::ranges::any_of(Tables::dicStageinfoTable, isItsRow);
    });
    // Asks for the very device the tests run on, so the table must have an answer for that one
    // too.
    EXPECT_TRUE(Tables::GetDeviceLatency(Device::Model(), Device::SystemDescription())) << "deviceaudiolatency.xml";
}

// Without one the packer serves nothing for the screen, and whoever opens it waits in vain.
TEST_F(XmlSample, EveryScreenHasATemplate) {
    // They ship with the program or go by other names, or are known to servers only.
    std::set<std::string> screens = {
        "NONE",        "EXIT",          "POPUP_YESORNO", "POPUP_YESORNO_MID",  "POPUP_OK",
        "POPUP_TEXT",  "POPUP_TEXTURE", "LOGIN_WINDOW",  "LOGIN_WARNING",      "LOADING",
        "NET_LOADING", "MEDIA_POPUP",   "FLEAMARKET_UI", "DANCEFIGHTER_INTRO", "CHAT_WINDOW_Event",
        "PetTag",      "PetTag_Popup"};
    // The name of a file without its ending is the name of the screen, and it does not matter
    // which folder it lies in.
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/templates"))
        screens.insert(file.path().stem());
    for (const EnumEntry& screen : EnumInfoOf(UITYPE{}).entries)
        EXPECT_TRUE(screens.contains(screen.name))
            << fmt::format("UITYPE::{0} has no template {0}.json in any folder of content/templates", screen.name);
}

// Counts different places and not items, so ten basic tunics are still one place. A body type must
// have basic clothes for exactly five.
TEST_F(XmlSample, EveryBodyTypeHasClothesOfItsOwn) {
    for (FIGURE figure : {FIGURE::F2, FIGURE::F3, FIGURE::F4, FIGURE::M1, FIGURE::M3, FIGURE::M4}) {
        std::set<PARTS_TYPE> places;
        for (const auto& [id, part] : Tables::dicPartsInfo)
            if (part->Figure == figure && part->Condition == ITEM_CONDITION::BASIC) places.insert(part->Type);
        EXPECT_EQ(places.size(), 5u) << EnumName(figure);
    }
}

TEST_F(XmlSample, ItemsThatTheProgramKnowsByNumberExist) {
    using Define = GameDefine;
    // These numbers are written into the program, so a table that drops or renumbers one breaks
    // the feature that uses it. The general items come first, then the accessories, then the sets,
    // since each kind has a table of its own.
    for (int id : {Define::CreateFamItemID,
                   Define::NickNameChangeID,
                   Define::FamItem_HandoverID,
                   Define::FamItem_NameChangeID,
                   Define::TitleResetID,
                   Define::TitleKeepID,
                   Define::TitleDeleteID,
                   Define::FamItem_GoldenBellID,
                   Define::CoupleDoggebiItemID,
                   Define::OtherGenderDoggebiItemID,
                   Define::MacroExtendItemID,
                   Define::ConnectionInitializeItemID,
                   Define::MagicClostItem,
                   Define::InitializeLevelItem,
                   Define::AddSlotItem,
                   Define::BoastBrooch,
                   Define::BoastCollection,
                   Define::ArcadeCoinPackageItemID,
                   Define::Pet_NameChangeItemIDs,
                   Define::Pet_CleanItemIDs,
                   Define::Pet_EvolutionItemIDs,
                   Define::Pet_FEED_1,
                   Define::Pet_BATHE_3,
                   Define::ExplorerBubble,
                   Define::ExplorerRuzizozClassic,
                   Define::ExplorerZodaRazoBubble,
                   Define::DanceFighterBubble,
                   Define::DailyChallenge_Continue})
        EXPECT_TRUE(Tables::dicGeneralInfos.contains(id)) << id;
    for (int id : {Define::QuizTable_DefaultID, Define::QuizTeabTable_DefaultID})
        EXPECT_TRUE(Tables::dicAccInfos.contains(id)) << id;
    for (int id : {Define::ZombieBoardID_Female, Define::ZombieBoardID_Male, Define::Ash_Female, Define::Ash_Male})
        EXPECT_TRUE(Tables::dicSetInfos.contains(id)) << id;
}

TEST_F(XmlSample, PatchesSayWhatNoColumnCan) {
    // The stage 103 is the counterpart: it shows that the flag is set for 104 alone and not for
    // its neighbour too.
    EXPECT_TRUE(Tables::dicStageinfoTable.at(104)->InactiveAnimator);
    EXPECT_FALSE(Tables::dicStageinfoTable.at(103)->InactiveAnimator);
    EXPECT_EQ(Tables::dicGeneralInfos.at(801)->PriceType, PRICE_TYPE::Whale);
    EXPECT_EQ(Tables::listTestItemList.at(6)->TableType, TABLE_TYPE::COUPLE);
    EXPECT_EQ(Tables::listpaperdraw.at(1)->draw_max_count, 20);
}

// Every reward, offer, recipe and look names an item that exists.
TEST_F(XmlSample, ItemsThatTablesNameExist) {
    // The catalogue is reached through the manager, so that has to be in the scene and set up
    // first. Engine::Clear in TearDown takes it away again.
    ItemManager& manager = Scene::Create("ItemManager").Add<ItemManager>();
    manager.Init();
    ItemTable& catalogue = *ItemManager::Item();
    // Looks up one item by its type and number. Coupons have a lookup of their own. Beats,
    // experience, cash, gold and arcade coins are amounts and not items, so their number is not
    // looked up. The last argument only tells the reader of a failure which table to open.
    auto check = [&](eItemType type, int id, const std::string& where) {
        constexpr eItemType points[] = {eItemType::Item_Beat, eItemType::Item_Exp, eItemType::Item_Cash,
                                        eItemType::Item_Gold, eItemType::Item_ArcadeCoin};
        if (type == eItemType::Item_Coupon)
            EXPECT_TRUE(catalogue.GetCouponInfo(id)) << where << ": coupon " << id;
        else if (std::ranges::find(points, type) == std::end(points))
            EXPECT_TRUE(catalogue.GetItemInfo(type, id)) << where << ": " << EnumName(type) << " " << id;
    };
    // The three kinds of box have the same shape. Both genders are checked, since a wrong number
    // on one side would go unseen by players of the other.
    for (const auto* boxes : {&Tables::dicRandomboxTable, &Tables::dicPackageboxTable, &Tables::dicSelectBoxTable})
        for (const auto& [box, lines] : *boxes)
            for (const auto& line : lines)
                for (const auto& item : {line->maleinfo, line->femaleinfo})
                    check(item->ItemType, item->ItemSeq, fmt::format("box {}", box));
    for (const auto& [id, reward] : Tables::dicChallengeRewardTable)
        for (const auto& item : {reward->maleinfo, reward->femaleinfo})
            check(item->ItemType, item->ItemID, "challenge");
    for (const auto& [day, reward] : Tables::dicAttandanceList) {
        check(reward->Male_ItemType, reward->Male_ItemSeq, "attendance");
        check(reward->Female_ItemType, reward->Female_ItemSeq, "attendance");
    }
    for (const auto& offer : Tables::listMonthlyShopData) check(offer->type, offer->ItemNo, "monthly shop");
    for (const auto& prize : Tables::listPaperDrawReward) {
        check(eItemType(prize->man_itemtype), prize->man_itemseq, "draw board");
        check(eItemType(prize->woman_itemtype), prize->woman_itemseq, "draw board");
    }
    // This table has the type under another enum or number, so it is converted before the check,
    // as for the draw board and the optional rewards of a blueprint.
    for (const auto& [id, row] : Tables::dicFamItemTable) check(eItemType(row->TableType), row->SubID, "fam shop");
    for (const auto& [id, blueprint] : Tables::dicBluePrintTable) {
        for (const auto& [material, count] : blueprint->Materials)
            check(eItemType::Item_Material, material, "blueprint");
        for (const auto& item : blueprint->Optional) check(eItemType(item->Type), item->ItemNum, "blueprint");
    }
    // A pet has an item for each of its stages, and those items are accessories.
    for (const auto& pet : Tables::listPetInfo)
        for (int stage : pet->Stages()) check(eItemType::Item_Acce, stage, "pet");
    // A 0 means that no item belongs to the emote, so there is nothing to look up. For the waiting
    // rooms below it is the same.
    for (const auto& [id, emote] : Tables::dicEmotionTable)
        if (emote->ServerSendSN != 0) check(eItemType::Item_Gene, emote->ServerSendSN, "emote");
    for (const auto& [id, room] : Tables::dicWaitingRoomInfo)
        if (room->ItemID != 0) check(eItemType::Item_Gene, int(room->ItemID), "waiting room");
    // A DJ wears five parts, and each must be a real one to be drawn.
    for (const auto& [id, dj] : Tables::dicDJInfoTable)
        for (int part : {dj->Costume->m_Hair, dj->Costume->m_Face, dj->Costume->m_Tunic, dj->Costume->m_Pants,
                         dj->Costume->m_Shoes})
            check(eItemType::Item_Parts, part, "DJ");
}

// Of a random one the player only sees the kind.
TEST_F(XmlSample, AlchemyListsNoTwoRecipesOfOneName) {
    Scene::Create("ItemManager").Add<ItemManager>().Init();
    const ItemTable& catalogue = *ItemManager::Item();
    // Fails when two recipes offered for the same thing would show the same name, and returns
    // whether there were any recipes at all.
    auto check = [&](TABLE_TYPE type, bool isGroup, int id) {
        std::set<std::string> names;
        for (const auto& recipe : catalogue.GetCompositionMatrialTableData(type, isGroup, id, false)) {
            // A recipe with a random result goes by the name of its reward type, so two that draw
            // from the same type clash even if their numbers differ. Any other goes by the name of
            // the item it makes.
            std::string name =
                recipe->isDrawing
                    ? EnumName(recipe->rewardItemType)
                    : catalogue.GetItemInfo(recipe->rewardItemType, recipe->rewardItem_Seq)->ItemName.str();
            EXPECT_TRUE(names.insert(name).second) << EnumName(type) << " " << id << ": " << name;
        }
        return !names.empty();
    };
    // Counts the materials that have at least one recipe. Without this, a table with no recipes
    // would pass, because there would be no names to clash.
    int materials = 0;
    for (const auto& [id, material] : Tables::dicMaterialTable) materials += check(TABLE_TYPE::MATERIAL, false, id);
    EXPECT_GT(materials, 0);
    // A part can have recipes for itself and for its group, and the two lists are checked apart.
    // Many parts may have none, so nothing is counted here.
    for (const auto& [id, part] : Tables::dicPartsInfo)
        for (bool isGroup : {false, true}) check(TABLE_TYPE::PARTS, isGroup, id);
}

TEST_F(XmlSample, ASavedLookKeepsItsAccessories) {
    Scene::Create("ItemManager").Add<ItemManager>().Init();
    auto look = std::make_shared<FigureChar>();
    // The higher number comes first on purpose. If writing or reading sorted the accessories, the
    // order at the end would differ.
    for (int id : {2009, 2001}) look->AddAcc(id);
    std::string path = Files::DataFolder() + "/Coordination1.xml";
    XmlIO::WriteCoodiTable({look}, path);
    EXPECT_THAT(XmlIO::ReadCoodiTable(path).at(0)->GetAll_AccID(), testing::ElementsAre(2009, 2001));
}

// A song can be played in both styles, and every part of its chart exists.
TEST_F(XmlSample, SongsHaveTheirCharts) {
    // An empty or nearly empty table would pass the loop below without checking anything, so it
    // stops here.
    ASSERT_GT(Tables::dicMusicInfo_TableClassic.size(), 10u);
    for (const auto& [id, song] : Tables::dicMusicInfo_TableClassic) {
        // The entry 0 is left out and needs no chart.
        if (id == 0) continue;
        EXPECT_TRUE(Tables::dicMusicListTable_Base.contains(song->m_AssetName)) << id;
        EXPECT_TRUE(Tables::dicMusicInfo_TableBubble.contains(id)) << id;
        std::shared_ptr<Keynote_Classic> chart = Tables::GetKeynoteClassic(id);
        // The loop below runs up to Count, so a wrong count ends the test here instead of causing
        // failures that say less.
        ASSERT_EQ(chart->Count, song->MissionCount) << id;
        for (const auto* list : {&chart->Length, &chart->KeyPatternID, &chart->MissionID2})
            EXPECT_EQ(int(list->size()), chart->Count) << id;
        // For each part of the chart, the mission gives the number of keys on its beats, and the
        // pattern of that part must offer something for that many keys. A beat with 0 keys has
        // nothing to show and is skipped.
        for (int i = 0; i < chart->Count; ++i)
            for (int keys : Tables::dicMissionTable.at(chart->MissionID1[size_t(i)]))
                if (keys > 0) EXPECT_FALSE(Tables::GetKeyPattern(chart->KeyPatternID[size_t(i)]).at(keys).empty());
    }
}

// Nobody pays without having been told.
TEST_F(XmlSample, TheRulesNameTheStake) {
    using enum DiceGoodsType;
    using Game = eLoadingSceneType;
    // The amounts come from the tables the game charges by, so a changed stake fails here until
    // the text is changed with it. Dice and Yut can be played for two kinds of goods and appear
    // twice, so their tips must name both amounts.
    const std::pair<eLoadingSceneType, int> STAKES[] = {
        {Game::Quiz_Dice, TableManager::GetDiceMoneyData(2, Gold)->minimumMoney},
        {Game::Quiz_Dice, TableManager::GetDiceMoneyData(2, Beat)->minimumMoney},
        {Game::Quiz_Yut, TableManager::GetYutMoneyData(2, Gold)->minimumMoney},
        {Game::Quiz_Yut, TableManager::GetYutMoneyData(2, Beat)->minimumMoney},
        {Game::Quiz_Zoo, TableManager::GetZooMoneyData(2, Gold)->minimumMoney},
        {Game::Quiz_Suika, TableManager::GetQuizMoneyData(GAMEMODE::QUIZ_SUIKA_GOLD, Gold)->minimumMoney},
        {Game::LiarGame, TableManager::GetQuizMoneyData(GAMEMODE::QUIZ_LIAR_GOLD, Gold)->minimumMoney}};
    // Every tip for the game has to name the stake, since the player may see any one of them. The
    // spaces around the number keep a stake of 500 from being found inside 1500. A game without
    // tips would pass, but WhatTheProgramNamesIsThere rules that out.
    for (auto [game, stake] : STAKES)
        EXPECT_THAT(Tables::GetLoadingToolTip(int(game)),
                    testing::Each(testing::HasSubstr(" " + Culture::Grouped(stake) + " ")))
            << EnumName(game);
}

TEST(XmlTableSheets, ARowTakesWhatItLeavesOutFromTheLastDefaults) {
    // The first row comes before any defaults and has no B. The second takes both cells from the
    // defaults. The third has an empty A, which counts as given, so only B is filled in. The last
    // follows a new Default that replaces the old one as a whole, so A is absent again. The
    // ampersand has to stay escaped in the XML for the sheet to be readable afterwards.
    std::string xml = TableSheets::FillIn(
        "<Sheet1><r><A>1</A></r><Default><A>2</A><B>&amp;</B></Default><r/><r><A/></r><Default><B>3</B></Default>"
        "<r/></Sheet1>");
    std::string text;
    for (SheetRow row : Sheet(xml))
        for (const char* cell : {"A", "B"}) text += row.Has(cell) ? row.Text(cell) + ";" : "-;";
    EXPECT_EQ(text, "1;-;2;&;;&;-;3;");
}

// The sheets of one song, as somebody adds it.
class XmlSongSheets : public testing::Test {
protected:
    // Writes the sheets as they are now and runs SongSheets over the folder. Files of an earlier
    // call are overwritten, so a test can change a sheet and call this again.
    TableSheets::Texts Complete() {
        for (const auto& [name, text] : sheets) Files::Write(m_folder.File(name + ".xml"), text);
        return SongSheets(m_folder.Path());
    }

    // The smallest set that fits together. The base list knows the song as hum, and the other two
    // lists name it by that in AssetName or Filename. The classic song 4 has its chart under the
    // same ID, and the chart names mission 9. Cells that can be worked out are left out here.
    TableSheets::Texts sheets = {
        {"musiclisttable_base",
         "<Sheet1><Item><AssetName>hum</AssetName><Title>Hum</Title><Singer>Bee</Singer><Time>60</Time><BPM>120</BPM>"
         "</Item></Sheet1>"},
        {"musiclisttable_bubble",
         "<Sheet1><Song><ID>1</ID><AssetName>hum</AssetName><Difficulty>1</Difficulty><Mission_Count>2</Mission_Count>"
         "<DanceTime>6</DanceTime><iMaxScore>5</iMaxScore></Song></Sheet1>"},
        {"musiclisttable_classic",
         "<MusicTable><Song><ID>4</ID><Filename>hum</Filename><Difficulty>5</Difficulty></Song></MusicTable>"},
        {"keynotetable_classic",
         "<MusicTable><Song><ID>4</ID><MissionID1>9,9</MissionID1><MissionID2>0,9</MissionID2></Song></MusicTable>"},
        {"missiontable",
         "<MissionTable><Mission><ID>9</ID><Beat_1>1</Beat_1><Beat_2>1</Beat_2><Beat_3>1</Beat_3><Beat_4>0</Beat_4>"
         "</Mission></MissionTable>"}};

private:
    TempFolder m_folder;
};

TEST_F(XmlSongSheets, GetWhatFollowsFromTheChart) {
    TableSheets::Texts completed = Complete();
    // A score that is already given stays at 5. Only the missing BPM is taken over from the base
    // list.
    EXPECT_THAT(completed["musiclisttable_bubble"], testing::HasSubstr("<iMaxScore>5</iMaxScore><BPM>120</BPM>"));
    // Nine keys of 1000 and three spaces of 4000, and 2250 for the combo of twelve.
    EXPECT_THAT(completed["musiclisttable_classic"],
                testing::HasSubstr("<BPM>120</BPM><Mission_Count>2</Mission_Count><MaxScore>23250</MaxScore>"));
    // Title, singer, BPM and time come from the base list, but the difficulty is the 5 of the
    // classic row and not the 1 of the other style. Length and KeyPatternID get one entry for each
    // of the two parts. Mission 9 has three keys and is named three times, twice in MissionID1 and
    // once in MissionID2, where the 0 names none. That makes the nine keys and three spaces of the
    // score.
    EXPECT_THAT(completed["keynotetable_classic"],
                testing::HasSubstr("<Title>Hum</Title><Singer>Bee</Singer><Difficulty>5</Difficulty><BPM>120</BPM>"
                                   "<Second>60</Second><StartDelayTime>6.0000</StartDelayTime><Length>16,16</Length>"
                                   "<KeyPatternID>2,2</KeyPatternID>"));
}

TEST_F(XmlSongSheets, AFaultIsNamedWithItsSheet) {
    // One change to one sheet, and a piece of the message it must lead to.
    struct Case {
        const char *sheet, *from, *to, *fault;
    };
    // The faults in turn: a needed cell is gone, a song is named that the base list lacks, a
    // difficulty is out of range, a classic song has no chart, and a chart names a mission that
    // does not exist.
    for (Case one :
         {Case{"musiclisttable_base", "<BPM>120</BPM>", "", "musiclisttable_base.xml: the row hum has the BPM"},
          {"musiclisttable_bubble", ">hum<", ">him<", "musiclisttable_bubble.xml names the AssetName 'him'"},
          {"musiclisttable_bubble", "<Difficulty>1", "<Difficulty>4", "the row 1 has the Difficulty '4'"},
          {"musiclisttable_classic", "<ID>4", "<ID>5", "no row of keynotetable_classic.xml has"},
          {"keynotetable_classic", "9,9", "9,8", "keynotetable_classic.xml names the ID '8'"}}) {
        // The changed text is made first, then swapped in, and the good one is kept in whole. It
        // goes back at the end of the round, so the next case has only its own fault.
        std::string whole = std::exchange(sheets[one.sheet], Text::Replace(sheets[one.sheet], one.from, one.to));
        EXPECT_THAT([&] { Complete(); }, testing::ThrowsMessage<SheetError>(testing::HasSubstr(one.fault)))
            << one.fault;
        sheets[one.sheet] = whole;
    }
}
