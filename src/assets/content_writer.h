#pragma once
#include "assets/address_records.h"
#include "data/tables/ordered_map.h"

// Writes the tree of files that a content server serves: README.md says how it looks. The packer and the tests use it.
class ContentWriter {
public:
    explicit ContentWriter(std::string folder) : m_folder(std::move(folder)) {}

    enum class Need { Always, OnDemand };  // Always: every client downloads it at its start
    // An asset with a bundle of its own is addressed by its path, such as "/QuaveraM/(os)/itemicon/hat_icon"; the
    // bundle holds it under the path's last part.
    void AddAsset(const std::string& assetPath, std::span<const uint8_t> bundle, int version, Need need);
    // The same for a bundle that lies in the tree already, as FileOf(assetPath). Only its head is read.
    void ListAsset(const std::string& assetPath, int version, Need need);
    static std::string FileOf(const std::string& assetPath);
    // A bundle of the pack-resource folder, such as "tables.abpack". Assets that lie in it are found by name through
    // the two maps, whatever their path.
    void AddPack(const std::string& fileName, std::span<const uint8_t> bundle, int version, Need need);
    void MapAsset(const std::string& assetName, const std::string& fileName);
    void MapAnimation(const std::string& assetName, const std::string& fileName);

    // The lists, once all bundles are in.
    void Finish() const;

private:
    void Add(const std::string& path, std::span<const uint8_t> bundle, int version, Need need);
    void List(const std::string& path, uint32_t crc, uint64_t size, int version, Need need);
    void Write(const std::string& path, std::span<const uint8_t> bytes) const;
    template <class T>
    std::vector<uint8_t> WriteCopies(std::string (*name)(int), const T& list) const;

    std::string m_folder;
    OrderedMap<std::string, BundleInfo> m_start, m_files;
    OrderedMap<std::string, uint64_t> m_volumes;
    OrderedMap<std::string, std::string> m_assets, m_animations;
};
