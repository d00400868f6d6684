/*
 * Drives the shop's scene by touches and keys and checks which view it shows, which state its bar
 * reports and where it leads back to. ShopWorld enters from the lobby, while one test loads the
 * scene itself to choose the first view, and another comes from a room. A change of scene takes
 * time, so WaitForShop, GoToLobby or WaitForRoom comes before the tests go on there.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "server/shop/sale.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/scene/shop_scene_ctrl.h"
#include "shop/shop_world.h"
#include "support/heard.h"
#include "support/wanderer.h"

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Puts a sale around the present moment, with 30 percent off at all four rates. It is passed as
// prepare, so that the sale is already on when the shop is entered.
void BeginSale(LobbyWorld& world) {
    // In ticks of 100 nanoseconds: 24 * 3600 seconds times 10,000,000.
    constexpr int64_t DAY = 864'000'000'000;
    Local::Sale& sale = world.servers.Shared<Local::Sale>();
    sale.start = world.servers.Now() - DAY;
    sale.end = world.servers.Now() + DAY;
    sale.rates = {30, 30, 30, 30};
}

}  // namespace

TEST(ShopScene, IsEnteredFromTheLobbyAndLeftForIt) {
    ShopWorld world;
    world.bench.Look("shop/catalogue");
    world.Touch("ExitButton");
    world.GoToLobby();
    EXPECT_FALSE(Scene::Find("Shop_Char"));
}

TEST(ShopScene, TheBackKeyClosesADropDownFirst) {
    ShopWorld world;
    world.Touch("Tools/Price");
    world.bench.Step(20);
    ASSERT_TRUE(PopupList::IsOpen());
    // The list takes the key for itself, so the shop is still there two seconds later.
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(2);
    EXPECT_FALSE(PopupList::IsOpen());
    EXPECT_EQ(SceneManager::NowScene(), SCENE::SHOP);
}

TEST(ShopScene, BeginsWithTheViewThatWasAskedFor) {
    LobbyWorld world;
    for (auto [asked, name] : {std::pair(NOWSHOPSTATE::SHOP, TextEnum::ShopMenuState_00_Shop),
                               {NOWSHOPSTATE::INVEN, TextEnum::ShopMenuState_01_Closet},
                               {NOWSHOPSTATE::CART, TextEnum::ShopMenuState_02_Cart},
                               {NOWSHOPSTATE::FAM, TextEnum::ShopMenuState_03_FAMShop}}) {
        // The setting decides the first view, so it has to be there before the scene loads. Going
        // back to the lobby at the end of each round makes the next one load the shop anew.
        Settings::SetInt("ShopState", int(asked));
        SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
        WaitForShop(world);
        EXPECT_EQ(ShopSceneCtrl::Inst()->State(), asked);
        EXPECT_EQ(MenuBar_Shop::GetShopState(), asked);
        EXPECT_EQ(world.bench.Get<Label>("MENUBAR_SHOP/Bar/View").Text(), TextManager::GetText(name));
        world.bench.PressKey(Key::Escape);
        world.GoToLobby();
    }
}

TEST(ShopScene, HasViewsForTheSaleTheFamAndPresents) {
    ShopWorld world(LobbyWorld::Options{.prepare = BeginSale});
    Bench& bench = world.bench;
    // One level short of what the Rain Boots below need.
    PlayerInfo::Inst()->SetFamLevel(1);
    EXPECT_THAT(world.Listed(), Not(Contains("Moonlight Hair"))) << "it is on sale, and shown there";

    world.Touch("SaleShop");
    EXPECT_THAT(world.Listed(), AllOf(Contains("Moonlight Hair"), Not(Contains("Dreamy Face"))));
    EXPECT_EQ(world.Cell("Moonlight Hair").Object().FindDeep("Price")->Get<Label>()->Text(), "343")
        << "490 less 30 percent";
    bench.Look("shop/sale");
    bench.Touch("SaleMenu/View/Rows/Tops");
    EXPECT_THAT(world.Listed(), ElementsAre("Little Cosy Pullover", "Idol Cosy Pullover")) << "the fam has the other";

    // The closet ends the sale's view, so ShopButton leads to the ordinary list and not back to
    // the sale.
    world.Touch("InvenButton");
    world.Touch("ShopButton");
    EXPECT_FALSE(bench.Shows("SaleMenu")) << "after a look into the closet";
    EXPECT_THAT(world.Listed(), Contains("Striped Shirt"));

    world.Touch("SaleShop");
    world.Touch("FamShop");
    EXPECT_FALSE(bench.Shows("SaleMenu"));
    EXPECT_THAT(world.Listed(), Contains("Cosy Pullover"));
    bench.Look("shop/fam");
    world.Touch("LeftMenu/View/Rows/Shoes");
    SceneObject& boots = world.Cell("Rain Boots").Object();
    EXPECT_EQ(boots.FindDeep("Grade")->Get<Label>()->Text(), "Needs level 2");
    EXPECT_EQ(boots.FindDeep("Buy")->Get<Button>()->NormalSprite(), "shop_slot_btn_famgrade");
    bench.Look("shop/fam_level");

    // From the fam's view this leads to the presents: the state is SHOP again, and the avatar is
    // now of the other gender.
    world.Touch("ChangeGender");
    EXPECT_EQ(MenuBar_Shop::GetShopState(), NOWSHOPSTATE::SHOP);
    EXPECT_EQ(world.Avatar().Gender(), GENDER::MALE);
    world.Touch("LeftMenu/View/Rows/Faces");
    // Each also holds for an empty list, but the check after it needs a first entry.
    EXPECT_THAT(world.Listed(), Each(HasSubstr("Dreamy Face"))) << "presents are paid in cash";
    EXPECT_EQ(world.Cell(world.Listed()[0]).Object().FindDeep("Buy")->Get<Button>()->NormalSprite(),
              "shop_slot_btn_gift");
    bench.Look("shop/presents");
    world.Touch("Fashion");
    EXPECT_EQ(world.Avatar().Gender(), GENDER::FEMALE);
}

TEST(ShopScene, ItsBarLeadsFromViewToView) {
    ShopWorld world;
    Bench& bench = world.bench;
    auto state = [] { return MenuBar_Shop::GetShopState(); };
    world.Touch("InvenButton");
    EXPECT_EQ(state(), NOWSHOPSTATE::INVEN);
    EXPECT_FALSE(bench.Shows("Fashion"));
    bench.Look("shop/closet");
    MenuBar_Shop::Inst()->OpenBroochLab();
    EXPECT_EQ(state(), NOWSHOPSTATE::BROOCH_LAB);
    world.Touch("ShopButton");
    EXPECT_EQ(state(), NOWSHOPSTATE::INVEN) << "the closet puts its things back first";
    // The touch on ShopButton is still under way and reaches the shop without a second one.
    bench.StepSeconds(1.2);
    EXPECT_EQ(state(), NOWSHOPSTATE::SHOP);

    world.Touch("InvenButton");
    MenuBar_Shop::Inst()->MagicCloset();
    bench.StepSeconds(1);
    // The key leads from the magic closet back to the ordinary one, and not out of the shop.
    bench.PressKey(Key::Escape);
    EXPECT_EQ(state(), NOWSHOPSTATE::INVEN);
    MenuBar_Shop::Inst()->Cart();
    EXPECT_TRUE(bench.Shows("Fashion"));
    EXPECT_FALSE(bench.Shows("FamShop")) << "it wasn't there in the closet";
    world.Touch("Fashion");
    EXPECT_EQ(state(), NOWSHOPSTATE::SHOP);
    EXPECT_TRUE(bench.Shows("FamShop"));

    // The button doesn't switch to and fro: after two touches it is still male. Going to the cart
    // is what brings the player's own gender back, and the Purchase button with it.
    world.Touch("ChangeGender");
    world.Touch("ChangeGender");
    EXPECT_EQ(MenuBar_Shop::GetNowGender(), GENDER::MALE) << "its button doesn't lead back";
    EXPECT_FALSE(bench.Shows("Purchase"));
    world.Touch("Cart");
    EXPECT_EQ(MenuBar_Shop::GetNowGender(), GENDER::FEMALE);
    EXPECT_TRUE(bench.Shows("Purchase"));
}

TEST(ShopScene, LeavesTheRoomAsItIs) {
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    world.Touch("ShopButton");
    WaitForShop(world);
    EXPECT_TRUE(SoundManager::Inst()->isPlaying());
    // Someone joins while the player is in the shop, so the room has to be brought up to date on
    // the return: the player, the first computer player and the newcomer make three.
    world.AddComputer();
    bench.StepSeconds(1);
    bench.PressKey(Key::Escape);
    world.WaitForRoom();
    EXPECT_EQ(world.Room().members.size(), 3u);
    for (const Local::Member& member : world.Room().members) EXPECT_TRUE(world.Shows(member.account.name));
}

// ShopWorld has already gone into the shop, so no way in is given.
WANDER(Shop, ShopWorld, )
