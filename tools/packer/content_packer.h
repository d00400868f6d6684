#pragma once
#include "data/tables/ordered_map.h"
#include "packer/asset_order.h"
#include "packer/packer_cache.h"

class SheetRow;

// Turns the sample world, as people write it, into the tree of files that a content server serves: the tables, the
// charts, the lists, and a bundle for each asset that the tables or the program name. What was made before and hasn't
// changed is taken from the tree, so packing again is quick. The same world always gives the same files.
class ContentPacker {
public:
    ContentPacker(std::string world, std::string served);

    void SetCache(PackerCache cache) { m_cache = std::move(cache); }
    // Hears of each asset that was made, on any thread but one at a time.
    using Progress = std::function<void(size_t done, size_t count)>;
    void SetProgress(Progress progress) { m_progress = std::move(progress); }

    // A test may be content with a part of the assets.
    using Choice = std::function<bool(const AssetOrder&)>;
    void Pack(const Choice& isWanted = [](const AssetOrder&) { return true; });

    struct Result {
        size_t assets = 0;
        size_t made = 0;  // the others were there
    };
    const Result& Done() const { return m_result; }

private:
    struct Item;
    void TakeOrders(const std::string& table, std::span<const uint8_t> bytes);
    void Order(const std::string& path);
    void OrderTannedFaces();
    void AddFacts();
    void EachRow(const std::string& sheet, const std::function<void(SheetRow&)>& use) const;
    void Find(std::vector<Item>& items) const;
    void Make(std::vector<Item>& items);
    void WriteNew(const std::vector<Item>& items) const;
    static constexpr int CHART_PACKS = 3;
    std::vector<uint8_t> Charts(int pack) const;
    std::string RecordFile() const;
    void ReadRecord();

    std::string m_world, m_served;
    OrderedMap<std::string, AssetOrder> m_orders;  // by their paths in lower case
    std::map<std::string, std::string> m_known;    // files of the tree, and the digests of what they were made from
    PackerCache m_cache;
    Progress m_progress;
    Result m_result;
};
