/*
 * Sends warehouse requests to the fixture's game server and compares what comes back over the
 * unit's events with what the server then holds. SetUp fills two warehouses and subscribes the
 * recorders before a test asks for anything. Lists are answered while the test pumps, but moves
 * wait in a list inside the unit, so a test about moves has to call the unit's Update itself.
 */
#include <gmock/gmock-matchers.h>

#include "request_fixture.h"
#include "requests/net_component_warehouse.h"
#include "server/items/warehouses.h"

namespace {

using testing::ElementsAre;
using Kind = WAREHOUSE_PACKET_TYPE;

class WarehouseTest : public RequestTest, public Lifetime {
protected:
    // The screen's own unit, which a frame of that screen drives.
    void SetUp() override {
        RequestTest::SetUp();
        Own<Local::Warehouses>().byIndex = {{1, {"옷장", {}}}, {2, {"", {}}}};
        // The calls below name this thing by its 7, 2014 and 55; with 56 in place of 55 they find
        // nothing.
        Own<Local::Warehouses>().byIndex[2].things.push_back({7, 0, 2014, 55});
        unit->OnUpdateItem.Add(this, &WarehouseTest::Moved);
        // Both directions write into the same list, so it tells the order of the answers and not
        // which way a thing went.
        unit->OnInvenToWareHouse.Add(this, &WarehouseTest::Answered);
        unit->OnWareHouseInInven.Add(this, &WarehouseTest::Answered);
    }
    void Moved(const WareHousePacketData& move) { moved.push_back(move.ItemId); }
    void Answered(bool isSuccess) { answers.push_back(isSuccess); }
    size_t Sent() const { return world.Game.Received(446).size(); }

    Request<NetComponent_WareHouse> unit = MakeRequest<NetComponent_WareHouse>();
    // Grows with OnUpdateItem, so a move that fails adds an answer but no item here.
    std::vector<int> moved;
    std::vector<bool> answers;
};

TEST_F(WarehouseTest, TheItemServiceReadsThemAll) {
    Routine reading = ItemManager::Func()->UpdateWareHouseInfo();
    ASSERT_TRUE(PumpUntil([&] { return !reading.IsRunning(); }));
    EXPECT_EQ(Inventory().GetWareHouseCount(TABLE_TYPE::ACCESSORY, 2014), 1);
    EXPECT_EQ(Sent(), 3u);
}

TEST_F(WarehouseTest, NamesAndTheOnesWithoutOne) {
    std::vector<std::string> names;
    struct Screen : Entity {
        std::vector<std::string>& names;
        explicit Screen(std::vector<std::string>& list) : names(list) {}
        void Show(const std::optional<std::vector<WareHouseInfo>>& list) {
            for (const WareHouseInfo& info : *list) names.push_back(info.WarehouseName);
        }
    } screen(names);
    unit->OnWareHouseAllList.Add(&screen, &Screen::Show);
    // One letter more than is kept: of 31 the list brings back 30. The rename goes out first, so
    // that the list already has it.
    unit->ReqModify(1, std::string(31, 'x'));
    unit->ReqAllList();
    ASSERT_TRUE(PumpUntil([&] { return names.size() == 2; }));
    // Warehouse 2 was stored with an empty name and is shown under one that ends in its number.
    EXPECT_THAT(names, ElementsAre(std::string(30, 'x'), testing::EndsWith("2")));
}

TEST_F(WarehouseTest, MovesGoOutOneAtATime) {
    constexpr int SHIRT = 4302;
    int slot = int(Own().Add(1, SHIRT).slot);
    EXPECT_TRUE(unit->ReqInvenToWarehouse(1, SHIRT, 1, slot));
    EXPECT_FALSE(unit->ReqInvenToWarehouse(1, SHIRT, 1, slot + 1)) << "the same touch";
    EXPECT_EQ(unit->GetListPacketData().size(), 1u);
    // The slot counts in the comparison: the same item in the next slot is a different move.
    EXPECT_TRUE(unit->CheckMovingPacket(Kind::INVEN_TO_WAREHOUSE, SHIRT, 1, slot, 0));
    EXPECT_FALSE(unit->CheckMovingPacket(Kind::INVEN_TO_WAREHOUSE, SHIRT, 1, slot + 1, 0));

    uint32_t firstRequest = unit->GetListPacketData().front().UID;
    auto frame = [&] {
        Engine::Step(0.1);
        unit->Update();
    };
    for (int i = 0; i < 3; ++i) frame();
    frame();
    unit->ReqWarehouseToInven(2, 2014, 7, 55);
    // The refused move has used up no UID, so this one follows directly on the first.
    EXPECT_EQ(unit->GetListPacketData().back().UID, firstRequest + 1);
    for (int i = 0; i < 4; ++i) frame();
    unit->ReqWarehouseToInven(2, 2014, 7, 56);  // isn't there
    ASSERT_TRUE(PumpUntil([&] {
        unit->Update();
        return answers.size() == 3;
    }));
    EXPECT_EQ(answers, (std::vector<bool>{true, true, false}));
    EXPECT_THAT(moved, ElementsAre(SHIRT, 2014));
    EXPECT_TRUE(unit->GetListPacketData().empty());
    EXPECT_EQ(Own<Local::Warehouses>().byIndex[1].things.size(), 1u);
    EXPECT_TRUE(Own().Find(7, 2014));
}

// A list that promises more than the message holds.
TEST_F(WarehouseTest, ACountTooHighIsNotTrusted) {
    std::vector<size_t> sizes;
    struct Screen : Entity {
        std::vector<size_t>& sizes;
        explicit Screen(std::vector<size_t>& list) : sizes(list) {}
        void Show(int, const std::optional<std::vector<WareHouseData>>& list) { sizes.push_back(list->size()); }
    } screen(sizes);
    unit->OnWareHouseList.Add(&screen, &Screen::Show);
    // The count of 4,000,000,000 still fits into 32 bits, but the bytes after it are enough for
    // one entry, and that one has to reach the screen.
    world.Game.On(446, [](ServerSession& session, BodyReader) { session.Send(447, BodyWriter().U8(3).U8(1).U32(2).U32(4'000'000'000).U64(5).U8(7).U32(2014)); });
    unit->ReqWareHouseList(2);
    ASSERT_TRUE(PumpUntil([&] { return sizes.size() == 1; }));
    EXPECT_EQ(sizes[0], 1u);
}

}  // namespace
