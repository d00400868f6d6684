#include "packer/screen_files.h"

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/scene/entity.h"

std::optional<std::string> ScreenFiles::Read(const std::string& file) {
    auto [entry, isNew] = m_files.try_emplace(file);
    if (isNew) entry->second = Files::Read(m_world + "/" + file);
    return entry->second;
}

bool ScreenFiles::AddTo(AssetOrder& order, const std::string& name) {
    std::optional<std::string> text = Read(fmt::format("templates/{}.json", name));
    if (!text) return false;
    order.facts[MAIN] = *text;
    AddNamed(order, *text);
    return true;
}

// Parts of screens name others.
void ScreenFiles::AddNamed(AssetOrder& order, const std::string& text) {
    auto visit = [&](auto& self, const nlohmann::json& node) -> void {
        for (const auto& [key, child] : node.items()) {
            if (child.is_structured()) self(self, child);
            if (!child.is_string()) continue;
            std::string name = child;
            if (key == "template") {
                std::optional<std::string> part = Read(fmt::format("templates/{}.json", name));
                if (part && order.facts.emplace("template " + name, *part).second) AddNamed(order, *part);
            } else if (key == "atlas" || key == "m_atlas") {
                std::optional<std::string> atlas = Read(fmt::format("atlases/{}.json", name));
                if (!atlas) continue;
                std::string picture = nlohmann::json::parse(*atlas).at("texture");
                order.facts["atlas " + name] = *atlas;
                order.facts["picture " + picture] = Read("atlases/" + picture).value_or("");
            }
        }
    };
    nlohmann::json root = nlohmann::json::parse(text, nullptr, false, true);
    if (root.is_discarded()) throw Error(fmt::format("a template of {} is no JSON", order.path));
    visit(visit, root);
}

void ScreenFiles::Pack(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("template", order.name, order.Fact(MAIN));
    for (const auto& [fact, content] : order.facts)
        if (size_t space = fact.find(' '); space != fact.npos)
            bundle.Add(fact.substr(0, space), fact.substr(space + 1), content);
}

void Makers::Screen(const AssetOrder& order, BundleWriter& bundle) {
    ScreenFiles::Pack(order, bundle);
}
