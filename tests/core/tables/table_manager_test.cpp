/*
 * Checks the lookups that TableManager and CustomFunction make in the static tables, and what they
 * give when a row is missing. Each test fills just the tables it needs, and the fixture empties
 * them afterwards. Only the mode order needs a TableManager in the scene, whose
 * SetTableManagerData builds m_ModeTable from the rows; the other lookups are called without one.
 */
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/rules/mode_records.h"
#include "core/tables/table_manager.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "room/custom_function_rooms.h"
#include "shop/shop_records.h"

using Reader = BinaryDataReader;

class TableManagerTest : public testing::Test {
protected:
    TableManagerTest() { Engine::Clear(); }
    ~TableManagerTest() override {
        // The scene holds the player or manager a test made, and the tables outlive both, so each
        // has to be emptied.
        Engine::Clear();
        Reader::dicModeTable.clear();
        Reader::dicBroochTable.clear();
        Reader::dicBalloonAniTable.clear();
        Reader::listMonthlyShopData.clear();
    }
    static void AddMode(GAMEMODE mode, int sorting, ChannelType channel = ChannelType::Common, bool isTest = false) {
        auto info = std::make_shared<MODEINFO>();
        info->MODE = mode;
        info->Sorting = sorting;
        info->ChannelType = channel;
        info->isTest = isTest;
        Reader::dicModeTable[mode] = info;
    }
};

TEST_F(TableManagerTest, ModesStandInTheOrderOfTheirLists) {
    AddMode(GAMEMODE::QUIZ_KING, 3, ChannelType::Orivel);
    AddMode(GAMEMODE::TEAM_BUBBLE, 2);
    AddMode(GAMEMODE::INDIVIDUAL_BUBBLE, 1);
    AddMode(GAMEMODE::TEAM_CLASSIC, 2);
    Scene::Create("TableManager").Add<TableManager>().SetTableManagerData();
    std::vector<GAMEMODE> order;
    for (const auto& [mode, info] : TableManager::m_ModeTable) order.push_back(mode);
    // Sorting decides, not the order of adding. Two modes share the number 2 and both must be
    // kept.
    EXPECT_EQ(order, (std::vector{GAMEMODE::INDIVIDUAL_BUBBLE, GAMEMODE::TEAM_BUBBLE, GAMEMODE::TEAM_CLASSIC,
                                  GAMEMODE::QUIZ_KING}));

    // NONE stands for the first mode in that order, while a real mode without a row gives null.
    EXPECT_EQ(TableManager::GetModeInfo(GAMEMODE::NONE)->MODE, GAMEMODE::INDIVIDUAL_BUBBLE);
    EXPECT_FALSE(TableManager::GetModeInfo(GAMEMODE::ZOMBIE_BUBBLE));
    EXPECT_TRUE(TableManager::IsQuizMode(GAMEMODE::QUIZ_KING));
    EXPECT_FALSE(TableManager::IsQuizMode(GAMEMODE::TEAM_BUBBLE));
    // The name alone doesn't make a quiz mode: QUIZ_TEAM has no row here.
    EXPECT_FALSE(TableManager::IsQuizMode(GAMEMODE::QUIZ_TEAM));
}

TEST_F(TableManagerTest, SomeModesAreForOwnersOfTheirTicket) {
    AddMode(GAMEMODE::EXPLORER_CLASSIC, 1);
    AddMode(GAMEMODE::TEAM_BUBBLE, 1);
    AddMode(GAMEMODE::EXPLORER_BUBBLE, 1, ChannelType::Common, true);
    AddMode(GAMEMODE::DANCE_FIGHTER_BUBBLE, 1, ChannelType::Common, true);
    // No player exists, so nobody owns a ticket. Of the two rows marked as tests only
    // EXPLORER_BUBBLE may be played, and a mode without a row, such as TEAM_CLASSIC, may not.
    EXPECT_FALSE(CustomFunction::PlayableThisMode(GAMEMODE::EXPLORER_CLASSIC));
    EXPECT_TRUE(CustomFunction::PlayableThisMode(GAMEMODE::TEAM_BUBBLE));
    EXPECT_TRUE(CustomFunction::PlayableThisMode(GAMEMODE::EXPLORER_BUBBLE));
    EXPECT_FALSE(CustomFunction::PlayableThisMode(GAMEMODE::DANCE_FIGHTER_BUBBLE));
    EXPECT_FALSE(CustomFunction::PlayableThisMode(GAMEMODE::TEAM_CLASSIC));
}

TEST_F(TableManagerTest, MissesFallBackOrGiveNone) {
    auto plain = std::make_shared<ABInfo>("plain", 1, "");
    EXPECT_FALSE(TableManager::GetBroochABInfo(7));
    Reader::dicBroochTable = {{9000001, plain}, {9000002, std::make_shared<ABInfo>()}};
    // 7 has no row and gets that of 9000001. While the table was empty there was nothing to fall
    // back on.
    EXPECT_EQ(TableManager::GetBroochABInfo(7), plain);
    // A row that exists is not replaced by the fallback, even if its info is blank.
    EXPECT_NE(TableManager::GetBroochABInfo(9000002), plain);

    // The key exists but holds nothing, which has to count as a miss just like the absent key 2.
    Reader::dicBalloonAniTable[5][1] = {};
    EXPECT_FALSE(TableManager::GetBalloonAniInfo(5, 1));
    EXPECT_FALSE(TableManager::GetBalloonAniInfo(5, 2));
    EXPECT_FALSE(TableManager::GetRareAni("wings", FIGURE::M1));
}

TEST_F(TableManagerTest, TheMonthlyShopSuitsThePlayer) {
    // The shop list is chosen by this player's gender, so the player must exist before it is asked
    // for.
    Scene::Create("PlayerInfo").Add<PlayerInfo>().m_Gender = GENDER::MALE;
    auto add = [](int id, GENDER gender, const char* category) {
        Reader::listMonthlyShopData.push_back(
            std::make_shared<MonthlyShopData>(MonthlyShopData{.ItemNo = id, .Gender = gender, .Category = category}));
    };
    add(1, GENDER::NONE, "May");
    add(2, GENDER::MALE, "May");
    add(3, GENDER::FEMALE, "May");
    add(4, GENDER::MALE, "June");
    std::vector<int> ids;
    for (const auto& row : TableManager::GetNPCMonthlyShopTable("May")) ids.push_back(row->ItemNo);
    // Rows for the player's own gender come before those for everyone, so 2 precedes 1 though it
    // was added later. 3 is for the other gender and 4 belongs to June.
    EXPECT_EQ(ids, (std::vector{2, 1}));
    // Each category is listed once, in the order of its first row, whatever the gender.
    EXPECT_EQ(TableManager::GetNPCMOnthlyShopIndex(), (std::vector<std::string>{"May", "June"}));
}
