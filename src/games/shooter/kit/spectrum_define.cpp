/*
 * Builds the name tables of the shooter's pictures, looks up layer numbers and tells what an orb
 * is worth. The tables are filled at program start, so no static initializer of another source
 * file may rely on them.
 */
#include "games/shooter/kit/spectrum_define.h"

#include "platform/scene/scene.h"

namespace {

template <size_t COUNT>
std::array<std::string, COUNT> Numbered(const char* format) {
    std::array<std::string, COUNT> names;
    for (size_t i = 0; i < COUNT; ++i) names[i] = fmt::format(fmt::runtime(format), i + 1);
    return names;
}

// The first cat has no number.
Spectrum_Define::CatSprites CatsLooking(const char* where) {
    // Type 0 looking left gives "cat_left01" and "cat_left02", type 1 gives "cat02_left01" and
    // "cat02_left02".
    Spectrum_Define::CatSprites sprites;
    for (size_t type = 0; type < sprites.size(); ++type)
        for (size_t frame = 0; frame < 2; ++frame)
            sprites[type][frame] =
                fmt::format("cat{}_{}0{}", type ? fmt::format("0{}", type + 1) : "", where, frame + 1);
    return sprites;
}

}  // namespace

using Define = Spectrum_Define;

const std::array<std::string, Define::XP_TYPES> Define::xpNames = Numbered<XP_TYPES>("exp0{}");
const std::array<std::string, Define::XP_TYPES> Define::xpBrightNames = Numbered<XP_TYPES>("exp0{}_glow");
// The position is the item type and doesn't follow the numbers in the names: type 3 is
// "Item_attack_05". Reordering the list changes which picture a type shows.
const std::array<std::string, Define::BULLET_TYPES> Define::itemNames = {
    "Item_attack_01",  "Item_attack_02",  "Item_attack_03",  "Item_attack_05", "Item_util_04", "Item_util_05",
    "Item_defense_01", "Item_defense_02", "Item_defense_03", "Item_util_01",   "Item_util_02", "Item_util_03"};
const std::array<std::string, 6> Define::bonusItemNames = Numbered<6>("Item_score_0{}");

const Define::CatSprites Define::leftSprites = CatsLooking("left");
const Define::CatSprites Define::rightSprites = CatsLooking("right");
const Define::CatSprites Define::backSprites = CatsLooking("back");
const Define::CatSprites Define::frontSprites = CatsLooking("front");
const Define::CatSprites Define::idleSprites = CatsLooking("idle");

NamedLayer::operator int() const {
    // Kept after the first lookup; a negative answer is not kept, and the next use asks again.
    if (m_number < 0) m_number = Layers::Index(m_name);
    return m_number;
}

void Define::GetExp(int index, int& exp, bool& levelUp) {
    constexpr int POINTS[] = {5, 10, 50, 100};
    // Kinds 0 to 3 index the points, so LEVEL_UP_XP has to equal their count. Kind 2 gives 50.
    if (index < 0 || index > LEVEL_UP_XP) return;
    levelUp = index == LEVEL_UP_XP;
    if (!levelUp) exp = POINTS[index];
}
