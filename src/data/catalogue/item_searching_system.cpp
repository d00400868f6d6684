#include "data/catalogue/item_searching_system.h"

#include "data/tables/ordered_map.h"
#include "data/xml/sheet.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"

// pending: the immediate-mode overlay: a button "검색" for Search at (10, 10) and "리셋" for ResetPath at (10, 70),
// each of 100 x 50
REFLECT(ItemSearchingSystem, Component, FIELDS(FileNameTable, ItemNameTables), METHODS(Search, ResetPath))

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
            auto texture = textures.find(Culture::ToLower(row.Text("strFileName")));
            if (texture == textures.end()) continue;
            texture->second.lines +=
                fmt::format("{}\t{}\t{}\n", texture->first, row.Text("strItemName"), texture->second.date);
        }
    }
    std::string text;
    for (const auto& [name, texture] : textures)
        text += texture.lines.empty() ? fmt::format("{}\t미사용\t{}\n", name, texture.date) : texture.lines;
    Files::Append("itemNameList.txt", text);
}
