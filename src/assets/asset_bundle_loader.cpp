#include "assets/asset_bundle_loader.h"

#include "assets/bundle_data_manager.h"
#include "core/music_records.h"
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
    if (std::shared_ptr<Model> model = asset.As<Model>()) return {model, &model->Template()};
    return asset.As<SceneObject>();
}

AssetBundleLoader* AssetBundleLoader::Inst() {
    if (!m_Inst) Scene::Create("AssetBundleLoader").Add<AssetBundleLoader>();
    return m_Inst.Get();
}

void AssetBundleLoader::OnCreate() {
    m_Inst = this;
    Scene::KeepOnLoad(Object());
}

void AssetBundleLoader::Start(Request request) {
    auto failed = request.failed;
    auto arrived = [request](const LoadedAsset& asset) {
        BundleLoader* loader = BundleLoader::Inst();
        bool isCancelled = request.id >= 0 && loader->TakeUnloadID(request.id);
        if (isCancelled || !request.deliver(asset)) loader->UnloadAsset(request.info);
    };
    BundleDataManager* cache = BundleDataManager::Inst();
    if (request.isScrambled)
        cache->Co_GetDecryptObject(request.info, request.address, arrived, failed);
    else
        cache->Co_GetObject(request.info, request.address, arrived, failed);
}

void AssetBundleLoader::LoadCopy(Info info, int id, bool isScrambled, LoadCallback<SceneObject*, int> assetObj,
                                 Failed failed) {
    BundleAddress address = BundleLoader::Inst()->GetDownloadInfo(*info);
    auto deliver = [=, name = address.fileName](const LoadedAsset& asset) {
        if (!assetObj.IsWanted()) return false;
        std::shared_ptr<SceneObject> tree = TreeOf(asset);
        if (!tree) {
            Log::Error("{} holds nothing that can be copied", info->Path);
            if (failed) failed();
            return false;
        }
        SceneObject& copy = Scene::Copy(*tree);
        if (isScrambled) copy.SetName(name);
        assetObj(&copy, id);
        return true;
    };
    Start({info, address, isScrambled, id, deliver, failed});
}

void AssetBundleLoader::LoadAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj, Failed failed) {
    LoadCopy(std::move(info), id, false, std::move(assetObj), std::move(failed));
}

void AssetBundleLoader::LoadEncryptedAsset(Info info, int id, LoadCallback<SceneObject*, int> assetObj,
                                           Failed failed) {
    info->isDecrypted = true;
    LoadCopy(std::move(info), id, true, std::move(assetObj), std::move(failed));
}

// Calls `hand` with the callback and the asset while somebody wants it.
template <class Callback, class Hand>
static std::function<bool(const LoadedAsset&)> IfWanted(Callback callback, Hand hand) {
    return [=](const LoadedAsset& asset) {
        if (!callback.IsWanted()) return false;
        hand(callback, asset);
        return true;
    };
}

static std::shared_ptr<Texture> Renamed(const LoadedAsset& asset, const std::string& name) {
    std::shared_ptr<Texture> picture = asset.As<Texture>();
    if (picture) picture->SetName(name);
    return picture;
}

void AssetBundleLoader::LoadFaceModel(Info info, int id, LoadCallback<int, Tree> assetFaceModel, Failed failed) {
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), true, id,
           IfWanted(assetFaceModel, [=](auto& to, auto& asset) { to(id, TreeOf(asset)); }), std::move(failed)});
}

void AssetBundleLoader::LoadEncryptedAnim(Info info, int id, std::string name,
                                          LoadCallback<std::shared_ptr<AnimationClip>, std::string, int> assetAnim,
                                          Failed failed) {
    info->isDecrypted = true;
    Start({info, BundleLoader::Inst()->GetDownloadAnimationInfo(*info), true, id,
           IfWanted(assetAnim, [=](auto& to, auto& asset) { to(asset.template As<AnimationClip>(), name, id); }),
           std::move(failed)});
}

void AssetBundleLoader::LoadTexture(Info info, std::string name, int id,
                                    LoadCallback<Picture, std::string> assetTexture, Failed failed) {
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), false, id,
           IfWanted(assetTexture,
                    [=](auto& to, auto& asset) { to(Renamed(asset, Text::Replace(name, "_icon", "")), name); }),
           std::move(failed)});
}

void AssetBundleLoader::LoadTexture(Info info, std::string name, int id,
                                    LoadCallback<Picture, std::string, int> assetTexture, Failed failed) {
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), false, id,
           IfWanted(assetTexture, [=](auto& to, auto& asset) { to(asset.template As<Texture>(), name, id); }),
           std::move(failed)});
}

void AssetBundleLoader::LoadTexture(Info info, LoadCallback<Picture> setTexture, Failed failed) {
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), false, -1,
           IfWanted(setTexture, [](auto& to, auto& asset) { to(asset.template As<Texture>()); }), std::move(failed)});
}

// Shared pictures carry the name under which items ask for them.
void AssetBundleLoader::LoadSharedTexture(
    Info info, int id, std::shared_ptr<Material> mat, std::string objectName,
    LoadCallback<std::shared_ptr<Material>, Picture, int, std::string> assetSharedTexture, Failed failed) {
    BundleAddress address = BundleLoader::Inst()->GetDownloadInfo(*info);
    auto hand = [=](auto& to, auto& asset) { to(mat, Renamed(asset, address.fileName), id, objectName); };
    Start({info, address, false, id, IfWanted(assetSharedTexture, hand), std::move(failed)});
}

void AssetBundleLoader::LoadSharedTexture(Info info, int id, int index, std::string objectName,
                                          LoadCallback<int, Picture, int, std::string> assetSharedTexture,
                                          Failed failed) {
    BundleAddress address = BundleLoader::Inst()->GetDownloadInfo(*info);
    auto hand = [=](auto& to, auto& asset) { to(index, Renamed(asset, address.fileName), id, objectName); };
    Start({info, address, false, id, IfWanted(assetSharedTexture, hand), std::move(failed)});
}

void AssetBundleLoader::LoadBalloon(Info info, int id, int index, LoadCallback<int, int, Picture> assetBalloon,
                                    Failed failed) {
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), false, id,
           IfWanted(assetBalloon, [=](auto& to, auto& asset) { to(id, index, asset.template As<Texture>()); }),
           std::move(failed)});
}

void AssetBundleLoader::LoadAudioClip(
    Info info, int id, LoadCallback<std::shared_ptr<AudioClip>, Info, eSoundEffect, bool, int> callBack,
    eSoundEffect se, bool dontUnload, Failed failed) {
    auto hand = [=](auto& to, auto& asset) { to(asset.template As<AudioClip>(), info, se, dontUnload, id); };
    Start({info, BundleLoader::Inst()->GetDownloadSoundInfo(*info, false), false, id, IfWanted(callBack, hand),
           std::move(failed)});
}

void AssetBundleLoader::LoadAudioClip(Song song, LoadCallback<std::shared_ptr<AudioClip>, Song> assetAudio,
                                      Failed failed) {
    Info info = song->m_BaseInfo->m_ABInfo;
    auto hand = [=](auto& to, auto& asset) { to(asset.template As<AudioClip>(), song); };
    Start({info, BundleLoader::Inst()->GetDownloadSoundInfo(*info, true), false, -1, IfWanted(assetAudio, hand),
           std::move(failed)});
}

void AssetBundleLoader::LoadPartsItem(Info info) {
    bool isScrambled = info->Path.find("/facial/") == std::string::npos;
    auto deliver = [](const LoadedAsset&) { return false; };
    Start({info, BundleLoader::Inst()->GetDownloadInfo(*info), isScrambled, -1, deliver, {}});
}

void AssetBundleLoader::SetUnload(int id) {
    BundleLoader::Inst()->UnloadID(id);
}

void AssetBundleLoader::UnloadAsset(const Info& info) {
    BundleLoader::Inst()->UnloadAsset(info);
}

void AssetBundleLoader::UnloadALL() {
    BundleLoader::Inst()->UnloadAll();
}
