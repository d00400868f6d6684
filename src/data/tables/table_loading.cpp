// Fills the stores from the table bundle.
#include "app/app_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/figure_char.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/sound/music_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "data/tables/nrbf.h"
#include "games/game_records.h"
#include "lobby/login/login_ui.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/bundle/frame_budget.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

REFLECT(BinaryDataReader, Component)

#define TABLE(name, asset, store, ...) __VA_ARGS__ BinaryDataReader::store;
#define PAIR(name, asset, first, second, ...) __VA_ARGS__ BinaryDataReader::first, BinaryDataReader::second;
#define SECOND(name, store, ...) __VA_ARGS__ BinaryDataReader::store;
#define MERGED(names, store, ...) __VA_ARGS__ BinaryDataReader::store;
#define RECIPES(name, asset, store, ...) __VA_ARGS__ BinaryDataReader::store;
#define AGAIN(...)
#define STEP(...)
template <class T>
using Row = BinaryDataReader::Row<T>;
template <class T>
using List = BinaryDataReader::List<T>;
template <class T>
using Rows = BinaryDataReader::Rows<T>;
using DanceList = BinaryDataReader::DanceList;
using Dances = BinaryDataReader::Dances;
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef SECOND
#undef MERGED
#undef RECIPES
#undef AGAIN
#undef STEP

// Holds one empty list per dance table before loading, so an index into DanceTables fits here from
// the start.
std::vector<DanceList> BinaryDataReader::dicDanceTables(BinaryDataDefine::DanceTables.size());
OrderedMap<std::string, Row<MusicBaseInfo>> BinaryDataReader::dicMusicListTable_Base;
OrderedMap<int, std::string> BinaryDataReader::dicWaitingRoomName;
OrderedMap<int, std::string> BinaryDataReader::dicWaitingRoomName_Quiz;
int BinaryDataReader::loadingcount = 0;
float BinaryDataReader::maxcount = 0;
std::function<BinaryDataReader::Bytes(const std::string&)> BinaryDataReader::assetBundleBinary;

// Counts nothing while there is no login screen, so loadingcount is the progress shown and not a
// reliable number of tables read.
void BinaryDataReader::TableCount() {
    if (!LoginUI::Inst()) return;
    ++loadingcount;
    LoginUI::Inst()->SetLabel(LoginTextEnum::Login_Str04, float(loadingcount) / maxcount);
}

namespace {

// A table may hold none in a row's place. Such rows are dropped here, so that no reader has to ask. Gives their number.
template <class Table>
int DropMissingRows(Table& table);

// Tells the caller to erase the row and adds it to dropped. A blueprint that is there stays, but
// its missing rewards count too: two of them add 2.
template <class T>
bool IsMissing(std::shared_ptr<T>& row, int& dropped) {
    dropped += !row;
    if constexpr (std::is_same_v<T, BlueprintInfo>)  // its rewards are rows of their own
        if (row) dropped += DropMissingRows(row->Optional);
    return !row;
}
// A value that is no shared pointer is kept even if nothing remains in it; only the rows inside it
// are dropped.
template <class T>
bool IsMissing(T& value, int& dropped) {
    // Strings have a value_type as well, and without the second condition they would be searched
    // character by character.
    if constexpr (requires { typename T::value_type; } && !std::is_convertible_v<T, std::string_view>)
        dropped += DropMissingRows(value);
    return false;
}

// Goes through nested tables by calling IsMissing, which calls this again for each inner
// container. The result is the sum over all levels.
template <class Table>
int DropMissingRows(Table& table) {
    int dropped = 0;
    // Maps hide the row behind its key, so they are walked by hand; erase gives the next place, as
    // the erased one can't be stepped from.
    if constexpr (requires { table.begin()->second; }) {
        for (auto row = table.begin(); row != table.end();)
            row = IsMissing(row->second, dropped) ? table.erase(row) : std::next(row);
    } else {
        std::erase_if(table, [&dropped](auto& row) { return IsMissing(row, dropped); });
    }
    return dropped;
}

void ReportMissingRows(const std::string& asset, int count) {
    if (count > 0) Log::Warning("The table {} has {} empty rows, which are left out", asset, count);
}

// The loading as a list of small pieces of work, so that a frame takes as many as its time allows. A piece may put
// others before the rest.
class TableLoading {
public:
    TableLoading();
    // False once everything is loaded.
    bool Next();

private:
    using Bytes = BinaryDataReader::Bytes;
    using Work = std::function<void()>;
    // False, with the store as it was, when the bundle lacks the asset or it is damaged.
    template <class T>
    bool Read(const std::string& asset, T& store);
    template <class T>
    void ReadPair(const std::string& asset, T& first, T& second);
    // The tables are untyped, so each pointer must lead to an object of exactly the type that is
    // described.
    bool ReadFresh(const std::string& asset, const Nrbf::Type& type, std::initializer_list<void*> tables);
    // Adds a table to the work.
    template <class T>
    void Add(const char* asset, T& store);
    void Add(const char* asset, void* store, void (*read)(TableLoading&, const char* asset, void* store));
    // Tables of one type, handed over together once all are there.
    template <class T>
    void LoadAll(std::vector<std::string> assets, bool countingOnce, std::function<void(std::vector<T>&)> done);
    template <class Map>
    void Merge(const std::vector<std::string>& assets, Map& store);

    void CountTables();
    void LoadItemDatabase();
    void LoadDanceTables();
    void LoadBaseSongs();
    void LoadWaitingRoomNames();

    // The front piece runs next. Pieces keep a pointer to this object, so it must not move or go
    // away while any wait.
    std::deque<Work> m_work;
    // Stays false unless the item database was opened; the recipe tables are then read from the
    // bundle instead.
    bool m_isLoadedDB = false;
};

// Only queues the work, in the order of the table list; nothing is read yet. Steps that use the
// results of others have to stand after them in that list.
TableLoading::TableLoading() {
    using Define = BinaryDataDefine;
    using Reader = BinaryDataReader;
#define TABLE(name, asset, store, ...) Add(Define::name, Reader::store);
#define AGAIN(name, store) Add(Define::name, Reader::store);
#define SECOND(name, store, ...) Add(Define::name, Reader::store);
#define PAIR(name, asset, first, second, ...) \
    m_work.push_back([this] { ReadPair(Define::name, Reader::first, Reader::second); });
#define MERGED(names, store, ...) m_work.push_back([this] { Merge(Reader::names, Reader::store); });
// The flag is looked at when the piece runs, not when it is queued, so the database has to be
// loaded by an earlier piece. With it open, the table is neither read nor counted.
#define RECIPES(name, asset, store, ...)   \
    m_work.push_back([this] {              \
        if (m_isLoadedDB) return;          \
        Read(Define::name, Reader::store); \
        BinaryDataReader::TableCount();    \
    });
#define STEP(operation) m_work.push_back([this] { operation(); });
#include "data/tables/table_list.inc"
#undef TABLE
#undef AGAIN
#undef SECOND
#undef PAIR
#undef MERGED
#undef RECIPES
#undef STEP
}

bool TableLoading::Next() {
    if (m_work.empty()) return false;
    // Taken out before it runs, because the piece may push others to the front, and popping
    // afterwards would remove one of those.
    Work work = std::move(m_work.front());
    m_work.pop_front();
    work();
    return true;
}

template <class T>
bool TableLoading::Read(const std::string& asset, T& store) {
    T table;
    bool isRead = ReadFresh(asset, Nrbf::TypeOf<T>(), {&table});
    if (!isRead) return false;
    ReportMissingRows(asset, DropMissingRows(table));
    // The store changes only here, after the whole table was read and its missing rows dropped;
    // the former rows go away with the local table.
    store.swap(table);
    return true;
}

// Gives false without a message when the asset is lacking, and logs when reading throws a
// runtime_error. Tables before the damaged one may be filled by then, so callers pass fresh ones
// and not their stores.
bool TableLoading::ReadFresh(const std::string& asset, const Nrbf::Type& type, std::initializer_list<void*> tables) {
    try {
        Bytes bytes = BinaryDataReader::assetBundleBinary(asset);
        if (!bytes) return false;
        std::span<const uint8_t> rest(*bytes);
        // Several tables lie one after another in the same bytes, and each reading goes on with
        // the rest that the one before left.
        for (void* table : tables) Nrbf::ReadNext(rest, type, table);
        return true;
    } catch (const std::runtime_error& error) {
        Log::Error("The table {} is damaged and stays as it was: {}", asset, error.what());
        return false;
    }
}

template <class T>
void TableLoading::ReadPair(const std::string& asset, T& first, T& second) {
    T tables[2];
    // Both stores change or neither does: if the second table is damaged, the first one is
    // discarded too.
    if (ReadFresh(asset, Nrbf::TypeOf<T>(), {&tables[0], &tables[1]})) {
        ReportMissingRows(asset, DropMissingRows(tables[0]) + DropMissingRows(tables[1]));
        first.swap(tables[0]);
        second.swap(tables[1]);
    }
    BinaryDataReader::TableCount();
}

template <class T>
void TableLoading::Add(const char* asset, T& store) {
    // The lambda captures nothing and so becomes a plain function pointer. The table's type is
    // known only inside it, and the queueing below is compiled once.
    Add(asset, &store,
        [](TableLoading& loading, const char* asset, void* store) { loading.Read(asset, *static_cast<T*>(store)); });
}

void TableLoading::Add(const char* asset, void* store, void (*read)(TableLoading&, const char*, void*)) {
    // Copies the two pointers, not what they point to, so the asset's name and the store must
    // outlive the piece.
    m_work.push_back([=, this] {
        read(*this, asset, store);
        BinaryDataReader::TableCount();
    });
}

// Reads one table per piece. Three assets take four pieces: three that read and a last one that
// calls done. If one fails, the chain ends there and done is not called, so the stores keep what
// they had.
template <class T>
void TableLoading::LoadAll(std::vector<std::string> assets, bool countingOnce,
                           std::function<void(std::vector<T>&)> done) {
    // Shared, because a std::function may be copied, and each copy of the piece must see the same
    // tables.
    auto tables = std::make_shared<std::vector<T>>();
    tables->reserve(assets.size());
    // Holds itself through the copy that waits in the list.
    struct NextTable {
        TableLoading* loading;
        std::vector<std::string> assets;
        bool countingOnce;
        std::function<void(std::vector<T>&)> done;
        std::shared_ptr<std::vector<T>> tables;

        void operator()() {
            // The number of tables read is also the index of the next asset. With no assets at
            // all, done gets an empty vector at once.
            if (tables->size() == assets.size()) {
                done(*tables);
                if (countingOnce) BinaryDataReader::TableCount();
                return;
            }
            T table;
            bool isRead = loading->Read(assets[tables->size()], table);
            // Counting once, a full group adds 1 at its end and a failed one adds 1 here.
            // Otherwise each attempt adds 1, so three assets of which the second fails add 2.
            if (!isRead || !countingOnce) BinaryDataReader::TableCount();
            if (!isRead) return;  // without one of them, the others are no use
            tables->push_back(std::move(table));
            // Must come last, as the members are moved out. The running copy belongs to Next and
            // not to the list, so pushing doesn't disturb it.
            loading->m_work.push_front(std::move(*this));
        }
    };
    // Goes to the front, so the group is complete before the pieces that were queued behind it
    // run.
    m_work.push_front(NextTable{this, std::move(assets), countingOnce, std::move(done), std::move(tables)});
}

template <class Map>
void TableLoading::Merge(const std::vector<std::string>& assets, Map& store) {
    LoadAll<Map>(assets, false, [&store](std::vector<Map>& tables) {
        // Runs only when all tables are there, so a missing one leaves the former store whole.
        store.clear();
        for (Map& table : tables) {
            for (auto& [key, value] : table) {
                // With key 7 in the first and the third table, the first one's value stays and the
                // third one's is reported.
                if (!store.emplace(key, std::move(value)).second)
                    Log::Warning("Two tables of one catalogue have the row {}; the first one stays", key);
            }
            // Frees what is left of each table before the next is merged, rather than holding them
            // all to the end.
            table.clear();
        }
    });
}

// The name tables are in, so the rest is known.
void TableLoading::CountTables() {
    // Replaces the provisional maximum. With 4, 2 and 3 names it becomes 119 + 2 + 3 = 124.
    BinaryDataReader::maxcount = float(BinaryDataReader::partsTableName.size() + 115) +
                                 BinaryDataReader::partsFaceTableName.size() +
                                 BinaryDataReader::partsAccTableName.size();
}

// The recipes' database is opened as a file, which is written only when it has changed. An older one that can't be
// replaced is not used.
void TableLoading::LoadItemDatabase() {
    // Comes before the write, so that the file isn't replaced while its database is still loaded.
    ItemTable::UnloadItemDataBase();
    std::string path = Files::DataFolder() + "/" + BinaryDataDefine::ItemDB + ".db";
    try {
        Bytes bytes = BinaryDataReader::assetBundleBinary(BinaryDataDefine::ItemDB);
        // Equal digests skip the write; a different file must be written successfully. Without
        // bytes from the bundle the result is false, even if a file exists.
        bool isCurrent = bytes && (Digest::Md5HexOfFile(path) == Digest::Md5Hex(*bytes) ||
                                   Files::Write(path, std::span<const uint8_t>(*bytes)));
        m_isLoadedDB = isCurrent && ItemTable::LoadItemDataBase(path);
    } catch (const std::runtime_error& error) {
        Log::Error("The item database is damaged: {}", error.what());
    }
}

void TableLoading::LoadDanceTables() {
    LoadAll<DanceList>({BinaryDataDefine::DanceTables.begin(), BinaryDataDefine::DanceTables.end()}, false,
                       [](std::vector<DanceList>& tables) { BinaryDataReader::dicDanceTables = std::move(tables); });
}

void TableLoading::LoadBaseSongs() {
    decltype(BinaryDataReader::dicMusicListTable_Base) all;
    // Read into a local table first, so the former songs stay if this fails.
    if (Read(BinaryDataDefine::MusicListTable_Base, all)) {
        BinaryDataReader::dicMusicListTable_Base.clear();
        for (auto& [name, song] : all) {
            // The song can be used without a check, since Read has dropped the missing rows. A
            // hidden song is left out whatever its mode.
            if ((song->Mode == "Default" || song->Mode == "Serenta") && !song->isHide)
                BinaryDataReader::dicMusicListTable_Base.emplace(name, song);
        }
    }
    BinaryDataReader::TableCount();
}

void TableLoading::LoadWaitingRoomNames() {
    using Names = OrderedMap<int, std::string>;
    // Both tables count as one step of the progress, and neither name list changes unless both
    // were read.
    LoadAll<Names>({BinaryDataDefine::WaitingRoomName, BinaryDataDefine::WaitingRoomName_Quiz}, true,
                   [](std::vector<Names>& tables) {
                       BinaryDataReader::dicWaitingRoomName = std::move(tables[0]);
                       BinaryDataReader::dicWaitingRoomName_Quiz = std::move(tables[1]);
                   });
}

}  // namespace

Routine BinaryDataReader::BinaryDataRead() {
    loadingcount = 0;
    if (!assetBundleBinary) co_return;

    // Provisional, so that the progress has a divisor until CountTables knows the real number.
    maxcount = 3;
    // Lives in the coroutine and so stays in place between frames, as the queued pieces need. At
    // least one piece runs before each wait for frame time.
    TableLoading loading;
    while (loading.Next()) co_await Until(FrameBudget::HasTime);
    // Lets go of the source and what it holds. Another run does nothing until a new one is set.
    assetBundleBinary = nullptr;
}
