#pragma once
#include "platform/scene/callback.h"

class AnimationClip;
class AssetBundleLoader;
class SceneObject;
class Texture;
struct ABInfo;

// One use of an asset, from asking for it to letting go of it. When it ends, a load that is under way is given up, and
// what has come is released. Each use loads once; what can't be had arrives as none.
class AssetUse : public Lifetime {
public:
    using Address = std::shared_ptr<ABInfo>;
    using Picture = std::shared_ptr<Texture>;
    enum class Source { Plain, Scrambled, Face };

    ~AssetUse() override;

    void LoadModel(Address address, Source source, Callback<void(Ref<SceneObject>)> arrived);  // a copy of it
    void LoadTexture(Address address, Callback<void(Picture)> arrived);
    void LoadClip(Address address, Callback<void(std::shared_ptr<AnimationClip>)> arrived);

    bool IsPending() const { return m_state == State::Pending; }
    int LoadId() const { return m_id; }
    std::string Path() const;

private:
    enum class State { Unused, Pending, Held, Failed };

    void Begin(Address address);

    Ref<AssetBundleLoader> m_loader;
    Address m_address;
    int m_id = 0;
    State m_state = State::Unused;
};
