/*
 * Packs pictures into one texture, first finding a place for each and then copying the pixels, and
 * describes name, place and size of each in a JSON file beside it.
 */
#include "sheet.h"

#include "platform/device/files.h"

bool WriteSheet(const std::string& path, const std::vector<SheetEntry>& entries) {
    constexpr int WIDTH = 1024, GAP = 2;
    int x = GAP, y = GAP, row = 0;
    std::vector<glm::ivec2> places;
    for (const SheetEntry& entry : entries) {
        // A row ends when the next picture would pass 1024. One 1016 wide and 668 high still fits
        // (2 + 1016 + 2 = 1020); the next then starts at x = 2, y = 672. A picture may be 1020
        // wide at most.
        if (x + entry.picture.width + GAP > WIDTH) x = GAP, y += row + GAP, row = 0;
        places.push_back({x, y});
        x += entry.picture.width + GAP;
        row = std::max(row, entry.picture.height);
    }
    Image sheet(WIDTH, y + row + GAP);
    std::string sprites;
    for (size_t i = 0; i < entries.size(); ++i) {
        const auto& [name, picture, border] = entries[i];
        // The y written to the JSON counts from the opposite end to the image's rows: in a sheet
        // 100 high, y = 2 and height 40 fill rows 58 to 97.
        for (int v = 0; v < picture.height; ++v)
            std::memcpy(sheet.At(places[i].x, sheet.height - places[i].y - picture.height + v), picture.At(0, v),
                        size_t(picture.width) * 4);
        sprites += fmt::format("{}\n  \"{}\": {{\"x\": {}, \"y\": {}, \"width\": {}, \"height\": {}{}}}", i ? "," : "",
                               name, places[i].x, places[i].y, picture.width, picture.height,
                               border ? fmt::format(", \"border\": [{0}, {0}, {0}, {0}]", border) : "");
    }
    sheet.SavePng(path + ".png");
    std::string file = path.substr(path.rfind('/') + 1);
    return Files::Write(path + ".json",
                        fmt::format("{{\"texture\": \"{}.png\", \"sprites\": {{{}\n}}}}\n", file, sprites));
}
