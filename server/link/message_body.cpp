/*
 * Writes and reads the compound fields of a message body: raw bytes, UTF-16 text and dates.
 */
#include "server/link/message_body.h"

#include "platform/device/culture.h"

BodyWriter& BodyWriter::Raw(std::span<const uint8_t> data) {
    m_bytes.insert(m_bytes.end(), data.begin(), data.end());
    return *this;
}

// Fills exactly the given bytes: "Hi" in 6 gets two zeros at the end, and "Hello" in 4 is cut to
// "He".
BodyWriter& BodyWriter::Text(std::string_view text, size_t bytes) {
    size_t end = m_bytes.size() + bytes;
    for (char16_t unit : Text::ToUtf16(text)) U16(unit);
    m_bytes.resize(end);
    return *this;
}

BodyWriter& BodyWriter::CountedText(std::string_view text) {
    size_t units = Text::Length(text);
    return U16(uint16_t(units)).Text(text, units * 2);
}

BodyWriter& BodyWriter::Date(int64_t ticks) {
    DateTime date = DateTime::FromTicks(ticks);
    // The weekday stands between month and day, as in the Windows SYSTEMTIME.
    for (int part : {date.Year(), date.Month(), date.DayOfWeek(), date.Day(), date.Hour(), date.Minute(), date.Second(),
                     date.Millisecond()})
        I16(int16_t(part));
    return *this;
}

std::string BodyReader::Text(size_t bytes) {
    // Takes the whole field even if a zero ends the text early, so the next read starts behind it.
    std::span<const uint8_t> field = Raw(bytes);
    std::u16string units;
    for (size_t i = 0; i + 1 < field.size(); i += 2) {
        char16_t unit = char16_t(field[i] | field[i + 1] << 8);
        if (!unit) break;
        units += unit;
    }
    return Text::FromUtf16(units);
}

std::span<const uint8_t> BodyReader::Raw(size_t count) {
    // Checked before anything is taken: asking for 5 bytes of 3 throws and leaves the reader
    // unmoved.
    if (count > m_rest.size())
        throw std::out_of_range(fmt::format("a message body ends {} bytes too early", count - m_rest.size()));
    std::span<const uint8_t> taken = m_rest.first(count);
    m_rest = m_rest.subspan(count);
    return taken;
}
