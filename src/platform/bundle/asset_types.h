#pragma once

#include "platform/render/named_assets.h"

// An asset of whatever type: who asks for the wrong one gets none.
struct LoadedAsset {
    std::shared_ptr<void> object;
    const void* key = nullptr;

    template <class T>
    std::shared_ptr<T> As() const {
        return key == AssetKey<T>() ? std::static_pointer_cast<T>(object) : nullptr;
    }
    explicit operator bool() const { return object != nullptr; }
};

// Texts, tables, charts: bytes that somebody else reads.
struct TextAsset {
    std::string name;
    std::vector<uint8_t> bytes;

    std::string_view Text() const { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }
};

// How the assets of one type are read from a bundle. All types stand in one list in asset_types.cpp.
struct AssetType {
    const char* name;  // in the bundle
    const void* key;   // of the class that it loads; a template loads as a SceneObject that is only ever copied
    // Throws an error that names the asset when it is damaged.
    std::shared_ptr<void> (*load)(const std::string& name, std::vector<uint8_t> bytes);

    static const AssetType* Find(std::string_view name);
};
