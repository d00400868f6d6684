/*
 * Keeps small XML lists on disk: seen requests, stored bundles and saved looks. One column
 * function per list describes a row for both directions, because SheetRow either fills the
 * variables from the cells or writes them out, so a column changed there changes reading and
 * writing together. A reader that finds no file writes an empty one and returns an empty result.
 * File trouble travels as SheetError; ReadReqList and the table form of WriteABTable catch it,
 * while the other public functions let it through.
 */
#include "assets/address_records.h"
#include "avatar/model/figure_char.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

namespace {

std::string SeenRequestsPath() {
    return Files::DataFolder() + "/ReqList.xml";
}

std::string ReadSheetFile(const std::string& path) {
    std::optional<std::string> text = Files::Read(path);
    if (!text) throw SheetError(path + ": can't be read");
    return *text;
}

void WriteSheetFile(const std::string& path, const std::string& text) {
    if (!Files::Write(path, text)) throw SheetError(path + ": can't be written");
}

void SeenRequestColumns(SheetRow& row, uint32_t& sender) {
    row("UID", sender);
}

// An entry that ReadLocalList has just added is a null pointer, so the record has to exist before
// its cells can be bound to fields.
void StoredBundleColumns(SheetRow& row, std::shared_ptr<ABInfo>& info) {
    if (!info) info = std::make_shared<ABInfo>();
    row("AssetName", info->AssetName)("Path", info->Path)("Version", info->Version);
}

// A null look is stored as a row whose Enable is "false", so the looks around it keep their
// positions. On reading, look starts out null and the Enable cell replaces the "false" set here; a
// FigureChar is created when the cell says "true".
void SavedLookColumns(SheetRow& row, std::shared_ptr<FigureChar>& look) {
    std::string isFilled = look ? "true" : "false";
    row("Enable", isFilled);
    if (isFilled != "true") return;
    if (!look) look = std::make_shared<FigureChar>();
    row("Figure", look->m_Figure)("Face", look->m_Face)("Hair", look->m_Hair)("Tunic", look->m_Tunic);
    row("Pants", look->m_Pants)("Shoes", look->m_Shoes)("Set", look->m_Set);
    std::vector<int> accessories;
    for (const AccessoryInfo* info : look->GetAcc()) accessories.push_back(info->ID);
    // Writing puts out the cell even without accessories; reading skips an empty one, which leaves
    // the list empty.
    if (row.IsWriting() || !row.Text("Acc").empty()) row("Acc", accessories);
    // While writing, the ids came from the look itself, so adding them below would give it the
    // same accessories again.
    if (row.IsWriting()) return;
    for (int id : accessories) look->AddAcc(id);
}

template <class T, class Columns>
std::vector<T> ReadLocalList(const std::string& path, Columns columns) {
    std::vector<T> list;
    std::string text = ReadSheetFile(path);
    for (SheetRow row : Sheet(text)) columns(row, list.emplace_back());
    return list;
}

}  // namespace

std::vector<uint32_t> XmlIO::ReadReqList() {
    std::string path = SeenRequestsPath();
    if (Files::Exists(path)) {
        try {
            return ReadLocalList<uint32_t>(path, SeenRequestColumns);
        } catch (const SheetError& error) {
            // Without the list the messenger would not work at all; this way old requests count as new once more.
            Log::Warning("{}: {}", path, error.what());
        }
    }
    // On a full disk the messenger starts all the same.
    Files::Write(path, Sheet::Write(std::vector<uint32_t>(), "ReqList", SeenRequestColumns));
    // A missing file and a broken one both end here, with an empty list on disk in place of what
    // was there.
    return {};
}

void XmlIO::WriteReqList(const std::vector<uint32_t>& list) {
    WriteSheetFile(SeenRequestsPath(), Sheet::Write(list, "ReqList", SeenRequestColumns));
}

XmlIO::Table<std::string, ABInfo> XmlIO::ReadLoadedABTable(const std::string& path) {
    Table<std::string, ABInfo> items;
    if (!Files::Exists(path)) {
        WriteABTable(items, path);
        return items;
    }
    std::string text = ReadSheetFile(path);
    for (SheetRow row : Sheet(text)) {
        std::shared_ptr<ABInfo> info;
        StoredBundleColumns(row, info);
        // The key isn't stored in a column of its own; it is the AssetName, so this has to follow
        // the reading of the columns.
        row.Add(items, info->AssetName, info);
    }
    return items;
}

XmlIO::List<ABInfo> XmlIO::ReadABTable_List(const std::string& path) {
    if (Files::Exists(path)) return ReadLocalList<std::shared_ptr<ABInfo>>(path, StoredBundleColumns);
    WriteABTable(List<ABInfo>(), path);
    return {};
}

// Saves the records without their keys, which ReadLoadedABTable takes from AssetName again. A
// failed write is logged, not thrown, and the popup needs both the flag and a living UIManager.
void XmlIO::WriteABTable(const Table<std::string, ABInfo>& items, const std::string& path, bool tellsOfFullDisk) {
    List<ABInfo> list;
    for (const auto& [name, info] : items) list.push_back(info);
    try {
        WriteABTable(list, path);
    } catch (const SheetError& error) {
        Log::Error("{}", error.what());
        if (tellsOfFullDisk && UIManager::Inst()) UIManager::Inst()->Popup_OK(TextEnum::Disk_Full, &ExitApplication);
    }
}

void XmlIO::WriteABTable(const List<ABInfo>& items, const std::string& path) {
    WriteSheetFile(path, Sheet::Write(items, "Item", StoredBundleColumns));
}

XmlIO::List<FigureChar> XmlIO::ReadCoodiTable(const std::string& path) {
    if (Files::Exists(path)) return ReadLocalList<std::shared_ptr<FigureChar>>(path, SavedLookColumns);
    WriteCoodiTable({}, path);
    return {};
}

void XmlIO::WriteCoodiTable(const List<FigureChar>& looks, const std::string& path) {
    WriteSheetFile(path, Sheet::Write(looks, "Coodi", SavedLookColumns));
}

void XmlIO::ExitApplication() {
    Device::Quit();
}
