/*
 * Checks item uses and quest books from the call on ItemManager to the bytes the local server
 * receives, and back to the events and data the answers cause. Uses go out as message 385, and 386
 * carries both their answers and the news about other players, so much of this is about matching
 * an answer to its use. Tests put belongings on the server side first, call the service, then pump
 * until a Heard listener has counted the event. Refetched() tells which parts of the player's data
 * were requested again afterwards.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/wardrobe/boast_type.h"
#include "data/catalogue/small_item_records.h"
#include "net/request/net_loading.h"
#include "request_fixture.h"
#include "server/items/boxes.h"
#include "server/quests/quest_books.h"
#include "social/quest_book.h"
#include "support/lobby_world.h"

namespace {

using enum USERINFO_TYPE;
using testing::ElementsAre;

constexpr int kTicket = 700001, kBox = 601, kSilent = 700;

class ItemUseTest : public RequestTest {
protected:
    // What the player's data was asked for since the last call.
    std::vector<int> Refetched() {
        EXPECT_TRUE(WaitForData());
        std::vector<int> types;
        for (const auto& body : world.Game.Received(305)) types.push_back(body.at(8));
        world.Game.Forget();
        return types;
    }
    static ItemManager& Service() { return *ItemManager::Func(); }

    Heard<void(int, bool)> result{EventHub::OnItemUseResult};
    Heard<void(const std::string&)> notices{EventHub::OnItemNotice};
};

TEST_F(ItemUseTest, AUsedItemLeavesTheInventory) {
    // Two tickets are owned, so using one must leave a count of 1 and not just an empty slot.
    Own().Add(8, kTicket, 2);
    ASSERT_TRUE(Fetch({GENERAL_INVEN}));
    Service().UseItem(kTicket, 1, TABLE_TYPE::PARTS, 5);
    ASSERT_TRUE(PumpUntil([&] { return result.Count() == 1; }));
    EXPECT_EQ(result.Last(), std::make_tuple(kTicket, true));
    ASSERT_TRUE(WaitForData());
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::GENERAL, kTicket), 1);

    std::vector<uint8_t> body = world.Game.Received(385).back();
    BodyReader request(body);
    // The head is skipped. What follows must be the item, two single bytes and the slot 5, with
    // nothing left over.
    request.U64();
    EXPECT_EQ(request.U32(), uint32_t(kTicket));
    EXPECT_EQ(request.U8(), 1);
    EXPECT_EQ(request.U8(), 1);
    EXPECT_EQ(request.U32(), 5u);
    EXPECT_EQ(request.Left(), 0u);

    // This item was never added to the inventory, so the use must still end in an event, with
    // false.
    Service().UseItem(kSilent);
    ASSERT_TRUE(PumpUntil([&] { return result.Count() == 2; }));
    EXPECT_EQ(result.Last(), std::make_tuple(kSilent, false));
}

// The answers don't say what they are about, and everyone hears boasts in the same message.
TEST_F(ItemUseTest, EachAnswerReachesItsOwnKindOfUse) {
    Own().Add(8, kTicket);
    Own().Add(8, kBox);
    Heard box(EventHub::OnRandomBoxSuccess);
    Heard emotion(EventHub::OnEmotionItemUse);
    Heard emote(EventHub::OnPublicEmotion);

    Service().UseItem_RandomBox(kBox, 0, false);
    Service().UseItem(kTicket, ItemUseType::Emotion);
    // This news from another player arrives while both uses are waiting for their answers. It must
    // raise the public emotion without being taken for either answer.
    Tell(386, BodyWriter().U8(1).U32(226).Text("친구", 60).U32(2014).U32(1).U32(2).U32(3).U32(4).U32(5));
    ASSERT_TRUE(PumpUntil([&] { return emotion.Count() == 1; }));
    EXPECT_EQ(emotion.Last(), std::make_tuple(kTicket, true));
    EXPECT_EQ(emote.Last(), std::make_tuple(50, std::string("친구")));
    EXPECT_EQ(notices.Count(), 1);
    ASSERT_EQ(box.Count(), 1);
    // The expected prize is read from what the server recorded, so the check holds whichever prize
    // was drawn.
    const Local::BoxPrize& prize = Own<Local::OpenedBox>().prize;
    EXPECT_EQ(box.Last(), std::make_tuple(true, 1u, false, eItemType(prize.thing), int(prize.id), DAY::UNLIMITED));
    EXPECT_THAT(Refetched(), ElementsAre(6));  // a draw changes nothing yet

    Service().UseItem_RandomBox(kBox, 1, true);
    ASSERT_TRUE(PumpUntil([&] { return box.Count() == 2; }));
    EXPECT_TRUE(std::get<2>(box.Last()));
}

TEST_F(ItemUseTest, ANicknameChanges) {
    // Two are owned and both changes are sent without waiting, so the refusal of the first must
    // not stop the second.
    Own().Add(8, 8, 2);
    Service().ChangeNick("춤꾼");  // taken, by the player
    Service().ChangeNick("새이름");
    ASSERT_TRUE(PumpUntil([] { return PlayerInfo::Inst()->m_Nickname == "새이름"; }));
    EXPECT_EQ(account->name, "새이름");
}

TEST_F(ItemUseTest, TheMagicClosetTakesOnlyWhatIsStillThere) {
    constexpr uint32_t SOLD_FOR_CASH[] = {4203, 4303};
    OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>> chosen;
    std::vector<uint8_t> slots;
    for (uint32_t id : SOLD_FOR_CASH) slots.push_back(uint8_t(Own().Add(1, id).slot));
    ASSERT_TRUE(Fetch({PARTS_INVEN}));
    for (int slot : slots) chosen[TABLE_TYPE::PARTS][slot] = Inventory().GetInvenItem_Slot(TABLE_TYPE::PARTS, slot);
    // An empty entry stands for an item that has gone since it was chosen. One is enough to hold
    // back the whole request, although the two parts beside it are still there.
    chosen[TABLE_TYPE::ACCESSORY][9] = nullptr;
    Service().ItemMagicCloset(chosen, true, 5);
    // Nothing is expected to happen, so a few pumps give a wrongly sent request time to show up.
    Pump(5);
    EXPECT_TRUE(world.Game.Received(385).empty());

    Own().Add(8, 140);
    // The answer is dropped on purpose: this clears the record, so the last check sees only what
    // the closet itself caused.
    Refetched();
    chosen.erase(TABLE_TYPE::ACCESSORY);
    Heard won(EventHub::OnMagicClosetUseSuccess);
    Service().ItemMagicCloset(chosen, false, 5);
    ASSERT_TRUE(PumpUntil([&] { return won.Count() == 1; }));
    std::vector<uint8_t> request = world.Game.Received(385).at(0);
    // After the head come the closet item 140 and a zero, four bytes each with the lowest first,
    // then the count 2. Each part follows as its table, 1, and its slot in four bytes, which makes
    // 4 + 4 + 1 + 2 * 5 = 19 bytes.
    EXPECT_EQ(std::vector<uint8_t>(request.begin() + 8, request.end()),
              (std::vector<uint8_t>{140, 0, 0, 0, 0, 0, 0, 0, 2, 1, slots[0], 0, 0, 0, 1, slots[1], 0, 0, 0}));
    EXPECT_THAT(Refetched(), ElementsAre(18, 6, 4, 3, 5, 6, 2));
}

TEST_F(ItemUseTest, OthersBoastsAndWins) {
    Heard boast(EventHub::OnBoastBroochBroadCast);
    // The message below carries this same name, so the boast is the player's own and the data is
    // fetched again.
    PlayerInfo::Inst()->m_Nickname = "나";
    Tell(386, BodyWriter().U8(1).U32(225).U8(2).Text("나", 60).U8(9).U32(1));
    ASSERT_TRUE(PumpUntil([&] { return boast.Count() == 1; }));
    EXPECT_EQ(std::get<0>(boast.Last()), BoastPopup_Type::Dyeing);
    EXPECT_THAT(Refetched(), ElementsAre(6, 5));

    Heard goblin(EventHub::OnEmotionDoggebi);
    // The first message names somebody else and the second names the player. Both give a notice,
    // but together they cause a single refetch.
    Tell(386, BodyWriter().U8(3).U32(105).Text("친구", 60).U32(2).U32(31).Text("비밀", 20));
    Tell(386, BodyWriter().U8(3).U32(140).U32(1001).Text("나", 60).U8(7).U32(2014));
    ASSERT_TRUE(PumpUntil([&] { return notices.Count() == 2; }));
    EXPECT_EQ(goblin.Last(), std::make_tuple(105, std::string("친구"), 2u, 31u, std::string("비밀")));
    EXPECT_THAT(std::get<0>(notices.Last()), testing::HasSubstr(BinaryDataReader::dicAccInfos[2014]->ItemName.str()));
    EXPECT_THAT(Refetched(), ElementsAre(18));
}

// ---- Quest books

TEST_F(ItemUseTest, AQuestBookIsLoadedEquippedAndRewarded) {
    // Book 12 starts as the equipped one and has no progress; book 11 has two quests counted at 1,
    // which is enough to complete just one of them.
    Own<Local::QuestBooks>().books = {{1, 11, false, 1, {{101, 1}, {102, 1}}}, {2, 12, true, 1, {}}};
    ASSERT_TRUE(Fetch({QUESTBOOK_INVEN, QUESTBOOK_TOTAL_QUESTLIST}));
    ASSERT_TRUE(Service().GetEquipQuestBook());
    EXPECT_EQ(Service().GetEquipQuestBook()->idNumber, 12u);
    auto book = Service().GetQuestBookList().get(11);
    ASSERT_TRUE(book && book->info);
    EXPECT_EQ(book->questCountingList.get(102), 1u);
    EXPECT_EQ(book->questCompleteList.size(), 1u);

    // Asked for together, each answer changes its own book.
    Heard rewarded(EventHub::OnQuestRewardRecive);
    // Request 1 equips a book and 3 asks for its reward. The answers must be applied in this
    // order: the first moves the equipment to 11, and the refused second leaves 12 in the list.
    Service().RequestQuestBookState(1, 11, false);
    Service().RequestQuestBookState(3, 12, false);  // not complete
    ASSERT_TRUE(PumpUntil([&] { return rewarded.Count() == 2; }));
    EXPECT_EQ(rewarded.All(), (std::vector<std::tuple<bool>>{{true}, {false}}));
    EXPECT_EQ(Service().GetEquipQuestBook(), book);
    EXPECT_TRUE(Service().GetQuestBookList().contains(12));

    // The server counts on; the last quest completes the book.
    for (const auto& [quest, row] : *book->questList) Tell(455, BodyWriter().U8(4).U32(quest).U32(row->QuestCount));
    ASSERT_TRUE(PumpUntil([&] { return book->state == QuestBook::Complete; }));
    // The messages above completed only the client's copy. The server decides on its own record,
    // so that is set to complete as well before the reward is asked for.
    Own<Local::QuestBooks>().books[0].state = 3;
    Service().RequestQuestBookState(3, 11, false);
    ASSERT_TRUE(PumpUntil([&] { return rewarded.Count() == 3; }));
    EXPECT_FALSE(Service().GetEquipQuestBook());
    EXPECT_EQ(Own<Local::QuestBooks>().books.size(), 1u);

    Heard map(EventHub::OnCheckEquipQuestMap);
    PlayerInfo::Inst()->RequestQuestBookReward(2);
    ASSERT_TRUE(PumpUntil([&] { return map.Count() == 1; }));
    EXPECT_EQ(rewarded.Count(), 4);
}

}  // namespace

TEST(QuestBookRequests, TheSpinnerStaysUntilTheLastAnswer) {
    LobbyWorld world;
    if (!ItemManager::Func()) Scene::Create("ItemManager").Add<ItemManager>().Init();
    // The lobby's own loading has to end first, or the flag could be true below for a reason other
    // than these requests.
    world.bench.StepUntil([] { return !NetLoading::m_isNowLoading; });
    world.servers.Game.Misbehave(Trouble::Delay, 2);
    Heard refused(EventHub::OnQuestRewardRecive);
    // The player owns neither book, so both requests are refused. With answers delayed by 2
    // seconds both are open at once, and the first refusal must not clear the flag for the second.
    ItemManager::Func()->RequestQuestBookState(3, 11, false);
    ItemManager::Func()->RequestQuestBookState(3, 12, false);
    world.bench.StepUntil([&] { return refused.Count() == 1; });
    EXPECT_TRUE(NetLoading::m_isNowLoading);
    world.bench.StepUntil([&] { return refused.Count() == 2; });
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}
