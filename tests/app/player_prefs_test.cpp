/*
 * Checks what the stored preferences answer on a fresh device, after a restart and after a change
 * of account, how secrets are kept in the settings file, and how the game mode and the market
 * history are stored. Every test has a temporary folder and an engine that is cleared before and
 * after it. Restart plays the closing and reopening of the game, so values read after it come from
 * the file and not from memory.
 */
#include <gtest/gtest.h>

#include "app/player_prefs_manager.h"
#include "app/server.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_reader.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "shop/market/market_records.h"
#include "support/temp_folder.h"

class PlayerPrefs : public testing::Test {
protected:
    PlayerPrefs() { Engine::Clear(); }
    ~PlayerPrefs() override { Engine::Clear(); }

    // Saving has to come first: a reload without it would bring back the older file and lose what
    // the test has just set.
    static void Restart() {
        Settings::Save();
        Settings::Reload();
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so the
    // folder exists during both calls of Engine::Clear.
    TempFolder m_folder;
};

TEST_F(PlayerPrefs, AFreshDeviceAnswersWithDefaults) {
    EXPECT_EQ(PlayerPrefsManager::GetDanceSeed(), -1);
    EXPECT_EQ(PlayerPrefsManager::GetShufflePlayListFlag(), -1);
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::INDIVIDUAL_BUBBLE);
    EXPECT_FALSE(PlayerPrefsManager::HasKeySettingGameMode());
    EXPECT_EQ(PlayerPrefsManager::GetGreatExplorer(), 0);
    EXPECT_FALSE(PlayerPrefsManager::GetAllDownload());
    EXPECT_EQ(PlayerPrefsManager::PrevScene(""), -1);
    // Nothing stored gives an empty optional, which differs from a stored empty text:
    // ValuesSurviveARestart stores "" and gets "" back.
    EXPECT_FALSE(PlayerPrefsManager::GetPlayListData());
    EXPECT_FALSE(PlayerPrefsManager::MarketSearchHistory());
    EXPECT_FALSE(PlayerPrefsManager::AddMarketHistory());
}

TEST_F(PlayerPrefs, ValuesSurviveARestart) {
    PlayerPrefsManager::SetDanceSeed(77);
    PlayerPrefsManager::SetRoomName("춤추자");
    // Three states share one number: 0 for never set, 1 for true and 2 for false. A stored false
    // can thus be told from a fresh device.
    PlayerPrefsManager::SetGreatExplorer(false);
    // With a name PrevScene stores it, with an empty text it only reads. SHOP comes back as 5, and
    // as -1 if nothing was stored.
    PlayerPrefsManager::PrevScene("SHOP");
    PlayerPrefsManager::SetPlayListData("");
    PlayerPrefsManager::SetPlayerTransform(1, 2, 3, 4, 5, 6);
    Restart();
    EXPECT_EQ(PlayerPrefsManager::GetDanceSeed(), 77);
    EXPECT_EQ(PlayerPrefsManager::GetRoomName(), "춤추자");
    EXPECT_EQ(PlayerPrefsManager::GetGreatExplorer(), 2);
    EXPECT_EQ(PlayerPrefsManager::PrevScene(""), 5);
    EXPECT_EQ(PlayerPrefsManager::GetPlayListData(), "");
    // The starting values 9 and 8 show what the call leaves alone. Both y values stay as they
    // were, although 2 and 5 were handed in for them.
    glm::vec3 pos(9), rot(8);
    PlayerPrefsManager::GetPlayerTransform(pos, rot);
    EXPECT_EQ(pos, glm::vec3(1, 9, 3));
    EXPECT_EQ(rot, glm::vec3(4, 8, 6));

    // Not every number other than zero counts as true: a stored 2 reads as false.
    Settings::SetInt("IsDealer", 2);
    EXPECT_FALSE(PlayerPrefsManager::GetBoolean("IsDealer"));
}

TEST_F(PlayerPrefs, AnotherAccountFindsTheDevicesSettingsButNotTheLastOnesPeopleAndRanks) {
    PlayerPrefsManager::BelongTo(7);
    PlayerPrefsManager::SetGreatExplorer(true);
    PlayerPrefsManager::SetConnectionUserNameList({"Mina"});
    Settings::SetString("Addressee", "TWluYQ==");
    // Both texts are the same and go straight into Settings, so the key alone decides: Addressee
    // leaves with the account, Macro7 stays on the device.
    Settings::SetString("Macro7", "TWluYQ==");
    PlayerPrefsManager::SetSettingStage(3);
    PlayerPrefsManager::BookMarkEmotionList(std::vector{3});
    Spectrum_Playerprefs::AddCat(2, "Momo");
    // Naming the same account again must not wipe anything; only the change to 8 below does.
    PlayerPrefsManager::BelongTo(7);
    EXPECT_EQ(PlayerPrefsManager::GetGreatExplorer(), 1);
    PlayerPrefsManager::BelongTo(8);
    EXPECT_EQ(PlayerPrefsManager::GetGreatExplorer(), 0);
    EXPECT_EQ(PlayerPrefsManager::GetConnectionUserNameList(), std::vector<std::string>());
    EXPECT_FALSE(Settings::Has("Addressee"));
    EXPECT_TRUE(Settings::Has("Macro7"));
    EXPECT_EQ(PlayerPrefsManager::GetSettingStage(), 3);
    EXPECT_EQ(PlayerPrefsManager::BookMarkEmotionList({}), std::vector{3});
    EXPECT_EQ(Spectrum_Playerprefs::GetCatName(1), "Momo");
}

TEST_F(PlayerPrefs, SecretsOfAnOlderVersionAreTakenOverAndEnciphered) {
    Settings::SetString("Network_Key", "1234567890123");
    Settings::SetString("UniqueIdentifier", "guest-42");
    PlayerPrefsManager::SetRoomPassword("sesame");
    Restart();
    std::string file = Files::DataFolder() + "/settings.txt";
    // The password has to be readable in the file at this point, or its absence after
    // ProtectSecrets would prove nothing.
    ASSERT_NE(Files::Read(file)->find("sesame"), std::string::npos);

    PlayerPrefsManager::ProtectSecrets();
    Restart();
    for (const char* secret : {"1234567890123", "guest-42", "sesame"})
        EXPECT_EQ(Files::Read(file)->find(secret), std::string::npos) << secret;
    // Callers notice no change: the same getters give the plain values, though the file no longer
    // contains them.
    EXPECT_EQ(Settings::GetString("Network_Key"), "1234567890123");
    EXPECT_EQ(Settings::GetString("UniqueIdentifier"), "guest-42");
    EXPECT_EQ(PlayerPrefsManager::GetRoomPassword(), "sesame");
}

TEST_F(PlayerPrefs, QuizServersKeepAGameModeOfTheirOwn) {
    for (GAMEMODE mode : {GAMEMODE::TEAM_CLASSIC, GAMEMODE::QUIZ_TEAM}) {
        auto row = BinaryDataReader::dicModeTable[mode] = std::make_shared<MODEINFO>();
        if (mode == GAMEMODE::QUIZ_TEAM) row->ChannelType = ChannelType::Orivel;
    }
    // No server exists yet, so this goes to the ordinary game mode. It must come back untouched
    // once the server is no longer a quiz server.
    PlayerPrefsManager::SetSettingGameMode(GAMEMODE::TEAM_CLASSIC);
    Server& server = Scene::Create("Server").Add<Server>();
    server.m_NowServer = std::make_shared<ServerInfo>();
    server.m_NowServer->Type = ServerType::Quiz;
    // The type of the current server picks which stored mode is meant. The quiz mode has not been
    // set yet, so the key is missing and QUIZ_KING is the default.
    EXPECT_FALSE(PlayerPrefsManager::HasKeySettingGameMode());
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::QUIZ_KING);
    PlayerPrefsManager::SetSettingGameMode(GAMEMODE::QUIZ_TEAM);
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::QUIZ_TEAM);
    server.m_NowServer->Type = ServerType::Novice;
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::TEAM_CLASSIC);
    // The table is static and would carry its two rows into later tests.
    BinaryDataReader::dicModeTable.clear();
}

TEST_F(PlayerPrefs, TheMarketRemembersSearchesAndItems) {
    MarketReqSearch search;
    search.tableType = TABLE_TYPE::PARTS;
    search.itemID = 205;
    search.pricetype = PRICE_TYPE::CASH;
    PlayerPrefsManager::MarketSearchHistory(search);
    // The first three fields are the table type, the item and the price type, here 1 for PARTS and
    // 3 for CASH.
    EXPECT_EQ(Settings::GetString("MarketSearch"), "1|205|3|0");
    EXPECT_EQ(PlayerPrefsManager::MarketSearchHistory()->itemID, 205);
    // A text that breaks off after the second field gives no search at all instead of a
    // half-filled one.
    Settings::SetString("MarketSearch", "1|205|");
    EXPECT_FALSE(PlayerPrefsManager::MarketSearchHistory());

    PlayerPrefsManager::AddMarketHistory({TABLE_TYPE::PARTS, 205});
    PlayerPrefsManager::AddMarketHistory({TABLE_TYPE::ACCESSORY, 130});
    EXPECT_EQ(Settings::GetString("AddMarketKey"), "7_130|1_205|");
    // The newest item stands first. Adding one that is already listed moves it to the front and
    // doesn't list it twice.
    PlayerPrefsManager::AddMarketHistory({TABLE_TYPE::PARTS, 205});
    EXPECT_EQ(Settings::GetString("AddMarketKey"), "1_205|7_130|");
    // With the two items from above this would make 102 entries. The list holds 100, so the two
    // oldest drop out and item 1 becomes the last.
    for (int id = 1; id <= 100; ++id) PlayerPrefsManager::AddMarketHistory({TABLE_TYPE::SET, id});
    auto items = *PlayerPrefsManager::AddMarketHistory();
    ASSERT_EQ(items.size(), 100u);
    EXPECT_EQ(items.front().ID, 100);
    EXPECT_EQ(items.back().ID, 1);
}
