/*
 * Checks how item lists are filtered and sorted and how a multiple choice behaves. The first two
 * tests fill the tables with a few made-up items, call Start, wrap the ids in table entries and
 * compare the ids that come out, case by case. The last needs no tables and only toggles the
 * options of one choice.
 */
#include "shop/items/item_order.h"
#include "data/item_fixture.h"
#include "shop/items/category_button.h"
#include "shop/items/style_filter.h"

namespace {

class ItemOrderTest : public ItemTest {
protected:
    static ItemList Entries(std::initializer_list<std::pair<TABLE_TYPE, int>> items) {
        ItemList list;
        for (auto [type, id] : items) list.push_back(std::make_shared<ItemTableClass>(type, id));
        return list;
    }
    static IdList Kept(const ItemList& items, const ItemFilter& filter) {
        IdList ids;
        // Keeps the list's order, so the expected ids below are written in the order of the
        // entries.
        for (const auto& item : items)
            if (filter.Passes(*item)) ids.push_back(item->ID);
        return ids;
    }
};

}  // namespace

TEST_F(ItemOrderTest, ABodyTypeKeepsWhatFitsItAndWhatFitsEverybody) {
    using enum TABLE_TYPE;
    AddPart(11, PARTS_TYPE::PART_TUNIC, GENDER::FEMALE, ITEM_CONDITION::DEFAULT, FIGURE::F1);
    AddPart(12, PARTS_TYPE::PART_TUNIC, GENDER::FEMALE, ITEM_CONDITION::DEFAULT, FIGURE::F2).Category =
        PARTS_CATEGORY::F_TUNIC_LONG;
    AddPart(13, PARTS_TYPE::PART_TUNIC, GENDER::FEMALE, ITEM_CONDITION::DEFAULT, FIGURE::F3);
    AddAccessory(21, ACCESSORY_TYPE::EFFECT).Category = ACCESSORY_CATEGORY::F_ACC_HEAD;
    AddAccessory(22, ACCESSORY_TYPE::EFFECT).Figure = FIGURE::COMMON;
    Add<GeneralInfo>(Reader::dicGeneralInfos, 31);
    Add<MaterialInfo>(Reader::dicMaterialTable, 41).ItemName = "Blue THREAD";
    Start();
    ItemList all = Entries(
        {{PARTS, 11}, {PARTS, 12}, {PARTS, 13}, {ACCESSORY, 21}, {ACCESSORY, 22}, {GENERAL, 31}, {MATERIAL, 41}});
    // Once a figure is asked for, part 11 with F1 and general item 31 drop out, while both
    // accessories and the material pass for either gender. Part 12 is F2 and counts as youth, 13
    // is F3 and counts as kid. The text "thread" finds "Blue THREAD", so case doesn't matter, and
    // ALL narrows nothing.
    struct {
        ItemFilter filter;
        IdList kept;
    } cases[] = {
        {{}, {11, 12, 13, 21, 22, 31, 41}},
        {{.figure = FILTER_FIGURE::YOUTH_FIGURE, .gender = GENDER::FEMALE}, {12, 21, 22, 41}},
        {{.figure = FILTER_FIGURE::KID_FIGURE, .gender = GENDER::FEMALE}, {13, 21, 22, 41}},
        {{.figure = FILTER_FIGURE::YOUTH_FIGURE, .gender = GENDER::MALE}, {21, 22, 41}},
        {{.part = PARTS_CATEGORY::F_TUNIC_LONG}, {12}},
        {{.part = PARTS_CATEGORY::ALL}, {11, 12, 13, 21, 22, 31, 41}},
        {{.accessory = ACCESSORY_CATEGORY::F_ACC_HEAD}, {21}},
        {{.text = "thread"}, {41}},
    };
    for (const auto& [filter, kept] : cases) EXPECT_EQ(Kept(all, filter), kept);
}

TEST_F(ItemOrderTest, OtherCurrenciesComeLastInEveryOrderOfPrices) {
    auto hair = [](int id, PRICE_TYPE currency, int price, FIGURE figure = FIGURE::M1) {
        PartsInfo& part = AddPart(id, PARTS_TYPE::PART_HAIR, GENDER::MALE, ITEM_CONDITION::DEFAULT, figure);
        part.PriceType = currency;
        part.PriceDay = price;
    };
    hair(1, PRICE_TYPE::CASH, 50);
    hair(2, PRICE_TYPE::GAMEMONEY, 10);
    hair(3, PRICE_TYPE::CASH, 20);
    hair(4, PRICE_TYPE::CASH, 20);
    hair(5, PRICE_TYPE::CASH, 20, FIGURE::M3);
    Start();
    ItemList all = Entries({{TABLE_TYPE::PARTS, 1},
                            {TABLE_TYPE::PARTS, 2},
                            {TABLE_TYPE::PARTS, 3},
                            {TABLE_TYPE::PARTS, 4},
                            {TABLE_TYPE::PARTS, 5}});
    // Hair 2 has the lowest number, 10, yet ends both cash orders because it isn't sold for cash.
    // Hairs 3, 4 and 5 tie at 20: figure M1 goes before M3, then the higher id first, which gives
    // 4, 3, 5. With game money chosen, 1 follows 3 by that same rule, its 50 cash playing no part.
    struct {
        ITEM_SORTRING_TYPE order;
        IdList ids;
    } cases[] = {{ITEM_SORTRING_TYPE::CASH_ASCENDING, {4, 3, 5, 1, 2}},
                 {ITEM_SORTRING_TYPE::CASH_DESCENDING, {1, 4, 3, 5, 2}},
                 {ITEM_SORTRING_TYPE::GAMEMONEY_ASCENDING, {2, 4, 3, 1, 5}},
                 {ITEM_SORTRING_TYPE::NEWEST, {4, 3, 2, 1, 5}}};
    for (const auto& [order, ids] : cases) {
        ItemList sorted = all;
        SortItems(sorted, [order](const ItemTableClass& item) {
            // The usual key decides only where the chosen keys are equal.
            return SortKeys{SortKey::Chosen(item, order), SortKey::Usual(item)};
        });
        EXPECT_EQ(Ids(sorted), ids) << EnumName(order);
    }
}

TEST(StyleChoice, AllStandsForEveryOtherOption) {
    using enum ItemFillterType;
    Choice<ItemFillterType> choice;
    choice.Begin({ALL, Face_Empty, Face_Facial});
    // Begin has chosen everything, so this takes one option away, and ALL goes with it.
    choice.Toggle(Face_Empty);
    EXPECT_FALSE(choice.Has(ALL) || choice.Has(Face_Empty) || choice.IsWhole());
    EXPECT_TRUE(choice.Has(Face_Facial));
    choice.Toggle(Face_Empty);
    EXPECT_TRUE(choice.Has(ALL) && choice.IsWhole());
    choice.Toggle(ALL);
    EXPECT_FALSE(choice.Has(ALL) || choice.Has(Face_Empty) || choice.Has(Face_Facial));
    choice.Toggle(Face_Empty);
    // From a partial choice ALL adds what is lacking; from a whole one, as above, it clears
    // everything.
    choice.Toggle(ALL);
    EXPECT_TRUE(choice.IsWhole());
}
