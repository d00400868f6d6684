/*
 * Builds small models out of balls, tubes, rings, boxes and flat slabs: things that are worn or
 * held, vehicles, furniture, pets and boards for group emotes. A table ties words in an asset's
 * name to a maker function and a fallback colour; the longest words found in the name win, and a
 * name without a match becomes a parcel. The makers share no state: a maker only fills the empty
 * Thing it is handed. The result is either merged into one solid for other code, or written as a
 * model in one of three ways: hung on bones, as a creature, or standing by itself.
 */
#include "packer/props.h"

#include "packer/item_works.h"
#include "packer/palette.h"
#include "packer/thing.h"
#include "platform/device/text.h"

using namespace Palette;
using Vec = Solid::Vec;

namespace {

using Maker = void (*)(Thing& it, const Color& color);

// On a circle about the vertical that is gone round in so many steps.
Vec Around(float steps, int step, float radius, float height) {
    // Step 0 points to +z and the steps go towards +x, so with 4 steps, step 1 lies at +x. Steps
    // need not be whole, and a step may go past them. The swarms use 2.62, which turns 360 / 2.62
    // = 137 degrees a step, so neighbours in the list land far apart and no columns form.
    float angle = 6.2831853f * float(step) / steps;
    return {radius * std::sin(angle), height, radius * std::cos(angle)};
}

// ---- Heads: the bone is the neck's upper end, the head's middle 0.165 above it, and hair 0.21 from that.

void PartyHat(Thing& it, const Color& color) {
    // Built around the middle of its own brim, so that the tilt of 12 degrees turns it there and
    // not around the neck.
    Solid hat;
    hat.Tube({0, 0, 0}, {0, 0.26f, 0}, 0.11f, 0, color)
        .Ball({0, 0.27f, 0}, 0.035f, ROSE)
        .Ring({0, 0.01f, 0}, 0.105f, 0.018f, WHITE);
    // The dots must follow the cone: at height 0.1 it is 0.11 * (1 - 0.1 / 0.26) = 0.068 wide, so
    // a radius of 0.066 leaves them half sunk in it.
    for (int i = 0; i < 5; ++i) hat.Ball(Around(5, i, 0.066f, 0.1f), 0.018f, WHITE);
    it.Add(hat, {0.04f, 0.345f, 0}, 1, {0, 0, -12});
}
void Headphones(Thing& it, const Color& color) {
    // Ten steps of 0.314 make half a circle, from x = 0.232 over the top at y = 0.4 to x = -0.232.
    // The last tube ends at step 10, so there are eleven points for ten tubes.
    for (int i = 0; i < 10; ++i) {
        auto at = [](int step) {
            return Vec(0.232f * std::cos(0.314f * float(step)), 0.16f + 0.24f * std::sin(0.314f * float(step)), 0);
        };
        it.Tube(at(i), at(i + 1), 0.017f, color, 8);
    }
    for (float side : {-1.f, 1.f})
        it.Tube({side * 0.19f, 0.14f, 0}, {side * 0.255f, 0.14f, 0}, 0.07f, color)
            .Tube({side * 0.255f, 0.14f, 0}, {side * 0.268f, 0.14f, 0}, 0.042f, GOLD);
}
void Petals(Thing& it, const Color&) {
    // All hearts hang on one hinge, so a clip can turn the swarm as a whole. They climb by 0.04
    // each, from 0 to 0.44.
    Solid& swarm = it.Hinge("Swarm", {0, 0, 0});
    for (int i = 0; i < 12; ++i)
        swarm.Slab(Around(2.62f, i, 0.33f, 0.04f * float(i)), Outlines::Heart(0.03f), 0.006f, ROSE,
                   {40.f * float(i), 70.f * float(i), 20});
}
void Glasses(Thing& it, const Color& color) {
    // A ring lies flat unless it is turned. 90 degrees about x makes it face forward, and the 12
    // about y bend the two lenses round the face, mirrored by the side's sign.
    for (float side : {-1.f, 1.f})
        it.Ring({side * 0.07f, 0.138f, 0.182f}, 0.052f, 0.006f, color, {90, side * 12, 0})
            .Tube({side * 0.12f, 0.145f, 0.17f}, {side * 0.19f, 0.15f, 0.04f}, 0.005f, color);
    it.Tube({-0.02f, 0.145f, 0.192f}, {0.02f, 0.145f, 0.192f}, 0.006f, color);
}
void Earrings(Thing& it, const Color& color) {
    for (float side : {-1.f, 1.f})
        it.Tube({side * 0.213f, 0.1f, 0.01f}, {side * 0.213f, 0.03f, 0.01f}, 0.005f, GOLD)
            .Ball({side * 0.213f, 0.015f, 0.01f}, 0.026f, color);
}
void Moustache(Thing& it, const Color&) {
    for (float side : {-1.f, 1.f})
        it.Ball({side * 0.032f, 0.082f, 0.165f}, {0.04f, 0.016f, 0.016f}, BLACK)
            .Ball({side * 0.072f, 0.092f, 0.158f}, {0.016f, 0.015f, 0.012f}, BLACK);
}
void Nose(Thing& it, const Color& color) {
    it.Ball({0, 0.105f, 0.185f}, 0.028f, color);
}
void Bubbles(Thing& it, const Color&) {
    Solid& swarm = it.Hinge("Swarm", {0.2f, 0.05f, 0.2f});
    // The sizes repeat after four: 0.014, 0.019, 0.024 and 0.029, while the height goes on rising
    // to 0.35.
    for (int i = 0; i < 8; ++i)
        swarm.Ball(Around(2.62f, i, 0.05f, 0.05f * float(i)), 0.014f + 0.005f * float(i % 4), Color::Hex(0xBFE8F8FF));
}

// ---- Bodies

constexpr Vec WAIST{0.16f, 1, 0.12f};

void Bag(Thing& it, const Color& color) {
    it.Box({0, 0.02f, -0.17f}, {0.24f, 0.28f, 0.12f}, color)
        .Box({0, -0.04f, -0.24f}, {0.18f, 0.12f, 0.04f}, Mix(color, WHITE, 0.3f));
    it.Ball({-0.03f, 0.06f, -0.235f}, {0.03f, 0.022f, 0.01f}, WHITE)
        .Tube({-0.005f, 0.06f, -0.235f}, {-0.005f, 0.14f, -0.235f}, 0.008f, WHITE);
    // Ovals around the shoulders, as deep as the chest.
    for (float side : {-1.f, 1.f}) {
        // Around gives a flat circle. Here its x becomes the height and its z the depth, which
        // stands the loop up at a fixed x beside the neck. It is centred at y = 0.07 and z =
        // -0.01.
        auto at = [side](int step) {
            Vec round = Around(14, step, 1, 0);
            return Vec(side * 0.08f, 0.07f + 0.185f * round.x, -0.01f + 0.125f * round.z);
        };
        for (int i = 0; i < 14; ++i) it.Tube(at(i), at(i + 1), 0.012f, color, 6);
    }
}
void Wings(Thing& it, const Color& color) {
    for (float side : {-1.f, 1.f}) {
        // Each wing has its own hinge where it meets the back, so that the two can beat in
        // opposite directions.
        Solid& wing = it.Hinge(side < 0 ? "Wing L" : "Wing R", {side * 0.03f, 0.1f, -0.12f});
        for (int i = 0; i < 4; ++i) {
            // From the top feather down, the half lengths are 0.3, 0.255, 0.21 and 0.165 and the
            // angles 42, 16, -10 and -36, so the fan narrows as it goes down.
            float length = 0.3f - 0.045f * float(i), angle = 42 - 26 * float(i);
            Solid feather;
            // The middle is as far out as the ball is half long, so a feather reaches from 0 to
            // twice its length. Its root stays on the hinge at whatever angle it is set.
            feather.Ball({length, 0, 0}, {length, 0.075f, 0.014f}, Mix(color, ROSE, 0.13f * float(i)));
            // 158 is 180 less 22: the left wing points to -x, and both lean back by the same
            // amount. The small shift in z keeps the overlapping feathers out of one plane.
            wing.Add(feather, {0, 0, -0.004f * float(i)}, 1, {0, side > 0 ? 22.f : 158.f, angle});
        }
    }
}
void Necklace(Thing& it, const Color& color) {
    it.Ring({0, 0.205f, 0.02f}, 0.102f, 0.007f, color, {24, 0, 0})
        .Slab({0, 0.13f, 0.125f}, Outlines::Star(0.04f, 0.019f, 5), 0.012f, color);
}
void Plate(Thing& it, const Color&) {
    it.Box({0, 0.02f, 0.12f}, {0.16f, 0.12f, 0.01f}, WHITE)
        .Box({-0.03f, 0.02f, 0.127f}, {0.02f, 0.08f, 0.006f}, INK)
        .Ring({0.025f, 0.02f, 0.127f}, 0.026f, 0.008f, INK, {90, 0, 0});
}
void Pouch(Thing& it, const Color& color) {
    // A circle of radius 1 times WAIST is an oval, 0.16 to the sides and 0.12 to front and back.
    // WAIST's y must stay 1, or the strap's height of 0.07 would change as well.
    for (int i = 0; i < 16; ++i)
        it.Tube(Around(16, i, 1, 0.07f) * WAIST, Around(16, i + 1, 1, 0.07f) * WAIST, 0.012f, BLACK, 6);
    it.Ball({0, 0.06f, 0.135f}, {0.09f, 0.055f, 0.045f}, color).Box({0, 0.08f, 0.175f}, {0.1f, 0.008f, 0.01f}, GOLD);
}
void Belt(Thing& it, const Color& color) {
    // 1.12 puts the beads just outside the waist, at 0.179 by 0.134. Their number must be even, or
    // two of the same colour would meet where the circle closes.
    for (int i = 0; i < 20; ++i) it.Ball(Around(20, i, 1.12f, 0.02f) * WAIST, 0.018f, i % 2 ? color : GOLD);
}

// ---- Arms hang on the left at -x: the bone's length lies along it.

void Watch(Thing& it, const Color& color) {
    // Turned 90 degrees about z, a ring stands across the x axis, so the arm passes through it.
    // The other rings for arms and fingers are turned likewise.
    it.Ring({-0.16f, 0, 0}, 0.05f, 0.012f, color, {0, 0, 90}).Tube({-0.16f, 0.05f, 0}, {-0.16f, 0.07f, 0}, 0.03f, GOLD);
}
void ArmRibbon(Thing& it, const Color& color) {
    it.Ring({-0.1f, 0, 0}, 0.062f, 0.012f, color, {0, 0, 90});
    for (float side : {-1.f, 1.f}) it.Ball({-0.1f + side * 0.035f, 0.08f, 0}, {0.035f, 0.022f, 0.015f}, color);
}
void ArmPads(Thing& it, const Color& color) {
    it.Ball({0, 0, -0.01f}, {0.065f, 0.06f, 0.06f}, color).Ring({0, 0, 0}, 0.058f, 0.01f, WHITE, {0, 0, 90});
}
void Glove(Thing& it, const Color& color) {
    it.Ball({-0.055f, 0, 0}, {0.078f, 0.05f, 0.062f}, color)
        .Ring({0.01f, 0, 0}, 0.046f, 0.016f, color, {0, 0, 90})
        .Ball({-0.04f, 0, 0.055f}, {0.033f, 0.028f, 0.036f}, color);
}
// It floats above the hand, whichever way that is turned.
void ToyBalloon(Thing& it, const Color& color) {
    it.Tube({0, -0.05f, 0}, {-0.22f, 1.05f, 0}, 0.004f, WHITE)
        .Ball({-0.24f, 1.2f, 0}, {0.14f, 0.17f, 0.14f}, color)
        .Tube({-0.215f, 1.01f, 0}, {-0.225f, 1.06f, 0}, 0.025f, 0, color);
}
void FingerRing(Thing& it, const Color& color) {
    it.Ring({-0.095f, 0, 0}, 0.04f, 0.007f, color, {0, 0, 90})
        .Ball({-0.095f, 0.048f, 0}, 0.018f, Color::Hex(0x9BE0F5FF));
}
// What a fist holds points ahead and down while the arm hangs. So it passes the belly when that hand is on the hip.
void Hold(Thing& it, const Solid& upright) {
    // Whatever is handed in stands upright with its grip at the origin, which is why the handles
    // start a little below 0. The one turn here then serves for all held things, so a new one
    // needs no angles of its own.
    it.Add(upright, {0.06f, -0.01f, 0}, 1, {65, 50, 0});
}
void GlowStick(Thing& it, const Color& color) {
    // The order counts: the handle goes in before Glow and the lit part after it, so that only the
    // latter shines.
    Hold(it, Solid()
                 .Tube({0, -0.08f, 0}, {0, 0.06f, 0}, 0.02f, BLACK)
                 .Glow()
                 .Tube({0, 0.06f, 0}, {0, 0.36f, 0}, 0.02f, color));
}
void Wand(Thing& it, const Color& color) {
    Hold(it, Solid()
                 .Tube({0, -0.1f, 0}, {0, 0.34f, 0}, 0.012f, WHITE)
                 .Glow()
                 .Slab({0, 0.4f, 0}, Outlines::Star(0.09f, 0.042f, 5), 0.025f, color, {0, 70, 0}));
}
void Microphone(Thing& it, const Color& color) {
    Hold(it, Solid().Tube({0, -0.07f, 0}, {0, 0.1f, 0}, 0.014f, 0.02f, color).Ball({0, 0.13f, 0}, 0.04f, SILVER));
}
void Bouquet(Thing& it, const Color& color) {
    Solid bunch;
    // The wrapping is a cone, 0.012 wide at the hand and 0.09 at the top, where the flowers sit
    // half inside its rim.
    bunch.Tube({0, -0.08f, 0}, {0, 0.17f, 0}, 0.012f, 0.09f, WHITE).Ball({0, 0.23f, 0}, 0.045f, GOLD);
    for (int i = 0; i < 6; ++i) bunch.Ball(Around(6, i, 0.065f, 0.2f), 0.042f, i % 2 ? color : ROSE);
    Hold(it, bunch);
}

// ---- Legs

void KneePads(Thing& it, const Color& color) {
    it.Ball({0, 0, 0.05f}, {0.065f, 0.07f, 0.045f}, color).Ring({0, 0, 0}, 0.07f, 0.01f, BLACK);
}
void Stocking(Thing& it, const Color& color) {
    // A band starts where the one above it ends: the first goes from -0.02 to -0.065, the last
    // from -0.29 to -0.335. The radius shrinks with the leg from 0.0712 to 0.0574. With seven
    // bands, the top and the bottom one both have the item's colour.
    for (int i = 0; i < 7; ++i)
        it.Tube({0, -0.02f - 0.045f * float(i), 0}, {0, -0.065f - 0.045f * float(i), 0}, 0.0712f - 0.0023f * float(i),
                i % 2 ? WHITE : color);
}
void Garter(Thing& it, const Color& color) {
    it.Ring({0, -0.3f, 0}, 0.08f, 0.012f, color)
        .Ball({-0.03f, -0.3f, 0.09f}, {0.03f, 0.02f, 0.012f}, color)
        .Ball({0.03f, -0.3f, 0.09f}, {0.03f, 0.02f, 0.012f}, color);
}
void AnkleBell(Thing& it, const Color& color) {
    it.Ring({0, -0.3f, 0}, 0.068f, 0.01f, RED).Ball({0, -0.32f, 0.085f}, 0.028f, color);
}
void AnkleChain(Thing& it, const Color& color) {
    for (int i = 0; i < 10; ++i) it.Ball(Around(10, i, 0.07f, -0.3f), 0.014f, color);
}
void Steps(Thing& it, const Color& color) {
    // The calls hand back the hinge's own solid, so the stars added below join the ring and turn
    // with it.
    Solid& swarm = it.Hinge("Swarm", {0, 0, 0}).Glow().Ring({0, 0.02f, 0}, 0.45f, 0.015f, color);
    for (int i = 0; i < 6; ++i)
        swarm.Slab(Around(6, i, 0.45f, 0.04f), Outlines::Star(0.08f, 0.035f, 5), 0.01f, color, {90, 0, 0});
}

// ---- Around the head

void Sparks(Thing& it, const Color& color) {
    // The heights run from 0.15 to 1.23. Each star is turned 36 degrees further than the last, so
    // from any side some are seen broad and some edge on.
    Solid& swarm = it.Hinge("Swarm", {0, 0, 0}).Glow();
    for (int i = 0; i < 10; ++i)
        swarm.Slab(Around(2.62f, i, 0.5f, 0.15f + 0.12f * float(i)), Outlines::Star(0.06f, 0.02f, 4), 0.01f, color,
                   {0, 36.f * float(i), 0});
}
void Cloud(Thing& it, const Color&) {
    for (Vec p : {Vec(-0.12f, 0.5f, 0), Vec(0, 0.55f, 0), Vec(0.12f, 0.5f, 0), Vec(0, 0.48f, 0.05f)})
        it.Ball(p + Vec(0, 0.08f, 0), {0.1f, 0.075f, 0.08f}, SNOW);
}
void Plane(Thing& it, const Color& color) {
    Solid plane;
    // One outline serves for both halves: -20 and 200 degrees send them to opposite sides but tilt
    // them the same way, which gives the fold. The outline starts at -0.002 rather than 0, so that
    // the halves overlap a little and no slit shows.
    for (float side : {-1.f, 1.f})
        plane.Slab({0, 0, 0}, {{-0.002f, 0.16f}, {0.1f, -0.1f}, {-0.002f, -0.06f}}, 0.006f,
                   side > 0 ? color : Mix(color, WATER, 0.3f), {0, side > 0 ? -20.f : 200.f, 0});
    it.Add(plane, {0.44f, 0.28f, 0}, 1, {25, 0, -50});
}
void Moon(Thing& it, const Color&) {
    // One closed outline of 26 points: 0 to 12 run along the outer arc, and 13 to 25 come back
    // along the inner one. The loop below counts on this order and number.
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
        // The inner point across from outer point i has the index 25 - i. So strip 0 has the
        // corners 0, 1, 24 and 25, and strip 11 has 11, 12, 13 and 14. Corners go round the strip
        // in turn, and are taken relative to its middle m, where the slab is then placed.
        glm::vec2 a = crescent[i], b = crescent[i + 1], c = crescent[24 - i], d = crescent[25 - i],
                  m = (a + b + c + d) / 4.f;
        it.Slab({-0.46f + m.x, 0.25f + m.y, 0}, {a - m, b - m, c - m, d - m}, 0.03f, GOLD);
    }
}
void Ribbon(Thing& it, const Color& color) {
    it.Box({0, 0.48f, 0}, {0.4f, 0.09f, 0.01f}, color);
    for (float side : {-1.f, 1.f})
        it.Box({side * 0.22f, 0.455f, -0.01f}, {0.08f, 0.09f, 0.01f}, Mix(color, INK, 0.25f));
    it.Slab({0, 0.48f, 0.01f}, Outlines::Heart(0.03f), 0.01f, WHITE);
}
void Thread(Thing& it, const Color&) {
    // Begins where the wave would be at i = 0, so the first piece joins smoothly. Fourteen steps
    // of 0.9 are 12.6, or two full waves, so the thread ends at x = 0.28 at about the height it
    // started from.
    Vec from(-0.28f, 0.48f, 0);
    for (int i = 1; i <= 14; ++i) {
        Vec to(-0.28f + 0.04f * float(i), 0.48f + 0.04f * std::sin(float(i) * 0.9f), 0);
        it.Tube(from, to, 0.008f, RED);
        from = to;
    }
}
void Potion(Thing& it, const Color& color) {
    it.Ball({0, 0.47f, 0}, {0.08f, 0.075f, 0.08f}, color)
        .Tube({0, 0.53f, 0}, {0, 0.6f, 0}, 0.028f, Mix(color, WHITE, 0.5f))
        .Tube({0, 0.6f, 0}, {0, 0.63f, 0}, 0.033f, WOOD);
}
void Aura(Thing& it, const Color& color) {
    // The ring is turned upright behind the back, around a hinge at its middle, so that the halo
    // spins in place.
    Solid& halo = it.Hinge("Halo", {0, 0.95f, -0.3f}).Glow().Ring({0, 0, 0}, 0.6f, 0.012f, color, {90, 0, 0});
    for (int i = 0; i < 14; ++i) {
        // The circle comes out lying flat, so its z is used as the height to match the upright
        // ring. The count is even for the sake of the two colours.
        Vec at = Around(14, i, 0.6f, 0);
        halo.Slab({at.x, at.z, 0}, Outlines::Star(0.075f, 0.033f, 5), 0.02f, i % 2 ? color : WHITE);
    }
}
// Of a rare item's show.
void Whirl(Thing& it, const Color& color) {
    // Eight stars make a turn, so 24 climb three times round, from 0 to 1.84. The 45 degrees per
    // star equal the step round the circle, which keeps their faces outward. Every third star is
    // white, and as 8 is no multiple of 3, the white ones do not stack up over each other.
    Solid& swarm = it.Hinge("Swarm", {0, 0, 0}).Glow();
    for (int i = 0; i < 24; ++i)
        swarm.Slab(Around(8, i, 0.8f, 0.08f * float(i)), Outlines::Star(0.09f, 0.04f, 5), 0.02f, i % 3 ? color : WHITE,
                   {0, 45.f * float(i), 0});
}
void CatEars(Thing& it, const Color& color) {
    // An ear is a hinge of its own with its foot at the origin, so that it can twitch without
    // moving the other.
    for (float side : {-1.f, 1.f})
        it.Hinge(side < 0 ? "Ear L" : "Ear R", {side * 0.11f, 0.32f, 0})
            .Tube({0, 0, 0}, {side * 0.06f, 0.15f, 0}, 0.07f, 0, color)
            .Tube({0, 0.01f, 0.035f}, {side * 0.05f, 0.12f, 0.012f}, 0.04f, 0, ROSE);
}
// Three signs that take turns over the head.
void Moods(Thing& it, const Color&) {
    // All three hang at the same spot and are all in the model, so whatever plays them has to hide
    // two at a time. Separate hinges make that possible.
    it.Hinge("Heart", {0, 0.52f, 0}).Slab({0, 0, 0}, Outlines::Heart(0.08f), 0.04f, RED);
    it.Hinge("Star", {0, 0.52f, 0}).Slab({0, 0, 0}, Outlines::Star(0.09f, 0.042f, 5), 0.03f, GOLD);
    it.Hinge("Drop", {0, 0.52f, 0}).Ball({0, -0.02f, 0}, 0.05f, WATER).Tube({0, 0, 0}, {0, 0.09f, 0}, 0.045f, 0, WATER);
}

// ---- On the floor

void Wheel(Thing& it, std::string name, Vec at, float radius) {
    // The ring's middle line at 0.85 and its thickness of 0.15 add up to the full radius. A wheel
    // therefore just touches the floor when it is hung as high as its radius, as the callers do.
    Solid& wheel = it.Hinge(std::move(name), at).Ring({0, 0, 0}, radius * 0.85f, radius * 0.15f, BLACK, {0, 0, 90});
    // Three bars through the middle make six spokes. They turn about x, the axle.
    for (float turn : {0.f, 60.f, 120.f})
        wheel.Box({0, 0, 0}, {radius * 0.12f, radius * 1.6f, radius * 0.12f}, SILVER, {turn, 0, 0});
}
// Riders' motions count from the top of what they stand or sit on.
void Scooter(Thing& it, const Color& color) {
    Wheel(it, "Front", {0, 0.11f, 0.46f}, 0.11f), Wheel(it, "Back", {0, 0.11f, -0.44f}, 0.11f);
    it.Box({0, 0.12f, 0}, {0.3f, 0.04f, 0.66f}, color).Tube({0, 0.12f, 0.3f}, {0, 0.26f, 0.44f}, 0.028f, color);
    it.Ball({0, 0.2f, -0.43f}, {0.05f, 0.04f, 0.12f}, color);
    // The top of the board: its middle at 0.12 plus half its thickness of 0.04.
    it.Mark("Deck", {0, 0.14f, 0});
    it.Hinge("Grip", {0, 1.09f, 0.3f})
        .Tube({-0.24f, 0, 0}, {0.24f, 0, 0}, 0.022f, BLACK)
        .Ball({0, -0.03f, 0.03f}, 0.06f, color)
        .Glow()
        .Ball({0, -0.03f, 0.07f}, 0.04f, GOLD);
    // The stay finds the handlebar by its hinge's name, so the two names must change together.
    it.Stay({0, 0.12f, 0.46f}, "Grip", 0.02f, SILVER);
}
void Tandem(Thing& it, const Color& color) {
    Wheel(it, "Front", {0, 0.32f, 1.05f}, 0.32f), Wheel(it, "Back", {0, 0.32f, -0.95f}, 0.32f);
    it.Tube({0, 0.32f, 1.05f}, {0, 1.1f, 0.8f}, 0.025f, color)
        .Tube({0, 0.32f, -0.95f}, {0, 0.35f, 0.53f}, 0.025f, color);
    it.Tube({0, 0.35f, 0.53f}, {0, 0.8f, 0.89f}, 0.025f, color).Tube({0, 0.7f, -0.4f}, {0, 0.8f, 0.89f}, 0.025f, color);
    it.Tube({0, 0.32f, -0.95f}, {0, 0.7f, -0.4f}, 0.02f, color).Tube({0, 0.75f, 0.15f}, {0, 1.1f, 0}, 0.02f, SILVER);
    for (int seat : {1, 2}) {
        // The saddle's ball is centred 0.04 below this point and is 0.04 high from its middle, so
        // the point is exactly where the rider sits.
        Vec top(0, 0.85f, seat == 1 ? 0.38f : -0.42f);
        it.Tube(top + Vec(0, -0.5f, 0.15f), top - Vec(0, 0.04f, 0), 0.022f, SILVER)
            .Ball(top - Vec(0, 0.04f, 0), {0.1f, 0.04f, 0.14f}, WOOD);
        // A handlebar lies 0.25 above its seat and 0.42 ahead. For seat 1 that is y = 1.1, z =
        // 0.8, the end of the front tube; for seat 2 it is y = 1.1, z = 0, the end of the silver
        // one. Whoever moves a seat must move these frame tubes too.
        it.Tube(top + Vec(-0.25f, 0.25f, 0.42f), top + Vec(0.25f, 0.25f, 0.42f), 0.02f, BLACK);
        it.Mark(fmt::format("Seat{}", seat), top);
    }
}
void Bus(Thing& it, const Color& color) {
    Solid car;
    // This reference is still used after Wheel has added more hinges, so hinges must stay where
    // they are in memory while others are added.
    Solid& lamps = it.Hinge("Lamps", {0, 0.62f, 1.65f});
    car.Box({0, 0.26f, 0}, {1.5f, 0.08f, 2.9f}, BLACK).Box({0, 0.55f, 1.5f}, {1.5f, 0.55f, 0.3f}, color);
    car.Box({0, 0.52f, -1.45f}, {1.5f, 0.5f, 0.08f}, color).Box({0, 0.33f, 1.67f}, {1.56f, 0.1f, 0.08f}, SILVER);
    car.Tube({-0.36f, 0.8f, 1.4f}, {-0.36f, 1.07f, 1.17f}, 0.02f, BLACK)
        .Ring({-0.36f, 1.07f, 1.17f}, 0.17f, 0.02f, BLACK, {-55, 0, 0});
    for (float side : {-1.f, 1.f}) {
        car.Box({side * 0.75f, 0.47f, 0}, {0.06f, 0.38f, 2.9f}, color)
            .Box({side * 0.76f, 0.6f, 0}, {0.07f, 0.06f, 2.9f}, WHITE);
        lamps.Ball({side * 0.5f, 0, 0}, {0.12f, 0.12f, 0.04f}, WHITE);
        for (float z : {1.f, -1.f})
            Wheel(it, fmt::format("{} {}", z > 0 ? "Front" : "Back", side < 0 ? 'L' : 'R'), {side * 0.82f, 0.26f, z},
                  0.26f);
    }
    for (int seat = 0; seat < 6; ++seat) {
        // Two seats to a row, odd numbers at -0.36 and even ones at 0.36. Dividing whole numbers
        // gives the row, so z is 0.75, -0.17 or -1.09; Seat5 is at -0.36 in the last row.
        Vec top(seat % 2 ? 0.36f : -0.36f, 0.72f, 0.75f - 0.92f * float(seat / 2));
        // The cushion is 0.12 thick and hangs below the mark, so its upper face is level with it.
        car.Box(top - Vec(0, 0.06f, 0), {0.5f, 0.12f, 0.42f}, RED)
            .Box(top + Vec(0, 0.14f, -0.24f), {0.5f, 0.5f, 0.07f}, RED);
        it.Mark(fmt::format("Seat{}", seat + 1), top);
    }
    it.Add(car, {0, 0, 0});
}
// Its rider stands at its origin, which floats up with the bone that is named after it.
void Carpet(Thing& it, const Color& color) {
    Solid& carpet = it.Hinge("carpet_mount_01", {0, 0, 0});
    carpet.Box({0, -0.015f, 0}, {0.8f, 0.025f, 1.2f}, color)
        .Slab({0, 0, 0}, Outlines::Star(0.34f, 0.2f, 8), 0.004f, GOLD, {90, 0, 0});
    // i / 2 picks one of seven places along the edge, from -0.36 to 0.36, and i % 2 the front or
    // the back edge.
    for (int i = 0; i < 14; ++i)
        carpet.Ball({-0.36f + 0.12f * float(i / 2), -0.015f, i % 2 ? 0.63f : -0.63f}, {0.025f, 0.018f, 0.05f}, GOLD);
}
void Lantern(Thing& it, const Color& color) {
    it.Tube({0, 0, 0}, {0, 0.06f, 0}, 0.12f, BLACK).Tube({0, 0, 0}, {0, 1.3f, 0}, 0.02f, BLACK);
    // The roof goes in before the glass, though it is above it, because all that follows Glow is
    // lit.
    it.Tube({0, 1.5f, 0}, {0, 1.62f, 0}, 0.15f, 0, BLACK, 6)
        .Glow()
        .Tube({0, 1.3f, 0}, {0, 1.5f, 0}, 0.07f, 0.11f, color, 6);
}
void Bench(Thing& it, const Color& color) {
    it.Box({0, 0.39f, 0}, {1.4f, 0.06f, 0.42f}, color);
    for (float y : {0.6f, 0.78f}) it.Box({0, y, -0.23f}, {1.4f, 0.12f, 0.04f}, color);
    for (float x : {-0.62f, 0.62f})
        it.Box({x, 0.18f, 0.15f}, {0.06f, 0.36f, 0.06f}, BLACK).Box({x, 0.42f, -0.27f}, {0.06f, 0.84f, 0.05f}, BLACK);
    // The upper face of the seat, 0.39 plus half of 0.06. It must move with the seat's board.
    it.Mark("link", {0, 0.42f, 0});
}
void Desk(Thing& it, const Color& color) {
    // The desk stands ahead of the origin, which is left free for the person behind it. The panel
    // and its star face away from them, towards +z.
    it.Box({0, 0.8f, 0.45f}, {0.9f, 0.08f, 0.45f}, WOOD).Box({0, 0.4f, 0.62f}, {0.86f, 0.76f, 0.06f}, color);
    for (float side : {-1.f, 1.f}) it.Box({side * 0.41f, 0.4f, 0.45f}, {0.06f, 0.76f, 0.4f}, color);
    it.Ball({0.25f, 0.87f, 0.45f}, {0.08f, 0.05f, 0.08f}, RED)
        .Slab({0, 0.42f, 0.66f}, Outlines::Star(0.16f, 0.07f, 5), 0.02f, GOLD);
}
// For two.
void TeamDesk(Thing& it, const Color& color) {
    // As deep and high as the single desk, but with a button for each of two people, 0.42 to
    // either side of the middle.
    it.Box({0, 0.8f, 0.45f}, {1.86f, 0.08f, 0.45f}, WOOD).Box({0, 0.4f, 0.62f}, {1.82f, 0.76f, 0.06f}, color);
    for (float side : {-1.f, 1.f})
        it.Box({side * 0.89f, 0.4f, 0.45f}, {0.06f, 0.76f, 0.4f}, color)
            .Ball({side * 0.42f, 0.87f, 0.45f}, {0.08f, 0.05f, 0.08f}, RED)
            .Slab({side * 0.67f, 0.42f, 0.66f}, Outlines::Star(0.14f, 0.06f, 5), 0.02f, GOLD);
}
void FlowerDesk(Thing& it, const Color& color) {
    Desk(it, color);
    // The stems share a foot on the table top, 0.8 plus half of 0.08, to the left of the button
    // that Desk puts at x = 0.25. They fan out to x from -0.25 to -0.05, with heads at 1.05 and
    // 1.09 in turn.
    for (int i = 0; i < 5; ++i) {
        Vec top(-0.25f + 0.05f * float(i), 1.05f + 0.04f * float(i % 2), 0.45f);
        it.Tube({-0.15f, 0.84f, 0.45f}, top, 0.008f, LEAF).Ball(top, 0.035f, i % 2 ? ROSE : GOLD);
    }
}
// ---- Pets. Their bones are named like an avatar's where the game looks for them, and clips turn the others.

struct Animal {
    float size;
    // The table fills these by position: {0.8f, true, false, true} is a dog without a crown in an
    // egg. Rows that leave the last one out get a whole animal.
    bool isDog, hasCrown, isInEgg = false;
};
void Pet(Thing& it, const Color& color, const Animal& animal) {
    Color light = Mix(color, WHITE, 0.6f), dark = Mix(color, INK, 0.3f);
    // Places and shapes below are given for size 1, and both are scaled here, so the joints fit at
    // any size. At 1.1 the head's bone moves from y = 0.28 to 0.308. Marks do not pass through
    // here and must be multiplied by the size themselves.
    auto bone = [&](const char* name, Vec at, const Solid& solid) {
        it.Hinge(name, at * animal.size).Add(solid, {0, 0, 0}, animal.size);
    };
    // Built around the neck's joint, so that the same head fits on the egg and on the body.
    Solid head;
    head.Ball({0, 0.1f, 0.04f}, {0.155f, 0.135f, 0.135f}, color)
        .Ball({0, 0.055f, 0.145f}, {0.06f, 0.042f, 0.04f}, light)
        .Ball({0, 0.078f, 0.183f}, {0.02f, 0.014f, 0.012f}, INK);
    for (float side : {-1.f, 1.f}) {
        head.Ball({side * 0.066f, 0.12f, 0.15f}, {0.025f, 0.034f, 0.016f}, INK)
            .Ball({side * 0.06f, 0.133f, 0.163f}, {0.009f, 0.011f, 0.006f}, WHITE)
            .Ball({side * 0.105f, 0.07f, 0.128f}, {0.02f, 0.012f, 0.01f}, ROSE);
        if (animal.isDog)
            head.Ball({side * 0.155f, 0.1f, 0.02f}, {0.035f, 0.095f, 0.05f}, dark);
        else
            head.Tube({side * 0.09f, 0.18f, 0.02f}, {side * 0.115f, 0.31f, 0.02f}, 0.058f, 0, color)
                .Tube({side * 0.09f, 0.185f, 0.05f}, {side * 0.11f, 0.275f, 0.032f}, 0.034f, 0, ROSE);
    }
    if (animal.hasCrown) {
        head.Ring({0, 0.225f, 0.04f}, 0.062f, 0.012f, GOLD);
        // The points lean outwards, from 0.062 at the foot to 0.074 at the tip. The shift of 0.04
        // in z matches the ring and the skull, which both sit forward of the joint.
        for (int i = 0; i < 6; ++i)
            head.Tube(Around(6, i, 0.062f, 0.225f) + Vec(0, 0, 0.04f), Around(6, i, 0.074f, 0.31f) + Vec(0, 0, 0.04f),
                      0.026f, 0, GOLD);
    }
    if (animal.isInEgg) {
        Color shell = Mix(color, WHITE, 0.75f);
        Solid egg;
        egg.Ball({0, -0.02f, 0}, {0.17f, 0.14f, 0.17f}, shell);
        // The broken edge: nine cones around a circle of 0.145 stand 0.1 apart and are 0.116 wide
        // at the foot, so they overlap and leave no gaps.
        for (int i = 0; i < 9; ++i)
            egg.Tube(Around(9, i, 0.145f, 0.03f), Around(9, i, 0.175f, 0.12f), 0.058f, 0, shell);
        for (int i = 0; i < 5; ++i) egg.Ball(Around(5, i, 0.155f, -0.03f - 0.02f * float(i % 2)), 0.026f, color);
        bone("Bip01 Spine", {0, 0.16f, 0}, egg);
        bone("Bip01 Head", {0, 0.2f, 0}, head);
        it.Mark("Bip01 HeadNub", Vec(0, 0.35f, 0) * animal.size);
        // An animal in its egg has no legs and no tail, so clips for it cannot count on those
        // bones.
        return;
    }
    bone("Bip01 Spine", {0, 0.2f, -0.04f},
         Solid().Ball({0, 0, 0}, {0.125f, 0.12f, 0.18f}, color).Ball({0, -0.015f, 0.09f}, {0.09f, 0.09f, 0.1f}, light));
    bone("Bip01 Head", {0, 0.28f, 0.1f}, head);
    it.Mark("Bip01 HeadNub", Vec(0, 0.6f, 0.14f) * animal.size);
    // The first pair is written out because it sets the type for the bare braces after it. The
    // feet end 0.15 below their joints, which are 0.15 high, so the animal stands on the floor at
    // any size.
    for (auto [name, at] : {std::pair("Leg FL", Vec(-0.07f, 0.15f, 0.08f)),
                            {"Leg FR", Vec(0.07f, 0.15f, 0.08f)},
                            {"Leg BL", Vec(-0.07f, 0.15f, -0.15f)},
                            {"Leg BR", Vec(0.07f, 0.15f, -0.15f)}})
        bone(name, at,
             Solid()
                 .Tube({0, 0.02f, 0}, {0, -0.12f, 0}, 0.036f, color)
                 .Ball({0, -0.12f, 0.015f}, {0.042f, 0.03f, 0.05f}, light));
    Solid tail;
    if (animal.isDog)
        tail.Tube({0, 0, 0}, {0, 0.15f, -0.08f}, 0.032f, 0.018f, color).Ball({0, 0.15f, -0.08f}, 0.022f, light);
    else
        tail.Tube({0, 0, 0}, {0, 0.07f, -0.12f}, 0.026f, color)
            .Tube({0, 0.07f, -0.12f}, {0, 0.24f, -0.13f}, 0.026f, 0.018f, color)
            .Ball({0, 0.24f, -0.13f}, 0.022f, light);
    bone("Tail", {0, 0.24f, -0.2f}, tail);
}
constexpr Color CAT = Color::Hex(0xF0A860FF), DOG = Color::Hex(0xB98A5EFF);

// Its places are named after the emote. They lie in a row, and all face the camera.
void Board(Thing& it, const Color& color, std::string_view emote) {
    it.Tube({0, 0, 0}, {0, 0.01f, 0}, 2.6f, color, 40).Ring({0, 0.01f, 0}, 2.55f, 0.04f, GOLD);
    for (int i = 0; i < 6; ++i) {
        it.Slab(Around(6, i, 1.8f, 0.012f), Outlines::Star(0.25f, 0.11f, 5), 0.004f, WHITE, {90, 0, 0});
        // The places go outwards in pairs: 1 and 2 are at -0.4 and 0.4, 3 and 4 at -1.2 and 1.2, 5
        // and 6 at -2 and 2. So two or four people who fill them in order stand centred.
        float fromMiddle = 0.4f + 0.8f * float(i / 2);
        it.Place(fmt::format("{}{}", emote, i + 1), {i % 2 ? fromMiddle : -fromMiddle, 0, 0});
    }
    it.Place("M_Dummy_Camera", {0, 0, 0});
}
void Brooch(Thing& it, const Color& color) {
    it.Slab({0, 0, 0.02f}, Outlines::Star(0.05f, 0.033f, 8), 0.012f, color)
        .Ball({0, 0, 0.03f}, {0.02f, 0.02f, 0.012f}, RED);
}
void SpeechBalloons(Thing& it, const Color& color) {
    it.Ball({0, 0.5f, 0}, {0.22f, 0.14f, 0.04f}, color).Tube({-0.06f, 0.4f, 0}, {-0.12f, 0.3f, 0}, 0.04f, 0, color);
    for (float x : {-0.08f, 0.f, 0.08f}) it.Ball({x, 0.5f, 0.04f}, 0.018f, INK);
}
void Lotion(Thing& it, const Color& color) {
    it.Tube({0, 0.3f, 0}, {0, 0.55f, 0}, 0.07f, color)
        .Tube({0, 0.55f, 0}, {0, 0.6f, 0}, 0.035f, WHITE)
        .Ball({0, 0.42f, 0.06f}, {0.04f, 0.04f, 0.02f}, GOLD);
}
void Parcel(Thing& it, const Color& color) {
    // The bands are 0.31 where the box is 0.3, so they stand out by 0.005 and do not share a face
    // with it, which would flicker.
    it.Box({0, 0.15f, 0}, {0.3f, 0.3f, 0.3f}, color)
        .Box({0, 0.15f, 0}, {0.06f, 0.31f, 0.31f}, WHITE)
        .Box({0, 0.15f, 0}, {0.31f, 0.31f, 0.06f}, WHITE);
    for (float side : {-1.f, 1.f}) it.Ball({side * 0.06f, 0.33f, 0}, {0.06f, 0.035f, 0.025f}, WHITE);
}

// The defaults at the end let a plain row stop after its colour. Rows are filled by position, so
// new fields belong at the end.
struct Entry {
    const char* words;  // in the name
    Maker make;
    Color color;            // unless the tables say another
    const char* bone = "";  // the same
    // Only looked at when neither the order nor the row names a bone.
    bool isCreature = false;
};
// Words may be found anywhere in a name, so short ones turn up inside others: "ring" is also in
// "earrings", which wins there by 8 letters to 4. Check a new row against existing names for this.
// Row order matters only between matches of equal length, where the first stays. Makers are plain
// function pointers, so the lambdas here cannot capture anything.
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
    {"staraura", Whirl, GOLD, "Bip01 Footsteps"},
    {"moonaura", Whirl, Color::Hex(0xA9B8FFFF), "Bip01 Footsteps"},
    {"scooter", Scooter, ROSE},
    {"tandem", Tandem, WATER},
    {"desk_with_flowers", FlowerDesk, VIOLET},
    {"team_desk", TeamDesk, VIOLET},
    {"desk", Desk, VIOLET},
    {"kitten_egg",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.8f, false, false, true});
     },
     CAT, "", true},
    {"puppy_egg",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.8f, true, false, true});
     },
     DOG, "", true},
    {"kitten",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.75f, false, false});
     },
     CAT, "", true},
    {"young_cat",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.95f, false, false});
     },
     CAT, "", true},
    {"royal_cat",
     [](Thing& it, const Color& c) {
         Pet(it, c, {1.1f, false, true});
     },
     CAT, "", true},
    {"puppy",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.75f, true, false});
     },
     DOG, "", true},
    {"young_dog",
     [](Thing& it, const Color& c) {
         Pet(it, c, {0.95f, true, false});
     },
     DOG, "", true},
    {"royal_dog",
     [](Thing& it, const Color& c) {
         Pet(it, c, {1.1f, true, true});
     },
     DOG, "", true},
    {"group_circledance", [](Thing& it, const Color& c) { Board(it, c, "CircleDance"); }, VIOLET},
    {"group_groupbow", [](Thing& it, const Color& c) { Board(it, c, "GroupBow"); }, ROSE},
    {"bus", Bus, GOLD},
    {"carpet", Carpet, RED},
    {"lantern", Lantern, GOLD},
    {"bench", Bench, WOOD},
    {"microphone", Microphone, BLACK},
    {"bouquet", Bouquet, RED},
    {"cat_ears", CatEars, CAT},
    {"mood_signs", Moods, GOLD},
    {"brooch", Brooch, GOLD},
    {"balloons", SpeechBalloons, WHITE},
    {"sun_tan", Lotion, GOLD},
};

// The longest match tells most: a desk with flowers is no plain desk.
Entry EntryOf(const std::string& name) {
    // The empty words have length 0, so any match beats them. If nothing matches, a parcel
    // remains, in a colour taken from the name.
    Entry best{"", Parcel, Palette::For(name)};
    for (const Entry& entry : ENTRIES)
        if (name.find(entry.words) != name.npos && std::strlen(entry.words) > std::strlen(best.words)) best = entry;
    return best;
}

Thing MakeThing(const AssetOrder& order) {
    Entry entry = EntryOf(order.name);
    Thing thing;
    // An order's own colour is looked up first, or else its name; the row's colour is handed along
    // as the fallback. Some makers, such as Moustache, ignore the colour they get.
    entry.make(thing, Palette::Of(order.Fact("color").empty() ? order.name : order.Fact("color"), entry.color));
    return thing;
}

}  // namespace

bool Props::Has(const AssetOrder& order) {
    // The table is not asked, so a name that starts with "acc_" but matches no row still counts,
    // and comes out as a parcel.
    return order.name.starts_with("acc_") || order.name.ends_with("_mount");
}

Solid Props::Make(const AssetOrder& order) {
    // Merges the parts into one solid for callers that want the shape without a file.
    return MakeThing(order).Whole();
}

void Makers::Prop(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    // Bones in the order go before the row's own. Either may list several, divided by '|'.
    std::string bones = order.Fact("bones").empty() ? EntryOf(order.name).bone : order.Fact("bones");
    // The order of the cases matters: anything with a bone is worn, even if its row is marked as a
    // creature. What is neither worn nor a creature stands by itself.
    if (!bones.empty())
        MakeThing(order).AddWorn(model, Text::Split(bones, '|'));
    else if (EntryOf(order.name).isCreature)
        MakeThing(order).AddCreature(model);
    else
        MakeThing(order).AddStanding(model);
    ItemWorks::Pack(order, model.Write(), bundle);
}
