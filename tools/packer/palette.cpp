/*
 * Finds colours for names. Of looks for words that mean a colour and needs a fallback for names
 * without one; For has an answer for any name, by throwing dice that the name itself seeds.
 */
#include "packer/palette.h"

#include "packer/dice.h"
#include "platform/device/culture.h"

Color Palette::Of(std::string_view words, const Color& otherwise) {
    struct Entry {
        const char* word;
        uint32_t color;
    };
    constexpr Entry ENTRIES[] = {
        {"red", 0xE8505BFF},    {"blue", 0x4F86E8FF},   {"green", 0x4FB477FF},  {"yellow", 0xF7C948FF},
        {"pink", 0xF48FB1FF},   {"mint", 0x7FD8BEFF},   {"black", 0x3A3544FF},  {"white", 0xF7F5F0FF},
        {"purple", 0x9B72E0FF}, {"orange", 0xF59A4AFF}, {"brown", 0x9A6A45FF},  {"golden", 0xF5B93BFF},
        {"gold", 0xF5B93BFF},   {"silver", 0xC9CFDCFF}, {"bronze", 0xC98850FF}, {"copper", 0xCB7A4BFF},
        {"night", 0x3D4A8FFF},  {"sunny", 0xF9D65CFF},  {"heart", 0xF06A8AFF},  {"lucky", 0x5DC07AFF},
        {"glass", 0xA8DDF0FF},  {"wisdom", 0x6A7BE8FF}, {"fam", 0xF08A4BFF},    {"beat", 0xB36AE8FF}};
    std::optional<Color> color;
    for (const std::string& word : Text::Split(Culture::ToLower(words), '_'))
        for (const Entry& entry : ENTRIES)
            if (word == entry.word) color = Color::Hex(entry.color);
    return color.value_or(otherwise);
}

Color Palette::For(std::string_view name) {
    constexpr uint32_t COLORS[] = {0xE8705BFF, 0x4F9BE8FF, 0x55B98AFF, 0xF2B84BFF,
                                   0xEE85B5FF, 0x8B7BE8FF, 0x4FC1C9FF, 0xF08A4BFF};
    // The choice depends on the number of colours as well as on the name, so a longer or shorter
    // list can recolour existing things.
    return Color::Hex(COLORS[Dice(name).Below(std::size(COLORS))]);
}
