#pragma once

namespace Local {

// A row of a sheet, with the shorthands written out. A cell that it lacks is empty.
struct Row {
    std::map<std::string, std::string, std::less<>> cells;

    const std::string& Text(std::string_view cell) const;
    int64_t Number(std::string_view cell) const;  // 0 for an empty one; throws for anything but a whole number
    std::vector<int64_t> Numbers(std::string_view cell) const;  // with commas between them
};

// The sheets that the client's tables are packed from. Each is read once in a process.
class Tables {
public:
    explicit Tables(std::string folder) : m_folder(std::move(folder)) {}

    // "leveltable", "parts/hair", or "parts" for all sheets of that folder. Throws when there is no such sheet.
    const std::vector<Row>& Rows(const std::string& sheet) const;
    // The first row with this number in the cell, or null.
    const Row* Find(const std::string& sheet, std::string_view cell, int64_t number) const;

private:
    std::string m_folder;
};

}  // namespace Local
