/*
 * Plays the market through its windows, by touches and typing, against servers that live in the
 * test. MarketWorld prepares the player's belongings, opens the market from the lobby's menu and
 * wraps the usual steps: search, pick, type, confirm. Whatever sends a request is followed by
 * Wait, so that the answer is in before anything is compared. The tests then hold three sides
 * against each other: what the window shows, what the servers have recorded, and what the client's
 * own inventory and purse say. Some reach into the servers' records, the clock or the answers to
 * bring about what touches alone can't.
 */
#include <gtest/gtest.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "requests/shop/net_component_market.h"
#include "server/shop/market.h"
#include "server/social/post_office.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_slot.h"
#include "shop/market/market_offer_list.h"
#include "shop/market/market_preview.h"
#include "shop/market/market_records.h"
#include "shop/market/market_ui.h"
#include "shop/market/simple_shop.h"
#include "shop/shop_world.h"
#include "support/wanderer.h"

using Local::Belongings;
using Local::MarketBook;
using Local::MarketOffer;
using namespace Local::ThingKind;

namespace {

// THREAD and PATTERN share the number 1 without clashing, because a thing is found by its kind and
// its id together.
constexpr uint32_t THREAD = 1, CLOTH = 2, STRIPE_SHIRT = 4302, PATTERN = 1;
constexpr const char *SIDES = "MARKET_UI/Window/Sides/", *PICKER = "SIMPLESHOP_UI/Window/",
                     *DIALOG = "MARKET_POPUP_UI/Window/";

class MarketWorld : public LobbyWorld {
public:
    // The purse is filled first and the test's own function runs after it, so a test can add
    // things or overwrite these sums. Later checks count from the 100 coins and 100,000 beat set
    // here.
    explicit MarketWorld(std::function<void(Belongings&)> fill = [](Belongings&) {})
        : LobbyWorld({.prepare = [fill](LobbyWorld& world) {
              Belongings& own = world.Own<Belongings>();
              own.luckyCoins = 100;
              own.beat = 100'000;
              fill(own);
          }}) {}

    void Open() {
        Touch("MoreMenuButton");
        Touch("MarKetButton");
        // A failed assertion leaves only this function, not the test that called it, which then
        // goes on without an open market.
        ASSERT_TRUE(bench.StepUntil([] { return MarKetUI::Inst() && MarKetUI::Inst()->IsOpen(); }, 30));
        Wait();
    }
    // Until it has done what it was told.
    void Wait() {
        // The steps come first because a touch needs a moment to lead to a request; without them
        // the condition below could already hold before anything was sent.
        bench.Step(3);
        EXPECT_TRUE(bench.StepUntil(
            [] {
                Ref<MarKetUI> market = MarKetUI::Inst();
                // A market that is gone counts as finished, so waiting also works after the window
                // has been closed.
                return !market || (!market->IsSend() && !market->IsSliding() && !NetLoading::m_isNowLoading);
            },
            40));
        bench.StepSeconds(0.5);
    }
    // The first offer of the list.
    std::string Row(const char* button) {
        // The button's name picks the offer by its state: "buy" for one that can be bought,
        // "Cancel" for a running one of the player's, "Recive" for one that is over. Rows that
        // don't show the button are passed over, and if none does the error ends the test or is
        // caught by EXPECT_NO_THROW.
        for (Ref<MarketUI_ItemSlot> row : Scene::FindAll<MarketUI_ItemSlot>())
            if (bench.Shows(row->Object().Path() + "/" + button)) return row->Object().Path() + "/" + button;
        throw Error(std::string("no offer has ") + button);
    }
    // Touches first, then waits, both in one statement. The conversion to a string is needed
    // because two plain character pointers can't be added.
    void TouchSide(const char* button) { bench.Touch(SIDES + std::string(button)), Wait(); }
    void TouchDialog(const char* button) { bench.Touch(DIALOG + std::string(button)), Wait(); }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text)); }

    // The servers' own list, by reference: a test can add, change or clear offers here, and the
    // window learns of it only with its next request. Listed counts what the window holds, so the
    // two may differ.
    std::vector<MarketOffer>& Offers() { return servers.Shared<MarketBook>().offers; }
    size_t Listed() { return Scene::FindFirst<MarketOfferList>()->Count(); }

    void PickKind(const char* kind) {
        bench.Touch(PICKER + std::string("LeftMenu/View/Rows/") + kind);
        bench.Step(6);
    }
    // Narrows the picker's list to what has this in its name.
    void Narrow(const char* kind, const std::string& name) {
        PickKind(kind);
        bench.Touch(PICKER + std::string("Tools/Search"));
        // Thirty presses empty the field of up to thirty characters that an earlier search has
        // left; otherwise the new name would be added to the old one.
        for (int i = 0; i < 30; ++i) bench.PressKey(Key::Backspace);
        bench.Type(name);
        bench.Step(20);
    }
    std::string CellOf(const std::string& name) {
        // Looks only through cells that exist in the scene at this moment, so a long list has to
        // be narrowed first. Cells without an item have no info and are skipped, and the name must
        // match as a whole.
        for (Ref<ItemSlot> cell : Scene::FindAll<ItemSlot>())
            if (cell->Info() && cell->Info()->ItemName == name) return cell->Object().Path();
        throw Error("no cell shows " + name);
    }
    void Type(const char* field, const std::string& text) {
        bench.Touch(DIALOG + std::string(field));
        for (int i = 0; i < 12; ++i) bench.PressKey(Key::Backspace);
        bench.Type(text);
        // Return makes the field take the value, and with it come the checks of count and price
        // and the sum that is left after the fee.
        bench.PressKey(Key::Return);
        bench.Step(2);
    }
    // From the buying side to an item's offers.
    void Search(const char* kind, const std::string& name) {
        // Needs the buying side in front, as the button belongs to it. When it returns, the search
        // has been answered and the offers are listed.
        TouchSide("Buying/SearchBtn");
        Narrow(kind, name);
        bench.Touch(CellOf(name) + "/Choose");
        bench.StepSeconds(0.5);
        TouchDialog("Search/SearchBtn");
    }
};

}  // namespace

TEST(Market, APlayerFindsAnOfferTriesItOnAndBuysIt) {
    MarketWorld world;
    Bench& bench = world.bench;
    world.Open();
    EXPECT_TRUE(world.Says(TextEnum::MARKET_SEARCH_MASSAGE));
    bench.Look("shop/market/empty");
    world.TouchSide("Buying/SearchBtn");
    bench.Look("shop/market/picker_recent");
    world.PickKind("Top");
    bench.StepSeconds(1);
    bench.Look("shop/market/picker");
    world.Narrow("Top", "Striped Shirt");
    bench.Touch(world.CellOf("Striped Shirt") + "/Choose");
    bench.StepSeconds(1);
    bench.Look("shop/market/search");
    // Puts the dearest offer on top. The first row with a buy button is therefore Offers()[1],
    // which the check below shows to cost no less than Offers()[0].
    bench.Touch("PRICE_Down");
    world.TouchDialog("Search/SearchBtn");
    // Two of every four things are on sale: 4302 is one of which there are two.
    ASSERT_EQ(world.Listed(), 2u);
    EXPECT_GE(world.Offers()[1].price, world.Offers()[0].price);
    bench.StepSeconds(2);
    bench.Look("shop/market/found");

    EquipInfo& shirt = *ItemManager::Item()->GetEquipInfo(TABLE_TYPE::PARTS, int(STRIPE_SHIRT));
    bench.Touch("Striped Shirt");
    EXPECT_TRUE(MarKetUI::Inst()->GetPreview()->IsEquip(shirt));
    bench.StepSeconds(2);
    bench.Look("shop/market/tried_on");

    bench.Touch("SIMPLESHOP_TAG/Wallet/Cash");
    bench.Look("shop/market/wallet");
    bench.Touch("SIMPLESHOP_TAG/Wallet/ExtendCash/Fold");
    bench.Touch(SIDES + std::string("NoticeBtn"));
    bench.Look("shop/market/help", {"Sides/"});
    bench.Touch("MARKET_UI/Help/Picture");

    // Read before the purchase, because the offer is taken off the servers' list by it.
    uint32_t dearest = world.Offers()[1].price;
    bench.Touch(world.Row("buy"));
    bench.StepSeconds(1);
    bench.Look("shop/market/buy");
    bench.Touch(DIALOG + std::string("Buy/BuyBtn"));
    bench.StepSeconds(1);
    bench.Look("shop/market/buy_question");
    world.TouchDialog("Question/Yes");
    // One purchase has to arrive in four places: the servers' purse and belongings, and the
    // client's inventory and money. With a price of 300, for example, both purses would stand at
    // 99,700.
    EXPECT_EQ(world.Own<Belongings>().beat, 100'000 - dearest);
    EXPECT_TRUE(world.Own<Belongings>().Find(PART, STRIPE_SHIRT));
    EXPECT_TRUE(ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::PARTS, int(STRIPE_SHIRT)));
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), int(100'000 - dearest));
    EXPECT_EQ(world.Listed(), 1u) << "the search is repeated";

    bench.Touch("MARKET_UI/Window/Close");
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::MARKET_UI); }));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    // The picker and the wallet bar were opened by the market and must not outlive it.
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SIMPLESHOP_UI) || UIManager::Inst()->Loaded(UITYPE::SIMPLESHOP_TAG));
    // Opening sends the last search again without being asked, so one offer is listed: the search
    // was kept, and the shirt that was sold did not come back.
    world.RestartServers();
    world.Open();
    EXPECT_EQ(world.Listed(), 1u) << "also after a restart";
}

TEST(Market, WhatFitsBothGendersStaysAmongTheRecentSearches) {
    MarketWorld world;
    world.Open();
    world.TouchSide("Buying/SearchBtn");
    // Sets the category on the picker itself instead of touching its menu.
    Scene::FindFirst<SimpleShop>()->ItemCategory(FILTER_TYPE::ACCESSORY);
    world.bench.Touch("Tools/Search");
    world.bench.Type("Party Hat");
    world.bench.Step(20);
    world.bench.Touch(world.CellOf("Party Hat") + "/Choose");
    world.bench.StepSeconds(0.5);
    world.TouchDialog("Search/SearchBtn");
    EXPECT_EQ(world.Listed(), 1u);
    // Opened again and with no category chosen, the picker starts with the recent searches. CellOf
    // throws if the hat is not among them.
    world.TouchSide("Buying/SearchBtn");
    EXPECT_NO_THROW(world.CellOf("Party Hat"));
}

TEST(Market, AnOfferIsMadeTakenBackAndSold) {
    MarketWorld world([](Belongings& own) {
        own.Add(PART, STRIPE_SHIRT);
        own.Add(MATERIAL, THREAD, 30);
        own.Add(BLUEPRINT, PATTERN);
    });
    Bench& bench = world.bench;
    world.Open();
    world.TouchSide("SellTab");
    EXPECT_TRUE(world.Says(TextEnum::MARKET_REGIST_MASSAGE));
    world.TouchSide("Selling/SellBtn");
    bench.Look("shop/market/picker_sell");
    world.PickKind("Material");
    bench.Touch(world.CellOf("Thread") + "/Sell");
    bench.StepSeconds(1);
    bench.Look("shop/market/sell");

    // One more than the 30 that are owned: the count is refused and the field emptied, not cut
    // down to 30.
    world.Type("Sell/InputCount", "31");
    EXPECT_TRUE(world.Says(TextEnum::MARKET_REGIST_COUNT_ERROR));
    EXPECT_EQ(bench.Get<InputField>(DIALOG + std::string("Sell/InputCount")).Value(), "");
    bench.StepSeconds(4);
    world.Type("Sell/InputCount", "10");
    // The lowest price is 100, which the message names, so 99 is just below it.
    world.Type("Sell/InputPrice", "99");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::MARKET_REGIST_PRICE_ERROR, 100)));
    bench.StepSeconds(4);
    world.Type("Sell/InputPrice", "500");
    // Five percent of 500 is 25, which leaves 475.
    EXPECT_EQ(bench.Get<Label>(DIALOG + std::string("Sell/Proceeds/Value")).Text(), "475");
    bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    EXPECT_FALSE(bench.Shows(DIALOG + std::string("Question"))) << "without a currency";
    bench.Touch("Currency/BEAT");
    bench.StepSeconds(1);
    bench.Look("shop/market/sell_filled");
    bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    bench.StepSeconds(1);
    bench.Look("shop/market/sell_question");
    world.TouchDialog("Question/Yes");

    auto& own = world.Own<Belongings>();
    ASSERT_EQ(world.Offers().size(), 1u);
    // Ten of the 30 threads have left the belongings and lie in the offer, and making it has cost
    // 20 of the 100 lucky coins.
    EXPECT_EQ(std::tuple(own.Find(MATERIAL, THREAD)->count, own.luckyCoins), std::tuple(20u, 80u));
    EXPECT_EQ(world.Listed(), 1u);
    bench.StepSeconds(4);
    bench.Look("shop/market/own");

    bench.Touch(world.Row("Cancel"));
    bench.StepSeconds(1);
    bench.Look("shop/market/cancel");
    world.TouchDialog("Question/Yes");
    EXPECT_TRUE(world.Offers().empty());
    // The ten threads are added to the 20 that stayed, on the servers and in the client's
    // inventory alike.
    EXPECT_EQ(own.Find(MATERIAL, THREAD)->count, 30u);
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::MATERIAL, int(THREAD)), 30);

    // At a fair price somebody buys it, and the money comes by mail.
    world.TouchSide("Selling/SellBtn");
    world.PickKind("Top");
    bench.Touch(world.CellOf("Striped Shirt") + "/Sell");
    bench.StepSeconds(1);
    world.Type("Sell/InputPrice", "1000");
    bench.Touch("Currency/BEAT");
    bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    bench.Step(5);
    world.TouchDialog("Question/Yes");
    EXPECT_FALSE(own.Find(PART, STRIPE_SHIRT));
    // Nobody touches anything here: the servers find a buyer by themselves while time passes, and
    // the offer disappears from their list.
    ASSERT_TRUE(bench.StepUntil([&] { return world.Offers().empty(); }, 70));
    // The newest letter is the last one. It brings 950, the price of 1000 less the five percent
    // fee, and its text has the shirt's id in the middle.
    const Local::Letter& letter = world.Own<Local::Mailbox>().letters.back();
    EXPECT_EQ(std::tuple(letter.kind, letter.text, letter.thing, letter.id),
              std::tuple(uint8_t(Local::Letter::MARKET), "1/4302/1", Local::Currency::BEAT, 950u));
}

// ---- Days

namespace {

// As its template would say.
void OpensOnlyOn(MarKetUI& market, int day) {
    // Finds the private field by its name in the class description and writes to it through its
    // offset. The offset counts from the Component part of the object, hence the cast to Component
    // before the one to bytes. Nothing checks the type, so the vector of int written below has to
    // be what the field is declared as. The value belongs to this one window; a new window needs
    // the call again.
    const FieldInfo* field = MarKetUI::StaticClass().FindField("m_arrayweek");
    char* object = reinterpret_cast<char*>(static_cast<Component*>(&market));
    *reinterpret_cast<std::vector<int>*>(object + field->offset) = {day};
}

}  // namespace

TEST(Market, ItClosesAtMidnightAndKeepsItsDays) {
    MarketWorld world([](Belongings& own) { own.Add(MATERIAL, THREAD, 30); });
    Bench& bench = world.bench;
    world.Open();
    int today = TimeManager::GetDayOfWeek();
    OpensOnlyOn(*MarKetUI::Inst(), today);
    // The search still succeeds on the one day that is allowed, which shows that the emptied list
    // further down comes from the change of day.
    world.Search("Top", "Striped Shirt");
    EXPECT_EQ(world.Listed(), 2u);
    world.TouchSide("Buying/SearchBtn");
    // 86,400 seconds are one day, so the weekday differs from today whichever it is. The client
    // only notices after it has read the time again. The picker was opened just before, to see
    // that closing takes it along.
    world.servers.Rules.clockAhead += 86400;
    TimeManager::ReloadTime();
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows(SIDES + std::string("Infolabel")); }, 12));
    EXPECT_TRUE(world.Says(TextEnum::MARKET_OPENTIME));
    EXPECT_EQ(world.Listed(), 0u);
    world.TouchSide("Buying/SearchBtn");
    EXPECT_FALSE(Scene::FindFirst<SimpleShop>()) << "the button is closed too";
    world.bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::MARKET_UI); }));

    // Loads the window without opening it, so that its days can be set first; Open then shows it
    // as it is on a closed day.
    UIManager::Inst()->CreateUI(UITYPE::MARKET_UI);
    ASSERT_TRUE(bench.StepUntil([] { return MarKetUI::Inst() != nullptr; }));
    OpensOnlyOn(*MarKetUI::Inst(), today);
    world.Open();
    bench.Look("shop/market/closed");
    EXPECT_TRUE(world.Says(TextEnum::MARKET_OPENTIME));
    EXPECT_EQ(world.Listed(), 0u) << "the search is sent, but its offers are not shown";
}

// ---- Rules

TEST(Market, TheFeeIsRoundedToTheEvenNeighbour) {
    MarketWorld world;
    world.Open();
    // Of 110 the product is just below 5.5 in single precision.
    for (auto [fee, price, rest] : {std::tuple(5u, 1000, 950), {3u, 150, 146}, {3u, 250, 242}, {5u, 110, 105}}) {
        // The fee arrives as an event, as if the servers had sent it. Three percent of 150 is 4.5
        // and becomes 4, leaving 146; of 250 it is 7.5 and becomes 8, leaving 242. Five percent of
        // 110 would go from 5.5 to the even 6, but in single precision it becomes 5 and leaves
        // 105.
        EventHub::AuctionInven({std::make_shared<AuctionInven>(AuctionInven{MARKET_INVEN_TYPE::FEES, fee})});
        EXPECT_EQ(MarKetUI::Inst()->AfterFee(price), rest) << fee << "% of " << price;
    }
}

TEST(Market, ManyOffersComeInPagesAndAHundredAreShown) {
    MarketWorld world;
    GameAccount& seller = world.servers.AddAccount("somebody", "Ada", GameAccount::FEMALE);
    // The offers belong to another account, as the player's own would not do for a search. Prices
    // run from 100 to 249, and the largest possible end time keeps all of them running.
    for (uint64_t i = 0; i < 150; ++i)
        world.Offers().push_back({i + 1000,
                                  seller.uid,
                                  {.kind = MATERIAL, .id = 4, .count = 1},
                                  {},
                                  2,
                                  uint32_t(100 + i),
                                  std::numeric_limits<int64_t>::max()});
    world.Open();
    world.Search("Material", "Leather");
    EXPECT_EQ(world.Listed(), 100u);
    glm::vec2 from = world.bench.PlaceOf(world.Row("Name"));
    // Drags the list by 300, starting away from the first row's name and ending on it, so that the
    // picture shows it moved.
    world.bench.Drag(from - glm::vec2(0, 300), from);
    world.bench.StepSeconds(1);
    world.bench.Look("shop/market/many");
}

// Each case changes something after the offers were listed, so the window acts on what is no
// longer true. In the first three the client sees no obstacle, puts the last question and is then
// refused by the servers. In the fourth only the client's own purse is lowered to 10, so it
// refuses by itself and the question never comes.
TEST(Market, ARefusalTellsWhyAndLeavesTheWindowUsable) {
    struct Case {
        std::function<void(MarketWorld&)> happens;
        std::string says;
        bool asks;  // the last question comes first
    };
    std::string gone = "You can't buy this right now..";
    for (const auto& [happens, says, asks] :
         {Case{[](MarketWorld& world) { world.servers.Rules.refusals = 1; }, gone, true},
          Case{[](MarketWorld& world) { world.Offers().clear(); }, "This offer has expired.", true},
          Case{[](MarketWorld& world) { world.Own<Belongings>().beat = 10; }, "You don't have enough of it.", true},
          Case{[](MarketWorld&) { PlayerInfo::Inst()->SetGameMoney(10); }, "You don't have enough of it.", false}}) {
        MarketWorld world;
        world.Open();
        world.Search("Top", "Striped Shirt");
        happens(world);
        world.bench.Touch(world.Row("buy"));
        world.bench.Step(5);
        world.bench.Touch(DIALOG + std::string("Buy/BuyBtn"));
        world.bench.Step(5);
        ASSERT_EQ(world.bench.Shows(DIALOG + std::string("Question/Yes")), asks) << says;
        if (asks) world.bench.Touch(DIALOG + std::string("Question/Yes"));
        EXPECT_TRUE(world.Shows(says)) << says;
        // After the refusal nothing may be left hanging: the loading sign is gone, and the shirt
        // has not been handed over.
        world.Wait();
        EXPECT_FALSE(world.Own<Belongings>().Find(PART, STRIPE_SHIRT));
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
}

// They have deleted their accounts, or the file of the servers is an old one.
TEST(Market, SellsWhatItsOwnerHasLeftBehind) {
    // No account has this number, so there is nobody to pay when the offer is bought.
    constexpr uint32_t NOBODY = 999'999;
    MarketWorld world;
    int64_t now = world.servers.Now();
    auto leave = [&](int64_t until) {
        Local::OwnedThing shirt{.kind = PART, .id = STRIPE_SHIRT, .uid = 77};
        // Takes the next number from the servers' own counter, so that it can't meet the number of
        // another offer.
        uint64_t number = ++world.servers.Shared<MarketBook>().lastNumber;
        world.Offers().push_back({number, NOBODY, shirt, {}, Local::PriceType::BEAT, 100, until});
    };
    // Times are counted in ticks, ten million to the second, so this offer runs for another hour.
    // The next one ended a tick ago and has to be cleared away by the search.
    leave(now + 10'000'000ll * 3600);
    leave(now - 1);
    world.Open();
    world.Search("Top", "Striped Shirt");
    EXPECT_EQ(std::ranges::count(world.Offers(), NOBODY, &MarketOffer::seller), 1) << "what is over is cleared away";
    world.bench.Touch(world.Row("buy"));  // the cheapest
    world.bench.Step(5);
    world.bench.Touch(DIALOG + std::string("Buy/BuyBtn"));
    world.bench.Step(5);
    world.TouchDialog("Question/Yes");
    EXPECT_TRUE(world.Own<Belongings>().Find(PART, STRIPE_SHIRT));
    EXPECT_EQ(std::ranges::count(world.Offers(), NOBODY, &MarketOffer::seller), 0);
}

TEST(Market, BonusCashBuysFromNoOtherPlayer) {
    // Both kinds together would be plenty; only the 10 of real cash may count against another
    // player's price.
    MarketWorld world([](Belongings& own) { own.cash = 10, own.bonusCash = 100'000; });
    // Has to be set before the market is opened, for the search then asks for offers in cash.
    PlayerPrefsManager::MarketPriceKey(int(MARKET_ITEM_PRICE::CASH));
    world.Open();
    world.Search("Top", "Striped Shirt");
    world.bench.Touch(world.Row("buy"));
    world.bench.Step(5);
    world.bench.Touch(DIALOG + std::string("Buy/BuyBtn"));
    EXPECT_TRUE(world.Shows("You don't have enough of it."));
    EXPECT_FALSE(world.bench.Shows(DIALOG + std::string("Question/Yes")));
}

TEST(Market, ASilentServerDoesNotHoldThePlayer) {
    MarketWorld world;
    world.Open();
    // Takes the place of the usual answer to this request with one that says nothing.
    world.servers.Game.On(450, [](ServerSession&, BodyReader) {});
    // Touched directly and not through TouchSide, whose Wait would expect an answer before the
    // message has been seen.
    world.bench.Touch(SIDES + std::string("SellTab"));
    EXPECT_TRUE(world.bench.StepUntil([] { return UIManager::Inst()->IsShowing(UITYPE::POPUP_OK); }, 20));
    world.bench.Touch("Popup_Ok/Close");
    world.Wait();
    world.bench.Touch("MARKET_UI/Window/Close");
    EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::MARKET_UI); }));
}

TEST(Market, APurchaseIsSeenHoweverLateItsAnswer) {
    for (double delay : {2, 18}) {
        SCOPED_TRACE(delay);
        MarketWorld world;
        world.Open();
        world.Search("Top", "Striped Shirt");
        world.bench.Touch(world.Row("buy"));
        world.bench.Step(5);
        world.bench.Touch(DIALOG + std::string("Buy/BuyBtn"));
        world.bench.Step(5);
        // Switched on just before the purchase is confirmed and off five steps later, so that it
        // is the purchase's answer that comes late.
        world.servers.Misbehave(Trouble::Delay, delay);
        world.bench.Touch(DIALOG + std::string("Question/Yes"));
        world.bench.Step(5);
        world.servers.Misbehave(Trouble::None);
        // The player tries to leave while the answer is still on its way. The window has to stay,
        // and the shirt and the new sum must reach the client even after 18 seconds.
        world.bench.Touch("MARKET_UI/Window/Close");
        world.bench.StepSeconds(delay + 2);
        EXPECT_TRUE(UIManager::Inst()->Loaded(UITYPE::MARKET_UI)) << "nobody leaves before the answer";
        EXPECT_TRUE(ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::PARTS, int(STRIPE_SHIRT)));
        EXPECT_LT(world.Own<Belongings>().beat, 100'000u);
        EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), int(world.Own<Belongings>().beat));
    }
}

TEST(Market, AQuestBookKeepsItsProgressOnTheMarket) {
    MarketWorld world;
    // Refers to the servers' list itself, so it shows the book leaving and coming back without
    // being fetched again.
    auto& books = world.Own<Local::QuestBooks>().books;
    world.Own<Local::QuestBooks>().Add(world.servers, 1, 77);
    // A mark to recognise the book by: the progress has to travel with the offer and return
    // unchanged.
    books[0].counts[5] = 3;
    world.Open();
    world.TouchSide("SellTab");
    world.TouchSide("Selling/SellBtn");
    world.bench.Touch("Tools/Search");
    Scene::FindFirst<SimpleShop>()->ItemCategory(FILTER_TYPE::QUESTBOOK);
    world.bench.Step(20);
    EXPECT_EQ(world.bench.Get<Label>(world.CellOf("Diary of a Beginner") + "/Sell/Label").Text(), "Forever");
    world.bench.Touch(world.CellOf("Diary of a Beginner") + "/Sell");
    world.bench.StepSeconds(0.5);
    world.Type("Sell/InputPrice", "5000000");
    world.bench.Touch("Currency/GOLD");
    world.bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    world.bench.Step(5);
    world.TouchDialog("Question/Yes");
    // While it is on offer the book is with the market, neither among the servers' books of the
    // player nor in the client's list.
    EXPECT_TRUE(books.empty());
    EXPECT_TRUE(ItemManager::Func()->GetQuestBookList().empty());
    ASSERT_EQ(world.Offers().size(), 1u);
    world.bench.StepSeconds(4);

    // Once its time is over, it is taken back without a question.
    world.Offers()[0].until = world.servers.Now();
    // The end time was changed behind the window's back. Going to the other side and back makes it
    // ask again, and the row then shows "Recive" in place of "Cancel".
    world.TouchSide("BuyTab");
    world.TouchSide("SellTab");
    world.bench.Touch(world.Row("Recive"));
    world.Wait();
    ASSERT_EQ(books.size(), 1u);
    EXPECT_EQ(books[0].counts[5], 3u);
    EXPECT_EQ(ItemManager::Func()->GetQuestBookList().size(), 1u);
}

TEST(Market, AnOfferThatEndsBehindThePickerCanBeTakenBack) {
    MarketWorld world;
    // Two minutes from now, in ticks. The offer is put on the servers' list directly, under the
    // player's own account.
    int64_t soon = world.servers.Now() + 120 * TimeSpan::TicksPerSecond;
    world.Offers().push_back(
        {1, world.Account().uid, {.kind = MATERIAL, .id = THREAD, .count = 4}, {}, 2, 900000, soon});
    world.Open();
    world.TouchSide("SellTab");
    EXPECT_NO_THROW(world.Row("Cancel"));
    world.TouchSide("Selling/SellBtn");
    // The offer runs out while the picker covers the list, so the row has to have changed by the
    // time the picker is closed.
    world.bench.StepSeconds(120);
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(1);
    world.Wait();
    world.bench.Touch(world.Row("Recive"));
    world.Wait();
    // The player owned no thread before, so these four are the ones from the offer.
    EXPECT_EQ(world.Own<Belongings>().Find(MATERIAL, THREAD)->count, 4u);
}

TEST(Market, ABroochTellsItsBonusesBeforeAndAfterItIsOffered) {
    constexpr uint32_t BROOCH = 9000001;
    // Five different numbers, so that two bonuses shown in each other's place would be noticed.
    MarketWorld world([](Belongings& own) { own.Add(ACCESSORY, BROOCH).bonuses = {11, 12, 13, 14, 15}; });
    auto shown = [&](const char* value) {
        return world.bench.Get<Label>("MARKET_UI/Tooltip/" + std::string(value)).Text();
    };
    // Three of the bonuses are shown as percentages, those of Couple and Fam as plain numbers.
    auto tellsAll = [&] {
        EXPECT_EQ(std::tuple(shown("Exp/Value"), shown("Beat/Value"), shown("Couple/Value"), shown("Fam/Value"),
                             shown("Coins/Value")),
                  std::tuple("+11%", "+12%", "+13", "+14", "+15%"));
    };
    world.Open();
    world.TouchSide("SellTab");
    world.TouchSide("Selling/SellBtn");
    Scene::FindFirst<SimpleShop>()->ItemCategory(FILTER_TYPE::BROOCH);
    world.bench.Step(20);
    std::string cell = Scene::FindFirst<SimpleShop_ItemSlot>()->Object().Path();
    world.bench.Touch(cell + "/Bonus");
    world.bench.Look("shop/market/brooch");
    tellsAll();
    // A touch on the tooltip closes it; what is shown later must come from the offer's row and not
    // be left over from here.
    world.bench.Touch("MARKET_UI/Tooltip");
    world.bench.Touch(cell + "/Sell");
    world.bench.StepSeconds(0.5);
    world.Type("Sell/InputPrice", "5000000");
    world.bench.Touch("Currency/BEAT");
    world.bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    world.bench.Step(5);
    world.TouchDialog("Question/Yes");
    world.bench.StepSeconds(4);
    world.bench.Touch(world.Row("Bonus"));
    EXPECT_TRUE(world.bench.Shows("MARKET_UI/Tooltip"));
    tellsAll();
}

TEST(Market, TheServerSellsOnlyWhatASellerMayGive) {
    MarketWorld world([](Belongings& own) {
        own.Add(MATERIAL, THREAD, 5);
        own.Add(PART, STRIPE_SHIRT).isUsed = true;
        own.StowUntil("2099/01/01-00:00:00:000", PART, 4303);
        own.Add(GENERAL, 12);
    });
    world.Open();
    Belongings& own = world.Own<Belongings>();
    // Sends the requests straight to the servers, past the window's own checks, which would stop
    // several of these before they were sent.
    Request<NetComponent_Market> net = MakeRequest<NetComponent_Market>();
    struct Case {
        uint8_t kind;
        uint32_t id;
        int count, price;
        PRICE_TYPE currency;
    };
    // The first five each spoil one thing about an offer of thread: six of the five owned, none at
    // all, a price below 100, one above 10,000,000, and a currency that is not accepted. The last
    // three are sound in count and price, but the thing itself may not be sold: a shirt in use, a
    // stowed part and a general item.
    for (auto [kind, id, count, price, currency] : {Case{MATERIAL, THREAD, 6, 500, PRICE_TYPE::GAMEMONEY},
                                                    {MATERIAL, THREAD, 0, 500, PRICE_TYPE::GAMEMONEY},
                                                    {MATERIAL, THREAD, 1, 99, PRICE_TYPE::GAMEMONEY},
                                                    {MATERIAL, THREAD, 1, 10'000'001, PRICE_TYPE::GAMEMONEY},
                                                    {MATERIAL, THREAD, 1, 500, PRICE_TYPE::FAMBEAT},
                                                    {PART, STRIPE_SHIRT, 1, 500, PRICE_TYPE::GAMEMONEY},
                                                    {PART, 4303, 1, 500, PRICE_TYPE::GAMEMONEY},
                                                    {GENERAL, 12, 1, 500, PRICE_TYPE::GAMEMONEY}}) {
        const Local::OwnedThing& thing = *own.Find(kind, id);
        Reply reply = net->ReqRegist({int(thing.slot), count, price, thing.uid, TABLE_TYPE(kind), currency});
        world.bench.Step(3);
        // The answer must have come, or the empty list below would only mean that the servers had
        // not got round to it.
        EXPECT_FALSE(reply.IsWaiting());
        EXPECT_TRUE(world.Offers().empty()) << int(kind) << " " << id << " " << count << " " << price;
    }
    // A refused offer costs no coins and takes no thread.
    EXPECT_EQ(std::tuple(own.luckyCoins, own.Find(MATERIAL, THREAD)->count), std::tuple(100u, 5u));
}

// Six presses take away, one by one, the blueprint, the last question, the sale's dialog, the
// picker and the market, and the sixth brings up the question about leaving the game. A press that
// closed two things, or none, would upset the checks after it.
TEST(Market, TheBackKeyClosesOneThingAtATime) {
    MarketWorld world([](Belongings& own) { own.Add(BLUEPRINT, PATTERN); });
    Bench& bench = world.bench;
    auto back = [&] {
        bench.PressKey(Key::Escape);
        // The second lets the closing finish, so that the next press meets the window below.
        bench.StepSeconds(1);
    };
    world.Open();
    world.TouchSide("SellTab");
    world.TouchSide("Selling/SellBtn");
    std::string cell = Scene::FindFirst<SimpleShop_ItemSlot>()->Object().Path();
    bench.Touch(cell + "/Icon");
    ASSERT_TRUE(bench.StepUntil([] { return UIManager::Inst()->IsShowing(UITYPE::BLUEPRINT_POPUP); }));
    bench.StepSeconds(2);
    bench.Look("shop/market/blueprint", {"Shade"});
    back();
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::BLUEPRINT_POPUP));
    bench.Touch(cell + "/Sell");
    world.Type("Sell/InputPrice", "500");
    bench.Touch("Currency/CASH");
    bench.Touch(DIALOG + std::string("Sell/SellBtn"));
    bench.Step(5);
    EXPECT_TRUE(bench.Shows(DIALOG + std::string("Question/Yes")));
    back();
    EXPECT_EQ(bench.Get<InputField>(DIALOG + std::string("Sell/InputPrice")).Value(), "500")
        << "what was entered stays";
    back();
    EXPECT_FALSE(UIManager::Inst()->IsShowing(UITYPE::MARKET_POPUP_UI));
    EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::SIMPLESHOP_UI));
    back();
    EXPECT_TRUE(bench.Shows(SIDES + std::string("SellTab")));
    back();
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::MARKET_UI));
    back();
    EXPECT_TRUE(bench.Shows("Popup_Exit")) << "no press is lost";
}

TEST(Market, InTheShopItHasAnAvatarOfItsOwn) {
    ShopWorld world;
    Bench& bench = world.bench;
    world.Touch("MoreMenuButton");
    world.Touch("MarKetButton");
    ASSERT_TRUE(bench.StepUntil([] { return MarKetUI::Inst() && MarKetUI::Inst()->IsOpen(); }, 30));
    bench.StepSeconds(3);
    EquipInfo& shirt = *ItemManager::Item()->GetEquipInfo(TABLE_TYPE::PARTS, int(STRIPE_SHIRT));
    // Put on in the market's preview only; the shop's avatar, which is there at the same time,
    // must not wear it.
    MarKetUI::Inst()->GetPreview()->Equip(shirt);
    EXPECT_FALSE(world.Avatar().IsUsed(shirt));
    bench.Look("shop/market/in_shop");
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::MARKET_UI); }));
    bench.StepSeconds(1);
    bench.Look("shop/market/shop_again");
}

TEST(Market, ItOpensInARoomToo) {
    // Takes the same way in as from the lobby, but with a room and one computer player behind the
    // window, and has to get back out with a single press.
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    world.Touch("MoreMenuButton");
    world.Touch("MarKetButton");
    ASSERT_TRUE(bench.StepUntil([] { return MarKetUI::Inst() && MarKetUI::Inst()->IsOpen(); }, 30));
    bench.StepSeconds(3);
    bench.Look("shop/market/in_room");
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::MARKET_UI); }));
}

// Starts from an opened market, so that the wandering begins in its window and not in the lobby.
WANDER(Market, MarketWorld, world.Open())
