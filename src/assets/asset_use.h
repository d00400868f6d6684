#pragma once
#include "platform/scene/callback.h"

class AnimationClip;
class AssetBundleLoader;
class AudioClip;
class SceneObject;
class Texture;
struct ABInfo;
struct MusicInfo;

// One use of an asset, from asking for it to letting go of it. When it ends, a load that is under way is given up, and
// what has come is released. Each use loads once; what can't be had arrives as none.
class AssetUse : public Lifetime {
public:
    using Address = std::shared_ptr<ABInfo>;
    using Picture = std::shared_ptr<Texture>;
    using Sound = std::shared_ptr<AudioClip>;
    enum class Source { Plain, Scrambled, Face };

    ~AssetUse() override;

    void LoadModel(Address address, Source source, Callback<void(Ref<SceneObject>)> arrived);  // a copy of it
    void LoadTexture(Address address, Callback<void(Picture)> arrived);
    void LoadClip(Address address, Callback<void(std::shared_ptr<AnimationClip>)> arrived);
    void LoadSound(Address address, Callback<void(Sound)> arrived);
    void LoadSong(std::shared_ptr<MusicInfo> song, Callback<void(Sound)> arrived);

    // A picture that brings its use along: the last one who holds the picture ends it.
    static void LoadPicture(Address address, Callback<void(Picture)> arrived);

    bool IsPending() const { return m_state == State::Pending; }
    int LoadId() const { return m_id; }
    std::string Path() const;

private:
    enum class State { Unused, Pending, Held, Failed };

    void Begin(Address address);
    template <class Asset>
    void Settle(State state, const Callback<void(Asset)>& arrived, Asset asset);

    Ref<AssetBundleLoader> m_loader;
    Address m_address;
    int m_id = 0;
    State m_state = State::Unused;
};
