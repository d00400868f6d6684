/*
 * Checks the list of pieces that a CoordinateObject hands out for a look, and what takes the place
 * of those that are sold out.
 */
#include "avatar/wardrobe/coordinate_object.h"

#include <gtest/gtest.h>

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "support/avatar_bench.h"

TEST(LookToShop, TheUsualStandsInForWhatIsSoldOut) {
    constexpr int TUNIC = 1302, USUAL_TUNIC = 1301, HAT = 2001, WINGS = 2010, BODY = 301;
    AvatarBench stage;
    ItemTable& items = *ItemManager::Item();
    FigureChar look = AvatarBench::UsualLook(FIGURE::M1);
    look.SetPart(TUNIC);
    look.AddAcc(HAT);
    look.AddAcc(WINGS);
    ASSERT_EQ(items.GetFigureID(FIGURE::M1), BODY);
    Ref<CoordinateObject> carrier = Scene::Create("Coordinate").Add<CoordinateObject>();
    carrier->SetFigure(look);
    auto ids = [&] {
        std::vector<int> list;
        for (const auto& item : carrier->GetAllEquip()) list.push_back(item->ID);
        return list;
    };
    // The order is fixed: hair, face, tunic, two more parts, set, body and then the accessories. A
    // look without a set keeps -1 in the sixth place.
    EXPECT_EQ(ids(), (std::vector{1201, 1101, TUNIC, 1401, 1501, -1, BODY, HAT, WINGS}));

    for (ItemInfo* info : {items.GetItemInfo(TABLE_TYPE::PARTS, TUNIC), items.GetItemInfo(TABLE_TYPE::ACCESSORY, HAT),
                           items.GetItemInfo(TABLE_TYPE::GENERAL, BODY)})
        info->Condition = ITEM_CONDITION::SOLDOUT;
    // The look isn't set again, so the conditions are read at each call. A sold-out tunic gives
    // way to the usual one, a hat drops out, and the body stays.
    EXPECT_EQ(ids(), (std::vector{1201, 1101, USUAL_TUNIC, 1401, 1501, -1, BODY, WINGS}));

    int set = items.GetSetItem().begin()->first;
    look.m_Set = set;
    carrier->SetFigure(look);
    EXPECT_EQ(ids()[5], set);
    // A sold-out set leaves 0 in its place, unlike the -1 of a look that has none.
    items.GetItemInfo(TABLE_TYPE::SET, set)->Condition = ITEM_CONDITION::SOLDOUT;
    EXPECT_EQ(ids()[5], 0);
}
