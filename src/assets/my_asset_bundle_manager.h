#pragma once
#include "assets/address_records.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

struct PartsInfo;

// Remembers which assets this device has loaded at least once, so that screens can tell content that is ready from
// content that needs a download first.
class MyAssetBundleManager : public Component {
    COMPONENT(MyAssetBundleManager)
public:
    // None before one was made: it never makes one.
    static Ref<MyAssetBundleManager> Inst() { return m_Inst; }

    void OnCreate() override;
    void OnDestroy() override { SaveFile(); }

    // An address that is missing needs no download.
    bool CheckDownloaded(const std::shared_ptr<ABInfo>& info) const;
    void LoadedAssetbundle(const std::shared_ptr<ABInfo>& info);
    // Appends the names of the face's pictures that aren't there yet; true when the list is empty then.
    bool CheckDownloaded_Face(const PartsInfo& face, std::vector<std::string>& missing) const;
    // The same as addresses.
    void CheckDownload_Face(const PartsInfo& face, std::vector<std::shared_ptr<ABInfo>>& missing) const;
    void SaveFile(bool tellsOfFullDisk = true);

private:
    static Ref<MyAssetBundleManager> m_Inst;

    OrderedMap<std::string, std::shared_ptr<ABInfo>> m_LoadedABInfo;
    std::string m_Path;
};
