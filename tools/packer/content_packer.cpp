#include "packer/content_packer.h"
#include "figures/motion_book.h"

#include <sstream>
#include <thread>

#include "app/version.h"
#include "assets/content_writer.h"
#include "core/sound/music_records.h"
#include "data/tables/binary_data_define.h"
#include "data/xml/sheet.h"
#include "data/xml/table_sheets.h"
#include "data/xml/xml_io.h"
#include "packer/artwork.h"
#include "packer/bundling.h"
#include "packer/clothes.h"
#include "packer/item_works.h"
#include "packer/props.h"
#include "packer/screen_files.h"
#include "packer/song_sheets.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"

namespace {

using Need = ContentWriter::Need;

// What lies in a folder of the content servers.
struct Kind {
    const char* folder;
    AssetMaker make;
    bool isScrambled = false;
    Need need = Need::OnDemand;
};

constexpr Kind KINDS[] = {
    {"itemicon", Makers::Drawing},
    {"icon", Makers::Drawing},
    {"background", Makers::Drawing},
    {"texture", Makers::Drawing},
    {"notice", Makers::Drawing},
    {"profile", Makers::Drawing},
    {"couple", Makers::Drawing},
    {"brooch", Makers::Drawing},
    {"balloon", Makers::Drawing},
    {"sharedtexture", Makers::Drawing},
    {"facial", Makers::FacePicture},
    {"parts", Makers::Clothes, true},
    {"set", Makers::Clothes, true},
    {"acc", Makers::Prop, true},
    {"emotionobj", Makers::Prop, true},
    {"groupani", Makers::Prop},
    {"animation", Makers::Motion, true},
    {"dance", Makers::Motion, true},
    {"stage", Makers::Place},
    {"waitingroom", Makers::Place},
    {"particle", Makers::Particles},
    {"music", Makers::Song},
    {"sound", Makers::Effect, false, Need::Always},
    {"ui", Makers::Screen, false, Need::Always},
};

Kind KindOf(const AssetOrder& order) {
    // A page's background is a room to stand in, and each face's mesh lies among its pictures.
    if (order.kind == "profile" && order.Fact("type") == "Background") return {"profile", Makers::Place, true};
    if (order.kind == "facial" && order.name.ends_with("_face")) return {"facial", Makers::Face, true};
    if (order.kind == "itemicon" && (Wardrobe::Has(order) || Props::Has(order))) return {"itemicon", Makers::ItemIcon};
    // The games of the lab come when somebody wants to play them.
    if (order.kind == "ui" && !order.Fact("runtime").empty()) return {"ui", Makers::Screen};
    if (order.kind == "set" && order.name.starts_with("pet5_")) return {"set", Makers::Runner, true};
    // The jukebox plays only what is on the device.
    if (order.kind == "music" && (order.name == "song_01" || order.name == "song_02" || order.name == "song_03"))
        return {"music", Makers::Song, false, Need::Always};
    if (Artwork::IsPhotograph(order)) return {"", Makers::Scenery};
    if (Artwork::IsPortrait(order)) return {"", Makers::Portrait};
    for (const Kind& kind : KINDS)
        if (order.kind == kind.folder) return kind;
    throw Error(fmt::format("nobody makes what lies in {}", order.path));
}

std::string LastPart(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

// Every job is done, and then the first failure is thrown.
void OnAllCores(size_t jobs, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::vector<std::exception_ptr> failures(jobs);
    std::vector<std::jthread> workers;
    while (workers.size() < std::min<size_t>(jobs, std::max(1u, std::thread::hardware_concurrency())))
        workers.emplace_back([&] {
            for (size_t job = next++; job < jobs; job = next++) try {
                    work(job);
                } catch (...) {
                    failures[job] = std::current_exception();
                }
        });
    workers.clear();
    for (const std::exception_ptr& failure : failures)
        if (failure) std::rethrow_exception(failure);
}

}  // namespace

struct ContentPacker::Item {
    const AssetOrder* order;
    Kind kind;
    std::string file;
    std::string digest;
    std::vector<uint8_t> bundle;
    bool isInTree = false;
};

ContentPacker::ContentPacker(std::string world, std::string served)
    : m_world(std::move(world)), m_served(std::move(served)) {}

void ContentPacker::Order(const std::string& path) {
    std::string key = Culture::ToLower(path);
    if (key.ends_with('/') || m_orders.contains(key)) return;
    AssetOrder order{path};
    order.name = Text::Replace(LastPart(key), "_icon", "");
    order.kind = LastPart(key.substr(0, key.rfind('/')));
    m_orders.emplace(key, std::move(order));
}

// Whatever record an address belongs to: it is a text with the folder's mark in it, behind its length.
void ContentPacker::TakeOrders(const std::string& table, std::span<const uint8_t> bytes) {
    constexpr std::string_view MARK = "/(os)/";
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    for (size_t mark = text.find(MARK); mark != text.npos; mark = text.find(MARK, mark + 1)) {
        size_t start = text.rfind('/', mark - 1);
        size_t length = start == text.npos || start == 0 ? 0 : bytes[start - 1];
        if (length < mark + MARK.size() - start || length > 127 || start + length > text.size())
            throw Error(fmt::format("{} holds an address that can't be read", table));
        Order(std::string(text.substr(start, length)));
    }
}

// No table names them: the client asks for each drawing of a face whether there is one. A face with a single
// drawing, which is named like the face and so ends in its number, stays fair.
void ContentPacker::OrderTannedFaces() {
    std::vector<std::string> tanned;
    for (const auto& [path, order] : m_orders)
        if (KindOf(order).make == Makers::FacePicture && !std::isdigit(uint8_t(path.back())))
            tanned.push_back(order.path + "_skin01");
    for (const std::string& path : tanned) Order(path);
}

void ContentPacker::EachRow(const std::string& file, const std::function<void(SheetRow&)>& use) const {
    std::string path = m_world + "/tables/" + file;
    std::optional<std::string> sheet = Files::Read(path);
    if (!sheet) throw Error("can't read " + path);
    for (SheetRow row : Sheet(TableSheets::FillIn(*sheet))) use(row);
}

// What the tables tell of an asset beside its address.
void ContentPacker::AddFacts() {
    auto find = [this](const std::string& folder, const std::string& name) -> AssetOrder* {
        for (const char* root : {"/quaveram/(os)/", "/QuaveraM/(os)/"}) {
            auto found = m_orders.find(Culture::ToLower(root + folder + "/" + name));
            if (found != m_orders.end()) return &found->second;
        }
        return nullptr;
    };
    // Items: their colour and kind. Icons show the same thing.
    std::vector<std::string> files = {"qva_itemtable_set.xml", "qva_itemtable_couple.xml", "qva_itemtable_profile.xml",
                                      "qva_itemtable_famprofile.xml"};
    for (const char* folder : {"parts", "accessories"})
        for (const std::string& file : Files::List(m_world + "/tables/" + folder))
            files.push_back(fmt::format("{}/{}", folder, file));
    std::map<std::string, std::string> clothes;  // by their numbers, with their colours
    for (const std::string& file : files)
        EachRow(file, [&](SheetRow& row) {
            if (row.Has("eColor"))
                clothes[row.Text("iItemSN")] = fmt::format("{}={}", row.Text("strFileName"), row.Text("eColor"));
            // A dyed item has another's model, and an icon of its own.
            std::string name = row.Text("strFileName");
            bool isDyed = row.IsFilled("SharedTexture");
            std::vector orders = {find("itemicon", (isDyed ? row.Text("SharedIcon") : name) + "_icon")};
            for (const char* folder : {"parts", "set", "acc", "couple", "profile"})
                if (!isDyed) orders.push_back(find(folder, name));
            std::erase(orders, nullptr);
            for (AssetOrder* order : orders) {
                if (row.IsFilled("eColor")) order->facts["color"] = row.Text("eColor");
                if (row.Has("eRelativeType")) order->facts["type"] = row.Text("eRelativeType");
                if (row.IsFilled("eParts")) order->facts["covers"] = row.Text("eParts");
                if (order->kind == "acc") order->facts["bones"] = row.Text("Bones");
            }
        });
    EachRow("tbl_challenge_dj.xml", [&](SheetRow& row) {
        AssetOrder* portrait = find("texture", fmt::format("chlg_dj{:02}_normal", row.Get<int>("ID")));
        if (!portrait || !row.IsFilled("Face")) return;  // a row of further lines
        std::string face = clothes[row.Text("Face")];
        portrait->facts["wears"] = face.substr(0, face.find('=')) + "_smile_normal=";
        for (const char* place : {"Hair", "Tunic", "Pants", "Shoes"})
            portrait->facts["wears"] += " " + clothes[row.Text(place)];
    });
    EachRow("musiclisttable_base.xml", [&](SheetRow& row) {
        AssetOrder* order = find("music", row.Text("AssetName"));
        if (!order) return;
        order->facts["title"] = row.Text("Title");
        order->facts["seconds"] = row.Text("Time");
        order->facts["bpm"] = row.Text("BPM");
    });
    EachRow("musiclisttable_bubble.xml", [&](SheetRow& row) {
        AssetOrder* order = find("music", row.Text("AssetName"));
        if (!order) return;
        order->facts["missions"] = row.Text("Mission_Count");
        order->facts["dance time"] = row.Text("DanceTime");
        order->facts["chart"] = Culture::ToLower(row.Text("KeyNote"));
    });

    EachRow("uitable.xml", [&](SheetRow& row) {
        AssetOrder* order = find("ui", row.Text("AssetName"));
        if (order && row.Text("Runtime") == "True") order->facts["runtime"] = "True";
    });

    Artwork artwork(m_world);
    for (auto& [path, order] : m_orders)
        if (AssetMaker make = KindOf(order).make; make == Makers::Drawing || make == Makers::Particles)
            artwork.AddTo(order);

    ItemWorks works(m_world);
    for (auto& [path, order] : m_orders)
        if (KindOf(order).make == Makers::Prop) works.AddTo(order);

    // Motions borrow each other's poses and keys, so each knows them all.
    std::string motions = MotionBook::TextOf(m_world + "/motions");
    for (auto& [path, order] : m_orders)
        if (KindOf(order).make == Makers::Motion) order.facts["motions"] = motions;

    ScreenFiles files_(m_world, m_served + ".drawn");
    std::vector<std::string> unserved;  // screens that ship with the program, and names that nothing uses
    for (auto& [path, order] : m_orders) {
        if (order.kind == "ui" && !files_.AddTo(order, LastPart(order.path))) unserved.push_back(path);
        // Other things may have a template too, which adds to the made one.
        if (order.kind != "ui") files_.AddTo(order, order.kind + "/" + order.name);
    }
    for (const std::string& path : unserved) m_orders.erase(path);
}

// What was made before lies in the tree, or else perhaps in the cache.
void ContentPacker::Find(std::vector<Item>& items) const {
    OnAllCores(items.size(), [&](size_t i) {
        Item& item = items[i];
        item.digest = BundleDigest(*item.order, item.kind.make, item.kind.isScrambled);
        auto known = m_known.find(item.file);
        item.isInTree = known != m_known.end() && known->second == item.digest && Files::Exists(item.file);
        if (!item.isInTree) item.bundle = m_cache.Find(item.digest).value_or(std::vector<uint8_t>());
    });
}

// Each asset depends on its order alone.
void ContentPacker::Make(std::vector<Item>& items) {
    std::vector<Item*> missing;
    for (Item& item : items)
        if (!item.isInTree && item.bundle.empty()) missing.push_back(&item);
    // A song takes seconds: begun last, it would leave the other cores idle.
    std::ranges::stable_partition(missing, [](const Item* item) { return item->kind.make == Makers::Song; });
    std::mutex counting;
    OnAllCores(missing.size(), [&](size_t i) {
        Item& item = *missing[i];
        try {
            item.bundle = MakeBundle(*item.order, item.kind.make, item.kind.isScrambled);
        } catch (const std::exception& error) {
            throw Error(fmt::format("{}: {}", item.order->path, error.what()));
        }
        m_cache.Keep(item.digest, item.bundle);
        std::lock_guard guard(counting);
        ++m_result.made;
        if (m_progress) m_progress(m_result.made, missing.size());
    });
    if (!missing.empty()) m_cache.ForgetOld();
}

// Side by side, because each write waits for the disk.
void ContentPacker::WriteNew(const std::vector<Item>& items) const {
    if (std::ranges::all_of(items, &Item::isInTree)) return;
    Files::Delete(RecordFile());  // it would be wrong if the work were broken off
    OnAllCores(items.size(), [&](size_t i) {
        if (!items[i].isInTree && !Files::Write(items[i].file, items[i].bundle))
            throw Error("can't write " + items[i].file);
    });
}

// Every song's charts lie in one of the packs.
std::vector<uint8_t> ContentPacker::Charts(int pack) const {
    BundleWriter charts(fmt::format("keynote{}.abpack", pack));
    int count = 0;
    for (const auto& [path, song] : m_orders) {
        if (song.kind != "music" || song.Fact("chart").empty() || count++ % CHART_PACKS != pack - 1) continue;
        int difficulty = 0;
        for (const char* word : {"easy", "normal", "hard"})
            charts.Add("text", fmt::format("{}_{}.bytes", song.Fact("chart"), word), Makers::Chart(song, ++difficulty));
    }
    return charts.Finish();
}

void ContentPacker::Pack(const Choice& isWanted) {
    TableSheets::Assets tables = TableSheets::Pack(m_world + "/tables", SongSheets(m_world + "/tables"));
    for (const auto& [name, bytes] : tables) TakeOrders(name, bytes);
    for (const char* icon : {"beaticon",
                             "cashicon",
                             "icon_cash_bonus",
                             "expicon",
                             "discount_coupon",
                             "discount_change",
                             "lovepointicon",
                             "luckycoin",
                             "goldicon",
                             "icon_fambeat",
                             "icon_famcash",
                             "discount_coupon_quest",
                             "discount_change_quest",
                             "gacha_fail",
                             "gacha_replay",
                             "recyclecoin",
                             "mscoin",
                             "tscoin",
                             "whalecoin",
                             "arcadecoinicon",
                             "petcoin"})
        Order(fmt::format("/QuaveraM/(os)/itemicon/{}_icon", icon));
    // Backgrounds go by their names alone; event days have their own.
    std::set<std::string> pictures = {"login_background", "default_background"};
    EachRow("uitable_daily.xml", [&](SheetRow& row) {
        pictures.insert(row.Text("tex_default"));
        for (int i = 1; i <= 10; ++i) pictures.insert(row.Text(fmt::format("tex_loading{}", i)));
    });
    for (const std::string& picture : pictures) Order(fmt::format("/{}/(os)/texture/{}", Version::RootPath, picture));
    OrderTannedFaces();
    AddFacts();

    std::vector<Item> items;
    for (const auto& [path, order] : m_orders) {
        if (!isWanted(order)) continue;
        Item item{&order, KindOf(order)};
        item.file = m_served + "/" + ContentWriter::FileOf(path);
        items.push_back(std::move(item));
    }
    ReadRecord();
    Find(items);
    Make(items);
    WriteNew(items);
    m_result.assets = items.size();

    // The version stays the same for good: clients go by the checksums, and a version would depend on what the folder
    // held before.
    constexpr int VERSION = 1;
    ContentWriter writer(m_served);
    BundleWriter bundle(BinaryDataDefine::binaryTableFile);
    for (const auto& [name, bytes] : tables) bundle.Add("text", name, bytes);
    writer.AddPack(BinaryDataDefine::binaryTableFile, bundle.Finish(), VERSION, Need::Always);
    for (int pack = 1; pack <= CHART_PACKS; ++pack)
        writer.AddPack(fmt::format("keynote{}.abpack", pack), Charts(pack), VERSION, Need::Always);
    std::string record;
    for (const Item& item : items) {
        writer.ListAsset(item.order->path, VERSION, item.kind.need);
        record += fmt::format("{} {}\n", item.digest, item.file);
        m_known.erase(item.file);
    }
    writer.Finish();
    for (const auto& [file, digest] : m_known) Files::Delete(file);  // nobody wants it any more
    if (!Files::Write(RecordFile(), record)) throw Error("can't write " + RecordFile());
}

// From which orders the bundles of the tree were made. It lies beside the tree, not among what is served.
std::string ContentPacker::RecordFile() const {
    return m_served + ".made";
}

void ContentPacker::ReadRecord() {
    std::istringstream record(Files::Read(RecordFile()).value_or(""));
    for (std::string digest, file; record >> digest && std::getline(record >> std::ws, file);) m_known[file] = digest;
}
