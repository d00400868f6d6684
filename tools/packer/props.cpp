#include "packer/props.h"

#include "figures/figure.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/text.h"

using namespace Palette;
using Vec = Solid::Vec;

namespace {

using Maker = void (*)(Solid& it, const Color& color);

// ---- Heads: the bone is the neck's upper end, the head's middle 0.14 above it.

void PartyHat(Solid& it, const Color& color) {
    it.Tube({0, 0.29f, 0}, {0, 0.55f, 0}, 0.12f, 0, color).Ball({0, 0.56f, 0}, 0.035f, ROSE);
    for (int i = 0; i < 5; ++i) {
        float a = 1.256f * float(i);
        it.Ball({0.08f * std::sin(a), 0.37f, 0.08f * std::cos(a)}, 0.018f, WHITE);
    }
}
void Headphones(Solid& it, const Color& color) {
    it.Ring({0, 0.16f, 0}, 0.175f, 0.015f, color, {90, 0, 0});
    for (float side : {-1.f, 1.f})
        it.Tube({side * 0.15f, 0.14f, 0}, {side * 0.2f, 0.14f, 0}, 0.06f, color)
            .Tube({side * 0.2f, 0.14f, 0}, {side * 0.21f, 0.14f, 0}, 0.035f, GOLD);
}
void Petals(Solid& it, const Color&) {
    for (int i = 0; i < 12; ++i) {
        float a = 2.4f * float(i), up = 0.02f + 0.035f * float(i);
        it.Slab({0.26f * std::sin(a), up, 0.26f * std::cos(a)}, Outlines::Heart(0.03f), 0.006f, ROSE,
                {40.f * float(i), 70.f * float(i), 20});
    }
}
void Glasses(Solid& it, const Color& color) {
    for (float side : {-1.f, 1.f})
        it.Ring({side * 0.055f, 0.15f, 0.145f}, 0.04f, 0.007f, color, {90, 0, 0})
            .Tube({side * 0.095f, 0.155f, 0.14f}, {side * 0.145f, 0.16f, 0}, 0.006f, color);
    it.Tube({-0.015f, 0.155f, 0.15f}, {0.015f, 0.155f, 0.15f}, 0.007f, color);
}
void Earrings(Solid& it, const Color& color) {
    for (float side : {-1.f, 1.f})
        it.Tube({side * 0.145f, 0.1f, 0}, {side * 0.145f, 0.06f, 0}, 0.005f, GOLD)
            .Ball({side * 0.145f, 0.045f, 0}, 0.022f, color);
}
void Moustache(Solid& it, const Color&) {
    for (float side : {-1.f, 1.f})
        it.Ball({side * 0.035f, 0.095f, 0.14f}, {0.045f, 0.018f, 0.015f}, BLACK)
            .Ball({side * 0.08f, 0.105f, 0.125f}, {0.02f, 0.015f, 0.012f}, BLACK);
}
void Nose(Solid& it, const Color& color) {
    it.Ball({0, 0.13f, 0.15f}, 0.03f, color);
}
void Bubbles(Solid& it, const Color&) {
    for (int i = 0; i < 9; ++i)
        it.Ball(
            {0.1f + 0.04f * std::sin(float(i) * 2), 0.08f + 0.04f * float(i), 0.18f + 0.03f * std::cos(float(i) * 3)},
            0.012f + 0.003f * float(i % 4), Color::Hex(0xBFE8F8FF));
}

// ---- Bodies

void Bag(Solid& it, const Color& color) {
    it.Box({0, 0.02f, -0.17f}, {0.24f, 0.28f, 0.12f}, color)
        .Box({0, -0.04f, -0.24f}, {0.18f, 0.12f, 0.04f}, Mix(color, WHITE, 0.3f));
    it.Ball({-0.03f, 0.06f, -0.235f}, {0.03f, 0.022f, 0.01f}, WHITE)
        .Tube({-0.005f, 0.06f, -0.235f}, {-0.005f, 0.14f, -0.235f}, 0.008f, WHITE);
    for (float side : {-1.f, 1.f}) it.Ring({side * 0.08f, 0.08f, -0.02f}, 0.1f, 0.012f, color, {0, 0, 90});
}
void Wings(Solid& it, const Color& color) {
    for (float side : {-1.f, 1.f}) {
        it.Slab({side * 0.2f, 0.16f, -0.14f},
                {{-0.18f, -0.1f}, {-0.05f, 0.18f}, {0.2f, 0.3f}, {0.24f, 0.02f}, {0, -0.14f}}, 0.012f, color,
                {0, side > 0 ? 20.f : 160.f, 0});
        it.Slab({side * 0.16f, -0.06f, -0.14f}, {{-0.14f, 0.06f}, {0.12f, 0.04f}, {0.1f, -0.18f}, {-0.06f, -0.14f}},
                0.012f, Mix(color, ROSE, 0.3f), {0, side > 0 ? 20.f : 160.f, 0});
    }
}
void Necklace(Solid& it, const Color& color) {
    it.Ring({0, -0.01f, 0.02f}, 0.085f, 0.007f, color, {25, 0, 0})
        .Slab({0, -0.06f, 0.11f}, Outlines::Star(0.035f, 0.016f, 5), 0.012f, color);
}
void Plate(Solid& it, const Color&) {
    it.Box({0, 0.02f, 0.115f}, {0.16f, 0.12f, 0.01f}, WHITE)
        .Box({-0.03f, 0.02f, 0.122f}, {0.02f, 0.08f, 0.006f}, INK)
        .Ring({0.025f, 0.02f, 0.122f}, 0.026f, 0.008f, INK, {90, 0, 0});
}
void Pouch(Solid& it, const Color& color) {
    it.Ring({0, 0, 0}, 0.14f, 0.014f, BLACK)
        .Ball({0, -0.01f, 0.14f}, {0.09f, 0.055f, 0.045f}, color)
        .Box({0, 0.015f, 0.18f}, {0.1f, 0.008f, 0.01f}, GOLD);
}
void Belt(Solid& it, const Color& color) {
    for (int i = 0; i < 16; ++i) {
        float a = 0.3927f * float(i);
        it.Ring({0.155f * std::sin(a), 0.02f, 0.12f * std::cos(a)}, 0.022f, 0.006f, color,
                {i % 2 ? 90.f : 0.f, a * 57.3f, 0});
    }
}

// ---- Arms hang on the left at -x: the bone's length lies along it.

void Watch(Solid& it, const Color& color) {
    it.Ring({-0.19f, 0, 0}, 0.045f, 0.012f, color, {0, 0, 90})
        .Tube({-0.19f, 0.045f, 0}, {-0.19f, 0.065f, 0}, 0.03f, GOLD);
}
void ArmRibbon(Solid& it, const Color& color) {
    it.Ring({-0.12f, 0, 0}, 0.058f, 0.012f, color, {0, 0, 90});
    for (float side : {-1.f, 1.f}) it.Ball({-0.12f + side * 0.035f, 0.075f, 0}, {0.035f, 0.022f, 0.015f}, color);
}
void ArmPads(Solid& it, const Color& color) {
    it.Ball({0, 0, -0.01f}, {0.065f, 0.06f, 0.06f}, color).Ring({0, 0, 0}, 0.058f, 0.01f, WHITE, {0, 0, 90});
}
void Glove(Solid& it, const Color& color) {
    it.Ball({-0.07f, 0, 0}, {0.07f, 0.052f, 0.055f}, color)
        .Ring({-0.01f, 0, 0}, 0.042f, 0.014f, color, {0, 0, 90})
        .Ball({-0.06f, 0, 0.05f}, {0.035f, 0.02f, 0.02f}, color);
}
void ToyBalloon(Solid& it, const Color& color) {
    it.Tube({-0.06f, 0, 0}, {-0.08f, 0.55f, 0}, 0.004f, WHITE)
        .Ball({-0.08f, 0.7f, 0}, {0.13f, 0.16f, 0.13f}, color)
        .Tube({-0.08f, 0.52f, 0}, {-0.08f, 0.56f, 0}, 0.025f, 0, color);
}
void FingerRing(Solid& it, const Color& color) {
    it.Ring({-0.015f, 0, 0}, 0.016f, 0.005f, color, {0, 0, 90})
        .Ball({-0.015f, 0.022f, 0}, 0.01f, Color::Hex(0x9BE0F5FF));
}
void GlowStick(Solid& it, const Color& color) {
    it.Tube({0.06f, -0.08f, 0}, {0.06f, -0.02f, 0}, 0.018f, BLACK)
        .Glow()
        .Tube({0.06f, -0.02f, 0}, {0.06f, 0.3f, 0}, 0.016f, color);
}
void Wand(Solid& it, const Color& color) {
    it.Tube({0.06f, -0.1f, 0}, {0.06f, 0.28f, 0}, 0.012f, WHITE)
        .Glow()
        .Slab({0.06f, 0.34f, 0}, Outlines::Star(0.08f, 0.036f, 5), 0.025f, color);
}

// ---- Legs

void KneePads(Solid& it, const Color& color) {
    it.Ball({0, 0, 0.04f}, {0.065f, 0.07f, 0.045f}, color).Ring({0, 0, 0}, 0.07f, 0.01f, BLACK);
}
void Stocking(Solid& it, const Color& color) {
    for (int i = 0; i < 8; ++i)
        it.Tube({0, -0.02f - 0.045f * float(i), 0}, {0, -0.065f - 0.045f * float(i), 0}, 0.072f - 0.003f * float(i),
                i % 2 ? WHITE : color);
}
void Garter(Solid& it, const Color& color) {
    it.Ring({0, -0.14f, 0}, 0.08f, 0.012f, color)
        .Ball({-0.03f, -0.14f, 0.085f}, {0.03f, 0.02f, 0.012f}, color)
        .Ball({0.03f, -0.14f, 0.085f}, {0.03f, 0.02f, 0.012f}, color);
}
void AnkleBell(Solid& it, const Color& color) {
    it.Ring({0, 0.06f, 0}, 0.062f, 0.008f, RED).Ball({0, 0.04f, 0.065f}, 0.022f, color);
}
void AnkleChain(Solid& it, const Color& color) {
    for (int i = 0; i < 10; ++i)
        it.Ring({0.062f * std::sin(0.628f * float(i)), 0.06f, 0.062f * std::cos(0.628f * float(i))}, 0.014f, 0.004f,
                color, {i % 2 ? 90.f : 0.f, 36.f * float(i), 0});
}
void Steps(Solid& it, const Color& color) {
    it.Glow().Ring({0, 0.02f, 0}, 0.4f, 0.015f, color);
    for (int i = 0; i < 6; ++i)
        it.Slab({0.4f * std::sin(1.047f * float(i)), 0.04f, 0.4f * std::cos(1.047f * float(i))},
                Outlines::Star(0.07f, 0.03f, 5), 0.01f, color, {90, 0, 0});
}

// ---- Around the head

void Sparks(Solid& it, const Color& color) {
    it.Glow();
    for (int i = 0; i < 10; ++i)
        it.Slab({0.35f * std::sin(2.4f * float(i)), 0.25f + 0.13f * float(i), 0.35f * std::cos(2.4f * float(i))},
                Outlines::Star(0.05f, 0.016f, 4), 0.01f, color, {0, 36.f * float(i), 0});
}
void Cloud(Solid& it, const Color&) {
    for (Vec p : {Vec(-0.12f, 0.5f, 0), Vec(0, 0.55f, 0), Vec(0.12f, 0.5f, 0), Vec(0, 0.48f, 0.05f)})
        it.Ball(p, {0.1f, 0.075f, 0.08f}, SNOW);
}
void Plane(Solid& it, const Color& color) {
    for (float side : {-1.f, 1.f})
        it.Slab({0.35f, 0.25f, 0}, {{0, -0.02f}, {0, 0.16f}, {0.1f, -0.1f}}, 0.006f,
                side > 0 ? color : Mix(color, INK, 0.15f), {90, 0, side > 0 ? 12.f : 168.f});
}
void Moon(Solid& it, const Color&) {
    std::vector<glm::vec2> crescent;
    for (int i = 0; i <= 12; ++i)
        crescent.push_back(0.1f * glm::vec2(std::cos(0.8f + 0.39f * float(i)), std::sin(0.8f + 0.39f * float(i))) +
                           glm::vec2(0.04f, 0));
    for (int i = 12; i >= 0; --i)
        crescent.push_back(0.075f * glm::vec2(std::cos(0.9f + 0.375f * float(i)), std::sin(0.9f + 0.375f * float(i))) +
                           glm::vec2(0.07f, 0));
    // In strips, as it is hollow.
    it.Glow();
    for (size_t i = 0; i < 12; ++i) {
        glm::vec2 a = crescent[i], b = crescent[i + 1], c = crescent[24 - i], d = crescent[25 - i],
                  m = (a + b + c + d) / 4.f;
        it.Slab({-0.35f + m.x, 0.25f + m.y, 0}, {a - m, b - m, c - m, d - m}, 0.03f, GOLD);
    }
}
void Ribbon(Solid& it, const Color& color) {
    it.Box({0, 0.48f, 0}, {0.4f, 0.09f, 0.01f}, color);
    for (float side : {-1.f, 1.f})
        it.Box({side * 0.22f, 0.455f, -0.01f}, {0.08f, 0.09f, 0.01f}, Mix(color, INK, 0.25f));
    it.Slab({0, 0.48f, 0.01f}, Outlines::Heart(0.03f), 0.01f, WHITE);
}
void Thread(Solid& it, const Color&) {
    Vec from(-0.1f, 0.4f, 0);
    for (int i = 1; i <= 14; ++i) {
        Vec to(-0.1f + 0.04f * float(i), 0.4f + 0.04f * std::sin(float(i) * 0.9f), 0);
        it.Tube(from, to, 0.008f, RED);
        from = to;
    }
}
void Potion(Solid& it, const Color& color) {
    it.Ball({0, 0.47f, 0}, {0.08f, 0.075f, 0.08f}, color)
        .Tube({0, 0.53f, 0}, {0, 0.6f, 0}, 0.028f, Mix(color, WHITE, 0.5f))
        .Tube({0, 0.6f, 0}, {0, 0.63f, 0}, 0.033f, WOOD);
}
void Aura(Solid& it, const Color& color) {
    it.Glow();
    for (int i = 0; i < 14; ++i) {
        float a = 0.449f * float(i);
        it.Slab({0.55f * std::sin(a), 0.9f + 0.55f * std::cos(a), -0.15f}, Outlines::Star(0.07f, 0.03f, 5), 0.02f,
                i % 2 ? color : WHITE);
    }
    it.Ring({0, 0.9f, -0.17f}, 0.55f, 0.012f, color, {90, 0, 0});
}

// ---- On the floor

void Wheel(Solid& it, Vec at, float radius) {
    it.Ring(at, radius, radius * 0.25f, BLACK, {0, 0, 90})
        .Tube(at - Vec(0.02f, 0, 0), at + Vec(0.02f, 0, 0), radius * 0.5f, SILVER);
}
void Scooter(Solid& it, const Color& color) {
    Wheel(it, {0, 0.1f, 0.42f}, 0.08f), Wheel(it, {0, 0.1f, -0.4f}, 0.08f);
    it.Box({0, 0.14f, 0}, {0.2f, 0.04f, 0.8f}, color)
        .Tube({0, 0.14f, 0.4f}, {0, 0.95f, 0.3f}, 0.022f, SILVER)
        .Tube({-0.22f, 0.95f, 0.3f}, {0.22f, 0.95f, 0.3f}, 0.022f, BLACK);
    it.Glow().Ball({0, 0.8f, 0.36f}, 0.05f, GOLD).Glow(false);
}
void Tandem(Solid& it, const Color& color) {
    Wheel(it, {0, 0.3f, 0.85f}, 0.26f), Wheel(it, {0, 0.3f, -0.85f}, 0.26f);
    it.Tube({0, 0.3f, 0.85f}, {0, 0.95f, 0.6f}, 0.025f, color)
        .Tube({0, 0.3f, -0.85f}, {0, 0.4f, 0.1f}, 0.025f, color)
        .Tube({0, 0.4f, 0.1f}, {0, 0.8f, 0.62f}, 0.025f, color)
        .Tube({0, 0.75f, -0.5f}, {0, 0.8f, 0.62f}, 0.025f, color);
    for (float z : {0.2f, -0.5f})
        it.Tube({0, 0.4f, z}, {0, 0.85f, z}, 0.02f, SILVER).Ball({0, 0.87f, z}, {0.09f, 0.04f, 0.13f}, WOOD);
    it.Tube({-0.25f, 0.98f, 0.58f}, {0.25f, 0.98f, 0.58f}, 0.02f, BLACK);
}
void Desk(Solid& it, const Color& color) {
    it.Box({0, 0.8f, 0.45f}, {0.9f, 0.08f, 0.45f}, WOOD).Box({0, 0.4f, 0.62f}, {0.86f, 0.76f, 0.06f}, color);
    for (float side : {-1.f, 1.f}) it.Box({side * 0.41f, 0.4f, 0.45f}, {0.06f, 0.76f, 0.4f}, color);
    it.Ball({0.25f, 0.87f, 0.45f}, {0.08f, 0.05f, 0.08f}, RED)
        .Slab({0, 0.42f, 0.66f}, Outlines::Star(0.16f, 0.07f, 5), 0.02f, GOLD);
}
void FlowerDesk(Solid& it, const Color& color) {
    Desk(it, color);
    for (int i = 0; i < 5; ++i) {
        Vec top(-0.25f + 0.05f * float(i), 1.05f + 0.04f * float(i % 2), 0.45f);
        it.Tube({-0.15f, 0.84f, 0.45f}, top, 0.008f, LEAF).Ball(top, 0.035f, i % 2 ? ROSE : GOLD);
    }
}
void Egg(Solid& it, const Color& color) {
    it.Ball({0, 0.18f, 0}, {0.14f, 0.18f, 0.14f}, Mix(color, WHITE, 0.6f));
    for (int i = 0; i < 6; ++i)
        it.Ball(
            {0.125f * std::sin(1.05f * float(i)), 0.12f + 0.05f * float(i % 3), 0.125f * std::cos(1.05f * float(i))},
            0.025f, color);
}

struct Animal {
    float size;
    bool isDog, hasCrown;
};
void Pet(Solid& it, const Color& color, const Animal& animal) {
    Solid pet;
    Color light = Mix(color, WHITE, 0.6f);
    pet.Ball({0, 0.2f, -0.04f}, {0.12f, 0.12f, 0.18f}, color)
        .Ball({0, 0.19f, 0.05f}, {0.09f, 0.09f, 0.1f}, light)
        .Ball({0, 0.38f, 0.14f}, {0.15f, 0.13f, 0.13f}, color);
    pet.Ball({0, 0.34f, 0.25f}, {0.055f, 0.04f, 0.04f}, light).Ball({0, 0.36f, 0.29f}, {0.02f, 0.014f, 0.014f}, INK);
    for (float side : {-1.f, 1.f}) {
        pet.Ball({side * 0.06f, 0.4f, 0.255f}, {0.022f, 0.03f, 0.015f}, INK);
        pet.Tube({side * 0.07f, 0.15f, 0.1f}, {side * 0.07f, 0.02f, 0.1f}, 0.035f, color)
            .Tube({side * 0.07f, 0.15f, -0.15f}, {side * 0.07f, 0.02f, -0.15f}, 0.035f, color);
        if (animal.isDog)
            pet.Ball({side * 0.15f, 0.37f, 0.12f}, {0.035f, 0.09f, 0.05f}, Mix(color, INK, 0.3f));
        else
            pet.Tube({side * 0.09f, 0.46f, 0.12f}, {side * 0.11f, 0.58f, 0.12f}, 0.05f, 0, color);
    }
    if (animal.isDog)
        pet.Tube({0, 0.25f, -0.2f}, {0, 0.4f, -0.28f}, 0.03f, 0.015f, color);
    else
        pet.Tube({0, 0.22f, -0.2f}, {0.05f, 0.3f, -0.33f}, 0.025f, color)
            .Tube({0.05f, 0.3f, -0.33f}, {0.04f, 0.48f, -0.33f}, 0.025f, 0.015f, color);
    if (animal.hasCrown)
        for (int i = 0; i < 6; ++i)
            pet.Tube({0.06f * std::sin(1.047f * float(i)), 0.5f, 0.14f + 0.06f * std::cos(1.047f * float(i))},
                     {0.07f * std::sin(1.047f * float(i)), 0.59f, 0.14f + 0.07f * std::cos(1.047f * float(i))}, 0.03f,
                     0, GOLD);
    it.Add(pet, {0, 0, 0}, animal.size);
}
constexpr Color CAT = Color::Hex(0xF0A860FF), DOG = Color::Hex(0xB98A5EFF);

void Board(Solid& it, const Color& color) {
    it.Tube({0, 0, 0}, {0, 0.04f, 0}, 2.2f, color, 40).Ring({0, 0.05f, 0}, 2.15f, 0.04f, GOLD);
    for (int i = 0; i < 6; ++i)
        it.Slab({1.5f * std::sin(1.047f * float(i)), 0.06f, 1.5f * std::cos(1.047f * float(i))},
                Outlines::Star(0.25f, 0.11f, 5), 0.02f, WHITE, {90, 0, 0});
}
void Brooch(Solid& it, const Color& color) {
    it.Slab({0, 0, 0.02f}, Outlines::Star(0.05f, 0.033f, 8), 0.012f, color)
        .Ball({0, 0, 0.03f}, {0.02f, 0.02f, 0.012f}, RED);
}
void SpeechBalloons(Solid& it, const Color& color) {
    it.Ball({0, 0.5f, 0}, {0.22f, 0.14f, 0.04f}, color).Tube({-0.06f, 0.4f, 0}, {-0.12f, 0.3f, 0}, 0.04f, 0, color);
    for (float x : {-0.08f, 0.f, 0.08f}) it.Ball({x, 0.5f, 0.04f}, 0.018f, INK);
}
void Lotion(Solid& it, const Color& color) {
    it.Tube({0, 0.3f, 0}, {0, 0.55f, 0}, 0.07f, color)
        .Tube({0, 0.55f, 0}, {0, 0.6f, 0}, 0.035f, WHITE)
        .Ball({0, 0.42f, 0.06f}, {0.04f, 0.04f, 0.02f}, GOLD);
}
void Parcel(Solid& it, const Color& color) {
    it.Box({0, 0.15f, 0}, {0.3f, 0.3f, 0.3f}, color)
        .Box({0, 0.15f, 0}, {0.06f, 0.31f, 0.31f}, WHITE)
        .Box({0, 0.15f, 0}, {0.31f, 0.31f, 0.06f}, WHITE);
    for (float side : {-1.f, 1.f}) it.Ball({side * 0.06f, 0.33f, 0}, {0.06f, 0.035f, 0.025f}, WHITE);
}

struct Entry {
    const char* words;  // in the name
    Maker make;
    Color color;  // unless the tables say another
};
const Entry ENTRIES[] = {
    {"party_hat", PartyHat, GOLD},
    {"headphones", Headphones, VIOLET},
    {"petals", Petals, ROSE},
    {"glasses", Glasses, BLACK},
    {"earrings", Earrings, WHITE},
    {"moustache", Moustache, BLACK},
    {"clown_nose", Nose, RED},
    {"soap_bubbles", Bubbles, WATER},
    {"music_bag", Bag, VIOLET},
    {"wings", Wings, WHITE},
    {"necklace", Necklace, GOLD},
    {"number_plate", Plate, WHITE},
    {"belly_bag", Pouch, ROSE},
    {"watch", Watch, BLACK},
    {"arm_ribbon", ArmRibbon, ROSE},
    {"elbow_pads", ArmPads, VIOLET},
    {"gloves", Glove, WHITE},
    {"balloon_on_a_string", ToyBalloon, RED},
    {"ring", FingerRing, SILVER},
    {"glow_stick", GlowStick, Color::Hex(0x7CF5B0FF)},
    {"belt", Belt, SILVER},
    {"knee_pads", KneePads, VIOLET},
    {"stockings", Stocking, ROSE},
    {"garter", Garter, ROSE},
    {"ankle_bell", AnkleBell, GOLD},
    {"ankle_chain", AnkleChain, SILVER},
    {"light_steps", Steps, Color::Hex(0x9FE8FFFF)},
    {"sparks", Sparks, GOLD},
    {"little_cloud", Cloud, SNOW},
    {"paper_plane", Plane, WHITE},
    {"tiny_moon", Moon, GOLD},
    {"nickname_ribbon", Ribbon, RED},
    {"red_thread", Thread, RED},
    {"potion", Potion, VIOLET},
    {"wand", Wand, GOLD},
    {"star_aura", Aura, GOLD},
    {"moon_aura", Aura, Color::Hex(0xA9B8FFFF)},
    {"staraura", Aura, GOLD},
    {"moonaura", Aura, Color::Hex(0xA9B8FFFF)},
    {"scooter", Scooter, ROSE},
    {"tandem", Tandem, WATER},
    {"desk_with_flowers", FlowerDesk, VIOLET},
    {"desk", Desk, VIOLET},
    {"kitten_egg", Egg, CAT},
    {"puppy_egg", Egg, DOG},
    {"kitten", [](Solid& it, const Color& c) { Pet(it, c, {0.7f, false, false}); }, CAT},
    {"young_cat", [](Solid& it, const Color& c) { Pet(it, c, {0.95f, false, false}); }, CAT},
    {"royal_cat", [](Solid& it, const Color& c) { Pet(it, c, {1.15f, false, true}); }, CAT},
    {"puppy", [](Solid& it, const Color& c) { Pet(it, c, {0.7f, true, false}); }, DOG},
    {"young_dog", [](Solid& it, const Color& c) { Pet(it, c, {0.95f, true, false}); }, DOG},
    {"royal_dog", [](Solid& it, const Color& c) { Pet(it, c, {1.15f, true, true}); }, DOG},
    {"group_", Board, VIOLET},
    {"brooch", Brooch, GOLD},
    {"balloons", SpeechBalloons, WHITE},
    {"sun_tan", Lotion, GOLD},
};

}  // namespace

Solid Props::Make(const AssetOrder& order) {
    Solid thing;
    // The longest match tells most: a desk with flowers is no plain desk.
    const Entry* best = nullptr;
    for (const Entry& entry : ENTRIES)
        if (order.name.find(entry.words) != std::string::npos &&
            (!best || std::strlen(entry.words) > std::strlen(best->words)))
            best = &entry;
    Color color = order.Fact("color").empty() ? Palette::Of(order.name, best ? best->color : Palette::For(order.name))
                                              : Palette::Of(order.Fact("color"), Palette::WHITE);
    (best ? best->make : Parcel)(thing, color);
    return thing;
}

void Props::AddTo(const AssetOrder& order, GltfWriter& model) {
    // Where passengers sit.
    for (const std::string& seat : Text::Split(order.Fact("seats"), '|'))
        if (!seat.empty()) model.AddNode(seat, -1, {0, 0.55f, seat.ends_with("back") ? -0.5f : 0.2f});
    constexpr std::string_view FLOOR[] = {"Riding",    "DualRiding", "Pet",    "Table",
                                          "TeamTable", "Rare_1",     "Rare_2", "Effect"};
    bool isWorn = order.kind == "acc" && order.Fact("fixed").empty() &&
                  std::ranges::find(FLOOR, order.Fact("slot")) == std::end(FLOOR);
    if (!isWorn) return Make(order).AddTo(model, order.name);
    // It comes with a skeleton, so that it is put where it belongs.
    FigureStyle style;
    int skin = Figures::AddSkin(model, style);
    std::string bone = order.Fact("bone").empty() ? "Bip01 Head" : order.Fact("bone");
    Make(order).AddTo(model, order.name, skin, Figures::BoneNumber(bone), Figures::BonePlace(style, bone));
}

void Makers::Prop(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    Props::AddTo(order, model);
    bundle.Add("model", order.name, model.Write());
}
