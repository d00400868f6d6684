#pragma once
#include "net/link/packet_type.h"
#include "platform/scene/entity.h"

// A message that does not fit its buffer, or that ends before its fields do.
class PacketError : public Error {
    using Error::Error;
};

template <class T>
concept PacketNumber = std::is_arithmetic_v<T> && (sizeof(T) <= 8) && !std::is_same_v<T, wchar_t>;

// One message, as it travels: the body's length, its type, and the body. One position moves through it, for
// writing a request and for reading an answer. All numbers are little-endian, all text is UTF-16.
//
// The buffer behaves as if it always were BufferSize bytes of zeros that writers fill in, so an answer that is
// shorter than its reader expects gives zeros; only what was written takes memory.
class Packet {
public:
    static constexpr int BufferSize = 20000;
    static constexpr int HeadSize = 4;

    Packet();
    // Nearly every request to a game server starts with the network key.
    Packet(PacketType type, bool useNetworkKey);

    uint16_t Size() const { return Get<uint16_t>(0); }  // of the body alone
    void SetSize(uint16_t size) { Set(0, size); }
    PacketType Type() const { return PacketType(Get<uint16_t>(2)); }
    void SetType(PacketType type) { Set(2, uint16_t(type)); }

    void Refresh() { m_focus = HeadSize; }
    void BeginRead() { m_focus = HeadSize; }
    void EndRead() { m_focus = HeadSize; }
    void BeginWrite();
    void EndWrite();

    // The width on the wire is the type's own: say it where it matters, as in Write<uint8_t>(3).
    template <PacketNumber T>
    void Write(T data) {
        std::memcpy(Grow(sizeof data), &data, sizeof data);
        SetSize(uint16_t(m_focus - HeadSize));
    }
    void Write(std::span<const uint8_t> data);
    void Write(std::span<const uint8_t> data, int length);  // leaves Size as it was
    void Write(std::string_view text);                      // neither count nor terminator
    // A field of exactly `size` bytes; false when the text was cut to fit.
    bool Write(std::string_view text, int size);
    void WriteUtf8(std::string_view text, int size);

    uint8_t ReadAsByte() { return Read<uint8_t>(); }
    uint8_t ReadAsUInt08() { return Read<uint8_t>(); }
    int ReadAsInt08() { return Read<int8_t>(); }
    bool ReadAsBoolean() { return Read<uint8_t>() != 0; }
    char16_t ReadAsChar() { return Read<char16_t>(); }
    int16_t ReadAsInt16() { return Read<int16_t>(); }
    uint16_t ReadAsUInt16() { return Read<uint16_t>(); }
    int32_t ReadAsInt32() { return Read<int32_t>(); }
    uint32_t ReadAsUInt32() { return Read<uint32_t>(); }
    int64_t ReadAsInt64() { return Read<int64_t>(); }
    uint64_t ReadAsUInt64() { return Read<uint64_t>(); }
    float ReadAsFloat() { return Read<float>(); }
    double ReadAsDouble() { return Read<double>(); }
    std::vector<uint8_t> ReadAsBytes(int size);
    std::string ReadAsString(int size);  // a text field of `size` bytes, up to its first zero
    std::string ReadAsUtf8(int size);    // the same for a field in UTF-8
    std::string ReadAsString();          // the next Size bytes as UTF-8
    int64_t ReadAsDateTimeTicks();       // 100 ns ticks since the year 1

    // Bytes of the body that are still to be read, for lists whose count the message may not keep.
    int Left() const { return std::max(0, int(Size()) + HeadSize - m_focus); }

    std::span<uint8_t> Body();
    void Resize(int size);  // cuts the body, or lengthens it with zeros
    std::vector<uint8_t> GetData() const;
    Packet GetPacket() const;  // a copy of the body alone: its type reads NONE
    std::span<const uint8_t> GetPacketBytes();
    int GetPacketSize() const { return Size() + HeadSize; }

    // Queues the message on the connection manager's link.
    void Send() const;

private:
    template <class T>
    T Get(int offset) const {
        T value;
        std::memcpy(&value, m_buffer.data() + offset, sizeof value);
        return value;
    }
    template <class T>
    void Set(int offset, T value) {
        std::memcpy(m_buffer.data() + offset, &value, sizeof value);
    }
    template <class T>
    T Read() {
        T value{};
        if (size_t(m_focus) + sizeof value <= m_buffer.size()) {
            std::memcpy(&value, m_buffer.data() + m_focus, sizeof value);
            m_focus += int(sizeof value);
        } else {
            std::span<const uint8_t> bytes = Take(sizeof value);
            std::memcpy(&value, bytes.data(), bytes.size());
        }
        return value;
    }
    uint8_t* Grow(int size);                  // moves the position past `size` bytes to write
    std::span<const uint8_t> Take(int size);  // moves it past `size` bytes to read, and gives those that exist

    std::vector<uint8_t> m_buffer;
    int m_focus = HeadSize;
};
static_assert(std::endian::native == std::endian::little, "messages are copied as they lie in memory");
