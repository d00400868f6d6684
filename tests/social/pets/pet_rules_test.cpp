/*
 * Checks the reckoning about pets that needs no server: what a pet wants, how full its gauge is,
 * which boosts it may get and which names and lines are allowed. The cases fill a PetData by hand
 * and leave the other fields at their defaults; growths and boosts already made are bits of
 * PrograssStemp. Levels and items come from tables that the fixture loads and clears again around
 * each test.
 */
#include "social/pets/pet_rules.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "social/pets/pet_data.h"
#include "support/every_table.h"
#include "support/game_bench.h"
#include "support/sample_world.h"

using enum ePET_ALRAM_STATE;

// With the sample world's thirty levels, the last of which begins at a love of 43500.
class PetRulesTest : public testing::Test {
protected:
    PetRulesTest() {
        SampleWorld::LoadTables();
        Scene::Create("ItemManager").Add<ItemManager>().Init();
    }
    ~PetRulesTest() override {
        ItemTable::UnloadItemDataBase();
        ClearTables();
    }
    // Built before the constructor's body and destroyed after the destructor's, so both have a
    // living bench to work with.
    GameBench bench;
};

TEST_F(PetRulesTest, WhatAPetNeeds) {
    // One bit for each growth, due at levels 10, 20 and 30.
    constexpr uint32_t FIRST = 1 << 2, SECOND = 1 << 3, THIRD = 1 << 4, ALL = FIRST | SECOND | THIRD;
    struct Case {
        int level, hunger, clean, love;
        uint32_t progress;
        // What UpdateState answers with one argument, with false and with true.
        ePET_ALRAM_STATE card, owner, others;
    };
    // An owner is told of growth first, then hunger, bath and reward; others hear only of hunger
    // and bath, and the card only of growth and reward. Hunger counts from 30 down, baths from 50
    // and again from 30, so 31 and 51 ask for nothing. Growths are looked up bit by bit: at level
    // 30 the first and third without the second still ask for one. The reward comes 18000 past the
    // love that begins the last level.
    for (const Case& c : {
             Case{9, 100, 100, 0, 0, NONE, NONE, NONE},
             Case{10, 100, 100, 0, 0, EVOLUTON, EVOLUTON, NONE},
             Case{19, 31, 51, 0, FIRST, NONE, NONE, NONE},
             Case{20, 100, 100, 0, FIRST, EVOLUTON, EVOLUTON, NONE},
             Case{30, 100, 100, 0, FIRST | THIRD, EVOLUTON, EVOLUTON, NONE},
             Case{30, 100, 100, 0, FIRST | SECOND, EVOLUTON, EVOLUTON, NONE},
             Case{10, 30, 20, 0, 0, EVOLUTON, EVOLUTON, FEED},
             Case{5, 30, 20, 0, 0, NONE, FEED, FEED},
             Case{5, 31, 30, 0, 0, NONE, BATHE_30, BATHE_30},
             Case{5, 31, 50, 0, 0, NONE, BATHE_50, BATHE_50},
             Case{30, 80, 80, 43500 + 17999, ALL, NONE, NONE, NONE},
             Case{30, 80, 80, 43500 + 18000, ALL, REWARD, REWARD, NONE},
             Case{30, 80, 50, 43500 + 18000, ALL, REWARD, BATHE_50, BATHE_50},
         }) {
        PetData pet{
            .Level = c.level, .Love = c.love, .Hunger = c.hunger, .Clean = c.clean, .PrograssStemp = c.progress};
        SCOPED_TRACE(fmt::format("level {}, hunger {}, clean {}, {:b}", c.level, c.hunger, c.clean, c.progress));
        EXPECT_EQ(PetRules::UpdateState(&pet), c.card);
        EXPECT_EQ(PetRules::UpdateState(&pet, false), c.owner);
        EXPECT_EQ(PetRules::UpdateState(&pet, true), c.others);
    }
    EXPECT_EQ(PetRules::UpdateState(nullptr, true), NONE);
}

TEST_F(PetRulesTest, TheGaugeLeadsToTheNextLevelAndThenToTheReward) {
    // Love is a running total, so what the level began with is taken off first: 4750 at level 10
    // is 250 past 4500, a quarter of 1000. The last level has no next one and measures the 18000
    // of a reward instead. Halves and quarters are exact in a float, so they can be compared for
    // equality.
    auto filled = [](int level, int love) { return PetRules::NextLevelPrograss({.Level = level, .Love = love}); };
    EXPECT_EQ(filled(1, 0), 0);
    EXPECT_EQ(filled(1, 50), 0.5f) << "of 100";
    EXPECT_EQ(filled(2, 100), 0);
    EXPECT_EQ(filled(10, 4500 + 250), 0.25f) << "of 1000";
    EXPECT_EQ(filled(30, 43500 + 9000), 0.5f) << "of 18000";
    std::vector<int> chances;
    // The values stand on both sides of the limits: 0 gives nothing, 1 to 50 a quarter, 51 to 99
    // half, and just 100 is certain.
    for (int clean : {0, 1, 50, 51, 99, 100}) chances.push_back(PetRules::GetRewardPer({.Clean = clean}));
    EXPECT_EQ(chances, (std::vector{0, 25, 25, 50, 50, 100}));
}

TEST_F(PetRulesTest, BoostsGoByGradesThatLevelsAllow) {
    using enum PetPacketType;
    struct Case {
        PetPacketType kind;
        int level;
        uint32_t progress;
        int grade;
        bool mayGrow;
        int chance;
    };
    // The highest bit set in a boost's own range gives its grade, whatever is below it: experience
    // counts from bit 5, so 3 << 5 is grade 2 and 1 << 7 alone is grade 3. Bits of another boost
    // don't count, as the beat case shows. The chance follows the grade alone and is given even
    // where the level forbids the boost; at the last grade it is 0.
    for (const Case& c : {
             Case{BONUS_EXP_BOOST, 4, 0, 0, false, 50},
             Case{BONUS_EXP_BOOST, 12, 0, 0, true, 50},
             Case{BONUS_EXP_BOOST, 12, 3 << 5, 2, false, 30},
             Case{BONUS_EXP_BOOST, 30, 1 << 7, 3, true, 20},
             Case{BONUS_EXP_BOOST, 30, 1 << 10, 6, false, 0},
             Case{BONUS_BEAT_BOOST, 30, 1 << 10, 0, true, 50},
             Case{BONUS_LOVE_BOOST, 9, 1 << 17, 0, false, 30},
             Case{BONUS_LOVE_BOOST, 10, 1 << 17, 1, false, 20},
             Case{BONUS_FANPOINT_BOOST, 14, 0, 0, false, 10},
             Case{BONUS_FANPOINT_BOOST, 15, 0, 0, true, 10},
             Case{BONUS_FANPOINT_BOOST, 30, 1 << 20, 1, true, 5},
             Case{BONUS_FANPOINT_BOOST, 30, 3 << 20, 2, false, 0},
         }) {
        PetData pet{.Level = c.level, .PrograssStemp = c.progress};
        const PetBoost& boost = *PetBoost::Of(c.kind);
        SCOPED_TRACE(fmt::format("{} at level {}, {:b}", EnumName(c.kind), c.level, c.progress));
        EXPECT_EQ(boost.NowGrade(pet), c.grade);
        EXPECT_EQ(boost.IsGrade(pet), c.mayGrow);
        EXPECT_EQ(boost.GradePer(pet), c.chance);
    }
    EXPECT_EQ(PetBoost::Of(PLAY), nullptr);
}

TEST_F(PetRulesTest, NamesAndLinesAreCounted) {
    // A tab and the wide blank U+3000 go as well as plain spaces.
    EXPECT_EQ(PetRules::WithoutBlanks(" 나\t 비\u3000!"), "나비!");
    EXPECT_TRUE(PetRules::CheckMent("a b", 1, 2));
    // Blanks aren't counted, so 40 letters with 30 spaces fit into 40. A text of nothing but
    // blanks is refused all the same, even where the least length is 0.
    EXPECT_TRUE(PetRules::CheckMent(std::string(40, 'a') + std::string(30, ' '), 0, 40));
    EXPECT_FALSE(PetRules::CheckMent(std::string(41, 'a'), 0, 40));
    EXPECT_FALSE(PetRules::CheckMent("   ", 0, 40));
}
