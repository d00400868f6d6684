#pragma once
#include <array>
#include <string>

// A physics layer, looked up at its first use.
class NamedLayer {
public:
    constexpr explicit NamedLayer(const char* name) : m_name(name) {}
    operator int() const;

private:
    const char* m_name;
    mutable int m_number = -1;
};

// The fixed numbers and names of the cat shooter. Places are units from the middle of its upright field of 720 x 1280.
struct Spectrum_Define {
    // Tags and names by which contacts tell who touches them.
    static constexpr const char *BULLET_NAME = "Bullet", *PLAYER_NAME = "Player", *BULLET4_NAME = "Big Cat";

    static constexpr float CUTLINE = -700;  // what falls below it is taken back
    static constexpr int BULLET_TYPES = 12;
    static constexpr int DEFAULT_HP = 1000;
    static constexpr float FULL_WIDTH = 720, FULL_HEIGHT = 1280, LONG_HEIGHT = 1920;
    static constexpr float HALF_WIDTH = 360, HALF_HEIGHT = 640;
    static constexpr float SpiralMagnitude = 823.650390625f;  // a spiral shot further from the middle is gone

    // Orbs of experience, by kind.
    static constexpr int XP_TYPES = 5, LEVEL_UP_XP = 4;
    static constexpr std::array<glm::vec2, XP_TYPES> xpOffsets{{{-3, -5}, {1, -1}, {0, -4}, {0, 0}, {0, 0}}};
    static constexpr std::array<float, XP_TYPES> xpRadius{6, 7, 6, 10, 10};
    static const std::array<std::string, XP_TYPES> xpNames, xpBrightNames;
    // What an orb gives. One that raises the level leaves the points as they are; an unknown kind changes nothing.
    static void GetExp(int index, int& exp, bool& levelUp);

    static const std::array<std::string, BULLET_TYPES> itemNames;  // by item type
    static const std::array<std::string, 6> bonusItemNames;

    // The two pictures of each of the cats, by where they look.
    static constexpr int CAT_TYPES = 8;
    using CatSprites = std::array<std::array<std::string, 2>, CAT_TYPES>;
    static const CatSprites leftSprites, rightSprites, backSprites, frontSprites, idleSprites;

    // Physics layers. What is out of play lies on the interface's, where nothing touches it.
    static inline constinit const NamedLayer playerLayer{"Player1"}, areaLayer{"Player2"}, enumyLayer{"Enumy"},
        enumyObjectLayer{"Player1_RndTarget"}, bulletLayer{"Bullet"}, itemLayer{"Item"}, lowerUILayer{"LowerUI"};

    static inline int selectedCatIndex = 0;  // the cat that plays, counted from 1; 0 for none
};
