/*
 * Keeps a map from asset names to address records, read from an XML file at creation and written
 * back by SaveFile, which also runs at destruction. Loads add to the map, and the checks look only
 * there, not at the assets themselves.
 */
#include "assets/my_asset_bundle_manager.h"

#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "events/event_hub.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

REFLECT(MyAssetBundleManager, Component)

constinit Ref<MyAssetBundleManager> MyAssetBundleManager::m_Inst;

void MyAssetBundleManager::OnCreate() {
    m_Inst = this;
    m_Path = Files::DataFolder() + "/CurrentABInfo.xml";
    try {
        m_LoadedABInfo = XmlIO::ReadLoadedABTable(m_Path);
    } catch (const SheetError& error) {
        Log::Warning("The list of loaded assets starts anew: {}", error.what());
        // The unreadable file has to go before the second read, which would otherwise fail on it
        // again; an error from that read isn't caught here.
        Files::Delete(m_Path);
        m_LoadedABInfo = XmlIO::ReadLoadedABTable(m_Path);
    }
}

bool MyAssetBundleManager::CheckDownloaded(const std::shared_ptr<ABInfo>& info) const {
    if (!info) return true;
    // A record without a name could not be found in the map, so it counts as not downloaded.
    if (info->AssetName.empty()) {
        Log::Error("{}null string", info->Path);
        return false;
    }
    return m_LoadedABInfo.contains(info->AssetName);
}

void MyAssetBundleManager::LoadedAssetbundle(const std::shared_ptr<ABInfo>& info) {
    // Recorded before the event, so a listener that calls CheckDownloaded gets true.
    m_LoadedABInfo[info->AssetName] = info;
    EventHub::DownloadAsset(*info);
}

void MyAssetBundleManager::CheckDownload_Face(const PartsInfo& face,
                                              std::vector<std::shared_ptr<ABInfo>>& missing) const {
    if (face.Type != PARTS_TYPE::PART_FACE || !ItemManager::Item()) return;
    const auto* pictures = ItemManager::Item()->GetFaceABInfoArray(&face);
    if (!pictures) return;
    for (const std::shared_ptr<ABInfo_Face>& picture : *pictures)
        if (!CheckDownloaded(picture)) missing.push_back(picture);
}

bool MyAssetBundleManager::CheckDownloaded_Face(const PartsInfo& face, std::vector<std::string>& missing) const {
    // Other parts answer false and add nothing. A face without pictures adds nothing either, but
    // answers true if the list came in empty.
    if (face.Type != PARTS_TYPE::PART_FACE) return false;
    std::vector<std::shared_ptr<ABInfo>> pictures;
    CheckDownload_Face(face, pictures);
    for (const std::shared_ptr<ABInfo>& picture : pictures) missing.push_back(picture->AssetName);
    return missing.empty();
}

void MyAssetBundleManager::SaveFile(bool tellsOfFullDisk) {
    XmlIO::WriteABTable(m_LoadedABInfo, m_Path, tellsOfFullDisk);
}
