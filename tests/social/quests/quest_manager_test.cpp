/*
 * Checks how quest slots are handed out and how invitations become quest progress. Each test
 * builds a LobbyWorld, calls the QuestManager singleton as the client would, steps the bench so
 * that messages can travel, and then compares the server's Local::Quests with what the player
 * sees.
 */
#include "social/quests/quest_manager.h"

#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "server/quests/quests.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"
#include "support/lobby_world.h"

namespace {

TEST(QuestSlots, TheLowestFreeOneIsReserved) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Quests>().bySlot = {{0, {1}}, {1, {6}}, {3, {7}}, {2, {999}}};  // the table has no 999
    }});
    QuestManager& quests = *QuestManager::Inst();
    // Slot 2 holds a quest that the table lacks, so it counts as free beside the taken 0, 1 and 3.
    // A returned slot stays reserved until DeleteTempSlot, which is why the second call goes on to
    // 4.
    EXPECT_EQ(quests.AllocationSlotNum(), 2);
    EXPECT_EQ(quests.AllocationSlotNum(), 4);
    quests.DeleteTempSlot(2);
    EXPECT_EQ(quests.AllocationSlotNum(), 2);
}

TEST(QuestInvitations, CountOnceEachWhenTheProgressIsKnown) {
    LobbyWorld world;
    QuestManager& quests = *QuestManager::Inst();
    auto counts = [&] {
        Local::Quests& kept = world.Own<Local::Quests>();
        return std::vector{kept.Of(2).count, kept.Of(3).count, kept.Of(4).count};
    };
    // Quest 3 is half done, which only the fetch that is on its way tells.
    world.Own<Local::Quests>().Of(3).count = 1;
    (void)quests.UpdateQuest();
    // Id 11 comes twice but counts once, which leaves three guests: one fills quest 2, one takes
    // quest 3 from 1 to 2, and one starts quest 4.
    for (int64_t id : {11, 12, 11, 13}) quests.RecvInvite(id, "Milo");
    world.bench.StepSeconds(1);
    EXPECT_THAT(counts(), testing::ElementsAre(1, 2, 1));
    EXPECT_EQ(quests.GetQuest(4)->NowCount, 1);
    EXPECT_FALSE(world.bench.Shows("Milo has joined the game thanks to you!")) << "it has waited for the player";

    world.bench.StepSeconds(5);
    quests.RecvInvite(14, "Nora");
    EXPECT_TRUE(world.Shows("Nora has joined the game thanks to you!", 1));
    world.bench.StepSeconds(5);
    for (int64_t id : {14, 15, 16, 17, 18}) quests.RecvInvite(id, "Otto");
    world.bench.StepSeconds(1);
    // Id 14 has counted already; 15, 16 and 17 take quest 4 from 2 to 5, and 18 finds no place
    // left.
    EXPECT_THAT(counts(), testing::ElementsAre(1, 2, 5));
    EXPECT_FALSE(world.bench.Shows("Otto has joined the game thanks to you!")) << "the last quest is full";
}

TEST(QuestInvitations, OneThatGotLostWithTheLinkTakesNobodysPlace) {
    LobbyWorld world;
    world.servers.Game.DropAll();
    // The link is cut first, so the server never counts this guest. The client has to forget him
    // as well, or Nora would find quest 2 taken.
    QuestManager::Inst()->RecvInvite(11, "Milo");  // quest 2 wants only one
    world.Touch("Lost/Reconnect");
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); }, 60));
    world.GoToLobby();
    ASSERT_EQ(world.Own<Local::Quests>().Of(2).count, 0u);
    QuestManager::Inst()->RecvInvite(12, "Nora");
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Own<Local::Quests>().Of(2).count, 1u);
}

TEST(Rewards, MoneyOfEveryKindIsToldByItsAmount) {
    using enum eItemType;
    for (eItemType money :
         {Item_Beat, item_BonusCash, Item_Cash, Item_FamBeat, Item_FamCash, Item_LuckyCoin, Item_Gold})
        EXPECT_TRUE(RewardItem{.type = money}.IsAmount()) << EnumName(money);
    for (eItemType thing : {Item_Parts, Item_Gene, Item_Coupon}) EXPECT_FALSE(RewardItem{.type = thing}.IsAmount());
}

}  // namespace
