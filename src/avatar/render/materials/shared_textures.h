#pragma once
#include "assets/asset_use.h"
#include "platform/scene/component.h"

class Material;
class Renderer;

// Stands on a model whose materials show textures from bundles of their own, and holds these for as long as the model
// lives. A material shows one: the last that was asked for.
class SharedTextures : public Component {
    COMPONENT(SharedTextures)
public:
    using Names = std::vector<std::string>;

    // A name that the table of shared textures lacks leaves the material as it is.
    void Load(const std::shared_ptr<Material>& material, const std::string& name);
    void LoadUnlessDyed(const std::shared_ptr<Material>& material, const std::string& name);
    // An item's dyes, each for the materials that its name means.
    void Dye(Renderer& renderer, const Names& names);
    // Materials that have no picture take the dye that their number counts off.
    void DyeByNumber(Renderer& renderer, const Names& names);
    void Undo();  // the materials show again what they came with

    void CancelLoads();
    bool IsLoading() const;
    std::vector<const AssetUse*> Pending() const;

private:
    struct Entry {
        std::shared_ptr<Material> material;
        AssetUse::Picture original;
        std::unique_ptr<AssetUse> use;
    };
    Entry* Find(const std::shared_ptr<Material>& material);

    std::vector<Entry> m_entries;
};
