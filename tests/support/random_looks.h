#pragma once
#include <random>

#include "avatar/model/figure_char.h"

// Looks from the whole catalogue, the same for the same seed. Most differ from the one before in a few items.
class RandomLooks {
public:
    explicit RandomLooks(unsigned seed) : m_dice(seed) {}

    const FigureChar& Next();
    int Below(size_t count) { return int(m_dice() % count); }

private:
    template <class Rows>
    int AnyOf(const Rows& rows);

    std::mt19937 m_dice;
    FigureChar m_look;
};
