/*
 * Answers questions about shared colours and styles from one JSON sheet that is parsed at the
 * first question and then kept. A colour that starts with # is decoded directly; any other is
 * looked up among the sheet's colours, where it must be written in hexadecimal, and may get an
 * opacity of its own. Styles are handed out as nodes of the kept sheet, so callers may hold on to
 * the pointers.
 */
#include "platform/template/style_sheet.h"

#include <charconv>

#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/template/json_node.h"

namespace {

JsonNode ReadStyleSheet() {
    try {
        return JsonNode::Parse(Files::ReadBuiltin("style.json").value_or("{}"));
    } catch (const JsonSyntaxError& error) {
        throw Error(fmt::format("style.json:{}:{}: {}", error.place.line, error.place.column, error.what()));
    }
}

const JsonNode& StyleSection(std::string_view name) {
    // When reading throws, the static stays uninitialised and the next call reads again.
    static const JsonNode sheet = ReadStyleSheet(), nothing{};
    const JsonNode* section = sheet.Find(name);
    return section ? *section : nothing;
}

std::optional<uint32_t> WholeNumberIn(std::string_view text, int base) {
    uint32_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    // The whole text must be digits: an empty text, a sign or anything left over gives none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::optional<Color> HexColorIn(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    std::optional<uint32_t> value = WholeNumberIn(text.substr(1), 16);
    if (!value) return std::nullopt;
    // Six digits get a full alpha as their low byte: #102030 becomes 0x102030FF.
    return Color::Hex(text.size() == 9 ? *value : *value << 8 | 255);
}

}  // namespace

namespace StyleSheet {

std::optional<Color> FindColor(std::string_view text) {
    if (text.starts_with('#')) return HexColorIn(text);
    size_t slash = text.find('/');
    // Without a slash the position is npos, and substr then takes the whole text as the name.
    const JsonNode* named = StyleSection("colors").Find(text.substr(0, slash));
    std::optional<Color> color = named ? HexColorIn(named->text) : std::nullopt;
    if (!color || slash == text.npos) return color;
    std::optional<uint32_t> percent = WholeNumberIn(text.substr(slash + 1), 10);
    if (!percent || *percent > 100) return std::nullopt;
    return color->WithAlpha(float(*percent) / 100);
}

Color GetColor(std::string_view text) {
    if (std::optional<Color> color = FindColor(text)) return *color;
    throw Error(fmt::format("the style sheet has no colour {}", text));
}

const JsonNode* FindStyle(std::string_view name) {
    return StyleSection("styles").Find(name);
}

}  // namespace StyleSheet
