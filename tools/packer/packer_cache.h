#pragma once

// Bundles that were made before, by their digests. Like the compiler's cache it serves every build folder and every
// copy of the source tree, and may be deleted at any time. Any thread and several packers at once may use it.
class PackerCache {
public:
    explicit PackerCache(std::string folder = "") : m_folder(std::move(folder)) {}  // no folder: it keeps nothing

    std::optional<std::vector<uint8_t>> Find(const std::string& digest) const;
    void Keep(const std::string& digest, std::span<const uint8_t> bundle) const;
    void ForgetOld() const;

private:
    std::string m_folder;
};
