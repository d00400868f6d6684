#pragma once
#include "packer/asset_order.h"

// The templates and sprite files that people write. A screen's bundle holds its template and whatever of the world that
// names, as screens do parts and sounds, and controllers do motions; what ships inside the program is found there.
class ScreenFiles {
public:
    // Draws the world's sprite files into the folder `drawn`, as far as they have changed.
    ScreenFiles(std::string world, std::string drawn);

    // A screen by its name alone, in whichever feature's folder; anything else by its path. False when there is none.
    bool AddTo(AssetOrder& order, const std::string& name);
    static bool IsIn(const AssetOrder& order) { return order.facts.contains(MAIN); }
    static void Pack(const AssetOrder& order, BundleWriter& bundle);

private:
    static constexpr const char* MAIN = "template";
    const std::optional<std::string>& Read(const std::string& path);
    void AddNamed(AssetOrder& order, const std::string& name, const std::string& text);
    void AddTemplate(AssetOrder& order, const std::string& name);
    void AddMaterial(AssetOrder& order, const std::string& name);
    void AddMotion(AssetOrder& order, const std::string& name);
    void AddSound(AssetOrder& order, const std::string& name);
    void AddAtlas(AssetOrder& order, const std::string& name);

    std::string m_templates, m_motions, m_drawn;
    std::multimap<std::string, std::string> m_paths;  // of the templates, by their last part
    std::map<std::string, std::optional<std::string>> m_files;
    std::map<std::string, std::string> m_sounds;
};
