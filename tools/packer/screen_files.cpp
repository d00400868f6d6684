/*
 * Gathers a screen's template and the files it names into the facts of an order, then writes those
 * facts out as a bundle. AddTo finds the screen and AddNamed walks its JSON, where the key of a
 * text decides which method fetches it. Templates, controllers and materials are walked in turn,
 * so the search goes as deep as the names do. Facts are keyed by a kind, a space and a name, the
 * form that Pack takes apart.
 */
#include "packer/screen_files.h"

#include <filesystem>

#include "drawing/draw_folder.h"
#include "figures/motion_book.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/template/json_node.h"

ScreenFiles::ScreenFiles(std::string world, std::string drawn)
    : m_templates(world + "/templates"), m_motions(MotionBook::TextOf(world + "/motions")), m_drawn(std::move(drawn)) {
    DrawFolder(world + "/pictures", m_drawn);
    std::error_code ignored;
    // With the error code, a missing templates folder gives an empty walk instead of an exception.
    // Paths are kept relative and without .json, under the bare file name, and the multimap keeps
    // duplicates so that AddTo can refuse them.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(m_templates, ignored))
        if (entry.path().extension() == ".json")
            m_paths.emplace(entry.path().stem(), entry.path().lexically_relative(m_templates).replace_extension());
}

// Each path is looked up on disk once, and a missing file is remembered as empty too. The
// references stay good while AddNamed reads further files, because a std::map does not move its
// entries.
const std::optional<std::string>& ScreenFiles::Read(const std::string& path) {
    auto [entry, isNew] = m_files.try_emplace(path);
    if (isNew && Files::Exists(path)) entry->second = Files::Read(path);
    return entry->second;
}

bool ScreenFiles::AddTo(AssetOrder& order, const std::string& name) {
    if (m_paths.count(name) > 1) throw Error(fmt::format("several folders have a template {}", name));
    auto screen = m_paths.find(name);
    std::string path = screen == m_paths.end() ? name : screen->second;
    const std::optional<std::string>& text = Read(fmt::format("{}/{}.json", m_templates, path));
    if (!text) return false;
    order.facts[MAIN] = *text;
    AddNamed(order, path, *text);
    return true;
}

void ScreenFiles::AddNamed(AssetOrder& order, const std::string& name, const std::string& text) {
    auto visit = [&](auto& self, const JsonNode& node, const std::string& key) -> void {
        // Items without a name, as in a list, take the key above them, so each text in a list of
        // materials counts as a material.
        for (const JsonNode& item : node.items) self(self, item, item.name.empty() ? key : item.name);
        if (node.kind != JsonNode::Kind::Text) return;
        if (key == "template") AddTemplate(order, node.text);
        if (key == "controller")
            if (const auto& controller = Read(fmt::format("{}/{}.json", m_templates, node.text));
                controller && order.facts.emplace("controller " + node.text, *controller).second)
                AddNamed(order, node.text, *controller);
        if (key == "materials") AddMaterial(order, node.text);
        if (key == "motion") AddMotion(order, node.text);
        if (key == "audioClips") AddSound(order, node.text);
        // A sprite icons/coin lies in the atlas icons.
        if (key == "sprite" || key == "icon") AddAtlas(order, node.text.substr(0, node.text.rfind('/')));
        if (key.find("atlas") != key.npos || key.find("Atlas") != key.npos) AddAtlas(order, node.text);
        if (node.text.ends_with(".png") || node.text.ends_with(".jpg"))
            if (const auto& picture = Read(m_drawn + "/" + node.text)) order.facts["picture " + node.text] = *picture;
    };
    try {
        visit(visit, JsonNode::Parse(text), "");
    } catch (const JsonSyntaxError& error) {
        throw Error(
            fmt::format("{}/{}.json:{}:{}: {}", m_templates, name, error.place.line, error.place.column, error.what()));
    }
}

void ScreenFiles::AddMotion(AssetOrder& order, const std::string& name) {
    std::vector<uint8_t> clip = MotionBook(m_motions).Get(name).Clip();
    order.facts["clip " + name].assign(clip.begin(), clip.end());
}

void ScreenFiles::AddSound(AssetOrder& order, const std::string& name) {
    // Clips are kept across orders, so a sound that several screens share is made once.
    auto [clip, isNew] = m_sounds.try_emplace(name);
    if (isNew) {
        std::vector<uint8_t> bytes = Makers::EffectClip(name);
        clip->second.assign(bytes.begin(), bytes.end());
    }
    order.facts["sound " + name] = clip->second;
}

void ScreenFiles::AddTemplate(AssetOrder& order, const std::string& name) {
    const std::optional<std::string>& part = Read(fmt::format("{}/{}.json", m_templates, name));
    // Only a newly added fact is walked further, which ends the recursion when two files name each
    // other. Controllers and materials rely on the same check.
    if (part && order.facts.emplace("template " + name, *part).second) AddNamed(order, name, *part);
}

// Plain shaders and what ships inside the program have no file here.
void ScreenFiles::AddMaterial(AssetOrder& order, const std::string& name) {
    const std::optional<std::string>& material = Read(fmt::format("{}/{}.json", m_templates, name));
    if (material && order.facts.emplace("material " + name, *material).second) AddNamed(order, name, *material);
}

void ScreenFiles::AddAtlas(AssetOrder& order, const std::string& name) {
    const std::optional<std::string>& atlas = Read(fmt::format("{}/{}.json", m_drawn, name));
    if (!atlas || !order.facts.emplace("atlas " + name, *atlas).second) return;
    order.facts[fmt::format("picture {}.png", name)] = Read(fmt::format("{}/{}.png", m_drawn, name)).value_or("");
}

// The main template has no space in its key, so it goes in under the order's name and the loop
// passes it by. Cutting at the first space keeps later spaces as part of the name.
void ScreenFiles::Pack(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("template", order.name, order.Fact(MAIN));
    for (const auto& [fact, content] : order.facts)
        if (size_t space = fact.find(' '); space != fact.npos)
            bundle.Add(fact.substr(0, space), fact.substr(space + 1), content);
}

void Makers::Screen(const AssetOrder& order, BundleWriter& bundle) {
    ScreenFiles::Pack(order, bundle);
}
