// The local server is built with this file too, so that both ends see the same rows.
#include <pugixml.hpp>
#include <sstream>

#include "data/xml/sheet.h"
#include "data/xml/table_sheets.h"
#include "platform/device/text.h"

// A row with cells like <byClass each="M1 F2"/> stands for one row for each word; several such cells go in step.
static std::vector<pugi::xml_node> Multiply(pugi::xml_node row) {
    std::vector<pugi::xml_node> rows = {row};
    for (pugi::xml_node cell : row.children()) {
        if (!cell.attribute("each")) continue;
        std::vector<std::string> words = Text::Split(cell.attribute("each").value(), ' ');
        if (rows.size() > 1 && rows.size() != words.size())
            throw SheetError(fmt::format("the cell '{}' doesn't go in step with the others", cell.name()));
        while (rows.size() < words.size()) rows.push_back(row.parent().insert_copy_after(row, rows.back()));
        for (size_t i = 0; i < words.size(); ++i) rows[i].child(cell.name()).text() = words[i].c_str();
    }
    return rows;
}

// "$(AssetName)" stands for that cell of the same row.
static void FillInCellNames(pugi::xml_node row) {
    for (pugi::xml_node cell : row.children()) {
        if (!std::strstr(cell.child_value(), "$(")) continue;
        std::string text = cell.child_value();
        for (pugi::xml_node other : row.children())
            text = Text::Replace(text, fmt::format("$({})", other.name()), other.child_value());
        cell.text() = text.c_str();
    }
}

std::string TableSheets::FillIn(std::string_view xml) {
    pugi::xml_document document;
    constexpr unsigned options = pugi::parse_default | pugi::parse_doctype | pugi::parse_ws_pcdata_single;
    if (!document.load_buffer(xml.data(), xml.size(), options))
        return std::string(xml);  // its reader says what is wrong
    std::string_view defaultRow = "Default";
    pugi::xml_node sheet = document.document_element(), defaults;
    std::vector<pugi::xml_node> done;
    for (pugi::xml_node row : std::vector<pugi::xml_node>(sheet.begin(), sheet.end())) {
        if (defaultRow == row.name()) {
            done.push_back(defaults = row);
            continue;
        }
        for (pugi::xml_node cell : defaults.children())
            if (!row.child(cell.name())) row.append_copy(cell);
        for (pugi::xml_node one : Multiply(row)) FillInCellNames(one);
    }
    for (pugi::xml_node row : done) sheet.remove_child(row);
    std::ostringstream text;
    document.save(text, "", pugi::format_raw);
    return text.str();
}
