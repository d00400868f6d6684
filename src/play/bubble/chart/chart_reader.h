#pragma once
#include <cmath>
#include <cstdint>
#include <cstring>
#include <glm/vec3.hpp>
#include <span>

// Takes the numbers of a chart file one after another. Past the end, and after anything that no chart can hold, it
// gives zeros and is no longer good, so that a loop asks once for each record.
class ChartReader {
public:
    explicit ChartReader(std::span<const uint8_t> bytes) : m_rest(bytes) {}

    int Int() { return Take<int32_t>(); }
    bool Flag() { return Take<uint8_t>() != 0; }
    float Real() {
        float value = Take<float>();
        Require(std::isfinite(value));
        return m_isGood ? value : 0;
    }
    glm::vec3 Place() {
        constexpr float FARTHEST = 1e6f;  // or the lengths of paths couldn't be told any more
        glm::vec3 place{Real(), Real(), Real()};
        for (int i = 0; i < 3; ++i) Require(std::abs(place[i]) <= FARTHEST);
        return place;
    }

    void Require(bool holds) { m_isGood = m_isGood && holds; }
    bool IsGood() const { return m_isGood; }

private:
    template <class T>
    T Take() {
        T value{};
        Require(m_rest.size() >= sizeof(T));
        if (!m_isGood) return value;
        std::memcpy(&value, m_rest.data(), sizeof(T));
        m_rest = m_rest.subspan(sizeof(T));
        return value;
    }

    std::span<const uint8_t> m_rest;
    bool m_isGood = true;
};
