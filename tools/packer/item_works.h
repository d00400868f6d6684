#pragma once
#include "packer/asset_order.h"

// What makes an item's model move: components, an animator's states and its clips. content/items/README.md says how
// they are written.
class ItemWorks {
public:
    explicit ItemWorks(const std::string& world);

    void AddTo(AssetOrder& order) const;  // the works that are meant for it, if there are any
    // The model goes into the bundle as it is, or with the works that its order has.
    static void Pack(const AssetOrder& order, const std::vector<uint8_t>& model, BundleWriter& bundle);

private:
    std::vector<std::pair<std::string, std::string>> m_works;  // by the pattern of the names that they are for
};
