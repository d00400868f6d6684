#pragma once

#include "drawing/formula.h"
#include "platform/render/image.h"

// Draws pictures from families: SVG files with gaps for size, colours, icon and lettering. builtin/pictures/README.md
// says how they are written. Any thread may draw; faults are thrown as errors that name the family.
//
//     Families({"content/pictures/items"}).Draw("sticker", 128, 128, {{"emoji", "🎁"}});
class Families {
public:
    // The family "gift" is gift.svg in the first of these folders that has it, or else among the shared ones.
    explicit Families(std::vector<std::string> folders = {});

    Image Draw(const std::string& family, int width, int height, const PictureValues& values = {}) const;
    // The same for a family that is given as its text.
    Image DrawText(const std::string& svg, int width, int height, const PictureValues& values = {}) const;

    bool Has(const std::string& family) const { return Find(family).has_value(); }
    std::string Text(const std::string& family) const;
    // Its text, those of the families that it draws and the style sheet: while these stay, so do its pictures.
    std::string Sources(const std::string& family) const;

private:
    std::optional<std::string> Find(const std::string& family) const;

    std::vector<std::string> m_folders;
};
