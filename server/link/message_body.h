#pragma once

// Writes and reads the bodies of messages for the local server. Little-endian; apart from the client's own code on
// purpose, so that a test does not check that code against itself.
class BodyWriter {
public:
    BodyWriter& U8(uint8_t value) { return Add(value); }
    BodyWriter& Bool(bool value) { return Add(uint8_t(value)); }
    BodyWriter& I16(int16_t value) { return Add(value); }
    BodyWriter& U16(uint16_t value) { return Add(value); }
    BodyWriter& I32(int32_t value) { return Add(value); }
    BodyWriter& U32(uint32_t value) { return Add(value); }
    BodyWriter& I64(int64_t value) { return Add(value); }
    BodyWriter& U64(uint64_t value) { return Add(value); }
    BodyWriter& F32(float value) { return Add(value); }
    BodyWriter& F64(double value) { return Add(value); }
    // UTF-16 in a field of so many bytes, cut or filled with zeros.
    BodyWriter& Text(std::string_view text, size_t bytes);
    // The number of UTF-16 units, then the units.
    BodyWriter& CountedText(std::string_view text);
    BodyWriter& Raw(std::span<const uint8_t> data);
    // Year, month, day of the week, day, hour, minute, second and millisecond, two bytes each.
    BodyWriter& Date(int64_t ticks);

    const std::vector<uint8_t>& Bytes() const { return m_bytes; }
    operator std::span<const uint8_t>() const { return m_bytes; }

private:
    template <class Value>
    BodyWriter& Add(Value value) {
        return Raw({reinterpret_cast<const uint8_t*>(&value), sizeof value});
    }

    std::vector<uint8_t> m_bytes;
};

// Throws std::out_of_range when the body ends too early.
class BodyReader {
public:
    explicit BodyReader(std::span<const uint8_t> body) : m_rest(body) {}

    uint8_t U8() { return Take<uint8_t>(); }
    bool Bool() { return Take<uint8_t>() != 0; }
    int16_t I16() { return Take<int16_t>(); }
    uint16_t U16() { return Take<uint16_t>(); }
    int32_t I32() { return Take<int32_t>(); }
    uint32_t U32() { return Take<uint32_t>(); }
    int64_t I64() { return Take<int64_t>(); }
    uint64_t U64() { return Take<uint64_t>(); }
    float F32() { return Take<float>(); }
    double F64() { return Take<double>(); }
    std::string Text(size_t bytes);
    std::string CountedText() { return Text(size_t(U16()) * 2); }
    std::span<const uint8_t> Raw(size_t count);
    size_t Left() const { return m_rest.size(); }

private:
    template <class Value>
    Value Take() {
        Value value;
        std::memcpy(&value, Raw(sizeof value).data(), sizeof value);
        return value;
    }

    std::span<const uint8_t> m_rest;
};
