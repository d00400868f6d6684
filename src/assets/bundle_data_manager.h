#pragma once
#include "assets/bundle_loader.h"
#include "platform/bundle/bundle.h"
#include "platform/scene/enums.h"

#define LOADING_STATE_LIST(X) X(EMPTY, 0) X(LOADING, 1) X(LOADED, 2)
ENUM(LOADING_STATE, LOADING_STATE_LIST)

// Keeps every bundle and every asset in memory once, counts who uses them, and lets go of a bundle with its last user.
// A load that fails leaves nothing behind, so that the next request tries again.
class BundleDataManager : public Singleton<BundleDataManager> {
    COMPONENT(BundleDataManager)
public:
    using CallBack = Callback<void(const LoadedAsset&)>;
    using Failed = Callback<void()>;

    // Exactly one of the two is called, in a later frame. Each asset handed over is one use, which UnloadObject ends.
    Routine Co_GetObject(std::shared_ptr<ABInfo> info, BundleAddress address, CallBack callBack, Failed failed) {
        return Get(std::move(info), std::move(address), false, std::move(callBack), std::move(failed));
    }
    // An asset that lies scrambled in its bundle.
    Routine Co_GetDecryptObject(std::shared_ptr<ABInfo> info, BundleAddress address, CallBack callBack, Failed failed) {
        return Get(std::move(info), std::move(address), true, std::move(callBack), std::move(failed));
    }
    void UnloadObject(const std::shared_ptr<ABInfo>& info);
    void ClearAll();
    size_t BundleCount() const { return dicAssetBundles.size(); }  // in memory or on their way

    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    // EMPTY: given up or cleared, and no longer in the table.
    struct AssetBundle_Info {
        std::shared_ptr<Bundle> ibundle;
        int nRefCount = 0;  // of all its assets
        LOADING_STATE state = LOADING_STATE::LOADING;
    };
    struct Object_Info {
        LoadedAsset iobject;
        std::shared_ptr<Bundle> iDecryptedBundle;
        std::string bundleName;
        int nRefCount = 0;
        LOADING_STATE state = LOADING_STATE::LOADING;
    };
    using BundleEntry = std::shared_ptr<AssetBundle_Info>;
    using ObjectEntry = std::shared_ptr<Object_Info>;

    Routine Get(std::shared_ptr<ABInfo> info, BundleAddress address, bool isScrambled, CallBack callBack,
                Failed failed);
    Routine Co_LoadAssetBundle(BundleEntry entry, std::shared_ptr<ABInfo> info, BundleAddress address);
    Routine LoadObject(ObjectEntry entry, BundleEntry bundle, std::shared_ptr<ABInfo> info, std::string fileName,
                       bool isScrambled);
    void LetGo(const std::string& bundleName, const BundleEntry& bundle);
    bool IsRetry(const std::string& url, const std::string& error);

    OrderedMap<std::string, BundleEntry> dicAssetBundles;
    OrderedMap<std::string, ObjectEntry> dicObjects;  // by the address's path, letter by letter
    std::unordered_map<std::string, int> dicLoadingRetryCounter;
    int nLoadingcount = 0;
};
