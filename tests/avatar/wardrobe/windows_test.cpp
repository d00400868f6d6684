/*
 * Drives the avatar shop's screens in a simulated lobby: a window to pick an item, a table of
 * chances, a popup for boasts, and the step that puts bought things on. The tests alternate
 * touches or events with stepped frames, then check what is shown, stored or reported to a
 * callback. Screens are opened through OpenScreen, which returns once they are loaded. Ids, prices
 * and names come from the catalogue, so the literal numbers in the expectations change with that
 * data.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/boast_type.h"
#include "avatar/wardrobe/preview.h"
#include "avatar/wardrobe/windows/boast_popup.h"
#include "avatar/wardrobe/windows/chance_notice_ui.h"
#include "avatar/wardrobe/windows/item_window.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "server/items/belongings.h"
#include "shop/net_scenario_shop.h"
#include "support/lobby_world.h"
#include "support/this_test.h"

template <class T>
static T& OpenScreen(LobbyWorld& world, UITYPE type) {
    // A screen that is already loaded is used as it is. Otherwise loading may take several frames,
    // so the reference is only taken once Loaded says yes.
    if (!UIManager::Inst()->Loaded(type)) SceneManager::Inst()->CreateUI_AddScene(type);
    world.bench.StepUntil([type] { return UIManager::Inst()->Loaded(type); });
    return *UIManager::Inst()->UIObj(type)->Get<T>();
}

TEST(ItemPicker, GivesOnlyWhatThePlayerCanPayFor) {
    // 600 lies between the two prices touched below, so the item for 900 is refused and the one
    // for 500 goes through.
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 600; }});
    std::vector<int> picked;
    // The ids are collected and compared at the end: a single 1 proves that the refused touch
    // reported nothing and that the paid one reported once.
    OpenScreen<ItemWindow>(world, UITYPE::ITEM_WINDOW).InitEventItemWindow({ThisTest(), [&](ItemWindow::Item item) {
                                                                                picked.push_back(item->ID);
                                                                            }});
    EXPECT_EQ(Scene::FindAll<ItemWindowSlot>().size(), 2u);
    world.bench.Look("avatar/item_picker_event");
    world.Touch("900");
    EXPECT_TRUE(world.Shows("You don't have enough money."));
    world.bench.StepSeconds(4);
    world.Touch("500");
    EXPECT_EQ(picked, std::vector{1});
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ITEM_WINDOW));

    // The choice above unloaded the window, so it is opened anew. This callback fails the test if
    // it runs: Escape has to close the window without reporting an item.
    OpenScreen<ItemWindow>(world, UITYPE::ITEM_WINDOW).InitEventItemWindow([](ItemWindow::Item) { ADD_FAILURE(); });
    world.bench.PressKey(Key::Escape);
    world.bench.Step(5);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ITEM_WINDOW));
}

TEST(ItemPicker, ListsWhatIsSoldForCash) {
    LobbyWorld world;
    ItemTable& catalogue = *ItemManager::Item();
    // Price type and condition are made equal for all parts, so that the number of slots counted
    // below doesn't depend on how the catalogue sells each one.
    for (const auto& [id, part] : catalogue.GetPartsItem()) {
        part->PriceType = PRICE_TYPE::CASH;
        part->Condition = ITEM_CONDITION::NONE;
    }
    catalogue.GetPartsItem(4202)->Condition = ITEM_CONDITION::SOLDOUT;
    ItemTableClass nameChange(TABLE_TYPE::GENERAL, 8), soldOut(TABLE_TYPE::PARTS, 4202);
    // The two flags are tried one at a time. With the first set, item 8 is refused for its price;
    // the second lets in the sold-out part, which is refused otherwise.
    EXPECT_FALSE(ItemWindow::IsGoods(nameChange, true, false)) << "900 is too cheap for the general tab";
    EXPECT_TRUE(ItemWindow::IsGoods(nameChange, false, false));
    EXPECT_FALSE(ItemWindow::IsGoods(soldOut, false, false));
    EXPECT_TRUE(ItemWindow::IsGoods(soldOut, false, true));

    OpenScreen<ItemWindow>(world, UITYPE::ITEM_WINDOW)
        .InitItemWindow([](ItemWindow::Item) { ADD_FAILURE(); }, GENDER::FEMALE);
    world.Touch("Tabs/hair");
    // One slot fewer than the catalogue has female hair, since a part was marked as sold out
    // above.
    EXPECT_EQ(Scene::FindAll<ItemWindowSlot>().size(), catalogue.Female.HairItem.size() - 1);
    world.bench.Look("avatar/item_picker");
    world.Touch("Window/Close");
}

TEST(ChanceNotice, TellsWhatABoxAndTheMagicClosetGive) {
    LobbyWorld world;
    ItemTableClass box(TABLE_TYPE::GENERAL, 601), ticket(TABLE_TYPE::GENERAL, 8);
    EXPECT_TRUE(ChanceNoticeUI::IsChangeNoticeItem(ChanceNoticeUI::ConvetChanceNoticeParam(&box)));
    // Three ways to be no box: a general item of another kind, an id that is not a number, and an
    // empty text.
    for (const std::string& other :
         {ChanceNoticeUI::ConvetChanceNoticeParam(&ticket), std::string("GENERAL_x"), std::string()})
        EXPECT_FALSE(ChanceNoticeUI::IsChangeNoticeItem(other)) << other;

    ChanceNoticeUI& notice = OpenScreen<ChanceNoticeUI>(world, UITYPE::CHANCE_NOTICE_UI);
    notice.Open("GENERAL_601");
    EXPECT_TRUE(world.Shows("10%"));
    EXPECT_EQ(Scene::FindAll<ChanceNotice_Slot>().size(), ItemManager::Item()->GetRandomBox(601).size());
    world.bench.Look("avatar/chances_box");

    notice.Open("MAGICCLOSET");
    EXPECT_TRUE(world.Shows("Grade 5"));
    EXPECT_EQ(world.bench.Find("Slots/5").LocalPosition(), glm::vec3(0, -148, 0));
    world.bench.Look("avatar/chances_closet");
    // A part has no chances to tell, so Open hides the window. The object itself stays, which is
    // why notice can still be asked.
    notice.Open("PARTS_1302");
    EXPECT_FALSE(notice.Object().IsActive());
}

TEST(Boasts, FollowEachOtherEachInItsOwnForm) {
    LobbyWorld world;
    BoastPopup& popup = OpenScreen<BoastPopup>(world, UITYPE::BOAST_POPUP);
    // Both boasts are sent before a frame passes, so the second has to wait its turn: after 7
    // seconds the first is still shown.
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Orignal, "Mina", 9000003, 1, 2, 3, 4, 5);
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Dyeing, "Joon", 1302, uint32_t(TABLE_TYPE::PARTS), 0, 0, 0, 0);
    world.bench.StepSeconds(7);
    // The five numbers differ so that a mix-up shows: 1 is the experience, 2 the beat, 3 the love,
    // 4 the fam and 5 the lucky coins.
    EXPECT_TRUE(world.bench.Shows("made a brooch: beat +2%, experience +1%, fam +4, love +3, lucky coins +5%"));
    world.bench.Look("avatar/boast_brooch");
    EXPECT_TRUE(world.Shows("Striped Shirt", 1.2));
    world.bench.Look("avatar/boast_dyed");

    EventHub::HideShoutPopup();
    // A boast that arrives while the popup is hidden is dropped, not kept for later: nothing
    // appears after ShowShoutPopup, while the next boast does.
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Orignal, "Mina", 9000003, 1, 2, 3, 4, 5);
    EventHub::ShowShoutPopup();
    world.bench.Step(5);
    EXPECT_FALSE(popup.Object().IsActive());
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Orignal, "Sora", 123, 0, 0, 0, 0, 0);
    EXPECT_TRUE(world.Shows("Sora"));
    world.bench.StepUntil([&] { return !popup.Object().IsActive(); }, 8.1);
}

TEST(Wearing, AfterAPurchaseWhatIsOwnedOfTheTryOnIsWorn) {
    using namespace Local::ThingKind;
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        Local::Belongings& own = world.Own<Local::Belongings>();
        own.Add(PART, 4203);
        own.Add(ACCESSORY, 2001);
    }});
    SceneObject& avatar = Scene::Create("Shop_Char");
    avatar.Add<CharInfo>();
    avatar.Add<CharCtrl>();
    // Previews that exist already are removed, and a frame passes, before the avatar gets its own.
    for (const auto& other : Scene::FindAll<Preview>()) Scene::Destroy(other);
    world.bench.Step();
    Preview& preview = avatar.Add<Preview>();
    // Of the four things tried on, 4203 and 2001 are owned, 4303 and 2004 are not. So 2004 is left
    // out, and the tunic worn is 4301 instead of 4303.
    for (int part : {4203, 4303}) preview.Equip(*ItemManager::Item()->GetPartsItem(part));
    for (int accessory : {2004, 2001}) preview.Equip(*ItemManager::Item()->GetAccItem(accessory));

    NetScenario_Shop& shop = avatar.Add<NetScenario_Shop>();
    shop.m_isBuy = true;
    shop.BuyToWear();
    world.bench.Step(5);
    EXPECT_FALSE(world.bench.Shows("This is your look now."));
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), 4301);
    EXPECT_EQ(PlayerInfo::Inst()->ID_Accesory_Array(), std::vector{2001});
    Local::Belongings& own = world.Own<Local::Belongings>();
    EXPECT_TRUE(own.Find(PART, 4203)->isUsed && own.Find(PART, 4301)->isUsed && own.Find(ACCESSORY, 2001)->isUsed);

    shop.BuyToWear();
    EXPECT_TRUE(world.Shows("This is your look now."));
}
