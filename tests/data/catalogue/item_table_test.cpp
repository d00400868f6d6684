/*
 * Checks the item catalogue: lookups, shop lists, sales, rankings, groups, pets and recipes. A
 * test usually puts rows into the reader's static tables, calls Start() to build an ItemTable from
 * them, and compares what it answers. The order matters for the shop lists, which are sorted from
 * the rows present at that point, while many lookups read the rows live, so some tests change a
 * row afterwards and ask again. The recipe test runs the same questions against table rows and
 * then against an SQLite file, both filled from one list. The last test stands apart and drives a
 * tool that reads XML files and writes a text file.
 */
#include <sqlite3.h>

#include <filesystem>

#include "app/update_info_define.h"
#include "avatar/model/figure_char.h"
#include "data/catalogue/item_searching_system.h"
#include "data/item_fixture.h"
#include "platform/device/files.h"
#include "social/social_records.h"
#include "support/temp_folder.h"

class ItemTableTest : public ItemTest {};

TEST_F(ItemTableTest, FindsEntriesIconsAndCurrencies) {
    AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE).IconABInfo = ItemTable::IconAddress("hair_icon");
    Add<GeneralInfo>(Reader::dicGeneralInfos, 2);
    Add<GeneralInfo>(Reader::dicGeneralInfos, 3, [](GeneralInfo& body) {
        // Row 2 keeps its default type and row 3 is a bone. Only the bone is found as equipment
        // below, and its file name, ending in female3, ties it to figure F3.
        body.Type = GENERAL_TYPE::BONE;
        body.FileName = "Bone_female3";
    });
    Add<CouponTableInfo>(Reader::dicCouponTable, 4, [](CouponTableInfo& coupon) {
        coupon.DiscountRate = 50;
        coupon.Day = DAY::Day7;
    });
    ItemTable& items = Start();

    // Compares pointers: the catalogue hands out the reader's own row, not a copy.
    EXPECT_EQ(items.GetItemInfo(TABLE_TYPE::PARTS, 1), Reader::dicPartsInfo.at(1).get());
    EXPECT_EQ(items.GetItemInfo(TABLE_TYPE::PARTS, 2), nullptr);
    EXPECT_EQ(items.GetItemInfo(TABLE_TYPE::FAM, 1), nullptr);
    EXPECT_EQ(items.GetEquipInfo(TABLE_TYPE::GENERAL, 2), nullptr);
    EXPECT_EQ(items.GetEquipInfo(TABLE_TYPE::GENERAL, 3)->ID, 3);
    EXPECT_EQ(items.GetFigureID(FIGURE::F3), 3);
    EXPECT_EQ(items.GetFigureInfo(3), FIGURE::F3);
    // No bone row exists for M2, so its id is 0 rather than an error.
    EXPECT_EQ(items.GetFigureID(FIGURE::M2), 0);
    EXPECT_EQ(ItemTable::GetFigure("bone_male"), FIGURE::F1);

    // No cash row was added: the id itself is the amount and becomes the description.
    const ItemInfo* cash = items.GetItemInfo(TABLE_TYPE::CASH, 500);
    EXPECT_EQ(cash->Description, "500");
    EXPECT_EQ(cash->IconABInfo->Path, "/QuaveraM/(os)/itemicon/cashicon_icon");
    EXPECT_EQ(items.GetIconABInfo(eItemType::Item_Parts, 1)->AssetName, "hair_icon");
    EXPECT_EQ(items.GetIconABInfo(eItemType::Item_FamBeat, 1), nullptr);
    EXPECT_EQ(items.GetIconABInfo(eItemType::Item_Parts, 9), nullptr);

    // The two rules for coupons differ.
    EXPECT_EQ(items.GetItemInfo(TABLE_TYPE::DISCOUNT_COUPON, 4)->IconABInfo->Path,
              "/QuaveraM/(os)/itemicon/discount_coupon_quest_icon");
    // The entry found by GetItemInfo carries the quest icon, whereas the icon lookup gives the
    // same address as GetChangeCoupon().
    EXPECT_EQ(items.GetIconABInfo(eItemType::Item_Coupon, 4), items.GetChangeCoupon());
    EXPECT_EQ(items.GetItemInfo(TABLE_TYPE::DISCOUNT_COUPON, 5), nullptr);
    EXPECT_EQ(items.GetDefaultRotY(FIGURE::M2, "Bip01"), 0);
}

// The row is edited after Start() and the key asked for again each time, so the name must be
// worked out at each call and not stored when the catalogue is built.
TEST_F(ItemTableTest, FindsTheTexturesOfAFaceByTheNameInForce) {
    PartsInfo& face = AddPart(1, PARTS_TYPE::PART_FACE, GENDER::MALE);
    face.SetAssetName("asset");
    for (const char* key : {"asset", "ani", "premium"})
        Reader::dicFaceInfos[key] = {std::make_shared<ABInfo_Face>(key, 1, "/face")};
    // A known key with no textures, unlike "ani", which has one. ExistSubFacial answers true for
    // the former and false for the latter.
    Reader::dicFaceInfos["empty"] = {};
    ItemTable& items = Start();
    auto key = [&] { return items.GetFaceABInfoArray(1)->front()->AssetName.str(); };
    EXPECT_EQ(key(), "asset");
    face.AniFilename = "ani";
    EXPECT_EQ(key(), "ani");
    // The premium face alone changes nothing; it takes over from the animation name only once
    // PremiumFacialAniType is set as well.
    face.PremiumFixedFace = "premium";
    EXPECT_EQ(key(), "ani");
    face.PremiumFacialAniType = "type";
    EXPECT_EQ(key(), "premium");
    face.PremiumFixedFace = "none";
    // A name in force without an entry gives null. There is no falling back to "ani" or "asset",
    // though both exist.
    EXPECT_EQ(items.GetFaceABInfoArray(1), nullptr);
    EXPECT_EQ(items.GetFaceABInfoArray(2), nullptr);
    EXPECT_TRUE(items.ExistSubFacial("empty"));
    EXPECT_FALSE(items.ExistSubFacial("ani"));
}

// Each row differs from its neighbours in one respect, such as gender, condition, figure or
// premium, so an id in the wrong list points to the rule that put it there.
TEST_F(ItemTableTest, SortsTheCatalogueIntoTheShopsLists) {
    using enum GENDER;
    AddPart(1, PARTS_TYPE::PART_HAIR, MALE, ITEM_CONDITION::BASIC);
    AddPart(2, PARTS_TYPE::PART_HAIR, MALE, ITEM_CONDITION::BASIC);
    AddPart(3, PARTS_TYPE::PART_HAIR, NONE, ITEM_CONDITION::NEW);
    AddPart(4, PARTS_TYPE::PART_HAIR, NONE);
    AddPart(5, PARTS_TYPE::PART_HAIR, MALE, ITEM_CONDITION::BASIC, FIGURE::COMMON);
    AddAccessory(10, ACCESSORY_TYPE::Table, MALE);
    AddAccessory(11, ACCESSORY_TYPE::Table);
    AddAccessory(12, ACCESSORY_TYPE::SKIN, FEMALE);
    AddAccessory(13, ACCESSORY_TYPE::SKIN).Premium = 1;
    AddAccessory(14, ACCESSORY_TYPE::BALLOON);
    Add<GeneralInfo>(Reader::dicGeneralInfos, 20, [](GeneralInfo& item) {
        item.GeneralItemType = "Premium";
        item.Condition = ITEM_CONDITION::NEW;
    });
    Add<GeneralInfo>(Reader::dicGeneralInfos, 21);
    // Naming item 21 as what an emotion sends makes it an emotion item, which also removes it from
    // the general items when emotions are excluded.
    Reader::dicEmotionTable = {{1, std::make_shared<EmotionInfo>(EmotionInfo{.ServerSendSN = 21})}};
    // One quota, and one for an item that is gone.
    Reader::listLimitedItemInfo = {
        std::make_shared<LimitedSaleItemInfo>(LimitedSaleItemInfo{1, 2, 30, TABLE_TYPE::PARTS, 4}),
        std::make_shared<LimitedSaleItemInfo>(LimitedSaleItemInfo{2, 2, 30, TABLE_TYPE::PARTS, 99})};
    ItemTable& items = Start();

    // Item 10, a table for males, is expected twice. Item 4 is absent because it has a quota, 12
    // because it is for females, and 20 because it is a premium general item.
    EXPECT_EQ(Ids(items.Male.AllItem), (IdList{1, 2, 3, 5, 10, 10, 11, 13, 14, 21}));
    EXPECT_EQ(Ids(items.Female.AllItem), (IdList{3, 11, 12, 13, 14, 21}));
    // The basic parts 1, 2 and 5 stay out of the hair list although they are in AllItem.
    EXPECT_EQ(Ids(items.Male.HairItem), (IdList{3}));
    EXPECT_EQ(Ids(items.Male.LimitedItem), (IdList{4}));
    EXPECT_EQ(Ids(items.Female.LimitedItem), (IdList{4}));
    // Both genders list item 4, each through an entry of its own, so the pointers must differ.
    EXPECT_NE(items.Male.LimitedItem[0], items.Female.LimitedItem[0]);
    EXPECT_EQ(Ids(items.Male.QuizTableItem), (IdList{10}));
    // Of the two tables, the one for males went to the quiz tables and the one for either gender
    // to the accessories.
    EXPECT_EQ(Ids(items.Male.AccItem), (IdList{11}));
    EXPECT_EQ(Ids(items.Female.SkinItem), (IdList{12}));
    // Premium takes item 13 out of the skins: the skin list above holds only 12.
    EXPECT_EQ(Ids(items.Female.PremiumItem), (IdList{13, 20}));
    EXPECT_EQ(Ids(items.Male.NewItem), (IdList{3, 20}));
    EXPECT_EQ(Ids(items.EmotionItem), (IdList{21}));
    EXPECT_EQ(Ids(items.GeneralInEmotionExcluding(NONE, items.Male.GeneralItem, false)), (IdList{}));
    EXPECT_EQ(items.GetDefaultFigureInfo(FIGURE::M1)->m_Hair, 1) << "the first basic part is everyone's";
    EXPECT_EQ(items.GetDefaultFigureInfo(FIGURE::COMMON), nullptr);
}

// The fam shop is driven by its own rows, each pointing at an item by table type and id. The rows
// get ids 70 to 74 in the order listed, and the last points at general item 99, which does not
// exist and must be skipped.
TEST_F(ItemTableTest, SortsTheFamShop) {
    AddPart(1, PARTS_TYPE::PART_FACE, GENDER::NONE, ITEM_CONDITION::HOT);
    AddAccessory(2, ACCESSORY_TYPE::EFFECT);
    Add<GeneralInfo>(Reader::dicGeneralInfos, 3, [](GeneralInfo& item) {
        item.Condition = ITEM_CONDITION::HOT;
        item.SetPath("/path");
    });
    Add<GeneralInfo>(Reader::dicGeneralInfos, 4);
    // Makes general item 3 an attendance reward, which is what lets it be found as a profile item
    // at the end.
    Reader::dicRewardAttendce = {{1, std::make_shared<Reward_Attendance>(Reward_Attendance{.itemId = 3})}};
    int rowId = 70;
    for (auto [type, id] : {std::pair(TABLE_TYPE::PARTS, 1),
                            {TABLE_TYPE::ACCESSORY, 2},
                            {TABLE_TYPE::GENERAL, 3},
                            {TABLE_TYPE::GENERAL, 4},
                            {TABLE_TYPE::GENERAL, 99}})
        Add<FamItemInfo>(Reader::dicFamItemTable, rowId++, [&](FamItemInfo& row) {
            row.TableType = type;
            row.SubID = id;
        });
    ItemTable& items = Start();
    // The face, item 1, has no gender, yet it is expected for females only.
    EXPECT_EQ(Ids(items.FamMale.AllItem), (IdList{2, 3, 4}));
    EXPECT_EQ(Ids(items.FamFemale.AllItem), (IdList{1, 2, 3, 4}));
    // Being hot moves the face out of the face list, which stays empty. General item 3 is hot too
    // but is not expected here.
    EXPECT_EQ(Ids(items.FamFemale.HotItem), (IdList{1}));
    EXPECT_TRUE(items.FamFemale.FaceItem.empty());
    EXPECT_EQ(Ids(items.FamMale.EffectItem), (IdList{2}));
    EXPECT_EQ(Ids(items.FamMale.GeneralItem), (IdList{4}));
    // Item 4 came from the fourth row, 70 + 3, and remembers that row's id.
    EXPECT_EQ(items.GetGeneralItem(4)->FameInfoID, 73);
    const FamProfileItemInfo* reward = items.GetFamProfileItemInfo(3);
    ASSERT_NE(reward, nullptr);
    EXPECT_EQ(reward->Type, COUPLE_TYPE::Attendance);
    EXPECT_EQ(reward->TableType, TABLE_TYPE::PROFILEITEM);
    // The profile entry takes its address from the general item behind the reward.
    EXPECT_EQ(reward->ABInfo->Path, "/path");
}

// Points come from the place in the ranking, counted down from the given number plus one. With 3,
// the first known id gets 4 and the next 3. The second call replaces the first ranking altogether.
TEST_F(ItemTableTest, TheHotListFollowsTheRanking) {
    AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE, ITEM_CONDITION::HOT);
    for (int id : {2, 3}) AddPart(id, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    AddPart(4, PARTS_TYPE::PART_HAIR, GENDER::NONE);
    ItemTable& items = Start();
    auto point = [&](int id) { return items.GetPartsItem(id)->HottestPoint; };

    items.SetHotItemList({{1, {99, 2, 4}}}, 3);
    EXPECT_EQ(point(2), 4) << "an unknown id takes no rank";
    EXPECT_EQ(point(4), 3);
    // Ranked items come before item 1, which is hot by its own condition and has no points. Item 4
    // has points but is not expected in the male list.
    EXPECT_EQ(Ids(items.Male.HotItem), (IdList{2, 1}));

    items.SetHotItemList({{1, {3}}}, 1);
    EXPECT_EQ(point(2), 0) << "what left the ranking is no longer hot";
    EXPECT_EQ(point(4), 0);
    EXPECT_EQ(Ids(items.Male.HotItem), (IdList{3, 1}));

    ItemTableClass hot(TABLE_TYPE::PARTS, 3), fixed(TABLE_TYPE::PARTS, 1), plain(TABLE_TYPE::PARTS, 2);
    // Item 3 has 2 points from a ranking of 1, added to the 4 that a hot item weighs. Item 1 is
    // hot without points and gets just the 4; item 2 is neither and gets 2.
    EXPECT_EQ(hot.WeightValueByHottest(), 2 + 4);
    EXPECT_EQ(fixed.WeightValueByHottest(), 4);
    EXPECT_EQ(plain.WeightValueByHottest(), 2);
}

TEST_F(ItemTableTest, DiscountsByReleaseDuringASale) {
    // What an item needs before any sale rate can apply. All four kinds get the same terms and
    // release, so the differences below come from the kind alone.
    auto sell = [](ItemInfo& item) {
        item.IsSaleEnable = true;
        item.BuyDate = BUY_DATE::D;
        item.PriceType = PRICE_TYPE::CASH;
    };
    PartsInfo& hair = AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    SetInfo& set = Add<SetInfo>(Reader::dicSetInfos, 2);
    AccessoryInfo& accessory = AddAccessory(3, ACCESSORY_TYPE::EFFECT);
    GeneralInfo& general = Add<GeneralInfo>(Reader::dicGeneralInfos, 4);
    for (EquipInfo* item : std::initializer_list<EquipInfo*>{&hair, &set, &accessory, &general}) {
        sell(*item);
        item->Month = 3;
        item->Year = 2024;
    }
    ItemTable& items = Start();
    // Four distinct rates show which one was chosen. Hair and accessories are switched on but sets
    // are not, hence the 0 for the set.
    ItemTable::Sale sale{.onSale = true,
                         .startTime = DateTime::Now(),
                         .endTime = DateTime::Now().AddSeconds(10),
                         .thisYearSaleRate = 10,
                         .oneYearSaleRate = 20,
                         .twoYearsSaleRate = 30,
                         .threeYearsSaleRate = 40,
                         .OnSaleHair = true,
                         .OnSaleAcc = true};
    // The months are indexed from 0, so this is March and matches the items' Month of 3.
    sale.OnSaleMonth[2] = true;
    items.SetSaleItem(sale);
    EXPECT_FALSE(items.ExistSaleItem()) << "not at the very start";
    Time::Advance(10);
    EXPECT_TRUE(items.ExistSaleItem()) << "still at the very end";

    EXPECT_EQ(items.GetSaleRate(hair), 10);
    EXPECT_EQ(items.GetSaleRate(set), 0);
    EXPECT_EQ(items.GetSaleRate(accessory), 10);
    // A premium accessory is left out of the sale even though accessories are on.
    accessory.Premium = 1;
    EXPECT_EQ(items.GetSaleRate(accessory), 0);
    general.Year = 1999;
    EXPECT_EQ(items.GetSaleRate(general), 10) << "whatever its release";
    // The rate follows the age in years from 2024: one year gives 20, two give 30, three or more
    // give 40, so 2019 still gets 40. A release in the future gets nothing.
    for (auto [year, rate] : {std::pair(2023, 20), {2022, 30}, {2019, 40}, {2025, 0}}) {
        hair.Year = uint32_t(year);
        EXPECT_EQ(items.GetSaleRate(hair), rate) << year;
    }
    hair.Year = 2024;
    // Month 4 is simply not on sale. 0, 13 and 255 lie outside the twelve months and must give 0
    // without being used as an index.
    for (int month : {0, 4, 13, 255}) {
        hair.Month = uint8_t(month);
        EXPECT_EQ(items.GetSaleRate(hair), 0) << month;
    }
    // One second past the end closes the sale, which fixes the end as inclusive and the start as
    // exclusive.
    Time::Advance(1);
    EXPECT_FALSE(items.ExistSaleItem());
}

TEST_F(ItemTableTest, CountsLimitedPurchasesOfDaysThatAreNotOver) {
    PartsInfo& part = AddPart(123, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    ItemTable& items = Start();
    // The key packs table type and id as type * 10,000,000 + id, so 10,000,123 is part 123. The
    // day is written as yyyymmdd, and the fixture's clock stands at 20240615.
    items.UpdateLimitedItem(1 * 10'000'000 + 123, 20240614, 2);
    EXPECT_EQ(part.BuyingCount, 2u);
    // With this type the count holds for a day: the update of the 14th is ignored and the 2
    // remains, while that of the 15th replaces it with 5. Before, a past day was accepted.
    part.LimitedItemType = 2;
    items.UpdateLimitedItem(1 * 10'000'000 + 123, 20240614, 5);
    EXPECT_EQ(part.BuyingCount, 2u) << "yesterday's purchases no longer count";
    items.UpdateLimitedItem(1 * 10'000'000 + 123, 20240615, 5);
    EXPECT_EQ(part.BuyingCount, 5u);
    // Part 124 does not exist; the update must pass without effect.
    items.UpdateLimitedItem(1 * 10'000'000 + 124, 20240615, 5);
}

TEST_F(ItemTableTest, OrdersCoupleItemsByUseOwnershipAndLevel) {
    auto add = [&](int id, int level, ITEM_CONDITION condition = ITEM_CONDITION::DEFAULT) {
        Add<ProfileItemInfo>(Reader::dicProfileItemInfo, id, [&](ProfileItemInfo& item) {
            item.Type = COUPLE_TYPE::Pose;
            item.LimitLevel = level;
            item.Condition = condition;
        });
    };
    add(1, 5), add(2, 5), add(3, 4), add(4, 9), add(5, 9), add(6, 1, ITEM_CONDITION::SOLDOUT),
        add(7, 1, ITEM_CONDITION::SOLDOUT);
    Reader::dicProfileItemInfo.at(4)->IsUsed = true;
    Reader::dicProfileItemInfo.at(5)->IsBuyable = true;
    ItemTable& items = Start();
    // Ownership is given after Start(), so the list has to consult it when asked, not when the
    // catalogue is built.
    Own(TABLE_TYPE::PROFILEITEM, 7, 1);
    std::vector<int> ids;
    for (const ProfileItemInfo* item : items.GetProfileItemList(COUPLE_TYPE::Pose)) ids.push_back(item->ID);
    // Item 4 is in use and leads, followed by 7, which is owned, and 5, which is buyable. The rest
    // go by rising level: 3 at level 4, then 2 and 1 at level 5, the higher id first. Item 6 is
    // sold out and dropped, while 7 is sold out too but stays because it is owned.
    EXPECT_EQ(ids, (IdList{4, 7, 5, 3, 2, 1}));
    EXPECT_TRUE(items.GetProfileItemList(COUPLE_TYPE::Skin).empty());
}

TEST_F(ItemTableTest, KnowsItemGroups) {
    for (auto [id, group] : {std::pair(1, 5), {2, 5}, {3, 0}, {4, 0}})
        AddPart(id, PARTS_TYPE::PART_HAIR, GENDER::MALE).ItemGroup = group;
    Reader::listDyeing = {std::make_shared<DyeingTable>()};
    Reader::listDyeing[0]->m_Type = eItemType::Item_Parts;
    Reader::listDyeing[0]->GroupId = 5;
    ItemTable& items = Start();
    EXPECT_EQ(items.GetGroupID(TABLE_TYPE::PARTS, 2), 5);
    EXPECT_EQ(items.GetGroupID(TABLE_TYPE::GENERAL, 2), 0);
    // Group 0 is gathered like any other number: it returns the two parts, 3 and 4, that have no
    // group of their own.
    EXPECT_EQ(items.GetGroupItem(TABLE_TYPE::PARTS, 0).size(), 2u);
    EXPECT_FALSE(items.IsHanveGroupItem(TABLE_TYPE::PARTS, 1));
    Own(TABLE_TYPE::PARTS, 2, 1);
    // Owning part 2 is enough for part 1, since both are in group 5.
    EXPECT_TRUE(items.IsHanveGroupItem(TABLE_TYPE::PARTS, 1));
    // Dyeing is matched by the group: part 1 shares group 5 with the dyeing row, part 3 does not.
    EXPECT_TRUE(items.GetDyeingGroupID(TABLE_TYPE::PARTS, 1));
    EXPECT_FALSE(items.GetDyeingGroupID(TABLE_TYPE::PARTS, 3));
}

// Only the first and third stages are set, so the middle one stays 0 and must be treated as no
// stage at all.
TEST_F(ItemTableTest, FollowsAPetThroughItsStagesAndLevels) {
    auto pet = std::make_shared<PetInfo>();
    pet->pet0_iItemSN = 11;
    pet->pet2_iItemSN = 13;
    pet->Frame = {5, 6};
    pet->reward1_woman_itemseq = 7;
    Reader::listPetInfo = {pet};
    ItemTable& items = Start();
    // Without level rows both lookups give null. The rows are added only afterwards, through the
    // reader, so the catalogue must read them live.
    EXPECT_EQ(items.PetMaxLevel(), nullptr);
    EXPECT_EQ(items.PetLvel(1), nullptr);
    for (auto [level, exp] : {std::pair(1, 10), {2, 30}}) {
        Reader::listPetLevel.push_back(std::make_shared<PetLevel>());
        Reader::listPetLevel.back()->Level = level;
        Reader::listPetLevel.back()->pet_exp = exp;
    }
    EXPECT_EQ(items.GetPetInfo(13), pet);
    // Must not match the unset stage, whose number is also 0.
    EXPECT_EQ(items.GetPetInfo(0), nullptr);
    EXPECT_EQ(items.GetPetIds(11), (IdList{11, 13}));
    // A level above the highest is held at the highest, here 2.
    EXPECT_EQ(items.PetLvel(9)->Level, 2);
    // Experience is matched to the last threshold reached, 10 or 30: 9 reaches none and gives
    // null, 29 is still level 1 and exactly 30 is level 2.
    EXPECT_EQ(items.PetLevelExp(9), nullptr);
    EXPECT_EQ(items.PetLevelExp(29)->Level, 1);
    EXPECT_EQ(items.PetLevelExp(30)->Level, 2);
    // Stand2 reads the second entry of Frame. Walk and Praise find nothing for this pet and give
    // 0.
    EXPECT_EQ(pet->GetFrame("Stand2"), 6);
    EXPECT_EQ(pet->GetFrame("Walk"), 0);
    EXPECT_EQ(pet->GetFrame("Praise"), 0);
    // A gender of NONE gets the woman's reward.
    EXPECT_EQ(pet->GetRewardFirst(GENDER::NONE)->ID, 7);
    EXPECT_EQ(PetInfo::GetVector("1.5,0,-2"), glm::vec3(1.5f, 0, -2));
    // Parts missing from the text become 0.
    EXPECT_EQ(PetInfo::GetVector("1.5"), glm::vec3(1.5f, 0, 0));
}

// The head differs from 1 on all three axes and is kept. The neck has 1 on its middle axis and is
// dropped, as is Bip, which is given a single number.
TEST_F(ItemTableTest, ScalesOnlyBonesThatDifferOnEveryAxis) {
    ScaleItemData row;
    row.HEAD = {1.2f, 0.9f, 1.2f};
    row.NECK = {1.2f, 1, 1.2f};
    row.Bip = {2};
    EXPECT_EQ(row.GetData(), (OrderedMap<std::string, glm::vec3>{{"Bip01 Head", {1.2f, 0.9f, 1.2f}}}));
}

// ---- Recipes, from the table and from the database

namespace {

// One material of a recipe. The place counts from 1, as the database columns do, and the type is
// the number behind eItemType.
struct Place {
    int place;
    bool isGroup;
    int type, id;
};
// The common source for both stores, so that any difference in the answers comes from the lookup
// and not from the data. The owner is written to the database only.
struct Recipe {
    int seq, composition, rewardType, rewardId, owner;
    std::vector<Place> places;
};
// An accessory group in place 3, one material twice, and a dyeing that starts from item 50.
const Recipe g_recipes[] = {
    {1, 1, 1, 100, 9, {{3, true, 7, 5}}},
    {2, 1, 1, 100, 2, {{2, false, 51, 8}, {7, false, 51, 8}}},
    {3, 0, 1, 60, 4, {{1, false, 1, 50}}},
};

void FillRecipeTable() {
    for (const Recipe& recipe : g_recipes) {
        auto row = std::make_shared<CompositionTable>();
        row->Composutuon_Seq = recipe.seq;
        row->composition_Type = recipe.composition;
        row->rewardItemType = eItemType(recipe.rewardType);
        row->rewardItem_Seq = recipe.rewardId;
        // Places count from 1 and the array from 0, so place 3 fills matrials[2]. Places not named
        // are left untouched.
        for (const Place& place : recipe.places)
            row->matrials[place.place - 1] = std::make_shared<Composition_MatrialData>(
                Composition_MatrialData{place.isGroup, place.id, 1, eItemType(place.type)});
        BinaryDataReader::listComposition.push_back(row);
    }
}

// Writes each recipe as one wide row with ten sets of four material columns. It returns nothing
// because ASSERT_EQ can only be used in a void function.
void FillRecipeDatabase(const std::string& path) {
    std::string columns =
        "composition_seq INTEGER, delivery_type INTEGER, is_drawing INTEGER, sender TEXT, "
        "composition_type INTEGER, subject TEXT, message TEXT, reward_item_type INTEGER, "
        "reward_item_seq INTEGER, reward_item_owner INTEGER, element_total INTEGER";
    // The defaults make a place that a recipe does not name read as 0 instead of NULL.
    for (int i = 1; i <= 10; ++i)
        columns += fmt::format(
            ", is_group_sn_{0} INTEGER DEFAULT 0, item_type_{0} INTEGER DEFAULT 0, "
            "item_seq_{0} INTEGER DEFAULT 0, item_count_{0} INTEGER DEFAULT 0",
            i);
    std::string text = "CREATE TABLE tbl_composition (" + columns + ");";
    for (const Recipe& recipe : g_recipes) {
        std::string names, values;
        // Only the places in use are named. Recipe 1 appends the four columns ending in _3 with
        // the values 1, 7, 5, 1; the leading commas let both strings follow the fixed columns
        // directly.
        for (const Place& place : recipe.places) {
            names += fmt::format(", is_group_sn_{0}, item_type_{0}, item_seq_{0}, item_count_{0}", place.place);
            values += fmt::format(", {}, {}, {}, 1", int(place.isGroup), place.type, place.id);
        }
        text += fmt::format(
            "INSERT INTO tbl_composition (composition_seq, composition_type, reward_item_type, reward_item_seq, "
            "reward_item_owner{}) VALUES ({}, {}, {}, {}, {}{});",
            names, recipe.seq, recipe.composition, recipe.rewardType, recipe.rewardId, recipe.owner, values);
    }
    sqlite3* database = nullptr;
    sqlite3_open(path.c_str(), &database);
    ASSERT_EQ(sqlite3_exec(database, text.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    sqlite3_close(database);
}

}  // namespace

TEST_F(ItemTableTest, AnswersWhichRecipesUseAndMakeAnItem) {
    FillRecipeTable();
    TempFolder folder;
    FillRecipeDatabase(folder.File("items.db"));
    ItemTable& items = Start();
    // Collects the numbers of the recipes that use an item, in the order returned and with repeats
    // kept, since repeats are part of what is compared.
    auto using_ = [&](TABLE_TYPE type, bool isGroup, int id, bool isDyeing) {
        IdList found;
        for (const auto& recipe : items.GetCompositionMatrialTableData(type, isGroup, id, isDyeing))
            found.push_back(recipe->Composutuon_Seq);
        return found;
    };
    // Turns a missing recipe into 0, which no recipe uses as its number.
    auto making = [&](int id, CompositionType type) {
        auto recipe = items.GetCompositionTable(TABLE_TYPE::PARTS, id, type);
        return recipe ? recipe->Composutuon_Seq : 0;
    };
    // The table has to come first: once the database is loaded, it answers in place of the rows.
    for (bool isDatabase : {false, true}) {
        SCOPED_TRACE(isDatabase ? "database" : "table");
        if (isDatabase) ASSERT_TRUE(ItemTable::LoadItemDataBase(folder.File("items.db")));
        EXPECT_EQ(using_(TABLE_TYPE::ACCESSORY, true, 5, false), (IdList{1}));
        EXPECT_EQ(using_(TABLE_TYPE::ACCESSORY, false, 5, false), (IdList{}));
        // Recipe 1 does use the group but is no dyeing, so asking for dyeings finds nothing.
        EXPECT_EQ(using_(TABLE_TYPE::ACCESSORY, true, 5, true), (IdList{}));
        // Recipe 2 holds the material in places 2 and 7. The table reports it once per place, the
        // database once per recipe.
        EXPECT_EQ(using_(TABLE_TYPE::MATERIAL, false, 8, false), isDatabase ? (IdList{2}) : (IdList{2, 2}));
        // Recipes 1 and 2 both make item 100: the last one wins in the table, the first one in the
        // database.
        EXPECT_EQ(making(100, CompositionType::Alchemy), isDatabase ? 1 : 2);
        EXPECT_EQ(making(60, CompositionType::None), isDatabase ? 0 : 3);
        EXPECT_EQ(making(50, CompositionType::Dyeing), isDatabase ? 0 : 3) << "nothing makes it, but a dyeing uses it";
    }
    // Runs with the database still loaded, so this is recipe 1, whose owner value of 9 is read as
    // unlimited.
    EXPECT_EQ(items.GetCompositionTable(TABLE_TYPE::PARTS, 100, CompositionType::Alchemy)->rewardItem_owner,
              DAY::UNLIMITED);
}

// Joins a list of textures with lists of items by file name, ignoring case: Hat_A finds hat_a and
// is written in lower case. A texture without an item gets a fixed word in place of the name, and
// an item without a texture is left out.
TEST(ItemSearchingSystem, ListsTheItemsOfEachTexture) {
    TempFolder folder;
    // Wraps the rows in the sheet element, writes them to the folder and returns the full path, so
    // the result can be passed straight to the tool.
    auto write = [&](const char* name, const char* rows) {
        Files::Write(folder.File(name), fmt::format("<Sheet1>{}</Sheet1>", rows));
        return folder.File(name);
    };
    std::string textures =
        write("uv.xml", "<r><Name>Hat_A</Name><Date>0101</Date></r><r><Name>old</Name><Date>0202</Date></r>");
    std::string items = write("items.xml",
                              "<r><strFileName>hat_a</strFileName><strItemName>Hat</strItemName></r>"
                              "<r><strFileName>other</strFileName><strItemName>Other</strItemName></r>");
    auto before = std::filesystem::current_path();
    // The tool writes its result to the current folder, so the test moves into the temporary one
    // and moves back afterwards, as the setting is shared by the whole process.
    std::filesystem::current_path(folder.Path());
    // The same item file is given twice to show that matches are not merged: hat_a gets a line
    // from each, while old still gets just one.
    Scene::Create("tool").Add<ItemSearchingSystem>().SearchItemNames(textures, {items, items});
    std::filesystem::current_path(before);
    Engine::Clear();
    EXPECT_EQ(Files::Read(folder.File("itemNameList.txt")), "hat_a\tHat\t0101\nhat_a\tHat\t0101\nold\t미사용\t0202\n");
}
