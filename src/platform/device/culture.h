#pragma once

#include "platform/device/date_time.h"
#include "platform/device/text.h"

// Numbers and letter case as the game writes them, whatever the device's language is: "1,234.5". A parser gives none
// for what is no number or does not fit; white space around the number and a leading sign are allowed.
namespace Culture {

std::optional<int32_t> ParseInt(std::string_view text);
std::optional<uint32_t> ParseUInt(std::string_view text);
std::optional<uint8_t> ParseByte(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);
std::optional<uint64_t> ParseULong(std::string_view text);
// With group separators, a decimal point and an exponent.
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
// "true" or "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

// As people read them: 7 digits for a float, 15 for a double.
std::string ToString(float value);
std::string ToString(double value);
// 1,234,567 and, with decimals, 1,234.50.
std::string Grouped(int64_t value);
std::string Grouped(double value, int decimals);

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool ContainsIgnoreCase(std::string_view text, std::string_view part);
// The order of a list that people read: signs, digits, letters; upper and lower case side by side. Below 0, 0, above 0.
int Compare(std::string_view a, std::string_view b);

}  // namespace Culture
