/*
 * Joins a sheet of texture files with the item sheets and appends a tab-separated report of the
 * items that use each file. ResetPath builds the working paths from the names set on the
 * component, and must have run before Search passes them on. The two buttons drawn each frame call
 * the same two methods. SearchItemNames keeps its intermediate results local, so successive
 * searches share nothing but the report, which grows with every run.
 */
#include "data/catalogue/item_searching_system.h"

#include "data/tables/ordered_map.h"
#include "data/xml/sheet.h"
#include "diag/screen_text.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"

REFLECT(ItemSearchingSystem, Component, FIELDS(FileNameTable, ItemNameTables), METHODS(Search, ResetPath))

ItemSearchingSystem::ItemSearchingSystem() : m_overlay(std::make_unique<ScreenText>()) {}
ItemSearchingSystem::~ItemSearchingSystem() = default;

void ItemSearchingSystem::OnLateFrame() {
    m_overlay->Begin();
    if (m_overlay->Button("검색", {10, 10, 100, 50})) Search();
    if (m_overlay->Button("리셋", {10, 70, 100, 50})) ResetPath();
}

void ItemSearchingSystem::Search() {
    SearchItemNames(m_fileNameTable, m_itemNameTables);
}

void ItemSearchingSystem::ResetPath() {
    m_fileNameTable = Files::DataFolder() + FileNameTable;
    m_itemNameTables.clear();
    for (const std::string& table : ItemNameTables) m_itemNameTables.push_back(Files::DataFolder() + table);
}

static Sheet ReadSheet(const std::string& path) {
    return Sheet(Files::Read(path).value_or(""));
}

void ItemSearchingSystem::SearchItemNames(const std::string& fileNameTable,
                                          const std::vector<std::string>& itemNameTables) {
    struct Texture {
        std::string date, lines;
    };
    OrderedMap<std::string, Texture> textures;
    for (SheetRow row : ReadSheet(fileNameTable))
        textures.emplace(Culture::ToLower(row.Text("Name")), Texture{row.Text("Date"), ""});
    for (const std::string& table : itemNameTables) {
        for (SheetRow row : ReadSheet(table)) {
            // Both sheets are lowered before they are compared, so "Hat_01" here finds "hat_01"
            // there. Items whose texture is not in the first sheet are left out.
            auto texture = textures.find(Culture::ToLower(row.Text("strFileName")));
            if (texture == textures.end()) continue;
            texture->second.lines +=
                fmt::format("{}\t{}\t{}\n", texture->first, row.Text("strItemName"), texture->second.date);
        }
    }
    std::string text;
    // A file used by two items gives two lines; one that gathered no lines still gets a single
    // line, with a marker in place of the item name.
    for (const auto& [name, texture] : textures)
        text += texture.lines.empty() ? fmt::format("{}\t미사용\t{}\n", name, texture.date) : texture.lines;
    Files::Append("itemNameList.txt", text);
}
