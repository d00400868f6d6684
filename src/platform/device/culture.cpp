/*
 * Parses and writes numbers, and changes and compares letter case, by fixed rules. The
 * whole-number parsers share ParseWhole, which takes off the sign and checks the size against the
 * limits of its type, while ParseFloat narrows what ParseDouble finds. The functions for letter
 * case and order decode the text into 32-bit characters and share one locale object, made at first
 * use.
 */
#include "platform/device/culture.h"

#include <locale.h>
#include <wctype.h>

#include <charconv>

namespace Culture {
namespace {

// `digits` is a view into the caller's text and must not outlive it.
struct SignedDigits {
    bool isNegative = false;
    std::string_view digits;
};

SignedDigits TakeSign(std::string_view text) {
    text = Text::Trim(text);
    // One sign at most is taken off: "--5" leaves "-5", which the parsers then refuse.
    bool hasSign = text.starts_with('-') || text.starts_with('+');
    return {text.starts_with('-'), hasSign ? text.substr(1) : text};
}

template <class Number>
std::optional<Number> ParseWhole(std::string_view text) {
    auto [isNegative, digits] = TakeSign(text);
    uint64_t value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // Text without digits, characters left over and a size beyond 64 bits all end here.
    if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    uint64_t limit = uint64_t(std::numeric_limits<Number>::max());
    // The negative side of a signed type reaches one further: an int32_t takes 2147483648 with a
    // minus but not without. An unsigned type takes a minus only before zero.
    if (isNegative) limit = std::is_signed_v<Number> ? limit + 1 : 0;
    if (value > limit) return std::nullopt;
    // The subtraction wraps round without a sign and the cast makes it negative, which also works
    // for the smallest number, whose size the signed type cannot hold.
    return Number(isNegative ? 0 - value : value);
}

// Letter case of all scripts, whatever the device's own settings are.
locale_t UnicodeLocale() {
    // Made once and kept for good. It is null where the system lacks this locale; ASCII letters
    // still change case then, and other characters stay as they are.
    static locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return locale;
}

char32_t LowerCase(char32_t character) {
    if (character < 0x80) return character >= 'A' && character <= 'Z' ? character + 32 : character;
    return UnicodeLocale() ? char32_t(towlower_l(wint_t(character), UnicodeLocale())) : character;
}

char32_t UpperCase(char32_t character) {
    if (character < 0x80) return character >= 'a' && character <= 'z' ? character - 32 : character;
    return UnicodeLocale() ? char32_t(towupper_l(wint_t(character), UnicodeLocale())) : character;
}

// Characters change one for one, so "ß" does not become "SS". The length in bytes may still
// change, so the reserved size is only an estimate.
template <class Change>
std::string ChangeCase(std::string_view text, Change change) {
    std::string result;
    result.reserve(text.size());
    for (char32_t character : Text::ToUtf32(text)) Text::Append(result, change(character));
    return result;
}

// Gives the group first (0 signs, 1 digits, 2 letters) and then the code within it, so ";" comes
// before "1" although its code is higher. Both cases of a letter weigh the same.
std::pair<int, char32_t> SortingWeight(char32_t character) {
    if (character >= '0' && character <= '9') return {1, character};
    bool isLetter = UnicodeLocale() ? iswalpha_l(wint_t(character), UnicodeLocale()) : character >= 'A';
    return {isLetter ? 2 : 0, LowerCase(character)};
}

// Goes backwards from the decimal point, or from the end without one, so that an insertion does
// not move the places still to come. "-1234567.5" gets commas at 5 and then 2: "-1,234,567.5".
// Starting after the minus keeps "-123" from becoming "-,123".
std::string InsertGroups(std::string digits) {
    size_t first = digits.starts_with('-') ? 1 : 0;
    for (size_t at = std::min(digits.find('.'), digits.size()); at > first + 3;) digits.insert(at -= 3, 1, ',');
    return digits;
}

}  // namespace

std::optional<int32_t> ParseInt(std::string_view text) {
    return ParseWhole<int32_t>(text);
}
std::optional<uint32_t> ParseUInt(std::string_view text) {
    return ParseWhole<uint32_t>(text);
}
std::optional<uint8_t> ParseByte(std::string_view text) {
    return ParseWhole<uint8_t>(text);
}
std::optional<int64_t> ParseLong(std::string_view text) {
    return ParseWhole<int64_t>(text);
}
std::optional<uint64_t> ParseULong(std::string_view text) {
    return ParseWhole<uint64_t>(text);
}

std::optional<double> ParseDouble(std::string_view text) {
    auto [isNegative, digits] = TakeSign(text);
    // Commas are dropped from the whole part only: "1,234.5" is read as 1234.5, while "1.2,3"
    // keeps its comma and fails.
    size_t whole = std::min(digits.find_first_of(".eE"), digits.size());
    std::string plain(digits.substr(0, whole));
    std::erase(plain, ',');
    plain += digits.substr(whole);
    // The library would also take words like "inf".
    if (plain.empty() || (plain[0] != '.' && (plain[0] < '0' || plain[0] > '9'))) return std::nullopt;
    double value = 0;
    auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    if (error != std::errc() || end != plain.data() + plain.size()) return std::nullopt;
    return isNegative ? -value : value;
}

std::optional<float> ParseFloat(std::string_view text) {
    std::optional<double> value = ParseDouble(text);
    // This comes before the cast, which is undefined for a value that a float cannot hold.
    if (!value || std::abs(*value) > std::numeric_limits<float>::max()) return std::nullopt;
    return float(*value);
}

std::optional<bool> ParseBool(std::string_view text) {
    text = Text::Trim(text);
    if (EqualsIgnoreCase(text, "true")) return true;
    if (EqualsIgnoreCase(text, "false")) return false;
    return std::nullopt;
}

// Adding zero turns a negative zero into the ordinary one.
std::string ToString(float value) {
    // Above 7 whole digits the format turns to an exponent: 12345678 gives "1.234568E+07".
    return fmt::format("{:.7G}", value + 0.0f);
}
std::string ToString(double value) {
    return fmt::format("{:.15G}", value + 0.0);
}
std::string Grouped(int64_t value) {
    return InsertGroups(fmt::format("{}", value));
}
std::string Grouped(double value, int decimals) {
    return InsertGroups(fmt::format("{:.{}f}", value, decimals));
}

std::string ToLower(std::string_view text) {
    return ChangeCase(text, LowerCase);
}
std::string ToUpper(std::string_view text) {
    return ChangeCase(text, UpperCase);
}
bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return ToLower(a) == ToLower(b);
}
bool ContainsIgnoreCase(std::string_view text, std::string_view part) {
    // An empty part is found in every text.
    return ToLower(text).find(ToLower(part)) != std::string::npos;
}

int Compare(std::string_view a, std::string_view b) {
    std::u32string left = Text::ToUtf32(a), right = Text::ToUtf32(b);
    for (size_t i = 0; i < std::min(left.size(), right.size()); ++i) {
        auto leftWeight = SortingWeight(left[i]), rightWeight = SortingWeight(right[i]);
        if (leftWeight != rightWeight) return leftWeight < rightWeight ? -1 : 1;
    }
    // A text that begins the other one comes first, so "ab" precedes "ABC"; length counts before
    // letter case does.
    if (left.size() != right.size()) return left.size() < right.size() ? -1 : 1;
    // Only the case differs: lower case first, which has the higher codes.
    return left == right ? 0 : left > right ? -1 : 1;
}

}  // namespace Culture
