/*
 * Drives the item service through ItemManager and checks its inventory, cart and quest books
 * against a small catalogue. A test fills the catalogue's tables, starts the service, and then
 * hands over owned items with Own. Results are read back from the inventory and cart tables, from
 * the entries themselves, or from catalogue rows, which hold the owned and cart counts and the
 * chosen day. The cart and quest book fixtures fill and start in their constructors, so their
 * tests begin with a running service.
 */
#include "avatar/model/figure_char.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "data/item_fixture.h"
#include "social/quest_book.h"

class InventoryTest : public ItemTest {};

// Copies are told apart by slot. Slot 3 comes twice but counts once, so slots 3 and 9 make a count
// of 2. Item 99 has no catalogue row, so its slot 4 stays unknown and GetID answers -1.
TEST_F(InventoryTest, KeepsCopiesBySlotAndCountsThem) {
    PartsInfo& part = AddPart(7, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    Start();
    InventoryTable& inventory = *ItemManager::Inventory();
    Own(TABLE_TYPE::PARTS, 7, 3);
    Own(TABLE_TYPE::PARTS, 7, 9);
    Own(TABLE_TYPE::PARTS, 7, 3);
    Own(TABLE_TYPE::PARTS, 99, 4);
    EXPECT_EQ(inventory.GetItemCount(TABLE_TYPE::PARTS, 7), 2);
    EXPECT_EQ(part.inventoryCount, 2);
    EXPECT_EQ(inventory.GetID(TABLE_TYPE::PARTS, 9), 7);
    EXPECT_EQ(inventory.GetID(TABLE_TYPE::PARTS, 4), -1);
    // The last argument is a slot that the caller would like. Slot 3 is held and comes back as it
    // is. Slot 5 isn't, so the answer falls back to 9, another copy of the same item. An item
    // without copies gives -1.
    EXPECT_EQ(inventory.GetSlotNum(TABLE_TYPE::PARTS, 7, 3), 3);
    EXPECT_EQ(inventory.GetSlotNum(TABLE_TYPE::PARTS, 7, 5), 9);
    EXPECT_EQ(inventory.GetSlotNum(TABLE_TYPE::PARTS, 8, 5), -1);

    // The total takes in the warehouses and the cart.
    inventory.SetWareHouseItem(1, {{1, 5, 1, 7}, {1, 6, 1, 7}});
    // Two rows in the first warehouse and one here, with the two own copies, give InvenCount 5.
    // The cart's one makes TotalCount 6. A row ends with the item's id.
    inventory.SetWareHouseItem(2, {{2, 8, 1, 7}});
    part.CartCount = 1;
    EXPECT_EQ(part.InvenCount(), 5);
    EXPECT_EQ(part.TotalCount(), 6);
    EXPECT_TRUE(inventory.CheckWareHouse(TABLE_TYPE::PARTS, 7));
    // Showing a warehouse with no rows is enough to turn CheckWareHouse false, although the rows
    // set for the first two named item 7.
    inventory.SetWareHouseItem(3, {});
    EXPECT_FALSE(inventory.CheckWareHouse(TABLE_TYPE::PARTS, 7)) << "only the warehouse on show";

    // The count on the catalogue row has to fall together with the table, because other code reads
    // it from the row without asking the inventory.
    inventory.RemoveInven(TABLE_TYPE::PARTS);
    EXPECT_EQ(part.inventoryCount, 0);
    EXPECT_EQ(inventory.GetItemCount(TABLE_TYPE::PARTS, 7), 0);
}

// Follows what the inventory works out while items arrive: the slots of the basic parts of a
// figure, the slots that are worn, and the figures owned. It then sends the lists again, to see
// which of these are reset at once and which last until new items come.
TEST_F(InventoryTest, NotesWornItemsAndBodyTypes) {
    AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE, ITEM_CONDITION::BASIC, FIGURE::M3);
    AddPart(2, PARTS_TYPE::PART_HAIR, GENDER::MALE, ITEM_CONDITION::DEFAULT, FIGURE::M3);
    AddPart(3, PARTS_TYPE::PART_HAIR, GENDER::MALE, ITEM_CONDITION::BASIC, FIGURE::COMMON);
    // COMMON figure, so that wearing these brooches doesn't speak for a figure other than the M3
    // of the worn hair.
    for (int id : {10, 11}) AddAccessory(id, ACCESSORY_TYPE::BROOCH).Figure = FIGURE::COMMON;
    Add<GeneralInfo>(Reader::dicGeneralInfos, 20, [](GeneralInfo& item) { item.FileName = "Bone_male2"; });
    Add<GeneralInfo>(Reader::dicGeneralInfos, 21, [](GeneralInfo& item) { item.FileName = "Bone_male4"; });
    ItemTable& items = Start();
    InventoryTable& inventory = *ItemManager::Inventory();
    // Held through the whole test. The later expectations read this same pointer, so they pass
    // only if the inventory changes the record in place and doesn't put a new one in its stead.
    auto record = inventory.m_UsedItemSlot;
    EXPECT_EQ(items.GetDefaultFigureInfoSlot(FIGURE::M3).m_HairSlot, -1);
    Own(TABLE_TYPE::PARTS, 1, 5);
    EXPECT_EQ(items.GetDefaultFigureInfoSlot(FIGURE::M3).m_HairSlot, 5) << "the parts may come later than the question";
    Own(TABLE_TYPE::PARTS, 2, 6, true);
    // Part 3 is BASIC too but of figure COMMON, so it must not push slot 5 out of the defaults of
    // M3. Part 2 above is of M3 but not BASIC, so it changes the worn slot to 6 and leaves the
    // default alone.
    Own(TABLE_TYPE::PARTS, 3, 7);
    EXPECT_EQ(inventory.GetDefaultPartsSlot(FIGURE::M3).m_HairSlot, 5);
    EXPECT_EQ(record->m_HairSlot, 6);
    EXPECT_EQ(record->m_Figure, FIGURE::M3);
    Own(TABLE_TYPE::ACCESSORY, 10, 1, true);
    Own(TABLE_TYPE::ACCESSORY, 11, 2, true);
    EXPECT_EQ(inventory.GetUsedBroochSlotNumber(), 1) << "the first one of a place stays";
    // Owning a figure is read from the general item's FileName: "Bone_male2" stands for
    // FIGURE::M2, so slot 4 is found by the figure alone.
    Own(TABLE_TYPE::GENERAL, 20, 4);
    EXPECT_EQ(inventory.GetSlotNum(FIGURE::M2), 4);
    EXPECT_TRUE(inventory.isHavingFigure(FIGURE::M2));

    // Removing the general items doesn't take the figures away at once. Between the removal and
    // the next item the player would otherwise seem to own none, so M2 stays until item 21
    // arrives.
    inventory.RemoveInven(TABLE_TYPE::PARTS);
    inventory.RemoveInven(TABLE_TYPE::GENERAL);
    EXPECT_TRUE(inventory.isHavingFigure(FIGURE::M2)) << "until the list has come again";
    Own(TABLE_TYPE::GENERAL, 21, 8);
    // After the removal the worn hair is forgotten (-1), yet the worn figure M3 and the default
    // hair slot 5 outlive it.
    EXPECT_EQ(record->m_HairSlot, -1);
    EXPECT_EQ(record->m_Figure, FIGURE::M3);
    EXPECT_EQ(inventory.GetDefaultPartsSlot(FIGURE::M3).m_HairSlot, 5);
    EXPECT_FALSE(inventory.isHavingFigure(FIGURE::M2)) << "it has been given up";
    // M2 comes back in another slot, and the new number 9 must replace the old 4.
    Own(TABLE_TYPE::GENERAL, 20, 9);
    EXPECT_EQ(inventory.GetSlotNum(FIGURE::M2), 9);

    EXPECT_FALSE(inventory.IsRequestedFigure(FIGURE::F4));
    // Two requests in a row, to see that the second doesn't overwrite the first. InitRequestFigure
    // then forgets them.
    inventory.RequestFigure(FIGURE::F4);
    inventory.RequestFigure(FIGURE::F4T);
    EXPECT_TRUE(inventory.IsRequestedFigure(FIGURE::F4));
    inventory.InitRequestFigure();
    EXPECT_FALSE(inventory.IsRequestedFigure(FIGURE::F4));
}

// When several copies of one item are owned, GetInvenItem picks by a rule that depends on the
// table: readiness for blueprints, the newest for couple items, and a matching expiration where
// the caller gives one.
TEST_F(InventoryTest, ChoosesAmongCopiesByKind) {
    Add<BlueprintInfo>(Reader::dicBluePrintTable, 1);
    Add<CoupleInfo>(Reader::dicCoupleItemTable, 1);
    AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE);
    Start();
    InventoryTable& inventory = *ItemManager::Inventory();
    auto waiting = Own(TABLE_TYPE::BLUEPRINT, 1, 1), ready = Own(TABLE_TYPE::BLUEPRINT, 1, 2),
         later = Own(TABLE_TYPE::BLUEPRINT, 1, 3);
    // The fixture's clock stands at noon on 15 June 2024. The first copy is thus a day short of
    // its time and the second a day past it, so the second one is chosen although it isn't the
    // last.
    waiting->NextDiyTime = "2024/06/16-12:00:00:000";
    ready->NextDiyTime = "2024/06/14-12:00:00:000";
    EXPECT_EQ(inventory.GetInvenItem(TABLE_TYPE::BLUEPRINT, 1), ready);
    // With all three copies waiting for the same moment none is ready, and the last one, slot 3,
    // is taken.
    ready->NextDiyTime = later->NextDiyTime = waiting->NextDiyTime;
    EXPECT_EQ(inventory.GetInvenItem(TABLE_TYPE::BLUEPRINT, 1), later);
    Own(TABLE_TYPE::COUPLE, 1, 1);
    auto newest = Own(TABLE_TYPE::COUPLE, 1, 2);
    EXPECT_EQ(inventory.GetInvenItem(TABLE_TYPE::COUPLE, 1), newest);

    Own(TABLE_TYPE::PARTS, 1, 1, false, "2024-07-01");
    auto dated = Own(TABLE_TYPE::PARTS, 1, 2, false, "2024-08-01");
    EXPECT_EQ(inventory.GetInvenItem(TABLE_TYPE::PARTS, 1, "2024-08-01"), dated);
    // Both copies so far have an end date. The two added next, one with the Unlimited expiration
    // and one with Default, both count as without end, which makes 2.
    EXPECT_TRUE(inventory.GetInfiniteItem(TABLE_TYPE::PARTS, 1).empty());
    Own(TABLE_TYPE::PARTS, 1, 3);
    Own(TABLE_TYPE::PARTS, 1, 4, false, ItemTableClass::Default);
    EXPECT_EQ(inventory.GetInfiniteItem(TABLE_TYPE::PARTS, 1).size(), 2u);
}

// One item of each kind goes in, so that each tab shows by its ids what it takes and what it
// leaves to the others. The ids are compared as lists, so the order within a tab is tested as
// well.
TEST_F(InventoryTest, CutsTheClosetsTabs) {
    using enum ACCESSORY_TYPE;
    for (auto [id, type] : {std::pair(1, EFFECT), {2, PET}, {3, DUALRIDING}, {4, BROOCH}, {5, SKIN}, {6, HEAD_TOP}})
        AddAccessory(id, type);
    // Being premium moves item 3 into the premium tab, where it follows the general item 10.
    Reader::dicAccInfos.at(3)->Premium = 1;
    AddAccessory(7, HEAD_TOP).Condition = ITEM_CONDITION::BASIC;
    Add<GeneralInfo>(Reader::dicGeneralInfos, 10, [](GeneralInfo& item) { item.GeneralItemType = "Premium"; });
    Add<GeneralInfo>(Reader::dicGeneralInfos, 11);
    // Added and owned as 30 before 20, while the trade tab is expected to give 20 before 30. The
    // order must therefore come from sorting and not from arrival.
    for (int id : {30, 20})
        Add<MaterialInfo>(Reader::dicMaterialTable, id, [](MaterialInfo& item) { item.IsTradeEnable = true; });
    Add<BlueprintInfo>(Reader::dicBluePrintTable, 5, [](BlueprintInfo& item) { item.IsTradeEnable = true; });
    // A material counts as a jewel when this table has its id, so 20 is one and 30 isn't.
    Reader::dicJewelTable = {{20, std::make_shared<JewelInfo>()}};
    Start();
    InventoryTable& inventory = *ItemManager::Inventory();
    for (int id = 1; id <= 7; ++id) Own(TABLE_TYPE::ACCESSORY, id, id);
    for (int id : {10, 11}) Own(TABLE_TYPE::GENERAL, id, id);
    for (int id : {30, 20}) Own(TABLE_TYPE::MATERIAL, id, id, false, "3");
    Own(TABLE_TYPE::BLUEPRINT, 5, 1);
    // A second copy of blueprint 5, with an end date. The trade tab still lists 5 once.
    Own(TABLE_TYPE::BLUEPRINT, 5, 2, false, "2024-07-01");

    // Effects and head items share this tab, and the BASIC item 7 is in it too. Pet, dual riding,
    // brooch and skin stay out.
    EXPECT_EQ(Ids(inventory.GetAccItem()), (IdList{1, 6, 7}));
    EXPECT_EQ(Ids(inventory.GetPremiumItem()), (IdList{10, 3}));
    // The argument selects a group of brooches. Item 4 belongs to group 0, and group 1 comes back
    // empty.
    EXPECT_EQ(Ids(inventory.GetBroochItem(0)), (IdList{4}));
    EXPECT_EQ(Ids(inventory.GetBroochItem(1)), (IdList{}));
    EXPECT_EQ(Ids(inventory.GetGeneralItem()), (IdList{11}));
    EXPECT_EQ(Ids(inventory.GetJewelItem()), (IdList{20}));
    EXPECT_EQ(Ids(inventory.GetTradeEnableItem()), (IdList{20, 30, 5}));

    // The warehouse screen shows what is stored beside what could be.
    inventory.SetWareHouseItem(1, {{1, 1, 7, 6}, {1, 2, 7, 5}, {1, 3, 7, 7}, {1, 4, 8, 11}, {1, 5, 7, 1}});
    // Items 1 and 6 are stored and owned, so each comes twice, once from either side. Skin 5 and
    // the BASIC item 7 are stored as well but left out.
    auto tab = inventory.GetWareHouseItem(FILTER_TYPE::ACCESSORY);
    EXPECT_EQ(Ids(tab), (IdList{1, 1, 6, 6}));
    // Works on the list it is given: item 1 is an EFFECT, so both its entries go and the two of
    // item 6 remain.
    EXPECT_EQ(Ids(inventory.GetExceptEffectItem(tab, true)), (IdList{6, 6}));
    // General item 11 and skin 5 are both stored and owned, and their tabs are empty all the same.
    EXPECT_TRUE(inventory.GetWareHouseItem(FILTER_TYPE::GENERAL).empty());
    EXPECT_TRUE(inventory.GetWareHouseItem(FILTER_TYPE::SKIN).empty());
    EXPECT_EQ(Ids(inventory.GetWareHouseItem(FILTER_TYPE::BLUEPRINT)), (IdList{5}));
}

// Checks the numbers that lists are sorted by. An entry for which a value makes no sense gets an
// extreme number that puts it at the end, so the sorting needs no special case.
TEST_F(InventoryTest, EntriesSortByPriceAndKind) {
    PartsInfo& part = AddPart(1, PARTS_TYPE::PART_TUNIC, GENDER::MALE, ITEM_CONDITION::DEFAULT, FIGURE::M1T);
    part.PriceType = PRICE_TYPE::GAMEMONEY;
    part.PriceDay = 30;
    Reader::dicJewelTable = {{5, std::make_shared<JewelInfo>()}};
    Reader::dicJewelTable.at(5)->GradeType = GRADE_TYPE::HIGH;
    Start();
    ItemTableClass item(TABLE_TYPE::PARTS, 1), unknown(TABLE_TYPE::PARTS, 9), jewel(TABLE_TYPE::MATERIAL, 5);
    constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    EXPECT_EQ(item.GameMoney_D(), 30);
    // The part is priced in game money, so it has no cash price. Cash_D gives the lowest int and
    // Cash_A the highest: it lands last both in a falling sort by the first and in a rising sort
    // by the second.
    EXPECT_EQ(item.Cash_D(), lowest);
    EXPECT_EQ(item.Cash_A(), highest);
    EXPECT_EQ(item.WeightValueByFigure(), 5);
    EXPECT_EQ(item.WeightValueByParts(), 4);
    // Item 9 has no catalogue row. Its weights and condition must still have values, since such
    // entries can be sorted with the rest.
    EXPECT_EQ(unknown.WeightValueByFigure(), 6);
    EXPECT_EQ(unknown.Condition(), ITEM_CONDITION::DEFAULT);
    EXPECT_EQ(unknown.WeightValueByNewest(), 4);
    EXPECT_EQ(jewel.WeightValueByGrade(), 1);
    // A part has no jewel grade and sorts behind graded jewels, whose HIGH weighs 1.
    EXPECT_EQ(item.WeightValueByGrade(), highest);

    // The same part offered under other terms. The entry has to take its price from this row, 8 in
    // cash, and not the 30 in game money of the catalogue.
    auto row = std::make_shared<FamItemInfo>();
    row->TableType = TABLE_TYPE::PARTS;
    row->SubID = 1;
    row->PriceType = PRICE_TYPE::CASH;
    row->PriceDay = 8;
    row->FamLevel = 3;
    ItemTableClass offer(row);
    EXPECT_EQ(offer.Cash_D(), 8);
    EXPECT_EQ(offer.GameMoney_D(), lowest);
    EXPECT_EQ(offer.FamLevelWeight(), 3);
    // Without such a row there is no level to go by, and 100 places the entry behind the offer's
    // 3.
    EXPECT_EQ(item.FamLevelWeight(), 100);
    // As a signed 32-bit number 0xfffffffe is -2, and SlotNum comes out as the positive 2.
    EXPECT_EQ(ItemTableClass(TABLE_TYPE::PARTS, 1, true, 0xfffffffeull).SlotNum, 2);
}

class CartTest : public ItemTest {
protected:
    // Both parts are in the catalogue before Start, so entries made by Put find their rows.
    CartTest() {
        Scene::Create("EventHub").Add<EventHub>();
        for (int id : {1, 2}) AddPart(id, PARTS_TYPE::PART_HAIR, GENDER::MALE);
        Start();
    }
    // The coupon is set before AddCart, which then sees which one the entry asks for. The returned
    // entry is the one in the cart, so tests can read the number and the coupon that the cart
    // gives it.
    static std::shared_ptr<ItemTableClass> Put(int id, std::shared_ptr<CouponInfo> coupon = nullptr) {
        auto item = std::make_shared<ItemTableClass>(TABLE_TYPE::PARTS, id);
        item->SetCouponInfo(coupon);
        ItemManager::Cart()->AddCart(item);
        return item;
    }
    // Slot 0 plays the part of "no coupon" in these tests; other slots are real coupons that one
    // entry can reserve.
    static std::shared_ptr<CouponInfo> Coupon(int slot) {
        auto coupon = std::make_shared<CouponInfo>();
        coupon->Slot = slot;
        ItemManager::Inventory()->AddDiscountCoupon(coupon);
        return coupon;
    }
};

TEST_F(CartTest, KeepsEntriesNewestFirstUnderNumbersOfTheirOwn) {
    CartTable& cart = *ItemManager::Cart();
    // The entries get the numbers 0, 1 and 2. Part 1 is in the cart twice, and the lookup below
    // finds the newer one, 2.
    Put(1), Put(2), Put(1);
    EXPECT_EQ(cart.GetCartSlotID(TABLE_TYPE::PARTS, 1), 2);
    cart.RemoveCart(1);
    // No entry has this number, and the call must change nothing.
    cart.RemoveCart(77);
    EXPECT_EQ(cart.ItemCount(), 2);
    // Numbers aren't used again. Counting the two entries left would give 2, which is still taken,
    // so the new one gets 3.
    EXPECT_EQ(Put(2)->CartSlotID, 3);
    EXPECT_EQ(cart.GetItemList().front()->CartSlotID, 3);
    // The day is kept on the catalogue row of the part, so it is checked there. The unknown number
    // 77 after it must not disturb it.
    cart.ChangeSelectDay(0, DAY::Day7);
    cart.ChangeSelectDay(77, DAY::Day30);
    EXPECT_EQ(ItemManager::Item()->GetPartsItem(1)->SelectDay, DAY::Day7);
}

TEST_F(CartTest, ReservesCouponsWhileEntriesHoldThem) {
    CartTable& cart = *ItemManager::Cart();
    Put(1);
    // No coupon exists yet, not even the one in slot 0 that removal would otherwise give back to
    // the entry.
    cart.RemoveCart(0);  // without any coupon at all
    auto none = Coupon(0), five = Coupon(5);
    auto plain = Put(1);
    // An entry put in without a coupon is given the one of slot 0. That one is never used up: it
    // stays available although this entry holds it.
    EXPECT_EQ(plain->CouponInfo(), none);
    EXPECT_TRUE(cart.EnableCoupon(0));
    auto first = Put(1, five);
    Put(2, five);
    EXPECT_FALSE(cart.EnableCoupon(5));
    // Removal frees coupon 5 and sets the removed entry back to the slot 0 coupon, so that an
    // entry kept by someone else doesn't go on claiming it.
    cart.RemoveCart(first->CartSlotID);
    EXPECT_TRUE(cart.EnableCoupon(5));
    EXPECT_EQ(first->CouponInfo(), none);
}

class QuestBookTest : public ItemTest {
protected:
    QuestBookTest() {
        Scene::Create("EventHub").Add<EventHub>();
        for (int id : {1, 2}) Add<QuestBookInfo>(Reader::dicQuestBookTable, id);
        Reader::dicQuestBookTable.at(2)->Type = "Map";
        // Book 1 has three quests that each need a count of 5. The tests work out the rates from
        // these numbers.
        for (uint32_t quest : {10, 11, 12}) {
            auto row = std::make_shared<QuestBookQuest>();
            row->QuestCount = 5;
            Reader::dicQuestBookQuestTable[1][quest] = row;
        }
        Start();
    }
    ItemManager& Books() { return *ItemManager::Func(); }
};

// Takes one book from arrival to completion. Messages about an unknown book or quest are mixed in,
// and none of them may change the result.
TEST_F(QuestBookTest, CountsQuestsUntilTheBookIsComplete) {
    Books().RecvQuestBook(1, 100, false, 1, "");
    Books().RecvQuestBook(99, 101, false, 1, "");  // of a book that the catalogue lacks
    Books().RecvQuestBookTotalQuestList(101, 10, 5, 0);
    // A book is put on in two steps: the request notes which one, and the server's yes carries it
    // out.
    Books().RequestQuestBookState(1, 100, false);
    Books().RecvQuestBookState(true);
    const QuestBook& book = *Books().GetEquipQuestBook();
    EXPECT_EQ(book.idNumber, 100u);
    Books().RecvQuestBookCounting(10, 5);
    // One quest of three is done: 100 / 3, cut to 33.
    EXPECT_EQ(book.achivementRate, 33);
    // Quest 99 isn't in the book. After it, quest 11 reaches 4 of 5, which doesn't count as done
    // either, so the rate stays 33.
    Books().RecvQuestBookCounting(99, 5);
    Books().RecvQuestBookEquipQuestList(100, 11, 4, 0);
    EXPECT_EQ(book.achivementRate, 33);
    // 6 is over the 5 that are needed and counts as done. With quest 12 open the state is still 2;
    // the third finished quest makes it 3.
    Books().RecvQuestBookCounting(11, 6);
    EXPECT_EQ(Books().GetEquipQuestBookState(), 2);
    Books().RecvQuestBookCounting(12, 5);
    EXPECT_EQ(Books().GetEquipQuestBookState(), 3);
    // The same book sent again replaces the state worked out here with the server's 4.
    Books().RecvQuestBook(1, 100, true, 4, "");
    EXPECT_EQ(Books().GetEquipQuestBookState(), 4);
}

// An answer carries just yes or no, so it has to belong to the oldest open request. Three requests
// go out before the first answer, each for another book.
TEST_F(QuestBookTest, AppliesEveryAnswerToItsOwnRequest) {
    Books().RecvQuestBook(1, 100, true, 1, "");
    Books().RecvQuestBook(2, 200, false, 1, "");
    Books().RecvQuestBook(1, 300, false, 4, "");
    // With no request open there is nothing to apply this to. It must not be saved up for the next
    // request either.
    Books().RecvQuestBookState(true);  // nobody asked
    Books().RequestQuestBookState(1, 200, false);
    Books().RequestQuestBookState(2, 300, false);
    Books().RequestQuestBookState(3, 100, false);
    Books().RecvQuestBookState(true);
    EXPECT_EQ(Books().GetEquipQuestBook()->idNumber, 200u);
    // The first answer put on book 200 and must leave the other two requests waiting, so 300 is
    // still there until the second yes.
    EXPECT_TRUE(Books().GetQuestBookList().contains(100));
    EXPECT_TRUE(Books().GetQuestBookList().contains(300));
    Books().RecvQuestBookState(true);
    EXPECT_FALSE(Books().GetQuestBookList().contains(300));
    // A no drops the third request, and book 100 stays.
    Books().RecvQuestBookState(false);
    EXPECT_TRUE(Books().GetQuestBookList().contains(100));

    // Books 100 and 200 are left, yet the filter gives one book for true and none for false, so
    // the two calls don't share out all owned books between them.
    EXPECT_EQ(Books().FilterBooklist(true).size(), 1u);
    EXPECT_TRUE(Books().FilterBooklist(false).empty());
    // With true as the last argument the same request takes the worn book off. Without a book the
    // state reads 1, not an error.
    Books().RequestQuestBookState(1, 200, true);
    Books().RecvQuestBookState(true);
    EXPECT_EQ(Books().GetEquipQuestBook(), nullptr);
    EXPECT_EQ(Books().GetEquipQuestBookState(), 1);
}
