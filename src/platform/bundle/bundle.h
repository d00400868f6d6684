#pragma once

#include "platform/bundle/asset_types.h"

// An archive of named, typed assets, which BundleWriter makes. It is checked whole before anything is taken from it.
// Names are found without regard to case. What an asset names, such as a screen its atlas, is looked for in its own
// bundle first. Main thread only.
class Bundle final : public AssetSource, public std::enable_shared_from_this<Bundle> {
public:
    // These throw an error that names the bundle when it is damaged, or isn't the one with this checksum (0: any).
    static std::shared_ptr<Bundle> FromFile(const std::string& path, uint32_t crc = 0);
    static std::shared_ptr<Bundle> FromMemory(std::vector<uint8_t> bytes, uint32_t crc = 0);
    ~Bundle();

    const std::string& Name() const { return m_name; }
    uint32_t Crc() const { return m_crc; }
    std::vector<std::string> AssetNames() const;

    // The asset, loaded at its first use and kept: everyone gets the same one. None when there is no such asset, or a
    // damaged one, which the log tells.
    LoadedAsset Load(std::string_view name);
    template <class T>
    std::shared_ptr<T> Load(std::string_view name) {
        return std::static_pointer_cast<T>(FindAsset(AssetKey<T>(), name));
    }
    // An asset's own bytes, whatever its type; not kept.
    std::optional<std::vector<uint8_t>> Read(std::string_view name) const;

    // Lets go of the archive. Without its objects it still hands out the assets that it has loaded, with them none.
    // Whoever holds one of them keeps it either way.
    void Unload(bool withObjects);
    // All that are open.
    static std::vector<std::shared_ptr<Bundle>> All();

    std::shared_ptr<void> FindAsset(const void* key, std::string_view name) override;

private:
    class Archive;
    struct Entry {
        std::string name;
        const AssetType* type = nullptr;  // none: one that this program doesn't know
        std::span<const uint8_t> packed;
        uint32_t size = 0;
        LoadedAsset asset;
        bool isLoading = false;
    };

    Bundle(std::unique_ptr<Archive> archive, const std::string& label, uint32_t crc);
    void ReadTable(std::span<const uint8_t> bytes);
    const Entry* Find(std::string_view name, const void* key) const;
    std::vector<uint8_t> Unpack(const Entry& entry) const;
    LoadedAsset Load(Entry& entry);

    std::string m_name;
    uint32_t m_crc = 0;
    std::unique_ptr<Archive> m_archive;  // none once it is unloaded
    std::vector<Entry> m_entries;
    std::vector<Entry*> m_tried;  // the entry that is being loaded, and those that it has asked for
    std::unordered_multimap<std::string, size_t> m_places;  // by the name in lower case
};
