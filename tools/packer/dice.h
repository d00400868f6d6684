#pragma once

// Chance that always falls alike for the same text, so that whatever it shapes is the same on every machine.
class Dice {
public:
    explicit Dice(std::string_view text) {
        for (char letter : text) m_state = (m_state ^ uint8_t(letter)) * 16777619u;
        Next();
    }

    // 0 to count - 1.
    int Below(int count) { return int((uint64_t(Next()) * uint64_t(count)) >> 32); }
    float Between(float from, float to) { return from + (to - from) * float(Next() >> 8) / float(1 << 24); }
    bool Chance(float share) { return Between(0, 1) < share; }
    template <class T>
    const T& Of(const std::vector<T>& list) {
        return list[size_t(Below(int(list.size())))];
    }

private:
    uint32_t Next() {
        m_state ^= m_state << 13;
        m_state ^= m_state >> 17;
        m_state ^= m_state << 5;
        return m_state * 2654435769u;
    }
    uint32_t m_state = 2166136261u;
};
