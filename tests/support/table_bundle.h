#pragma once
#include "data/tables/binary_data_reader.h"
#include "data/tables/nrbf.h"

// A table bundle in memory. What it doesn't hold stays as it was when the tables load.
class TableBundle {
public:
    void Add(const std::string& asset, std::vector<uint8_t> bytes) {
        m_assets[asset] = std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
    }
    template <class T>
    void AddTable(const std::string& asset, const T& table) {
        Add(asset, Nrbf::Write(table));
    }
    size_t Size() const;                // unpacked
    std::vector<uint8_t> Pack() const;  // as the content servers have it

    void Load() const;

private:
    std::map<std::string, BinaryDataReader::Bytes> m_assets;
};
