/*
 * Builds a tree of bundle files below m_folder, together with the serialised lists that describe
 * them. Adding a bundle records its path, version, checksum and size in ordered maps and then
 * writes its bytes; listing does only the recording, for a bundle that lies there already. The
 * maps live in memory until Finish turns them into files, so it has to run after the last bundle
 * and the last mapping. Failures are thrown as Error.
 */
#include "assets/content_writer.h"

#include <fstream>

#include "app/version.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "platform/bundle/bundle.h"
#include "platform/bundle/bundle_format.h"
#include "platform/device/culture.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"

// Lower case comes first, so "(OS)" is replaced as well. "/QuaveraM/(os)/itemicon/hat_icon"
// becomes "quaveram/android/fileresource/itemicon/hat_icon.abpack". The path needs a character
// other than '/', or substr throws std::out_of_range.
std::string ContentWriter::FileOf(const std::string& assetPath) {
    std::string path = Text::Replace(Culture::ToLower(assetPath), "(os)", "android/fileresource");
    return path.substr(path.find_first_not_of('/')) + ".abpack";
}

void ContentWriter::AddAsset(const std::string& assetPath, std::span<const uint8_t> bundle, int version, Need need) {
    Add(FileOf(assetPath), bundle, version, need);
}

void ContentWriter::ListAsset(const std::string& assetPath, int version, Need need) {
    std::string path = FileOf(assetPath);
    std::ifstream file(m_folder + "/" + path, std::ios::binary);
    std::array<uint8_t, BundleFormat::HEADER_SIZE> head;
    // A file shorter than the head fails here just like one that is missing.
    if (!file.read(reinterpret_cast<char*>(head.data()), head.size())) throw Error("can't read " + path);
    // The checksum is the one stored in the head; the size is the position after seeking to the
    // end, so the content itself isn't read.
    List(path, BundleFormat::ChecksumIn(head), uint64_t(file.seekg(0, std::ios::end).tellg()), version, need);
}

void ContentWriter::AddPack(const std::string& fileName, std::span<const uint8_t> bundle, int version, Need need) {
    // Paths in the lists are relative to m_folder and Write adds the slash between, hence the
    // first character is dropped.
    Add(BinaryDataDefine::resourcePath(Culture::ToLower(fileName)).substr(1), bundle, version, need);
}

void ContentWriter::Add(const std::string& path, std::span<const uint8_t> bundle, int version, Need need) {
    // Listing comes before writing: a second bundle of the same name throws here, before it
    // touches the disk.
    List(path, Bundle::FromMemory({bundle.begin(), bundle.end()})->Crc(), bundle.size(), version, need);
    Write(path, bundle);
}

void ContentWriter::List(const std::string& path, uint32_t crc, uint64_t size, int version, Need need) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    std::string name = path.substr(path.rfind('/') + 1);
    // Lists know bundles by their file names alone.
    if (m_volumes.contains(name)) throw Error(fmt::format("there are two bundles called {}", name));
    (need == Need::Always ? m_start : m_files)[name] = {path, name, version, crc};
    // Holds the bundles of both lists, which is why it serves for the check above: "a/hat.abpack"
    // for the start collides with "b/hat.abpack" on demand.
    m_volumes[name] = size;
}

// Mapping a name again replaces its earlier file. Nothing here looks the bundle up, so bundles and
// mappings may come in any order.
void ContentWriter::MapAsset(const std::string& assetName, const std::string& fileName) {
    m_assets[Culture::ToLower(assetName)] = Culture::ToLower(fileName);
}

void ContentWriter::MapAnimation(const std::string& assetName, const std::string& fileName) {
    m_animations[Culture::ToLower(assetName)] = Culture::ToLower(fileName);
}

void ContentWriter::Write(const std::string& path, std::span<const uint8_t> bytes) const {
    std::string file = m_folder + "/" + path;
    // A tree is packed over and over, and safe writing is slow.
    std::optional<std::vector<uint8_t>> known = Files::ReadBytes(file);
    if (known && std::ranges::equal(*known, bytes)) return;
    if (!Files::Write(file, bytes)) throw Error("can't write " + path);
}

// Writes one and the same serialised list under each numbered name, and returns those bytes so
// that Finish digests exactly what lies on the disk.
template <class T>
std::vector<uint8_t> ContentWriter::WriteCopies(std::string (*name)(int), const T& list) const {
    std::vector<uint8_t> bytes = Nrbf::Write(list);
    for (int i = 0; i < BinaryDataDefine::NUM_OF_DUMMY_BINARY_FILE; ++i)
        Write(BinaryDataDefine::resourcePath(name(i)).substr(1), bytes);
    return bytes;
}

void ContentWriter::Finish() const {
    // Braces evaluate from left to right: the digest of the start list is entry 0, that of the
    // on-demand list entry 1. Both lists are written by the time this line ends.
    std::vector<std::string> digests = {Digest::Sha256Hex(WriteCopies(BinaryDataDefine::startLoadCRC, m_start)),
                                        Digest::Sha256Hex(WriteCopies(BinaryDataDefine::fileCRC, m_files))};
    WriteCopies(BinaryDataDefine::normalBundlePathFile, m_assets);
    WriteCopies(BinaryDataDefine::animationBundlePathFile, m_animations);
    std::string update =
        fmt::format("{}_{}/{}/packresource/", Version::RootPath, BinaryDataDefine::updatePath, BinaryDataDefine::os);
    Write(update + BinaryDataDefine::dataVolumesFile, Nrbf::Write(m_volumes));
    Write(update + BinaryDataDefine::UpdateBundleListFile, Nrbf::Write(std::vector<std::string>()));
    // The digests last: a client that comes meanwhile still finds lists that fit them, or tries again.
    Write(update + BinaryDataDefine::HashData(), Nrbf::Write(digests));
}
