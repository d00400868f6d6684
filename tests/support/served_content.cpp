#include "support/served_content.h"

#include "app/version.h"
#include "assets/address_records.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "platform/bundle/bundle.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "support/sample_world.h"

using Define = BinaryDataDefine;

static std::vector<uint8_t> SampleFile(const std::string& name) {
    return *Files::ReadBytes(SampleWorld::Folder() + Define::resourcePath(name));
}

using BundleList = OrderedMap<std::string, BundleInfo>;

static void ServeBytes(FileServer& content, const std::string& path, const std::vector<uint8_t>& bytes) {
    content.Serve(path, {bytes.begin(), bytes.end()});
}

static void ServeDigests(FileServer& content, const std::vector<std::string>& digests) {
    std::string head = fmt::format("/{}_{}/{}/packresource/", Version::RootPath, Define::updatePath, Define::os);
    ServeBytes(content, head + Define::HashData(), Nrbf::Write(digests));
}

static std::vector<uint8_t> ServeList(FileServer& content, std::string (*name)(int), const BundleList& list) {
    std::vector<uint8_t> bytes = Nrbf::Write(list);
    for (int copy = 0; copy < Define::NUM_OF_DUMMY_BINARY_FILE; ++copy)
        ServeBytes(content, Define::resourcePath(name(copy)), bytes);
    return bytes;
}

// Each comes by its own name, and in the list of what comes on demand.
void ServeScreens(FileServer& content, const std::vector<std::pair<std::string, std::string>>& screens) {
    BundleList list;
    Nrbf::Read(SampleFile(Define::fileCRC(0)), list);
    for (const auto& [screen, text] : screens) {
        std::string name = screen + ".abpack", path = "quaveram/android/fileresource/ui/" + name;
        BundleWriter writer(name);
        writer.Add("template", screen, text);
        std::vector<uint8_t> bundle = writer.Finish();
        list[name] = {path, name, 1, Bundle::FromMemory(bundle)->Crc()};
        ServeBytes(content, "/" + path, bundle);
    }
    std::vector<uint8_t> files = ServeList(content, Define::fileCRC, list);
    ServeDigests(content, {Digest::Sha256Hex(SampleFile(Define::startLoadCRC(0))), Digest::Sha256Hex(files)});
}

void ServeOldDigests(FileServer& content) {
    std::string old = Digest::Sha256Hex({});
    ServeDigests(content, {old, old});
}

static std::vector<uint8_t> TablesWithoutOurTexts() {
    constexpr int FIRST_OF_OURS = 20001;
    auto sample = Bundle::FromFile(SampleWorld::Folder() + Define::resourcePath(Define::binaryTableFile));
    BundleWriter writer(Define::binaryTableFile);
    for (const std::string& table : sample->AssetNames()) {
        std::vector<uint8_t> bytes = sample->Read(table).value();
        if (table == Define::TextTable) {
            OrderedMap<int, std::string> texts, others;
            Nrbf::Read(bytes, texts);
            for (const auto& [number, text] : texts)
                if (number < FIRST_OF_OURS) others[number] = text;
            bytes = Nrbf::Write(others);
        }
        writer.Add("text", table, std::span<const uint8_t>(bytes));
    }
    return writer.Finish();
}

void ServeWithoutOurTexts(FileServer& content) {
    static const std::vector<uint8_t> tables = TablesWithoutOurTexts();  // which takes a while
    ServeBytes(content, Define::resourcePath(Define::binaryTableFile), tables);
    BundleList list;
    Nrbf::Read(SampleFile(Define::startLoadCRC(0)), list);
    list[Define::binaryTableFile].crc = Bundle::FromMemory(tables)->Crc();
    std::vector<uint8_t> start = ServeList(content, Define::startLoadCRC, list);
    ServeDigests(content, {Digest::Sha256Hex(start), Digest::Sha256Hex(SampleFile(Define::fileCRC(0)))});
}
