/*
 * Checks that what the game server says about a player ends up in PlayerInfo and in the inventory.
 * A refetch started with Ask goes out as message 305, its data comes back as 306, and
 * ItemManager::m_isNowUpdating holds until the waiting refetches are done. Some tests let the
 * sample server answer from the account's belongings; others put their own handler on 305 or push
 * a 306 with Tell. In both messages one byte names the kind of data, with the same number for
 * request and answer. The last test looks up a uid by name through 352 and 353.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/avatar_records.h"
#include "core/rules/custom_function_scenes.h"
#include "request_fixture.h"
#include "requests/net_component_player_lookup.h"

namespace {

using enum USERINFO_TYPE;

// Which data the server was asked for, in order.
std::vector<int> Asked(const GameWorld& world) {
    std::vector<int> types;
    // The first eight bytes of a received body are the key, so the requested type is byte 8.
    for (const auto& body : world.Game.Received(305)) types.push_back(body.at(8));
    return types;
}

TEST_F(RequestTest, ANewPlayerOwnsAndWearsWhatEveryoneHas) {
    ASSERT_TRUE(Fetch({BASE_INFO, CASH_INFO, GENERAL_INVEN, PARTS_INVEN}));
    const PlayerInfo& player = *PlayerInfo::Inst();
    EXPECT_EQ(player.m_Nickname, "춤꾼");
    EXPECT_EQ(player.m_Gender, GENDER::MALE);
    EXPECT_EQ(player.m_Level, 7);
    EXPECT_EQ(player.GameMoney(), 3000);
    EXPECT_EQ(player.m_Figure, FIGURE::M1);
    // The inventory also holds pieces for his other body types, so each worn piece must be the one
    // made for M1.
    for (const PartsInfo* part : {player.m_Face, player.m_Hair, player.m_Tunic, player.m_Pants, player.m_Shoes}) {
        ASSERT_TRUE(part);
        EXPECT_EQ(part->Figure, FIGURE::M1);
    }
    EXPECT_EQ(Inventory().GetPartsItem().size(), 15u);  // five for each of the three body types of his gender
    EXPECT_EQ(Inventory().GetPartsItem().front()->Expiration, ItemTableClass::Default);
    EXPECT_TRUE(Inventory().isHavingFigure(FIGURE::M1));
}

TEST_F(RequestTest, ALongListComesInPiecesAndTakesThePlaceOfTheOldOne) {
    Own().things.clear();
    for (int i = 0; i < 250; ++i) Own().Add(7, 2014);
    // The 250 entries fill three messages, and a fourth, empty one closes the list; the event
    // fires for each of the four.
    Heard told(EventHub::OnUpdateInven);
    ASSERT_TRUE(Fetch({ACC_INVEN}));
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::ACCESSORY, 2014), 250);
    EXPECT_EQ(told.Count(), 4);  // the last message has no entries

    // The old entries have to go when the new list comes in. If the two were merely added to the
    // 250, the count would be 252.
    Own().things.resize(2);
    ASSERT_TRUE(Fetch({ACC_INVEN}));
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::ACCESSORY, 2014), 2);
}

TEST_F(RequestTest, OverlappingRefetchesWaitForEachOther) {
    Own().Add(8, 601, 3);
    std::vector<std::string> told;
    // Notes at each event whether the refetching is still going on. An entry with "idle" would
    // mean that the flag fell while other refetches were still waiting.
    struct Order : Entity {
        std::vector<std::string>& told;
        explicit Order(std::vector<std::string>& list) : told(list) {}
        void General() { told.push_back(ItemManager::m_isNowUpdating() ? "items" : "items, idle"); }
        void Money(int) { told.push_back(ItemManager::m_isNowUpdating() ? "money" : "money, idle"); }
    } order(told);
    EventHub::OnRefreshGeneralInventory.Add(&order, &Order::General);
    EventHub::OnChangeGameMoney.Add(&order, &Order::Money);

    Ask(GENERAL_INVEN);
    Ask(CASH_INFO);
    Ask(TITLE_INVEN);
    // What nobody asked for is read, but answers no request.
    Tell(306, BodyWriter().U8(12).U8(1).U32(4).U32(50).U32(5));
    ASSERT_TRUE(WaitForData());
    EXPECT_EQ(told, (std::vector<std::string>{"items", "money"}));
    // The pushed ladder data (12) was read, as the grade of 4 below shows, but it is missing here
    // because it was never requested. The other three went out in the order they were asked for.
    EXPECT_EQ(Asked(world), (std::vector<int>{6, 2, 15}));
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::GENERAL, 601), 3);
    EXPECT_EQ(PlayerInfo::Inst()->m_LadderGrade, 4);
}

TEST_F(RequestTest, ARefusedRefetchIsTriedAgainUntilTheThirdRefusal) {
    // Two refusals are followed by data, so the same request goes out three times and no popup
    // appears.
    world.Rules.refusals = 2;
    ASSERT_TRUE(Fetch({LADDER_INVEN}));
    EXPECT_EQ(Asked(world), (std::vector<int>{12, 12, 12}));
    EXPECT_FALSE(EventHub::Squence_PopupOK_HaveEvent());

    // The two refusals from above still count, which makes this single one the third. The popup
    // comes at once, only one more request goes out (3 + 1 = 4), and the refetch queued behind it
    // is dropped.
    world.Rules.refusals = 1;
    Ask(CASH_INFO);
    Ask(LADDER_INVEN);
    ASSERT_TRUE(PumpUntil([] { return EventHub::Squence_PopupOK_HaveEvent(); }));  // its OK leads to the logo
    Pump(5);
    EXPECT_FALSE(ItemManager::m_isNowUpdating());
    EXPECT_EQ(Asked(world).size(), 4u);
}

TEST_F(RequestTest, AnUnansweredRefetchEndsAndNobodyGoesOnWithHalfTheData) {
    // Takes the place of the sample server's handler and stays silent, so the request can only end
    // by running out of time.
    world.Game.On(305, [](ServerSession&, BodyReader) {});
    Routine entering = CustomFunction::IUpdateServerAndEnterRoom(Scene::Create("entering"));
    Pump(46 * 60);
    EXPECT_FALSE(ItemManager::m_isNowUpdating());
    EXPECT_FALSE(entering.IsRunning());
    // Silence is not treated like a refusal: the request is not sent a second time.
    EXPECT_EQ(Asked(world).size(), 1u);
    EXPECT_TRUE(EventHub::Squence_PopupOK_HaveEvent());
}

// How long a copy is kept, as the inventory shows it.
TEST_F(RequestTest, ExpiryTextsFollowTheKindOfItem) {
    // The fields with which general and material records both begin; only the slot, the id and the
    // period matter here.
    auto head = [](uint32_t slot, uint32_t id, uint8_t period) {
        return BodyWriter().U32(slot).U32(id).U64(9).U8(0).U8(period);
    };
    struct Case {
        uint8_t period;
        bool isCounted;
        const char* general;
        const char* material;
    };
    // Period 0 gives the default text and 1 an unlimited item, for which a material shows its
    // count of 12. With period 2 the date is shown, unless a general item is counted; a material
    // record has no such byte, so it keeps the date.
    const Case cases[] = {{0, false, "디폴트", "디폴트"},
                          {1, false, "무기한", "12"},
                          {2, false, "2030-01-02 03:04:05", "2030-01-02 03:04:05"},
                          {2, true, "12", "2030-01-02 03:04:05"}};
    int material = BinaryDataReader::dicMaterialTable.begin()->first;
    for (uint32_t slot = 0; slot < std::size(cases); ++slot) {
        const Case& c = cases[slot];
        BodyWriter general = head(slot, 601, c.period);
        general.U32(12).Text("2030-01-02 03:04:05", 60).U8(c.isCounted);
        Tell(306, BodyWriter().U8(6).U8(1).U8(1).Raw(general));
        BodyWriter stuff = head(slot, uint32_t(material), c.period);
        stuff.U32(12).Text("2030-01-02 03:04:05", 60);
        Tell(306, BodyWriter().U8(8).U8(1).U8(1).Raw(stuff));
    }
    // The material of a slot is sent after the general item of that slot, so once four materials
    // are there, the general items have been read too.
    ASSERT_TRUE(PumpUntil([] { return Inventory().GetMaterialItem().size() == 4; }));
    for (int slot = 0; slot < int(std::size(cases)); ++slot) {
        EXPECT_EQ(Inventory().GetInvenItem_Slot(TABLE_TYPE::GENERAL, slot)->Expiration, cases[slot].general) << slot;
        EXPECT_EQ(Inventory().GetInvenItem_Slot(TABLE_TYPE::MATERIAL, slot)->Expiration, cases[slot].material) << slot;
    }
}

TEST_F(RequestTest, ProfileItemsGetSlotsInTheirOrderEachTime) {
    int id = BinaryDataReader::dicProfileItemInfo.begin()->first;
    int worn = 0;
    // The records carry no slot, so the client has to number them itself. The mark for the item in
    // use moves on with each request: the first answer marks the first item, the second answer the
    // second.
    world.Game.On(305, [&](ServerSession& session, BodyReader) {
        BodyWriter list;
        list.U8(17).U8(1).U8(2);
        for (int i = 0; i < 2; ++i) list.U32(uint32_t(id)).U64(5).U8(i == worn).U8(1).U32(1).Text("", 60);
        ++worn;
        session.Send(306, list);
        session.Send(306, BodyWriter().U8(17).U8(1).U8(0));
    });
    // Numbering starts at 1 again on each fetch. If it went on from the previous list, the second
    // round would find its items in slots 3 and 4.
    for (int used : {1, 2}) {
        ASSERT_TRUE(Fetch({PROFILEITEM}));
        EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::PROFILEITEM, id), 2);
        for (int slot : {1, 2}) {
            auto item = Inventory().GetInvenItem_Slot(TABLE_TYPE::PROFILEITEM, slot);
            ASSERT_TRUE(item);
            EXPECT_EQ(item->IsUsed, slot == used);
        }
    }
}

TEST_F(RequestTest, TheRestOfThePlayersRecord) {
    PlayerInfo& player = *PlayerInfo::Inst();
    Heard gauge(EventHub::OnMagicClosetGauge);
    Heard title(EventHub::OnSendChangeTitle);
    // Three pairs of id and amount: 10 with 5 becomes the recycle coins and 10001 with 7 the
    // tickets.
    Tell(306, BodyWriter().U8(21).U8(1).U8(3).U32(10).U32(5).U32(99).U32(6).U32(10001).U32(7));
    Tell(306, BodyWriter().U8(13).U8(1).U32(2).U8(4));
    Tell(306, BodyWriter().U8(18).U8(1).U32(100).U32(40).U32(4));
    // One byte for each switch. The first and the last are on; the third belongs to m_OnBeat, as
    // the request at the end of this test shows.
    Tell(306, BodyWriter().U8(29).U8(1).Raw(std::vector<uint8_t>{1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}));
    Tell(306, BodyWriter().U8(14).U8(1).U8(1).U32(99).U32(1).U64(8).U8(0).U8(0).Text("2030-01-01 00:00:00", 60));
    auto [id, info] = *BinaryDataReader::dicTitleList.begin();
    Tell(306, BodyWriter().U8(15).U8(1).U8(1).U32(uint32_t(id)).U32(0).U32(0));
    // The title was sent last, so waiting for it covers the messages before it.
    ASSERT_TRUE(PumpUntil([&] { return player.m_TitleCount == 1; }));

    EXPECT_EQ(player.RecycleCoin(), 5);
    EXPECT_EQ(player.NPC_TICKET(), 7);
    EXPECT_EQ(player.NowDailyState, DailyChallenge_State::SUCCESS);
    EXPECT_EQ(player.NowDailyStage, 4);
    EXPECT_EQ(gauge.Last(), std::make_tuple(100u, 40u, false, true));
    EXPECT_TRUE(player.m_OnExp && player.m_OnLove_star && !player.m_OnBeat);
    ASSERT_TRUE(Inventory().GetDiscountCoupon(99));
    EXPECT_TRUE(Inventory().GetDiscountCoupon(99)->IsLimited);
    EXPECT_THAT(player.m_Title1_Str, testing::HasSubstr("]" + info->m_Back + "[-]"));
    EXPECT_EQ(title.Count(), 0);  // nobody sees it here

    // Coupon 99 was only pushed and is not among the account's belongings, so the server's own
    // list removes it.
    ASSERT_TRUE(Fetch({DISCOUNT_COUPON}));
    EXPECT_FALSE(Inventory().GetDiscountCoupon(99)) << "it has been used";
    player.m_OnBeat = true;
    ASSERT_TRUE(Fetch({COIN_INFO, USE_BONUSITEM_SETTING_SET}));
    std::vector<uint8_t> switches = world.Game.Received(305).back();
    // The switches follow the eight bytes of the key and the byte with the type.
    EXPECT_EQ(std::vector<uint8_t>(switches.begin() + 9, switches.end()),
              (std::vector<uint8_t>{1, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}));
}

TEST_F(RequestTest, AFemalePlayerWithoutABodyGetsTheUsualOne) {
    // With nothing owned, the server has no body to list, and the player must still end up with
    // one that fits the gender.
    Own().things.clear();
    account->gender = 3;
    ASSERT_TRUE(Fetch({BASE_INFO, GENERAL_INVEN}));
    EXPECT_EQ(PlayerInfo::Inst()->m_Figure, FIGURE::F2);
}

TEST_F(RequestTest, APlayerIsFoundByName) {
    world.Game.On(352, [](ServerSession& session, BodyReader body) {
        body.U64();
        // This answer has another kind byte, 1 instead of 3. If the lookup took it, the UID would
        // be 5.
        session.Send(353, BodyWriter().U8(1).U8(1).U32(5));  // another request's
        body.U8();
        bool isKnown = body.Text(60) == "친구";
        session.Send(353, BodyWriter().U8(3).U8(isKnown ? 1 : 2).U32(isKnown ? 77 : 0));
    });
    auto lookup = MakeRequest<NetComponent_ReqUID>();
    // One component does both lookups. Complete has to be reset by the second, or the wait would
    // end at once with 77 still in UID.
    for (auto [name, uid] : {std::pair("친구", 77u), std::pair("남", 0u)}) {
        lookup->ReqUID(name);
        lookup->OnEvent();
        ASSERT_TRUE(PumpUntil([&] { return lookup->Complete; }));
        EXPECT_EQ(lookup->UID, uid);
    }
}

}  // namespace
