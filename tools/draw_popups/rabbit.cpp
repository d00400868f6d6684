/*
 * Paints the rabbit in one of its poses, for the loading screen, the notice and the film. The pose
 * sets three movements: the lean of the whole figure about its feet, the lag of the ears and a
 * small hop of head and body. Parts are placed as if upright and turned only when filled, so they
 * keep together.
 */
#include "pictures.h"

using namespace Shapes;

// A round rabbit with headphones that sways to one side: 0 stands upright, 4 leans most.
Image Rabbit(int pose) {
    Canvas canvas(320, 300);
    // The hop rises and falls within the poses: about 0, 2.2, 3, 2 and -0.2 pixels for 0 to 4.
    float lean = -5.5f * float(pose), lag = -4.f * float(pose), hop = pose == 0 ? 0 : 3 * std::sin(float(pose) * 0.8f);
    glm::vec2 foot(0, -110);
    auto turned = [&](Canvas::Distance shape) { return Turned(std::move(shape), foot, lean); };
    auto fill = [&](const Canvas::Distance& shape, uint32_t color) { canvas.Fill(turned(shape), Color::Hex(color)); };
    // Filled directly and not through fill, so the shadow stays flat on the ground while the
    // rabbit leans.
    canvas.Fill(Ellipse({0, -120}, {66, 11}), Color::Hex(0x2B1B4D55), 10);
    glm::vec2 head(0, 8 + hop), body(0, -70 + hop);
    // Turned about its own root first, then with the whole body. The right ear gets half the lag
    // on top: at pose 4, -24 degrees against -16 for the left.
    auto ear = [&](float side, float extra) {
        return Turned(Ellipse(head + glm::vec2(side * 30, 84), {15, 46}, -side * 8), head + glm::vec2(side * 26, 44),
                      lag + extra);
    };
    auto outline = [&](const Canvas::Distance& shape) { fill(Grown(shape, 3.5f), INK); };
    auto feet = Any({Ellipse({-26, -108}, {24, 13}), Ellipse({26, -108}, {24, 13})});
    auto arms = Any({Lines({body + glm::vec2(-40, 14), body + glm::vec2(-70, 26 + 7 * float(pose))}, 22),
                     Lines({body + glm::vec2(40, 14), body + glm::vec2(70, 34 - 8 * float(pose))}, 22)});
    auto trunk = Ellipse(body, {48, 44}), face = Ellipse(head, {66, 56});
    auto ears = Any({ear(-1, 0), ear(1, lag / 2)});
    // The parts are joined before they grow, so ink surrounds the whole figure and no line is
    // drawn where they meet. It must come before the colours, which cover its inside.
    outline(Any({feet, arms, trunk, face, ears}));
    fill(Any({feet, arms, ears}), 0xF6F1FFFF);
    fill(Any({Grown(ear(-1, 0), -8), Grown(ear(1, lag / 2), -8)}), 0xFFB3CFFF);
    fill(trunk, 0xFF8FB8FF);
    fill(Star(body + glm::vec2(0, -2), 17, 8, 5), 0xFFE59AFF);
    fill(face, 0xFFFFFFFF);
    // Headphones.
    std::vector<glm::vec2> band;
    for (int i = 0; i <= 16; ++i) {
        float angle = glm::radians(20 + 140 * float(i) / 16);
        band.push_back(head + glm::vec2(70 * std::cos(angle), 62 * std::sin(angle)));
    }
    fill(Lines(band, 11), 0x5B2FC9FF);
    auto shells = Any({Ellipse(head + glm::vec2(-68, 6), {15, 24}), Ellipse(head + glm::vec2(68, 6), {15, 24})});
    fill(Grown(shells, 3), INK);
    fill(shells, 0x8B5CF6FF);
    // A happy face.
    for (float side : {-1.f, 1.f}) {
        glm::vec2 eye = head + glm::vec2(side * 25, 4);
        fill(Lines({eye + glm::vec2(-8, -3), eye + glm::vec2(0, 5), eye + glm::vec2(8, -3)}, 5), INK);
        fill(Ellipse(head + glm::vec2(side * 42, -14), {10, 6}), 0xFFB3CFFF);
    }
    fill(Ellipse(head + glm::vec2(0, -8), {5, 3.5f}), 0xFF6F9FFF);
    fill(Lines({head + glm::vec2(-9, -15), head + glm::vec2(0, -21), head + glm::vec2(9, -15)}, 4), INK);
    return canvas.Picture();
}
