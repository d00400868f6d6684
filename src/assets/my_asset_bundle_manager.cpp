#include "assets/my_asset_bundle_manager.h"

#include <pugixml.hpp>
#include <sstream>

#include "data/item_manager.h"
#include "data/item_records.h"
#include "data/item_table.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

REFLECT(MyAssetBundleManager, Component)

constinit Ref<MyAssetBundleManager> MyAssetBundleManager::m_Inst;

using LoadedAssets = OrderedMap<std::string, std::shared_ptr<ABInfo>>;

// None when anything in the file is wrong.
static std::optional<LoadedAssets> ReadLoadedAssets(const std::string& text) {
    pugi::xml_document document;
    pugi::xml_node sheet;
    if (document.load_string(text.c_str())) sheet = document.child("Sheet1");
    if (!sheet) return std::nullopt;
    LoadedAssets assets;
    for (pugi::xml_node item : sheet.children()) {
        std::string name = item.child_value("AssetName");
        std::optional<int> version = Culture::ParseInt(item.child_value("Version"));
        auto info = std::make_shared<ABInfo>(name, version.value_or(0), item.child_value("Path"));
        if (!version || !assets.emplace(name, info).second) return std::nullopt;
    }
    return assets;
}

static std::string WriteLoadedAssets(const LoadedAssets& assets) {
    pugi::xml_document document;
    pugi::xml_node sheet = document.append_child("Sheet1");
    for (const auto& [name, info] : assets) {
        pugi::xml_node item = sheet.append_child("Item");
        item.append_child("AssetName").text().set(name.c_str());
        item.append_child("Path").text().set(info->Path.str().c_str());
        item.append_child("Version").text().set(info->Version);
    }
    std::ostringstream text;
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    return text.str();
}

void MyAssetBundleManager::OnCreate() {
    m_Inst = this;
    m_Path = Files::DataFolder() + "/CurrentABInfo.xml";
    std::optional<std::string> text = Files::Read(m_Path);
    std::optional<LoadedAssets> assets = text ? ReadLoadedAssets(*text) : std::nullopt;
    if (assets) m_LoadedABInfo = std::move(*assets);
    if (text && !assets) Log::Warning("{} is damaged and starts anew", m_Path);
    if (!assets) SaveFile();
}

bool MyAssetBundleManager::CheckDownloaded(const std::shared_ptr<ABInfo>& info) const {
    if (!info) return true;
    if (info->AssetName.empty()) Log::Error("{}null string", info->Path);
    return m_LoadedABInfo.contains(info->AssetName);
}

void MyAssetBundleManager::LoadedAssetbundle(const std::shared_ptr<ABInfo>& info) {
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
    if (face.Type != PARTS_TYPE::PART_FACE) return false;
    std::vector<std::shared_ptr<ABInfo>> pictures;
    CheckDownload_Face(face, pictures);
    for (const std::shared_ptr<ABInfo>& picture : pictures) missing.push_back(picture->AssetName);
    return missing.empty();
}

void MyAssetBundleManager::SaveFile() {
    if (Files::Write(m_Path, WriteLoadedAssets(m_LoadedABInfo))) return;
    // pending: UIManager.Popup_OK (TextEnum.Disk_Full; confirming it ends the client, as Device::Quit does)
}
