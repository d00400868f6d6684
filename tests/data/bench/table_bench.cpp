// The tables of a full game: every table of the bundle, and 40,000 items among them.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "app/app_records.h"
#include "avatar/animation_records.h"
#include "avatar/avatar_records.h"
#include "core/mode_records.h"
#include "core/music_records.h"
#include "data/binary_data_define.h"
#include "data/item_manager.h"
#include "data/item_table.h"
#include "games/game_records.h"
#include "lobby/rotation_game_mode.h"
#include "lobby/tutorial_records.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"
#include "support/table_bundle.h"
#include "support/temp_folder.h"

namespace {

using Reader = BinaryDataReader;
using Define = BinaryDataDefine;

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
        if (table.size() == 2000 || id == count) {
            names.push_back(fmt::format("{}_table_{}", folder, names.size()));
            bundle.AddTable(names.back(), table);
            table.clear();
        }
    }
    return names;
}

// Rows for every other table, by its own type: fifty at the top, five in each container below.
template <class T>
T SomeOf(int count = 50) {
    if constexpr (requires { typename T::mapped_type; }) {
        T map;
        for (int i = 0; i < count; ++i) {
            if constexpr (std::is_same_v<typename T::key_type, std::string>)
                map.emplace(std::to_string(i), SomeOf<typename T::mapped_type>(5));
            else
                map.emplace(typename T::key_type(i), SomeOf<typename T::mapped_type>(5));
        }
        return map;
    } else if constexpr (requires { typename T::element_type; }) {
        return std::make_shared<typename T::element_type>();
    } else if constexpr (std::is_same_v<T, std::string>) {
        return "text";
    } else if constexpr (requires { typename T::value_type; }) {
        T list;
        for (int i = 0; i < count; ++i) list.push_back(SomeOf<typename T::value_type>(5));
        return list;
    } else {
        return T();
    }
}

// Kept as files, so that what loading holds in memory can be told from the bundle.
const std::string& Bundle(size_t* size = nullptr) {
    static TempFolder folder;
    static size_t total = 0;
    if (!total) {
        TableBundle bundle;
#define TABLE(name, asset, store, ...) bundle.AddTable(asset, SomeOf<decltype(Reader::store)>());
#define PAIR(name, asset, first, second, ...)                               \
    {                                                                       \
        auto tables = Nrbf::Write(SomeOf<decltype(Reader::first)>());       \
        auto more = Nrbf::Write(SomeOf<decltype(Reader::second)>());        \
        tables.insert(tables.end(), more.begin(), more.end());              \
        bundle.Add(asset, tables);                                          \
    }
#define RECIPES(name, asset, store, ...) bundle.AddTable(asset, SomeOf<decltype(Reader::store)>());
#define AGAIN(...)
#define SECOND(...)
#define MERGED(...)
#define STEP(...)
#include "data/table_list.inc"
#undef TABLE
#undef PAIR
#undef RECIPES
#undef AGAIN
#undef SECOND
#undef MERGED
#undef STEP
        for (const char* asset : Define::DanceTables) bundle.AddTable(asset, SomeOf<Reader::DanceList>());
        bundle.AddTable(Define::MusicListTable_Base, SomeOf<decltype(Reader::dicMusicListTable_Base)>());
        bundle.AddTable(Define::WaitingRoomName, SomeOf<OrderedMap<int, std::string>>());
        bundle.AddTable(Define::WaitingRoomName_Quiz, SomeOf<OrderedMap<int, std::string>>());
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
        for (const auto& [name, bytes] : bundle.Assets()) Files::Write(folder.File(name), std::span<const uint8_t>(*bytes));
    }
    if (size) *size = total;
    return folder.Path();
}

size_t StatusKilobytes(const std::string& field) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(field)) return std::strtoull(line.c_str() + field.size() + 1, nullptr, 10);
    return 0;
}

void LoadTables() {
    std::string folder = Bundle();
    Reader::assetBundleBinary = [folder](const std::string& name) -> Reader::Bytes {
        if (!Files::Exists(folder + "/" + name)) return nullptr;
        return std::make_shared<std::vector<uint8_t>>(*Files::ReadBytes(folder + "/" + name));
    };
    Routine loading = Reader::Inst()->BinaryDataRead();
    while (loading.IsRunning()) Engine::Step(0.01);
}

void LoadEveryTable(benchmark::State& state) {
    size_t size = 0;
    Bundle(&size);
    Engine::Clear();
    malloc_trim(0);
    size_t before = StatusKilobytes("VmRSS");
    std::ofstream("/proc/self/clear_refs") << 5;
    for (auto _ : state) LoadTables();
    state.counters["bundle_MB"] = double(size) / 1e6;
    state.counters["growth"] = double(StatusKilobytes("VmHWM") - before) * 1024 / double(size);
    state.counters["items"] = double(Reader::dicPartsInfo.size() + Reader::dicAccInfos.size() + Reader::dicSetInfos.size());
}
BENCHMARK(LoadEveryTable)->Iterations(1)->Unit(benchmark::kMillisecond);

void BuildTheShopsLists(benchmark::State& state) {
    if (Reader::dicPartsInfo.size() < 1000) LoadTables();
    for (auto _ : state) {
        SceneObject& object = Scene::Create("ItemManager");
        object.Add<ItemManager>().Init();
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
        id = id * 1664525 + 1013904223;
        benchmark::DoNotOptimize(items.GetItemInfo(TABLE_TYPE::PARTS, int(id >> 8) % 25000));
    }
    Engine::Clear();
}
BENCHMARK(LookUpAnItem);

}  // namespace
