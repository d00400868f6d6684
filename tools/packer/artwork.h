#pragma once
#include "drawing/sprite_file.h"
#include "packer/asset_order.h"
#include "platform/render/image.h"

// The lines of content/artwork/, which say what the tables' pictures show. Its README tells how they are written.
class Artwork {
public:
    explicit Artwork(const std::string& world) : m_folder(world + "/artwork") {}

    // Gives the order its line, and what its family is made of. Nothing happens when its kind has no file.
    void AddTo(AssetOrder& order);

    // For makers.
    static bool IsPhotograph(const AssetOrder& order) { return order.facts.contains("art.dancers"); }
    static bool IsPortrait(const AssetOrder& order) { return order.Fact("family") == "portrait"; }
    static std::string Value(const AssetOrder& order, const std::string& name) { return order.Fact("art." + name); }
    static glm::ivec2 Size(const AssetOrder& order) { return {order.Number("width"), order.Number("height")}; }
    static Image Draw(const AssetOrder& order);
    static std::vector<uint8_t> FileOf(const Image& picture);

private:
    const std::vector<SpriteLine>& LinesOf(const std::string& kind);

    std::string m_folder;
    std::map<std::string, std::vector<SpriteLine>> m_lines;  // by kind
    std::map<std::string, std::string> m_sources;            // digests, by family
};
