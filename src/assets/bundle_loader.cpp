/*
 * Finds the bundle and address of an asset, tells whether the device has it, and loads small files
 * with retries. Lookups go from the asset's name through a name-to-bundle map to the server's and
 * the device's lists, so the update must have filled these first; an asset without a mapping is
 * taken to have a bundle of its own. Each load is framed by StartLoad and EndLoad with the same
 * URL, and IsRetry counts its failures in between. dicLocalCRC is the shared record of what the
 * device holds, and SaveCRCImmediately writes it to disk.
 */
#include "assets/bundle_loader.h"

#include "app/game_define.h"
#include "app/server.h"
#include "app/version.h"
#include "assets/anti_cache.h"
#include "assets/bundle_data_manager.h"
#include "assets/mobile_save_load.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/error_popup.h"
#include "data/tables/binary_data_define.h"
#include "events/event_hub.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/bundle/frame_budget.h"
#include "platform/device/culture.h"
#include "platform/device/digest.h"
#include "platform/device/http.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

REFLECT(BundleLoader, Component)

static constexpr const char* BUNDLE_ENDING = ".abpack";

// A path without a slash comes back whole, since npos + 1 wraps to 0.
static std::string FileNameOf(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

static std::string AssetNameOf(std::string_view path) {
    std::string name = FileNameOf(path);
    return name.substr(0, name.rfind('.'));
}

// Empty before the log-in server has named the content servers: what is loaded then fails like any other load.
static std::string ContentURL(const std::string& path) {
    Ref<Server> server = Server::Inst();
    return server ? server->AssetURL(path) : "";
}

// The address of an asset that has a bundle of its own.
static std::string DirectURL(std::string_view path) {
    // "(os)/a/b" becomes "android/fileresource/a/b.abpack" below the content server's address.
    return ContentURL(Text::Replace(path, "(os)", "android/fileresource") + BUNDLE_ENDING);
}

void BundleLoader::OnCreate() {
    EventHub::OnDownloadAsset.Add(this, &BundleLoader::SaveCRC);
}

void BundleLoader::OnFrame() {
    // Runs on below zero without harm, as SaveCRC only asks whether it is still positive.
    fIgnorTimer -= Time::Delta();
}

void BundleLoader::OnDestroy() {
    // Tested for null, unlike in UnloadAll, because the manager may be gone before this component.
    if (Ref<BundleDataManager> cache = BundleDataManager::Present()) cache->ClearAll();
}

// Events within 10 seconds of a save are dropped, not postponed. What they announced reaches the
// disk with the next save, at the latest with the one that ends the update.
void BundleLoader::SaveCRC(const ABInfo&) {
    if (fIgnorTimer > 0) return;
    SaveCRCImmediately();
    fIgnorTimer = IgnorTime;
}

bool BundleLoader::SaveCRCImmediately() {
    // First, or a client that is killed now would never again count a recorded bundle's assets as downloaded.
    if (Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst()) registry->SaveFile();
    // These two files are the records that LoadStartCRC and LoadFileCRC read at the next start;
    // the server's lists are stored under other names. The second write stands before && so that
    // it happens even if the first has failed.
    bool isSaved = MobileSaveLoad::writeBinaryToFile(BinaryDataDefine::startLoadCRC(0), dicLocalCRC);
    return MobileSaveLoad::writeBinaryToFile(BinaryDataDefine::fileCRC(0), dicLocalCRC) && isSaved;
}

// ---- Looking up assets

BundleAddress BundleLoader::FindAddress(const ABInfo& info, const OrderedMap<std::string, std::string>& bundles) const {
    std::string path = Culture::ToLower(info.Path);
    std::string name = AssetNameOf(path);
    auto mapped = bundles.find(name);
    // The asset's extension stays in the bundle's name: "x/Hat.png" leads to the bundle
    // "hat.png.abpack" with the asset "hat.png".
    if (mapped == bundles.end()) {
        std::string file = FileNameOf(path);
        return {file + BUNDLE_ENDING, file, DirectURL(BinaryDataDefine::GetResourcePath(path))};
    }
    BundleAddress address{mapped->second, name, ""};
    // Stays 0 when the server's list lacks the bundle, so a local entry of version 1 or more then
    // supplies the address.
    int version = 0;
    if (auto entry = dicServerFileCRC.find(address.bundleName); entry != dicServerFileCRC.end()) {
        version = entry->second.version;
        address.bundleURL = ContentURL("/" + entry->second.path);
    }
    auto entry = dicLocalCRC.find(address.bundleName);
    // The local entry wins only if it is strictly newer: with 5 on the server and 7 here the local
    // path is taken, with 5 and 5 the server's.
    if (entry != dicLocalCRC.end() && entry->second.version > version)
        address.bundleURL = ContentURL("/" + entry->second.path);
    // Only logged: the caller still gets the address, with an empty URL.
    if (address.bundleURL.empty()) Log::Error("Not found bundle : {}", address.bundleName);
    return address;
}

BundleAddress BundleLoader::GetDownloadSoundInfo(const ABInfo& info, bool isSong) const {
    // Only a song's path is lower-cased; any other is looked up just as it is written.
    std::string path = isSong ? Culture::ToLower(info.Path) : info.Path.str();
    std::string name = AssetNameOf(path);
    // The URL is built from the bundle's name alone, so unlike FindAddress this needs neither of
    // the version lists.
    if (auto mapped = dicNormalBundlePath.find(name); mapped != dicNormalBundlePath.end())
        return {mapped->second, name, ContentURL(BinaryDataDefine::resourcePath(mapped->second))};
    std::string file = FileNameOf(path);
    return {file + BUNDLE_ENDING, file, DirectURL(BinaryDataDefine::GetResourcePath(path))};
}

void BundleLoader::GetBundleCrc(const std::string& bundleName, uint32_t& crc, int& version) const {
    crc = 0;
    version = 0;
    // The server's list has to come first, since its entry is taken unconditionally and the local
    // one only if its version is higher. At equal versions the server's checksum stands.
    for (const BundleList* list : {&dicServerFileCRC, &dicLocalCRC}) {
        auto entry = list->find(bundleName);
        if (entry == list->end() || (list == &dicLocalCRC && entry->second.version <= version)) continue;
        crc = entry->second.crc;
        version = entry->second.version;
    }
    if (!crc && !version) Log::Error("{}", bundleName);
}

bool BundleLoader::IsAssetBundle(const ABInfo& info) const {
    std::string bundle = GetDownloadInfo(info).bundleName;
    return dicServerFileCRC.contains(bundle) || dicLocalCRC.contains(bundle);
}

bool BundleLoader::IsDownLoadedCheck(const ABInfo& info) const {
    uint32_t crc = 0;
    int version = 0;
    std::string name = Culture::ToLower(AssetNameOf(info.Path));
    // The first map that knows the name decides, the animations before the rest.
    for (const auto* bundles : {&dicAnimationBundlePath, &dicNormalBundlePath}) {
        auto mapped = bundles->find(name);
        if (mapped == bundles->end()) continue;
        GetBundleCrc(mapped->second, crc, version);
        auto entry = dicLocalCRC.find(mapped->second);
        // The cache is asked for the newer of the two known versions under the path of the local
        // record. A bundle without a local record counts as not downloaded.
        return entry != dicLocalCRC.end() && BundleCache::Has(ContentURL("/" + entry->second.path), version);
    }
    GetBundleCrc(Culture::ToLower(FileNameOf(info.Path)) + BUNDLE_ENDING, crc, version);
    return BundleCache::Has(DirectURL(info.Path), version);
}

// The pointer leads into dicServerCRC, so don't keep it across LoadServerList, which refills that
// list.
const BundleInfo* BundleLoader::GetServerBundleInfo(const std::string& name) const {
    auto entry = dicServerCRC.find(name);
    return entry == dicServerCRC.end() ? nullptr : &entry->second;
}

bool BundleLoader::TakeUnloadID(int id) {
    auto found = std::ranges::find(m_UnloadID, id);
    if (found == m_UnloadID.end()) return false;
    // Removes one entry only, so an ID that was cancelled twice is answered with true twice.
    m_UnloadID.erase(found);
    return true;
}

void BundleLoader::UnloadAll() {
    BundleDataManager::Inst()->ClearAll();
}

void BundleLoader::UnloadAsset(const std::shared_ptr<ABInfo>& info) {
    BundleDataManager::Inst()->UnloadObject(info);
}

void BundleLoader::Co_DownLoadObject(std::shared_ptr<ABInfo> info, int index, Callback<void(int)> callback,
                                     Callback<void()> failed) {
    if (!info) return failed();
    // Only the bundle's presence on the device matters, so the asset is released as soon as it
    // arrives. The captured info lives until then.
    auto arrived = [this, info, index, callback](const LoadedAsset&) {
        UnloadAsset(info);
        callback(index);
    };
    BundleDataManager::Inst()->Co_GetObject(info, GetDownloadInfo(*info), {this, arrived}, std::move(failed));
}

// ---- Small files

void BundleLoader::StartLoad(const std::string& url) {
    // A URL that is already loading keeps its counter and is not counted again.
    if (dicLoadingRetryCounter.emplace(url, defLoadRetryCount).second) ++nBundleDownloadCount;
}

bool BundleLoader::IsRetry(const std::string& url, const std::string& error) {
    // A stall has taken half a minute: there is time for one more mirror.
    constexpr int STALL_COST = (defLoadRetryCount + 1) / 2;
    // A timeout costs (5 + 1) / 2 = 3 of the five tries: the first leaves 2, the second -1, which
    // ends it. Other errors cost 1, so the fifth is the last. StartLoad must have run, or the
    // counter begins at 0 and no retry is granted.
    return (dicLoadingRetryCounter[url] -= Transfer::IsTimeout(error) ? STALL_COST : 1) > 0;
}

void BundleLoader::EndLoad(const std::string& url) {
    dicLoadingRetryCounter.erase(url);
    if (nBundleDownloadCount > 0) --nBundleDownloadCount;
}

Routine BundleLoader::WWWLoad(std::string path, Callback<void(std::span<const uint8_t>)> use) {
    StartLoad(path);
    std::string url = path;
    while (true) {
        // The address changes with each try, but path remains the key of the counter.
        url = AntiCache::URLAntiCacheRandomizer(url);
        std::unique_ptr<HttpRequest> request = Http::Get(url);
        co_await Until([&] { return request->IsDone(); });
        std::string error = request->Error();
        if (error.empty()) {
            // Cut short or replaced on the way: another mirror may have it whole.
            try {
                // Runs within the try block, so content that can't be read takes the same way as a
                // failed transfer.
                use(Digest::BytesOf(request->Body()));
            } catch (const std::runtime_error& damage) {
                error = damage.what();
            }
        }
        if (error.empty()) break;
        Log::Warning("{} can't be had: {}", url, error);
        if (IsRetry(path, error)) {
            co_await Seconds(0.1);
        } else if (Transfer::IsTimeout(error)) {
            // Going on without it would only stall at the next file.
            co_await AskToTryAgain();
            // Agreeing to go on grants five new tries within the same load.
            dicLoadingRetryCounter[path] = defLoadRetryCount;
        } else {
            // Gives up without having called `use`; LoadList recognises the failure by just that.
            ErrorPopup::PopupWWW(error + "\n" + path, path);
            break;
        }
    }
    // Reached after success and after giving up alike, so the running count always comes down
    // again.
    EndLoad(path);
}

// ---- Charts

bool BundleLoader::SaveKeyNote(const Bundle& bundle, const std::string& asset) {
    std::optional<std::vector<uint8_t>> chart = bundle.Read(asset);
    // The folder is dropped, so charts of the same name overwrite each other. LoadKeynoteFile
    // finds a chart only if its file name is the song's, an underscore, the difficulty and
    // ".bytes".
    return chart && MobileSaveLoad::WriteBytes("keynote/" + FileNameOf(asset), *chart);
}

// Holds the bundle by shared_ptr because the work spreads over several frames. A chart that can't
// be stored is passed over.
Routine BundleLoader::LocalSaveKeyNote(std::shared_ptr<Bundle> bundle) {
    for (const std::string& asset : bundle->AssetNames()) {
        co_await Until(FrameBudget::HasTime);
        SaveKeyNote(*bundle, asset);
    }
}

// index must be a valid position in LevelOfDifficultyString.
std::optional<std::vector<uint8_t>> BundleLoader::LoadKeynoteFile(const std::string& FileName, int index) {
    return MobileSaveLoad::ReadBytes(
        fmt::format("keynote/{}_{}.bytes", FileName, GameDefine::LevelOfDifficultyString[index]));
}
