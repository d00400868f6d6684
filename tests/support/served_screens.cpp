#include "support/served_screens.h"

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

static void ServeBytes(FileServer& content, const std::string& path, const std::vector<uint8_t>& bytes) {
    content.Serve(path, {bytes.begin(), bytes.end()});
}

// Each comes by its own name, and in the list of what comes on demand.
void ServeScreens(FileServer& content, const std::vector<std::pair<std::string, std::string>>& screens) {
    OrderedMap<std::string, BundleInfo> list;
    Nrbf::Read(SampleFile(Define::fileCRC(0)), list);
    for (const auto& [screen, text] : screens) {
        std::string name = screen + ".abpack", path = "quaveram/android/fileresource/ui/" + name;
        BundleWriter writer(name);
        writer.Add("template", screen, text);
        std::vector<uint8_t> bundle = writer.Finish();
        list[name] = {path, name, 1, Bundle::FromMemory(bundle)->Crc()};
        ServeBytes(content, "/" + path, bundle);
    }
    std::vector<uint8_t> files = Nrbf::Write(list);
    for (int copy = 0; copy < Define::NUM_OF_DUMMY_BINARY_FILE; ++copy)
        ServeBytes(content, Define::resourcePath(Define::fileCRC(copy)), files);
    std::vector<std::string> digests = {Digest::Sha256Hex(SampleFile(Define::startLoadCRC(0))),
                                        Digest::Sha256Hex(files)};
    std::string head = fmt::format("/{}_{}/{}/packresource/", Version::RootPath, Define::updatePath, Define::os);
    ServeBytes(content, head + Define::HashData(), Nrbf::Write(digests));
}
