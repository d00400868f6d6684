#pragma once
#include "core/rules/custom_function_texts.h"
#include "data/tables/ordered_map.h"
#include "data/tables/shared_text.h"
#include "platform/scene/reflect.h"

namespace pugi {
struct xml_node_struct;
class xml_document;
}  // namespace pugi

// What is wrong with a sheet, and where. A reader that meets it gives nothing at all.
struct SheetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A row of a sheet. Its cells are found by name, in any order; those that nobody asks for don't matter. Whoever names
// the columns of a record once, can both read and write it:
//
//   void Columns(SheetRow& row, ABInfo& info) {
//       row("AssetName", info.AssetName)("Path", info.Path)("Version", info.Version);
//   }
//
// The value's type says what a cell may hold: whole numbers, numbers, true or false, any text, or whole numbers with
// commas between them. An enumeration is read as its number.
class SheetRow {
public:
    template <class T>
    SheetRow& operator()(std::string_view cell, T& value) {
        if constexpr (std::is_enum_v<T>) {
            int number = int(value);
            Cell(cell, number);
            value = T(number);
        } else {
            Cell(cell, value);
        }
        return *this;
    }
    // Reads a text that a word table or a rule of its own turns into the value.
    template <class T, class Convert>
    SheetRow& operator()(std::string_view cell, T& value, Convert convert) {
        value = convert(Text(cell));
        return *this;
    }
    // A cell that may be missing or empty; the value then stays as it is.
    template <class T, class... Convert>
    SheetRow& Optional(std::string_view cell, T& value, Convert... convert) {
        return IsFilled(cell) ? (*this)(cell, value, convert...) : *this;
    }
    // One that must be there, but may be empty.
    template <class T, class... Convert>
    SheetRow& IfFilled(std::string_view cell, T& value, Convert... convert) {
        return Text(cell).empty() ? *this : (*this)(cell, value, convert...);
    }

    bool Has(std::string_view cell) const;
    bool IsFilled(std::string_view cell) const { return Has(cell) && !Text(cell).empty(); }
    std::string Text(std::string_view cell) const;
    template <class T>
    T Get(std::string_view cell) {
        T value{};
        (*this)(cell, value);
        return value;
    }
    // The parts of a cell as numbers: at least `count`, and nothing else is looked at.
    std::vector<float> Numbers(std::string_view cell, size_t count, char separator = ',') const;
    std::vector<int> Integers(std::string_view cell, size_t count, char separator = ',') const;

    bool IsWriting() const { return m_isWriting; }
    [[noreturn]] void Fail(std::string_view what) const;
    // Adds an entry to a table. The key must be new.
    template <class Map, class Value>
    auto& Add(Map& map, const typename Map::key_type& key, Value&& value) const {
        auto [place, isNew] = map.emplace(key, std::forward<Value>(value));
        if (!isNew) Fail("names an entry that an earlier row has named");
        return place->second;
    }

private:
    friend class Sheet;
    SheetRow(pugi::xml_node_struct* node, int number, bool isWriting)
        : m_node(node), m_number(number), m_isWriting(isWriting) {}

    void Cell(std::string_view cell, int& value);
    void Cell(std::string_view cell, uint32_t& value);
    void Cell(std::string_view cell, uint8_t& value);
    void Cell(std::string_view cell, float& value);
    void Cell(std::string_view cell, bool& value);
    void Cell(std::string_view cell, std::string& value);
    void Cell(std::string_view cell, SharedText& value);
    void Cell(std::string_view cell, std::vector<int>& value);
    template <class T>
    void Value(std::string_view cell, T& value, std::optional<T> (*parse)(std::string_view), const char* wanted);
    void Write(std::string_view cell, const std::string& text);
    [[noreturn]] void FailCell(std::string_view cell, std::string_view text, const char* wanted) const;

    pugi::xml_node_struct* m_node;
    int m_number;
    bool m_isWriting;
};

// The cells of columns that are named like the record's fields: CELLS(row, level, pet_exp, man_itemtype).
#define CELLS(row, record, ...)        \
    do {                               \
        auto& cellsRow_ = (row);       \
        auto& cellsRecord_ = (record); \
        PP_EACH_(CELL_, __VA_ARGS__)   \
    } while (false)
#define CELL_(field) cellsRow_(#field, cellsRecord_.field);

// A table as a worksheet: an XML element with one element for each row, and in it one for each cell.
class Sheet {
public:
    static constexpr const char* DefaultName = "Sheet1";

    // Throws SheetError for what is no sheet of that name.
    explicit Sheet(std::string_view xml, const std::string& name = DefaultName);
    ~Sheet();

    // Walks the rows. One that is no row fails only when the walk reaches it.
    class Iterator {
    public:
        SheetRow operator*() const;
        Iterator& operator++();
        bool operator!=(const Iterator& other) const { return m_node != other.m_node; }

    private:
        friend class Sheet;
        explicit Iterator(pugi::xml_node_struct* node) : m_node(node) {}
        pugi::xml_node_struct* m_node;
        int m_number = 1;
    };
    Iterator begin() const;
    Iterator end() const { return Iterator(nullptr); }
    SheetRow Last() const;

    // The text of a sheet with a row for each record.
    template <class Records, class Columns>
    static std::string Write(const Records& records, const char* rowName, Columns columns) {
        Sheet sheet;
        for (auto record : records) {
            SheetRow row = sheet.AddRow(rowName);
            columns(row, record);
        }
        return sheet.ToText();
    }

private:
    Sheet();
    SheetRow AddRow(const char* name);
    std::string ToText() const;

    std::unique_ptr<pugi::xml_document> m_document;
    pugi::xml_node_struct* m_sheet = nullptr;
};

// The table of a sheet's rows under one of their fields, each key once.
template <class T, class Key, class Owner, class Columns>
OrderedMap<Key, std::shared_ptr<T>> ReadKeyed(std::string_view xml, Key Owner::* key, Columns columns,
                                              const std::string& name = Sheet::DefaultName) {
    OrderedMap<Key, std::shared_ptr<T>> table;
    for (SheetRow row : Sheet(xml, name)) {
        auto record = std::make_shared<T>();
        columns(row, *record);
        row.Add(table, (*record).*key, record);
    }
    return table;
}

// All rows in their order.
template <class T, class Columns>
std::vector<std::shared_ptr<T>> ReadList(std::string_view xml, Columns columns) {
    std::vector<std::shared_ptr<T>> list;
    for (SheetRow row : Sheet(xml)) {
        auto record = std::make_shared<T>();
        columns(row, *record);
        list.push_back(std::move(record));
    }
    return list;
}

// The words that stand for values in a column; any other text gives the last value.
template <class T>
using Words = std::initializer_list<std::pair<std::string_view, T>>;
template <class T>
T FromWord(std::string_view text, Words<T> words, T otherwise = T{}) {
    for (const auto& [word, value] : words)
        if (word == text) return value;
    return otherwise;
}

// For the columns whose texts spell some signs out.
using CustomFunction::ChangeSpecial;
