/*
 * Checks the rules for items: how a look is written as text and compared, what can be bought and
 * paid for, where coupons apply and which pictures a slot shows. The fixture puts figures, parts
 * and accessories into the static tables and creates the player. Tests that need the catalogue add
 * their own rows first, then call Start(), and only then ask or change what the player owns. The
 * others build single item records and pass them in directly.
 */
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_looks.h"
#include "core/texts/text_enum.h"
#include "data/item_fixture.h"
#include "platform/scene/scene.h"

using namespace CustomFunction;

// Holds just enough rows for one complete male look, with ids 10 to 14 as its parts, and a few
// items that differ from it.
class ItemRulesTest : public ItemTest {
protected:
    ItemRulesTest() {
        // These ids are the first number in the text of a look: 1 leads to FIGURE::M1.
        for (auto [id, name, figure] : {std::tuple(1, "Bone_male", FIGURE::M1), {2, "Bone_female2", FIGURE::F2}})
            Add<GeneralInfo>(Reader::dicGeneralInfos, id, [&](GeneralInfo& info) {
                info.FileName = name;
                info.Type = GENERAL_TYPE::BONE;
                info.Figure = figure;
            });
        for (auto [id, type] : {std::pair(10, PARTS_TYPE::PART_HAIR),
                                {11, PARTS_TYPE::PART_FACE},
                                {12, PARTS_TYPE::PART_TUNIC},
                                {13, PARTS_TYPE::PART_PANTS},
                                {14, PARTS_TYPE::PART_SHOES}})
            AddPart(id, type, GENDER::MALE);
        AddPart(20, PARTS_TYPE::PART_HAIR, GENDER::FEMALE, ITEM_CONDITION::DEFAULT, FIGURE::F2);
        // 101 and 103 share the type HEAD_TOP, so one pushes out the other when worn, while 102
        // has a type of its own and can be worn beside either.
        AddAccessory(101, ACCESSORY_TYPE::HEAD_TOP).Figure = FIGURE::COMMON;
        AddAccessory(102, ACCESSORY_TYPE::FACE_EYE).Figure = FIGURE::F2;
        AddAccessory(103, ACCESSORY_TYPE::HEAD_TOP);
        player = &Scene::Create("PlayerInfo").Add<PlayerInfo>();
    }
    // The text table is static, and the level test writes a limit into it that must not reach
    // other tests.
    ~ItemRulesTest() override { Reader::dicTextTable.clear(); }

    PlayerInfo* player;
};

TEST_F(ItemRulesTest, LooksTravelAsText) {
    Start();
    FigureChar_Slot slots;
    // The fields are figure, hair, face, tunic, pants, shoes, set and the number of accessories,
    // followed by the accessories with a comma after each. An accessory may carry a slot behind a
    // bar: 101|3 is accessory 101 in slot 3, and 102 has none. A set of -1 means that no set is
    // worn.
    auto look = CostumeConverter("1,10,11,12,13,14,-1,2,101|3,102,", slots);
    ASSERT_TRUE(look);
    EXPECT_EQ(look->m_Figure, FIGURE::M1);
    EXPECT_EQ(look->m_Hair, 10);
    EXPECT_EQ(look->m_Shoes, 14);
    EXPECT_EQ(look->m_Set, -1);
    EXPECT_EQ(look->GetAll_AccID(), (std::vector{101, 102}));
    EXPECT_EQ(slots.m_Acc.get(ACCESSORY_TYPE::HEAD_TOP), 3);
    // Accessory 102 came without a slot, so it leaves no entry here.
    EXPECT_EQ(slots.m_Acc.size(), 1u);
    EXPECT_EQ(CostumeConverter(*look, &slots), "1,10,11,12,13,14,-1,2,101|3,102,");
    look->AddAcc(103);  // in place of the first, and behind the second
    slots.SetAcc(5, 102);
    // Slots are kept by accessory type. 103 has the type of 101, so 7 replaces the 3 read from the
    // text.
    slots.SetAcc(7, 103);
    EXPECT_EQ(CostumeConverter(*look, &slots), "1,10,11,12,13,14,-1,2,102|5,103|7,");
    look->ResetAcc();
    // Without slots the look can still be written, and the comma stays even behind a count of 0.
    EXPECT_EQ(CostumeConverter(*look, nullptr), "1,10,11,12,13,14,-1,0,");

    // A look is refused as a whole for a single fault. In order: no text, no last comma, an
    // unknown figure, an unknown part, an unknown set, an unknown accessory, fewer accessories
    // than counted, a part that is no number and a slot that is no number.
    for (const char* damaged : {"", "1,10,11,12,13,14,-1,0", "9,10,11,12,13,14,-1,0,", "1,99,11,12,13,14,-1,0,",
                                "1,10,11,12,13,14,5,0,", "1,10,11,12,13,14,-1,1,999,", "1,10,11,12,13,14,-1,3,101,",
                                "1,x,11,12,13,14,-1,0,", "1,10,11,12,13,14,-1,1,101|x,"})
        EXPECT_FALSE(CostumeConverter(damaged, slots)) << damaged;

    // GetFigure is lenient where CostumeConverter is strict: the last comma may be missing, and a
    // field that cannot be read stays at -1 while the others are taken.
    FigureChar partial = GetFigure("1,10,11,x,13,14,-1,0");
    EXPECT_EQ(partial.m_Face, 11);
    EXPECT_EQ(partial.m_Tunic, -1);
}

TEST_F(ItemRulesTest, EqualLooksWearTheSameInEachSlot) {
    Start();
    FigureChar first = GetFigure("1,10,11,12,13,14,-1,1,101"), second = first;
    EXPECT_TRUE(CheckEqual(first, second));
    EXPECT_TRUE(CheckEqual(CopyFigureChar(first), first));
    second.ResetAcc();
    EXPECT_FALSE(CheckEqual(first, second));
    // Both looks now wear one accessory, so comparing the counts alone would wrongly call them
    // equal.
    second.AddAcc(102);
    EXPECT_FALSE(CheckEqual(first, second));
    // Starting again from the first look leaves the hair as the only difference.
    second = first;
    second.m_Hair = 20;
    EXPECT_FALSE(CheckEqual(first, second));
}

TEST_F(ItemRulesTest, WhatCanBeBought) {
    // Row 5 asks for fame level 3. Hat 204 points to it through FameInfoID, and -1 stands for no
    // such offer.
    Add<FamItemInfo>(Reader::dicFamItemTable, 5, [](FamItemInfo& row) { row.FamLevel = 3; });
    auto hat = [&](int id, ITEM_CONDITION condition, int offer) {
        AccessoryInfo& info = AddAccessory(id, ACCESSORY_TYPE::HEAD_HEAD);
        info.Condition = condition;
        info.FameInfoID = offer;
    };
    hat(201, ITEM_CONDITION::DEFAULT, -1);
    hat(202, ITEM_CONDITION::BASIC, -1);
    hat(203, ITEM_CONDITION::SOLDOUT, -1);
    hat(204, ITEM_CONDITION::SOLDOUT, 5);
    Start();
    auto canBuy = [](int id) { return CheckBuyable({TABLE_TYPE::ACCESSORY, id}); };
    EXPECT_TRUE(canBuy(201));
    EXPECT_FALSE(canBuy(202));
    EXPECT_FALSE(canBuy(203));
    // The hat is sold out, but its fame offer opens it once the player reaches level 3. Hat 203
    // has no offer and stays closed.
    EXPECT_FALSE(canBuy(204));
    // An id that is in no table is refused and raises no error.
    EXPECT_FALSE(canBuy(999));
    player->SetFamLevel(3);
    EXPECT_TRUE(canBuy(204));
    Own(TABLE_TYPE::ACCESSORY, 201, 1);
    // What the player already owns cannot be bought again, although nothing else about hat 201 has
    // changed.
    EXPECT_FALSE(canBuy(201));

    FigureChar look;
    look.m_Figure = FIGURE::M1;
    // The look has a figure but no parts, so nothing in it can be in the cart. One part with a
    // CartCount above 0 is enough to change the answer.
    EXPECT_FALSE(CheckCartItem(look));
    look.m_Shoes = 14;
    ItemManager::Item()->GetPartsItem(14)->CartCount = 1;
    EXPECT_TRUE(CheckCartItem(look));
}

TEST_F(ItemRulesTest, CouponsApplyToTheirPeriods) {
    // Codes 1 and 2 fit the three limited periods, while 3, 4 and 5 belong to one day, seven days
    // and thirty days. NONE accepts all five codes and UNLIMITED accepts none.
    const std::tuple<DAY, std::vector<int>> cases[] = {{DAY::NONE, {1, 2, 3, 4, 5}},
                                                       {DAY::Day1, {1, 2, 3}},
                                                       {DAY::Day7, {1, 2, 4}},
                                                       {DAY::Day30, {1, 2, 5}},
                                                       {DAY::UNLIMITED, {}}};
    for (const auto& [day, codes] : cases)
        for (int code = 1; code <= 5; ++code)
            EXPECT_EQ(IncludeCoupon(day, code), std::ranges::count(codes, code) == 1) << EnumName(day) << code;

    ItemInfo plain, listed, limited;
    listed.ID = 374;
    limited.LimitedItemType = 1;
    EXPECT_FALSE(CouponDisable({TABLE_TYPE::GENERAL, 60}, plain));
    EXPECT_TRUE(CouponDisable({TABLE_TYPE::GENERAL, 61}, plain));
    EXPECT_TRUE(CouponDisable({TABLE_TYPE::GENERAL, 374}, listed));
    // The same number in another table is a different item, so 374 is barred among GENERAL but not
    // among PARTS.
    EXPECT_FALSE(CouponDisable({TABLE_TYPE::PARTS, 374}, listed));
    // A limited item is barred by its LimitedItemType, whatever its id.
    EXPECT_TRUE(CouponDisable({TABLE_TYPE::PARTS, 1}, limited));
}

TEST_F(ItemRulesTest, MoneyAndLevelMustSuffice) {
    ItemInfo item;
    item.PriceType = PRICE_TYPE::CASH;
    item.PriceWeek = 100;
    player->SetCash(60);
    EXPECT_FALSE(EnoughMoney(item, DAY::Day7));
    // Both kinds of cash are added up: 60 and 40 just reach the price of 100, and an exact match
    // is enough.
    player->SetSubCash(40);
    EXPECT_TRUE(EnoughMoney(item, DAY::Day7));
    item.PriceType = PRICE_TYPE::GOLD;
    // Cash does not pay for a price in gold.
    EXPECT_FALSE(EnoughMoney(item, DAY::Day7));

    player->m_Level = 20;
    EXPECT_FALSE(CheckBuyLevel(TABLE_TYPE::GENERAL, 81));  // nobody knows the limit
    // The limit is kept as a text and read as a number. The level must lie below it: 20 passes and
    // 21 does not.
    Reader::dicTextTable[int(TextEnum::AriExpBonus_LevelLimit)] = "21";
    EXPECT_TRUE(CheckBuyLevel(TABLE_TYPE::GENERAL, 81));
    player->m_Level = 21;
    EXPECT_FALSE(CheckBuyLevel(TABLE_TYPE::GENERAL, 82));
    // Item 83 is not bound to the limit, so the same player may buy it.
    EXPECT_TRUE(CheckBuyLevel(TABLE_TYPE::GENERAL, 83));
}

TEST_F(ItemRulesTest, SlotsShowKindRatingAndBody) {
    BlueprintInfo print;
    print.Figure = FIGURE::M1;
    print.RatingType = RATING_TYPE::SECRET;
    EXPECT_EQ(GetItemSlotSpriteName(print), "item_slot_print_m");
    EXPECT_EQ(GetSlotBgName(print), "");
    // With the same rating, M1 has a picture of its own and F1 falls back to the general
    // blueprint.
    print.Figure = FIGURE::F1;
    EXPECT_EQ(GetItemSlotSpriteName(print), "item_slot_blueprint");
    AccessoryInfo brooch;
    brooch.Type = ACCESSORY_TYPE::BROOCH;
    // A brooch is shown by its kind, while the hair below is shown by the body it is made for.
    EXPECT_EQ(GetItemSlotSpriteName(brooch), "item_slot_brooch");
    PartsInfo hair;
    hair.Figure = FIGURE::F4;
    EXPECT_EQ(GetItemSlotSpriteName(hair), "item_slot_f4");
    hair.Figure = FIGURE::COMMON;
    EXPECT_EQ(GetItemSlotSpriteName(hair), "item_slot_unisex");
    EXPECT_EQ(GetRankIconName(10), "ranking_01_diamond01");
    // Rank 0 has no icon, and the empty name says so.
    EXPECT_EQ(GetRankIconName(0), "");
}
