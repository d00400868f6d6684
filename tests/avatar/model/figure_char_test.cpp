/*
 * Checks how a look keeps its accessories apart: one to a slot, one ride and one premium accessory
 * at a time. AddAcc enforces this by taking off what the newcomer excludes, and the order of
 * m_AccList shows what went and what was added last. The look points to the records it is given,
 * so the tests declare them before the look and they outlive it.
 */
#include "avatar/model/figure_char.h"

#include <gtest/gtest.h>

#include "data/catalogue/item_records.h"

static AccessoryInfo MakeAccessory(int id, ACCESSORY_TYPE type, int premium = 0) {
    AccessoryInfo info;
    info.ID = id;
    info.Type = type;
    info.Premium = premium;
    // The name follows from the id, so id 6 gives "ani6", which the tests read back as the name of
    // a ride or a rare accessory.
    info.AniFilename = "ani" + std::to_string(id);
    return info;
}

TEST(FigureChar, ASlotHoldsOneAccessory) {
    AccessoryInfo hat = MakeAccessory(5, ACCESSORY_TYPE::HEAD_TOP), ears = MakeAccessory(6, ACCESSORY_TYPE::HEAD_TOP);
    AccessoryInfo wings = MakeAccessory(7, ACCESSORY_TYPE::BACK_WING);
    FigureChar look;
    look.AddAcc(hat);
    look.AddAcc(wings);
    // The hat goes and the ears join at the end, so 5, 7 becomes 7, 6. Adding the ears again
    // changes nothing.
    look.AddAcc(ears);
    look.AddAcc(ears);
    EXPECT_EQ(look.m_AccList, (std::vector{7, 6}));
    EXPECT_EQ(look.m_Acc.get(ACCESSORY_TYPE::HEAD_TOP), &ears);
    EXPECT_EQ(look.GetAcc().size(), 2u);

    // Neither 0 nor an id that is not in the catalogue adds anything.
    look.AddAcc(0);
    look.AddAcc(987654);
    EXPECT_EQ(look.AccCount(), 2);
}

TEST(FigureChar, RidesExcludeEachOther) {
    AccessoryInfo board = MakeAccessory(5, ACCESSORY_TYPE::RIDING), car = MakeAccessory(6, ACCESSORY_TYPE::DUALRIDING);
    FigureChar look;
    EXPECT_EQ(look.GetRideID(), -1);
    look.AddAcc(board);
    // The two rides have different slots, so the rule of one to a slot would keep both; they are
    // excluded as rides.
    look.AddAcc(car);
    EXPECT_EQ(look.m_AccList, std::vector{6});
    EXPECT_EQ(look.GetDualRideName(), "ani6");
    look.AddAcc(board);
    EXPECT_EQ(look.m_AccList, std::vector{5});
    EXPECT_EQ(look.GetRideID(), 5);
    EXPECT_EQ(look.GetDualRideName(), "");
}

TEST(FigureChar, OnePremiumAccessoryIsWorn) {
    AccessoryInfo crown = MakeAccessory(5, ACCESSORY_TYPE::HEAD_TOP, 1);
    AccessoryInfo aura = MakeAccessory(6, ACCESSORY_TYPE::EFFECT, 2);
    FigureChar look;
    look.AddAcc(crown);
    // The aura takes another slot than the crown and still replaces it, because both are premium.
    look.AddAcc(aura);
    EXPECT_EQ(look.m_AccList, std::vector{6});
    EXPECT_EQ(look.m_PremiumAccID, 6);
    EXPECT_EQ(look.PremiumAccType(), ACCESSORY_TYPE::EFFECT);

    // The record outlives the accessories, and the next premium accessory copes with that.
    look.ResetAcc();
    EXPECT_EQ(look.PremiumAccType(), ACCESSORY_TYPE::EFFECT);
    look.AddAcc(crown);
    EXPECT_EQ(look.m_PremiumAccID, 5);

    // Null clears the record but leaves the crown on, and the call without an argument finds it
    // again among the worn accessories.
    look.SetPremiumAccType(nullptr);
    EXPECT_EQ(look.m_PremiumAccID, 0);
    look.SetPremiumAccType();
    EXPECT_EQ(look.m_PremiumAccID, 5);
}

TEST(FigureChar, ThePremiumRecordGoesWithItsSlot) {
    AccessoryInfo premiumWings = MakeAccessory(5, ACCESSORY_TYPE::BACK_WING, 1);
    AccessoryInfo wings = MakeAccessory(6, ACCESSORY_TYPE::BACK_WING);
    AccessoryInfo crown = MakeAccessory(7, ACCESSORY_TYPE::HEAD_TOP, 1);
    FigureChar look;
    look.AddAcc(premiumWings);
    // The plain wings take the slot of the premium pair, so the record must go too. Otherwise the
    // crown would take off the plain wings as the old premium accessory.
    look.AddAcc(wings);
    EXPECT_EQ(look.m_PremiumAccID, 0);
    look.AddAcc(crown);
    EXPECT_EQ(look.m_AccList, (std::vector{6, 7}));
}

TEST(FigureChar, RareAccessoriesAndTheBroochAreNoted) {
    AccessoryInfo rare1 = MakeAccessory(5, ACCESSORY_TYPE::RARE_1), rare2 = MakeAccessory(6, ACCESSORY_TYPE::RARE_2);
    AccessoryInfo brooch = MakeAccessory(7, ACCESSORY_TYPE::BROOCH);
    FigureChar look;
    look.AddAcc(rare1);
    look.AddAcc(rare2);
    look.AddAcc(brooch);
    EXPECT_EQ(look.m_Rare1 + look.m_Rare2, "ani5ani6");
    EXPECT_EQ(look.m_BroochID, 7);
    // The names of the rare accessories go with the accessories, but the brooch id stays.
    look.ResetAcc();
    EXPECT_EQ(look.m_Rare1 + look.m_Rare2, "");
    EXPECT_EQ(look.m_BroochID, 7);
}

TEST(FigureChar, GenderFollowsTheBodyType) {
    EXPECT_EQ(FigureChar::GenderOf(FIGURE::M3), GENDER::MALE);
    EXPECT_EQ(FigureChar::GenderOf(FIGURE::F4), GENDER::FEMALE);
    EXPECT_EQ(FigureChar::GenderOf(FIGURE::M4T), GENDER::NONE);
    EXPECT_EQ(FigureChar::GenderOf(FIGURE::NONE), GENDER::NONE);
}
