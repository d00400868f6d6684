/*
 * Swaps the main textures of a model's materials for separately loaded ones and remembers how to
 * go back. Load does the work for the others, which only decide on material and name: Dye by
 * matching names, DyeByNumber by position in the list, LoadUnlessDyed by the lack of an entry.
 * m_entries holds one entry for a material, with its first texture and its current AssetUse, so
 * dropping an entry also lets go of its load.
 */
#include "avatar/render/materials/shared_textures.h"

#include "avatar/render/materials/material_name.h"
#include "core/rules/custom_function_stage.h"
#include "core/tables/table_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"

REFLECT(SharedTextures, Component)

SharedTextures::Entry* SharedTextures::Find(const std::shared_ptr<Material>& material) {
    auto found = std::ranges::find(m_entries, material, &Entry::material);
    return found == m_entries.end() ? nullptr : &*found;
}

void SharedTextures::Load(const std::shared_ptr<Material>& material, const std::string& name) {
    std::shared_ptr<ABInfo> address = TableManager::GetSharedTextureABInfo(name);
    if (!address) return;
    Entry* entry = Find(material);
    // The original is kept only at the first load, so after two dyes Undo still returns to the
    // texture from before both.
    if (!entry) entry = &m_entries.emplace_back(Entry{material, material->MainTexture(), nullptr});
    entry->use = std::make_unique<AssetUse>();
    auto show = [material](AssetUse::Picture picture) {
        if (picture) material->SetMainTexture(std::move(picture));
    };
    entry->use->LoadTexture(address, {this, show});
}

void SharedTextures::LoadUnlessDyed(const std::shared_ptr<Material>& material, const std::string& name) {
    if (!Find(material)) Load(material, name);
}

void SharedTextures::Dye(Renderer& renderer, const Names& names) {
    if (names.empty()) return;
    // The first name alone decides how the whole list is matched.
    bool coversWhole = Culture::ContainsIgnoreCase(names.front(), "shm");
    // When two names fit one material, the later one wins, as Load replaces the use.
    for (const std::string& name : names) {
        MaterialName dye(name);
        for (const std::shared_ptr<Material>& material : renderer.Materials()) {
            if (!material) continue;
            MaterialName target(material->Name());
            if (coversWhole ? dye.Covers(target) : dye.Dyes(target))
                Load(material, CustomFunction::MatrialNameFilter(name));
        }
    }
}

// Only tags in capitals count here.
static int NumberInList(const std::string& materialName) {
    std::vector<std::string> fields = Text::Split(materialName, '_');
    // "Coat_2_W" gives 2, but "Coat_2_w" gives 1, since "w" is no number.
    if (fields.size() > 1 && (fields.back() == "A" || fields.back() == "N" || fields.back() == "W")) fields.pop_back();
    int number = fields.empty() ? 0 : Culture::ParseInt(fields.back()).value_or(0);
    return number == 0 ? 1 : number;
}

void SharedTextures::DyeByNumber(Renderer& renderer, const Names& names) {
    if (names.empty()) return;
    for (const std::shared_ptr<Material>& material : renderer.Materials()) {
        if (!material || material->MainTexture()) continue;
        material->SetName(CustomFunction::MatrialNameFilter(material->Name()));
        int number = NumberInList(material->Name());
        if (number < 1 || size_t(number) > names.size()) continue;
        const std::string& dye = names[size_t(number) - 1];
        // On a model named "Coat" with the dyes {"red", "null"}, "coat_1" loads "coat_red_1" and
        // "coat_2" loads "coat_2".
        std::string model = dye == "null" ? Name() : Name() + "_" + dye;
        Load(material, Culture::ToLower(fmt::format("{}_{}", model, number)));
    }
}

void SharedTextures::Undo() {
    // Textures go back before the uses that loaded the others are dropped.
    for (Entry& entry : m_entries) entry.material->SetMainTexture(entry.original);
    m_entries.clear();
}

bool SharedTextures::IsLoading() const {
    return std::ranges::any_of(m_entries, [](const Entry& entry) { return entry.use->IsPending(); });
}

std::vector<const AssetUse*> SharedTextures::Pending() const {
    // The pointers last until their entry is loaded anew, undone or cancelled.
    std::vector<const AssetUse*> pending;
    for (const Entry& entry : m_entries)
        if (entry.use->IsPending()) pending.push_back(entry.use.get());
    return pending;
}

void SharedTextures::CancelLoads() {
    // The entry goes as well, so LoadUnlessDyed may ask again for that material.
    std::erase_if(m_entries, [](const Entry& entry) { return entry.use->IsPending(); });
}
