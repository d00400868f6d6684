#pragma once
#include "platform/device/chance.h"

// Takes one out, by chance.
template <class T>
T DrawFrom(std::vector<T>& list) {
    auto drawn = list.begin() + Chance::Cosmetic().Int(0, int(list.size()));
    T entry = *drawn;
    list.erase(drawn);
    return entry;
}

// Every number below `count` once, by chance, before any comes again.
class DrawPile {
public:
    int Draw(int count) {
        if (m_left.empty())
            for (int i = 0; i < count; ++i) m_left.push_back(i);
        return DrawFrom(m_left);
    }

private:
    std::vector<int> m_left;
};
