#pragma once
#include "data/xml/table_sheets.h"

// The sheets of the songs, with the cells that they leave out because they follow from a chart: how many missions it
// has, how long each lasts, what a perfect dance scores. A cell that is written stays.
TableSheets::Texts SongSheets(const std::string& folder);
