#pragma once

// What a picture is drawn with: "color" is "pink", "radius" is "12".
using PictureValues = std::map<std::string, std::string, std::less<>>;

// The text with each ${...} worked out. Within the braces: the values' names, numbers, colours, + - * / ( ), and the
// functions of formula.cpp. Throws an error that quotes the formula.
std::string FillFormulas(std::string_view text, const PictureValues& values);
