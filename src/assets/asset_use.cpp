/*
 * Ties one load to the lifetime of an object. Every load method begins by noting the address and
 * going to Pending, then gives the loader two callbacks that belong to this use. Either one
 * settles the state and passes the result on, with none for a failure. Only in the state Held does
 * the destructor owe the cache a release.
 */
#include "assets/asset_use.h"

#include "assets/asset_bundle_loader.h"
#include "assets/bundle_data_manager.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_effect.h"
#include "platform/scene/scene.h"

// A load whose owner is gone is released by the loader itself.
AssetUse::~AssetUse() {
    // A failed load has nothing to return, and once the loader or the cache is gone there is
    // nobody to return it to.
    if (m_state == State::Held && m_loader && BundleDataManager::Present()) m_loader->UnloadAsset(m_address);
}

void AssetUse::Begin(Address address) {
    m_loader = AssetBundleLoader::Inst();
    m_address = std::move(address);
    m_id = m_loader->ID();
    m_state = State::Pending;
}

// Whoever hears of it may let go of this use.
template <class Asset>
void AssetUse::Settle(State state, const Callback<void(Asset)>& arrived, Asset asset) {
    // The state has to be set before the call: if arrived ends this use, the destructor must
    // already see Held to release the asset. For the same reason no member may be touched after
    // the call.
    m_state = state;
    arrived(std::move(asset));
}

std::string AssetUse::Path() const {
    return m_address ? m_address->Path.str() : "null";
}

void AssetUse::LoadModel(Address address, Source source, Callback<void(Ref<SceneObject>)> arrived) {
    Begin(std::move(address));
    auto take = [this, arrived](Ref<SceneObject> copy, int) { Settle(State::Held, arrived, copy); };
    auto fail = [this, arrived] { Settle(State::Failed, arrived, Ref<SceneObject>()); };
    // The loader hands over a face uncopied, so the copy is made here. Without a tree the result
    // is none but the state still becomes Held, because the loader regards the asset as taken and
    // it must be released.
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
    auto take = [this, arrived](Picture picture) { Settle(State::Held, arrived, std::move(picture)); };
    auto fail = [this, arrived] { Settle(State::Failed, arrived, Picture()); };
    m_loader->LoadTexture(m_address, {this, take}, {this, fail});
}

void AssetUse::LoadPicture(Address address, Callback<void(Picture)> arrived) {
    auto use = std::make_shared<AssetUse>();
    // The callback holds the use that it belongs to, which keeps the use alive while the load is
    // under way, though nobody outside knows of it.
    auto keep = [use, arrived](Picture picture) {
        auto both = std::make_shared<std::pair<std::shared_ptr<AssetUse>, Picture>>(use, picture);
        // The result points at the texture but owns the pair, so dropping its last copy also ends
        // the use. With no picture, the use ends together with this callback.
        arrived(picture ? Picture(both, picture.get()) : nullptr);
    };
    use->LoadTexture(std::move(address), {*use, keep});
}

void AssetUse::LoadClip(Address address, Callback<void(std::shared_ptr<AnimationClip>)> arrived) {
    using Clip = std::shared_ptr<AnimationClip>;
    Begin(std::move(address));
    auto take = [this, arrived](Clip clip, const std::string&, int) { Settle(State::Held, arrived, std::move(clip)); };
    auto fail = [this, arrived] { Settle(State::Failed, arrived, Clip()); };
    // The empty name is only handed back to take, which ignores it.
    m_loader->LoadEncryptedAnim(m_address, m_id, {}, {this, take}, {this, fail});
}

void AssetUse::LoadSound(Address address, Callback<void(Sound)> arrived) {
    Begin(std::move(address));
    auto take = [this, arrived](Sound sound, const Address&, eSoundEffect, bool, int) {
        Settle(State::Held, arrived, std::move(sound));
    };
    auto fail = [this, arrived] { Settle(State::Failed, arrived, Sound()); };
    m_loader->LoadAudioClip(m_address, m_id, {this, take}, eSoundEffect(), false, {this, fail});
}

void AssetUse::LoadSong(std::shared_ptr<MusicInfo> song, Callback<void(Sound)> arrived) {
    // The song must not be null, since its address is read here. The destructor releases that
    // address later.
    Begin(song->ABInfo());
    auto take = [this, arrived](Sound sound, const std::shared_ptr<MusicInfo>&) {
        Settle(State::Held, arrived, std::move(sound));
    };
    auto fail = [this, arrived] { Settle(State::Failed, arrived, Sound()); };
    m_loader->LoadAudioClip(song, {this, take}, {this, fail});
}
