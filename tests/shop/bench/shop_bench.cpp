/*
 * Measures the shop, the closet and the market with far more entries than usual, and the memory
 * that repeated visits leave behind. The listing benchmarks fill their data first and time only
 * the call that rebuilds the list; their "listed" counter shows that the list wasn't empty.
 * Scrolling times single frames, and the visits compare heap use.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "data/inventory/inventory_table.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/closet/inventory_ui.h"
#include "shop/market/market_offer_list.h"
#include "shop/market/market_records.h"
#include "shop/market/market_ui.h"
#include "shop/shop_world.h"

namespace {

constexpr size_t ITEMS = 10'000;

// The catalogue's own entries, over and over.
void FillTops() {
    // A reference, so the catalogue itself grows. The size is checked once per pass over all
    // entries, so it may end above ITEMS: 300 entries would take 34 passes and give 10,200. There
    // must be at least one entry, or the loop wouldn't end.
    ItemList& tops = ItemManager::Item()->Female.TunicItem;
    ItemList all = ItemManager::Item()->Female.AllItem;
    tops.clear();
    while (tops.size() < ITEMS)
        for (const auto& item : all) tops.push_back(std::make_shared<ItemTableClass>(item->TableType, item->ID));
}

}  // namespace

// Filtered, sorted and shown: at most 10 ms.
static void ListTenThousandItems(benchmark::State& state) {
    ShopWorld world;
    FillTops();
    ShopUI& catalogue = *Scene::FindFirst<ShopUI>();
    catalogue.ItemCategory(FILTER_TYPE::TUNIC);
    for (auto _ : state) catalogue.UpdateFilter();
    state.counters["listed"] = double(world.Listed().size());
}
BENCHMARK(ListTenThousandItems)->Unit(benchmark::kMillisecond);

// A closet with so many things, filtered, sorted and shown: at most 3 ms.
static void ListTwoThousandOwnedThings(benchmark::State& state) {
    ShopWorld world;
    world.Touch("InvenButton");
    world.bench.StepSeconds(1);
    const ItemList& all = ItemManager::Item()->Female.AllItem;
    for (int i = 0; i < 2000; ++i) {
        // A copy of the entry, because the end date set next must not change the catalogue's own.
        // The index wraps round when there are fewer than 2000 entries, and 1000 + i gives each
        // copy its own slot.
        auto thing = std::make_shared<ItemTableClass>(*all[size_t(i) % all.size()]);
        thing->Expiration = ItemTableClass::Unlimited;
        ItemManager::Inventory()->AddInven(thing, 1000 + i);
    }
    InventoryUI& closet = *Scene::FindFirst<InventoryUI>();
    for (auto _ : state) closet.UpdateFilter();
    state.counters["listed"] = double(world.Listed().size());
}
BENCHMARK(ListTwoThousandOwnedThings)->Unit(benchmark::kMillisecond);

// The market's offers, as many as it shows: at most 5 ms.
static void ListAHundredOffers(benchmark::State& state) {
    LobbyWorld world;
    world.Touch("MoreMenuButton");
    world.Touch("MarKetButton");
    world.bench.StepUntil([] { return MarKetUI::Inst() && MarKetUI::Inst()->IsOpen(); }, 30);
    world.bench.StepSeconds(3);
    MarketOfferList& list = *Scene::FindFirst<MarketOfferList>();
    Market_Item offer{.m_isSearCh = true, .ItemType = TABLE_TYPE::PARTS, .ItemID = 4302, .ItemCount = 1};
    std::vector<std::shared_ptr<Market_Item>> offers;
    // Each offer is an object of its own, though all hold the same values.
    for (int i = 0; i < 100; ++i) offers.push_back(std::make_shared<Market_Item>(offer));
    for (auto _ : state) list.SetItemInfo(offers);
    state.counters["listed"] = double(list.Count());
}
BENCHMARK(ListAHundredOffers)->Unit(benchmark::kMillisecond);

// A frame without drawing, while they scroll beside the avatar: at most 0.5 ms.
static void ScrollTenThousandItems(benchmark::State& state) {
    ShopWorld world;
    FillTops();
    Scene::FindFirst<ShopUI>()->ItemCategory(FILTER_TYPE::TUNIC);
    world.bench.StepSeconds(1);
    float y = 120;
    world.bench.Press({900, y});
    for (auto _ : state) {
        // Only the frame is timed, not the pointer's movement.
        state.PauseTiming();
        // The finger goes from 120 to 600 in 40 moves of 12. The next would be 612, so it lifts
        // and starts again at 120, which keeps the drag on the list for any number of iterations.
        if ((y += 12) > 600) {
            world.bench.Release({900, y});
            world.bench.Press({900, y = 120});
        }
        world.bench.Move({900, y});
        state.ResumeTiming();
        world.bench.Step();
    }
    world.bench.Release({900, y});
}
BENCHMARK(ScrollTenThousandItems)->Unit(benchmark::kMicrosecond);

// What twenty more visits leave behind: at most 2 MB.
static void VisitTwentyTimes(benchmark::State& state) {
    LobbyWorld world;
    auto visit = [&] {
        world.Touch("Shop");
        WaitForShop(world);
        world.bench.StepSeconds(1);
        world.bench.PressKey(Key::Escape);
        world.GoToLobby();
        world.bench.StepSeconds(1);
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    for (auto _ : state) {
        // The first visit loads what stays loaded and is only the baseline; the twenty after it
        // count.
        double first = visit(), last = 0;
        for (int i = 0; i < 20; ++i) last = visit();
        state.counters["MB"] = last - first;
    }
}
// One iteration is enough, as the twenty visits are inside it.
BENCHMARK(VisitTwentyTimes)->Iterations(1)->Unit(benchmark::kSecond);
