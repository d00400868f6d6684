/*
 * Keeps bundles as files named by their digests. Keep writes to a file of its own and renames it,
 * Find returns a file only if its checksum fits, and ForgetOld clears out by age. Errors of the
 * file system are swallowed; to the caller they look like a bundle that isn't there.
 */
#include "packer/packer_cache.h"

#include <unistd.h>
#include <zlib.h>

#include <filesystem>
#include <fstream>

#include "platform/bundle/bundle_format.h"
#include "platform/device/files.h"

namespace fs = std::filesystem;

// Counted from the last write. Find doesn't renew it, so a bundle that is still in use goes too.
static constexpr std::chrono::days LONGEST_KEPT(3);

// A crash may have left half of it. Opening it as a Bundle is for the main thread only.
static bool IsWhole(std::span<const uint8_t> bundle) {
    // Anything shorter has no complete header to take the checksum from.
    if (bundle.size() < BundleFormat::HEADER_SIZE) return false;
    std::span checked = bundle.subspan(BundleFormat::CHECKED_FROM);
    return crc32_z(0, checked.data(), checked.size()) == BundleFormat::ChecksumIn(bundle);
}

std::optional<std::vector<uint8_t>> PackerCache::Find(const std::string& digest) const {
    if (m_folder.empty()) return std::nullopt;
    std::optional<std::vector<uint8_t>> bundle = Files::ReadBytes(m_folder + "/" + digest);
    return bundle && IsWhole(*bundle) ? bundle : std::nullopt;
}

// A cache that can't be written only costs time, so nothing is reported.
void PackerCache::Keep(const std::string& digest, std::span<const uint8_t> bundle) const {
    if (m_folder.empty()) return;
    std::error_code ignored;
    fs::create_directories(m_folder, ignored);
    std::string file = m_folder + "/" + digest, own = fmt::format("{}.{}", file, getpid());
    // The stream is a temporary, so the file is closed before it is renamed. A write that was cut
    // short is renamed as well, and IsWhole turns it down later.
    std::ofstream(own, std::ios::binary).write(reinterpret_cast<const char*>(bundle.data()), std::ssize(bundle));
    fs::rename(own, file, ignored);
}

void PackerCache::ForgetOld() const {
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::directory_iterator(m_folder, ignored)) {
        fs::file_time_type written = entry.last_write_time(ignored);
        // Left-over files with a process number behind the digest have longer names and go too;
        // files with short names stay.
        if (entry.path().filename().string().size() >= 64 && written < fs::file_time_type::clock::now() - LONGEST_KEPT)
            fs::remove(entry.path(), ignored);
    }
}
