/*
 * Builds the head with its face and ears, and the hair with whatever is worn on it, as surfaces
 * for the file. Shapes are placed around the skull's middle through a builder switched to the
 * head. A hairdo is first a cap, bent from a sheet by the angles of its Cut, and then loose locks,
 * curls and ties that AddLocks puts on it. Hats and hoods are further caps with more thickness, so
 * they lie over the hair.
 */
#include <glm/gtc/constants.hpp>

#include "figures/body_builder.h"
#include "figures/parts.h"
#include "figures/stuff.h"

namespace {

using Hairdo = FigureStyle::Hair;

constexpr glm::vec3 SKULL{0.185f, 0.18f, 0.172f};
const BodyBuilder::Hold ON_HEAD{"Bip01 Head"};

// A cap of hair. It reaches down to these angles from the crown; beyond 90 degrees it hangs straight. The nape begins
// at 150.
struct Cut {
    float fringe, temples, nape;
    float points;   // how deep its edge is notched
    float parting;  // how much further the fringe falls on one side
    float flare;    // of what hangs
};

Cut CutOf(Hairdo hairdo) {
    switch (hairdo) {
        case Hairdo::Short:
            return {78, 100, 152, 8, 5, -0.16f};
        case Hairdo::Swept:
            return {76, 134, 156, 12, 14, 0.02f};
        case Hairdo::Long:
            return {78, 150, 215, 9, 0, 0.02f};
        case Hairdo::Cap:
            return {80, 108, 150, 8, 0, -0.14f};
        case Hairdo::Hood:
            return {58, 140, 145, 0, 0, -0.25f};
        default:
            return {79, 122, 150, 7, -6, -0.16f};
    }
}

void AddCap(const BodyBuilder& head, const Cut& cut, float thickness, GltfWriter::Surface& to) {
    // Must be even. Notches go by odd and even columns, and the first and last column meet at the
    // back, where they need the same length.
    constexpr int COLUMNS = 40;
    auto at = [&](float around, float along) {
        float yaw = around * 360 - 180, aside = std::abs(yaw);
        // The fringe slants with the yaw until the temples take over between 46 and 66 degrees. A
        // fringe of 76 with a parting of 14 reaches 87.2 at yaw 40 and 64.8 at -40.
        float reach = glm::mix(cut.fringe + cut.parting * yaw / 50, cut.temples, glm::smoothstep(46.f, 66.f, aside));
        reach = glm::mix(reach, cut.nape, glm::smoothstep(85.f, 125.f, aside));
        // Only the last row is notched, so that the band of light stays even.
        float down = glm::radians(along < 1 ? (reach - cut.points) * along * 8 / 7
                                            : reach - cut.points * 0.9f * float(std::lround(around * COLUMNS) % 2));
        // Up to 90 degrees the hair follows the skull; what is left, in radians, becomes a
        // straight drop. A nape of 215 degrees leaves 125, about 2.18, and with 0.024 of thickness
        // hangs 2.18 * 0.204 = 0.445 below the middle.
        float hanging = std::max(0.f, down - glm::half_pi<float>()), round = down - hanging;
        float wide = std::sin(round) * (1 + cut.flare * hanging * hanging * 2);
        glm::vec3 out(wide * std::sin(glm::radians(yaw)), std::cos(round), wide * std::cos(glm::radians(yaw)));
        // Hair that hangs further than 1.1 begins to go with the chest, so that long hair doesn't
        // swing stiffly with the head. The share stops at 0.6, which a drop of 2.1 reaches.
        BodyBuilder::Hold hold{"Bip01 Head", "Bip01 Spine1", std::clamp((hanging - 1.1f) * 0.6f, 0.f, 0.6f)};
        return BodyBuilder::Point{
            (out - Y(hanging)) * (SKULL + thickness), out + Y(0.01f), {around, 1 - down / 3.6f}, hold};
    };
    // The 8 rows belong to the 8 / 7 above: row seven ends at the depth of the notches, and the
    // last row forms the points.
    head.Sheet(COLUMNS, 8, at, to);
}

void AddLocks(const BodyBuilder& head, Hairdo hairdo, GltfWriter::Surface& hair, GltfWriter::Surface& trim) {
    const BodyBuilder::Hold swinging{"Bip01 Head", "Bip01 Ponytail1", 0.7f};
    if (hairdo == Hairdo::Ponytail) {
        head.Lock({0, 0.13f, -0.15f}, {0, 0.26f, -0.36f}, {0, -0.2f, -0.29f}, 0.075f, swinging, hair);
        for (float side : {-1.f, 1.f})
            head.Ball({side * 0.055f, 0.19f, -0.13f}, {0.06f, 0.045f, 0.03f}, ON_HEAD, trim, 8);
    }
    if (hairdo == Hairdo::Short || hairdo == Hairdo::Swept)
        head.Lock({0, 0.19f, 0}, {0.01f, 0.29f, 0.01f}, {0.08f, 0.26f, 0.05f}, 0.018f, ON_HEAD, hair);
    for (float side : {-1.f, 1.f}) {
        if (hairdo == Hairdo::Bunches) {
            head.Lock({side * 0.17f, 0.09f, -0.05f}, {side * 0.36f, 0.16f, -0.07f}, {side * 0.28f, -0.17f, -0.07f},
                      0.06f, ON_HEAD, hair);
            head.Ball({side * 0.2f, 0.11f, -0.03f}, glm::vec3(0.036f), ON_HEAD, trim, 8);
        }
        if (hairdo == Hairdo::Cap)
            for (glm::vec3 curl : {glm::vec3(0.19f, -0.04f, 0), {0.165f, -0.11f, -0.04f}, {0.12f, -0.09f, -0.14f}})
                head.Ball(curl * glm::vec3(side, 1, 1), glm::vec3(0.052f), ON_HEAD, hair, 8);
    }
    // The hat ends at 62 degrees in front, above the hair's fringe at 80, so hair shows below it.
    // The flat ball is its brim, and the small one sits on the crown, 0.22 up.
    if (hairdo == Hairdo::Cap) {
        AddCap(head, {62, 74, 84, 0, 0, 0}, 0.04f, trim);
        head.Ball({0, 0.1f, 0.19f}, {0.15f, 0.014f, 0.12f}, ON_HEAD, trim, 12);
        head.Ball({0, 0.222f, 0}, glm::vec3(0.02f), ON_HEAD, trim, 6);
    }
}

}  // namespace

// The picture lies over the front, from ear to ear and from chin to crown.
PartShapes::Surfaces PartShapes::Head(const FigureStyle& style, GltfWriter& file) {
    BodyBuilder head = BodyBuilder(style).OnHead();
    GltfWriter::Surface face;
    auto at = [](float around, float along) {
        float yaw = (around - 0.5f) * glm::two_pi<float>(), up = along * glm::pi<float>();
        glm::vec3 out(std::sin(up) * std::sin(yaw), -std::cos(up), std::sin(up) * std::cos(yaw));
        // Widens the lower half, by 7 percent at most, halfway between the lowest point and the
        // middle. Above the middle the sine is 0 and the skull keeps its shape.
        float cheeks = 1 + 0.07f * std::sin(std::min(2 * up, glm::pi<float>()));
        glm::vec3 place = out * SKULL * glm::vec3(cheeks, out.y < 0 ? 0.94f : 1, cheeks);
        // Seen by x and y alone, the back would show the face a second time. It gets one fixed
        // place on each side instead, far outside the picture's width of 0.38.
        float across = out.z > 0 ? place.x : std::copysign(1.f, yaw);
        return BodyBuilder::Point{place, out, glm::vec2(-across, place.y) / 0.38f + 0.5f, ON_HEAD};
    };
    head.Sheet(22, 14, at, face);
    // Counted before the ears are added, so that the fill below reaches just their points. They
    // all take one spot near the picture's corner, and no part of the face appears on them.
    size_t firstOfEars = face.uvs.size();
    for (float side : {-1.f, 1.f}) head.Ball({side * 0.186f, -0.035f, 0}, {0.022f, 0.036f, 0.024f}, ON_HEAD, face, 6);
    std::fill(face.uvs.begin() + ptrdiff_t(firstOfEars), face.uvs.end(), glm::vec2(0.02f));
    Surfaces all;
    Add(all, file, face, Stuff::Face(style));
    return all;
}

PartShapes::Surfaces PartShapes::Hair(const FigureStyle& style, GltfWriter& file) {
    BodyBuilder head = BodyBuilder(style).OnHead();
    GltfWriter::Surface hair, trim;
    // Under a hood the hair is a thin, short cap without locks. Its fringe comes down to about 76
    // degrees and the hood's edge to 58, which leaves the fringe in sight.
    if (style.hairdo == Hairdo::Hood) {
        AddCap(head, {76, 90, 90, 13, 4, 0}, 0.015f, hair);
        AddCap(head, CutOf(Hairdo::Hood), 0.04f, trim);
    } else {
        AddCap(head, CutOf(style.hairdo), 0.024f, hair);
        AddLocks(head, style.hairdo, hair, trim);
    }
    Surfaces all;
    Add(all, file, hair, Stuff::Hair(style.hair));
    Add(all, file, trim, Stuff::Cloth("headwear", style.headwear));
    return all;
}
