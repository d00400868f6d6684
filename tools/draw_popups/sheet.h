#pragma once
#include "platform/render/image.h"

struct SheetEntry {
    std::string name;
    Image picture;
    int border = 0;  // of a sliced sprite
};

// Writes path.png and path.json: the pictures in rows, as they come.
bool WriteSheet(const std::string& path, const std::vector<SheetEntry>& entries);

// What the lists of songs show.
std::vector<SheetEntry> SongSheet();
