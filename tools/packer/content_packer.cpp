#include "packer/content_packer.h"

#include <sstream>
#include <thread>

#include "app/version.h"
#include "assets/content_writer.h"
#include "assets/scramble.h"
#include "core/sound/music_records.h"
#include "data/tables/binary_data_define.h"
#include "data/xml/sheet.h"
#include "data/xml/table_sheets.h"
#include "data/xml/xml_io.h"
#include "packer/screen_files.h"
#include "platform/device/culture.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"

// Of the code that makes assets, written by the build.
extern const char* const MakersDigest;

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
    {"itemicon", Makers::ItemIcon},
    {"icon", Makers::PlaceIcon},
    {"background", Makers::Backdrop},
    {"texture", Makers::Page},
    {"notice", Makers::Page},
    {"profile", Makers::Page},
    {"couple", Makers::Page},
    {"brooch", Makers::ItemIcon},
    {"balloon", Makers::Balloon},
    {"sharedtexture", Makers::Pattern},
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
    for (const Kind& kind : KINDS)
        if (order.kind == kind.folder) return kind;
    throw Error(fmt::format("nobody makes what lies in {}", order.path));
}

std::string LastPart(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

}  // namespace

std::string AssetOrder::Text() const {
    std::string text = path + "\n";
    for (const auto& [fact, value] : facts) text += fmt::format("{}={}:{}\n", fact, value.size(), value);
    return text;
}

struct ContentPacker::Item {
    const AssetOrder* order;
    Kind kind;
    std::string file;
    std::string digest;  // of the order and the makers
    std::vector<uint8_t> bundle;
    std::string error;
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
    for (const std::string& file : files)
        EachRow(file, [&](SheetRow& row) {
            std::string name = row.Text("strFileName");
            for (const char* folder : {"parts", "set", "acc", "couple", "profile"})
                for (AssetOrder* order : {find(folder, name), find("itemicon", name + "_icon")}) {
                    if (!order) continue;
                    if (row.IsFilled("eColor")) order->facts["color"] = row.Text("eColor");
                    if (row.Has("eRelativeType")) order->facts["type"] = row.Text("eRelativeType");
                    if (row.IsFilled("eParts")) order->facts["covers"] = row.Text("eParts");
                    // Where it is worn doesn't show in an icon.
                    if (order->kind == "itemicon") continue;
                    if (folder != std::string("acc")) continue;
                    order->facts["slot"] = row.Text("ePart");
                    order->facts["bone"] = row.Text("BoneFilename");
                    if (row.IsFilled("FixedPos")) order->facts["fixed"] = "yes";
                    if (row.IsFilled("onLink")) order->facts["seats"] = row.Text("onLink");
                }
        });
    EachRow("musiclisttable_base.xml", [&](SheetRow& row) {
        AssetOrder* order = find("music", row.Text("AssetName"));
        if (!order) return;
        order->facts["title"] = row.Text("Title");
        order->facts["seconds"] = row.Text("Time");
    });
    EachRow("musiclisttable_bubble.xml", [&](SheetRow& row) {
        AssetOrder* order = find("music", row.Text("AssetName"));
        if (!order) return;
        order->facts["bpm"] = row.Text("BPM");
        order->facts["missions"] = row.Text("Mission_Count");
        order->facts["chart"] = Culture::ToLower(row.Text("KeyNote"));
    });

    ScreenFiles files_(m_world);
    std::vector<std::string> unwritten;
    for (auto& [path, order] : m_orders) {
        if (order.kind == "ui" && !files_.AddTo(order, LastPart(order.path))) unwritten.push_back(path);
        // Other things may have a template too, which adds to the made one.
        if (order.kind != "ui") files_.AddTo(order, order.kind + "/" + order.name);
    }
    for (const std::string& path : unwritten) {
        m_result.unwritten.push_back(LastPart(m_orders.at(path).path));
        m_orders.erase(path);
    }
}

// All cores work on them; each asset depends on its order alone.
void ContentPacker::Make(std::vector<Item>& items) {
    std::atomic<size_t> next = 0, made = 0;
    auto work = [&] {
        for (size_t i = next++; i < items.size(); i = next++) {
            Item& item = items[i];
            const AssetOrder& order = *item.order;
            try {
                auto known = m_known.find(item.file);
                if (known != m_known.end() && known->second == item.digest)
                    if (auto bundle = Files::ReadBytes(item.file)) {
                        item.bundle = std::move(*bundle);
                        continue;
                    }
                ++made;
                std::string file = LastPart(Culture::ToLower(order.path));
                BundleWriter bundle(file + ".abpack");
                if (order.kind != "ui" && ScreenFiles::IsIn(order)) {
                    // The template names what is made here as "made".
                    ScreenFiles::Pack(order, bundle);
                    AssetOrder part = order;
                    part.name = "made";
                    item.kind.make(part, bundle);
                } else {
                    item.kind.make(order, bundle);
                }
                item.bundle = bundle.Finish();
                if (item.kind.isScrambled) {
                    BundleWriter outer(file + ".abpack");
                    outer.Add("text", file, Scramble::Hide(item.bundle, file));
                    item.bundle = outer.Finish();
                }
            } catch (const std::exception& error) {
                item.error = error.what();
            }
        }
    };
    std::vector<std::jthread> workers;
    for (unsigned i = 1; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    work();
    workers.clear();
    m_result.made = made;
    for (const Item& item : items)
        if (!item.error.empty()) throw Error(fmt::format("{}: {}", item.order->path, item.error));
}

std::vector<uint8_t> ContentPacker::Charts() const {
    BundleWriter charts("keynote1.abpack");
    for (const auto& [path, song] : m_orders) {
        if (song.kind != "music" || song.Fact("chart").empty()) continue;
        int difficulty = 0;
        for (const char* word : {"easy", "normal", "hard"})
            charts.Add("text", fmt::format("{}_{}.bytes", song.Fact("chart"), word), Makers::Chart(song, ++difficulty));
    }
    return charts.Finish();
}

void ContentPacker::Pack(const Choice& isWanted) {
    TableSheets::Assets tables = TableSheets::Pack(m_world + "/tables");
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
    AddFacts();

    std::vector<Item> items;
    for (const auto& [path, order] : m_orders) {
        if (!isWanted(order)) continue;
        Item item{&order, KindOf(order)};
        std::string file = Text::Replace(path, "(os)", "android/fileresource").substr(1);
        item.file = fmt::format("{}/{}.abpack", m_served, file);
        item.digest = Digest::Sha256Hex(Digest::BytesOf(MakersDigest + order.Text()));
        items.push_back(std::move(item));
    }
    ReadRecord();
    Make(items);
    m_result.assets = items.size();

    // The version stays the same for good: clients go by the checksums, and a version would depend on what the folder
    // held before.
    constexpr int VERSION = 1;
    ContentWriter writer(m_served);
    BundleWriter bundle(BinaryDataDefine::binaryTableFile);
    for (const auto& [name, bytes] : tables) bundle.Add("text", name, bytes);
    writer.AddPack(BinaryDataDefine::binaryTableFile, bundle.Finish(), VERSION, Need::Always);
    writer.AddPack("keynote1.abpack", Charts(), VERSION, Need::Always);
    std::string record;
    for (const Item& item : items) {
        writer.AddAsset(item.order->path, item.bundle, VERSION, item.kind.need);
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
