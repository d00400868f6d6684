/*
 * Appends numbers to one growing byte buffer through chained calls, so that the order of the calls
 * is the layout of the file.
 */
#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

// Puts numbers one after another as ChartReader takes them.
class ChartWriter {
public:
    ChartWriter& Int(int value) { return Put(int32_t(value)); }
    ChartWriter& Flag(bool value) { return Put(uint8_t(value)); }
    ChartWriter& Real(double value) { return Put(float(value)); }
    ChartWriter& Place(glm::vec3 place) { return Real(place.x).Real(place.y).Real(place.z); }
    const std::vector<uint8_t>& Bytes() const { return m_bytes; }

private:
    // Bytes go out in the machine's own order, without padding: 4 for an Int or Real, 1 for a
    // Flag.
    template <class T>
    ChartWriter& Put(T value) {
        auto* from = reinterpret_cast<const uint8_t*>(&value);
        m_bytes.insert(m_bytes.end(), from, from + sizeof(T));
        return *this;
    }

    std::vector<uint8_t> m_bytes;
};
