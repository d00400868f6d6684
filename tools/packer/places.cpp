/*
 * Builds the places where people dance, wait or play as 3D models. A table ties words of a name to
 * colours and to small drawing functions; the first row whose words occur in the name is used, and
 * a plain place otherwise. Build lays the sky and ground, shuffles the things and deals them out
 * around the back, each drawn at its own origin and then turned to the middle. One set of dice,
 * started from the name, passes through all of this, so every throw affects those after it. The
 * maker at the end adds game parts, standing places and seats before it writes the model.
 */
#include "packer/places.h"

#include "packer/dice.h"
#include "packer/palette.h"
#include "packer/solid.h"

using namespace Palette;
using namespace PlaceColors;
using Vec = Solid::Vec;

namespace {

using Thing = void (*)(Solid& it, Dice& dice);

Color Any(Dice& dice) {
    static const std::vector<Color> colors = {RED, ROSE, GOLD, VIOLET, WATER, LEAF, Color::Hex(0xF59A4AFF), WHITE};
    return dice.Of(colors);
}

void Tree(Solid& it, Dice& dice) {
    it.Tube({0, 0, 0}, {0, 1.6f, 0}, 0.16f, 0.11f, WOOD);
    for (int i = 0; i < 4; ++i)
        it.Ball({dice.Between(-0.5f, 0.5f), dice.Between(1.8f, 2.8f), dice.Between(-0.4f, 0.4f)},
                dice.Between(0.6f, 0.9f), Mix(LEAF, GRASS, dice.Between(0, 1)));
}
void Fir(Solid& it, Dice&) {
    it.Tube({0, 0, 0}, {0, 0.6f, 0}, 0.14f, WOOD);
    // Three cones, each narrower and higher than the last, with a cap of snow on each. The first
    // cone has shrunk to a radius of about 0.42 at height 1.25, just where its cap begins with
    // that radius, and the cap ends 0.02 higher, so the snow lies barely outside the green.
    for (int i = 0; i < 3; ++i)
        it.Tube({0, 0.5f + 0.75f * float(i), 0}, {0, 1.8f + 0.7f * float(i), 0}, 1.f - 0.22f * float(i), 0,
                Color::Hex(0x4F8F7AFF))
            .Tube({0, 1.25f + 0.73f * float(i), 0}, {0, 1.82f + 0.7f * float(i), 0}, 0.42f - 0.09f * float(i), 0, SNOW);
}
void Palm(Solid& it, Dice&) {
    it.Tube({0, 0, 0}, {0.3f, 1.7f, 0}, 0.16f, 0.12f, WOOD).Tube({0.3f, 1.7f, 0}, {0.8f, 3.2f, 0}, 0.12f, 0.09f, WOOD);
    for (int i = 0; i < 7; ++i) {
        // Seven steps of 0.9 radians make 6.3, close to a full turn, so the leaves spread evenly.
        // Their tips end 0.3 lower than the crown.
        float a = 0.9f * float(i);
        it.Tube({0.8f, 3.2f, 0}, {0.8f + 1.3f * std::cos(a), 2.9f, 1.3f * std::sin(a)}, 0.16f, 0, LEAF, 5);
    }
}
void Mushroom(Solid& it, Dice& dice) {
    Color cap = dice.Chance(0.5f) ? RED : VIOLET;
    it.Tube({0, 0, 0}, {0, 1.3f, 0}, 0.35f, 0.25f, WHITE).Ball({0, 1.4f, 0}, {0.95f, 0.55f, 0.95f}, cap);
    // Six steps of 1.05 radians close the circle of spots. A different number of spots needs a
    // different step.
    for (int i = 0; i < 6; ++i)
        it.Ball({0.7f * std::sin(1.05f * float(i)), 1.72f, 0.7f * std::cos(1.05f * float(i))}, 0.12f, WHITE);
}
void Lamp(Solid& it, Dice&) {
    // Glow holds for whatever is added after it until Glow(false), so the post has to come first
    // and only the ball shines.
    it.Tube({0, 0, 0}, {0, 2.6f, 0}, 0.05f, INK)
        .Tube({0, 0, 0}, {0, 0.15f, 0}, 0.18f, INK)
        .Glow()
        .Ball({0, 2.75f, 0}, 0.2f, Color::Hex(0xFFF0B8FF))
        .Glow(false);
}
void House(Solid& it, Dice& dice) {
    Color wall = Mix(Any(dice), WHITE, 0.5f);
    float height = dice.Between(2, 3.6f);
    // Front sides face negative z, here as in the other things, because Build turns that side to
    // the middle. Door and windows are centred 0.01 in front of the wall's face at z -1. The roof
    // is a tube with four sides that narrows to a point.
    it.Box({0, height / 2, 0}, {2.4f, height, 2}, wall)
        .Tube({0, height, 0}, {0, height + 1.1f, 0}, 1.75f, 0, Any(dice), 4)
        .Box({0, 0.6f, -1.01f}, {0.5f, 1.2f, 0.06f}, WOOD)
        .Glow();
    // The windows cover 0.45 to 0.95 on either side and the door only reaches 0.25, so they never
    // meet, however low the house is.
    for (float x : {-0.7f, 0.7f}) it.Box({x, height * 0.65f, -1.01f}, {0.5f, 0.5f, 0.06f}, Color::Hex(0xFFE9A8FF));
    it.Glow(false);
}
void Tower(Solid& it, Dice& dice) {
    float height = dice.Between(4, 9), width = dice.Between(1.5f, 2.4f);
    // The box runs from 2 below the floor to height - 2, so the tops stand between 2 and 7 high.
    it.Box({0, height / 2 - 2, 0}, {width, height, width}, Mix(NIGHT, VIOLET, dice.Between(0.1f, 0.5f))).Glow();
    // Rows stop before height - 2.6, which keeps them clear of the roof at height - 2. A tower of
    // height 4 gets rows at -1, -0.3, 0.4 and 1.1.
    for (float y = -1; y < height - 2.6f; y += 0.7f)
        for (float x : {-0.3f, 0.f, 0.3f})
            if (dice.Chance(0.65f))
                it.Box({x * width, y, -width / 2 - 0.02f}, {0.22f, 0.3f, 0.04f},
                       dice.Chance(0.8f) ? Color::Hex(0xFFE08AFF) : WATER);
    it.Glow(false);
}
void Boat(Solid& it, Dice& dice) {
    it.Box({0, 0.2f, 0}, {2.2f, 0.5f, 0.9f}, Any(dice))
        .Tube({1.1f, 0.2f, 0}, {1.8f, 0.35f, 0}, 0.4f, 0, WHITE, 4)
        .Tube({0, 0.4f, 0}, {0, 3.2f, 0}, 0.05f, WOOD);
    // The outline counts from the point given first. Its straight edge lies at x 0.05, right
    // against the mast, whose radius is 0.05.
    it.Slab({0.45f, 1.6f, 0}, {{-0.4f, -0.9f}, {-0.4f, 1.4f}, {0.9f, -0.9f}}, 0.03f, WHITE);
}
void Stall(Solid& it, Dice& dice) {
    // Kept in a variable because another call of Any may give another colour: the stripes of the
    // roof have to match, while the goods below may differ.
    Color roof = Any(dice);
    it.Box({0, 0.5f, 0}, {1.8f, 1, 0.8f}, WOOD);
    for (float x : {-0.85f, 0.85f}) it.Tube({x, 0, -0.3f}, {x, 2.1f, -0.3f}, 0.05f, WOOD);
    // Six strips, each 0.34 wide and 0.34 apart, touch without gaps and cover -1.02 to 1.02, a
    // little more than the counter.
    for (int i = 0; i < 6; ++i)
        it.Box({-0.85f + 0.34f * float(i), 2.15f, -0.2f}, {0.34f, 0.06f, 1.3f}, i % 2 ? WHITE : roof, {-15, 0, 0});
    for (int i = 0; i < 5; ++i) it.Ball({-0.6f + 0.3f * float(i), 1.1f, -0.1f}, 0.13f, Any(dice));
    it.Glow().Ball({0, 1.9f, -0.7f}, {0.16f, 0.2f, 0.16f}, RED).Glow(false);
}
void Curtain(Solid& it, Dice&) {
    // The folds are 0.3 apart with a radius of 0.2, so they overlap and nothing shows between
    // them.
    for (int i = 0; i < 9; ++i)
        it.Tube({-1.2f + 0.3f * float(i), 0, 0}, {-1.2f + 0.3f * float(i), 5, 0}, 0.2f, i % 2 ? RED : CARPET, 8);
    it.Box({0, 4.9f, -0.2f}, {2.9f, 0.5f, 0.3f}, GOLD);
}
void Column(Solid& it, Dice&) {
    it.Tube({0, 0, 0}, {0, 4.2f, 0}, 0.32f, 0.27f, WHITE)
        .Box({0, 0.12f, 0}, {0.95f, 0.24f, 0.95f}, STONE)
        .Box({0, 4.3f, 0}, {0.95f, 0.24f, 0.95f}, STONE);
}
void Bars(Solid& it, Dice&) {
    for (int i = 0; i < 9; ++i)
        it.Tube({-1.2f + 0.3f * float(i), 0, 0}, {-1.2f + 0.3f * float(i), 3.6f, 0}, 0.045f, METAL, 8);
    for (float y : {0.2f, 1.9f, 3.6f}) it.Box({0, y, 0}, {2.6f, 0.1f, 0.1f}, METAL);
}
// The disc across the top has a radius of 0.35, half the width of the stone, which rounds it off.
void Grave(Solid& it, Dice& dice) {
    it.Box({0, 0.45f, 0}, {0.7f, 0.9f, 0.18f}, STONE, {0, 0, dice.Between(-8, 8)})
        .Tube({0, 0.9f, -0.09f}, {0, 0.9f, 0.09f}, 0.35f, STONE);
}
void Crystal(Solid& it, Dice& dice) {
    for (int i = 0; i < 4; ++i) {
        // Both values are needed twice: the tip starts where the shaft ends, with the shaft's
        // upper radius of 0.22, and goes on leaning the same way.
        float x = dice.Between(-0.5f, 0.5f), height = dice.Between(0.9f, 2.8f);
        it.Tube({x, 0, 0}, {x * 1.7f, height, dice.Between(-0.3f, 0.3f)}, 0.3f, 0.22f,
                Mix(ICE, WATER, dice.Between(0, 0.6f)), 6)
            .Tube({x * 1.7f, height, 0}, {x * 1.9f, height + 0.4f, 0}, 0.22f, 0, WHITE, 6);
    }
}
void Rock(Solid& it, Dice& dice) {
    for (int i = 0; i < 3; ++i)
        it.Ball({dice.Between(-0.8f, 0.8f), 0.3f, 0}, {dice.Between(0.6f, 1.1f), dice.Between(0.6f, 1.8f), 0.7f},
                Mix(STONE, EARTH, dice.Between(0, 0.8f)));
}
void Speaker(Solid& it, Dice&) {
    for (float y : {0.65f, 1.95f})
        it.Box({0, y, 0}, {1.1f, 1.25f, 0.8f}, BLACK)
            .Tube({0, y - 0.15f, -0.42f}, {0, y - 0.15f, -0.4f}, 0.4f, METAL)
            .Tube({0, y + 0.4f, -0.42f}, {0, y + 0.4f, -0.4f}, 0.15f, METAL);
}
void Planet(Solid& it, Dice& dice) {
    it.Ball({0, dice.Between(3, 7), 0}, dice.Between(0.6f, 1.4f), Any(dice))
        .Ring({0, 5, 0}, 1.9f, 0.08f, GOLD, {20, 0, 15});
}
void Blocks(Solid& it, Dice& dice) {
    // Whole-number division puts two cubes in each layer, with centres at 0.35 and 1.05. With
    // sides of 0.7 the lower pair rests on the floor and the upper pair on top of it; the ball of
    // radius 0.35 at 1.75 then touches the upper faces at 1.4.
    for (int i = 0; i < 4; ++i)
        it.Box({dice.Between(-0.6f, 0.6f), 0.35f + 0.7f * float(i / 2), dice.Between(-0.2f, 0.2f)}, Vec(0.7f),
               Any(dice), {0, dice.Between(-20, 20), 0});
    it.Ball({0.3f, 1.75f, 0}, 0.35f, Any(dice));
}
void Snowman(Solid& it, Dice&) {
    it.Ball({0, 0.5f, 0}, 0.6f, SNOW)
        .Ball({0, 1.3f, 0}, 0.42f, SNOW)
        .Ball({0, 1.9f, 0}, 0.3f, SNOW)
        .Tube({0, 1.9f, -0.28f}, {0, 1.87f, -0.6f}, 0.05f, 0, Color::Hex(0xF59A4AFF));
    for (float x : {-0.1f, 0.1f}) it.Ball({x, 1.98f, -0.27f}, 0.035f, INK);
    it.Tube({0, 2.1f, 0}, {0, 2.5f, 0}, 0.22f, BLACK)
        .Ring({0, 2.12f, 0}, 0.28f, 0.05f, BLACK)
        .Ring({0, 1.63f, 0}, 0.27f, 0.07f, RED);
}
void Umbrella(Solid& it, Dice& dice) {
    it.Tube({0, 0, 0}, {0, 2.2f, 0}, 0.04f, WHITE)
        .Tube({0, 1.9f, 0}, {0, 2.4f, 0}, 1.2f, 0, Any(dice), 10)
        .Box({0.8f, 0.2f, -0.2f}, {0.6f, 0.12f, 1.5f}, Any(dice));
}
void Fountain(Solid& it, Dice&) {
    it.Tube({0, 0, 0}, {0, 0.5f, 0}, 1.6f, STONE, 24)
        .Tube({0, 0.5f, 0}, {0, 0.53f, 0}, 1.4f, WATER, 24)
        .Tube({0, 0.5f, 0}, {0, 1.5f, 0}, 0.18f, STONE)
        .Tube({0, 1.45f, 0}, {0, 1.6f, 0}, 0.5f, 0.7f, STONE)
        .Glow();
    // Eight steps of 0.785 radians are a full turn. The jets come down 0.9 from the middle, inside
    // the water's radius of 1.4, and end just above its surface at 0.53.
    for (int i = 0; i < 8; ++i)
        it.Tube({0, 2.1f, 0}, {0.9f * std::sin(0.785f * float(i)), 0.6f, 0.9f * std::cos(0.785f * float(i))}, 0.03f,
                0.06f, SNOW, 6);
    it.Glow(false);
}
void Hoop(Solid& it, Dice&) {
    it.Tube({0, 0, 0.3f}, {0, 3, 0.3f}, 0.08f, METAL)
        .Box({0, 3.4f, 0}, {1.6f, 1.1f, 0.08f}, WHITE)
        .Ring({0, 3.05f, -0.35f}, 0.28f, 0.03f, Color::Hex(0xF59A4AFF));
}
void Train(Solid& it, Dice&) {
    it.Box({0, 1.5f, 0}, {5, 2.2f, 1.6f}, Color::Hex(0x3F7F6AFF))
        .Box({0, 2.65f, 0}, {5.1f, 0.15f, 1.7f}, WHITE)
        .Box({0, 0.9f, -0.82f}, {5, 0.12f, 0.02f}, GOLD)
        .Glow();
    for (float x : {-1.8f, -0.6f, 0.6f, 1.8f}) it.Box({x, 1.9f, -0.82f}, {0.8f, 0.7f, 0.03f}, Color::Hex(0xFFE9A8FF));
    it.Glow(false);
    for (float x : {-1.8f, -1.f, 1.f, 1.8f}) it.Tube({x, 0.35f, -0.7f}, {x, 0.35f, -0.85f}, 0.32f, BLACK);
}
void Flowers(Solid& it, Dice& dice) {
    for (int i = 0; i < 10; ++i) {
        // Stalk and blossom share this point, so it is thrown once and kept.
        Vec top(dice.Between(-0.8f, 0.8f), dice.Between(0.25f, 0.6f), dice.Between(-0.4f, 0.4f));
        it.Tube({top.x, 0, top.z}, top, 0.02f, LEAF, 5).Ball(top, {0.11f, 0.08f, 0.11f}, Any(dice));
    }
}
void Lanterns(Solid& it, Dice& dice) {
    for (float x : {-1.5f, 1.5f}) it.Tube({x, 0, 0}, {x, 3.6f, 0}, 0.05f, INK);
    it.Tube({-1.5f, 3.5f, 0}, {1.5f, 3.5f, 0}, 0.015f, INK).Glow();
    for (int i = 0; i < 5; ++i)
        it.Ball({-1.2f + 0.6f * float(i), 3.25f, 0}, {0.2f, 0.25f, 0.2f}, Mix(Any(dice), WHITE, 0.2f));
    it.Glow(false);
}
void Star(Solid& it, Dice& dice) {
    it.Glow()
        .Slab({0, dice.Between(2.5f, 5.5f), 0}, Outlines::Star(0.5f, 0.22f, 5), 0.12f, dice.Chance(0.7f) ? GOLD : WHITE)
        .Glow(false);
}
void Quiz(Solid& it, Dice&) {
    // Ring, bar and ball in front of the board make a question mark. Rings lie flat unless turned,
    // hence the 90 degrees.
    it.Box({0, 3, 0}, {3.4f, 2.2f, 0.2f}, VIOLET)
        .Box({0, 3, -0.12f}, {3.1f, 1.9f, 0.05f}, NIGHT)
        .Glow()
        .Ring({0, 3.3f, -0.2f}, 0.32f, 0.09f, GOLD, {90, 0, 0})
        .Box({0, 2.75f, -0.2f}, {0.16f, 0.4f, 0.1f}, GOLD)
        .Ball({0, 2.35f, -0.2f}, 0.12f, GOLD)
        .Glow(false);
}
void Table(Solid& it, Dice&) {
    it.Tube({0, 0, 0}, {0, 0.75f, 0}, 0.3f, 0.2f, WOOD)
        .Tube({0, 0.75f, 0}, {0, 0.85f, 0}, 1.5f, PLANK, 28)
        .Tube({0, 0.85f, 0}, {0, 0.87f, 0}, 1.3f, Color::Hex(0x4F9B74FF), 28);
}
void Castle(Solid& it, Dice&) {
    it.Box({0, 1.5f, 0}, {3.5f, 3, 1.2f}, STONE).Box({0, 0.8f, -0.62f}, {0.9f, 1.6f, 0.06f}, WOOD);
    for (float x : {-1.9f, 1.9f})
        it.Tube({x, 0, 0}, {x, 4, 0}, 0.7f, STONE).Tube({x, 4, 0}, {x, 5.3f, 0}, 0.9f, 0, RED);
    for (int i = 0; i < 6; ++i) it.Box({-1.2f + 0.48f * float(i), 3.15f, -0.5f}, {0.26f, 0.3f, 0.2f}, STONE);
}
void Eye(Solid& it, Dice& dice) {
    it.Glow()
        .Ball({-0.25f, dice.Between(1, 3), 0}, {0.14f, 0.2f, 0.1f}, RED)
        .Ball({0.25f, 2, 0}, {0.14f, 0.2f, 0.1f}, RED)
        .Glow(false);
}

// The table below fills these fields by position, so a new field belongs at the end, with a
// default, or every row has to change.
struct Place {
    // A row fits if these letters occur anywhere in the name, at the start, the end or between.
    const char* words;  // of its name
    Color ground, skyBottom, skyTop;
    std::vector<std::pair<Thing, int>> behind;  // and how many of each
    Thing middle = nullptr;                     // far behind, alone
    bool isBoard = false;                       // a game's table or board stands in the middle itself
};

constexpr Color DAY = Color::Hex(0xE6F4FBFF), BLUE = Color::Hex(0x6FB4EFFF), DUSK = Color::Hex(0xF7A98AFF),
                EVENING = Color::Hex(0x54408FFF), DARK = Color::Hex(0x16163AFF), GLOOM = Color::Hex(0x4B5566FF);

// The order of the rows counts, since the first that fits is taken. "liar_table" has to stand
// before "liar", because a name with the longer word contains the shorter one too. The table is
// built once and stays, so pointers to its rows remain valid.
const std::vector<Place>& AllPlaces() {
    static const std::vector<Place> places = {
        {"plaza", TILE, DAY, BLUE, {{House, 6}, {Lamp, 4}, {Flowers, 4}}, Fountain},
        {"rooftop", ASPHALT, DUSK, EVENING, {{Tower, 11}, {Lamp, 2}}},
        {"beach", SAND, DAY, BLUE, {{Palm, 6}, {Umbrella, 4}}, Boat},
        {"theatre", PLANK, CARPET, Color::Hex(0x401C2EFF), {{Curtain, 7}, {Column, 4}}},
        {"harbour", PLANK, DUSK, EVENING, {{Boat, 5}, {Lamp, 4}, {House, 3}}},
        {"greenhouse", GRASS, DAY, Color::Hex(0xA8D8C0FF), {{Tree, 6}, {Flowers, 8}, {Column, 4}}},
        {"night_market", ASPHALT, EVENING, DARK, {{Stall, 7}, {Lanterns, 4}}},
        {"gym", PLANK, Color::Hex(0xF2E4CCFF), Color::Hex(0xB8C8DCFF), {{Speaker, 4}, {Column, 5}}, Hoop},
        {"railway", TILE, DAY, Color::Hex(0xC9B8A8FF), {{Column, 7}, {Lamp, 4}}, Train},
        {"snow_field", SNOW, DAY, BLUE, {{Fir, 8}, {Snowman, 2}}},
        {"space", METAL, Color::Hex(0x3A2A6BFF), DARK, {{Planet, 4}, {Star, 10}, {Speaker, 2}}},
        {"toy_room", Color::Hex(0xF7C9D6FF), Color::Hex(0xFFF1DCFF), Color::Hex(0xBDE3F2FF), {{Blocks, 8}, {Star, 5}}},
        {"zombie", EARTH, Color::Hex(0x7D8F6AFF), Color::Hex(0x2B3340FF), {{Grave, 9}, {Tree, 3}, {Eye, 4}}},
        {"monster", EARTH, RED, Color::Hex(0x2A1630FF), {{Rock, 8}, {Eye, 3}}},
        {"explorer", EARTH, Color::Hex(0xF2D9A8FF), Color::Hex(0x8A6BA8FF), {{Rock, 6}, {Column, 4}, {Palm, 3}}},
        {"ruzizoz", Color::Hex(0x5A4A7AFF), VIOLET, DARK, {{Crystal, 6}, {Star, 6}, {Eye, 2}}},
        {"prison", ASPHALT, STONE, GLOOM, {{Bars, 8}, {Lamp, 3}}},
        {"frozen", ICE, DAY, Color::Hex(0x7FB8E0FF), {{Crystal, 9}, {Fir, 3}}},
        {"figure", ICE, Color::Hex(0xD8E4FFFF), EVENING, {{Column, 6}, {Lanterns, 3}, {Star, 5}}},
        {"pool", TILE, DAY, BLUE, {{Palm, 5}, {Umbrella, 5}}, Fountain},
        {"liar_table", CARPET, EVENING, DARK, {{Curtain, 5}, {Lamp, 4}}, Table, true},
        {"liar", CARPET, EVENING, DARK, {{Curtain, 6}, {Lamp, 4}}},
        {"wintersurvival", SNOW, Color::Hex(0xB8C8DCFF), GLOOM, {{Fir, 7}, {Rock, 4}}},
        {"garden", GRASS, DAY, BLUE, {{Tree, 10}, {Flowers, 12}, {Lamp, 4}}, Fountain},
        {"mushroom", GRASS, Color::Hex(0xFCE4C8FF), Color::Hex(0x8FD0C0FF), {{Mushroom, 8}, {Flowers, 5}}},
        {"snowglobe", SNOW, Color::Hex(0xDDF0FFFF), Color::Hex(0x9FB8F0FF), {{Fir, 6}, {Snowman, 2}, {House, 2}}},
        {"bridge", Color::Hex(0x9FC8E8FF), DAY, BLUE, {{Column, 6}, {Star, 4}}, Quiz},
        {"iq_tower", TILE, VIOLET, DARK, {{Column, 7}, {Star, 6}}, Quiz},
        {"quiz", PLANK, VIOLET, NIGHT, {{Speaker, 3}, {Star, 6}, {Curtain, 3}}, Quiz},
        {"dice_board", Color::Hex(0x4F9B74FF), DAY, BLUE, {{Blocks, 5}, {Star, 3}}, nullptr, true},
        {"yut_board", PLANK, DUSK, EVENING, {{Lanterns, 4}, {House, 3}}, nullptr, true},
        {"melon_table", GRASS, DAY, BLUE, {{Stall, 3}, {Tree, 4}}, Table, true},
        {"zoo_table", GRASS, DAY, BLUE, {{Bars, 4}, {Tree, 5}}, Table, true},
        {"blue_wall",
         Color::Hex(0x8FB8E8FF),
         Color::Hex(0xBFD8F7FF),
         Color::Hex(0x7FA4E0FF),
         {{Star, 8}, {Lanterns, 3}, {Speaker, 4}}},
        {"star_wall", VIOLET, Color::Hex(0xB79BFFFF), EVENING, {{Star, 14}}},
        {"club_house", GRASS, DAY, BLUE, {{House, 3}, {Tree, 3}, {Flowers, 4}}},
        {"castle", GRASS, DAY, BLUE, {{Tree, 4}, {Lamp, 4}}, Castle},
    };
    return places;
}

// Rings of tiles in the place's own colours, and a row of lamps around the back.
void DanceFloor(Solid& it, const Place& place) {
    // TILES should stay even: the two shades alternate around a ring, and with an odd number two
    // equal ones would meet where it closes.
    constexpr int TILES = 24, LAMPS = 27;
    constexpr float RADII[] = {0.9f, 1.9f, 3, 4.2f};
    const Color light = Mix(place.ground, WHITE, 0.45f), dark = Mix(place.ground, place.skyTop, 0.4f);
    // Gives a point on a circle. Zero turns is positive z, straight behind the middle, and a
    // quarter turn is positive x.
    auto around = [](float radius, float turns) {
        return radius * glm::vec2(std::sin(glm::radians(360 * turns)), std::cos(glm::radians(360 * turns)));
    };
    // The dark disc rises 0.002 above the ground, whose top is at 0, so that the two don't share a
    // plane. It shows through the gaps between the tiles.
    it.Glow().Tube({0, -0.1f, 0}, {0, 0.002f, 0}, 4.4f, dark, 48);
    for (int ring = 0; ring < 3; ++ring) {
        for (int tile = 0; tile < TILES; ++tile) {
            // A tile takes 92 percent of its share of the circle, 13.8 of 15 degrees, and leaves
            // the rest as a gap, half on each side.
            float from = (float(tile) + 0.04f) / TILES, to = (float(tile) + 0.96f) / TILES;
            float inner = RADII[ring] + 0.05f, outer = RADII[ring + 1];
            glm::vec2 middle = around((inner + outer) / 2, (from + to) / 2);
            // The outline is given relative to the tile's own middle, which is why it is
            // subtracted from each corner. The turn of 90 degrees lays the upright slab flat.
            it.Slab({middle.x, 0, middle.y},
                    {around(inner, from) - middle, around(inner, to) - middle, around(outer, to) - middle,
                     around(outer, from) - middle},
                    0.01f, (ring + tile) % 2 ? light : place.ground, {90, 0, 0});
        }
    }
    for (int lamp = 0; lamp < LAMPS; ++lamp) {
        // Runs from -0.35 to 0.35 turns, which is 126 degrees to either side of the back, and lamp
        // 13 stands exactly in the middle. The front stays open.
        glm::vec2 at = around(4.6f, 0.7f * (float(lamp) / (LAMPS - 1) - 0.5f));
        it.Ball({at.x, 0.03f, at.y}, 0.09f, std::array{GOLD, ROSE, WATER}[size_t(lamp % 3)]);
    }
    it.Glow(false);
}

const Place* Find(std::string_view name) {
    for (const Place& place : AllPlaces())
        if (name.find(place.words) != name.npos) return &place;
    return nullptr;
}

}  // namespace

bool Places::Has(std::string_view name) {
    return Find(name) != nullptr;
}

// Goes by the whole name, unlike Find. Build leaves the tiled dance floor out for these two.
bool Places::HasPool(std::string_view name) {
    return name == "stage_pool" || name == "stage_wintersurvival";
}

void Places::Build(const std::string& name, GltfWriter& model, int parent) {
    const Place* known = Find(name);
    // A copy, so the table stays as it is. A name that fits no row still gets a place, with
    // columns, stars and a sky coloured by the name, so Build needs no check beforehand.
    Place place = known ? *known : Place{"", TILE, DAY, Palette::For(name), {{Column, 5}, {Star, 4}}};
    Dice dice(name);
    Solid ground, things;
    ground.Sky(60, place.skyBottom, place.skyTop);
    // The wide ground ends at 59, just inside the sky at 60. Its top lies 0.05 lower than that of
    // the inner disc, so the two never cover the same plane.
    ground.Tube({0, -0.3f, 0}, {0, -0.05f, 0}, 59, Mix(place.ground, INK, 0.12f), 40);
    ground.Tube({0, -0.2f, 0}, {0, 0, 0}, 6.5f, place.ground, 48);
    if (!place.isBoard) ground.Glow().Ring({0, 0, 0}, 6.5f, 0.05f, Mix(place.ground, WHITE, 0.7f)).Glow(false);
    if (name.starts_with("stage_") && !place.isBoard && !HasPool(name)) DanceFloor(ground, place);

    // Everybody gets a piece of the half circle behind the middle, in turn.
    std::vector<Thing> all;
    // Each kind goes in as often as its count says; the plaza gets 6 + 4 + 4 = 14 things.
    for (const auto& [thing, count] : place.behind) all.insert(all.end(), size_t(count), thing);
    // Shuffles from the end, swapping each entry with one among those up to it. The place's own
    // dice decide, while std::shuffle may give another order with another library. Lists of one or
    // none pass through untouched.
    for (size_t i = all.size(); i > 1; --i) std::swap(all[i - 1], all[size_t(dice.Below(int(i)))]);
    bool isRoom = name.starts_with("wr_");  // only ever seen from far in front, through a narrow lens
    float arc = isRoom ? 120 : 230, size = isRoom ? 0.7f : 1;
    for (size_t i = 0; i < all.size(); ++i) {
        // Each thing stands in the middle of its piece of the arc. With 14 things on 230 degrees a
        // piece is about 16.4 wide, and they run from about -106.8 to 106.8.
        float angle = glm::radians(arc * ((float(i) + 0.5f) / float(all.size()) - 0.5f));
        // Keeps the view to the middle thing free. On the plaza the two nearest would stand at 8.2
        // degrees to either side, less than 0.2 radians, and move out to about 19.7. Boards don't
        // need it, as their middle thing stands at the centre.
        if (place.middle && !place.isBoard && std::abs(angle) < 0.2f) angle += angle < 0 ? -0.2f : 0.2f;
        // Alternates between a near row at 8.5 and a far one at 12. Even the nearest, at 7.9,
        // stays outside the inner ground's radius of 6.5.
        float far = 8.5f + 3.5f * float(i % 2) + dice.Between(-0.6f, 0.6f);
        Solid thing;
        all[i](thing, dice);
        // Turning a thing by its own angle points its front, which is drawn towards negative z, at
        // the middle of the place.
        things.Add(thing, {far * std::sin(angle), 0, far * std::cos(angle)}, size * dice.Between(0.9f, 1.2f),
                   {0, glm::degrees(angle), 0});
    }
    if (place.middle) {
        Solid thing;
        place.middle(thing, dice);
        things.Add(thing, place.isBoard ? Vec(0) : Vec(0, 0, 10.5f));
    }
    auto add = [&](const std::string& part, const Solid& body) {
        model.AddMesh(model.AddNode(part, parent, Vec(0)), {body.SurfaceIn(model, part)});
    };
    add("ground", ground);
    // Without any things there is no second mesh, so an empty one is never written.
    if (!all.empty() || place.middle) add("things", things);
}

// High stools behind where people walk, so that spectators are seen over their heads. They fill from the middle.
static Vec TopOfSeat(int i) {
    // Seats come in pairs, even numbers on the negative side and odd ones on the other: 0 and 1 at
    // 0.55, 2 and 3 at 1.65, up to 3.85. The outer ones are a little lower. Stools, seat nodes and
    // hanging props all take their place from here and so stay together.
    float side = 0.55f + 1.1f * float(i / 2);
    return {i % 2 ? side : -side, 1.55f - 0.1f * side, 5.2f};
}

static void AddSeats(GltfWriter& model) {
    constexpr int SEATS = 8;
    Solid stools;
    for (int i = 0; i < SEATS; ++i) {
        Vec top = TopOfSeat(i);
        // The test on the colour makes neighbours differ along the row, although the numbers jump
        // from side to side. From left to right the seats are 6, 4, 2, 0, 1, 3, 5, 7, which gives
        // gold and rose in turn.
        stools.Tube({top.x, 0, top.z}, top - Vec(0, 0.1f, 0), 0.16f, 0.08f, WHITE)
            .Ball(top - Vec(0, 0.12f, 0.15f), {0.5f, 0.14f, 0.6f}, i / 2 % 2 == i % 2 ? ROSE : GOLD);
        // Half a turn about the upright axis makes whoever sits here face negative z, towards the
        // front. The node names count from 1.
        model.AddNode(fmt::format("Seat{}", i + 1), -1, top, glm::angleAxis(glm::pi<float>(), Vec(0, 1, 0)));
    }
    stools.AddTo(model, "stools");
}

// What moves below the snow globe's seats; its template says how. The first two seats have a screen for a live picture.
static void AddSeatProps(GltfWriter& model) {
    constexpr float HALF = 0.4f;
    // The hook marks the fixed spot under a seat and carries the seat's number from 1, as the seat
    // nodes do. The body hangs on a child at the hook's own origin, so that it can move without
    // the spot getting lost. The child is returned so that more can be fastened to it.
    auto hang = [&](int seat, Vec offset, const Solid& body) {
        int hook = model.AddNode(fmt::format("Hook{}", seat + 1), -1, TopOfSeat(seat) + offset);
        int thing = model.AddNode("Thing", hook, Vec(0));
        model.AddMesh(thing, {body.SurfaceIn(model, "prop")});
        return thing;
    };
    for (int seat : {0, 1}) {
        // The frame's front lies 0.01 behind the glass at z 0, so the glass isn't covered. It is
        // 0.92 wide against 0.8, which leaves a border of 0.06.
        int frame = hang(seat, {0, -0.85f, -0.5f}, Solid().Box({0, 0, 0.04f}, {0.92f, 0.92f, 0.06f}, WHITE));
        // The glass has a surface and material of its own, apart from the painted frame, and its
        // corners span the whole picture from 0 to 1. It hangs on the moving part and so goes
        // along with it.
        GltfWriter::Surface glass{.positions = {{-HALF, -HALF, 0}, {-HALF, HALF, 0}, {HALF, HALF, 0}, {HALF, -HALF, 0}},
                                  .normals = std::vector(4, Vec(0, 0, -1)),
                                  .uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                                  .corners = {0, 1, 2, 0, 2, 3},
                                  .material = model.AddMaterial({"screen", "Unlit/Texture", WHITE})};
        model.AddMesh(model.AddNode("Screen", frame, Vec(0)), {glass});
    }
    for (int seat : {4, 5})
        hang(seat, {0, -0.75f, -0.4f}, Solid().Glow().Slab(Vec(0), Outlines::Star(0.26f, 0.12f, 5), 0.06f, GOLD));
    for (int seat : {6, 7})
        hang(seat, {0, -0.75f, -0.4f}, Solid().Glow().Slab(Vec(0), Outlines::Heart(0.4f), 0.08f, ROSE));
}

void Makers::Place(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    // An order called "made" is known by the last piece of its path. Without a slash, rfind gives
    // npos, and adding 1 wraps to 0, so the whole path is taken. The bundle entry below still uses
    // the order's own name.
    std::string name = order.name == "made" ? order.path.substr(order.path.rfind('/') + 1) : order.name;
    // On ice the scenery can be hidden, and the podium stays.
    if (name != "iq_tower")
        Places::Build(name, model, name == "stage_figure" ? model.AddNode("object", -1, Vec(0)) : -1);
    Places::AddGame(name, model);
    if (order.kind == "waitingroom") {
        // Premium rooms say themselves where people stand: in a wide curve.
        int places = model.AddNode("Dummy", -1, {0, 0, 0});
        for (int i = 0; i < 6; ++i) {
            // Places fill from the middle outwards, left and right in turn, at 0.75, 2.2 and 3.65.
            // The square sets them back by about 0.07, 0.58 and 1.6, which bends the row into a
            // curve.
            float x = (i % 2 ? 1.f : -1.f) * (0.75f + 1.45f * float(i / 2));
            model.AddNode(std::to_string(i + 1), places, {x, 0, 0.12f * x * x});
        }
        if (order.name == "made") AddSeats(model);  // a premium room, whose template describes them
        if (order.path.ends_with("wr_snowglobe")) AddSeatProps(model);
    }
    bundle.Add("model", order.name, model.Write());
}
