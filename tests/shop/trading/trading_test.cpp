/*
 * Checks trades between the player and computer players, from the windows down to the server's
 * rules. An offer goes from the selling window or from Place into the server's Offers, reaches the
 * buyer as a mail alert, opens the buying window at a touch and ends there with a reply.
 * TradeWorld fills the player's belongings, and GetOffer brings a test straight to the open buying
 * window. Afterwards beat, things, open windows and the loading spinner are compared; some tests
 * answer message 379 themselves to choose the reply.
 */
#include "server/shop/trading.h"

#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "net/request/net_loading.h"
#include "platform/device/culture.h"
#include "platform/ui/input_field.h"
#include "server/closet/closet.h"
#include "server/items/belongings.h"
#include "shop/shop_world.h"
#include "shop/trading/trade_sell_window.h"
#include "social/tooltip/user_tooltip_popup.h"

using Local::Belongings;
using Local::TradeOffer;
using Local::Trading;
using Local::ThingKind::BLUEPRINT;
using Local::ThingKind::MATERIAL;

namespace {

constexpr uint32_t THREAD = 1, CLOTH = 2, FEATHER = 6, PATTERN = 1;
constexpr const char *SELLING = "TRADE_SELL_WINDOW/Window/", *BUYING = "TRADE_BUY_WINDOW/Window/";

// A room with one computer player, who sells and buys.
class TradeWorld : public RoomWorld {
public:
    // The tests count on the order in which things are added here: the map gives the materials by
    // rising ID and the blueprint comes last, so by default thread is in slot 0 and the pattern in
    // slot 3. Without materials there is no blueprint either, which leaves nothing to trade. The
    // lambda refers to the parameters, so it has to run while the world is being built.
    explicit TradeWorld(std::map<uint32_t, uint32_t> materials = {{THREAD, 40}, {CLOTH, 2}, {FEATHER, 1}},
                        uint32_t beat = 3000)
        : RoomWorld({.computers = 1, .player = {.level = 5, .prepare = [&](LobbyWorld& world) {
                                                    auto& own = world.Own<Belongings>();
                                                    own.beat = beat;
                                                    for (auto [id, count] : materials) own.Add(MATERIAL, id, count);
                                                    if (!materials.empty()) own.Add(BLUEPRINT, PATTERN);
                                                }}}) {}

    GameAccount& Partner() { return Computer(0).account; }
    Belongings& PartnersOwn() { return servers.Of<Belongings>(Partner()); }
    Trading& Trades() { return servers.Get<Trading>(); }

    // Opens the window by way of the partner's tooltip and touches its button once the loading has
    // ended. An ASSERT that fails in here leaves this method but not the test that called it.
    void OpenSelling() {
        UserTooltipPopup::Open(Partner().name);
        ASSERT_TRUE(Shows("POPUP_USERTOOLTIP/Window/Trade"));
        ASSERT_TRUE(bench.StepUntil([] { return !NetLoading::m_isNowLoading; }));
        bench.Touch("POPUP_USERTOOLTIP/Window/Trade");
        ASSERT_TRUE(Shows(std::string(SELLING) + "Offer"));
        bench.StepSeconds(1);
    }
    std::string Value(const char* field) { return bench.Get<InputField>(SELLING + std::string(field)).Value(); }
    // Twelve deletions are more than the ten digits of the longest number typed here. Return ends
    // the input, and the steps after it give the window time to correct the value.
    void Type(const char* field, const std::string& text) {
        bench.Touch(SELLING + std::string(field));
        for (int i = 0; i < 12; ++i) bench.PressKey(Key::Backspace);
        bench.Type(text);
        bench.PressKey(Key::Return);
        bench.Step(2);
    }
    // Counting goes on for as long as the place is pressed. The step at the end lets the release
    // take effect before a value is read.
    void Hold(const std::string& what, double seconds) {
        glm::vec2 place = bench.PlaceOf(SELLING + what);
        bench.Press(place);
        bench.StepSeconds(seconds);
        bench.Release(place);
        bench.Step(1);
    }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text)); }
    // The computer player offers some thread, and the player looks at it.
    TradeOffer GetOffer(uint32_t price) {
        // Seller, buyer, kind, ID, count and price. The partner is given the three pieces before
        // Place is called, since it refuses an offer of more than the seller has.
        TradeOffer offer{Partner().uid, Account().uid, MATERIAL, THREAD, 3, price};
        PartnersOwn().Stow(MATERIAL, THREAD, 3);
        EXPECT_EQ(Trades().Place(offer), Local::DONE);
        EXPECT_TRUE(Shows("MAIL_ALERT/1"));
        bench.Touch("MAIL_ALERT/1");
        EXPECT_TRUE(Shows(std::string(BUYING) + "Buttons/Accept"));
        bench.StepSeconds(1);
        return offer;
    }
};

}  // namespace

TEST(Trading, APlayerSellsToAComputerPlayerWhoOffersInReturn) {
    TradeWorld world;
    Bench& bench = world.bench;
    world.OpenSelling();
    bench.Look("shop/trading/sell");
    // Nothing is chosen yet, so there is nothing to set a price for.
    bench.Touch(SELLING + std::string("PriceArea/Text"));
    EXPECT_TRUE(world.Says(TextEnum::Trade_NoneSelectItem));

    // The touch chooses the thread with a count of 1, and Plus makes it 2. The price is still 0,
    // so the offer is held back with a message.
    bench.Touch(SELLING + std::string("View/Slots/0"));
    bench.Touch(SELLING + std::string("Plus"));
    EXPECT_EQ(world.Value("Count"), "2");
    bench.Touch(SELLING + std::string("Offer"));
    EXPECT_TRUE(world.Says(TextEnum::Trade_NoneSetCountOrPrice));
    bench.Touch(SELLING + std::string("Price"));
    bench.Type("100");
    EXPECT_EQ(world.Value("Price"), "100") << "in place of the 0";
    bench.StepSeconds(4);
    bench.Look("shop/trading/sell_chosen");
    bench.Touch(SELLING + std::string("Offer"));
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_SELL_WINDOW); }));
    EXPECT_TRUE(world.Says(TextEnum::Trade_Success));
    auto& own = world.Own<Belongings>();
    // Two threads for 100 make 3000 + 100 beat and leave 40 - 2 threads.
    EXPECT_EQ(std::tuple(own.beat, own.Find(MATERIAL, THREAD)->count), std::tuple(3100u, 38u));
    EXPECT_EQ(world.PartnersOwn().Find(MATERIAL, THREAD)->count, 2u);
    // The client's inventory may follow a little later than the server's, so this one is waited
    // for.
    EXPECT_TRUE(bench.StepUntil([] { return ItemManager::Inventory()->GetItemCount(TABLE_TYPE::MATERIAL, 1) == 38; }));

    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("MAIL_ALERT/1"); }, 10));
    // Copied, so that its values are at hand after the deal, whatever becomes of the list. The
    // player needn't own any of what is offered, in which case Find gives null and the count
    // starts from 0.
    TradeOffer offer = world.Trades().Offers.at(0);
    Local::OwnedThing* before = own.Find(MATERIAL, offer.id);
    uint32_t countBefore = before ? before->count : 0;
    bench.Touch("MAIL_ALERT/1");
    ASSERT_TRUE(world.Shows(std::string(BUYING) + "Buttons/Accept"));
    bench.StepSeconds(1);
    bench.Look("shop/trading/buy");
    bench.Touch(std::string(BUYING) + "Buttons/Accept");
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_BUY_WINDOW); }));
    EXPECT_EQ(std::tuple(own.beat, own.Find(MATERIAL, offer.id)->count),
              std::tuple(3100 - offer.price, countBefore + offer.count));
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), int(own.beat));
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}

// The test before this sells two threads for 100, which is just the shop's 50 for each; a single
// beat more is too much.
TEST(Trading, AnUnfairPriceIsTurnedDown) {
    TradeWorld world;
    world.OpenSelling();
    world.bench.Touch(SELLING + std::string("View/Slots/0"));
    world.Type("Price", "51");  // the shop asks 50
    world.bench.Touch(SELLING + std::string("Offer"));
    EXPECT_TRUE(world.Says(TextEnum::Trade_Failure));
    EXPECT_EQ(world.Own<Belongings>().beat, 3000u);
}

TEST(Trading, CountAndPriceStayWithinWhatIsPossible) {
    TradeWorld world({{THREAD, 60}, {CLOTH, 12}, {FEATHER, 1}}, 99'998'999);  // 1000 below the most
    Bench& bench = world.bench;
    world.OpenSelling();
    // 1 to 5 within 1.2 seconds, then 15, 25, 35, 45, 55 each 0.1 later, and no more than there are.
    world.Hold("View/Slots/0", 1.1);
    EXPECT_EQ(world.Value("Count"), "4");
    world.Hold("View/Slots/0", 3);
    EXPECT_EQ(world.Value("Count"), "60");
    world.Hold("Minus", 1.2);  // 59, 58, 57
    EXPECT_EQ(world.Value("Count"), "57");
    // Long enough to count far below 1, where it has to stop.
    world.Hold("Minus", 5);
    EXPECT_EQ(world.Value("Count"), "1");

    // What is typed into a field, what it turns into, and the message that goes with it.
    // TextEnum() means that no message is looked for.
    struct Case {
        const char *field, *typed, *becomes;
        TextEnum says;
    };
    bench.Touch(SELLING + std::string("View/Slots/1"));
    // These are for the cloth, of which there are 12. The price can go up to 1000, since
    // 99,998,999 + 1000 is the most beat there can be. The last number is the largest int, which
    // would overflow if the beat were simply added to it.
    for (auto [field, typed, becomes, says] : {Case{"Count", "999", "12", TextEnum()},
                                               {"Count", "0", "1", TextEnum::Trade_MinTradeCount},
                                               {"Count", "-5", "1", TextEnum::Trade_NegativeNumber},
                                               {"Price", "x", "0", TextEnum()},
                                               {"Price", "-5", "0", TextEnum::Trade_NegativeNumber},
                                               {"Price", "1000", "1000", TextEnum()},
                                               {"Price", "2147483647", "1000", TextEnum::Trade_OverLimitBeat}}) {
        world.Type(field, typed);
        EXPECT_EQ(world.Value(field), becomes) << typed;
        if (says != TextEnum()) EXPECT_TRUE(world.Says(says)) << typed;
        // Lets the message go away, so that the next round can't take it for its own; a negative
        // count and a negative price share one text.
        bench.StepSeconds(4);
    }
    // The slot after the three materials. There is one pattern in it, so 3 becomes 1.
    bench.Touch(SELLING + std::string("View/Slots/3"));
    world.Type("Count", "3");
    EXPECT_EQ(world.Value("Count"), "1") << "of a blueprint";
}

TEST(Trading, ALongListScrollsAndItsSearchIgnoresCase) {
    TradeWorld world({{THREAD, 99}, {CLOTH, 2}, {3, 1}, {4, 1}, {5, 1}, {FEATHER, 8}});
    world.OpenSelling();
    // The drag starts on a slot, where a press counts up. Once it turns into scrolling, the
    // counting has to stop. A field that can't be read counts as 99 and fails.
    glm::vec2 from = world.bench.PlaceOf(SELLING + std::string("View/Slots/3"));
    world.bench.Drag(from, from - glm::vec2(450, 0));
    world.bench.StepSeconds(2);
    EXPECT_LE(Culture::ParseInt(world.Value("Count")).value_or(99), 1) << "it went on adding";
    world.bench.Touch(SELLING + std::string("View/Slots/5"));
    EXPECT_EQ(world.Value("Count"), "1");
    EXPECT_TRUE(world.bench.Shows(SELLING + std::string("View/Slots/5/Focus")));
    world.bench.Look("shop/trading/sell_scrolled");
    world.bench.Touch(SELLING + std::string("Search"));
    world.bench.Type("CLO");
    world.bench.StepSeconds(1);  // the list glides back to its start
    EXPECT_TRUE(world.bench.Shows("Cloth"));
    EXPECT_FALSE(world.bench.Shows("Thread"));
    // One press closes the window, even with text in its search.
    world.bench.PressKey(Key::Escape);
    world.bench.Step(2);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::TRADE_SELL_WINDOW));
}

TEST(Trading, WhoOwnsNothingToTradeIsToldSo) {
    TradeWorld world({});
    // Opens the window without the tooltip. It has nothing to list, so it gives its message and
    // doesn't stay.
    TradeSellWindow::OpenFor(world.Partner().name, world.Partner().uid);
    EXPECT_TRUE(world.Says(TextEnum::Trade_NoneMaterial));
    world.bench.Step(2);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::TRADE_SELL_WINDOW));
}

TEST(Trading, OffersComeIntoTheShopOneAtATime) {
    TradeWorld world;
    world.Touch("Shop");
    WaitForShop(world);
    // second merely gets some value here and is filled in below.
    TradeOffer first = world.GetOffer(150), second = first;
    // The first is still being looked at, so the second is turned away by itself.
    GameAccount& other = world.servers.Get<Local::ComputerPlayers>().Add(world.Room()).account;
    world.servers.Of<Belongings>(other).Stow(MATERIAL, CLOTH);
    second = {other.uid, world.Account().uid, MATERIAL, CLOTH, 1, 10};
    // The server accepts the second offer, so it is the client that has to turn it away; the first
    // then stands alone in the list.
    EXPECT_EQ(world.Trades().Place(second), Local::DONE);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.Trades().Offers == std::vector{first}; }));
    // Closing the window counts as a refusal: the offer goes and no beat is paid.
    world.bench.PressKey(Key::Escape);
    EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_BUY_WINDOW); }));
    EXPECT_TRUE(world.Trades().Offers.empty());
    EXPECT_EQ(world.Own<Belongings>().beat, 3000u);
}

TEST(Trading, WhoDancedHearsOfAnOfferAfterwards) {
    TradeWorld world;
    uint32_t own = world.Account().uid;
    world.PartnersOwn().Stow(MATERIAL, THREAD, 3);
    world.Trades().Offers.push_back({world.Partner().uid, own, MATERIAL, THREAD, 3, 150});  // nobody heard of it
    // Runs by hand what the server does when a player comes back into the room; that is when a
    // waiting offer is announced.
    for (const auto& tell : world.servers.Get<Local::Rooms>().OnReturn) tell(world.Room(), *world.Room().Find(own));
    EXPECT_TRUE(world.Shows("MAIL_ALERT/1"));
}

TEST(Trading, ACorrectedOfferIsLookedAtAnew) {
    TradeWorld world;
    TradeOffer offer = world.GetOffer(150);
    // An offer that differs in its price takes the place of the old one. The window for 150
    // closes, a second alert comes, and accepting that one costs 90, which leaves 3000 - 90 =
    // 2910.
    offer.price = 90;
    EXPECT_EQ(world.Trades().Place(offer), Local::DONE);
    EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_BUY_WINDOW); }));
    EXPECT_TRUE(world.Shows("MAIL_ALERT/2"));
    world.bench.Touch("MAIL_ALERT/2");
    EXPECT_TRUE(world.Shows(std::string(BUYING) + "Buttons/Accept"));
    world.bench.StepSeconds(1);
    world.bench.Touch(std::string(BUYING) + "Buttons/Accept");
    EXPECT_TRUE(world.Says(TextEnum::Trade_Success));
    EXPECT_EQ(world.Own<Belongings>().beat, 2910u);
}

TEST(Trading, AnAcceptanceThatFailsTellsWhyAndFreesTheSeller) {
    struct Case {
        std::function<void(TradeWorld&)> happens;
        TextEnum says;
    };
    // Each case upsets one thing while the window is already open: the buyer has 1 beat for a
    // price of 150, the seller's things are gone, the offer is gone, or its price has become 151
    // while 150 is being accepted.
    for (const auto& [happens, says] :
         {Case{[](TradeWorld& world) { world.Own<Belongings>().beat = 1; }, TextEnum::Trade_Error_NotEnoughBeat},
          Case{[](TradeWorld& world) { world.PartnersOwn().things.clear(); }, TextEnum::Trade_Error_ItemCount},
          Case{[](TradeWorld& world) { world.Trades().Offers.clear(); }, TextEnum::Trade_Error_NoneUser},
          Case{[](TradeWorld& world) { ++world.Trades().Offers.front().price; }, TextEnum::UnKnown_Error}}) {
        TradeWorld world;
        world.GetOffer(150);
        happens(world);
        // Read after the upset, because the first case changes the beat itself.
        uint32_t beat = world.Own<Belongings>().beat;
        world.bench.Touch(std::string(BUYING) + "Buttons/Accept");
        EXPECT_TRUE(world.Says(says));
        EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_BUY_WINDOW); }));
        // The comparison gives true or false, which stands for one offer or none.
        EXPECT_EQ(world.Trades().Offers.size(), says == TextEnum::UnKnown_Error) << "only what was corrected stays";
        EXPECT_EQ(world.Own<Belongings>().beat, beat);
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
}

TEST(Trading, AnAcceptanceWithoutADecisionIsNotTakenBack) {
    constexpr uint8_t ACCEPTED = 1, UNDECIDED = 12;
    TradeWorld world;
    world.GetOffer(150);
    std::vector<int> replies;
    // The body has to be read in its order: first a number that isn't needed here, then the kind,
    // then the player's reply. The answer repeats the kind but gives no decision.
    world.servers.Game.On(379, [&](ServerSession& session, BodyReader body) {
        body.U64();
        uint8_t kind = body.U8();
        replies.push_back(body.U8());
        session.Send(380, BodyWriter().U8(kind).U8(UNDECIDED));
    });
    world.bench.Touch(std::string(BUYING) + "Buttons/Accept");
    EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_BUY_WINDOW); }));
    // Exactly one reply, so the closing window hasn't sent a refusal after the acceptance.
    EXPECT_EQ(replies, std::vector<int>{ACCEPTED});
}

TEST(Trading, NeitherALateAnswerNorAnUnnamedResultLeavesTheSpinnerOn) {
    constexpr uint8_t UNNAMED = 12;
    for (bool isLate : {true, false}) {
        TradeWorld world;
        world.OpenSelling();
        world.bench.Touch(SELLING + std::string("View/Slots/0"));
        world.Type("Price", "10");
        world.servers.Game.On(
            379, [=](ServerSession& session, BodyReader) { session.Send(380, BodyWriter().U8(1).U8(UNNAMED)); });
        // Set after the window has opened, so that opening it isn't slowed down. The limit of 20
        // below leaves room for the delay.
        if (isLate) world.servers.Game.Misbehave(Trouble::Delay, 18);
        world.bench.Touch(SELLING + std::string("Offer"));
        EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::TRADE_SELL_WINDOW); }, 20));
        // A late answer ends in a message box and an unnamed result in none, but the spinner has
        // to be gone in both cases.
        EXPECT_EQ(UIManager::Inst()->IsShowing(UITYPE::POPUP_OK), isLate);
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
}

TEST(Trading, AnOfferOfSomethingUnknownIsRefused) {
    constexpr uint8_t OFFER_NOTICE = 2, REPLY = 3, REFUSED = 2;
    TradeWorld world;
    std::vector<int> sent;
    world.servers.Game.On(379, [&](ServerSession&, BodyReader body) {
        body.U64();
        // Values in braces are evaluated from left to right, so they are read in the order of the
        // message: kind, reply, and the uid of who made the offer.
        sent = {body.U8(), body.U8(), int(body.U32())};
    });
    BodyWriter notice;
    // An offer by 77, called Mia, of one piece of material 9999 for 5 beat. It goes straight to
    // the client, past the checks in Place. The client doesn't know the material, so it has to
    // refuse by itself, without an alert.
    notice.U8(OFFER_NOTICE).U32(77).Text("Mia", 60).U8(MATERIAL).U32(9999).U32(1).U32(5);
    world.servers.Tell(world.Account(), 380, notice);
    EXPECT_TRUE(world.bench.StepUntil([&] { return !sent.empty(); }));
    EXPECT_EQ(sent, (std::vector<int>{REPLY, REFUSED, 77}));
    EXPECT_FALSE(world.bench.Shows("MAIL_ALERT/1"));
}

TEST(Trading, TheServerChecksEachOffer) {
    TradeWorld world;
    uint32_t own = world.Account().uid, partner = world.Partner().uid;
    auto result = [&](TradeOffer offer) { return int(world.Trades().Place(offer)); };
    // The result tells which rule an offer breaks. 41 threads are one more than the player has,
    // and 99,999,999 on top of the 3000 beat would be more than the most.
    EXPECT_EQ(result({own, own, MATERIAL, THREAD, 1, 10}), Trading::TO_ONESELF);
    EXPECT_EQ(result({own, 999'999, MATERIAL, THREAD, 1, 10}), Trading::NOBODY_THERE);
    EXPECT_EQ(result({own, partner, Local::ThingKind::PART, 1, 1, 10}), Trading::WRONG_ITEM);
    EXPECT_EQ(result({own, partner, MATERIAL, THREAD, 41, 10}), Trading::TOO_FEW);
    EXPECT_EQ(result({own, partner, MATERIAL, THREAD, 0, 10}), Trading::WRONG_COUNT);
    EXPECT_EQ(result({own, partner, BLUEPRINT, PATTERN, 2, 10}), Trading::WRONG_COUNT);
    EXPECT_EQ(result({own, partner, MATERIAL, THREAD, 1, 0}), Trading::WRONG_PRICE);
    EXPECT_EQ(result({own, partner, MATERIAL, THREAD, 1, 99'999'999}), Trading::TOO_MUCH_BEAT);
    // A refused offer leaves nothing in the list.
    EXPECT_TRUE(world.Trades().Offers.empty());
    EXPECT_EQ(result({own, partner, BLUEPRINT, PATTERN, 1, 800}), Local::DONE);
    // A larger closet takes more.
    auto& things = world.PartnersOwn().things;
    while (std::ranges::count(things, BLUEPRINT, &Local::OwnedThing::kind) < 30) world.PartnersOwn().Add(BLUEPRINT, 2);
    // The same values as were placed above, since Accept compares them with the offer in the list.
    // With 30 blueprints the partner has no room; the offer outlasts that refusal and is accepted
    // once the closet's level is raised.
    const TradeOffer pattern{own, partner, BLUEPRINT, PATTERN, 1, 800};
    EXPECT_EQ(world.Trades().Accept(pattern), Trading::NO_ROOM);
    world.servers.Of<Local::Closet>(world.Partner()).level = 1;
    EXPECT_EQ(world.Trades().Accept(pattern), Local::DONE);
    // The player's pattern has been sold, so another one is needed before it can be offered again.
    world.Own<Belongings>().Add(BLUEPRINT, PATTERN);
    EXPECT_EQ(result(pattern), Local::DONE);
    // Who answers another price than was offered gets nothing.
    EXPECT_EQ(world.Trades().Accept({own, partner, BLUEPRINT, PATTERN, 1, 1}), Local::REFUSED);
}
