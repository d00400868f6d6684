/*
 * Tests the purchase window that any caller can open and await for a yes or no. Seller is that
 * caller: each Offer suspends until the window answers and then appends the result, so the length
 * of its answers tells how many offers have ended. OfferAt puts a tappable price exactly where one
 * of the window's buttons will appear, which lets the tests tap through from one to the other. The
 * remaining tests cover refusals, a request without an answer and an offer that replaces another.
 */
#include "shop/buying/buying_option_common.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/panel.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_tools.h"
#include "server/items/belongings.h"
#include "server/shop/coupons.h"
#include "support/heard.h"
#include "support/lobby_world.h"

namespace {

constexpr int SHIRT = 4302, TICKET = 140;

// Whoever wants to sell something: it keeps what came of it.
class Seller : public Component {
    COMPONENT(Seller)
public:
    // Runs as a coroutine: the call comes back while the window is still open, and the answer is
    // added later. Tests must wait for the size to grow before they read it.
    Routine Offer(TABLE_TYPE type, int id) { answers.push_back(co_await BuyingOptionCommon::Offer(type, id)); }
    std::vector<bool> answers;
};
REFLECT(Seller, Component)

Seller& MakeSeller() {
    return Scene::Create("Seller").Add<Seller>();
}

// A price that lies where the window's own things will be.
void OfferAt(glm::vec2 place, Seller& seller) {
    const SceneObject& root = UIManager::Inst()->UIRoot();
    SceneObject& price = Scene::Create("Price", UIManager::Inst()->UIRoot());
    price.SetLayer(root.Layer());
    // The place is in screen coordinates, but the price hangs below the UI root, so it has to be
    // converted into that object's space.
    price.SetLocalPosition({UiTools::FromScreen(place, root), 0});
    price.SetLocalScale(glm::vec3(1));
    // The great depth is meant to put the price above other panels, so that the first tap lands on
    // it.
    price.Add<Panel>().SetDepth(1000);
    price.Add<TouchBox>().SetSize({100, 50, 1});
    EventListener::On(price).Click.Add(&seller, [&seller](SceneObject* price) {
        // The price hides itself before it offers, so that further taps at this place meet the
        // window and not the price again.
        price->SetActive(false);
        seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    });
}

TEST(BuyingOptionCommon, SellsAShirtForAWeekWithACoupon) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Seller& seller = MakeSeller();
    // Has to listen before the offer is made, or the first event, true for opening, would be
    // missed; false follows when the window closes.
    Heard closed(EventHub::OnBuyingCommon);
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    EXPECT_TRUE(bench.Shows("300"));
    EXPECT_FALSE(bench.Shows("ForGood")) << "it isn't sold for good";
    bench.Look("shop/buying/common");

    bench.Touch("Day7");
    EXPECT_TRUE(bench.Shows("1500"));
    bench.Touch("Tops");  // a free one, but for a day
    bench.StepSeconds(0.5);
    bench.Look("shop/buying/common_coupon");
    EXPECT_TRUE(bench.Shows("[00ffd4]0[-]"));
    // The coupon makes one day free, but 30 days cost the full 4500. That is more than the player
    // has, so "Buy" brings a message and leaves the window open for the cheaper week.
    bench.Touch("Day30");
    EXPECT_TRUE(bench.Shows("4500")) << "the coupon was for a day";
    bench.Touch("Buy");
    EXPECT_TRUE(world.Shows("You don't have enough money.", 2));
    bench.Touch("Day7");
    bench.Touch("Buy");
    bench.StepUntil([&] { return seller.answers.size() == 1; });
    EXPECT_EQ(seller.answers, std::vector{true});
    EXPECT_EQ(closed.All(), (std::vector<std::tuple<bool>>{{true}, {false}}));
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::PARTS, SHIRT), 1);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 1500u);
    EXPECT_FALSE(bench.Shows("BUYINGOPTION_COMMON"));
}

TEST(BuyingOptionCommon, WhatWasAskedForTwiceIsBoughtForTheLastAsker) {
    LobbyWorld world;
    Seller& seller = MakeSeller();
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    world.bench.Touch("Buy");
    world.bench.StepUntil([&] { return seller.answers.size() == 2; });
    // The second offer takes over the window and ends the first with false. One purchase thus
    // gives {false, true}, never two yeses.
    EXPECT_EQ(seller.answers, (std::vector{false, true}));
}

TEST(BuyingOptionCommon, ASecondTapOnWhatOpenedItChoosesNoCoupon) {
    LobbyWorld world;
    Seller& seller = MakeSeller();
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("Tops"));
    glm::vec2 coupon = world.bench.PlaceOf("Tops");
    world.bench.PressKey(Key::Escape);
    world.bench.StepUntil([&] { return seller.answers.size() == 1; });

    OfferAt(coupon, seller);
    world.bench.StepSeconds(0.5);
    world.bench.Touch(coupon);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("300"); }));
    // The first tap opened the window by the price; this one comes right after and lies on the
    // coupon. The price must stay at 300, and only after half a second may the same tap bring it
    // to 0.
    world.bench.Touch(coupon);
    EXPECT_TRUE(world.bench.Shows("300"));
    world.bench.StepSeconds(0.5);
    world.bench.Touch(coupon);
    EXPECT_TRUE(world.bench.Shows("[00ffd4]0[-]"));
}

TEST(BuyingOptionCommon, WhoeverTapsOnAndOnBuysNothing) {
    LobbyWorld world;
    Seller& seller = MakeSeller();
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("Buy"));
    glm::vec2 buy = world.bench.PlaceOf("Buy");
    world.bench.PressKey(Key::Escape);
    world.bench.StepUntil([&] { return seller.answers.size() == 1; });

    OfferAt(buy, seller);
    world.bench.StepSeconds(0.5);
    // The first tap opens the window and the other nine fall on "Buy" 0.3 seconds apart. None may
    // buy, although they go on for 3 seconds, so the pause has to count from the last tap and not
    // from the opening.
    for (int tap = 0; tap < 10; ++tap) {
        world.bench.Touch(buy);
        world.bench.StepSeconds(0.3);
    }
    EXPECT_TRUE(world.bench.Shows("300"));
    // Together with the wait in the loop, 0.6 seconds have now passed without a tap, which is
    // enough for "Buy" to count.
    world.bench.StepSeconds(0.3);
    world.bench.Touch(buy);
    EXPECT_TRUE(world.bench.StepUntil([&] { return seller.answers.size() == 2; }));
    EXPECT_TRUE(seller.answers.back());
}

TEST(BuyingOptionCommon, StaysOpenAfterARefusalAndClosesWithTheBackKey) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Seller& seller = MakeSeller();
    world.Own<Local::Belongings>().cash = 0;
    seller.Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    world.servers.Rules.refusals = 1;
    bench.Touch("Buy");
    EXPECT_TRUE(world.Shows("The server could not do this.", 5));
    EXPECT_TRUE(bench.Shows("BUYINGOPTION_COMMON"));
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    bench.StepUntil([&] { return seller.answers.size() == 1; });
    // The refusal alone gave no answer to the caller; only leaving with the back key ends the
    // offer, and it ends with false.
    EXPECT_EQ(seller.answers, std::vector{false});
}

TEST(BuyingOptionCommon, APurchaseWithoutAnAnswerIsNotSentAgain) {
    LobbyWorld world;
    Bench& bench = world.bench;
    MakeSeller().Offer(TABLE_TYPE::PARTS, SHIRT);
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    size_t before = world.servers.Game.Received(326).size();
    // This handler takes the message and sends nothing back, so the client is left waiting until
    // it gives up.
    world.servers.Game.On(326, [](ServerSession&, BodyReader) {});
    bench.Touch("Buy");
    bench.Touch("Buy");
    bench.StepUntil([] { return UIManager::Inst()->IsShowing(UITYPE::POPUP_OK); }, 20);
    // Counted against the number from before, since such messages may have come earlier. Two taps
    // may add only one, or the player could pay twice.
    EXPECT_EQ(world.servers.Game.Received(326).size(), before + 1);
    bench.Touch("Popup_Ok/Close");
    bench.StepSeconds(2);
    EXPECT_TRUE(bench.Shows("BUYINGOPTION_COMMON"));
}

}  // namespace
