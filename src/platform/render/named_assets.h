#pragma once

// Assets that templates and code name: each kind has its own names. What is loaded while the program runs is added
// under its name; anything else comes from the files that ship inside the program.
template <class T>
std::shared_ptr<T> LoadAsset(const std::string& name);

// Tells types apart, also those that are only declared.
template <class T>
const void* AssetKey() {
    static constexpr char key = 0;
    return &key;
}

// Where names are looked up first while something that names others is being loaded: the bundle that it came in.
class AssetSource {
public:
    // None when it lacks the asset.
    virtual std::shared_ptr<void> FindAsset(const void* key, std::string_view name) = 0;
    static AssetSource* Current() { return s_current; }

protected:
    ~AssetSource() = default;
    static inline AssetSource* s_current = nullptr;
};

template <class T>
class NamedAssets {
public:
    static void Add(const std::string& name, std::shared_ptr<T> asset) { Map()[name] = std::move(asset); }
    static void Remove(const std::string& name) { Map().erase(name); }
    static std::shared_ptr<T> Find(const std::string& name) {
        if (AssetSource* source = AssetSource::Current())
            if (std::shared_ptr<void> own = source->FindAsset(AssetKey<T>(), name))
                return std::static_pointer_cast<T>(own);
        auto found = Map().find(name);
        return found == Map().end() ? nullptr : found->second;
    }
    static void Clear() { Map().clear(); }

private:
    static std::unordered_map<std::string, std::shared_ptr<T>>& Map() {
        static std::unordered_map<std::string, std::shared_ptr<T>> map;
        return map;
    }
};

// Stands after the asset's class; its .cpp file defines the loading, which throws an error that names what is missing.
#define ASSET(Type) \
    template <>     \
    std::shared_ptr<Type> LoadAsset<Type>(const std::string& name);
