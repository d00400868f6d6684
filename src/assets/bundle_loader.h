#pragma once
#include "assets/address_records.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/singleton.h"

class Bundle;
enum class TextEnum : int;

using BundleList = OrderedMap<std::string, BundleInfo>;  // by the bundle's file name

// Where an asset lies on the content servers.
struct BundleAddress {
    std::string bundleName;
    std::string fileName;  // the asset's name within the bundle
    std::string bundleURL;
};

// Knows the content: what the servers offer, what this device has, and which bundle holds an asset. At the start it
// brings the device up to date. Everything else loads assets through AssetBundleLoader.
class BundleLoader : public Singleton<BundleLoader> {
    COMPONENT(BundleLoader)
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    // ---- Looking up assets, once the update has filled the lists
    BundleAddress GetDownloadInfo(const ABInfo& info) const { return FindAddress(info, dicNormalBundlePath); }
    BundleAddress GetDownloadAnimationInfo(const ABInfo& info) const {
        return FindAddress(info, dicAnimationBundlePath);
    }
    BundleAddress GetDownloadSoundInfo(const ABInfo& info, bool isSong) const;
    // 0 and 0 for a bundle that nobody knows.
    void GetBundleCrc(const std::string& bundleName, uint32_t& crc, int& version) const;
    // Whether the asset's bundle exists.
    bool IsAssetBundle(const ABInfo& info) const;
    // Whether it is on this device, in its present version.
    bool IsDownLoadedCheck(const ABInfo& info) const;
    // Of the start list, or null.
    const BundleInfo* GetServerBundleInfo(const std::string& name) const;

    // ---- Loads that nobody waits for any more
    void UnloadID(int id) { m_UnloadID.push_back(id); }
    bool TakeUnloadID(int id);  // whether the load was cancelled; asked once, when it arrives
    void UnloadAll();
    void UnloadAsset(const std::shared_ptr<ABInfo>& info);
    // Brings the asset's bundle to this device. The callback gets the index back.
    void Co_DownLoadObject(std::shared_ptr<ABInfo> info, int index, Callback<void(int)> callback,
                           Callback<void()> failed = {});

    // ---- Small files of the content servers
    // Hands over the file's content. An error thrown by `use` means that it is damaged: like any failure it leads to
    // the next mirror, five times in all, and to silence after that. Where servers stall, the player is asked.
    Routine WWWLoad(std::string path, Callback<void(std::span<const uint8_t> body)> use);

    // ---- Charts, which the play reads from files
    Routine LocalSaveKeyNote(std::shared_ptr<Bundle> bundle);
    static std::optional<std::vector<uint8_t>> LoadKeynoteFile(const std::string& FileName, int index);

    // ---- The update at the start
    Routine InitBundleLoader();
    void ContinueDownload(bool isContinue);  // the player's answer: no ends the client
    void OnTryAgain() { m_triesAgain = true; }
    void OnTimeCheckConfirm() { isTimeCheck = true; }

    // What the server has and the device lacks, or has with other content.
    // Waiting for it compares the lists, as much in each frame as there is time for.
    Wait FindChanges(const BundleList& server, const BundleList& local, BundleList& changed);

    void SaveCRC(const ABInfo& abinfo);  // at most every 10 seconds
    bool SaveCRCImmediately();

    static std::string FindAssetType(std::string_view path);    // the group in which a bundle is downloaded
    static std::string FindAssetString(std::string_view path);  // what the player is told meanwhile

private:
    static constexpr int MAX_SAME_TIME_DOWNLOAD_COUNT = 10;
    static constexpr float IgnorTime = 10;
    static constexpr int defLoadRetryCount = 5;

    struct Download {
        std::string url, label, key;
        BundleInfo info;
    };

    BundleAddress FindAddress(const ABInfo& info, const OrderedMap<std::string, std::string>& bundles) const;

    void StartLoad(const std::string& url);
    bool IsRetry(const std::string& url, const std::string& error);
    void EndLoad(const std::string& url);

    Routine LoadHash();
    Routine LoadStartCRC();
    Routine LoadFileCRC();
    Routine LoadList(std::function<std::string()> address, std::function<void(std::span<const uint8_t>)> use);
    Routine LoadServerList(bool isStartList);
    Routine LoadBundlePath(bool isAnimation);
    Routine OpenTableBundle();
    Routine AskToTryAgain();
    void FindDownLoadList();

    void AskToDownload();
    Routine BundleDownload();
    Routine StartDownloads(std::vector<Download> downloads);
    Routine BundleDownload_File(Download download);
    bool SaveKeyNote(const Bundle& bundle, const std::string& asset);
    void ShowBar(float progress);
    void TableCount(const std::string& type, float fprogress, float ftotalProgress);
    std::string VolumeLabel(const std::string& type) const;

    BundleList dicLocalCRC;  // what this device has, without what is about to be replaced
    BundleList dicServerCRC;
    BundleList dicServerFileCRC;
    BundleList dicDownLoadCRC;
    BundleList dicDownLoadFileCRC;  // empty unless everything is to be downloaded
    OrderedMap<std::string, BundleList> dicTypeCRC;
    OrderedMap<std::string, std::string> dicNormalBundlePath;  // the asset's name to its bundle's
    OrderedMap<std::string, std::string> dicAnimationBundlePath;

    float fIgnorTimer = 0;
    bool newStartCRC = true;
    bool newFileCRC = true;
    std::string hashStartCRC;
    std::string hashFileCRC;
    bool localCRCException = false;
    std::vector<int> m_UnloadID;

    // Progress of the download.
    float totalcount = 0;
    float currentcount = 0;
    float counttype = 0;
    float indextype = 0;
    OrderedMap<std::string, uint64_t> volumesData;
    uint64_t totalVolumes = 0;
    uint64_t totalDownloadVolumes = 0;
    bool continueDownload = false;
    bool isTimeCheck = false;
    bool m_triesAgain = false;
    bool m_isStalled = false;  // the downloads that have not begun would only keep the player waiting
    std::vector<Download> m_failedDownloads;

    int nBundleDownloadCount = 0;
    std::unordered_map<std::string, int> dicLoadingRetryCounter;
};
