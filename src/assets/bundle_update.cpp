// Brings this device's content in line with the content servers' at the start.
#include "app/server.h"
#include "assets/anti_cache.h"
#include "assets/bundle_loader.h"
#include "assets/mobile_save_load.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/season_bg_manager.h"
#include "assets/update_file_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/login/login_ui.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/bundle/frame_budget.h"
#include "platform/device/chance.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"

// The steps depend on one another. LoadHash decides whether the lists are fetched or read from
// disk, the start list supplies the version and checksum of the table bundle, and BinaryDataRead
// needs the reader that OpenTableBundle installs. FindDownLoadList then turns the differences into
// the groups that BundleDownload works through.
Routine BundleLoader::InitBundleLoader() {
    UnloadAll();
    if (Server::Inst()->IsPatches()) co_await UpdateFileManager::Inst()->LoadUpdateFileManager();
    co_await LoadHash();
    co_await LoadStartCRC();
    co_await LoadFileCRC();
    co_await LoadBundlePath(false);
    co_await LoadBundlePath(true);
    co_await OpenTableBundle();
    co_await BinaryDataReader::Inst()->BinaryDataRead();
    FindDownLoadList();
    co_await BundleDownload();
    // Otherwise the next start compares the lists again.
    if (SaveCRCImmediately()) Settings::SetInt("EndDownload", 1);
    SeasonBGManager::CheckAndSave_SeasonBG();
    // The update counts as finished only when no season background check is pending any more.
    co_await Until([] { return SeasonBGManager::CheckCount() <= 0; });
}

void BundleLoader::ShowBar(float progress) {
    if (LoginUI::Inst()) LoginUI::Inst()->SetLabel(LoginTextEnum::Login_Str02, progress);
}

// Fetches one of a list's copies. Nothing goes on without it, so after a failure the player decides.
Routine BundleLoader::LoadList(std::function<std::string()> address,
                               std::function<void(std::span<const uint8_t>)> use) {
    while (true) {
        bool hasArrived = false;
        // Refers to locals of this loop, which is sound because WWWLoad is awaited before they go.
        // hasArrived is set after `use`, so content that makes `use` throw doesn't count as
        // arrived.
        auto take = [&](std::span<const uint8_t> body) {
            use(body);
            hasArrived = true;
        };
        // The address is asked for anew on each round, so callers that draw a copy at random may
        // get another one.
        co_await WWWLoad(address(), {this, take});
        if (hasArrived) co_return;
        co_await AskToTryAgain();
        // The list may have changed together with its digest.
        co_await LoadHash();
    }
}

Routine BundleLoader::AskToTryAgain() {
    // Cleared before asking, or an earlier yes would let the wait below pass at once. After a no
    // it stays false, so the waiting load doesn't go on while the client returns to the logo.
    m_triesAgain = false;
    auto answered = [this](bool isYes) { isYes ? OnTryAgain() : CustomFunction::GotoLogo(); };
    if (UIManager::Inst())
        UIManager::Inst()->Popup_YesOrNo(LoginText::GetText(LoginTextEnum::Table_Error_UpdateInfo), {this, answered});
    co_await Until([this] { return m_triesAgain; });
}

// The lists are large and mostly stay the same, so their digests come first. A digest that can't be had counts as
// changed.
Routine BundleLoader::LoadHash() {
    // WWWLoad can end without calling read, and old digests must not survive that.
    hashStartCRC.clear();
    hashFileCRC.clear();
    auto read = [this](std::span<const uint8_t> body) {
        std::vector<std::string> digests;
        Nrbf::Read(body, digests);
        // Makes both positions readable. A digest missing from a short list becomes empty and so
        // counts as changed.
        digests.resize(2);
        hashStartCRC = digests[0];
        hashFileCRC = digests[1];
    };
    co_await WWWLoad(Server::Inst()->GetPackResourcePath(BinaryDataDefine::HashData()), {this, read});
    auto hasChanged = [](const std::string& digest, const char* stored) {
        // Hashes the stored copy of the server's list, which LoadServerList wrote byte for byte.
        return digest.empty() || Digest::Sha256HexOfFile(MobileSaveLoad::pathForDocumentsFile(stored)) != digest;
    };
    newStartCRC = hasChanged(hashStartCRC, BinaryDataDefine::storagedStartLoadCRC());
    newFileCRC = hasChanged(hashFileCRC, BinaryDataDefine::storagedFileCRC());
    // Makes LoadStartCRC compare the lists even if the last update ran to its end. A change of the
    // file list alone doesn't do this.
    if (newStartCRC) Settings::SetInt("EndDownload", 0);
}

Routine BundleLoader::LoadServerList(bool isStartList) {
    BundleList* list = isStartList ? &dicServerCRC : &dicServerFileCRC;
    const char* stored = isStartList ? BinaryDataDefine::storagedStartLoadCRC() : BinaryDataDefine::storagedFileCRC();
    // The stored copy has just matched its digest and can stand in for the download. If it can't
    // be read after all, the list is fetched as if it were new.
    if (!(isStartList ? newStartCRC : newFileCRC)) {
        std::optional<BundleList> known = MobileSaveLoad::readBinaryFromFile<BundleList>(stored);
        if (known) {
            *list = std::move(*known);
            co_return;
        }
    }
    auto address = [isStartList] {
        // Drawn inside the lambda, so each round of LoadList draws again.
        int copy = Chance::Cosmetic().Int(0, BinaryDataDefine::NUM_OF_DUMMY_BINARY_FILE);
        std::string name = isStartList ? BinaryDataDefine::startLoadCRC(copy) : BinaryDataDefine::fileCRC(copy);
        return Server::Inst()->AssetURL(BinaryDataDefine::resourcePath(name));
    };
    // Its digest isn't compared: that comes from another server, and one of them may be behind.
    co_await LoadList(address, [=](std::span<const uint8_t> body) {
        // Comes before the write, so a body that can't be read throws here and leaves the stored
        // copy alone.
        Nrbf::Read(body, *list);
        // As it came, or its digest would differ at the next start.
        MobileSaveLoad::WriteBytes(stored, body);
    });
}

// What this device has, as it was recorded last. None when there is no record or a damaged one.
static std::optional<BundleList> ReadBundleRecord(const std::string& file, bool* isDamaged) {
    // A damaged record is treated like a missing one, except that isDamaged reports it if the
    // caller passed a flag.
    try {
        return MobileSaveLoad::readBinaryFromFile<BundleList>(file);
    } catch (const Nrbf::Error& error) {
        Log::Warning("The record {} is damaged: {}", file, error.what());
        if (isDamaged) *isDamaged = true;
        return std::nullopt;
    }
}

// The returned wait keeps references to all three lists, so they must stay alive and unchanged
// until it is over. Bundles that only the device has are not reported.
Wait BundleLoader::FindChanges(const BundleList& server, const BundleList& local, BundleList& changed) {
    changed.clear();
    // The position and the count live in the lambda, so each call goes on where the last one
    // stopped.
    return Until([&, next = server.begin(), count = 0.f]() mutable {
        while (next != server.end()) {
            const auto& [key, info] = *next++;
            auto known = local.find(key);
            // The checksum decides, not the version: the same checksum under a newer version is no
            // change.
            if (known == local.end() || known->second.crc != info.crc) changed.emplace(key, info);
            ++count;
            // Tested after an entry has been handled, so each call gets at least one further even
            // when the frame has no time left. After 250 of 1000 entries the bar shows 0.25.
            if (FrameBudget::HasTime()) continue;
            ShowBar(count / float(server.size()));
            return false;
        }
        return true;
    });
}

Routine BundleLoader::LoadStartCRC() {
    std::optional<BundleList> record = ReadBundleRecord(BinaryDataDefine::startLoadCRC(0), &localCRCException);
    co_await LoadServerList(true);
    // Without a record the list starts empty, and the comparison then finds everything missing.
    dicLocalCRC = record.value_or(BundleList());
    dicDownLoadCRC.clear();
    // After an update that ran to its end, nothing is missing until the list changes.
    if (!record || Settings::GetInt("EndDownload") == 0)
        co_await FindChanges(dicServerCRC, dicLocalCRC, dicDownLoadCRC);
    // Outdated bundles leave the record now and return only when BundleDownload_File has finished
    // them. If the client ends in between, they are still known to be missing.
    for (const auto& [key, info] : dicDownLoadCRC) dicLocalCRC.erase(key);
    ShowBar(1);
}

Routine BundleLoader::LoadFileCRC() {
    std::optional<BundleList> record = ReadBundleRecord(BinaryDataDefine::fileCRC(0), nullptr);
    co_await LoadServerList(false);
    dicDownLoadFileCRC.clear();
    // The server's list is loaded in any case because the lookups need it; only the comparison
    // depends on the player's setting.
    if (!PlayerInfo::Inst() || !PlayerInfo::Inst()->ResourcesFullDownload) co_return;
    // Must be a local of this coroutine, since FindChanges refers to it over several frames.
    BundleList local = record.value_or(BundleList());
    co_await FindChanges(dicServerFileCRC, local, dicDownLoadFileCRC);
}

Routine BundleLoader::LoadBundlePath(bool isAnimation) {
    auto address = [isAnimation] {
        // As in LoadServerList, each new round draws a copy again.
        int copy = Chance::Cosmetic().Int(0, BinaryDataDefine::NUM_OF_DUMMY_BINARY_FILE);
        return Server::Inst()->AssetURL(
            BinaryDataDefine::resourcePath(isAnimation ? BinaryDataDefine::animationBundlePathFile(copy)
                                                       : BinaryDataDefine::normalBundlePathFile(copy)));
    };
    co_await LoadList(address, [=, this](std::span<const uint8_t> body) {
        Nrbf::Read(body, isAnimation ? dicAnimationBundlePath : dicNormalBundlePath);
    });
}

Routine BundleLoader::OpenTableBundle() {
    std::string file = BinaryDataDefine::binaryTableFile;
    // path stays the key for StartLoad, IsRetry and EndLoad, while url moves on with each try.
    std::string path = Server::Inst()->AssetURL(BinaryDataDefine::resourcePath(file)), url = path;
    StartLoad(path);
    while (true) {
        url = AntiCache::URLAntiCacheRandomizer(url);
        // Looked up in each round because LoadStartCRC below may have replaced the list, and the
        // old pointer with it.
        const BundleInfo* info = GetServerBundleInfo(file);
        auto request = BundleCache::Fetch(url, info ? info->version : 0, info ? info->crc : 0);
        co_await Until([&] { return request->IsDone(); });
        if (std::shared_ptr<Bundle> bundle = request->GetBundle()) {
            // The lambda shares ownership of the bundle and keeps it open for as long as it is
            // installed. A table that the bundle can't supply gives null.
            BinaryDataReader::assetBundleBinary = [bundle](const std::string& table) {
                std::optional<std::vector<uint8_t>> bytes = bundle->Read(table);
                return bytes ? std::make_shared<const std::vector<uint8_t>>(std::move(*bytes)) : nullptr;
            };
            break;
        }
        std::string error = request->Error();
        Log::Warning("The tables can't be had from {}: {}", url, error);
        if (IsRetry(path, error)) {
            co_await Seconds(0.1);
            continue;
        }
        // Removes the used-up counter. Otherwise StartLoad below, which leaves an existing entry
        // as it is, would grant no new tries.
        EndLoad(path);
        co_await AskToTryAgain();
        // They may have been replaced together with the list that names their checksum.
        co_await LoadHash();
        co_await LoadStartCRC();
        StartLoad(path);
    }
    EndLoad(path);
}

void BundleLoader::FindDownLoadList() {
    // The downloads register their assets with this component, so it has to exist before
    // BundleDownload starts.
    if (!Scene::Find("AssetBundleManager")) Scene::Create("AssetBundleManager").Add<MyAssetBundleManager>();
    dicTypeCRC.clear();
    // A bundle in both lists is entered once if its path gives the same group, with the later
    // list's data, so it is neither fetched nor counted twice.
    for (const BundleList* list : {&dicDownLoadCRC, &dicDownLoadFileCRC})
        for (const auto& [key, info] : *list) dicTypeCRC[FindAssetType(info.path)][key] = info;
}
