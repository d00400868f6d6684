/*
 * Loads bundles and the assets in them as coroutines, sharing each between all who ask. Get joins
 * or starts the load of the bundle, waits for it, then does the same for the asset. Waiting
 * requests watch the entry's state, which leaves LOADING on success, on failure and in ClearAll.
 * They hold the entries themselves, so they can still read the state after an entry has left its
 * table. A request counts once for the bundle and once for the asset, and UnloadObject takes both
 * back.
 */
#include "assets/bundle_data_manager.h"

#include "assets/anti_cache.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/scramble.h"
#include "core/screens/error_popup.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/bundle/frame_budget.h"
#include "platform/device/culture.h"
#include "platform/device/transfer.h"
#include "platform/scene/log.h"

REFLECT(BundleDataManager, Component)

static constexpr int MAX_LOADING_COUNT = 20;
static constexpr int BUNDLE_ATTEMPTS = 10;

// Every avatar needs the default outfits, and every screen itself: they don't wait behind others.
static bool IsUrgent(const ABInfo& info) {
    static constexpr std::string_view defaultSets[] = {"f2setc26", "f3setc11", "f4setc9",
                                                       "msetc25",  "m3setc11", "m4setc7"};
    return std::ranges::find(defaultSets, info.AssetName.view()) != std::end(defaultSets) ||
           Culture::ContainsIgnoreCase(info.Path, "/ui/");
}

// Avatars come and go while the game is played, and nobody should feel it.
static auto BudgetOf(const ABInfo& info) {
    // What is returned is the test and not its result, so that a waiting coroutine can ask it
    // anew.
    bool isOfAvatar = info.isDecrypted || Culture::ContainsIgnoreCase(info.Path, "/facial/");
    return isOfAvatar ? FrameBudget::HasSpareTime : FrameBudget::HasTime;
}

Routine BundleDataManager::Get(std::shared_ptr<ABInfo> info, BundleAddress address, bool isScrambled, CallBack callBack,
                               Failed failed) {
    // Whoever asks may still be noting down what it asked for.
    co_await NextFrame();
    BundleEntry bundle = dicAssetBundles.get(address.bundleName);
    if (!bundle) {
        // The entry is in the table before its download starts, so a request that comes meanwhile
        // joins it instead of fetching the bundle twice.
        bundle = dicAssetBundles[address.bundleName] = std::make_shared<AssetBundle_Info>();
        Co_LoadAssetBundle(bundle, info, address);
    }
    // Counted before the wait, so that another user's release can't unload the bundle while this
    // request still needs it.
    ++bundle->nRefCount;
    co_await Until([&] { return bundle->state != LOADING_STATE::LOADING; });
    // The count needs no return here: an entry that failed or was cleared has already left the
    // table.
    if (bundle->state != LOADING_STATE::LOADED) {
        failed();
        co_return;
    }

    ObjectEntry object = dicObjects.get(info->Path);
    if (!object) {
        object = dicObjects[info->Path] = std::make_shared<Object_Info>();
        object->bundleName = address.bundleName;
        LoadObject(object, bundle, info, address.fileName, isScrambled);
    }
    ++object->nRefCount;
    co_await Until([&] { return object->state != LOADING_STATE::LOADING; });
    if (object->state == LOADING_STATE::LOADED) {
        // With nobody to take the asset, nobody would release it later, so its use ends here.
        if (!callBack) UnloadObject(info);
        callBack(object->iobject);
        co_return;
    }
    // The asset's entry is already out of its table, but the bundle may be in use by others and
    // has to get its count back.
    LetGo(address.bundleName, bundle);
    failed();
}

Routine BundleDataManager::LoadObject(ObjectEntry entry, BundleEntry bundle, std::shared_ptr<ABInfo> info,
                                      std::string fileName, bool isScrambled) {
    co_await Until(BudgetOf(*info));
    // ClearAll may have run during the wait. The bundle is unloaded then and must not be read.
    if (entry->state != LOADING_STATE::LOADING) {
        Log::Error("리소스 로드({}) 중 데이터가 증발하는 현상 발생  =  {}",
                   isScrambled ? "Co_GetDecryptObject" : "Co_GetObject", info->Path);
        co_return;
    }
    if (!isScrambled) {
        entry->iobject = bundle->ibundle->Load(Text::Replace(fileName, "_icon", ""));
    } else {
        try {
            // The stored bytes, once revealed with the file name, form a bundle of their own. Its
            // asset bears the bundle's name up to the last dot: "hat.x" gives "hat", and a name
            // without a dot is used whole.
            std::optional<std::vector<uint8_t>> stored = bundle->ibundle->Read(fileName);
            if (!stored) throw Error("there is no such asset");
            entry->iDecryptedBundle = Bundle::FromMemory(Scramble::Reveal(*stored, fileName));
            std::string name = entry->iDecryptedBundle->Name();
            entry->iobject = entry->iDecryptedBundle->Load(name.substr(0, name.rfind('.')));
            entry->iDecryptedBundle->Unload(false);
        } catch (const Error& error) {
            Log::Error("{} can't be unscrambled: {}", info->Path, error.what());
            // The state has to leave LOADING, or the requests waiting in Get would never go on.
            // With the entry erased, the next request starts afresh.
            entry->state = LOADING_STATE::EMPTY;
            dicObjects.erase(info->Path);
            co_return;
        }
    }
    entry->state = LOADING_STATE::LOADED;
    Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst();
    if (registry && !registry->CheckDownloaded(info)) registry->LoadedAssetbundle(info);
}

Routine BundleDataManager::Co_LoadAssetBundle(BundleEntry entry, std::shared_ptr<ABInfo> info, BundleAddress address) {
    std::string url = address.bundleURL;
    std::string error;
    bool isUrgent = IsUrgent(*info);
    // Comes before the fetch, which uses the version and CRC that are filled into the address
    // here.
    BundleLoader::Inst()->GetBundleCrc(address.bundleName, info->CRC, info->Version);
    dicLoadingRetryCounter.emplace(address.bundleURL, BUNDLE_ATTEMPTS);
    while (true) {
        // Urgent bundles skip the wait but still take a place in the count, so it can rise above
        // the limit and hold the others back longer.
        co_await Until([&] { return isUrgent || nLoadingcount < MAX_LOADING_COUNT; });
        ++nLoadingcount;
        // Each attempt starts from the URL of the last one, so a retry moves on to a further
        // server. The retry counter stays under address.bundleURL, which doesn't change.
        url = Culture::ToLower(AntiCache::URLAntiCacheRandomizer(url));
        auto request = BundleCache::Fetch(url, info->Version, info->CRC);
        co_await Until([&, hasTime = BudgetOf(*info)] { return hasTime() && request->IsDone(); });
        // The place is given back before any of the exits below, or it would be lost for later
        // downloads.
        --nLoadingcount;
        if (entry->state != LOADING_STATE::LOADING) co_return;  // cleared meanwhile
        error = request->Error();
        if (error.empty()) {
            dicLoadingRetryCounter.erase(address.bundleURL);
            entry->ibundle = request->GetBundle();
            entry->state = LOADING_STATE::LOADED;
            co_return;
        }
        if (!IsRetry(address.bundleURL, error)) break;
        co_await EndOfFrame();
    }
    Log::Error("The bundle {} can't be had: {}", url, error);
    ErrorPopup::PopupWWW("\n" + error, url);
    entry->state = LOADING_STATE::EMPTY;
    dicAssetBundles.erase(address.bundleName);
}

// Takes one off the counter for an ordinary error and five for a timeout. From 10, a first timeout
// leaves 5 and allows a retry, a second leaves 0 and ends it.
bool BundleDataManager::IsRetry(const std::string& url, const std::string& error) {
    // A stall has taken half a minute: there is time for one more mirror.
    return (dicLoadingRetryCounter[url] -= Transfer::IsTimeout(error) ? BUNDLE_ATTEMPTS / 2 : 1) > 0;
}

// One request less for the bundle.
void BundleDataManager::LetGo(const std::string& bundleName, const BundleEntry& bundle) {
    // A cleared bundle is already unloaded, and its name may by now belong to a newer entry, which
    // the erase below would wrongly remove.
    if (--bundle->nRefCount > 0 || bundle->state != LOADING_STATE::LOADED) return;
    if (bundle->ibundle) bundle->ibundle->Unload(true);
    dicAssetBundles.erase(bundleName);
}

void BundleDataManager::UnloadObject(const std::shared_ptr<ABInfo>& info) {
    ObjectEntry object = info ? dicObjects.get(info->Path) : nullptr;
    // An asset that is unknown or still loading has no finished use to end, so the call does
    // nothing.
    if (!object || object->state != LOADING_STATE::LOADED) return;
    --object->nRefCount;
    // The bundle's count is the sum over its assets: with one asset used twice and another once it
    // stands at 3, and each release takes one off.
    if (BundleEntry bundle = dicAssetBundles.get(object->bundleName)) {
        LetGo(object->bundleName, bundle);
    } else {
        Log::Error("오브젝트 레퍼런스 카운트 보다 어셋번들 레퍼런스 카운트가 먼저 0이 되는 케이스가 발생함.");
        Log::Error("{}삭제해야할 번들이 없음.", object->bundleName);
        return;
    }
    if (object->nRefCount > 0) return;
    if (object->iDecryptedBundle) object->iDecryptedBundle->Unload(true);
    dicObjects.erase(info->Path);
}

void BundleDataManager::ClearAll() {
    // Requests that are under way see by the state that they were given up.
    for (auto& [path, object] : dicObjects) object->state = LOADING_STATE::EMPTY;
    dicObjects.clear();
    for (auto& [name, bundle] : dicAssetBundles) {
        // Pays no heed to the counts. The state is set before the table is emptied, as the
        // coroutines that still hold the entry have no other sign to stop.
        bundle->state = LOADING_STATE::EMPTY;
        if (bundle->ibundle) bundle->ibundle->Unload(true);
    }
    dicAssetBundles.clear();
}

// Saves both on pausing and on resuming, as the argument isn't looked at.
void BundleDataManager::OnPause(bool) {
    if (Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst()) registry->SaveFile();
}

void BundleDataManager::OnQuit() {
    OnPause(true);
}
