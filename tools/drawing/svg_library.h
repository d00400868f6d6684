#pragma once

#include "platform/render/image.h"

// All that librsvg and Pango do for us. Any thread may call it; what can't be drawn is thrown as an error.
namespace SvgLibrary {

// A plain SVG document, fitted into this size.
Image Render(const std::string& svg, int width, int height);

// The outlines as a path's data, with their middle at `center`. Letters shrink to stay within `mostWidth`.
std::string LetterPath(const std::string& text, glm::vec2 center, float size, float mostWidth);
// Of the font Material Icons, by its name there: "shopping_cart".
std::string IconPath(const std::string& name, glm::vec2 center, float size);
// The address of a square picture of it, for an <image>: librsvg itself would draw it black.
std::string EmojiAddress(const std::string& emoji);

}  // namespace SvgLibrary
