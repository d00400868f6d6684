/*
 * Measures how long a client takes to load cached icons, compare and save long bundle lists, and
 * store a large picture. CachedIcons builds a served folder, runs the client's update against it
 * and loads everything once, so that the timed rounds find the icons on the device. The two icon
 * benchmarks share that setup: one reads the files directly, the other goes through the loader and
 * its frames. The list benchmarks share TwentyThousandBundles.
 */
#include <benchmark/benchmark.h>

#include "app/server.h"
#include "assets/asset_bundle_loader.h"
#include "assets/content_writer.h"
#include "assets/mobile_save_load.h"
#include "events/event_hub.h"
#include "platform/bundle/bundle.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/files.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "server/content/file_server.h"
#include "support/temp_folder.h"
#include "support/this_test.h"

// A client whose device has 500 icons already.
struct CachedIcons {
    CachedIcons() {
        ContentWriter writer(folder.File("served"));
        Image picture(128, 128);
        for (int i = 0; i < 500; ++i) {
            // A pattern that differs from one icon to the next: for icon 3, byte 30 is 900 / 300 +
            // 3 = 6. Sums above 255 wrap in the cast.
            for (size_t p = 0; p < picture.pixels.size(); ++p) picture.pixels[p] = uint8_t(p * p / 300 + size_t(i));
            std::string name = fmt::format("icon{}", i);
            BundleWriter bundle(name + ".abpack");
            bundle.Add("picture", name, picture.ToPng());
            addresses.push_back(std::make_shared<ABInfo>(name, 0, "/QuaveraM/(os)/itemicon/" + name));
            writer.AddAsset(addresses.back()->Path, bundle.Finish(), 1, ContentWriter::Need::OnDemand);
        }
        writer.AddPack("binarytable.abpack", BundleWriter("binarytable.abpack").Finish(), 1,
                       ContentWriter::Need::Always);
        writer.Finish();
        Engine::Clear();
        Scene::Create("EventHub").Add<EventHub>();
        Scene::Create("Server").Add<Server>().SetAssetURL(server.Url(), "");
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        // The update is a routine, so frames have to be stepped for it to get on, and the download
        // is told to continue before each of them.
        while (update.IsRunning()) {
            BundleLoader::Inst()->ContinueDownload(true);
            Engine::Step();
        }
        // The icons are on demand and don't come with the update; this untimed round fetches them.
        Load();
    }
    // Runs before the members are destroyed, so the scene is gone while the window, the server and
    // the folder still exist.
    ~CachedIcons() { Engine::Clear(); }

    // Loads all and lets go of them; how many frames it took.
    int Load() {
        Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
        std::vector<std::shared_ptr<Texture>> pictures;
        for (const auto& address : addresses)
            loader->LoadTexture(address,
                                {ThisTest(), [&](std::shared_ptr<Texture> picture) { pictures.push_back(picture); }});
        int frames = 0;
        // The callbacks write to the local vector by reference, so this waits until every picture
        // has come before the function may return.
        for (; pictures.size() < addresses.size(); ++frames) Engine::Step();
        // One unload for each load, so that the next round has to load again.
        for (const auto& address : addresses) loader->UnloadAsset(address);
        return frames;
    }

    TempFolder folder;
    // Must stand after the folder, whose path it takes: members are built in this order and
    // destroyed in reverse.
    FileServer server{folder.File("served")};
    Window window{{.width = 8, .height = 8, .isOffScreen = true}};
    std::vector<std::shared_ptr<ABInfo>> addresses;
};

// The same files without loader or frames, as a measure for Load500CachedIcons. Building
// CachedIcons is what puts them into the folder listed here.
static void ReadAndUnpack500Icons(benchmark::State& state) {
    CachedIcons icons;
    std::string folder = Files::DataFolder() + "/bundles/quaveram/android/fileresource/itemicon/";
    std::vector<std::string> files = Files::ListAllFiles(folder);
    for (auto _ : state) {
        std::vector<std::shared_ptr<Texture>> pictures;
        for (const std::string& file : files) {
            std::shared_ptr<Bundle> bundle = Bundle::FromFile(folder + file);
            pictures.push_back(bundle->Load<Texture>(bundle->AssetNames()[0]));
        }
    }
}
BENCHMARK(ReadAndUnpack500Icons)->Unit(benchmark::kMillisecond);

static void Load500CachedIcons(benchmark::State& state) {
    CachedIcons icons;
    int frames = 0;
    for (auto _ : state) frames += icons.Load();
    // Divides the sum by the rounds: 3 rounds of 40 frames each show as 40.
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
}
BENCHMARK(Load500CachedIcons)->Unit(benchmark::kMillisecond);

static BundleList TwentyThousandBundles() {
    BundleList list;
    for (int i = 0; i < 20'000; ++i) {
        std::string name = fmt::format("f2_accessory_{:05}.abpack", i);
        // The product wraps at 32 bits, and as the factor is odd no two entries share a number: 1
        // gives 2654435761, 2 gives 1013904226.
        list[name] = {"quaveram/android/fileresource/acc/" + name, name, 1, uint32_t(i * 2654435761u)};
    }
    return list;
}

static void CompareListsOf20000(benchmark::State& state) {
    TempFolder folder;
    Engine::Clear();
    Scene::Create("EventHub").Add<EventHub>();
    BundleList server = TwentyThousandBundles(), device = server, changed;
    // With allNew at 1 the device has nothing and every bundle is new; at 0 both lists are equal.
    if (state.range(0)) device.clear();
    for (auto _ : state) {
        Wait comparing = BundleLoader::Inst()->FindChanges(server, device, changed);
        while (!comparing.condition()) Engine::Step();
    }
    Engine::Clear();
}
BENCHMARK(CompareListsOf20000)->ArgName("allNew")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// While bundles arrive, the record of the device's content is saved every ten seconds.
static void SaveRecordOf20000(benchmark::State& state) {
    TempFolder folder;
    BundleList device = TwentyThousandBundles();
    for (auto _ : state) MobileSaveLoad::writeBinaryToFile("record", device);
}
BENCHMARK(SaveRecordOf20000)->Unit(benchmark::kMillisecond);

static void StoreABackground(benchmark::State& state) {
    TempFolder folder;
    std::vector<uint8_t> pixels(1280 * 720 * 4, 127);
    for (auto _ : state) {
        MobileSaveLoad::writeBinaryToFile("background", pixels);
        // What was read is what the next round writes, so each round needs the one before to have
        // come back whole.
        pixels = *MobileSaveLoad::readBinaryFromFile<std::vector<uint8_t>>("background");
    }
}
BENCHMARK(StoreABackground)->Unit(benchmark::kMillisecond);
