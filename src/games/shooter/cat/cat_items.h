#pragma once
#include "games/shooter/kit/spectrum_define.h"

// The items that a cat owns, and all that their levels change.
struct CatItems {
    enum Type {
        STRAIGHT,
        RADIAL,
        HOMING,
        AREA,
        FIRE_RATE,
        AREA_RATE,
        HEALTH,
        RECOVERY,
        DEFENSE,
        SPEED,
        EXPERIENCE,
        MAGNET,
        // These have no level.
        SCORE_10000,
        SCORE_5000,
        SCORE_1000,
        HEAL_ALL,
        HEAL_HALF,
        BARRIER
    };
    static constexpr int COUNT = Spectrum_Define::BULLET_TYPES;
    static constexpr std::array<float, 5> DEFAULT_INTERVALS{0.5f, 1, 1.5f, 1, 1};

    static int MaxLevel(int type) { return type == RADIAL ? 3 : 5; }
    int Level(int type) const { return levels.at(size_t(type)); }
    bool IsFull(int type) const { return Level(type) >= MaxLevel(type); }
    void Apply();  // the levels to the values below

    std::array<int, COUNT> levels{};
    std::vector<int> raisable;  // types below their highest level, in the order in which they are offered

    std::array<float, 5> shootIntervals = DEFAULT_INTERVALS;  // of the three shots, the area's ticks and recovery
    int areaSize = 0;
    int maxHP = Spectrum_Define::DEFAULT_HP, recoveryHP = 0;
    float damageRate = 1, speedRate = 1, expRate = 1, areaRate = 0;
};
