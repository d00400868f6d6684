/*
 * Makes up rows for the client's tables, and empties the stores that the reader loads them into.
 * Both functions include the same table list and give its macros a meaning of their own, so an
 * ordinary entry in the list is filled and cleared without a change here. Tables outside the list
 * are named at the end of each function and need a line in both. The rows are built from the
 * declared types of the stores, so they follow when a record type changes.
 */
#include "support/every_table.h"

#include "app/app_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/sound/music_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "games/game_records.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "lobby/tutorial/tutorial_records.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

namespace {

// By the table's own type: `count` at the top, a few in each container below.
template <class T>
T SomeOf(int count) {
    // The order of the branches matters: maps and strings have a value_type too, and would be
    // taken for lists if that test came first.
    if constexpr (requires { typename T::mapped_type; }) {
        T map;
        for (int i = 0; i < count; ++i) {
            // Keys are the row numbers from 0, as text where the table wants text, so none collide
            // and the map gets its full count.
            if constexpr (std::is_same_v<typename T::key_type, std::string>)
                map.emplace(std::to_string(i), SomeOf<typename T::mapped_type>(std::min(count, 5)));
            else
                map.emplace(typename T::key_type(i), SomeOf<typename T::mapped_type>(std::min(count, 5)));
        }
        return map;
    } else if constexpr (requires { typename T::element_type; }) {
        // The record behind a pointer is made without arguments, so its fields hold what its own
        // type gives them.
        return std::make_shared<typename T::element_type>();
    } else if constexpr (std::is_same_v<T, std::string>) {
        return "text";
    } else if constexpr (requires { typename T::value_type; }) {
        T list;
        // With 100 rows at the top, a list inside a row has 5 entries and a list inside those has
        // 5 again; with 3 rows it is 3 on every level, and with 0 the containers are empty.
        for (int i = 0; i < count; ++i) list.push_back(SomeOf<typename T::value_type>(std::min(count, 5)));
        return list;
    } else {
        return T();
    }
}

}  // namespace

void AddEveryTable(TableBundle& bundle, int rows) {
    using Reader = BinaryDataReader;
    using Define = BinaryDataDefine;
#define TABLE(name, asset, store, ...) bundle.AddTable(asset, SomeOf<decltype(Reader::store)>(rows));
// Two tables share one asset: each is written on its own, and the second follows right behind the
// first.
#define PAIR(name, asset, first, second, ...)                             \
    {                                                                     \
        auto tables = Nrbf::Write(SomeOf<decltype(Reader::first)>(rows)); \
        auto more = Nrbf::Write(SomeOf<decltype(Reader::second)>(rows));  \
        tables.insert(tables.end(), more.begin(), more.end());            \
        bundle.Add(asset, tables);                                        \
    }
#define RECIPES(name, asset, store, ...) bundle.AddTable(asset, SomeOf<decltype(Reader::store)>(rows));
// Entries of these four kinds add nothing to the bundle. Those of SECOND and MERGED still have
// stores, which ClearTables empties.
#define AGAIN(...)
#define SECOND(...)
#define MERGED(...)
#define STEP(...)
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef RECIPES
#undef AGAIN
#undef SECOND
#undef MERGED
#undef STEP
    // Each dance asset gets a list of its own, all with the same made-up rows.
    for (const char* asset : Define::DanceTables) bundle.AddTable(asset, SomeOf<Reader::DanceList>(rows));
    bundle.AddTable(Define::MusicListTable_Base, SomeOf<decltype(Reader::dicMusicListTable_Base)>(rows));
    bundle.AddTable(Define::WaitingRoomName, SomeOf<OrderedMap<int, std::string>>(rows));
    bundle.AddTable(Define::WaitingRoomName_Quiz, SomeOf<OrderedMap<int, std::string>>(rows));
}

void ClearTables() {
    using Reader = BinaryDataReader;
#define TABLE(name, asset, store, ...) Reader::store = {};
#define PAIR(name, asset, first, second, ...) Reader::first = Reader::second = {};
#define SECOND(name, store, ...) Reader::store = {};
#define MERGED(names, store, ...) Reader::store = {};
// Expanded only where the list uses it, so TABLE has to stay defined until the include is through.
#define RECIPES TABLE
#define AGAIN(...)
#define STEP(...)
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef SECOND
#undef MERGED
#undef RECIPES
#undef AGAIN
#undef STEP
    // Not left empty like the others: one empty list stays for each dance asset, so that an index
    // into DanceTables is valid here too.
    Reader::dicDanceTables = std::vector<Reader::DanceList>(BinaryDataDefine::DanceTables.size());
    Reader::dicMusicListTable_Base.clear();
    Reader::dicWaitingRoomName.clear();
    Reader::dicWaitingRoomName_Quiz.clear();
}
