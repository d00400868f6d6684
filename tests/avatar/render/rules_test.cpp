/*
 * Checks the small rules behind the avatar renderer without putting an avatar together: numbers
 * and dyes read from material names, the height of worn items, the order of the player layers, and
 * whose motions win. The motion tests share a fixture that files made-up items in a MotionLists
 * and then asks it for the winning list.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "avatar/render/body/height_list.h"
#include "avatar/render/controllers/motion_lists.h"
#include "avatar/render/layers.h"
#include "avatar/render/materials/material_name.h"
#include "data/catalogue/item_records.h"
#include "platform/scene/scene.h"

// A number counts even before an ending such as _W or _aa. Where none is accepted the answer is 1,
// as for sht_coat_0, sht_coat_5_m and the empty name.
TEST(MaterialNames, TellTheirNumber) {
    for (auto [name, number] : {std::pair("sht_coat_2", 2),
                                {"sht_coat_3_W (Instance)", 3},
                                {"sht_coat_4_aa", 4},
                                {"sht_coat_5_m", 1},
                                {"sht_coat_0", 1},
                                {"sht_coat_w", 1},
                                {"w", 1},
                                {"", 1}})
        EXPECT_EQ(MaterialName(name).Number(), number) << name;
}

// A dye is named like its material with a colour added, and neither case nor the (Instance) ending
// matters. sht_coat_red_2 fits sht_coat_2_a, as both are coats with number 2, but not sht_coat_1
// or sht_cape_2. The shm names go by their last word instead, so the red sleeve leaves the collar
// alone. Without a colour, as in sht_coat_2, a dye doesn't even fit its namesake.
TEST(MaterialNames, ADyeFindsItsMaterials) {
    struct Case {
        const char *dye, *material;
        bool fits;
    };
    for (Case one :
         std::initializer_list<Case>{{"shm_coat_red_sleeve", "SHM_Coat_Sleeve_w (Instance)", true},
                                     {"shm_coat_red_sleeve", "shm_coat_collar", false},
                                     {"shm_coat_red", "shm_coat_", false},
                                     {"sht_coat_red_2", "sht_coat_2_a", true},
                                     {"sht_coat_red_2", "sht_coat_1", false},
                                     {"sht_coat_red_2", "sht_cape_2", false},
                                     {"sht_coat_2_00", "sht_coat_2", true},
                                     {"sht_coat_1_red", "sht_coat_lining", true},  // without a number it is the first
                                     {"sht_coat_2_red", "sht_coat_lining", false},
                                     {"sht_coat_2", "sht_coat_2", false},
                                     {"coat_red_2", "coat_2", true},
                                     {"coat_red_2", "coat_1", false},
                                     {"coat_1_red", "coat_a", true},
                                     {"coat_2_red", "coat_2", true},
                                     {"coat_2_red", "coat_2_n", true},
                                     {"coat_2_red", "coat_2_x_n", false},
                                     {"coat", "coat", false}})
        EXPECT_EQ(MaterialName(one.dye).Dyes(MaterialName(one.material)), one.fits) << one.dye << " " << one.material;
}

// The largest height counts, not the sum, and it starts from 0. The ride competes with the items:
// the hat's 0.7 beats its 0.6, which in turn beats the hair's 0.5 once the hat is gone.
TEST(Heights, TheHighestCountsButNoBucketAndNothingBelowZero) {
    HeightList heights;
    heights.Add("low", -1);
    heights.Add("Bucket", 3);
    EXPECT_EQ(heights.OfItems(), 0);
    heights.Add("hair", 0.5f);
    heights.Add("hat", 0.7f);
    heights.ofRide = 0.6f;
    EXPECT_EQ(heights.WithRide(), 0.7f);
    heights.Remove("hat");
    EXPECT_EQ(heights.OfItems(), 0.5f);
    EXPECT_EQ(heights.WithRide(), 0.6f);
}

// The RndTarget layers must keep the order of the players' own layers, because the second is found
// by adding 6 to the first.
TEST(GameLayers, APlayersSecondLayerIsSixFurtherOn) {
    for (int player = 1; player <= 6; ++player) {
        EXPECT_EQ(GameLayers::Player(player), Layers::Index(fmt::format("Player{}", player)));
        EXPECT_EQ(Layers::Name(GameLayers::Player(player) + 6), fmt::format("Player{}_RndTarget", player));
    }
}

class ItemMotions : public testing::Test {
protected:
    AccessoryInfo& File(ACCESSORY_TYPE type, const char* idle, const char* special = "", int premium = 0) {
        AccessoryInfo& item = items.emplace_back();
        item.Type = type, item.AniFileNameIdle = idle, item.AniFileNameSpecial = special, item.Premium = premium;
        lists.FileAccessory(item);
        return item;
    }

    // A deque, because Remove knows items by their address and File hands out references, which
    // must hold while more items are added.
    std::deque<AccessoryInfo> items;
    MotionLists lists;
    // Winning writes the winner's order here.
    AnimationOrder order{};
};

// The spell beats the hat but has no idle, so it borrows hat_idle and leaves hat_special behind.
// Crafted gives the spell's list without the loan. The premium knee item then beats both and takes
// nothing from them.
TEST_F(ItemMotions, TheHighestWinsAndAnEarlierOneLendsItsIdles) {
    EXPECT_TRUE(lists.Winning(order).empty());
    File(ACCESSORY_TYPE::HEAD_HEAD, "hat_idle", "hat_special");
    File(ACCESSORY_TYPE::SPECIAL, "", "spell");
    EXPECT_EQ(lists.Winning(order), (AnimationList{{"SpecialEmotion", "spell"}, {"Stand1", "hat_idle"}}));
    EXPECT_EQ(order, AnimationOrder::Special);
    EXPECT_EQ(lists.Crafted(), (AnimationList{{"SpecialEmotion", "spell"}}));

    File(ACCESSORY_TYPE::LEG_KNEE, "knee_idle", "", 2);
    EXPECT_EQ(lists.Winning(order), (AnimationList{{"Stand1", "knee_idle"}}));
    EXPECT_EQ(order, AnimationOrder::Acc_PremiumPlay);
}

// Removing the pet frees a place ahead of the spell. The hat gets it and so lends its idle
// although it was filed later, while the wing, behind the spell, lends nothing even when the hat
// is gone.
TEST_F(ItemMotions, ALaterOneLendsNothingUnlessItTakesAnEarlierPlace) {
    AccessoryInfo& first = File(ACCESSORY_TYPE::PET, "pet_idle");
    File(ACCESSORY_TYPE::SPECIAL, "", "spell");
    lists.Remove(&first);
    AccessoryInfo& inItsPlace = File(ACCESSORY_TYPE::HEAD_HEAD, "hat_idle");
    File(ACCESSORY_TYPE::BACK_WING, "wing_idle");
    EXPECT_EQ(lists.Winning(order).get("Stand1"), "hat_idle");
    lists.Remove(&inItsPlace);
    EXPECT_FALSE(lists.Winning(order).contains("Stand1"));
}

// The tunic names only an idle, yet a Walk entry has to appear beside it.
TEST_F(ItemMotions, ClothesWithAnIdleBringTheirFamilysWalkToo) {
    PartsInfo tunic;
    tunic.Type = PARTS_TYPE::PART_TUNIC, tunic.AniFileNameIdle = "cape_idle";
    lists.FilePart(tunic);
    EXPECT_EQ(lists.Winning(order), (AnimationList{{"Stand1", "cape_idle"}, {"Walk", ""}}));
}

// Both items have the same type and clip, so only the address tells them apart, and the newer
// one's list must outlive the removal of the older.
TEST_F(ItemMotions, AListGoesOnlyWithItsOwnItem) {
    AccessoryInfo& old = File(ACCESSORY_TYPE::BACK_WING, "flutter");
    File(ACCESSORY_TYPE::BACK_WING, "flutter");
    lists.Remove(&old);
    EXPECT_TRUE(lists.Has(AnimationOrder::Acc_Wing));
}
