/*
 * Tests the closet's three special modes: the magic closet, which turns things into a present, the
 * warehouses, and the brooch lab. A ClosetWorld starts with the belongings that a test gives it,
 * OpenMode enters a mode, and touches on cells, menus and buttons do the rest. TheCloset() and
 * ItemManager show the client's side, while Things() and Own show the server's, and many tests are
 * about moments when the two disagree. Delayed, refused or lost answers are set up through
 * world.servers just before the touch that they are meant for.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "server/closet/magic_closet.h"
#include "server/items/warehouses.h"
#include "server/social/post_office.h"
#include "shop/closet/closet_world.h"
#include "shop/closet/inventory_ui.h"
#include "shop/closet/warehouse_ui.h"
#include "shop/scene/menu_bar_shop.h"
#include "support/wanderer.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace Local::ThingKind;

namespace {

constexpr uint32_t MAGIC_TICKET = 140, BOAST_ITEM = 225;
constexpr int MORE_THAN_A_MESSAGE = 150;  // of one list
// Each is worth 490 cash, which makes the best box of five.
const std::vector<std::pair<uint32_t, const char*>> SOLD_FOR_CASH = {{4203, "Moonlight Hair"},
                                                                     {4103, "Dreamy Face"},
                                                                     {4303, "Cosy Pullover"},
                                                                     {4403, "Star Jeans"},
                                                                     {4503, "Rain Boots"}};
// In the same order as SOLD_FOR_CASH, because one index is used for both: MENU[i] opens the list
// that holds item i.
const char* const MENU[] = {"Hair", "Faces", "Tops", "Legs", "Shoes"};

const std::string ROWS = "Warehouse/List/Window/List/View/Rows/";

// Enough for one full transformation and not much more: 15 lucky coins, of which luck takes 10,
// and cash for the missing ticket. The hair 4202 is there to be left out of the list, and the
// accessory to be a sixth thing. The second parameter is only there to fit what ClosetWorld calls.
void FillForMagic(Local::Belongings& own, int64_t) {
    own.luckyCoins = 15;
    own.cash = 100;
    for (auto [id, name] : SOLD_FOR_CASH) own.Add(PART, id);
    own.Add(PART, 4202);  // sold for beat
    own.Add(ACCESSORY, 2010);
}

// Searches anew on each call, so it stays right after the shop has been left and opened again. The
// closet has to be in the scene.
InventoryUI& TheCloset() {
    return *Scene::FindFirst<InventoryUI>();
}

void OpenMode(ClosetWorld& world, const std::string& button) {
    world.Touch(button);
    world.WaitUntilReady();
}

// Waits for the line with the chosen warehouse and its fill. Whether it is visible is asked first,
// as its text is read only when it is there. False means that the time ran out.
bool ShowsFill(ClosetWorld& world, const std::string& text) {
    return world.bench.StepUntil(
        [&] { return world.bench.Shows("Chosen/Text") && world.TextOf("Chosen/Text") == text; });
}

}  // namespace

TEST(MagicCloset, FiveThingsATicketAndLuckBecomeAPresent) {
    ClosetWorld world(FillForMagic);
    Bench& bench = world.bench;
    OpenMode(world, "MagicCloset");
    // The player owns two hairs, but the one sold for beat isn't accepted here.
    EXPECT_THAT(world.Listed(), ElementsAre("Moonlight Hair"));
    bench.Look("shop/closet/magic_empty");
    world.Touch("Transform");
    EXPECT_TRUE(world.Shows("Choose at least two items."));
    bench.StepSeconds(4);

    // Luck may be offered only when all five places are filled, so it is checked before each of
    // the five things and again after the last.
    for (size_t i = 0; i < SOLD_FOR_CASH.size(); ++i) {
        EXPECT_FALSE(bench.Shows("MagicCloset/Popup/Luck"));
        world.Touch(std::string("MagicMenu/View/Rows/") + MENU[i]);
        world.TouchCell(SOLD_FOR_CASH[i].second);
    }
    EXPECT_TRUE(bench.Shows("MagicCloset/Popup/Luck"));
    world.Touch("MagicMenu/View/Rows/Extras");
    world.TouchCell("Paper Wings");
    EXPECT_EQ(TheCloset().SelectMagicCount(), 5) << "a sixth has no room";
    world.Touch("MagicCloset/Popup/Luck");
    EXPECT_TRUE(TheCloset().IsMagicClosetLuckyCoin());
    bench.Look("shop/closet/magic_full");
    // Taking one thing out leaves four and also withdraws the luck. It has to be touched again
    // once the hair is back.
    world.Touch("Popup/Item0");
    EXPECT_EQ(TheCloset().SelectMagicCount(), 4);
    EXPECT_FALSE(TheCloset().IsMagicClosetLuckyCoin()) << "it was for the best box";
    world.Touch("MagicMenu/View/Rows/Hair");
    world.TouchCell("Moonlight Hair");
    world.Touch("MagicCloset/Popup/Luck");

    world.Touch("Popup/Rare");
    bench.StepSeconds(3);
    bench.Look("shop/closet/magic_rare");
    // The preview can dress another figure; the way back must leave the choice as it was for the
    // steps below.
    world.Touch("Preview/Figure");
    world.WaitUntilReady();
    world.Touch("Preview/Back");

    // No ticket is owned yet, so this touch leads to buying one. The transformation itself needs a
    // second touch.
    world.Touch("Transform");  // without a ticket
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("BUYINGOPTION_COMMON"); }));
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    ASSERT_TRUE(bench.StepUntil([&] { return world.TextOf("Tickets/Text") == "1"; }));
    bench.StepSeconds(4);
    world.Touch("Transform");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("The magic closet has a present for you."));
    EXPECT_EQ(TheCloset().SelectMagicCount(), 0);
    for (auto [id, name] : SOLD_FOR_CASH) EXPECT_FALSE(world.Things().Find(PART, id)) << name;
    // Luck cost 10 of the 15 coins, and the ticket that was just bought is used up.
    EXPECT_EQ(world.Things().luckyCoins, 5u);
    EXPECT_FALSE(world.Things().Find(GENERAL, MAGIC_TICKET));
    // Five things of 490 are worth 2450, and half as much again makes 3675 magic.
    EXPECT_EQ(world.Own<Local::MagicCloset>().magic, 5u * 490 * 3 / 2);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.back().sender, "Magic closet");
    EXPECT_TRUE(TextManager::CheckCreate("Magic closet")) << "nobody can answer it, or take its name";

    world.Touch("MagicCloset_Close");
    world.WaitUntilReady();
    EXPECT_TRUE(bench.Shows("SHOP_TAG"));
    EXPECT_THAT(world.Listed(), Contains("Windswept Hair"));
    // The magic must have been stored, since the same 3675 is expected from servers that have
    // started anew.
    world.RestartServers();
    EXPECT_EQ(world.Own<Local::MagicCloset>().magic, 5u * 490 * 3 / 2);
}

TEST(MagicCloset, ARefusedChoiceStays) {
    ClosetWorld world([](Local::Belongings& own, int64_t now) {
        FillForMagic(own, now);
        own.Add(GENERAL, MAGIC_TICKET);
    });
    OpenMode(world, "MagicCloset");
    world.TouchCell("Moonlight Hair");
    world.Touch("MagicMenu/View/Rows/Tops");
    world.TouchCell("Cosy Pullover");
    // Set only now, so that the refusal meets the transformation and not a request made while the
    // mode was opening.
    world.servers.Rules.refusals = 1;
    world.Touch("Transform");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("The magic closet stays shut."));
    // Both things are still chosen and the ticket is still owned, so the player can try again at
    // once.
    EXPECT_EQ(TheCloset().SelectMagicCount(), 2);
    EXPECT_TRUE(world.Things().Find(GENERAL, MAGIC_TICKET));
}

TEST(MagicCloset, TheChoiceOutlastsALongList) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        // The 150 hairs can't be chosen here, but they make the list too long for one message. The
        // single 4203 comes after them.
        for (int i = 0; i < MORE_THAN_A_MESSAGE; ++i) own.Add(PART, 4202);
        own.Add(PART, 4203);
    });
    OpenMode(world, "MagicCloset");
    world.TouchCell("Moonlight Hair");
    ASSERT_EQ(TheCloset().SelectMagicCount(), 1);
    // Loads the whole list again while something is chosen. The choice has to survive until the
    // last part has arrived, and the steps after it let the window catch up.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::PARTS_INVEN, false);
    ASSERT_TRUE(world.bench.StepUntil([] { return !ItemManager::m_isNowUpdating(); }));
    world.bench.Step(5);
    EXPECT_EQ(TheCloset().SelectMagicCount(), 1);
}

TEST(MagicCloset, GathersMagicForTheRareThings) {
    ClosetWorld world([](Local::Belongings& own, int64_t now) {
        FillForMagic(own, now);
        own.Add(GENERAL, MAGIC_TICKET);
    });
    // 900 are missing. One thing of 490 isn't enough, and a second brings 980, so the notice may
    // appear only after the second touch.
    world.Own<Local::MagicCloset>().magic = Local::MagicCloset::FULL - 900;
    OpenMode(world, "MagicCloset");
    world.TouchCell("Moonlight Hair");
    EXPECT_FALSE(world.bench.Shows("Popup/Full"));
    world.Touch("MagicMenu/View/Rows/Tops");
    world.TouchCell("Cosy Pullover");
    EXPECT_TRUE(world.bench.Shows("Popup/Full"));
    world.Touch("Transform");
    world.Touch("Yes");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Own<Local::MagicCloset>().rareThings == 1; }));
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.back().id, 2041u);
    // Reaching the full mark starts the count at nothing again; what went beyond it isn't kept.
    EXPECT_EQ(world.Own<Local::MagicCloset>().magic, 0u);
}

// Draws forty presents, because a single one would say little about what can come. The window is
// left out and the request is made directly.
TEST(MagicCloset, GivesOnlyWhatItsPlayerCanWear) {
    constexpr uint32_t WORTH_LITTLE = 4203;
    ClosetWorld world([](Local::Belongings&, int64_t) {});
    auto& own = world.Things();
    auto& letters = world.Own<Local::Mailbox>().letters;
    for (size_t draw = 1; draw <= 40; ++draw) {
        MagicClosetChoice choice;
        // Every draw uses up two things and a ticket, so they are added again each time. The
        // server gets them without the client's knowledge, which is why the client must update
        // before it can choose.
        for (int i = 0; i < 2; ++i) own.Add(PART, WORTH_LITTLE);
        own.Add(GENERAL, MAGIC_TICKET);
        ItemManager::UpdateUserInfo(USERINFO_TYPE::PARTS_INVEN, true);
        world.bench.StepUntil([] { return !ItemManager::m_isNowUpdating(); });
        for (const auto& item : ItemManager::Inventory()->GetPartsItem())
            if (item->ID == int(WORTH_LITTLE)) choice[TABLE_TYPE::PARTS][item->SlotNum] = item;
        // Kept at zero so that forty draws never add up to the full mark, which would bring a rare
        // thing instead.
        world.Own<Local::MagicCloset>().magic = 0;
        ItemManager::Func()->ItemMagicCloset(choice, false, 0);
        // One letter per draw, so the number of letters tells when this draw's present has come
        // and makes the last letter the right one.
        ASSERT_TRUE(world.bench.StepUntil([&] { return letters.size() == draw; }));
        const Local::Letter& prize = letters.back();
        auto item = ItemManager::Item()->GetEquipInfo(TABLE_TYPE(prize.thing), int(prize.id));
        // The player's figure is F2, so a present must fit F2 or everybody, and must not be for
        // men.
        EXPECT_TRUE(item->Figure == FIGURE::F2 || item->Figure == FIGURE::COMMON) << item->ItemName.str();
        EXPECT_NE(item->Gender, GENDER::MALE) << item->ItemName.str();
    }
}

TEST(Warehouse, ThingsMoveThereAndBack) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        // A further warehouse costs 600, which leaves 100.
        own.cash = 700;
        own.Add(PART, 4302);
        own.Add(PART, 4203);
    });
    Bench& bench = world.bench;
    // The ids in one warehouse as the server has them. The warehouse must exist, because at()
    // throws for an unknown index.
    auto stored = [&](uint32_t warehouse) {
        std::vector<uint32_t> ids;
        for (const auto& thing : world.Own<Local::Warehouses>().byIndex.at(warehouse).things) ids.push_back(thing.id);
        return ids;
    };
    // The same button moves a thing in either direction, depending on where it is. The pause comes
    // first so that the touch isn't too close to the one before.
    auto move = [&](const std::string& item) {
        bench.StepSeconds(0.5);
        bench.Touch(world.Part(item, "Move"));
    };
    OpenMode(world, "OpenWareHouse");
    bench.Look("shop/closet/warehouses");
    world.Touch(ROWS + "Add");
    ASSERT_TRUE(world.Shows("Get one more warehouse for 600 cash?"));
    world.Touch("Yes");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows(ROWS + "2"); }));
    EXPECT_EQ(world.Things().cash, 100u);
    bench.StepSeconds(4);
    world.Touch(ROWS + "2/Rename");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("POPUP_WAREHOUSE_CREATE"); }));
    bench.Touch("POPUP_WAREHOUSE_CREATE/Window/Input");
    // More backspaces than the old name should need, so the field is empty whatever it was. A name
    // of spaces alone is refused; spaces among letters are dropped, and "Be st" becomes "Best".
    for (int i = 0; i < 20; ++i) bench.PressKey(Key::Backspace);
    bench.Type(" ");
    world.Touch("Confirm");
    EXPECT_TRUE(world.Shows("Spaces aren't allowed."));
    bench.StepSeconds(4);
    bench.Touch("POPUP_WAREHOUSE_CREATE/Window/Input");
    bench.Type("Be st");
    bench.Look("shop/closet/warehouse_name");
    world.Touch("Confirm");
    ASSERT_TRUE(bench.StepUntil([&] { return world.TextOf(ROWS + "2/Text") == "Best"; }));

    world.Touch(ROWS + "2");
    ASSERT_TRUE(ShowsFill(world, "Best  (0/100)"));
    EXPECT_THAT(world.Listed(), Contains("Striped Shirt"));
    EXPECT_FALSE(bench.Shows("SHOP_TAG"));
    // The answer is held back, so the attempt to close comes while the shirt is still on its way.
    // Closing has to fail as a whole, for the window and for the menu bar.
    world.servers.Misbehave(Trouble::Delay, 3);
    move("Striped Shirt");
    world.Touch("CloseWareHouse");
    EXPECT_TRUE(world.Shows("Items are still being moved."));
    EXPECT_TRUE(TheCloset().OnWareHouse());
    EXPECT_EQ(MenuBar_Shop::GetShopState(), NOWSHOPSTATE::WAREHOUSE) << "the bar stays too";
    world.servers.Misbehave(Trouble::None);
    ASSERT_TRUE(ShowsFill(world, "Best  (1/100)"));
    bench.StepSeconds(4);
    EXPECT_THAT(stored(2), ElementsAre(4302u));
    EXPECT_THAT(world.Listed(), Contains("Striped Shirt")) << "it keeps its place";
    // A stored thing can be tried on as long as the warehouse is open, and leaving takes it off
    // again.
    world.TouchCell("Striped Shirt");
    EXPECT_TRUE(world.Wears(4302));
    bench.Look("shop/closet/warehouse");

    world.Touch("CloseWareHouse");
    world.WaitUntilReady();
    EXPECT_FALSE(world.Wears(4302)) << "what is stored can't be worn";
    EXPECT_THAT(world.Listed(), Not(Contains("Striped Shirt")));

    // After the restart everything is opened from the lobby once more. The name and the shirt must
    // come from what the servers stored.
    world.RestartServers();
    world.Touch("Shop");
    WaitForShop(world);
    world.Open();
    OpenMode(world, "OpenWareHouse");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows(ROWS + "2"); }));
    world.Touch(ROWS + "2");
    ASSERT_TRUE(ShowsFill(world, "Best  (1/100)"));
    move("Striped Shirt");
    ASSERT_TRUE(bench.StepUntil([&] { return stored(2).empty(); }));
    ASSERT_TRUE(ShowsFill(world, "Best  (0/100)"));
    EXPECT_TRUE(world.Things().Find(PART, 4302));
}

TEST(Warehouse, ALongListStaysWhole) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        for (int i = 0; i < MORE_THAN_A_MESSAGE; ++i) own.Add(PART, 4203);
    });
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (0/100)"));
    world.Touch("WarehouseMenu/View/Rows/Hair");
    world.bench.StepSeconds(0.5);
    // Counted before the move. The moved hair keeps its place in the list, so the number must be
    // the same when the whole list has come again.
    size_t listed = world.Listed().size();
    world.bench.Touch(world.Part("Moonlight Hair", "Move"));
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (1/100)"));
    // IsJabProcess is true when no move is under way. The fill changes before that, so both are
    // waited for.
    ASSERT_TRUE(world.bench.StepUntil([&] { return TheCloset().WareHouse()->IsJabProcess(); }));
    EXPECT_EQ(world.Listed().size(), listed);
}

TEST(Warehouse, AFullOneTakesNothingMore) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, 4302); });
    // Filled on the server before the mode opens. The uids from 900 to 999 keep the hundred things
    // apart from each other.
    auto& things = world.Own<Local::Warehouses>().byIndex.at(1).things;
    for (uint64_t i = 0; i < 100; ++i) things.push_back({.kind = ACCESSORY, .id = 2001, .uid = 900 + i});
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    // At the limit the fill is shown in red, and the colour codes are part of the label's text.
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  ([ff0000]100/100[-])"));
    world.Search("WarehouseMenu", "Tops", "stripe");
    world.bench.Touch(world.Part("Striped Shirt", "Move"));
    ASSERT_TRUE(world.Shows("There is no room in the warehouse for Striped Shirt."));
    EXPECT_TRUE(world.Things().Find(PART, 4302));
    world.bench.StepSeconds(1);
    world.Touch("CloseWareHouse");
    // A move that is under way would hold the warehouse open, so closing shows that the refusal
    // has ended it.
    EXPECT_FALSE(TheCloset().OnWareHouse()) << "a refused move is over";
}

TEST(Warehouse, TwoTouchesAtOnceMoveOneThing) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, 4302);
        own.Add(PART, 4203);
    });
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (0/100)"));
    world.bench.StepSeconds(0.5);
    // Two direct calls without a step between them, as no touch could be that quick. The second
    // must be dropped and not queued, which leaves the hair with the player.
    TheCloset().WareHouse()->Move(*world.Cell("Striped Shirt").GetItem());
    TheCloset().WareHouse()->Move(*world.Cell("Moonlight Hair").GetItem());
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (1/100)"));
    EXPECT_TRUE(world.bench.StepUntil([&] { return TheCloset().WareHouse()->IsJabProcess(); }));
    EXPECT_TRUE(world.Things().Find(PART, 4203));
}

TEST(Warehouse, AnotherOneIsChosenWhileSomethingIsOnItsWay) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, 4302); });
    // A second warehouse straight on the server, without buying it.
    world.Own<Local::Warehouses>().byIndex[2] = {};
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (0/100)"));
    world.bench.StepSeconds(0.5);
    // The answer for the first warehouse arrives when the second one is open. It must count the
    // shirt as stored, yet change neither the fill nor the list of the warehouse on show.
    world.servers.Misbehave(Trouble::Delay, 1);
    world.bench.Touch(world.Part("Striped Shirt", "Move"));
    world.Touch("Warehouse/Chosen");
    world.Touch(ROWS + "2");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 2  (0/100)"));
    ASSERT_TRUE(world.bench.StepUntil([&] { return TheCloset().WareHouse()->IsJabProcess(); }));
    EXPECT_EQ(ItemManager::Inventory()->GetWareHouseCount(TABLE_TYPE::PARTS, 4302), 1);
    EXPECT_EQ(world.TextOf("Chosen/Text"), "Warehouse 2  (0/100)");
    EXPECT_THAT(world.Listed(), Not(Contains("Striped Shirt")));
}

// The list still names the place that the shirt has left, where the hair has come by now.
TEST(Warehouse, ASecondTouchMovesNothingElse) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, 4302); });
    Local::Belongings& own = world.Things();
    auto& stored = world.Own<Local::Warehouses>().byIndex.at(1).things;
    stored.push_back({.kind = PART, .id = 4203, .uid = 900});
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (1/100)"));
    world.bench.StepSeconds(0.5);
    Ref<WareHouseUI> warehouse = TheCloset().WareHouse();
    // Both are taken before the move, so they still name the old slots. That is what a touch on a
    // list that hasn't been renewed would use.
    auto shirt = world.Cell("Striped Shirt").GetItem(), hair = world.Cell("Moonlight Hair").GetItem();
    world.servers.Misbehave(Trouble::Delay, 1);
    warehouse->Move(*shirt);
    // Long enough for the server to have taken the shirt while the client is still busy with the
    // move, as the next check makes sure.
    world.bench.StepSeconds(1.2);
    ASSERT_FALSE(own.Find(PART, 4302));
    world.bench.Touch(world.bench.PlaceOf(world.Part("Striped Shirt", "Delete")));
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo")) << "the hair may get its slot";
    // The hair is on its way out when the shirt's old entry is moved again. At the end the hair is
    // with the player and the shirt is still stored, so the second touch had no effect.
    warehouse->Move(*hair);
    world.bench.StepSeconds(0.4);
    warehouse->Move(*shirt);
    ASSERT_TRUE(world.bench.StepUntil([&] { return warehouse->IsJabProcess(); }));
    EXPECT_TRUE(own.Find(PART, 4203));
    EXPECT_FALSE(own.Find(PART, 4302));
}

// The answer is lost, and the thing has moved.
TEST(Warehouse, SilenceIsFollowedByALook) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, 4302); });
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(ShowsFill(world, "Warehouse 1  (0/100)"));
    world.bench.StepSeconds(0.5);
    world.servers.Misbehave(Trouble::Silent);
    world.bench.Touch(world.Part("Striped Shirt", "Move"));
    world.bench.StepSeconds(5);
    world.servers.Misbehave(Trouble::None);
    auto& stored = world.Own<Local::Warehouses>().byIndex.at(1).things;
    // If the server ignored the request along with the answer, the move is made here by hand.
    // Either way the thing has moved and the client hasn't been told.
    if (stored.empty()) stored.push_back(world.Things().Take(*world.Things().Find(PART, 4302)));
    // The client has to give up waiting and ask again by itself, so this wait is given a longer
    // limit.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.TextOf("Chosen/Text") == "Warehouse 1  (1/100)"; }, 30));
    EXPECT_TRUE(world.bench.StepUntil([&] { return TheCloset().WareHouse()->IsJabProcess(); }));
    EXPECT_FALSE(ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::PARTS, 4302));
}

// Who leaves the shop while something is on its way still finds it in one place only.
TEST(Warehouse, AMoveOutlivesTheShop) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, 4302); });
    OpenMode(world, "OpenWareHouse");
    world.Touch(ROWS + "1");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Chosen"); }));
    world.bench.StepSeconds(0.5);
    world.Search("WarehouseMenu", "Tops", "stripe");
    world.bench.Touch(world.Part("Striped Shirt", "Move"));
    // Makes sure that the move really is unfinished when the shop is left; otherwise the test
    // would show nothing.
    ASSERT_FALSE(TheCloset().WareHouse()->IsJabProcess());
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    ASSERT_TRUE(world.bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::LOBBY && !SceneManager::Inst()->Loading(); }, 60));
    world.bench.StepSeconds(2);
    // Once in the warehouse and not in the inventory, although the window that began the move is
    // gone.
    EXPECT_EQ(ItemManager::Inventory()->GetWareHouseCount(TABLE_TYPE::PARTS, 4302), 1);
    EXPECT_FALSE(ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::PARTS, 4302));
}

TEST(BroochLab, ThreeJewelsAreFusedIntoABrooch) {
    constexpr uint32_t COPPER_BROOCH = 9000001, BEAT_JEWEL = 101, FAM_JEWEL = 103, HEART_JEWEL = 104;
    // Two fam jewels are owned but only one fits this brooch, so the second is refused for its
    // effect and not for want of it. With two beat jewels that makes the three that are needed,
    // and the heart jewel is a fourth.
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(ACCESSORY, COPPER_BROOCH);
        own.Add(MATERIAL, BEAT_JEWEL, 2);
        own.Add(MATERIAL, FAM_JEWEL, 2);
        own.Add(MATERIAL, HEART_JEWEL);
        own.Add(GENERAL, BOAST_ITEM);
    });
    Bench& bench = world.bench;
    // Waits before each touch, so that a message found afterwards belongs to this touch and not to
    // an earlier one.
    auto add = [&](const std::string& item) {
        bench.StepSeconds(4);  // the last message has gone
        world.TouchCell(item);
    };
    OpenMode(world, "OpenBroochLab");
    bench.Look("shop/closet/brooch_empty");
    world.Touch("Fuse");
    EXPECT_TRUE(world.Shows("Choose a brooch first."));
    add("Copper Brooch");
    add("Copper Brooch");  // out again
    world.Touch("Fuse");
    EXPECT_TRUE(world.Shows("Choose a brooch first."));
    add("Copper Brooch");
    world.Touch("BroochMenu/View/Rows/Jewels");
    add("Fam Jewel");
    EXPECT_EQ(world.TextOf("Fam/Value"), "1~2P");
    add("Fam Jewel");
    EXPECT_TRUE(world.Shows("Fam Jewel would be too much for this brooch."));
    EXPECT_EQ(world.TextOf("Fam/Value"), "1~2P");
    add("Beat Jewel");
    world.Touch("Fuse");
    EXPECT_TRUE(world.Shows("A brooch needs three jewels."));
    add("Beat Jewel");
    // Each beat jewel adds 1~5%, so two give 2~10%. Taking the third jewel off the table brings it
    // back to 1~5%.
    EXPECT_EQ(world.TextOf("Beat/Value"), "2~10%");
    bench.Look("shop/closet/brooch_full");
    add("Heart Jewel");
    EXPECT_FALSE(bench.Shows(world.Part("Heart Jewel", "Focus"))) << "there is no room for a fourth";
    world.Touch("Table/Jewel2");
    EXPECT_EQ(world.TextOf("Beat/Value"), "1~5%");
    add("Beat Jewel");

    world.Touch("Fuse");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Result"); }));
    bench.Look("shop/closet/brooch_result");
    // The bonuses are drawn within the ranges shown before, so the test reads them from the server
    // and compares the window with them. The beat bonus is at index 1.
    const std::vector<uint32_t>& bonuses = world.Things().Find(ACCESSORY, COPPER_BROOCH)->bonuses;
    ASSERT_EQ(bonuses.size(), 5u);
    EXPECT_THAT(world.TextOf("Result/Window/Values"), HasSubstr(fmt::format("Beat bonus +{}%", bonuses[1])));
    // Both beat jewels are used up, and one of the two fam jewels is left.
    EXPECT_FALSE(world.Things().Find(MATERIAL, BEAT_JEWEL));
    EXPECT_EQ(world.Things().Find(MATERIAL, FAM_JEWEL)->count, 1u);
    // Boasting uses up its item and closes the result as well.
    world.Touch("Buttons/Boast");
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Things().Find(GENERAL, BOAST_ITEM); }));
    EXPECT_FALSE(bench.Shows("Result"));

    world.Touch("BroochMenu/View/Rows/Brooches");
    EXPECT_TRUE(world.Listed().empty()) << "it can't be fused again";
    world.Touch("CloseBroochLab");
    world.WaitUntilReady();
    bench.StepSeconds(8);  // the boast has been read
    world.Search("All", "Copper");
    bench.Touch(world.Part("Copper Brooch", "Bonus"));
    bench.Look("shop/closet/brooch_bonus", {"CHATTING_SHOP"});
    EXPECT_EQ(world.TextOf("Tooltip/Beat/Value"), fmt::format("+{}%", bonuses[1]));
    world.RestartServers();
    // Looked up again on both sides after the restart, since the earlier reference belongs to the
    // servers from before. The check against zero keeps two missing bonuses from passing as equal.
    auto brooch = ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::ACCESSORY, int(COPPER_BROOCH));
    EXPECT_EQ(brooch->BeatBonusRate, world.Things().Find(ACCESSORY, COPPER_BROOCH)->bonuses.at(1));
    EXPECT_NE(brooch->BeatBonusRate, 0u);
}

TEST(BroochLab, NothingIsChosenWhenItOpensAgain) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(ACCESSORY, 9000001); });
    OpenMode(world, "OpenBroochLab");
    world.TouchCell("Copper Brooch");
    // Shows that the mark does appear when the brooch is chosen, which gives its absence after the
    // second opening a meaning.
    EXPECT_TRUE(world.bench.Shows(world.Part("Copper Brooch", "Focus")));
    world.Touch("CloseBroochLab");
    world.WaitUntilReady();
    OpenMode(world, "OpenBroochLab");
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows(world.Part("Copper Brooch", "Focus")));
}

TEST(BroochLab, WhatIsBeingFusedStaysInIt) {
    constexpr uint32_t COPPER_BROOCH = 9000001, BEAT_JEWEL = 101;
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(ACCESSORY, COPPER_BROOCH);
        own.Add(MATERIAL, BEAT_JEWEL, 3);
    });
    OpenMode(world, "OpenBroochLab");
    world.TouchCell("Copper Brooch");
    world.Touch("BroochMenu/View/Rows/Jewels");
    // The same cell is touched three times, and each touch puts one more jewel of the stack on the
    // table.
    for (int i = 0; i < 3; ++i) world.TouchCell("Beat Jewel");
    // The answer is late, so the two touches on the table fall into the fusing. They would take
    // the brooch and a jewel out at any other time, and here they must do nothing.
    world.servers.Misbehave(Trouble::Delay, 1);
    world.Touch("Fuse");
    world.Touch("Table/Brooch");
    world.Touch("Table/Jewel0");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Result"); }));
    EXPECT_FALSE(world.Things().Find(ACCESSORY, COPPER_BROOCH)->bonuses.empty());
}

// Each line names a mode, the world to start in and the two touches that lead from the shop
// through the closet into that mode.
WANDER(MagicCloset, ShopWorld, world.Touch("InvenButton"), world.Touch("MagicCloset"))
WANDER(BroochLab, ShopWorld, world.Touch("InvenButton"), world.Touch("OpenBroochLab"))
WANDER(Warehouse, ShopWorld, world.Touch("InvenButton"), world.Touch("OpenWareHouse"))
