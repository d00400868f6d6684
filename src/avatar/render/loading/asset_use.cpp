/*
 * Wraps the loader's calls so that one object stands for one load and its release. Each Load
 * method goes through Begin, which notes the loader, address and id, and then hands over callbacks
 * tied to this use. They settle the state before they pass on the result, and the destructor goes
 * by that state.
 */
#include "avatar/render/loading/asset_use.h"

#include "assets/asset_bundle_loader.h"
#include "assets/bundle_data_manager.h"
#include "platform/scene/scene.h"

// A load whose owner is gone is released by the loader itself.
AssetUse::~AssetUse() {
    // A failed load has nothing to release. The loader and the bundle manager may be gone before
    // this use, so both are checked.
    if (m_state == State::Held && m_loader && BundleDataManager::Present()) m_loader->UnloadAsset(m_address);
}

void AssetUse::Begin(Address address) {
    m_loader = AssetBundleLoader::Inst();
    m_address = std::move(address);
    m_id = m_loader->ID();
    // Pending is set before the loader is called, so that a load that ends at once isn't marked as
    // pending afterwards.
    m_state = State::Pending;
}

std::string AssetUse::Path() const {
    return m_address ? m_address->Path.str() : "null";
}

void AssetUse::LoadModel(Address address, Source source, Callback<void(Ref<SceneObject>)> arrived) {
    Begin(std::move(address));
    auto take = [this, arrived](Ref<SceneObject> copy, int) {
        // The state comes first because the receiver may count pending uses, as FaceTexture does,
        // or destroy this one, as ModelSlot does on failure. Nothing here may touch the use after
        // arrived.
        m_state = State::Held;
        arrived(copy);
    };
    auto fail = [this, arrived] {
        m_state = State::Failed;
        arrived(nullptr);
    };
    // A face comes as a tree that is copied here. An empty one arrives as none, yet counts as held
    // and is released.
    auto copyFace = [take](int id, AssetBundleLoader::Tree tree) { take(tree ? &Scene::Copy(*tree) : nullptr, id); };
    switch (source) {
        case Source::Plain:
            return m_loader->LoadAsset(m_address, m_id, {this, take}, {this, fail});
        case Source::Scrambled:
            return m_loader->LoadEncryptedAsset(m_address, m_id, {this, take}, {this, fail});
        case Source::Face:
            return m_loader->LoadFaceModel(m_address, m_id, {this, copyFace}, {this, fail});
    }
}

void AssetUse::LoadTexture(Address address, Callback<void(Picture)> arrived) {
    Begin(std::move(address));
    auto end = [this, arrived](State state, Picture picture) {
        m_state = state;
        arrived(std::move(picture));
    };
    auto take = [end](Picture picture) { end(State::Held, std::move(picture)); };
    m_loader->LoadTexture(m_address, {this, take}, {this, [end] { end(State::Failed, nullptr); }});
}

void AssetUse::LoadClip(Address address, Callback<void(std::shared_ptr<AnimationClip>)> arrived) {
    Begin(std::move(address));
    auto take = [this, arrived](std::shared_ptr<AnimationClip> clip, const std::string&, int) {
        m_state = State::Held;
        arrived(std::move(clip));
    };
    auto fail = [this, arrived] {
        m_state = State::Failed;
        arrived(nullptr);
    };
    m_loader->LoadEncryptedAnim(m_address, m_id, {}, {this, take}, {this, fail});
}
