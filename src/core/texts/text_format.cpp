/*
 * Fills numbered places such as "{0}" or "{1:N0}" in a text. FillText finds each place and passes
 * what follows the colon to the argument's Print, which chooses a way of printing; PrintPattern
 * lays out the digits for D formats and for patterns of '#' and '0'.
 */
#include "core/texts/text_format.h"

#include "platform/device/culture.h"

namespace {

// "#,##0.00": at least as many digits as there are zeros, in groups when there is a comma.
std::string PrintPattern(double value, std::string_view pattern) {
    std::string_view whole = pattern.substr(0, pattern.find('.'));
    std::string_view part = whole.size() < pattern.size() ? pattern.substr(whole.size() + 1) : std::string_view();
    auto zeros = size_t(std::ranges::count(whole, '0'));
    bool isGrouped = whole.find(',') != whole.npos;
    std::string digits = fmt::format("{:.{}f}", std::abs(value), part.size());
    size_t point = std::min(digits.find('.'), digits.size());
    // Without a zero in the whole part, a lone 0 goes: 0.5 under "#.##" becomes ".50", then ".5"
    // below.
    if (zeros == 0 && digits.substr(0, point) == "0") digits.erase(0, 1), point = 0;
    if (point < zeros) digits.insert(0, zeros - point, '0'), point = zeros;
    // Works from the right, so the positions still to come stay valid: 1234567 gets commas at 4,
    // then at 1.
    for (size_t place = point; isGrouped && place > 3; place -= 3) digits.insert(place - 3, ",");
    // Decimals that the pattern doesn't insist on.
    for (size_t i = part.size(); i > 0 && part[i - 1] == '#' && digits.back() == '0'; --i) digits.pop_back();
    if (digits.ends_with('.')) digits.pop_back();
    // A value rounded to zero loses its minus: -0.001 under "0.00" prints "0.00".
    return (value < 0 && digits.find_first_of("123456789") != digits.npos ? "-" : "") + digits;
}

}  // namespace

std::string TextArgument::Print(std::string_view format) const {
    // A bar offers two wordings: "item|items" gives "item" only when the argument prints as "1".
    // The inner call can't recurse again, since its format is empty.
    if (size_t bar = format.find('|'); bar != format.npos)
        return std::string(Print("") == "1" ? format.substr(0, bar) : format.substr(bar + 1));
    if (auto* text = std::get_if<std::string>(&m_value)) return *text;
    auto* integer = std::get_if<int64_t>(&m_value);
    auto* single = std::get_if<float>(&m_value);
    if (format.empty()) {
        if (integer) return std::to_string(*integer);
        return single ? Culture::ToString(*single) : Culture::ToString(std::get<double>(m_value));
    }
    double value = integer ? double(*integer) : single ? double(*single) : std::get<double>(m_value);
    auto count = Culture::ParseInt(format.substr(1));
    switch (format[0]) {
        case 'n':
        case 'N':
            // Stays in integers, as a double can't hold every int64_t above 2^53.
            if (integer && count == 0) return Culture::Grouped(*integer);
            return Culture::Grouped(value, std::clamp(count.value_or(2), 0, 15));
        case 'f':
        case 'F':
            return fmt::format("{:.{}f}", value, std::clamp(count.value_or(2), 0, 15));
        case 'd':
        case 'D':
            // D3 becomes the pattern "000", so 7 prints as "007".
            return PrintPattern(value, std::string(size_t(std::clamp(count.value_or(1), 1, 20)), '0'));
        default:
            return PrintPattern(value, format);
    }
}

std::string FillText(std::string_view text, std::span<const TextArgument> arguments) {
    std::string filled;
    for (size_t i = 0; i < text.size(); ++i) {
        bool isDoubled = i + 1 < text.size() && text[i + 1] == text[i];
        if ((text[i] == '{' || text[i] == '}') && isDoubled) {
            filled += text[i++];
            continue;
        }
        size_t end = text[i] == '{' ? text.find('}', i) : text.npos;
        if (end != text.npos) {
            std::string_view place = text.substr(i + 1, end - i - 1);
            std::string_view number = place.substr(0, place.find(':'));
            auto index = Culture::ParseUInt(number);
            if (index && *index < arguments.size()) {
                // Without a colon the start is capped at the end of the place, since substr throws
                // beyond it.
                filled += arguments[*index].Print(place.substr(std::min(number.size() + 1, place.size())));
                i = end;
                continue;
            }
        }
        // Places that can't be filled stay as written.
        filled += text[i];
    }
    return filled;
}
