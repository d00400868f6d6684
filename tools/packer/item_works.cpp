/*
 * Finds the JSON works whose name patterns fit an order and packs them with its model. The
 * constructor reads the files once and keeps their text by pattern; AddTo merges what fits into
 * the order's "works" fact. Pack is static and knows only that fact, so AddTo has to come first,
 * or the model is packed plain.
 */
#include "packer/item_works.h"

#include <fnmatch.h>

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/render/image.h"
#include "platform/scene/entity.h"

using Json = nlohmann::ordered_json;

static Json ReadJson(const std::string& file) {
    // A file that can't be read counts as empty text, which is no JSON either, so both cases end
    // in the same Error. Comments in the JSON are allowed.
    Json json = Json::parse(Files::Read(file).value_or(""), nullptr, false, true);
    if (json.is_discarded()) throw Error(file + " is no JSON");
    return json;
}

ItemWorks::ItemWorks(const std::string& world) {
    for (const std::string& file : Files::List(world + "/items")) {
        if (!file.ends_with(".json")) continue;
        Json works = ReadJson(fmt::format("{}/items/{}", world, file));
        // Each part that a direct child names is read here and travels inside the works, so that
        // Pack needs no files. Children of the parts themselves are not followed.
        for (const Json& child : works.value("children", Json::array()))
            if (std::string part = child.value("template", ""); !part.empty())
                works["parts"][part] = ReadJson(fmt::format("{}/items/parts/{}.json", world, part));
        for (const Json& names : works.at("for")) m_works.emplace_back(names.get<std::string>(), works.dump());
    }
}

// Components of one type are one.
static void Merge(Json& works, const Json& more) {
    for (const auto& [key, value] : more.items()) {
        // A key that is new comes out null here and takes the whole value in the last branch. For
        // known keys, components merge by type, other arrays grow, and in objects the later entry
        // replaces the earlier one.
        Json& own = works[key];
        if (key == "components" && own.is_array()) {
            for (const Json& component : value) {
                auto isSame = [&](const Json& other) { return other.at("type") == component.at("type"); };
                auto same = std::ranges::find_if(own, isSame);
                // {"type": "A", "x": 1} and {"type": "A", "y": 2} become one component with both x
                // and y; where both have a field, the later value wins.
                same == own.end() ? own.push_back(component) : same->update(component);
            }
        } else if (own.is_array()) {
            own.insert(own.end(), value.begin(), value.end());
        } else if (own.is_object()) {
            own.update(value);
        } else {
            own = value;
        }
    }
}

void ItemWorks::AddTo(AssetOrder& order) const {
    Json all;
    for (const auto& [names, works] : m_works)
        if (fnmatch(names.c_str(), order.name.c_str(), 0) == 0) Merge(all, Json::parse(works));
    // Without a fitting pattern nothing is set, and Pack takes the short way.
    if (!all.is_null()) order.facts["works"] = all.dump();
}

// The animator has a state for each clip, which the trigger of its name leads to.
static void PackAnimator(const Json& states, const Json& clips, BundleWriter& bundle) {
    Json list = Json::array();
    for (const auto& [name, clip] : states.items()) {
        list.push_back({{"name", name}, {"trigger", true}});
        // A state whose clip is null stays in the list, but without a motion.
        if (!clip.is_null()) list.back()["motion"] = clip;
    }
    bundle.Add("controller", "states", Json{{"blend", 0.2}, {"layers", {{{"states", list}}}}}.dump());
    for (const auto& [name, clip] : clips.items()) bundle.Add("clip", name, clip.dump());
}

void ItemWorks::Pack(const AssetOrder& order, const std::vector<uint8_t>& model, BundleWriter& bundle) {
    if (order.Fact("works").empty()) return bundle.Add("model", order.name, model);
    // With works, the order's name belongs to the template, and the model is added as "model",
    // which the tree refers to.
    Json works = Json::parse(order.Fact("works")), tree = {{"template", "model"}, {"name", order.name}};
    for (const char* key : {"components", "change", "children"})
        if (works.contains(key)) tree[key] = works[key];
    if (works.contains("states")) {
        Json& components = tree["components"] = works.value("components", Json::array());
        // The controller is called "states", just as PackAnimator names it in the bundle.
        components.insert(components.begin(), Json{{"type", "Animator"}, {"controller", "states"}});
    }
    bundle.Add("template", order.name, tree.dump());
    bundle.Add("model", "model", model);
    // A missing key becomes null here, and a loop over null does nothing, so parts and swatches
    // may both be left out.
    for (const auto& [name, part] : works["parts"].items()) bundle.Add("template", name, part.dump());
    for (const auto& [name, color] : works["swatches"].items())
        bundle.Add("picture", name,
                   Image(4, 4, Color::Hex(uint32_t(std::stoul(color.get<std::string>(), nullptr, 16)))).ToPng());
    if (works.contains("states")) PackAnimator(works["states"], works.at("clips"), bundle);
}
