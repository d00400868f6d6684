/*
 * Checks that what the shop sells can be used and isn't sold beyond its use. PlaceOf finds a use
 * for a ware from its type and the server's tables, and an empty answer fails the first test.
 * UsedInTheCloset pairs items with functions that read the player's state, so that a value can be
 * compared before and after a touch. The last two tests ask the till directly whether it would
 * still sell, first for things with a limit and then for rents that run on, expire or become
 * permanent.
 */
#include "data/inventory/item_table_class.h"
#include "play/row/mode_room.h"
#include "room/emotes/emotion_manager.h"
#include "server/closet/closet.h"
#include "server/closet/magic_closet.h"
#include "server/items/warehouses.h"
#include "server/lobby/options.h"
#include "server/quests/presents.h"
#include "server/rooms/badges.h"
#include "server/shop/till.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "server/wardrobe/wardrobe.h"
#include "shop/closet/closet_world.h"

using Local::Badges;
using Local::Belongings;
using namespace Local::ThingKind;

namespace {

// What a touch in the closet uses, and what it changes for the player.
struct Used {
    const char* item;
    std::function<int64_t(LobbyWorld&)> changes;
};
// A test calls the function before and after using the item and compares the two numbers; flags,
// levels and counts all become int64_t, so one comparison serves for all. The names have to be
// those shown in the shop, as the search and PlaceOfGeneralItem go by them.
const std::vector<Used>& UsedInTheCloset() {
    static const std::vector<Used> ITEMS{
        {"Title Remover", [](LobbyWorld& world) { return world.Own<Badges>().title3; }},
        {"Title Keeper", [](LobbyWorld& world) { return world.Own<Badges>().areTitlesKept; }},
        {"Title Eraser", [](LobbyWorld& world) { return world.Own<Badges>().title1; }},
        {"Closet Extension", [](LobbyWorld& world) { return world.Own<Local::Closet>().level; }},
        {"Macro Page", [](LobbyWorld& world) { return world.Own<Local::PlayerOptions>().extraMacroPages; }},
        {"Look Slot", [](LobbyWorld& world) { return world.Own<Local::SavedLooks>().level; }},
        {"Warehouse", [](LobbyWorld& world) { return std::ssize(world.Own<Local::Warehouses>().byIndex); }},
        {"Friend List Eraser", [](LobbyWorld& world) { return std::ssize(world.Own<Local::Relations>().friends); }},
        {"Back to Level 1", [](LobbyWorld& world) { return world.Account().level; }},
        {"DJ Battle Ticket",
         [](LobbyWorld& world) { return world.Own<Belongings>().coins[Local::PriceType::DJ_GAMES_LEFT]; }},
    };
    return ITEMS;
}

// Looks for the id in the column itself and in its numbered ones: for "iItemSN" these are iItemSN
// and iItemSN_1 to iItemSN_9. A tenth numbered column would go unread, so MOST has to grow with
// the tables.
bool IsNamedIn(const Local::Tables& tables, const char* sheet, const std::string& cells, int id) {
    return std::ranges::any_of(tables.Rows(sheet), [&](const Local::Row& row) {
        constexpr int MOST = 9;
        if (row.Number(cells) == id) return true;
        for (int i = 1; i <= MOST; ++i)
            if (row.Number(fmt::format("{}_{}", cells, i)) == id) return true;
        return false;
    });
}

// The first match wins, and its text is only a label: the test asks just whether it is empty.
// GetGeneralItem's result is dereferenced at once, so the item has to be a general one, which
// PlaceOf ensures by its type.
std::string PlaceOfGeneralItem(const Local::Tables& tables, const ItemTableClass& item) {
    static const std::map<int, const char*> WINDOWS = {{1, "founding a fam"},
                                                       {8, "one's name"},
                                                       {12, "shouts"},
                                                       {13, "shouts"},
                                                       {18, "the day's DJs"},
                                                       {20, "shouts"},
                                                       {21, "shouts"},
                                                       {23, "the fam's master"},
                                                       {24, "the fam's name"},
                                                       {48, "parting from a partner"},
                                                       {61, "the fam's points"},
                                                       {140, "the magic closet"},
                                                       {225, "boasting of a brooch"}};
    constexpr int FIRST_CARE = 1421, LAST_CARE = 1429;
    const GeneralInfo& info = *ItemManager::Item()->GetGeneralItem(item.ID);
    if (WINDOWS.contains(item.ID)) return WINDOWS.at(item.ID);
    // The std::string makes count compare the text of the names; two const char* would be compared
    // by address.
    if (std::ranges::count(UsedInTheCloset(), std::string(info.ItemName), &Used::item)) return "the closet";
    if (item.ID >= FIRST_CARE && item.ID <= LAST_CARE) return "a pet's page";
    if (item.Figure() != FIGURE::NONE) return "the body";
    if (info.GeneralItemType == "Premium") return "a room's place";
    if (EmotionManager::Inst()->IsEmotionItem(item.ID)) return "an emote";
    for (const char* boxes : {"packageboxtable", "randomboxtable", "selectboxtable"})
        if (IsNamedIn(tables, boxes, "iItemSN", item.ID)) return "a box";
    // A mode numbered 200 or above would not be found here, and its ticket would count as useless.
    for (int mode = 0; mode < 200; ++mode)
        if (ModeRoom::Of(GAMEMODE(mode)).ticket == item.ID) return "a mode's rooms";
    return "";
}

// Where something that is sold is of use; empty when it is nowhere.
std::string PlaceOf(const Local::Tables& tables, const ItemTableClass& item) {
    // A type without a case gets the empty answer, so a new kind of ware fails IsOfUse until its
    // use is named here. For blueprints, quest books and materials outside the fixed ids the type
    // isn't enough: the id must also stand in a table that uses it.
    switch (item.TableType) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::SET:
            return "the avatar";
        case TABLE_TYPE::GENERAL:
            return PlaceOfGeneralItem(tables, item);
        case TABLE_TYPE::BLUEPRINT:
            return IsNamedIn(tables, "blueprinttable_rewards", "iItemSN", item.ID) ? "the smithy" : "";
        case TABLE_TYPE::QUEST_BOOK:
            return IsNamedIn(tables, "tbl_questbook_quest", "questbook_uid", item.ID) ? "its quests" : "";
        case TABLE_TYPE::MATERIAL: {
            constexpr int BOOST_STONE = 430, FIRST_KEY = 434, LAST_KEY = 436;
            if (item.ID == BOOST_STONE) return "a pet's page";
            if (item.ID >= FIRST_KEY && item.ID <= LAST_KEY) return "a treasure";
            bool isUsed = IsNamedIn(tables, "blueprinttable_materials", "material_sn", item.ID) ||
                          IsNamedIn(tables, "tbl_composition", "item_seq", item.ID) ||
                          IsNamedIn(tables, "jeweltable", "itemseq", item.ID);
            return isUsed ? "a recipe" : "";
        }
        default:
            return "";
    }
}

LobbyWorld::Options Rich() {
    // Level 9 and the friend are there to be taken away: Back to Level 1 and Friend List Eraser
    // would change nothing for a player at level 1 without friends. The money has to last for all
    // that Buy is called for.
    return {.prepare = [](LobbyWorld& world) {
        auto& own = world.Own<Belongings>();
        own.beat = 1'000'000, own.cash = 5000;
        own.Add(GENERAL, 50);  // which fams sell
        world.Account().level = 9;
        world.servers.Get<Local::Friends>().Ask(world.Account(), Local::PenPal(world.servers, 0));
    }};
}

void Buy(ShopWorld& world, const std::string& item) {
    world.Search("Items", item);
    world.bench.StepUntil([] { return TouchCtrl::IsOpen(); });
    world.bench.Touch(world.Cell(item).Object().Path() + "/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
    world.bench.Touch("Actions/Buy");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!")) << item;
    world.bench.StepSeconds(4);
}

// Keeps the date and drops the time, so that ends computed a few seconds apart still compare
// equal. An empty text stays empty.
std::string Day(const std::string& date) {
    return date.substr(0, 10);
}

}  // namespace

TEST(WhatIsSold, IsOfUse) {
    ShopWorld world(Rich());
    // An item can be listed under several kinds, so its name is counted only when the item is
    // first seen. The count is kept per name and figure: one name may serve once for each figure,
    // but not twice for the same one.
    std::set<std::pair<TABLE_TYPE, int>> seen;
    std::map<std::pair<std::string, FIGURE>, int> names;
    for (const char* kind :
         {"Hair",     "Faces", "Tops",  "Legs",  "Shoes",  "Sets",   "Extras",    "Skins", "Effects", "Balloons",
          "Brooches", "Rides", "Rooms", "Items", "Emotes", "Prints", "Materials", "Desks", "Quests",  "Maps"}) {
        world.ScrollToKind(kind);
        world.Touch(std::string("LeftMenu/View/Rows/") + kind);
        for (const auto& item : Scene::FindFirst<ItemListWrap>()->GetItems()) {
            const ItemInfo& info = *ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
            if (seen.emplace(item->TableType, item->ID).second)
                EXPECT_EQ((++names[{info.ItemName.str(), info.Figure}]), 1) << "two are called " << info.ItemName.str();
            EXPECT_NE(PlaceOf(world.servers.Tables, *item), "") << kind << ": " << info.ItemName.str();
        }
    }
    // The loops above would also pass on empty lists; this makes sure that something was looked
    // at.
    EXPECT_GT(seen.size(), 200u);

    // Title Keeper is used below but not bought here, so the player has to hold it already.
    for (const Used& used : UsedInTheCloset())
        if (used.item != std::string("Title Keeper")) Buy(world, used.item);
    world.Touch("InvenButton");
    for (const Used& used : UsedInTheCloset()) {
        Badges& badges = world.Own<Badges>();
        // Set anew in each round, because some of the items change these very values: a title has
        // to be there to be removed, and the keeping has to be off to be switched on. The client's
        // copy is then refreshed and waited for before the item is touched.
        badges.title1 = 3, badges.title2 = 6, badges.title3 = 8, badges.areTitlesKept = false;
        ItemManager::UpdateUserInfo(USERINFO_TYPE::TITLE_INVEN, true);
        world.bench.StepUntil([] { return !ItemManager::m_isNowUpdating() && TouchCtrl::IsOpen(); });
        int64_t before = used.changes(world);
        world.Search("All", used.item);
        world.TouchCell(used.item);
        world.bench.StepSeconds(0.5);
        if (world.bench.Shows("Yes")) world.Touch("Yes");
        world.bench.StepSeconds(4);
        // Only a difference is asked for, as some values rise, such as the closet's level, and
        // others fall, such as the number of friends.
        EXPECT_NE(used.changes(world), before) << used.item;
        EXPECT_EQ(world.Listed(), std::vector<std::string>()) << "it is used up";
    }
    EXPECT_EQ(PlayerInfo::Inst()->m_macroLevel, 1);
}

// These are also sold where they are used. A hasty finger in the closet buys none.
TEST(WhatIsSold, IsUsedUpByOneTouchAndNotPaidForByTheNext) {
    constexpr uint32_t BEAT = 1'000'000, CASH = 5000;
    const std::set<std::string> soldThere{"Closet Extension", "Macro Page", "Look Slot", "Warehouse"};
    ClosetWorld world([](Belongings& own, int64_t) {
        own.beat = BEAT, own.cash = CASH;
        for (uint32_t id : {103, 111, 216, 399}) own.Add(GENERAL, id);
    });
    world.Own<Local::SavedLooks>().level = 0;  // one more would still be sold
    for (const Used& used : UsedInTheCloset()) {
        if (!soldThere.contains(used.item)) continue;
        int64_t before = used.changes(world);
        world.WaitUntilReady();
        world.Search("All", used.item);
        world.bench.Step(4);
        // Taken once as a point, because the cell goes away when its item is used up and its path
        // would then lead nowhere. The later taps fall on whatever is there.
        glm::vec2 cell = world.bench.PlaceOf(world.Cell(used.item).Object().Path() + "/Icon");
        // An answer is delayed by 0.6 seconds and the taps are 0.3 apart, so some come while the
        // first use is still unanswered and others after it. Only one of the twenty may count.
        world.servers.Game.Misbehave(Trouble::Delay, 0.6);
        for (int tap = 0; tap < 20; ++tap) {
            world.bench.Touch(cell);
            world.bench.StepSeconds(0.3);
        }
        world.servers.Game.Misbehave(Trouble::None);
        world.bench.StepSeconds(4);
        EXPECT_EQ(used.changes(world), before + 1) << used.item;
        EXPECT_EQ(std::pair(world.Things().beat, world.Things().cash), std::pair(BEAT, CASH)) << used.item;
    }
}

// A thing more than the player can use would be money for nothing.
TEST(WhatIsSold, IsSoldAsLongAsItIsOfUse) {
    LobbyWorld world;
    // Asks the till without buying, so the player's state changes through fill and end alone.
    auto next = [&](uint32_t id) {
        return world.servers.Get<Local::Till>().CheckBuyer(world.Account(),
                                                           *Local::Goods::Find(world.servers, GENERAL, id));
    };
    struct Case {
        uint32_t id;
        std::function<void()> fill;  // but for one more
        std::function<void()> end;
    };
    auto& magic = world.Own<Local::MagicCloset>();
    auto& closet = world.Own<Local::Closet>();
    auto& looks = world.Own<Local::SavedLooks>();
    auto& options = world.Own<Local::PlayerOptions>();
    auto& warehouses = world.Own<Local::Warehouses>().byIndex;
    // Each pair takes one store from just below its limit to the limit. For 399 that is four
    // warehouses and then five, as the [] creates the missing entry.
    for (const Case& one : {Case{140, [&] { magic.rareThings = 1; }, [&] { magic.rareThings = 2; }},
                            {103, [&] { closet.level = 4; }, [&] { closet.level = 5; }},
                            {216, [&] { looks.level = 1; }, [&] { looks.level = 2; }},
                            {111, [&] { options.extraMacroPages = 1; }, [&] { options.extraMacroPages = 2; }},
                            {399,
                             [&] {
                                 warehouses = {{1, {}}, {2, {}}, {3, {}}, {4, {}}};
                             },
                             [&] { warehouses[5]; }}}) {
        one.fill();
        EXPECT_EQ(next(one.id), Local::DONE) << one.id;
        one.end();
        EXPECT_EQ(next(one.id), Local::Till::OWNED_ALREADY) << one.id;
    }
}

TEST(Rents, GoOnFromTheirEndAndCanBeginAnew) {
    constexpr uint32_t HAT = 2001;
    constexpr uint8_t WEEK = 2;
    LobbyWorld world;
    const Local::Goods hat = *Local::Goods::Find(world.servers, ACCESSORY, HAT);
    // StowFor hands the hat over without asking the till, so the rent can be renewed here while
    // CheckBuyer would refuse it.
    auto rent = [&] { Local::StowFor(world.servers, world.Account(), ACCESSORY, HAT, WEEK); };
    auto& things = world.Own<Belongings>().things;
    auto copies = [&] { return std::ranges::count(things, HAT, &Local::OwnedThing::id); };
    rent();
    // Two weeks from now: the second rent is added to the end of the first, and no second copy
    // appears.
    std::string end = Local::DateText(world.servers.Now(), 14);
    rent();
    EXPECT_EQ(copies(), 1);
    EXPECT_EQ(Day(world.Own<Belongings>().Find(ACCESSORY, HAT)->until), Day(end));
    EXPECT_EQ(world.servers.Get<Local::Till>().CheckBuyer(world.Account(), hat), Local::Till::OWNED_ALREADY);

    // 20 days are past the 14 that were rented, so the till sells again. The new week counts from
    // now; added to the old end, six days ago, it would last only one more day.
    world.servers.Rules.clockAhead += 20 * 24 * 3600;
    EXPECT_EQ(world.servers.Get<Local::Till>().CheckBuyer(world.Account(), hat), Local::DONE);
    rent();
    EXPECT_EQ(copies(), 1);
    EXPECT_EQ(Day(world.Own<Belongings>().Find(ACCESSORY, HAT)->until), Day(Local::DateText(world.servers.Now(), 7)));

    // In a full closet it can still be had for good, and the rented copy doesn't stay beside it.
    world.servers.Rules.clockAhead += 20 * 24 * 3600;
    // The fillers have another id, HAT + 1, so copies() doesn't count them.
    for (int other = 0; other < 200; ++other) world.Own<Belongings>().Add(ACCESSORY, HAT + 1);
    EXPECT_EQ(world.servers.Get<Local::Till>().CheckBuyer(world.Account(), hat), Local::DONE);
    Local::StowFor(world.servers, world.Account(), ACCESSORY, HAT, Local::Period::FOR_GOOD);
    EXPECT_EQ(copies(), 1);
    // An empty until means that the thing has no end.
    EXPECT_EQ(world.Own<Belongings>().Find(ACCESSORY, HAT)->until, "");
}
