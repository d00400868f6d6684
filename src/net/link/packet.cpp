/*
 * Builds and reads one message in a single buffer, header first, with one cursor, m_focus, for
 * both directions. Writers claim room through Grow, readers take bytes through Take, and both
 * throw PacketError at the limit of BufferSize. The size in the header and the bytes in the buffer
 * may differ; Body, Resize and GetPacketBytes bring them into line, filling with zeros.
 */
#include "net/link/packet.h"

#include "platform/device/text.h"

Packet::Packet() : m_buffer(HeadSize) {}

void Packet::BeginWrite() {
    m_focus = HeadSize;
    SetSize(0);
}

void Packet::EndWrite() {
    // The cursor's distance from the header is the body's length; the cursor then returns to the
    // start for reading.
    SetSize(uint16_t(m_focus - HeadSize));
    m_focus = HeadSize;
}

uint8_t* Packet::Grow(int size) {
    // Compared by subtraction, because m_focus + size could overflow for a large size.
    if (size < 0 || size > BufferSize - m_focus)
        throw PacketError(fmt::format("Message {} has no room for {} bytes at {}", int(Type()), size, m_focus));
    size_t end = size_t(m_focus + size);
    if (m_buffer.size() < end) m_buffer.resize(end);
    return m_buffer.data() + std::exchange(m_focus, int(end));
}

std::span<const uint8_t> Packet::Take(int size) {
    if (size < 0 || size > BufferSize - m_focus)
        throw PacketError(fmt::format("A reader wants {} bytes at {} of a message of {}", size, m_focus, Size()));
    int begin = std::exchange(m_focus, m_focus + size);
    // Only what the buffer holds comes back, though the cursor moves by the full size: with 10
    // bytes, a cursor at 8 and a size of 4, 2 bytes come back and the cursor ends at 12.
    int existing = std::clamp(int(m_buffer.size()) - begin, 0, size);
    return {m_buffer.data() + (existing ? begin : 0), size_t(existing)};
}

void Packet::Write(std::span<const uint8_t> data) {
    Write(data, int(data.size()));
    SetSize(uint16_t(m_focus - HeadSize));
}

void Packet::Write(std::span<const uint8_t> data, int length) {
    if (length > int(data.size())) throw PacketError("A writer gives fewer bytes than it promises");
    std::copy_n(data.begin(), std::max(length, 0), Grow(length));
}

void Packet::Write(std::string_view text) {
    std::u16string units = Text::ToUtf16(text);
    Write(std::span(reinterpret_cast<const uint8_t*>(units.data()), units.size() * 2));
}

bool Packet::Write(std::string_view text, int size) {
    std::u16string units = Text::ToUtf16(text);
    int length = int(units.size()) * 2;
    uint8_t* field = Grow(size);
    std::memset(field, 0, size_t(size));
    // Cuts or pads: "abc" is 6 bytes in UTF-16, so a field of 4 gets "ab" and the result is false,
    // while a field of 10 ends in 4 zeros.
    std::memcpy(field, units.data(), size_t(std::min(length, size)));
    SetSize(uint16_t(m_focus - HeadSize));
    return length <= size;
}

void Packet::WriteUtf8(std::string_view text, int size) {
    if (int(text.size()) > size) throw PacketError("A text is longer than its field");
    uint8_t* field = Grow(size);
    std::memset(field, 0, size_t(size));
    std::copy(text.begin(), text.end(), field);
    SetSize(uint16_t(m_focus - HeadSize));
}

std::vector<uint8_t> Packet::ReadAsBytes(int size) {
    std::span<const uint8_t> bytes = Take(size);
    std::vector<uint8_t> result(bytes.begin(), bytes.end());
    result.resize(size_t(size));
    return result;
}

std::string Packet::ReadAsString(int size) {
    std::span<const uint8_t> bytes = Take(size);
    std::u16string units(bytes.size() / 2, u'\0');
    std::memcpy(units.data(), bytes.data(), units.size() * 2);
    // The text ends at the first zero unit; without one, find gives npos and substr takes the
    // whole field.
    return Text::FromUtf16(std::u16string_view(units).substr(0, units.find(u'\0')));
}

std::string Packet::ReadAsUtf8(int size) {
    std::span<const uint8_t> bytes = Take(size);
    return {bytes.begin(), std::find(bytes.begin(), bytes.end(), 0)};
}

std::string Packet::ReadAsString() {
    std::vector<uint8_t> bytes = ReadAsBytes(Size());
    return {bytes.begin(), bytes.end()};
}

int64_t Packet::ReadAsDateTimeTicks() {
    using namespace std::chrono;
    // The fields are read in wire order; separate declarators are evaluated left to right, so the
    // reads can't swap.
    int year = ReadAsInt16(), month = ReadAsInt16();
    ReadAsInt16();  // the day of the week
    int day = ReadAsInt16(), hour = ReadAsInt16(), minute = ReadAsInt16(), second = ReadAsInt16();
    int millisecond = ReadAsInt16();
    year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    auto isIn = [](int value, int end) { return value >= 0 && value < end; };
    if (year < 1 || year > 9999 || month < 1 || day < 1 || !date.ok() || !isIn(hour, 24) || !isIn(minute, 60) ||
        !isIn(second, 60) || !isIn(millisecond, 1000))
        throw PacketError("A message names a date that does not exist");
    constexpr sys_days start = std::chrono::year(1) / 1 / 1;
    auto time = sys_days(date) - start + hours(hour) + minutes(minute) + seconds(second) + milliseconds(millisecond);
    // Ticks of 100 ns since 1 January of year 1: midnight one day later is 86,400,000 ms, so
    // 864,000,000,000.
    return duration_cast<milliseconds>(time).count() * 10000;
}

std::span<uint8_t> Packet::Body() {
    if (int(m_buffer.size()) < GetPacketSize()) m_buffer.resize(size_t(GetPacketSize()));
    return {m_buffer.data() + HeadSize, Size()};
}

void Packet::Resize(int size) {
    if (size > BufferSize - HeadSize) throw PacketError(fmt::format("Message {} is too long", int(Type())));
    // First to the declared size, so that surplus bytes don't come back: 12 body bytes under a
    // size of 8, resized to 12, end in 4 zeros.
    m_buffer.resize(size_t(GetPacketSize()));
    m_buffer.resize(size_t(HeadSize + size));
    SetSize(uint16_t(size));
}

std::vector<uint8_t> Packet::GetData() const {
    std::vector<uint8_t> body(m_buffer.begin() + HeadSize, m_buffer.end());
    body.resize(Size());
    return body;
}

Packet Packet::GetPacket() const {
    Packet copy;
    size_t end = std::min(m_buffer.size(), size_t(GetPacketSize()));
    copy.m_buffer.assign(m_buffer.begin(), m_buffer.begin() + ptrdiff_t(end));
    copy.SetType(PacketType::NONE);
    return copy;
}

std::span<const uint8_t> Packet::GetPacketBytes() {
    // Called for its effect: it fills the buffer up to the declared size, which the span then
    // covers.
    Body();
    return {m_buffer.data(), size_t(GetPacketSize())};
}
