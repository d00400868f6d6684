/*
 * Builds a small animal out of balls, tubes and rings and writes it as one model into a bundle. A
 * table row gives the fur and a function that shapes the ears, while body, clothes and limbs are
 * the same for all rows. The shapes are gathered in a Thing under named hinges, and only then
 * written out.
 */
#include "packer/asset_order.h"
#include "packer/palette.h"
#include "packer/thing.h"

using namespace Palette;
using Vec = Solid::Vec;

// The beat runner's figures. Clips turn their limbs about their hinges, and a picture lies over the head as the face.
namespace {

struct Animal {
    const char* name;
    Color color;
    // Called once for each side with -1 or 1, so an ear multiplies its x offsets by it to be
    // mirrored.
    void (*ears)(Solid& head, float side, const Color& color);
};

void LongEars(Solid& head, float side, const Color& color) {
    head.Ball({side * 0.075f, 0.36f, -0.02f}, {0.042f, 0.15f, 0.03f}, color)
        .Ball({side * 0.075f, 0.36f, 0.008f}, {0.022f, 0.11f, 0.012f}, ROSE);
}
void PointedEars(Solid& head, float side, const Color& color) {
    head.Tube({side * 0.11f, 0.2f, 0}, {side * 0.14f, 0.37f, 0}, 0.07f, 0, color)
        .Tube({side * 0.11f, 0.21f, 0.03f}, {side * 0.135f, 0.33f, 0.014f}, 0.042f, 0, ROSE);
}
void RoundEars(Solid& head, float side, const Color& color) {
    head.Ball({side * 0.145f, 0.27f, 0}, 0.068f, color).Ball({side * 0.145f, 0.27f, 0.04f}, 0.04f, ROSE);
}

const Animal ANIMALS[] = {
    {"pet5_1st", Color::Hex(0xFFF3F7FF), LongEars},
    {"pet5_2nd", Color::Hex(0xF7B267FF), PointedEars},
    {"pet5_3rd", Color::Hex(0xB98A5EFF), RoundEars},
};

}  // namespace

void Makers::Runner(const AssetOrder& order, BundleWriter& bundle) {
    const Animal* animal = ANIMALS;
    // A path that ends in none of the names keeps the first row, so there is always an animal to
    // draw.
    for (const Animal& known : ANIMALS)
        if (order.path.ends_with(known.name)) animal = &known;
    const Color &fur = animal->color, light = Mix(fur, WHITE, 0.6f), shirt = Mix(VIOLET, ROSE, 0.25f);

    Thing it;
    it.Hinge("Body", {0, 0.36f, 0})
        .Ball({0, 0, 0}, {0.135f, 0.15f, 0.12f}, shirt)
        .Ball({0, -0.07f, 0}, {0.13f, 0.09f, 0.118f}, fur)
        .Slab({0, 0.02f, 0.118f}, Outlines::Star(0.05f, 0.022f, 5), 0.012f, GOLD)
        .Ball({0, -0.06f, -0.14f}, 0.055f, light);
    Solid& head = it.Hinge("Head", {0, 0.48f, 0});
    head.Ball({0, 0.14f, 0.01f}, {0.2f, 0.175f, 0.17f}, fur).Ball({0, 0.085f, 0.12f}, {0.085f, 0.06f, 0.06f}, light);
    head.Ring({0, 0.2f, 0.01f}, 0.186f, 0.022f, shirt, {-8, 0, 0});
    for (float side : {-1.f, 1.f}) {
        animal->ears(head, side, fur);
        it.Hinge(side < 0 ? "Arm L" : "Arm R", {side * 0.13f, 0.43f, 0})
            .Tube({0, 0, 0}, {side * 0.05f, -0.15f, 0.02f}, 0.042f, shirt)
            .Ball({side * 0.055f, -0.17f, 0.025f}, 0.055f, WHITE);
        // Shapes are placed from their hinge: with the hip at 0.25, the sole's centre at -0.235
        // and its half height of 0.018 put the bottom at -0.003, about level with the floor.
        // Change one and the others must follow.
        it.Hinge(side < 0 ? "Leg L" : "Leg R", {side * 0.07f, 0.25f, 0})
            .Tube({0, 0, 0}, {0, -0.16f, 0}, 0.05f, fur)
            .Ball({0, -0.2f, 0.035f}, {0.065f, 0.048f, 0.1f}, RED)
            .Ball({0, -0.235f, 0.035f}, {0.066f, 0.018f, 0.1f}, WHITE);
    }
    GltfWriter model;
    it.AddCreature(model);
    bundle.Add("model", order.name, model.Write());
}
