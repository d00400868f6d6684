#include "platform/device/text.h"

#include <openssl/evp.h>

namespace Text {
namespace {

constexpr char32_t g_replacement = 0xFFFD;

// Takes the next character off the text. A broken sequence gives one replacement and costs one byte.
char32_t TakeCharacter(std::string_view& text) {
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    uint8_t first = byte(0);
    size_t length = first < 0x80                    ? 1
                    : first >= 0xC2 && first < 0xE0 ? 2
                    : (first & 0xF0) == 0xE0        ? 3
                    : first >= 0xF0 && first < 0xF5 ? 4
                                                    : 0;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    bool good = length != 0;
    for (size_t i = 1; i < length; ++i) {
        good = good && (byte(i) & 0xC0) == 0x80;
        character = character << 6 | (byte(i) & 0x3F);
    }
    static constexpr char32_t lowest[] = {0, 0, 0x80, 0x800, 0x10000};
    if (!good || character < lowest[length] || character > 0x10FFFF || (character & ~0x7FFu) == 0xD800) {
        text.remove_prefix(1);
        return g_replacement;
    }
    text.remove_prefix(length);
    return character;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (character >= 0x10000) {
            result += char16_t(0xD7C0 + (character >> 10));
            result += char16_t(0xDC00 + (character & 0x3FF));
        } else {
            result += char16_t(character);
        }
    }
    return result;
}

std::string FromUtf16(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        bool isHigh = (character & 0xFC00) == 0xD800;
        if (isHigh && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00) {
            character = 0x10000 + ((character & 0x3FF) << 10) + (text[++i] & 0x3FF);
        } else if ((character & 0xF800) == 0xD800) {
            character = g_replacement;
        }
        Append(result, character);
    }
    return result;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string result;
    while (!text.empty()) result += TakeCharacter(text);
    return result;
}

void Append(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += char(character);
    } else if (character < 0x800) {
        text += {char(0xC0 | character >> 6), char(0x80 | (character & 0x3F))};
    } else if (character < 0x10000) {
        text += {char(0xE0 | character >> 12), char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
    } else {
        text += {char(0xF0 | character >> 18), char(0x80 | (character >> 12 & 0x3F)),
                 char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
    }
}

size_t Length(std::string_view text) {
    size_t length = 0;
    while (!text.empty()) length += TakeCharacter(text) >= 0x10000 ? 2 : 1;
    return length;
}

std::string Part(std::string_view text, size_t start, size_t count) {
    size_t end = count > std::string::npos - start ? std::string::npos : start + count;
    std::string result;
    for (size_t at = 0; !text.empty() && at < end;) {
        std::string_view rest = text;
        size_t units = TakeCharacter(text) >= 0x10000 ? 2 : 1;
        if (at >= start && at + units <= end) result += rest.substr(0, rest.size() - text.size());
        at += units;
    }
    return result;
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (true) {
        size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    for (size_t at; !from.empty() && (at = text.find(from)) != text.npos; text.remove_prefix(at + from.size()))
        result.append(text.substr(0, at)).append(to);
    return result.append(text);
}

std::string_view Trim(std::string_view text) {
    size_t start = text.find_first_not_of(" \t\r\n\v\f");
    return start == text.npos ? text.substr(0, 0)
                              : text.substr(start, text.find_last_not_of(" \t\r\n\v\f") + 1 - start);
}

std::string ToBase64(std::string_view data) {
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()),
                                       reinterpret_cast<const uint8_t*>(data.data()), int(data.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::string data(text.size() / 4 * 3 + 1, '\0');
    int length = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(data.data()), reinterpret_cast<const uint8_t*>(text.data()),
                                 int(text.size()));
    if (length < 0) return std::nullopt;
    size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    data.resize(size_t(length) - padding);
    return data;
}

}  // namespace Text
