/*
 * Checks two rules of alchemy against small made-up item tables: what an item yields when taken
 * apart, and which owned copies may go into a mixture. Both tests fill the tables, call Start, and
 * then walk through a list of cases whose text labels any failure. The first changes prices in the
 * tables from case to case; the second sets up one inventory and only asks questions of it.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "data/item_fixture.h"
#include "requests/shop/net_component_item_delete.h"
#include "shop/alchemy/alchemy_yield.h"
#include "shop/alchemy/recipe_material.h"

using testing::ElementsAreArray;

namespace {

constexpr int HAIR_DUST = 63, SHOE_DUST = 57, PAINT = 173, STONE = 430;

class AlchemyRules : public ItemTest {
protected:
    static void AddMaterials() {
        for (int id : {HAIR_DUST, SHOE_DUST, PAINT, STONE})
            Add<MaterialInfo>(Reader::dicMaterialTable, id, [](MaterialInfo& row) { row.SingleLimit = 3; });
    }
};

}  // namespace

TEST_F(AlchemyRules, WhatAnItemYieldsDependsOnKindPriceAndPeriod) {
    AddMaterials();
    AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    AddPart(2, PARTS_TYPE::PART_FACE, GENDER::MALE);
    AddPart(3, PARTS_TYPE::PART_SHOES, GENDER::MALE);
    AddAccessory(4, ACCESSORY_TYPE::BALLOON);
    AddAccessory(5, ACCESSORY_TYPE::HEAD_TOP);
    AddAccessory(6, ACCESSORY_TYPE::PET);
    Start();
    constexpr auto CASH = PRICE_TYPE::CASH, BEAT = PRICE_TYPE::GAMEMONEY;
    const std::string FOR_GOOD = ItemTableClass::Unlimited, EVERYONES = ItemTableClass::Default;
    struct Case {
        const char* what;
        TABLE_TYPE type;
        int id;
        PRICE_TYPE paidIn;
        int price;
        std::string until;
        std::vector<std::pair<int, int>> yields;
    };
    // The rows fit one paint for each full 5000 of the cash price: 4999 gives none, 5000 and 9999
    // give one, 12000 gives two. Dust comes three at a time whatever the price, and the face has
    // none of its own. The pet gives its stone even though it was paid for in beat.
    const Case cases[] = {
        {"hair for cash", TABLE_TYPE::PARTS, 1, CASH, 12000, FOR_GOOD, {{HAIR_DUST, 3}, {PAINT, 2}}},
        {"the least for paint", TABLE_TYPE::PARTS, 3, CASH, 5000, EVERYONES, {{SHOE_DUST, 3}, {PAINT, 1}}},
        {"too cheap for paint", TABLE_TYPE::PARTS, 3, CASH, 4999, FOR_GOOD, {{SHOE_DUST, 3}}},
        {"a face", TABLE_TYPE::PARTS, 2, CASH, 9999, FOR_GOOD, {{PAINT, 1}}},
        {"for beat", TABLE_TYPE::PARTS, 1, BEAT, 12000, FOR_GOOD, {}},
        {"rented", TABLE_TYPE::PARTS, 1, CASH, 12000, "2024/07/01-00:00:00:000", {}},
        {"a balloon", TABLE_TYPE::ACCESSORY, 4, CASH, 12000, FOR_GOOD, {}},
        {"a hat", TABLE_TYPE::ACCESSORY, 5, CASH, 12000, FOR_GOOD, {{PAINT, 2}}},
        {"a pet", TABLE_TYPE::ACCESSORY, 6, BEAT, 100, FOR_GOOD, {{STONE, 1}}},
    };
    // Item 1 is owned three times over, so each case gets a fresh slot.
    int slot = 0;
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        // This is the table's own row, shared by all cases with the same id. Each case therefore
        // has to set both the currency and the price before it asks, or it would see those of an
        // earlier one.
        ItemInfo& info = *ItemManager::Item()->GetItemInfo(each.type, each.id);
        info.PriceType = each.paidIn;
        info.PriceIndefinite = each.price;
        std::vector<std::pair<int, int>> yields;
        for (const AlchemyYield& yield : AlchemyYield::Of(*Own(each.type, each.id, ++slot, false, each.until)))
            yields.emplace_back(yield.material->ID, yield.count);
        // The order counts too: dust comes before paint.
        EXPECT_THAT(yields, ElementsAreArray(each.yields));
    }
    EXPECT_EQ(AlchemyYield::GetCountAlchemyItemRemove(eItemDelectType::POWERSTONE, TABLE_TYPE::ACCESSORY, 6), 0);
    EXPECT_EQ(AlchemyYield::GetCountAlchemyItemRemove(eItemDelectType::PAINT, TABLE_TYPE::QUEST, 1), 0);
}

TEST_F(AlchemyRules, OnlySpareCopiesThatLastGoIntoAMixture) {
    AddMaterials();
    for (int id : {1, 2, 3, 4}) AddPart(id, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    AddPart(5, PARTS_TYPE::PART_SHOES, GENDER::MALE);
    Start();
    PlayerInfo& player = Scene::Create("player").Add<PlayerInfo>();
    player.m_FigureSlot = std::make_shared<FigureChar_Slot>();
    // These are inventory slots, not item ids: 12 is the second copy of item 1 below, and 51 the
    // first copy of item 5.
    player.m_FigureSlot->SetPartSlot(PARTS_TYPE::PART_HAIR, 12);
    player.m_FigureSlot->SetPartSlot(PARTS_TYPE::PART_SHOES, 51);
    const std::string TOMORROW = "2024/06/16-12:00:00:000";
    // SlotNum is set here as well because the cases compare the slot that a mixture would take
    // from.
    auto own = [](int id, int slot, const std::string& until = ItemTableClass::Unlimited) {
        Own(TABLE_TYPE::PARTS, id, slot, false, until)->SlotNum = slot;
    };
    own(1, 11);
    own(1, 12);  // worn, behind a spare one
    own(2, 21, TOMORROW);
    own(3, 31, TOMORROW);
    own(3, 32);
    own(5, 51);  // worn, before a spare one
    own(5, 52);
    // For a material the last text is the size of the stack, not an end date, which is why 7 are
    // enough below and 8 are not.
    auto stack = Own(TABLE_TYPE::MATERIAL, PAINT, 5, false, "7");
    struct Case {
        const char* what;
        TABLE_TYPE type;
        int id, needed;
        eEMPTY_TYPE state;
        int slot;
    };
    // IsEnough and GetReqMatData may differ. For item 5 the worn copy in slot 51 comes first, so
    // the state is EQUIP, yet the data already points at the spare one in 52. For item 1 one copy
    // is enough from slot 11, but two would need the worn one, so there is no data. Copies with an
    // end date don't count at all: item 2 ends in COUNT, while item 3 goes on to slot 32.
    const Case cases[] = {
        {"the spare one", TABLE_TYPE::PARTS, 1, 1, eEMPTY_TYPE::CLEAN, 11},
        {"both", TABLE_TYPE::PARTS, 1, 2, eEMPTY_TYPE::EQUIP, -1},
        {"past the worn one", TABLE_TYPE::PARTS, 5, 1, eEMPTY_TYPE::EQUIP, 52},
        {"rented", TABLE_TYPE::PARTS, 2, 1, eEMPTY_TYPE::COUNT, -1},
        {"past a rented one", TABLE_TYPE::PARTS, 3, 1, eEMPTY_TYPE::CLEAN, 32},
        {"none", TABLE_TYPE::PARTS, 4, 1, eEMPTY_TYPE::COUNT, -1},
        {"of a stack", TABLE_TYPE::MATERIAL, PAINT, 7, eEMPTY_TYPE::CLEAN, 5},
        {"more than a stack", TABLE_TYPE::MATERIAL, PAINT, 8, eEMPTY_TYPE::COUNT, -1},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        RecipeMaterial material{ItemManager::Item()->GetItemInfo(each.type, each.id), each.needed};
        EXPECT_EQ(material.IsEnough(), each.state);
        auto data = material.GetReqMatData();
        // No data stands as -1, which no case uses as a real slot.
        EXPECT_EQ(data ? data->itemSlot : -1, each.slot);
    }
}
