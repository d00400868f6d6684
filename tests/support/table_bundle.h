#pragma once
#include "data/binary_data_reader.h"
#include "data/nrbf.h"

// A table bundle in memory. Loading takes it; what it doesn't hold stays as it was.
class TableBundle {
public:
    void Add(const std::string& asset, std::vector<uint8_t> bytes) {
        m_assets[asset] = std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
    }
    template <class T>
    void AddTable(const std::string& asset, const T& table) {
        Add(asset, Nrbf::Write(table));
    }
    void Open() const {
        BinaryDataReader::assetBundleBinary = [assets = m_assets](const std::string& name) {
            auto found = assets.find(name);
            return found == assets.end() ? nullptr : found->second;
        };
    }
    const std::map<std::string, BinaryDataReader::Bytes>& Assets() const { return m_assets; }
    size_t Size() const {
        size_t size = 0;
        for (const auto& [name, bytes] : m_assets) size += bytes->size();
        return size;
    }

private:
    std::map<std::string, BinaryDataReader::Bytes> m_assets;
};
