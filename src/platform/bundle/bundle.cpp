/*
 * Opens an archive, checks it and hands out its assets, each unpacked and built at its first use.
 * The constructor checks mark, version and checksum, then ReadTable makes entries whose packed
 * spans point into the archive's bytes. Load finds an entry by name, unpacks it and runs its
 * type's loader, which may come back to the same bundle for other assets. Unload drops the archive
 * and leaves those spans dead, so Read and Load test m_archive before they unpack.
 */
#include "platform/bundle/bundle.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include "platform/bundle/bundle_format.h"
#include "platform/device/culture.h"
#include "platform/scene/entity.h"
#include "platform/scene/failure.h"

// The archive's bytes. A file is mapped: what is not being read costs no memory.
class Bundle::Archive {
public:
    // m_own must stay declared before m_bytes, which views it.
    explicit Archive(std::vector<uint8_t> bytes) : m_own(std::move(bytes)), m_bytes(m_own) {}
    explicit Archive(const std::string& path) {
        int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) throw Error(fmt::format("bundle {} can't be opened: {}", path, std::strerror(errno)));
        struct stat info {};
        void* place = MAP_FAILED;
        // mmap refuses a length of 0, so an empty file skips it and ends in the error below. A
        // mapping outlives its descriptor, which can therefore be closed on either path.
        if (::fstat(file, &info) == 0 && S_ISREG(info.st_mode) && info.st_size > 0)
            place = ::mmap(nullptr, size_t(info.st_size), PROT_READ, MAP_PRIVATE | MAP_POPULATE, file, 0);
        ::close(file);
        if (place == MAP_FAILED) throw Error(fmt::format("bundle {} can't be read", path));
        m_mapped = place;
        m_bytes = {static_cast<const uint8_t*>(place), size_t(info.st_size)};
    }
    ~Archive() {
        if (m_mapped) ::munmap(m_mapped, m_bytes.size());
    }
    // A copy would unmap the same pages twice, or view bytes that the other archive owns.
    Archive(const Archive&) = delete;

    std::span<const uint8_t> Bytes() const { return m_bytes; }

private:
    std::vector<uint8_t> m_own;
    void* m_mapped = nullptr;
    std::span<const uint8_t> m_bytes;
};

namespace {

// The list is never destroyed, so a bundle that dies while the program exits still finds it in its
// destructor.
std::vector<std::weak_ptr<Bundle>>& OpenBundles() {
    static auto& bundles = *new std::vector<std::weak_ptr<Bundle>>;
    return bundles;
}

// Takes numbers and texts from the start of the bytes. What it takes beyond their end is an error.
struct BundleTable {
    std::span<const uint8_t> rest;

    std::span<const uint8_t> Take(size_t size) {
        if (size > rest.size()) throw Error("its table ends too early");
        std::span<const uint8_t> taken = rest.first(size);
        rest = rest.subspan(size);
        return taken;
    }
    uint32_t Number(int size = 4) {
        uint32_t value = 0;
        std::span<const uint8_t> bytes = Take(size_t(size));
        // The lowest byte comes first: the hex bytes 34 12 give 0x1234.
        for (int i = 0; i < size; ++i) value |= uint32_t(bytes[i]) << 8 * i;
        return value;
    }
    std::string Text() {
        std::span<const uint8_t> bytes = Take(Number(2));
        return {bytes.begin(), bytes.end()};
    }
};

}  // namespace

std::shared_ptr<Bundle> Bundle::FromFile(const std::string& path, uint32_t crc) {
    std::shared_ptr<Bundle> bundle(new Bundle(std::make_unique<Archive>(path), path, crc));
    OpenBundles().push_back(bundle);
    return bundle;
}

std::shared_ptr<Bundle> Bundle::FromMemory(std::vector<uint8_t> bytes, uint32_t crc) {
    std::shared_ptr<Bundle> bundle(new Bundle(std::make_unique<Archive>(std::move(bytes)), "in memory", crc));
    OpenBundles().push_back(bundle);
    return bundle;
}

Bundle::Bundle(std::unique_ptr<Archive> archive, const std::string& label, uint32_t crc)
    : m_archive(std::move(archive)) {
    try {
        std::span<const uint8_t> bytes = m_archive->Bytes();
        BundleTable header{bytes};
        if (header.Number() != BundleFormat::MARK) throw Error("it is no bundle");
        if (uint32_t version = header.Number(); version != BundleFormat::VERSION)
            throw Error(fmt::format("its version {} is not known", version));
        m_crc = header.Number();
        // The three numbers read above prove that these twelve bytes are there.
        bytes = bytes.subspan(BundleFormat::CHECKED_FROM);
        if (m_crc != uint32_t(crc32_z(0, bytes.data(), bytes.size()))) throw Error("its checksum is wrong");
        if (crc && crc != m_crc)
            throw Error(fmt::format("its checksum is {:08x} where {:08x} was expected", m_crc, crc));
        ReadTable(bytes);
    } catch (const std::exception& error) {
        throw Error(fmt::format("bundle {} can't be used: {}", label, error.what()));
    }
}

void Bundle::ReadTable(std::span<const uint8_t> bytes) {
    BundleTable table{bytes};
    uint32_t tableSize = table.Number();
    // From here on the reader sees only the table, so a wrong count or length throws instead of
    // running on into the packed assets.
    table.rest = table.Take(tableSize);
    std::span<const uint8_t> packed = bytes.subspan(4 + tableSize);
    m_name = table.Text();
    for (uint32_t count = table.Number(); count > 0; --count) {
        Entry& entry = m_entries.emplace_back();
        entry.type = AssetType::Find(table.Text());
        entry.name = table.Text();
        uint32_t packedSize = table.Number();
        // In the check below, 10 packed bytes allow a full size up to 12099, as 12099 / 1100
        // rounds down to 10; 12100 throws.
        entry.size = table.Number();
        // Nothing shrinks to less than a thousandth: a larger size is meant to eat the memory.
        if (packedSize > packed.size() || entry.size / 1100 > packedSize)
            throw Error(fmt::format("the size of {} is wrong", entry.name));
        entry.packed = packed.first(packedSize);
        packed = packed.subspan(packedSize);
        // An index is kept, not a pointer, as entries move while the vector grows. Names that are
        // equal but for case share a key.
        m_places.emplace(Culture::ToLower(entry.name), m_entries.size() - 1);
    }
    if (!packed.empty()) throw Error("something follows its last asset");
}

Bundle::~Bundle() {
    // The last owner is gone by now, so this bundle's own weak pointer has expired and goes too.
    std::erase_if(OpenBundles(), [](const std::weak_ptr<Bundle>& bundle) { return bundle.expired(); });
}

// A bundle that was unloaded with its objects has no entries and is left out; one unloaded without
// them still counts.
std::vector<std::shared_ptr<Bundle>> Bundle::All() {
    std::vector<std::shared_ptr<Bundle>> all;
    for (const std::weak_ptr<Bundle>& open : OpenBundles())
        if (std::shared_ptr<Bundle> bundle = open.lock(); bundle && !bundle->m_entries.empty()) all.push_back(bundle);
    return all;
}

std::vector<std::string> Bundle::AssetNames() const {
    std::vector<std::string> names;
    for (const Entry& entry : m_entries) names.push_back(entry.name);
    return names;
}

// A null key fits any type. When several entries fit, the first in the table wins: the map
// promises no such order, but the entries lie in the vector in table order, so the lowest address
// is the earliest.
const Bundle::Entry* Bundle::Find(std::string_view name, const void* key) const {
    auto [place, end] = m_places.equal_range(Culture::ToLower(name));
    const Entry* first = nullptr;
    for (; place != end; ++place) {
        const Entry& entry = m_entries[place->second];
        bool fits = !key || (entry.type && entry.type->key == key);
        if (fits && (!first || &entry < first)) first = &entry;
    }
    return first;
}

std::vector<uint8_t> Bundle::Unpack(const Entry& entry) const {
    // Equal sizes mean that the bytes were stored without deflating.
    if (entry.packed.size() == entry.size) return {entry.packed.begin(), entry.packed.end()};
    std::vector<uint8_t> bytes(entry.size);
    uLongf size = entry.size;
    int result = uncompress(bytes.data(), &size, entry.packed.data(), uLong(entry.packed.size()));
    if (result != Z_OK || size != entry.size) throw Error(fmt::format("asset {} can't be unpacked", entry.name));
    return bytes;
}

std::optional<std::vector<uint8_t>> Bundle::Read(std::string_view name) const {
    const Entry* entry = Find(name, nullptr);
    if (!entry || !m_archive) return std::nullopt;
    return Unpack(*entry);
}

LoadedAsset Bundle::Load(std::string_view name) {
    const Entry* entry = Find(name, nullptr);
    return entry ? Load(const_cast<Entry&>(*entry)) : LoadedAsset();
}

std::shared_ptr<void> Bundle::FindAsset(const void* key, std::string_view name) {
    const Entry* entry = Find(name, key);
    return entry ? Load(const_cast<Entry&>(*entry)).object : nullptr;
}

// An entry that is loaded, being loaded or cut off from its archive returns what it holds, perhaps
// none. This ends cycles: if A asks for B and B asks for A, B gets none.
LoadedAsset Bundle::Load(Entry& entry) {
    // What names itself, over others or not, doesn't find itself here.
    if (entry.asset || !m_archive || entry.isLoading) return entry.asset;
    if (!entry.type) {
        Log::Error("The asset {} in {} is of a type that this program doesn't know", entry.name, m_name);
        return {};
    }
    // While the loader runs, this bundle is the current source for what the asset names. The outer
    // source is put back at the end, so nested loads unwind in order.
    AssetSource* outer = std::exchange(s_current, this);
    entry.isLoading = true;
    // The outermost load stands first in m_tried and clears all the flags when it ends. If A asks
    // twice for B and B fails, the second request gets none at once; a later load from outside
    // tries B again.
    m_tried.push_back(&entry);
    try {
        entry.asset = {entry.type->load(entry.name, Unpack(entry)), entry.type->key};
    } catch (...) {
        ReportFailure(("the bundle " + m_name).c_str(), nullptr);
    }
    // What has failed isn't tried again for the same asker: its includes could name it millions of times.
    if (m_tried.front() == &entry)
        for (Entry* tried : std::exchange(m_tried, {})) tried->isLoading = false;
    s_current = outer;
    return entry.asset;
}

void Bundle::Unload(bool withObjects) {
    m_archive.reset();
    if (!withObjects) return;
    // What goes with the assets may ask this bundle for others.
    std::vector<Entry> entries = std::exchange(m_entries, {});
    // The old entries die at the end of this function. The indices must go before that, or a
    // request from their destructors would lead past the emptied vector.
    m_places.clear();
}
