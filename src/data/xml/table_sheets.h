#pragma once
#include "data/tables/ordered_map.h"

// Makes the table bundle from a folder of sheets: the packer ships what this gives, and a test can load the sample
// tables without any server. How the folder is laid out is told in content/README.md.
namespace TableSheets {

// By the names under which the game asks the bundle for them. What is wrong with a sheet throws a SheetError that names
// its file.
using Assets = OrderedMap<std::string, std::vector<uint8_t>>;
// Sheets that somebody has completed, by the names of the files that they stand for.
using Texts = std::map<std::string, std::string>;
Assets Pack(const std::string& folder, Texts completed);

// A sheet in which every row has all its cells: those that it left out come from the last row called "Default" above
// it. Rows that stand for several are written out, and cells that name others are filled in.
std::string FillIn(std::string_view xml);

}  // namespace TableSheets
