/*
 * Plays through saved looks and collections with a game client and test servers. A prepare step
 * fills the server's records, after which the tests touch the windows as a player would and
 * compare the screen, the client's state and what the server received. A look travels as a text of
 * ids separated by commas: body, hair, face, three more parts, set, the number of accessories and
 * then the accessories. The server's records and the client's copy are separate, so a change on
 * the server shows up after a restart or a fetch.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "avatar/wardrobe/preview.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_slot.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/screens/touch_ctrl.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "platform/device/settings.h"
#include "requests/user_info_types.h"
#include "room/state/waitingroom_state.h"
#include "server/items/belongings.h"
#include "server/wardrobe/wardrobe.h"
#include "shop/shop_state.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/room_world.h"

namespace {

using namespace Local::ThingKind;
constexpr int USUAL_HAIR = 4201, OTHER_HAIR = 4202, PARTY_HAT = 2001;
// The player's starting look: body 302 with its usual parts, -1 for no set and 0 accessories.
constexpr const char* USUAL_LOOK = "302,4201,4101,4301,4401,4501,-1,0,";

// Waits until the pictures exist and none is still being made, because a tap during that time is
// refused.
void OpenLooks(LobbyWorld& world) {
    world.Touch("Looks");
    world.bench.StepUntil([] {
        auto pictures = Scene::FindAll<CoordinationCharSlot>();
        return !pictures.empty() && std::ranges::none_of(pictures, [](const auto& it) { return it->Loading(); });
    });
}

// Changes just the server's record and marks exactly one of the two hairs as worn. The second hair
// and the hat must have been added before, since the results of Find are used unchecked.
void WearOnServer(LobbyWorld& world, int hair, bool hasHat) {
    Local::Belongings& own = world.Own<Local::Belongings>();
    for (int id : {USUAL_HAIR, OTHER_HAIR}) own.Find(PART, uint32_t(id))->isUsed = id == hair;
    own.Find(ACCESSORY, PARTY_HAT)->isUsed = hasHat;
}

// Asks for one part of the inventory again and gives the answer half a second to arrive.
void Fetch(LobbyWorld& world, USERINFO_TYPE kind) {
    ItemManager::UpdateUserInfo(kind, false);
    world.bench.StepSeconds(0.5);
}

}  // namespace

TEST(SavedLooks, ALookIsKeptPutOnAfterARestartAndDeleted) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().Add(PART, OTHER_HAIR);
        world.Own<Local::Belongings>().Add(ACCESSORY, PARTY_HAT);
        WearOnServer(world, OTHER_HAIR, true);
    }});
    OpenLooks(world);
    world.Touch("Keep");
    EXPECT_TRUE(world.Shows("Your look is saved."));
    // After the set's -1 comes the count 1, and then the hat with its slot behind the bar.
    EXPECT_EQ(world.Own<Local::SavedLooks>().bySlot.at(1), "302,4202,4101,4301,4401,4501,-1,1,2001|0,");

    // Puts the server back to the usual look, so that wearing the saved one later makes a
    // difference. Slot 4 gets a look for another body, whose pieces the player doesn't own.
    WearOnServer(world, USUAL_HAIR, false);
    world.Own<Local::SavedLooks>().bySlot[4] = "304,6202,6101,6302,6402,6501,-1,1,2010,";
    world.RestartServers();
    ASSERT_EQ(PlayerInfo::Inst()->ID_Hair(), USUAL_HAIR);
    OpenLooks(world);
    world.bench.Look("avatar/saved_looks");

    // A tap that comes while another picture is made changes nothing, and so ends no ride either. The player is told.
    PlayerInfo::Inst()->m_DualRideSlaveUID = 99;
    CoordinationCharSlot& other = *world.bench.Find("Looks/Look2").GetInChildren<CoordinationCharSlot>();
    // Starts this picture anew, so it is still loading when the other look is tapped.
    other.SetInfo(PlayerInfo::Inst()->GetFigureChar());
    world.Touch("Looks/Look1");
    EXPECT_TRUE(world.Shows("Please wait a moment."));
    world.bench.StepUntil([&] { return !other.Loading(); });
    EXPECT_TRUE(world.servers.Game.Received(367).empty());
    PlayerInfo::Inst()->m_DualRideSlaveUID = 0;

    // Earlier requests are already in the list, so the count is taken first. Two quick taps may
    // add just one.
    size_t worn = world.servers.Game.Received(329).size();
    world.bench.TouchTwice("Looks/Look1");
    world.bench.StepUntil([] { return !Scene::FindFirst<CoordinationUI>(); });
    EXPECT_EQ(world.servers.Game.Received(329).size(), worn + 1) << "a second tap puts it on no second time";
    EXPECT_EQ(PlayerInfo::Inst()->ID_Hair(), OTHER_HAIR);
    EXPECT_EQ(PlayerInfo::Inst()->ID_Accesory_Array(), std::vector{PARTY_HAT});
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(ACCESSORY, PARTY_HAT)->isUsed);
    EXPECT_FALSE(world.Own<Local::Belongings>().Find(PART, USUAL_HAIR)->isUsed);

    world.bench.StepSeconds(4);
    OpenLooks(world);
    world.bench.ExpectError("1번 코디 악세서리 슬롯 데이터 불일치!");  // its text names no slot for the accessory
    // The window lists the looks without gaps, so the one from slot 4 appears as the second.
    // Deleting Look1 must leave slot 4 untouched.
    world.Touch("Looks/Look2");
    EXPECT_TRUE(world.Shows("Some pieces of this look aren't yours. Buy them?"));
    world.Touch("No");
    world.Touch("Look1/Delete");
    world.Touch("Yes");
    world.bench.StepUntil([&] { return !world.Own<Local::SavedLooks>().bySlot.contains(1); });
    EXPECT_TRUE(world.Own<Local::SavedLooks>().bySlot.contains(4));
}

TEST(SavedLooks, AllInAWaitingRoomSeeTheNewOne) {
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) {
                         world.Own<Local::Belongings>().Add(PART, OTHER_HAIR);
                         world.Own<Local::SavedLooks>().bySlot[1] = "302,4202,4101,4301,4401,4501,-1,0,";
                     }}});
    OpenLooks(world);
    world.Touch("Looks/Look1");
    // Reads the avatar that stands in the room, not the player's record. It has to change within
    // 10 seconds after the look is put on.
    auto hair = [] { return Waitingroom_State::Inst()->PlayerCharInfo()->GetFigureChar().m_Hair; };
    EXPECT_TRUE(world.bench.StepUntil([&] { return hair() == OTHER_HAIR; }, 10));
}

TEST(SavedLooks, OneWithMissingPiecesGoesAlongToTheShop) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::SavedLooks>().bySlot[1] = "304,6202,6101,6302,6402,6501,-1,0,";
    }});
    OpenLooks(world);
    world.Touch("Looks/Look1");
    world.Touch("Yes");
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; });
    // The carrier takes the look over into the shop scene. It still exists while the shop loads
    // and must be gone afterwards, once the preview wears the look.
    Ref<CoordinateObject> carrier = Scene::FindFirst<CoordinateObject>();
    ASSERT_TRUE(carrier);
    EXPECT_EQ(carrier->GetFigure().m_Hair, 6202);
    EXPECT_EQ(Settings::GetInt("ShopState"), int(NOWSHOPSTATE::CART));
    world.bench.StepUntil([] { return !SceneManager::Inst()->Loading(); }, 60);
    EXPECT_FALSE(carrier);
    EXPECT_EQ(Scene::Find("Shop_Char")->Get<Preview>()->GetNowFigure()->m_Hair, 6202);
    std::set<int> ids;
    for (const auto& entry : ItemManager::Cart()->GetItemList()) ids.insert(entry->ID);
    EXPECT_TRUE(ids.contains(6202) && ids.contains(6302));
    EXPECT_FALSE(ids.contains(6101)) << "everyone has the usual face";
    world.bench.Look("shop/look_in_cart");
}

TEST(SavedLooks, OneThatCannotBeReadIsNotOverwritten) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        Local::SavedLooks& looks = world.Own<Local::SavedLooks>();
        looks.level = 0;
        // The look in slot 2 contains an unknown hair and can't be read, yet its slot counts as
        // taken. Of the five slots only 3 is free, so the first look goes there and the second
        // finds no room.
        looks.bySlot = {{1, USUAL_LOOK}, {2, "302,999999,4101,4301,4401,4501,-1,0,"}, {4, USUAL_LOOK}, {5, USUAL_LOOK}};
    }});
    OpenLooks(world);
    world.Touch("Keep");
    world.bench.StepSeconds(4);
    EXPECT_EQ(world.Own<Local::SavedLooks>().bySlot.at(3), USUAL_LOOK);
    world.Touch("Keep");
    EXPECT_TRUE(world.Shows("There is no free slot for this look."));
    EXPECT_EQ(world.Own<Local::SavedLooks>().bySlot.size(), 5u);
}

TEST(SavedLooks, TheWindowTurnsToTheOneThatIsKept) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (int slot : {1, 2, 3, 4, 6, 7}) world.Own<Local::SavedLooks>().bySlot[uint32_t(slot)] = USUAL_LOOK;
    }});
    OpenLooks(world);
    // The second page holds slots 6 and 7, so its fifth place is empty. The new look goes to the
    // free slot 5, and a Delete button there shows that the window has turned back to the first
    // page.
    world.Touch("6 - 10");
    world.bench.StepSeconds(2);
    ASSERT_FALSE(world.bench.Shows("Look5/Delete"));
    world.Touch("Keep");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Look5/Delete"); }, 5)) << "the fifth was free";
}

TEST(SavedLooks, MorePlacesCostHalfAMillion) {
    // One coin short and exactly enough, each in a world of its own. The short player keeps all
    // the money and the button, the other ends with 0 and a third page.
    for (uint32_t beat : {499'999, 500'000}) {
        LobbyWorld world({.prepare = [&](LobbyWorld& world) { world.Own<Local::Belongings>().beat = beat; }});
        OpenLooks(world);
        world.Touch("Window/AddSlot");
        world.Touch("Yes");
        world.bench.StepSeconds(1);
        bool isSold = beat == 500'000;
        EXPECT_EQ(world.bench.Shows("11 - 15"), isSold);
        EXPECT_EQ(world.bench.Shows("Window/AddSlot"), !isSold);
        EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), isSold ? 0 : 499'999);
    }
}

TEST(SavedLooks, ARefusedOrSilentServerLeavesTheWindowInUse) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::SavedLooks>().bySlot[1] = USUAL_LOOK; }});
    OpenLooks(world);
    world.servers.Misbehave(Trouble::Deny);
    Heard answers(EventHub::OnWearChange);
    world.Touch("Looks/Look1");
    EXPECT_TRUE(world.Shows("The look could not be put on."));
    world.bench.StepSeconds(4);
    EXPECT_EQ(answers.All().size(), 1u) << "one tap asks once";
    world.servers.Misbehave(Trouble::None);
    // An empty handler leaves just this one request without an answer. The touch lock must then
    // end by itself within 16 seconds, and the list must still hold its one look.
    world.servers.Game.On(406, [](ServerSession&, BodyReader) {});
    world.Touch("Keep");
    EXPECT_FALSE(TouchCtrl::EnableUI());
    world.bench.StepUntil([] { return TouchCtrl::EnableUI(); }, 16);
    EXPECT_EQ(Scene::FindFirst<CoordinationManager>()->GetInfoList().size(), 1u);
}

TEST(SavedLooks, AfterSilenceTheyAreAskedForAgain) {
    LobbyWorld world;
    OpenLooks(world);
    // The server keeps the look but its answer doesn't arrive. The client can't know the result,
    // so it empties its list and asks again when the window is next opened.
    world.servers.Game.Misbehave(Trouble::Silent);
    world.Touch("Keep");
    EXPECT_TRUE(world.Shows("The connection is too slow, or it was lost."));
    world.servers.Game.Misbehave(Trouble::None);
    // The first Escape closes the message and the second the window behind it.
    for (int popupThenWindow = 0; popupThenWindow < 2; ++popupThenWindow) {
        world.bench.PressKey(Key::Escape);
        world.bench.StepSeconds(1);
    }
    EXPECT_FALSE(Scene::FindFirst<CoordinationUI>());
    EXPECT_TRUE(Scene::FindFirst<CoordinationManager>()->GetInfoList().empty());

    OpenLooks(world);
    EXPECT_EQ(Scene::FindFirst<CoordinationManager>()->GetInfoList().size(), 1u) << "it had arrived";
}

TEST(Collections, TheLastItemCompletesOneOnce) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (uint32_t part : {4302, 4402}) world.Own<Local::Belongings>().Add(PART, part);
    }});
    Heard chat(EventHub::OnSystemMessage);
    world.bench.StepUntil([] { return CollectionManager::Inst()->GetState(1, 1); });
    // The index counts from 0, so 2 is the third item, the one that is still missing.
    EXPECT_FALSE(CollectionManager::Inst()->GetState(1, 2));

    world.Own<Local::Belongings>().Add(PART, 4502);
    Fetch(world, USERINFO_TYPE::PARTS_INVEN);
    EXPECT_TRUE(world.Shows("The collection Everyday Hero is complete!"));
    EXPECT_TRUE(CollectionManager::Inst()->HasCompleteCollection) << "its emote can be used at once";
    world.bench.Look("avatar/collection_complete");
    // The registered look is the worn one with just the last item put in: 4502 replaces the usual
    // 4501, while the two earlier items don't appear.
    EXPECT_EQ(world.Own<Local::CollectionBook>().looks.at(1).at(2), "302,4201,4101,4301,4401,4502,-1,0,");
    Fetch(world, USERINFO_TYPE::PARTS_INVEN);
    // The second fetch brings the same inventory, so it must neither announce the collection again
    // nor register an item twice. One request for the book and three for the items make 4.
    EXPECT_EQ(chat.Count(), 1);
    EXPECT_EQ(world.servers.Game.Received(430).size(), 4u) << "the book, and each item once";

    world.RestartServers();
    EXPECT_TRUE(CollectionManager::Inst()->HasCompleteCollection);
    EXPECT_EQ(CollectionManager::Inst()->GetColletionData().get(1)->GetBonusAllName(), "Experience +2%  ");
}

TEST(Collections, AnItemForAllIsRegisteredOnEachBodyOfTheGender) {
    LobbyWorld world;
    // Clears what was received during the login, so the 3 below counts just the registrations of
    // this one item.
    world.servers.Game.Forget();
    world.Own<Local::Belongings>().Add(ACCESSORY, 2010);
    Fetch(world, USERINFO_TYPE::ACC_INVEN);
    EXPECT_EQ(world.servers.Game.Received(430).size(), 3u);
    EXPECT_TRUE(CollectionManager::Inst()->GetState(4, 0));

    // The request locks touching until its answer comes. A refusal has to unlock it as well.
    CollectionManager::Inst()->GetFigureData(4, 1);
    EXPECT_FALSE(TouchCtrl::EnableUI());
    world.bench.Step(5);
    EXPECT_TRUE(TouchCtrl::EnableUI()) << "also after a refusal";
}

// The server starts with a look that can't be: no hair and two rides at once. After the login the
// usual hair is worn, both rides are off and the hat is kept, and the server's own record says so
// too.
TEST(Wearing, ALookThatWasRepairedIsToldToTheServer) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        Local::Belongings& own = world.Own<Local::Belongings>();
        own.Find(PART, USUAL_HAIR)->isUsed = false;
        for (uint32_t accessory : {2032, PARTY_HAT, 2033}) own.Add(ACCESSORY, accessory).isUsed = true;
    }});
    Local::Belongings& own = world.Own<Local::Belongings>();
    EXPECT_TRUE(own.Find(PART, USUAL_HAIR)->isUsed && own.Find(ACCESSORY, PARTY_HAT)->isUsed);
    EXPECT_FALSE(own.Find(ACCESSORY, 2032)->isUsed || own.Find(ACCESSORY, 2033)->isUsed);
}
