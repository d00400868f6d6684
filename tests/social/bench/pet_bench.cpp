#include <benchmark/benchmark.h>

#include "assets/bundle_data_manager.h"
#include "core/screens/ui_manager.h"
#include "platform/scene/scene.h"
#include "server/social/kennel.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/shop_world.h"
#include "social/pets/pet_system.h"

// Opens and closes the window with all looks of a pet. After fifty times no object and no asset may be left over.
static void OpeningAPetsLooks(benchmark::State& state) {
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& world) {
        Local::Pet& pet = world.servers.Get<Local::Kennel>().GiveTo(world.Account(), 7004, "Mimi");
        pet.level = 30, pet.progress = 7 << 2;
    }});
    Bench& bench = world.bench;
    auto turn = [&] {
        MenuBar_Shop::Inst()->OpenPet(world.Account().uid, world.Own<Local::Pets>().all[0].uid);
        world.Touch("Main/Page/Look");
        bench.StepSeconds(2);
        Scene::FindFirst<PetSystem>()->Close();
        bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::PetInfo); });
        bench.StepSeconds(2);
    };
    auto held = [] {
        return std::pair(Scene::FindAll<Component>(true).size(), BundleDataManager::Inst()->BundleCount());
    };
    turn();
    auto [components, bundles] = held();
    for (auto _ : state) turn();
    state.counters["components left"] = double(held().first) - double(components);
    state.counters["bundles left"] = double(held().second) - double(bundles);
}
BENCHMARK(OpeningAPetsLooks)->Unit(benchmark::kMillisecond)->Iterations(50);
