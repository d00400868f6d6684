#pragma once

// Text is UTF-8 inside the client. The servers send and count UTF-16, so every rule about lengths and positions of
// characters counts UTF-16 units and goes through here.
namespace Text {

// What is no valid text becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

// The code points of a text, for whoever draws or classifies characters.
std::u32string ToUtf32(std::string_view text);
void Append(std::string& text, char32_t character);

size_t Length(std::string_view text);
// The units from `start`, at most `count` of them. A character of two units that the cut would halve is left out.
std::string Part(std::string_view text, size_t start, size_t count = std::string::npos);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
std::string_view Trim(std::string_view text);

std::string ToBase64(std::string_view data);
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Text
