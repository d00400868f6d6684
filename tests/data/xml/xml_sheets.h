#pragma once
#include <gtest/gtest.h>

#include "data/xml/sheet.h"

// Sheets for tests, from the texts of their cells.
using Cells = std::vector<std::pair<std::string, std::string>>;

constexpr const char* Missing = "(missing)";

// A row that differs from another one in some cells.
inline Cells With(Cells cells, const Cells& changes) {
    for (const auto& [name, text] : changes) {
        auto found = std::ranges::find(cells, name, &std::pair<std::string, std::string>::first);
        if (found == cells.end()) found = cells.insert(cells.end(), {name, ""});
        found->second = text;
        if (text == Missing) cells.erase(found);
    }
    return cells;
}

inline std::string SheetOf(const std::vector<Cells>& rows, const std::string& name = "Sheet1") {
    std::string xml = "<" + name + ">";
    for (const Cells& row : rows) {
        xml += "<Row>";
        for (const auto& [cell, text] : row) xml += fmt::format("<{0}><![CDATA[{1}]]></{0}>", cell, text);
        xml += "</Row>";
    }
    return xml + "</" + name + ">";
}

// Names the cells of a row that holds the same text in each of them.
inline Cells All(const std::string& text, std::initializer_list<const char*> names) {
    Cells cells;
    for (const char* name : names) cells.push_back({name, text});
    return cells;
}

inline Cells operator+(Cells cells, const Cells& more) {
    cells.insert(cells.end(), more.begin(), more.end());
    return cells;
}
