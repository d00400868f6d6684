// Downloads the bundles that changed, after the player has agreed.
#include "app/server.h"
#include "app/update_info_define.h"
#include "assets/anti_cache.h"
#include "assets/bundle_loader.h"
#include "assets/mobile_save_load.h"
#include "assets/my_asset_bundle_manager.h"
#include "core/screens/error_popup.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "lobby/login/login_ui.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/bundle/frame_budget.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/transfer.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

namespace {

// What a bundle is for, by the first of these words that its path contains.
struct ContentGroup {
    // Compared with the lower-cased path, so a word with a capital letter would never match.
    std::string_view word;
    TextEnum label;
};
// The order matters because the first hit wins: "coupleobj" stands before "couple" and
// "sharedtexture" before "text", or the shorter word would take their paths.
constexpr ContentGroup CONTENT_GROUPS[] = {
    {"ui_th", TextEnum::Download_Str01},
    {"ui_vi", TextEnum::Download_Str01},
    {"ui", TextEnum::Download_Str01},
    {"dance", TextEnum::Download_Str02},
    {"emotion", TextEnum::Download_Str03},
    {"facial", TextEnum::Download_Str04},
    {"music", TextEnum::Download_Str05},
    {"stage", TextEnum::Download_Str06},
    {"waitingroom", TextEnum::Download_Str07},
    {"parts", TextEnum::Download_Str08},
    {"acc", TextEnum::Download_Str09},
    {"set", TextEnum::Download_Str10},
    {"animation", TextEnum::Download_Str11},
    {"icon", TextEnum::Download_Str12},
    {"notice", TextEnum::Download_Str13},
    {"noticeicon", TextEnum::Download_Str14},
    {"sharedtexture", TextEnum::Download_Str15},
    {"keynote", TextEnum::Download_Str16},
    {"coupleobj", TextEnum::Download_Str17},
    {"couple", TextEnum::Download_Str18},
    {"particle", TextEnum::Download_Str19},
    {"balloon", TextEnum::Download_Str20},
    {"text", TextEnum::Download_Str21},
    {"blueprint", TextEnum::Download_Str12},
    {"binarytable", TextEnum()},
    {"normal", TextEnum::Download_Str22},
    {"rank", TextEnum::Download_Str23},
    {"smtb", TextEnum::Download_Str24},
    {"bomb", TextEnum::Download_Str25},
    {"item", TextEnum::Download_Str22},
    {"brooch", TextEnum::Download_Str22},
    {"profile", TextEnum::Download_Str22},
    {"fam", TextEnum::Download_Str22},
};

// Searches the whole path, folders included. The result points into the constant table and so
// stays valid; it is null when no word occurs.
const ContentGroup* FindContentGroup(std::string_view path) {
    std::string lower = Culture::ToLower(path);
    for (const ContentGroup& group : CONTENT_GROUPS)
        if (lower.find(group.word) != lower.npos) return &group;
    return nullptr;
}

// The unit in which a download is told, by its whole size.
struct VolumeUnit {
    // The smallest total, in bytes, that is told in this unit. For gigabytes it is also the
    // divisor.
    uint64_t from;
    const char* name;
    int shift;  // 0: of a gigabyte, whose fractions count
    LoginTextEnum question;

    // Gigabytes keep their fraction while the smaller units drop it: 1,572,864 bytes count as 1
    // megabyte, because the shift by 20 discards the half.
    double Count(uint64_t bytes) const {
        return from > 1 << 20 ? double(bytes) / double(from) : double(bytes >> shift);
    }
};
// Must stay sorted from large to small, since the first entry that the total reaches is taken. The
// last one starts at 0 and fits any total, so VolumeUnitOf can dereference its search result
// untested.
constexpr VolumeUnit VOLUME_UNITS[] = {{1'073'700'000, "GB", 0, LoginTextEnum::DownloadVolumeGB},
                                       {1 << 20, "MB", 20, LoginTextEnum::DownloadVolumeMB},
                                       {1 << 10, "KB", 10, LoginTextEnum::DownloadVolumeKB},
                                       {0, "bytes", 0, LoginTextEnum::DownloadVolumeBytes}};

const VolumeUnit& VolumeUnitOf(uint64_t total) {
    return *std::ranges::find_if(VOLUME_UNITS, [&](const VolumeUnit& unit) { return total >= unit.from; });
}

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so a bare name comes back whole.
std::string LastPart(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

// Drops only the last extension: "a/b.c.d" gives "b.c".
std::string Stem(std::string_view path) {
    std::string name = LastPart(path);
    return name.substr(0, name.rfind('.'));
}

}  // namespace

// The empty result serves as a group too: FindDownLoadList gathers under it the bundles whose path
// has none of the words.
std::string BundleLoader::FindAssetType(std::string_view path) {
    const ContentGroup* group = FindContentGroup(path);
    return group ? std::string(group->word) : "";
}

std::string BundleLoader::FindAssetString(std::string_view path) {
    const ContentGroup* group = FindContentGroup(path);
    if (!group) return "";
    if (group->label == TextEnum()) return LoginText::GetText(LoginTextEnum::Login_Str04);  // the tables, texts too
    return TextManager::GetText(group->label);
}

// Yes sets the flag that BundleDownload waits for after AskToDownload.
void BundleLoader::ContinueDownload(bool isContinue) {
    if (isContinue)
        continueDownload = true;
    else
        Device::Quit();
}

// Both amounts are told in the unit of the total, so they can be compared. With 5 MB to fetch, 512
// KB done still count as 0 MB.
std::string BundleLoader::VolumeLabel(const std::string& type) const {
    const VolumeUnit& unit = VolumeUnitOf(totalVolumes);
    return fmt::format("({}{} / {}{}) {}", Culture::Grouped(unit.Count(totalDownloadVolumes), 2), unit.name,
                       Culture::Grouped(unit.Count(totalVolumes), 2), unit.name, type);
}

// fprogress is the progress within the present group of bundles, ftotalProgress the one over all
// groups.
void BundleLoader::TableCount(const std::string& type, float fprogress, float ftotalProgress) {
    if (!LoginUI::Inst()) return;
    LoginUI::Inst()->SetLabel(VolumeLabel(type), fprogress);
    LoginUI::Inst()->Down(ftotalProgress);
}

void BundleLoader::AskToDownload() {
    if (!UIManager::Inst()) return;
    const VolumeUnit& unit = VolumeUnitOf(totalVolumes);
    // localCRCException is set when LoadStartCRC found the device's record damaged, which calls
    // for another explanation of the download.
    auto reason = localCRCException ? LoginTextEnum::DownloadMessage2 : LoginTextEnum::DownloadMessage1;
    std::string size = Culture::Grouped(unit.Count(totalVolumes), unit.from > 1 << 20 ? 2 : 0);
    UIManager::Inst()->Popup_YesOrNo(FillText(LoginText::GetText(unit.question), LoginText::GetText(reason), size),
                                     {this, &BundleLoader::ContinueDownload});
}

Routine BundleLoader::BundleDownload() {
    double startTime = Time::RealSinceStart();
    auto address = [] { return Server::Inst()->GetPackResourcePath(BinaryDataDefine::dataVolumesFile); };
    co_await LoadList(address, [this](std::span<const uint8_t> body) { Nrbf::Read(body, volumesData); });
    for (const auto& [type, bundles] : dicTypeCRC) {
        totalcount += float(bundles.size());
        for (const auto& [key, info] : bundles) {
            // A bundle of unknown size adds nothing to the total but is downloaded all the same.
            auto volume = volumesData.find(Culture::ToLower(info.name));
            if (volume == volumesData.end())
                Log::Warning("The size of {} is not known", info.name);
            else
                totalVolumes += volume->second;
        }
    }

    // With a total of 0 there is no size to ask about, and the wait below passes at once.
    continueDownload = totalVolumes == 0;
    if (!continueDownload) AskToDownload();
    co_await Until([this] { return continueDownload; });
    if (LoginUI::Inst()) LoginUI::Inst()->SetTotalCount(int(totalcount));

    // counttype and indextype start anew for each group, because BundleDownload_File divides by
    // the one and counts up the other to place the bar.
    for (const auto& [type, bundles] : dicTypeCRC) {
        counttype = float(bundles.size());
        indextype = 0;
        std::vector<Download> downloads;
        for (const auto& [key, info] : bundles)
            downloads.push_back({Server::Inst()->AssetURL("/" + info.path), FindAssetString(info.path), key, info});
        co_await StartDownloads(std::move(downloads));
    }
    // StartDownloads returns when each download has been begun or set aside, not when they are
    // finished, hence the wait for the running count. The failed ones are tried again for as long
    // as the player agrees; the list is emptied on handing it over, so that it then collects only
    // new failures.
    while (true) {
        co_await Until([this] { return nBundleDownloadCount < 1; });
        if (m_failedDownloads.empty()) break;
        co_await AskToTryAgain();
        m_isStalled = false;
        co_await StartDownloads(std::exchange(m_failedDownloads, {}));
    }
    if (LoginUI::Inst()) LoginUI::Inst()->DownLoadComplet();

    if (UpdateInfoDefine::TYPE != UpdateInfoDefine::ServerType::RC || totalVolumes == 0) co_return;
    // 3725 seconds give 1 hour, 2 minutes and 5 seconds. The clock started before the player was
    // asked, so the time taken to answer is included.
    auto seconds = int(Time::RealSinceStart() - startTime);
    std::string text =
        fmt::format("설치 시간은 {}시간 {}분 {}초 입니다.", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    if (!UIManager::Inst()) co_return;
    UIManager::Inst()->Popup_OK(text, 0, 150, {this, &BundleLoader::OnTimeCheckConfirm});
    // Holds up the end of the update until OnTimeCheckConfirm has run.
    co_await Until([this] { return isTimeCheck; });
}

Routine BundleLoader::StartDownloads(std::vector<Download> downloads) {
    for (Download& download : downloads) {
        // WWWLoad and OpenTableBundle count in nBundleDownloadCount as well, so their loads also
        // take up places here.
        co_await Until(
            [this] { return nBundleDownloadCount < MAX_SAME_TIME_DOWNLOAD_COUNT && FrameBudget::HasTime(); });
        // After a stall the remaining downloads go straight to the failed list, to be begun once
        // the player has chosen to try again. The others are started without co_await and so run
        // side by side.
        if (m_isStalled)
            m_failedDownloads.push_back(std::move(download));
        else
            BundleDownload_File(std::move(download));
    }
}

Routine BundleLoader::BundleDownload_File(Download download) {
    // Refers into the parameter, which the coroutine owns, so it is valid only until download is
    // moved away.
    const BundleInfo& info = download.info;
    std::string key = Culture::ToLower(download.key), path = Culture::ToLower(info.path);
    bool isChart = key.find("keynote") != key.npos;
    // Its assets count as loaded one by one.
    bool isPreloaded = key.find("music") != key.npos;
    for (const char* word : {"parts", "acc", "set", "facial"}) isPreloaded |= path.find(word) != path.npos;
    // Bundles whose assets are handled one by one fill half of their step by the transfer and half
    // by that work; for the others the transfer is the whole step.
    float share = isChart || isPreloaded ? 0.5f : 1.f;  // of the work that is the transfer

    StartLoad(download.url);
    std::string url = download.url;
    while (true) {
        // Each try derives its address from the one before, while download.url stays unchanged as
        // the key of the retry counter.
        url = AntiCache::URLAntiCacheRandomizer(url);
        auto request = BundleCache::Fetch(url, info.version, info.crc);
        while (!request->IsDone()) {
            float progress = request->Progress();
            TableCount(download.label, (progress * share + indextype) / counttype,
                       (currentcount + progress) / totalcount);
            co_await NextFrame();
        }
        std::string error = request->Error();
        if (std::shared_ptr<Bundle> bundle = request->GetBundle()) {
            std::vector<std::string> assets = bundle->AssetNames();
            // Any other bundle is registered as a single asset named after its file, so the loop
            // below runs once.
            if (!isChart && !isPreloaded) assets = {LastPart(download.url)};
            // Charts count once they are unpacked: nobody would unpack them later.
            if (!isChart) dicLocalCRC[download.key] = info;
            float done = 0;
            for (const std::string& asset : assets) {
                co_await Until(FrameBudget::HasTime);
                if (isChart) {
                    // A failed chart sets the error and later charts don't clear it, so the whole
                    // bundle is fetched again and is not recorded as present.
                    if (!SaveKeyNote(*bundle, asset)) error = fmt::format("the chart {} can't be stored", asset);
                } else if (Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst()) {
                    auto address = std::make_shared<ABInfo>(Stem(asset), info.version, info.path);
                    address->CRC = info.crc;
                    registry->LoadedAssetbundle(address);
                }
                // With 2 of 10 bundles done, a share of 0.5 and the first of 4 assets handled, the
                // bar stands at (2 + 0.5 + 0.25 * 0.5) / 10 = 0.2625.
                TableCount(download.label,
                           (indextype + share + ++done / float(assets.size()) * (1 - share)) / counttype,
                           currentcount / totalcount);
            }
            bundle->Unload(true);
        }
        if (error.empty()) break;
        Log::Warning("{} can't be had: {}", url, error);
        if (!IsRetry(download.url, error)) {
            // Only ever switched on here, so that a later failure of another kind can't hide the
            // stall from StartDownloads. BundleDownload switches it off before the next round.
            m_isStalled |= Transfer::IsTimeout(error);
            Log::Error("{} Loading Failed: {}", info.path, error);
            ErrorPopup::PopupWWW(error, "\n" + LastPart(info.path));
            // Must come before the move, which takes download.url away; info is no longer usable
            // after it either.
            EndLoad(download.url);
            m_failedDownloads.push_back(std::move(download));
            co_return;
        }
        co_await Seconds(0.1);
    }
    // For charts this is the first entry in the record, made only when all of them are stored.
    // LoadStartCRC had removed the outdated entry, so an interrupted download is still missing at
    // the next start.
    dicLocalCRC[download.key] = info;
    totalDownloadVolumes += volumesData.get(Culture::ToLower(info.name));
    ++currentcount;
    ++indextype;
    EndLoad(download.url);
}
