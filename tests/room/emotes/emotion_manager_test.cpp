/*
 * Looks up emotes in the shared EmotionManager by number, name, item, pose and figure, and checks
 * which ones it lists once the matching items are owned. Own puts an item into the inventory, and
 * Ids turns the emote lists that come back into numbers for the matchers. Some tests change the
 * shared records and tables before they ask, so their statements depend on their order.
 */
#include "room/emotes/emotion_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/animation/animation_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "room/room_records.h"
#include "support/avatar_bench.h"

using testing::ElementsAre;
using testing::IsEmpty;

class EmoteCatalogue : public testing::Test, public AvatarBench {
protected:
    // Keeps the order of the list, so ElementsAre checks the sorting as well as the contents.
    static std::vector<int> Ids(const EmotionManager::Emotions& list) {
        std::vector<int> ids;
        for (const auto& emote : list) ids.push_back(emote->ID);
        return ids;
    }
    static void Own(TABLE_TYPE type, int id) {
        auto item = std::make_shared<ItemTableClass>();
        item->TableType = type;
        item->ID = id;
        ItemManager::Inventory()->AddInven(item, id);
    }

    EmotionManager& emotes = *EmotionManager::Inst();
};

TEST_F(EmoteCatalogue, FindsEmotesByNumberNameItemAndPose) {
    EXPECT_EQ(emotes.GetEmotionInfo("HELLO")->ID, 1);
    // Letter case does not matter, as HELLO shows, but the name has to be whole. A miss gives an
    // empty result.
    EXPECT_FALSE(emotes.GetEmotionInfo("Hell"));
    EXPECT_FALSE(emotes.GetEmotionInfo(999));
    EXPECT_EQ(emotes.GetEmotionInfoForProfile(4)->ID, 81);
    EXPECT_THAT(Ids(emotes.GetEmotionInfos("hug")), ElementsAre(22, 72));
    // An unknown number is dropped and the others keep the order of the request: 3, 999, 1 gives
    // 3, 1.
    EXPECT_THAT(Ids(emotes.GetEmotionInfoList({3, 999, 1})), ElementsAre(3, 1));
    // Asked by names, the list does not follow the request: Hello, which is 1, comes first though
    // it is named second.
    EXPECT_THAT(Ids(emotes.GetSpecialEmotionInfoList(std::vector<std::string>{"Cry", "Hello", "laugh"})),
                ElementsAre(1, 3));
    EXPECT_TRUE(emotes.IsEmotionItem(703) && !emotes.IsSpecialEmotionItem(703));
    EXPECT_TRUE(emotes.IsSpecialEmotionItem(707));
    EXPECT_FALSE(emotes.IsEmotionItem(1));
    EXPECT_EQ(emotes.GetGroupEmotion("GroupBow", "Kid")->ID, 22);
    EXPECT_EQ(emotes.GetGroupEmotion("GroupBow", "")->ID, 21);
    EXPECT_THAT(emotes.GetPetEmotionInfoList(), IsEmpty());
}

TEST_F(EmoteCatalogue, ListsEmotesForTwoOnlyWhenTheyAreOwned) {
    // Turns the shared record 22 into an emote for two. It must stay unlisted until the items
    // below are in the inventory.
    emotes.GetEmotionInfo(22)->Type = EMOTION_TYPE::TOGETHER;
    EXPECT_THAT(emotes.GetEmotionInfoList(EMOTION_TYPE::TOGETHER), IsEmpty());
    Own(TABLE_TYPE::GENERAL, 702);
    Own(TABLE_TYPE::COUPLE, 7);
    EXPECT_THAT(Ids(emotes.GetEmotionInfoList(EMOTION_TYPE::TOGETHER)), ElementsAre(22, 71));
    EXPECT_THAT(Ids(emotes.GetEmotionInfoList(EMOTION_TYPE::GROUP)), ElementsAre(41, 42));
}

TEST_F(EmoteCatalogue, SpecialEmotesComeWithClothesAndThenFromTheInventory) {
    Own(TABLE_TYPE::GENERAL, 707);
    // Emote 33 closes the list in both queries, while 92 goes when the names that brought it are
    // no longer passed.
    EXPECT_THAT(Ids(emotes.GetOwnedSpecialEmotionInfoList({"WINGS_SpecialEmotion", "crafted"})), ElementsAre(92, 33));
    EXPECT_THAT(Ids(emotes.GetOwnedSpecialEmotionInfoList({"Somersault"})), ElementsAre(33));

    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    FigureChar look = UsualLook(FIGURE::M1);
    CharInfo& player = Add(look);
    player.SetUID(PLAYER_UID);
    player.m_isWaitingroomChar = true;
    // The same "crafted" now yields 93 as well. The worn hair says m1crafted_2 and the emote's
    // group Crafted_2, so the match has to get over the m1 in front and the capital letter.
    ItemManager::Item()->GetPartsItem(look.m_Hair)->AniFileNameSpecial = "m1crafted_2";
    emotes.GetEmotionInfo(93)->GroupName = "Crafted_2";
    EXPECT_THAT(Ids(emotes.GetOwnedSpecialEmotionInfoList({"crafted"})), ElementsAre(93, 33));
}

TEST_F(EmoteCatalogue, FindsMotionsAndFacesForAFigure) {
    EXPECT_EQ(emotes.GetEmotionAniInfo("VipSeat1_2", FIGURE::F3)->ID, 912);
    EXPECT_EQ(emotes.GetEmotionAniInfo(912, FIGURE::F3)->EmotionType, "VipSeat1_2");
    EXPECT_FALSE(emotes.GetEmotionAniInfo("Hello", FIGURE::F3T));
    // The error has to be announced before the lookup that logs it.
    bench.ExpectError("None Figure : F1");
    EXPECT_FALSE(emotes.GetEmotionAniInfo(1, FIGURE::F1));
    EXPECT_EQ(emotes.GetFacialAni(FIGURE::M4, "CRY").at(0)->FacialType, "cry_small");
    EXPECT_THAT(emotes.GetFacialAni(FIGURE::F1, "Cry"), IsEmpty());
    // Fills the premium table by hand. Its names are compared exactly, so "robot" finds nothing,
    // whereas "CRY" was found above in the ordinary table.
    BinaryDataReader::dicFacialAniTable_Premium["Robot"][FIGURE::M4] = emotes.GetFacialAni(FIGURE::M4, "Cry");
    EXPECT_EQ(emotes.GetFacialAni_Premium(FIGURE::M4, "Robot").size(), 1u);
    EXPECT_THAT(emotes.GetFacialAni_Premium(FIGURE::M4, "robot"), IsEmpty());
}
