#pragma once
#include "assets/bundle_loader.h"
#include "assets/load_callback.h"

class AnimationClip;
class AudioClip;
class Material;
class Texture;
enum class eSoundEffect : int;
struct LoadedAsset;
struct MusicInfo;

// Through this the whole client loads content, by way of an AssetUse, which also lets go of it:
//
//   m_icon = std::make_unique<AssetUse>();
//   m_icon->LoadTexture(icon, {this, &Slot::SetIcon});
//
// The callback comes in a later frame. Whoever loads here without an AssetUse calls SetUnload(id) while the load is
// under way, and UnloadAsset(icon) once for each callback that has come. Copies of models belong to whoever got them.
// An asset of another type than the callback's comes as none. A load that fails says so to `failed`, when there is one,
// and is otherwise silent.
class AssetBundleLoader : public Component {
    COMPONENT(AssetBundleLoader)
public:
    using Info = std::shared_ptr<ABInfo>;
    using Song = std::shared_ptr<MusicInfo>;
    using Picture = std::shared_ptr<Texture>;
    using Tree = std::shared_ptr<SceneObject>;  // to be copied with Scene::Copy
    using Failed = Callback<void()>;

    // Made at the first use; survives the change of scenes, but not the way back to the logo.
    static Ref<AssetBundleLoader> Inst();
    static Ref<AssetBundleLoader> Present() { return m_Inst; }  // for those who only let go of something
    void OnCreate() override;

    int ID() { return m_ID++; }  // a fresh one at each call

    // Copies of models and of screens.
    void LoadAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj, Failed failed = {});
    void LoadEncryptedAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj, Failed failed = {});
    void LoadFaceModel(Info info, int id, LoadCallback<int, Tree> assetFaceModel, Failed failed = {});
    void LoadEncryptedAnim(Info info, int id, std::string name,
                           LoadCallback<std::shared_ptr<AnimationClip>, std::string, int> assetAnim,
                           Failed failed = {});

    // The first form gives the picture itself the name.
    void LoadTexture(Info info, std::string name, int id, LoadCallback<Picture, std::string> assetTexture,
                     Failed failed = {});
    void LoadTexture(Info info, std::string name, int id, LoadCallback<Picture, std::string, int> assetTexture,
                     Failed failed = {});
    void LoadTexture(Info info, LoadCallback<Picture> setTexture, Failed failed = {});
    void LoadSharedTexture(Info info, int id, std::shared_ptr<Material> mat, std::string objectName,
                           LoadCallback<std::shared_ptr<Material>, Picture, int, std::string> assetSharedTexture,
                           Failed failed = {});
    void LoadSharedTexture(Info info, int id, int index, std::string objectName,
                           LoadCallback<int, Picture, int, std::string> assetSharedTexture, Failed failed = {});
    void LoadBalloon(Info info, int id, int index, LoadCallback<int, int, Picture> assetBalloon, Failed failed = {});

    void LoadAudioClip(Info info, int id,
                       LoadCallback<std::shared_ptr<AudioClip>, Info, eSoundEffect, bool, int> callBack,
                       eSoundEffect se, bool dontUnload, Failed failed = {});
    void LoadAudioClip(Song song, LoadCallback<std::shared_ptr<AudioClip>, Song> assetAudio, Failed failed = {});

    // These only bring the bundle to this device, and owe no release.
    void LoadAudioClip_NoPlay(Song song) { LoadAudioClip(std::move(song), nullptr); }
    void LoadPartsItem(Info info, Callback<void()> ended = {});  // well or badly

    void SetUnload(int id);
    void UnloadAsset(const Info& info);
    void UnloadDecryptedAsset(const Info& info) { UnloadAsset(info); }
    void UnloadALL();

private:
    enum class Lookup { Normal, Animation, Sound, Song };
    struct Request {
        Info info;
        int id;  // -1: can't be cancelled
        // False: nobody has taken it. The name is the asset's within its bundle.
        std::function<bool(const LoadedAsset&, const std::string& name)> deliver;
        Failed failed;
        bool isScrambled = false;
        Lookup lookup = Lookup::Normal;
    };
    void Start(Request request);
    void LoadCopy(Info info, int id, bool isScrambled, LoadCallback<SceneObject*, int> assetObj, Failed failed);

    static Ref<AssetBundleLoader> m_Inst;
    int m_ID = 0;
};
