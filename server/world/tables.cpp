/*
 * Parses XML sheets into rows of named text cells, and turns cells into numbers only when they are
 * asked for. Rows reads a sheet at its first use and keeps it by path for all Tables in the
 * process; Find and the Row methods work on that copy. A malformed number therefore shows up at
 * the lookup, not at loading.
 */
#include "server/world/tables.h"

#include <charconv>
#include <pugixml.hpp>

#include "data/xml/table_sheets.h"
#include "platform/device/files.h"
#include "platform/device/text.h"

namespace Local {

static int64_t WholeNumber(std::string_view text, std::string_view cell) {
    text = Text::Trim(text);
    int64_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up, so "12a" throws, as does a number too large for 64 bits.
    // Blank text skips the check and gives 0.
    if (!text.empty() && (error != std::errc() || end != text.data() + text.size()))
        throw std::runtime_error(fmt::format("the cell {} holds \"{}\", which is no whole number", cell, text));
    return number;
}

static void ReadSheet(const std::string& file, std::vector<Row>& rows) {
    std::string xml = TableSheets::FillIn(Files::Read(file).value_or(""));
    pugi::xml_document document;
    if (!document.load_string(xml.c_str())) throw std::runtime_error(file + " is missing or damaged");
    for (pugi::xml_node node : document.document_element().children()) {
        Row& row = rows.emplace_back();
        for (pugi::xml_node cell : node.children()) row.cells[cell.name()] = cell.child_value();
    }
}

const std::string& Row::Text(std::string_view cell) const {
    static const std::string none;
    auto found = cells.find(cell);
    return found == cells.end() ? none : found->second;
}

int64_t Row::Number(std::string_view cell) const {
    return WholeNumber(Text(cell), cell);
}

std::vector<int64_t> Row::Numbers(std::string_view cell) const {
    std::vector<int64_t> numbers;
    // An empty cell gives no numbers at all, where Number would give 0.
    if (Text(cell).empty()) return numbers;
    for (const std::string& part : ::Text::Split(Text(cell), ',')) numbers.push_back(WholeNumber(part, cell));
    return numbers;
}

const std::vector<Row>& Tables::Rows(const std::string& sheet) const {
    static std::map<std::string, std::vector<Row>> known;
    std::string path = m_folder + "/" + sheet;
    if (auto found = known.find(path); found != known.end()) return found->second;
    std::vector<Row> rows;
    if (Files::IsFolder(path))
        for (const std::string& file : Files::List(path)) ReadSheet(path + "/" + file, rows);
    else
        ReadSheet(path + ".xml", rows);
    // Stored only once all files are read, so a sheet that throws is tried again next time. Map
    // entries stay in place, which keeps earlier references valid.
    return known[path] = std::move(rows);
}

const Row* Tables::Find(const std::string& sheet, std::string_view cell, int64_t number) const {
    // Rows that lack the cell count as 0, so a search for 0 can find one of them.
    for (const Row& row : Rows(sheet))
        if (row.Number(cell) == number) return &row;
    return nullptr;
}

}  // namespace Local
