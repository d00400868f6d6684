#pragma once

#include "platform/scene/shapes.h"

struct JsonNode;

// The colours and styles that all screens and pictures share: builtin/style.json, read at its first use.
namespace StyleSheet {

// "#RRGGBB", "#RRGGBBAA" or the name of one of the sheet's colours. "night/60" is that colour, 60 % opaque.
std::optional<Color> FindColor(std::string_view text);
Color GetColor(std::string_view text);  // throws when there is none

// Part of an object's description; null when there is none.
const JsonNode* FindStyle(std::string_view name);

}  // namespace StyleSheet
