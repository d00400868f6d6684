#pragma once
#include "packer/asset_order.h"

// The templates and atlases that people write. A screen's bundle holds its template and whatever of the world that
// names, as parts of screens do other parts; what ships inside the program is found there.
class ScreenFiles {
public:
    explicit ScreenFiles(std::string world) : m_world(std::move(world)) {}

    // False when there is no template of this name.
    bool AddTo(AssetOrder& order, const std::string& name);
    static bool IsIn(const AssetOrder& order) { return order.facts.contains(MAIN); }
    static void Pack(const AssetOrder& order, BundleWriter& bundle);

private:
    static constexpr const char* MAIN = "template";
    std::optional<std::string> Read(const std::string& file);
    void AddNamed(AssetOrder& order, const std::string& text);

    std::string m_world;
    std::map<std::string, std::optional<std::string>> m_files;
};
