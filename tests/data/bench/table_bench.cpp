// The tables of a full game: every table of the bundle, and 40,000 items among them.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "platform/bundle/bundle.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "support/every_table.h"
#include "support/temp_folder.h"

namespace {

using Reader = BinaryDataReader;
using Define = BinaryDataDefine;

// Varies the fields by id so that rows differ: id 13 gets figure 6 (1 + 13 % 8), condition 3 (2 +
// 13 % 3) and month 2. The item's names and paths derive from folder and id, so two kinds filled
// from different folders never share them.
void FillItem(EquipInfo& item, int id, const std::string& folder) {
    std::string file = fmt::format("{}_{:05}", folder, id);
    item.ID = id;
    item.SetAssetName(file);
    item.SetPath("/quaveram/(os)/" + folder + "/" + file);
    item.SetVersion(3);
    item.IconABInfo = ItemTable::IconAddress(file + "_icon");
    item.FileName = file;
    item.ItemName = fmt::format("여름 축제 의상 {}", id);
    item.Description = fmt::format("여름 축제에서만 볼 수 있는 {}번째 특별한 의상입니다.", id);
    item.Type = "Normal";
    item.Gender = id % 2 ? GENDER::MALE : GENDER::FEMALE;
    item.Figure = FIGURE(1 + id % 8);
    item.Condition = ITEM_CONDITION(2 + id % 3);
    item.PriceType = PRICE_TYPE::CASH;
    item.PriceDay = id;
    item.SharedTexture = {"common_skin"};
    item.Year = 2020;
    item.Month = uint8_t(1 + id % 12);
    if (id % 10 == 0) item.AniFileNameIdle = item.AniFileNameWalk = folder + "_ani";
}

// Splits the rows into tables of at most 2000 and returns the names of those tables, which the
// caller publishes as a table of its own. 25,000 rows give parts_table_0 to parts_table_12, the
// last holding 1000.
template <class T>
std::vector<std::string> AddItems(TableBundle& bundle, const std::string& folder, int count) {
    std::vector<std::string> names;
    Reader::Rows<T> table;
    for (int id = 1; id <= count; ++id) {
        auto item = std::make_shared<T>();
        FillItem(*item, id, folder);
        item->Type = decltype(item->Type)(2 + id % 5);
        item->ColorFillter = {ColorFillter::Red, ColorFillter::White};
        table.emplace(id, item);
        // The second condition flushes the remainder. A count that is a multiple of 2000 meets
        // both at once and leaves no empty table behind.
        if (table.size() == 2000 || id == count) {
            names.push_back(fmt::format("{}_table_{}", folder, names.size()));
            bundle.AddTable(names.back(), table);
            table.clear();
        }
    }
    return names;
}

std::string BundleFile() {
    return Files::DataFolder() + "/" + BinaryDataDefine::binaryTableFile;
}

// Into a file, as the device keeps fetched bundles. Gives its unpacked size.
size_t PublishBundle() {
    // Zero means not built yet, so the costly build and the write happen once per process,
    // whichever benchmark asks first.
    static size_t total = 0;
    if (!total) {
        TableBundle bundle;
        AddEveryTable(bundle, 50);
        // The argument is evaluated first, so the row tables are already in the bundle when the
        // table naming them is added.
        bundle.AddTable(Define::PartsItemTableNameTable, AddItems<PartsInfo>(bundle, "parts", 25000));
        bundle.AddTable(Define::PartsAccItemTableNameTable, AddItems<AccessoryInfo>(bundle, "acc", 13000));
        bundle.AddTable(Define::PartsFaceItemTableNameTable, std::vector<std::string>{});
        bundle.AddTable(Define::PartsSetItemTable, [] {
            Reader::Rows<SetInfo> sets;
            for (int id = 1; id <= 2000; ++id) {
                sets[id] = std::make_shared<SetInfo>();
                FillItem(*sets[id], id, "set");
            }
            return sets;
        }());
        total = bundle.Size();
        std::vector<uint8_t> packed = bundle.Pack();
        Files::Write(BundleFile(), std::span<const uint8_t>(packed));
    }
    return total;
}

// A line reads like "VmRSS:   1234 kB": the + 1 skips the colon, strtoull skips the blanks and
// stops before the unit. An absent field gives 0.
size_t StatusKilobytes(const std::string& field) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(field)) return std::strtoull(line.c_str() + field.size() + 1, nullptr, 10);
    return 0;
}

void LoadTables() {
    PublishBundle();
    std::shared_ptr<Bundle> bundle = Bundle::FromFile(BundleFile());
    // The closure holds the shared pointer, so the bundle outlives this function for as long as
    // the reader keeps the callback.
    Reader::assetBundleBinary = [bundle](const std::string& name) {
        auto bytes = bundle->Read(name);
        return bytes ? std::make_shared<const std::vector<uint8_t>>(std::move(*bytes)) : nullptr;
    };
    // The read is a routine that advances with the engine's frames, so the engine is stepped by
    // hand until it ends.
    Routine loading = Reader::Inst()->BinaryDataRead();
    while (loading.IsRunning()) Engine::Step(0.01);
}

void LoadEveryTable(benchmark::State& state) {
    // Called ahead of the loop so that building and packing the bundle stay out of the measured
    // time and memory.
    size_t size = PublishBundle();
    Engine::Clear();
    // Returns freed heap pages to the system; otherwise the load would reuse them and its growth
    // would look smaller.
    malloc_trim(0);
    size_t before = StatusKilobytes("VmRSS");
    // Writing 5 resets the peak, VmHWM, to the present resident size, so the peak of the build is
    // forgotten.
    std::ofstream("/proc/self/clear_refs") << 5;
    for (auto _ : state) LoadTables();
    state.counters["bundle_MB"] = double(size) / 1e6;
    // Peak growth per byte of unpacked bundle: 200,000 kB more for a bundle of 100,000,000 bytes
    // gives 2.048.
    state.counters["growth"] = double(StatusKilobytes("VmHWM") - before) * 1024 / double(size);
    state.counters["items"] =
        double(Reader::dicPartsInfo.size() + Reader::dicAccInfos.size() + Reader::dicSetInfos.size());
}
BENCHMARK(LoadEveryTable)->Iterations(1)->Unit(benchmark::kMillisecond);

void BuildTheShopsLists(benchmark::State& state) {
    // Loads when a filter has left out the loading benchmark; repeated runs of this function find
    // the tables in place.
    if (Reader::dicPartsInfo.size() < 1000) LoadTables();
    for (auto _ : state) {
        SceneObject& object = Scene::Create("ItemManager");
        object.Add<ItemManager>().Init();
        // Tearing the scene down is kept out of the time, yet each pass must start without the
        // previous manager.
        state.PauseTiming();
        Engine::Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(BuildTheShopsLists)->Unit(benchmark::kMillisecond);

void LookUpAnItem(benchmark::State& state) {
    if (Reader::dicPartsInfo.size() < 1000) LoadTables();
    Scene::Create("ItemManager").Add<ItemManager>().Init();
    ItemTable& items = *ItemManager::Item();
    uint32_t id = 1;
    for (auto _ : state) {
        // A linear congruential generator that relies on unsigned wraparound. Its low bits repeat
        // after short cycles, so the shift drops them before the remainder picks an id from 0 to
        // 24,999.
        id = id * 1664525 + 1013904223;
        benchmark::DoNotOptimize(items.GetItemInfo(TABLE_TYPE::PARTS, int(id >> 8) % 25000));
    }
    Engine::Clear();
}
BENCHMARK(LookUpAnItem);

}  // namespace
