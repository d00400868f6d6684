/*
 * Builds what a figure wears below the head, and the bare skin beside it, as three groups of
 * surfaces: top, legs and shoes. The body is laid out upright with its arms stretched sideways, so
 * arm shapes are placed by x, and leg and trunk shapes by y. Small functions turn such a place
 * into a ring with a size and the bones that carry it. Rings, balls and sheets gather in one
 * surface per material, which Add then puts into the file. Layers differ slightly in radius and
 * overlap at their edges, so a changed number can let a lower layer show.
 */
#include <glm/gtc/constants.hpp>

#include "figures/body_builder.h"
#include "figures/parts.h"
#include "figures/stuff.h"

namespace {

using Ring = BodyBuilder::Ring;
using Surface = GltfWriter::Surface;

constexpr float SIDES[] = {-1, 1};

// Gives 0 at the first mark, 1 at the second, and holds those values outside them. The marks may
// run downwards: 0.5 between 0.56 and 0.44 gives -0.06 / -0.12 = 0.5. They must differ, or this
// divides by zero.
float Share(float value, float from, float until) {
    return std::clamp((value - from) / (until - from), 0.f, 1.f);
}

// So far from the body's middle, and so much wider than the bare arm.
Ring ArmAt(float side, float x, float loose) {
    // The elbow bends over x 0.34 to 0.46 and the wrist over 0.58 to 0.66. The bone pair can
    // change at 0.55 without a jump, because there the first pair has gone over to the forearm and
    // the second hasn't begun to leave it.
    BodyBuilder::Hold hold{SideBone(side, "UpperArm"), SideBone(side, "Forearm"), Share(x, 0.34f, 0.46f)};
    if (x > 0.55f) hold = {SideBone(side, "Forearm"), SideBone(side, "Hand"), Share(x, 0.58f, 0.66f)};
    float radius = 0.05f - 0.028f * (x - 0.16f) + loose;
    return {{x * side, 1.36f, 0}, Y(radius), Z(radius), hold};
}

Ring LegAt(float side, float y, float loose) {
    float radius = 0.044f + 0.046f * (y - 0.1f) + loose;
    return {{side * 0.09f, y, 0},
            X(radius),
            Z(radius),
            {SideBone(side, "Thigh"), SideBone(side, "Calf"), Share(y, 0.56f, 0.44f)}};
}

using Limb = Ring (*)(float side, float where, float loose);

// On both sides, from one place to another.
void AddTubes(const BodyBuilder& body, Limb limb, float from, float until, float loose, Surface& to) {
    // From 0.16 to 0.32 this makes int(2.29) = 2 steps and three rings. A narrow band of 0.03
    // would come to no steps, and the mix below would divide 0 by 0, hence the lower bound.
    int steps = std::max(1, int(std::abs(until - from) / 0.07f));
    for (float side : SIDES) {
        std::vector<Ring> rings;
        for (int i = 0; i <= steps; ++i)
            rings.push_back(limb(side, glm::mix(from, until, float(i) / float(steps)), loose));
        body.Loft(rings, 9, to);
    }
}

void AddHands(const BodyBuilder& body, Surface& to) {
    for (float side : SIDES) {
        body.Ball({side * 0.675f, 1.36f, 0}, {0.068f, 0.04f, 0.052f}, {SideBone(side, "Hand")}, to, 9);
        body.Ball({side * 0.66f, 1.355f, 0.05f}, {0.026f, 0.02f, 0.03f}, {SideBone(side, "Hand")}, to, 6);
    }
}

Ring TrunkAt(float y, float wide, float deep) {
    BodyBuilder::Hold hold{"Bip01 Pelvis", "Bip01 Spine1", Share(y, 0.96f, 1.2f)};
    return {Y(y), X(wide), Z(deep), hold};
}

// Its hem goes along with the nearer leg, so that knees stay under it.
void AddSkirt(const BodyBuilder& body, float hem, Surface& to) {
    constexpr int PLEATS = 12;
    auto at = [&](float around, float along) {
        float yaw = around * glm::two_pi<float>(), down = 1 - along;
        float fall = std::sqrt(down) * 0.5f + down * 0.5f, pleat = 1 + 0.05f * down * std::cos(yaw * PLEATS);
        glm::vec3 out(std::sin(yaw), 0, -std::cos(yaw));
        glm::vec3 place = out * glm::mix(glm::vec3(0.13f, 0, 0.095f), glm::vec3(0.28f, 0, 0.24f), fall) * pleat;
        // The waist stays with the pelvis. From 0.8 of the way down the thigh's share is 0.9 at
        // the front and sides but 0.45 straight behind, so the back of the skirt follows a lifted
        // leg less.
        float carried = Share(down, 0.1f, 0.8f) * (0.9f - 0.45f * std::max(0.f, -out.z));
        return BodyBuilder::Point{place + Y(glm::mix(1.f, hem, down)),
                                  out + Y(0.4f),
                                  {around, along},
                                  {"Bip01 Pelvis", SideBone(out.x, "Thigh"), carried}};
    };
    // Two columns for each pleat let the cosine be met at 1 and -1 in turn. With one column for
    // each it would be 1 everywhere and the pleats would vanish.
    body.Sheet(2 * PLEATS, 4, at, to);
}

}  // namespace

PartShapes::Surfaces PartShapes::Top(const FigureStyle& style, GltfWriter& file) {
    BodyBuilder body(style);
    Surface cloth, trim, skin;
    body.Loft({TrunkAt(0.93f, 0.184f, 0.136f), TrunkAt(0.99f, 0.166f, 0.122f), TrunkAt(1.06f, 0.14f, 0.102f),
               TrunkAt(1.13f, 0.135f, 0.098f), TrunkAt(1.21f, 0.143f, 0.105f), TrunkAt(1.29f, 0.152f, 0.108f),
               TrunkAt(1.36f, 0.152f, 0.092f), TrunkAt(1.405f, 0.12f, 0.072f), TrunkAt(1.43f, 0.05f, 0.05f)},
              16, cloth);
    float cuff = style.hasLongSleeves ? 0.6f : 0.32f;
    AddTubes(body, ArmAt, 0.16f, cuff, 0.012f, cloth);
    for (float side : SIDES)
        body.Ball({side * 0.158f, 1.358f, 0}, glm::vec3(0.067f), {SideBone(side, "UpperArm")}, cloth, 9);

    // The band is 0.005 wider than the sleeve and reaches past its end on both sides, so it covers
    // the edge of the cloth.
    AddTubes(body, ArmAt, cuff - 0.025f, cuff + 0.005f, 0.017f, trim);
    float collar = style.isOpen ? 1.47f : 1.44f;
    body.Loft({TrunkAt(1.4f, 0.105f, 0.088f), TrunkAt(collar, 0.062f, 0.06f)}, 14, trim);
    // A shirt shows between the two sides of a jacket.
    if (style.isOpen) body.Ball({0, 1.22f, 0.07f}, {0.058f, 0.19f, 0.046f}, {"Bip01 Spine1"}, trim);

    body.Loft({{Y(1.4f), X(0.046f), Z(0.046f), {"Bip01 Neck"}}, {Y(1.54f), X(0.044f), Z(0.044f), {"Bip01 Head"}}}, 8,
              skin);
    // The bare arm starts 0.02 inside the sleeve, so that no gap opens at the cuff.
    AddTubes(body, ArmAt, cuff - 0.02f, 0.65f, 0, skin);
    AddHands(body, style.hasPaws ? trim : skin);

    Surfaces all;
    Add(all, file, cloth, Stuff::Cloth(style.topMaterial, style.top, style.topCloth));
    Add(all, file, trim, Stuff::Cloth("trim", style.trim));
    Add(all, file, skin, Stuff::Skin(style));
    return all;
}

PartShapes::Surfaces PartShapes::Legs(const FigureStyle& style, GltfWriter& file) {
    BodyBuilder body(style);
    Surface cloth, skin;
    body.Ball(Y(0.92f), {0.168f, 0.11f, 0.112f}, {"Bip01 Pelvis"}, cloth, 12);
    // A skirt wins over short trousers. Its tubes end high, at 0.8, and lie close to the leg,
    // because the skirt itself hangs over them.
    float hem = style.hasSkirt ? 0.8f : style.isShort ? 0.58f : 0.15f;
    AddTubes(body, LegAt, hem, 0.92f, style.hasSkirt ? 0.003f : style.isShort ? 0.01f : 0.007f, cloth);
    AddTubes(body, LegAt, 0.1f, hem + 0.02f, 0, skin);
    if (style.hasSkirt) AddSkirt(body, style.isLong ? 0.42f : 0.66f, cloth);

    Surfaces all;
    auto usual = style.hasSkirt ? FigureStyle::Cloth::Dots : FigureStyle::Cloth::Plain;
    Add(all, file, cloth, Stuff::Cloth("legs", style.legs, style.legsCloth.value_or(usual)));
    Add(all, file, skin, Stuff::Skin(style));
    return all;
}

PartShapes::Surfaces PartShapes::Shoes(const FigureStyle& style, GltfWriter& file) {
    BodyBuilder body(style);
    Surface leather, sole;
    for (float side : SIDES) {
        auto at = [side](float y, float ahead, float wide, float length) {
            return Ring{{side * 0.09f, y, ahead}, X(wide), Z(length), {SideBone(side, "Foot")}};
        };
        body.Loft({at(0.028f, 0.045f, 0.066f, 0.128f), at(0.065f, 0.043f, 0.066f, 0.122f),
                   at(0.095f, 0.025f, 0.06f, 0.094f), at(0.12f, 0.003f, 0.057f, 0.063f), at(0.15f, 0, 0.058f, 0.06f)},
                  12, leather);
        // The first ring is almost a point at the same height as the second, which closes the sole
        // from below. The sole is a little wider than the leather and so stands out around it.
        body.Loft({at(0, 0.045f, 0.002f, 0.002f), at(0, 0.045f, 0.068f, 0.13f), at(0.03f, 0.045f, 0.07f, 0.133f)}, 12,
                  sole);
    }
    float top = style.hasBoots ? 0.36f : 0.15f;
    if (style.hasBoots) AddTubes(body, LegAt, 0.12f, top, 0.017f, leather);
    AddTubes(body, LegAt, top - 0.01f, top + 0.025f, 0.02f, sole);

    Surfaces all;
    Add(all, file, leather, Stuff::Cloth("leather", style.shoes, style.shoesCloth));
    Add(all, file, sole, Stuff::Cloth("sole", style.trim));
    return all;
}
