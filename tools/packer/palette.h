#pragma once
#include "platform/scene/shapes.h"

// The colours that names and tables speak of, as all made things show them.
namespace Palette {

// The last colour among a name's words ("golden_key"), or the other one.
Color Of(std::string_view words, const Color& otherwise);
// One that always belongs to this name.
Color For(std::string_view name);

constexpr Color INK = Color::Hex(0x4A3B6BFF), WHITE = Color::Hex(0xFDFBF7FF), WOOD = Color::Hex(0xB07B4FFF),
                GOLD = Color::Hex(0xF5B93BFF), SILVER = Color::Hex(0xC9CFDCFF), LEAF = Color::Hex(0x6DBB63FF),
                STONE = Color::Hex(0xA9A4B5FF), SKIN = Color::Hex(0xFAD1B5FF), NIGHT = Color::Hex(0x2B2A55FF),
                WATER = Color::Hex(0x58B7E8FF), RED = Color::Hex(0xE8505BFF), ROSE = Color::Hex(0xF48FB1FF),
                VIOLET = Color::Hex(0x8B6CE0FF), BLACK = Color::Hex(0x3A3544FF), SNOW = Color::Hex(0xEAF3FBFF),
                TANNED_SKIN = Color::Hex(0xB5764EFF);

}  // namespace Palette
