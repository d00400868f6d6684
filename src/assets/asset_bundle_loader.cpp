/*
 * Turns the many typed loads into one kind of request and passes it to the cache in
 * BundleDataManager. Each public method wraps its callback into a deliver function, which converts
 * the asset and answers whether somebody took it. Start looks up the bundle's address, asks the
 * cache, and gives the asset back at once when the load was cancelled or nobody took it. An asset
 * that was taken stays counted in the cache until UnloadAsset is called for the same address.
 */
#include "assets/asset_bundle_loader.h"

#include "assets/bundle_data_manager.h"
#include "core/sound/music_records.h"
#include "platform/audio/audio_clip.h"
#include "platform/bundle/asset_types.h"
#include "platform/device/culture.h"
#include "platform/render/texture.h"
#include "platform/scene/log.h"
#include "platform/stage/model.h"

REFLECT(AssetBundleLoader, Component)

constinit Ref<AssetBundleLoader> AssetBundleLoader::m_Inst;

// What models and templates have in common: a tree to be copied.
static std::shared_ptr<SceneObject> TreeOf(const LoadedAsset& asset) {
    // The pointer leads to the template but shares ownership of the whole model, so that the model
    // lives as long as somebody holds its tree.
    if (std::shared_ptr<Model> model = asset.As<Model>()) return {model, &model->Template()};
    return asset.As<SceneObject>();
}

Ref<AssetBundleLoader> AssetBundleLoader::Inst() {
    // OnCreate sets m_Inst while the component is added, which is why the return below finds it.
    if (!m_Inst) Scene::Create("AssetBundleLoader").Add<AssetBundleLoader>();
    return m_Inst;
}

void AssetBundleLoader::OnCreate() {
    m_Inst = this;
    Scene::KeepOnLoad(Object());
}

void AssetBundleLoader::Start(Request request) {
    // This failure is reported before Start returns, and not in a later frame, so a caller must
    // have its own state ready before it loads.
    if (!request.info) {
        Log::Error("Something is to be loaded that has no address");
        request.failed();
        return;
    }
    const ABInfo& info = *request.info;
    // The mark goes into the shared address before the cache is asked, because the cache chooses
    // its frame budget by it.
    if (request.isScrambled) request.info->isDecrypted = true;
    Ref<BundleLoader> lists = BundleLoader::Inst();
    BundleAddress address = request.lookup == Lookup::Normal ? lists->GetDownloadInfo(info)
                            : request.lookup == Lookup::Animation
                                ? lists->GetDownloadAnimationInfo(info)
                                : lists->GetDownloadSoundInfo(info, request.lookup == Lookup::Song);
    // Runs in a later frame, when the cache has already counted this use. An id that was given to
    // SetUnload is taken off the list here, and its asset goes back without being delivered.
    // Requests with id -1 skip that question.
    auto arrived = [request, name = address.fileName](const LoadedAsset& asset) {
        Ref<BundleLoader> loader = BundleLoader::Inst();
        bool isCancelled = request.id >= 0 && loader->TakeUnloadID(request.id);
        if (isCancelled || !request.deliver(asset, name)) loader->UnloadAsset(request.info);
    };
    // The callback belongs to the cache and not to whoever asked. It therefore still runs when the
    // asker is gone, and can return the use that would otherwise stay counted.
    Ref<BundleDataManager> cache = BundleDataManager::Inst();
    if (request.isScrambled)
        cache->Co_GetDecryptObject(request.info, address, {cache, arrived}, request.failed);
    else
        cache->Co_GetObject(request.info, address, {cache, arrived}, request.failed);
}

// Hands the asset over while somebody wants it.
template <class Callback, class Hand>
static auto IfWanted(Callback callback, Hand hand) {
    // The callback is tested on arrival, not when the load begins, so an owner that ended in
    // between is noticed. The false then makes Start release the asset. An empty callback takes
    // the same way, which is how a load can serve as a mere download.
    return [=](const LoadedAsset& asset, const std::string& name) {
        if (!callback) return false;
        hand(callback, asset, name);
        return true;
    };
}

// The name is set on the shared texture itself, so everyone who holds it sees the change. An asset
// that is no texture comes out as null.
static std::shared_ptr<Texture> Renamed(const LoadedAsset& asset, const std::string& name) {
    std::shared_ptr<Texture> picture = asset.As<Texture>();
    if (picture) picture->SetName(name);
    return picture;
}

// ---- Models and motions

void AssetBundleLoader::LoadCopy(Info info, int id, bool isScrambled, LoadCallback<SceneObject*, int> assetObj,
                                 Failed failed) {
    auto deliver = [=](const LoadedAsset& asset, const std::string& name) {
        if (!assetObj) return false;
        std::shared_ptr<SceneObject> tree = TreeOf(asset);
        if (!tree) {
            // The load itself went well, so the cache won't report this. Failure is told from
            // here, and the false gives the use back.
            Log::Error("{} holds nothing that can be copied", info->Path);
            failed();
            return false;
        }
        // The copy goes to the caller, while the use of the original stays counted until the
        // caller releases the address.
        SceneObject& copy = Scene::Copy(*tree);
        if (isScrambled) copy.SetName(name);
        assetObj(&copy, id);
        return true;
    };
    Start({info, id, deliver, failed, isScrambled});
}

void AssetBundleLoader::LoadAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj, Failed failed) {
    LoadCopy(std::move(info), id, false, std::move(assetObj), std::move(failed));
}

void AssetBundleLoader::LoadEncryptedAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj, Failed failed) {
    LoadCopy(std::move(info), id, true, std::move(assetObj), std::move(failed));
}

// Hands over the original tree without copying it, and always reads the asset as scrambled. The
// tree is null when the asset is neither a model nor a scene object.
void AssetBundleLoader::LoadFaceModel(Info info, int id, LoadCallback<int, Tree> assetFaceModel, Failed failed) {
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(id, TreeOf(asset)); };
    Start({info, id, IfWanted(assetFaceModel, hand), failed, true});
}

void AssetBundleLoader::LoadEncryptedAnim(Info info, int id, std::string name,
                                          LoadCallback<std::shared_ptr<AnimationClip>, std::string, int> assetAnim,
                                          Failed failed) {
    // The name is the one that the caller passed in, not the asset's name within the bundle.
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(asset.As<AnimationClip>(), name, id); };
    Start({info, id, IfWanted(assetAnim, hand), failed, true, Lookup::Animation});
}

// ---- Pictures

void AssetBundleLoader::LoadTexture(Info info, std::string name, int id,
                                    LoadCallback<Picture, std::string> assetTexture, Failed failed) {
    // For "hat_icon" the texture itself is named "hat", while the callback still gets "hat_icon".
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) {
        to(Renamed(asset, Text::Replace(name, "_icon", "")), name);
    };
    Start({info, id, IfWanted(assetTexture, hand), failed});
}

void AssetBundleLoader::LoadTexture(Info info, std::string name, int id,
                                    LoadCallback<Picture, std::string, int> assetTexture, Failed failed) {
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(asset.As<Texture>(), name, id); };
    Start({info, id, IfWanted(assetTexture, hand), failed});
}

// Without an id, such a load is given up only by the end of the callback's owner.
void AssetBundleLoader::LoadTexture(Info info, LoadCallback<Picture> setTexture, Failed failed) {
    auto hand = [](auto& to, const LoadedAsset& asset, auto&) { to(asset.As<Texture>()); };
    Start({info, -1, IfWanted(setTexture, hand), failed});
}

// Shared pictures carry the name under which items ask for them.
void AssetBundleLoader::LoadSharedTexture(
    Info info, int id, std::shared_ptr<Material> mat, std::string objectName,
    LoadCallback<std::shared_ptr<Material>, Picture, int, std::string> assetSharedTexture, Failed failed) {
    // Here the name comes from the bundle, while objectName is only passed through to the
    // callback.
    auto hand = [=](auto& to, const LoadedAsset& asset, const std::string& name) {
        to(mat, Renamed(asset, name), id, objectName);
    };
    Start({info, id, IfWanted(assetSharedTexture, hand), failed});
}

void AssetBundleLoader::LoadSharedTexture(Info info, int id, int index, std::string objectName,
                                          LoadCallback<int, Picture, int, std::string> assetSharedTexture,
                                          Failed failed) {
    auto hand = [=](auto& to, const LoadedAsset& asset, const std::string& name) {
        to(index, Renamed(asset, name), id, objectName);
    };
    Start({info, id, IfWanted(assetSharedTexture, hand), failed});
}

void AssetBundleLoader::LoadBalloon(Info info, int id, int index, LoadCallback<int, int, Picture> assetBalloon,
                                    Failed failed) {
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(id, index, asset.As<Texture>()); };
    Start({info, id, IfWanted(assetBalloon, hand), failed});
}

// ---- Sounds

void AssetBundleLoader::LoadAudioClip(Info info, int id,
                                      LoadCallback<std::shared_ptr<AudioClip>, Info, eSoundEffect, bool, int> callBack,
                                      eSoundEffect se, bool dontUnload, Failed failed) {
    // The address travels back with the clip, so that the receiver knows what to release. The
    // effect and dontUnload are passed through unused.
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(asset.As<AudioClip>(), info, se, dontUnload, id); };
    Start({info, id, IfWanted(callBack, hand), failed, false, Lookup::Sound});
}

void AssetBundleLoader::LoadAudioClip(Song song, LoadCallback<std::shared_ptr<AudioClip>, Song> assetAudio,
                                      Failed failed) {
    auto hand = [=](auto& to, const LoadedAsset& asset, auto&) { to(asset.As<AudioClip>(), song); };
    // A missing song becomes a missing address, which Start reports as a failure.
    Start({song ? song->ABInfo() : nullptr, -1, IfWanted(assetAudio, hand), failed, false, Lookup::Song});
}

// ---- Downloads

void AssetBundleLoader::LoadPartsItem(Info info, Callback<void()> ended) {
    // Whatever lies under "/facial/" is read as it is, everything else as scrambled. A missing
    // address is let through to Start, which then calls ended as the failure callback.
    bool isScrambled = info && info->Path.find("/facial/") == std::string::npos;
    // Answers false so that Start releases the asset right away: the bundle has been fetched, and
    // nobody keeps it. As ended also serves as the failure callback, it is called either way.
    auto deliver = [ended](const LoadedAsset&, const std::string&) { return ended(), false; };
    Start({info, -1, deliver, ended, isScrambled});
}

void AssetBundleLoader::SetUnload(int id) {
    // Only notes the id. The load goes on, and its asset is dropped when it arrives.
    BundleLoader::Inst()->UnloadID(id);
}

void AssetBundleLoader::UnloadAsset(const Info& info) {
    BundleLoader::Inst()->UnloadAsset(info);
}

void AssetBundleLoader::UnloadALL() {
    BundleLoader::Inst()->UnloadAll();
}
