/*
 * Measures two costs of pets: what visits to the pet window leave behind, and how long a frame
 * takes while six avatars walk about. Each benchmark gives out its pets in the setup hooks of its
 * world, lets things settle, and then steps the frames itself inside the timed loop. The first
 * speaks through its counters, for its time is mostly waiting; the second through the difference
 * between its two arguments.
 */
#include <benchmark/benchmark.h>

#include "assets/bundle_data_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "server/social/kennel.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/shop_world.h"
#include "social/pets/pet_system.h"
#include "support/room_world.h"

// Opens and closes the window with all looks of a pet. After fifty times no object and no asset may be left over.
static void OpeningAPetsLooks(benchmark::State& state) {
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& world) {
        Local::Pet& pet = world.servers.Get<Local::Kennel>().GiveTo(world.Account(), 7004, "Mimi");
        pet.level = 30, pet.progress = 7 << 2;
    }});
    Bench& bench = world.bench;
    // One whole visit. It waits until the window is unloaded, and two seconds more, because a
    // count taken while it still closes would take its parts for leftovers.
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
    // The first visit isn't counted: what is loaded once and then kept would otherwise look like
    // something left behind.
    turn();
    auto [components, bundles] = held();
    for (auto _ : state) turn();
    // Both counts become double before the subtraction, so 100 objects after 103 give -3 and don't
    // wrap around.
    state.counters["components left"] = double(held().first) - double(components);
    state.counters["bundles left"] = double(held().second) - double(bundles);
}
BENCHMARK(OpeningAPetsLooks)->Unit(benchmark::kMillisecond)->Iterations(50);

// Six avatars that walk, with pets (1) or without (0). The difference is what the pets cost.
static void WalkingPets(benchmark::State& state) {
    // Does nothing for argument 0, so both runs differ in the pets alone.
    auto givePet = [&](LobbyWorld& world, GameAccount& account) {
        if (state.range(0)) world.servers.Get<Local::Kennel>().GiveTo(account, 7012, "Rex").lines[3] = "Again!";
    };
    RoomWorld world({.computers = 5,
                     .beforeScene =
                         [&](RoomWorld& world) {
                             for (int i = 0; i < 5; ++i) givePet(world, world.Computer(i).account);
                         },
                     .player = {.prepare = [&](LobbyWorld& world) { givePet(world, world.Account()); }}});
    world.bench.StepSeconds(5);
    int frame = 0;
    for (auto _ : state) {
        // Every 120 frames the computer players turn about: frame 0 gives -1, frame 120 gives 1,
        // frame 240 gives -1 again. The 3000 frames hold 25 such turns. The call to play goes out
        // for the player as well, who stands still.
        if (frame % 120 == 0) {
            float way = frame % 240 ? 1 : -1;
            for (Local::Member* member : world.Room().Players()) {
                if (member->IsComputer()) world.Room().Move(*member, {{0, 0}, {way, 0}, world.servers.Now()});
                EventHub::PetAction(ePET_ACTION_PLUG::PLAY, std::to_string(member->Uid()));
            }
        }
        ++frame;
        world.bench.Step();
    }
}
BENCHMARK(WalkingPets)->Arg(0)->Arg(1)->Iterations(3000)->Unit(benchmark::kMicrosecond);
