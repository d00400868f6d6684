/*
 * Finds templates by name, builds the object tree of each once, and hands out that tree or live
 * copies of it. Texts from AddText go before files, and TemplateReader turns either into a tree
 * while its faults and gaps go to the log. All functions share one store, which owns the trees: a
 * pointer from there ends with Remove or Clear. A failed load is remembered as null and not tried
 * again until AddFolder, AddText, Remove or Clear drops it.
 */
#include "platform/template/templates.h"

#include "platform/device/files.h"
#include "platform/render/named_assets.h"
#include "platform/scene/log.h"
#include "platform/stage/model.h"
#include "platform/template/template_reader.h"

namespace {

struct TemplateStore {
    std::vector<std::string> folders;
    std::unordered_map<std::string, std::string> texts;
    std::unordered_map<std::string, SceneObject*> trees;  // null: it was tried and has faults
    std::vector<std::string> loading;                     // a template that includes itself never ends
};

// Never freed: objects that end with the program may still look at it.
TemplateStore& Store() {
    static auto& store = *new TemplateStore;
    return store;
}

struct TemplateText {
    std::string file, text;
};

std::optional<TemplateText> FindText(const std::string& name) {
    // A text has no path, so its faults are reported under the template's name.
    if (auto known = Store().texts.find(name); known != Store().texts.end()) return TemplateText{name, known->second};
    for (const std::string& folder : Store().folders) {
        // Downloaded templates may include others: their names must not lead out of the folder.
        std::optional<std::string> path = Files::JoinInside(folder, name + ".json");
        // A folder that lacks the file, or whose file can't be read, passes the search on to the
        // next.
        if (!path || !Files::Exists(*path)) continue;
        if (std::optional<std::string> text = Files::Read(*path)) return TemplateText{*path, std::move(*text)};
    }
    return std::nullopt;
}

SceneObject* LoadTemplate(const std::string& name) {
    std::optional<TemplateText> source = FindText(name);
    if (!source) {
        Log::Error("There is no template {}", name);
        return nullptr;
    }
    TemplateReader reader(source->file);
    SceneObject* tree = reader.Read(source->text);
    if (!tree) Log::Error("The template {} can't be used:{}", name, reader.Faults());
    // Gaps are logged even when the tree is usable, since they don't make it null.
    if (std::string gaps = reader.Gaps(); !gaps.empty()) Log::Error("The template {} has gaps:{}", name, gaps);
    return tree;
}

}  // namespace

namespace Templates {

void AddFolder(const std::string& folder) {
    Store().folders.push_back(folder);
    std::erase_if(Store().trees, [](const auto& entry) { return !entry.second; });  // it may hold what was missing
}

void AddText(const std::string& name, std::string text) {
    // A tree built from the former text would otherwise still be found by Get.
    Remove(name);
    Store().texts[name] = std::move(text);
}

void Remove(const std::string& name) {
    Store().texts.erase(name);
    auto known = Store().trees.find(name);
    if (known == Store().trees.end()) return;
    if (known->second) Scene::DeleteTemplate(*known->second);
    Store().trees.erase(known);
}

void Clear() {
    // The store holds plain pointers, so the trees must be deleted before the assignment below
    // forgets them.
    for (auto& [name, tree] : Store().trees)
        if (tree) Scene::DeleteTemplate(*tree);
    Store() = {};
}

// For a template not yet tried, true says only that a text was found; its faults show at the first
// Get, and from then on the answer is false.
bool Has(const std::string& name) {
    auto known = Store().trees.find(name);
    return known != Store().trees.end() ? known->second != nullptr : FindText(name).has_value();
}

const SceneObject* Get(const std::string& name) {
    // A bundle keeps its templates itself, and its models can be included like them.
    if (AssetSource* source = AssetSource::Current()) {
        if (std::shared_ptr<void> own = source->FindAsset(AssetKey<SceneObject>(), name))
            return static_cast<const SceneObject*>(own.get());
        if (std::shared_ptr<void> own = source->FindAsset(AssetKey<Model>(), name))
            return &static_cast<const Model*>(own.get())->Template();
    }
    TemplateStore& store = Store();
    if (auto known = store.trees.find(name); known != store.trees.end()) return known->second;
    // A tree is entered only after its load has ended, so the lookup above can't notice a circle.
    // When a includes b and b includes a, the second request for a finds it in this list.
    if (std::ranges::find(store.loading, name) != store.loading.end()) {
        Log::Error("The template {} includes itself", name);
        return nullptr;
    }
    store.loading.push_back(name);
    SceneObject* tree = LoadTemplate(name);
    store.loading.pop_back();
    // The entry is looked up afresh, as templates loaded meanwhile may have changed the map.
    store.trees[name] = tree;
    return tree;
}

Ref<SceneObject> Create(const std::string& name, Ref<SceneObject> parent) {
    const SceneObject* tree = Get(name);
    return tree ? &Scene::Copy(*tree, parent) : nullptr;
}

}  // namespace Templates
