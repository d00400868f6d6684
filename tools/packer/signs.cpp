/*
 * Draws small square pictures for items and modes, picked by the words in their names. FindSign
 * splits a name at underscores and looks the words up in a table of drawing functions and colours.
 * Draw hands the chosen function a fresh Pen, whose calls chain and paint straight onto its
 * canvas, so what comes later covers what came before. A name without a known word gets the
 * parcel, and Has tells beforehand whether that would happen.
 */
#include "packer/signs.h"

#include "draw_popups/canvas.h"
#include "packer/palette.h"
#include "platform/device/text.h"

using namespace Palette;
using glm::vec2;

namespace {

// Draws into a square of 100 units; y runs upward. What is drawn has a little light from above.
class Pen {
public:
    // Enlarges each shape by SCALE about the origin. The point is divided before the distance is
    // asked for and the distance multiplied after, so it stays a true length on the canvas. A disc
    // of radius 10 reports 0 at 11.8, and 1.18 one unit of the shape further out.
    Pen& Fill(const Canvas::Distance& shape, const Color& color) {
        m_canvas.Fill([&](vec2 p) { return shape(p / SCALE) * SCALE; }, Mix(color, WHITE, 0.22f),
                      Mix(color, INK, 0.16f));
        return *this;
    }
    Pen& Disc(vec2 at, float radius, const Color& color) { return Fill(Shapes::Disc(at, radius), color); }
    Pen& Oval(vec2 at, vec2 radii, const Color& color, float turn = 0) {
        return Fill(Shapes::Ellipse(at, radii, turn), color);
    }
    Pen& Box(vec2 at, vec2 half, float round, const Color& color) { return Fill(Shapes::Box(at, half, round), color); }
    // Turns the box about its own centre, in degrees. Whatever should lie on a tilted box has to
    // be placed to match by hand.
    Pen& Tilted(vec2 at, vec2 half, float round, float turn, const Color& color) {
        return Fill(Shapes::Turned(Shapes::Box(at, half, round), at, turn), color);
    }
    Pen& Line(std::vector<vec2> points, float width, const Color& color) {
        return Fill(Shapes::Lines(std::move(points), width), color);
    }
    Pen& Star(vec2 at, float outer, float inner, int tips, const Color& color) {
        return Fill(Shapes::Star(at, outer, inner, tips), color);
    }
    Pen& Ring(vec2 at, float radius, float width, const Color& color) {
        // The width is shared by both sides of the radius: 16 with a width of 9 fills from 11.5 to
        // 20.5.
        return Fill([=](vec2 p) { return std::abs(glm::length(p - at) - radius) - width / 2; }, color);
    }
    // A closed shape by its corners.
    Pen& Shape(std::vector<vec2> points, const Color& color, float round = 2) {
        // Counts the edges crossed on the way from p to the right; an odd count means inside,
        // whichever way round the corners are listed. The last corner pairs with the first through
        // k. An edge with both ends at one height never passes the first test, so the height
        // difference in the division is not zero.
        auto inside = [points](vec2 p) {
            bool isIn = false;
            for (size_t i = 0, k = points.size() - 1; i < points.size(); k = i++)
                if ((points[i].y > p.y) != (points[k].y > p.y) &&
                    p.x < (points[k].x - points[i].x) * (p.y - points[i].y) / (points[k].y - points[i].y) + points[i].x)
                    isIn = !isIn;
            return isIn;
        };
        // Lines leaves a path open, so the first corner is repeated at the end. There must be at
        // least one corner to take it from.
        std::vector<vec2> outline = points;
        outline.push_back(points[0]);
        // The distance to the outline turns negative inside, and taking off round pushes the edge
        // outwards by that much. The tip of Arrow at -38 with a round of 3 reaches -41. Zero
        // leaves the corners where they are.
        return Fill([=, edge = Shapes::Lines(outline, 0)](vec2 p) { return (inside(p) ? -edge(p) : edge(p)) - round; },
                    color);
    }
    // Two discs make the lobes and a square on its corner the point, joined before filling so that
    // the heart is shaded as one shape. A size of 40 reaches 39.6 to either side, as 0.47 and 0.52
    // add up to 0.99.
    Pen& Heart(vec2 at, float size, const Color& color) {
        return Fill(
            Shapes::Any({Shapes::Disc(at + vec2(-0.47f, 0.3f) * size, 0.52f * size),
                         Shapes::Disc(at + vec2(0.47f, 0.3f) * size, 0.52f * size),
                         Shapes::Turned(Shapes::Box(at + vec2(0, -0.12f) * size, vec2(0.62f) * size, 0.1f * size),
                                        at + vec2(0, -0.12f) * size, 45)}),
            color);
    }
    // Size is half the width. The lighter, smaller facet has to follow the body, and the bright
    // line across the widest level, at 0.25 of size, comes last over both.
    Pen& Gem(vec2 at, float size, const Color& color) {
        Shape({at + vec2(-1, 0.25f) * size, at + vec2(-0.55f, 0.75f) * size, at + vec2(0.55f, 0.75f) * size,
               at + vec2(1, 0.25f) * size, at + vec2(0, -0.95f) * size},
              color);
        Shape({at + vec2(-0.45f, 0.25f) * size, at + vec2(-0.25f, 0.65f) * size, at + vec2(0.25f, 0.65f) * size,
               at + vec2(0.45f, 0.25f) * size, at + vec2(0, -0.7f) * size},
              Mix(color, WHITE, 0.35f), 0);
        return Line({at + vec2(-1, 0.25f) * size, at + vec2(1, 0.25f) * size}, 1.5f, Mix(color, WHITE, 0.6f));
    }
    // Stands on foot: the body's centre and upward radius are both 0.42 of size, so it ends
    // exactly there. With the head the figure is 1.26 times size tall, and a size of 46 gives
    // 57.96.
    Pen& Person(vec2 foot, float size, const Color& color) {
        Oval(foot + vec2(0, 0.42f) * size, vec2(0.3f, 0.42f) * size, color);
        return Disc(foot + vec2(0, 1) * size, 0.26f * size, SKIN);
    }
    const Image& Picture() const { return m_canvas.Picture(); }

private:
    // Coordinates near 42 end up near 50, the edge of the square, as 42 times 1.18 is 49.56.
    static constexpr float SCALE = 1.18f;
    Canvas m_canvas{128, 128};
};

using Drawer = void (*)(Pen& pen, const Color& color);

// The ribbon is two strips with the centres and half heights of box and lid, so it covers both
// exactly; whoever moves one must move its strip.
void Parcel(Pen& pen, const Color& c) {
    pen.Box({0, -8}, {34, 28}, 5, c)
        .Box({0, 14}, {38, 9}, 4, Mix(c, WHITE, 0.2f))
        .Box({0, -8}, {6, 28}, 0, WHITE)
        .Box({0, 14}, {6, 9}, 0, WHITE)
        .Oval({-12, 30}, {13, 8}, WHITE, 25)
        .Oval({12, 30}, {13, 8}, WHITE, -25)
        .Disc({0, 25}, 6, WHITE);
}
// The shaft starts about 16.3 from the ring's centre, in the middle of its band, so the two join
// without a gap.
void Key(Pen& pen, const Color& c) {
    pen.Ring({-14, 18}, 16, 9, c)
        .Line({{-3, 6}, {26, -26}}, 9, c)
        .Line({{14, -13}, {25, -4}}, 8, c)
        .Line({{24, -24}, {35, -14}}, 8, c);
}
// The body reaches up to 6 and the lid down to -4; the white band from -2 to 6 goes over that
// overlap, and the lock over the band.
void Chest(Pen& pen, const Color& c) {
    pen.Box({0, 14}, {38, 18}, 14, c)
        .Box({0, -14}, {38, 20}, 4, Mix(c, WOOD, 0.5f))
        .Box({0, 2}, {40, 4}, 1, WHITE)
        .Box({0, 0}, {8, 10}, 3, GOLD)
        .Disc({0, 2}, 3, INK);
}
// The line and the notch are set by hand for a tilt of 18 degrees: the middle of the left edge
// moves from (-40, 0) to about (-38, -12), where the notch sits. A new tilt needs new points.
void Ticket(Pen& pen, const Color& c) {
    pen.Tilted({0, 0}, {40, 22}, 5, 18, c)
        .Line({{10, 24}, {16, 2}, {22, -18}}, 2, WHITE)
        .Star({-12, -4}, 15, 7, 5, WHITE)
        .Disc({-40, -13}, 6, Mix(c, INK, 0.3f));
}
// The third line stops at 6 to leave room for the seal at the lower right. The sheet has a fixed
// colour, so the given one shows on the two rods.
void Scroll(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {27, 34}, 3, Color::Hex(0xFBEFD2FF))
        .Box({0, 34}, {34, 7}, 7, c)
        .Box({0, -34}, {34, 7}, 7, c)
        .Line({{-15, 16}, {15, 16}}, 4, STONE)
        .Line({{-15, 4}, {15, 4}}, 4, STONE)
        .Line({{-15, -8}, {6, -8}}, 4, STONE)
        .Disc({12, -18}, 7, RED);
}
// A drawing whose colour parameter has no name paints in fixed colours, and the colour in its row
// of the table changes nothing. The parameter stays because Drawer asks for it.
void Blueprint(Pen& pen, const Color&) {
    pen.Tilted({0, 0}, {38, 30}, 4, -8, Color::Hex(0x3F6FD8FF))
        .Ring({-8, -2}, 14, 3, WHITE)
        .Line({{8, 16}, {26, 14}}, 3, WHITE)
        .Line({{8, 6}, {26, 4}}, 3, WHITE)
        .Line({{-8, -2}, {6, 10}}, 3, WHITE)
        .Oval({-34, 4}, {6, 31}, Color::Hex(0x6C93EAFF), -8);
}
void Letter(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {40, 27}, 4, Mix(c, WHITE, 0.7f))
        .Line({{-38, 24}, {0, -4}, {38, 24}}, 4, Mix(c, INK, 0.1f))
        .Heart({0, -4}, 11, RED);
}
// The pages have the cover's size, moved 4 to the right and 2 down, and are drawn first, so a
// white rim shows along those two sides.
void Book(Pen& pen, const Color& c) {
    pen.Box({2, -2}, {30, 38}, 4, WHITE)
        .Box({-2, 0}, {30, 38}, 4, c)
        .Box({-26, 0}, {6, 38}, 3, Mix(c, INK, 0.3f))
        .Star({4, 6}, 16, 7, 5, GOLD)
        .Line({{-10, -20}, {18, -20}}, 4, WHITE);
}
void Tag(Pen& pen, const Color& c) {
    pen.Shape({{-38, 0}, {-20, 20}, {36, 20}, {36, -20}, {-20, -20}}, c, 4)
        .Disc({-20, 0}, 6, WHITE)
        .Line({{-4, 7}, {26, 7}}, 5, WHITE)
        .Line({{-4, -7}, {16, -7}}, 5, WHITE);
}
void Horn(Pen& pen, const Color& c) {
    pen.Shape({{-26, 8}, {22, 32}, {22, -28}, {-26, -8}}, c, 4)
        .Box({-30, 0}, {8, 11}, 4, WHITE)
        .Line({{-16, -12}, {-10, -32}}, 9, Mix(c, INK, 0.2f))
        .Line({{32, 16}, {42, 22}}, 4, GOLD)
        .Line({{34, 2}, {46, 2}}, 4, GOLD)
        .Line({{32, -12}, {42, -18}}, 4, GOLD);
}
void Hat(Pen& pen, const Color& c) {
    pen.Shape({{-24, -12}, {-8, 38}, {20, 26}, {24, -12}}, c, 5)
        .Oval({0, -16}, {42, 11}, Mix(c, INK, 0.1f))
        .Line({{-23, -6}, {23, -6}}, 8, GOLD);
}
void Carrot(Pen& pen, const Color&) {
    pen.Shape({{-8, 22}, {18, 14}, {-22, -38}}, Color::Hex(0xF58A3BFF), 7)
        .Oval({8, 32}, {5, 14}, LEAF, -20)
        .Oval({18, 28}, {5, 14}, LEAF, -50)
        .Oval({-4, 33}, {5, 13}, LEAF, 10)
        .Line({{-4, 6}, {4, 3}}, 3, GOLD)
        .Line({{-12, -10}, {-4, -13}}, 3, GOLD);
}
// The corners of the triangle average to x = 0, which balances it in the disc though it reaches
// further right than left.
void Play(Pen& pen, const Color& c) {
    pen.Disc({0, 0}, 38, c).Shape({{-10, 17}, {-10, -17}, {20, 0}}, WHITE, 3);
}
void Again(Pen& pen, const Color& c) {
    std::vector<vec2> arc;
    // Sine for x and cosine for y run clockwise from the top. The angle goes from 1.1 to 5.9
    // radians, ending near (-10, 25), and the arrowhead carries on from there to the right.
    // Changing the step or the count means moving the head.
    for (int i = 0; i <= 20; ++i)
        arc.push_back(27.f * vec2(std::sin(1.1f + 0.24f * float(i)), std::cos(1.1f + 0.24f * float(i))));
    pen.Line(arc, 11, c).Shape({{-4, 42}, {-4, 12}, {22, 27}}, c, 2);
}
// A line stays open unless its first point is repeated, as it is here for the shoulders.
void Hanger(Pen& pen, const Color& c) {
    pen.Line({{0, 16}, {0, 24}, {8, 30}, {2, 36}, {-6, 32}}, 5, STONE)
        .Line({{0, 14}, {-38, -14}, {38, -14}, {0, 14}}, 8, c);
}
void Closet(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {34, 40}, 4, c)
        .Box({-16, 2}, {14, 34}, 2, Mix(c, WHITE, 0.3f))
        .Box({16, 2}, {14, 34}, 2, Mix(c, WHITE, 0.3f))
        .Disc({-5, 0}, 3, GOLD)
        .Disc({5, 0}, 3, GOLD)
        .Star({0, 36}, 11, 5, 5, GOLD);
}
void Bell(Pen& pen, const Color& c) {
    pen.Disc({0, -28}, 8, Mix(c, INK, 0.3f))
        .Shape({{-28, -20}, {-18, 14}, {0, 28}, {18, 14}, {28, -20}}, c, 5)
        .Box({0, -22}, {36, 5}, 5, c)
        .Disc({0, 34}, 6, c);
}
// The white end lies about 22 from the coloured box's centre along the same 35 degree slant. Both
// boxes turn about their own centres, so their positions have to carry the alignment.
void Eraser(Pen& pen, const Color& c) {
    pen.Tilted({4, 4}, {32, 16}, 6, 35, c)
        .Tilted({-14, -9}, {11, 16}, 5, 35, WHITE)
        .Line({{-36, -34}, {30, -34}}, 4, STONE);
}
// The fold uses the two corners where the sheet is cut, (14, 38) and (28, 24), and must move with
// them.
void Page(Pen& pen, const Color& c) {
    pen.Shape({{-26, 38}, {14, 38}, {28, 24}, {28, -38}, {-26, -38}}, WHITE, 3)
        .Shape({{14, 38}, {14, 24}, {28, 24}}, STONE, 1)
        .Line({{-14, 16}, {16, 16}}, 5, c)
        .Line({{-14, 2}, {16, 2}}, 5, c)
        .Line({{-14, -12}, {8, -12}}, 5, c);
}
void Room(Pen& pen, const Color& c) {
    pen.Box({0, -10}, {28, 24}, 2, Mix(c, WHITE, 0.55f))
        .Shape({{-38, 10}, {0, 40}, {38, 10}}, c, 3)
        .Box({0, -18}, {8, 16}, 2, WOOD)
        .Box({-18, -6}, {6, 6}, 1, GOLD)
        .Box({18, -6}, {6, 6}, 1, GOLD);
}
void Bone(Pen& pen, const Color& c) {
    pen.Line({{-18, -18}, {18, 18}}, 15, c);
    // The factor of -1 mirrors the knobs through the centre, giving (27, 14) and (14, 27) at one
    // end and their negatives at the other.
    for (float s : {-1.f, 1.f}) pen.Disc(vec2(27, 14) * s, 11, c).Disc(vec2(14, 27) * s, 11, c);
}
void Tub(Pen& pen, const Color& c) {
    pen.Shape({{-38, 2}, {-28, -30}, {28, -30}, {38, 2}}, WHITE, 5).Box({0, 4}, {42, 5}, 5, c);
    // The remainder sends the bubbles up in steps, at heights of 14, 22 and 30 with radii of 10, 8
    // and 6, and then starts over.
    for (int i = 0; i < 6; ++i)
        pen.Disc({-26 + 10.f * float(i), 14 + 8 * float(i % 3)}, 10 - float(i % 3) * 2, Color::Hex(0xCFEBFAFF));
}
void Jewel(Pen& pen, const Color& c) {
    pen.Gem({0, 4}, 38, c).Star({26, 28}, 11, 2.5f, 4, WHITE);
}
void Bowl(Pen& pen, const Color& c) {
    for (int i = 0; i < 5; ++i) pen.Disc({-22 + 11.f * float(i), 8 + 6 * float(i % 2)}, 10, WOOD);
    pen.Shape({{-38, 4}, {-26, -28}, {26, -28}, {38, 4}}, c, 4).Heart({0, -14}, 9, WHITE);
}
void Fish(Pen& pen, const Color& c) {
    pen.Shape({{18, 0}, {42, 20}, {36, 0}, {42, -20}}, Mix(c, INK, 0.15f), 3)
        .Oval({-6, 0}, {32, 20}, c)
        .Disc({-22, 5}, 5, WHITE)
        .Disc({-23, 5}, 2.5f, INK)
        .Line({{-8, 12}, {-4, 0}, {-8, -12}}, 3, WHITE);
}
void Bottle(Pen& pen, const Color& c) {
    pen.Box({0, -10}, {22, 30}, 10, c)
        .Box({0, 26}, {8, 10}, 2, WHITE)
        .Box({0, 36}, {12, 5}, 2, INK)
        .Box({0, -10}, {16, 14}, 3, WHITE)
        .Heart({0, -11}, 8, ROSE);
}
void Soap(Pen& pen, const Color& c) {
    pen.Box({0, -10}, {36, 20}, 14, c)
        .Box({0, -8}, {24, 10}, 8, Mix(c, WHITE, 0.5f))
        .Disc({-16, 20}, 11, Color::Hex(0xCFEBFAFF))
        .Disc({6, 26}, 15, Color::Hex(0xDDF2FCFF))
        .Disc({24, 14}, 8, Color::Hex(0xCFEBFAFF));
}
// The cloud is painted over the top of the bolt, which then seems to come out from behind it.
void Storm(Pen& pen, const Color&) {
    pen.Shape({{4, 4}, {-12, -16}, {0, -16}, {-8, -40}, {20, -8}, {6, -8}, {14, 4}}, GOLD, 1)
        .Disc({-18, 12}, 17, STONE)
        .Disc({4, 22}, 21, STONE)
        .Disc({24, 10}, 15, STONE)
        .Box({2, 4}, {34, 10}, 10, STONE);
}
void Crate(Pen& pen, const Color&) {
    pen.Box({0, 0}, {36, 34}, 3, WOOD)
        .Box({0, 0}, {27, 25}, 1, Mix(WOOD, WHITE, 0.25f))
        .Line({{-26, 24}, {26, -24}}, 8, WOOD)
        .Line({{-26, -24}, {26, 24}}, 8, WOOD);
}
// Each stem stands 11 to the right of its head's centre, and the slanting beam starts and ends at
// the tops of the stems. A head that moves must take its stem and its end of the beam along.
void Note(Pen& pen, const Color& c) {
    pen.Oval({-16, -22}, {14, 10}, c, 20)
        .Oval({22, -14}, {14, 10}, c, 20)
        .Line({{-5, -20}, {-5, 24}}, 6, c)
        .Line({{33, -12}, {33, 32}}, 6, c)
        .Line({{-5, 24}, {33, 32}}, 12, c);
}
void Whale(Pen& pen, const Color&) {
    pen.Oval({-4, -6}, {36, 24}, WATER)
        .Oval({-8, -16}, {28, 13}, WHITE)
        .Shape({{24, 0}, {44, 24}, {30, 20}, {22, 30}}, WATER, 3)
        .Disc({-24, 0}, 4, INK)
        .Line({{-8, 20}, {-8, 32}, {-18, 38}}, 5, SNOW)
        .Line({{-8, 32}, {2, 38}}, 5, SNOW);
}
void Bucket(Pen& pen, const Color& c) {
    pen.Shape({{-28, 16}, {-22, -34}, {22, -34}, {28, 16}}, SILVER, 3)
        .Oval({0, 17}, {30, 9}, c)
        .Line({{-16, 14}, {-16, -10}}, 10, c)
        .Line({{6, 12}, {6, -2}}, 8, c)
        .Line({{-30, 18}, {-18, 38}, {18, 38}, {30, 18}}, 4, STONE);
}
void Jar(Pen& pen, const Color& c) {
    pen.Box({0, -8}, {26, 28}, 9, Color::Hex(0xDDF0F7FF))
        .Shape({{-20, -28}, {20, -28}, {20, -2}, {2, 8}, {-20, -4}}, c, 2)
        .Box({0, 24}, {20, 7}, 3, WOOD)
        .Star({10, -16}, 7, 2, 4, WHITE);
}
void Button(Pen& pen, const Color& c) {
    pen.Disc({0, 0}, 36, c).Ring({0, 0}, 27, 4, Mix(c, INK, 0.25f));
    for (float x : {-9.f, 9.f})
        for (float y : {-9.f, 9.f}) pen.Disc({x, y}, 5, INK);
}
void Fabric(Pen& pen, const Color& c) {
    pen.Tilted({0, -10}, {36, 16}, 5, 6, Mix(c, INK, 0.15f)).Tilted({0, 6}, {36, 16}, 5, -4, c);
    for (int i = 0; i < 5; ++i) pen.Line({{-26 + 13.f * float(i), 18}, {-26 + 13.f * float(i), -4}}, 3, WHITE);
}
// Each ring lies 9 higher than the one before, a little lighter and on top of it. The loose end
// starts at (26, 14), within the last ring's band of 25 to 31 around (0, 8).
void Coil(Pen& pen, const Color& c) {
    for (int i = 0; i < 3; ++i) pen.Ring({0, -10 + 9.f * float(i)}, 28, 6, Mix(c, WHITE, 0.12f * float(i)));
    pen.Line({{26, 14}, {40, 32}}, 5, c);
}
void Feather(Pen& pen, const Color& c) {
    pen.Oval({4, 6}, {13, 38}, c, -35)
        .Line({{-30, -38}, {22, 32}}, 4, STONE)
        .Line({{2, 6}, {16, 2}}, 2, STONE)
        .Line({{8, 14}, {22, 10}}, 2, STONE);
}
void Bead(Pen& pen, const Color& c) {
    pen.Disc({0, 0}, 34, c).Oval({-11, 13}, {11, 7}, WHITE, 35).Oval({10, -12}, {12, 8}, Mix(c, VIOLET, 0.3f), 35);
}
void Leather(Pen& pen, const Color&) {
    pen.Shape({{-30, 30}, {-12, 24}, {12, 24}, {30, 30}, {24, 0}, {32, -28}, {0, -20}, {-32, -28}, {-24, 0}}, WOOD, 5);
    // Six stitches, each 3 long and 8 from start to start, run from -20 to 23.
    for (int i = 0; i < 6; ++i) pen.Line({{-20 + 8.f * float(i), 13}, {-17 + 8.f * float(i), 13}}, 3, GOLD);
}
void Bow(Pen& pen, const Color& c) {
    pen.Line({{-4, -4}, {-18, -36}}, 11, Mix(c, INK, 0.1f))
        .Line({{4, -4}, {18, -36}}, 11, Mix(c, INK, 0.1f))
        .Oval({-22, 12}, {21, 14}, c, -15)
        .Oval({22, 12}, {21, 14}, c, 15)
        .Disc({0, 8}, 10, Mix(c, WHITE, 0.2f));
}
void Spool(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {22, 26}, 4, c).Box({0, 30}, {30, 6}, 4, WOOD).Box({0, -30}, {30, 6}, 4, WOOD);
    for (int i = 0; i < 5; ++i)
        pen.Line({{-20, -18 + 9.f * float(i)}, {20, -15 + 9.f * float(i)}}, 2, Mix(c, INK, 0.25f));
    pen.Line({{20, 10}, {38, 0}, {34, -26}}, 3, c);
}
void Flowers(Pen& pen, const Color&) {
    // All stalks are drawn before the first blossom, so none crosses a neighbour's flower, and the
    // paper comes last to hide where they meet at (0, -30).
    for (int i = 0; i < 5; ++i) pen.Line({{0, -30}, {-28 + 14.f * float(i), 12}}, 3, LEAF);
    for (int i = 0; i < 5; ++i)
        pen.Star({-28 + 14.f * float(i), 16 + 10 * float(i % 2)}, 15, 8, 6, i % 2 ? ROSE : RED)
            .Disc({-28 + 14.f * float(i), 16 + 10 * float(i % 2)}, 4, GOLD);
    pen.Shape({{-22, -6}, {22, -6}, {5, -42}, {-5, -42}}, WHITE, 2)
        .Oval({-8, -22}, {9, 5}, VIOLET, -20)
        .Oval({8, -22}, {9, 5}, VIOLET, 20);
}
void Sweets(Pen& pen, const Color&) {
    pen.Heart({0, -2}, 40, RED).Heart({0, -2}, 33, ROSE);
    for (vec2 p : {vec2(-16, 8), vec2(0, 2), vec2(16, 8), vec2(-8, -12), vec2(8, -12)})
        pen.Disc(p, 7, Color::Hex(0x7A4A33FF));
}
// The top of the band reaches 21 and the stone's lower tip about 10, so the stone sits over the
// metal. Only the metal takes the given colour.
void WeddingRing(Pen& pen, const Color& c) {
    pen.Ring({0, -8}, 25, 8, c).Gem({0, 26}, 15, Color::Hex(0x9BE0F5FF));
}
void Landscape(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {42, 34}, 6, WHITE)
        .Box({0, 0}, {38, 30}, 4, Mix(c, WATER, 0.5f))
        .Disc({18, 14}, 8, GOLD)
        .Shape({{-36, -28}, {-12, 6}, {6, -14}, {16, -2}, {36, -28}}, LEAF, 1);
}
// The sizes differ, so the heads end at about 24 and 21, which leaves the space above them for the
// heart.
void Couple(Pen& pen, const Color&) {
    pen.Person({-17, -34}, 46, WATER).Person({17, -34}, 44, ROSE).Heart({0, 34}, 10, RED);
}
void Pose(Pen& pen, const Color& c) {
    pen.Line({{-8, 2}, {-30, 26}}, 9, c)
        .Line({{8, 2}, {30, 26}}, 9, c)
        .Line({{-6, -16}, {-14, -40}}, 10, INK)
        .Line({{6, -16}, {14, -40}}, 10, INK)
        .Oval({0, -4}, {15, 20}, c)
        .Disc({0, 26}, 14, SKIN);
}
void Flag(Pen& pen, const Color& c) {
    pen.Line({{-28, 40}, {-28, -40}}, 6, WOOD)
        .Shape({{-24, 36}, {34, 30}, {22, 14}, {34, -4}, {-24, 0}}, c, 2)
        .Star({0, 16}, 11, 5, 5, WHITE);
}
// Walls, towers and door all end at -36, their common ground: -12 less 24, -4 less 32 and -22 less
// 14. Keep that when changing a height.
void Castle(Pen& pen, const Color&) {
    pen.Box({0, -12}, {30, 24}, 1, STONE)
        .Box({-28, -4}, {11, 32}, 1, STONE)
        .Box({28, -4}, {11, 32}, 1, STONE)
        .Shape({{-41, 28}, {-28, 46}, {-15, 28}}, RED, 1)
        .Shape({{41, 28}, {28, 46}, {15, 28}}, RED, 1)
        .Box({0, -22}, {9, 14}, 8, WOOD);
}
void List(Pen& pen, const Color& c) {
    pen.Box({0, 0}, {28, 38}, 4, WHITE).Box({0, 36}, {12, 6}, 3, c);
    // The tick and the line of a row both hang on one y, so another row takes just one more
    // number, 16 below the last.
    for (float y : {18.f, 2.f, -14.f})
        pen.Line({{-18, y}, {-14, y - 4}, {-8, y + 5}}, 4, LEAF).Line({{0, y}, {18, y}}, 5, STONE);
}
void Bomb(Pen& pen, const Color&) {
    pen.Disc({-4, -8}, 29, BLACK)
        .Line({{14, 14}, {24, 26}}, 7, STONE)
        .Star({30, 34}, 13, 5, 7, GOLD)
        .Oval({-14, 4}, {8, 5}, STONE, 40);
}
void Zombie(Pen& pen, const Color&) {
    pen.Box({0, 0}, {30, 34}, 14, Color::Hex(0x8FC07EFF))
        .Disc({-12, 6}, 9, WHITE)
        .Disc({13, 6}, 7, WHITE)
        .Disc({-11, 5}, 3, INK)
        .Disc({13, 5}, 3, INK)
        .Line({{-14, -16}, {-6, -12}, {2, -17}, {12, -12}}, 5, INK)
        .Line({{8, 32}, {14, 20}}, 3, INK)
        .Line({{6, 24}, {16, 28}}, 3, INK);
}
void Trophy(Pen& pen, const Color& c) {
    pen.Ring({-24, 16}, 12, 5, c)
        .Ring({24, 16}, 12, 5, c)
        .Shape({{-26, 34}, {26, 34}, {18, 2}, {0, -8}, {-18, 2}}, c, 3)
        .Box({0, -18}, {5, 12}, 1, c)
        .Box({0, -32}, {20, 6}, 2, WOOD)
        .Star({0, 16}, 12, 5, 5, WHITE);
}
// The stroke ends at -14, counting half its width, and the dot begins at -16.5, which leaves a gap
// of 2.5.
void Question(Pen& pen, const Color& c) {
    pen.Disc({0, 0}, 40, c)
        .Line({{-13, 12}, {-9, 22}, {2, 25}, {12, 19}, {13, 9}, {2, 0}, {1, -9}}, 10, WHITE)
        .Disc({1, -23}, 6.5f, WHITE);
}
void Snow(Pen& pen, const Color&) {
    for (int i = 0; i < 6; ++i) {
        // Six steps of 1.0472 radians, or 60 degrees, make the full turn. d points along the arm
        // and s across it; for i = 0 they are (0, 1) and (1, 0), and the barb runs through (11,
        // 24), (0, 16) and (-11, 24).
        float a = 1.0472f * float(i);
        vec2 d(std::sin(a), std::cos(a)), s(d.y, -d.x);
        pen.Line({{0, 0}, d * 38.f}, 7, Color::Hex(0x8FD0F2FF))
            .Line({d * 24.f + s * 11.f, d * 16.f, d * 24.f - s * 11.f}, 5, Color::Hex(0x8FD0F2FF));
    }
}
void Swords(Pen& pen, const Color&) {
    // The sign mirrors the sword left to right; the second one, with s = 1, lies on top where they
    // cross.
    for (float s : {-1.f, 1.f})
        pen.Line({{-26 * s, -26}, {28 * s, 30}}, 8, SILVER)
            .Line({{-26 * s, -10}, {-12 * s, -26}}, 7, GOLD)
            .Line({{-26 * s, -26}, {-34 * s, -35}}, 8, WOOD);
}
void Dice(Pen& pen, const Color&) {
    pen.Tilted({0, 0}, {28, 28}, 9, 14, WHITE);
    // The outer pips are quarter turns of one another about the centre, (9, 18) to (-18, 9) and
    // on, set askew to go with the tilted face.
    for (vec2 p : {vec2(0, 0), vec2(-18, 9), vec2(18, -9), vec2(-9, -18), vec2(9, 18)}) pen.Disc(p, 5, RED);
}
void Card(Pen& pen, const Color& c) {
    pen.Tilted({-8, 2}, {20, 30}, 4, 14, Mix(c, INK, 0.2f))
        .Tilted({8, -2}, {20, 30}, 4, -10, WHITE)
        .Heart({8, -2}, 11, RED);
}
void Coins(Pen& pen, const Color& c) {
    pen.Disc({-14, -14}, 22, Mix(c, INK, 0.2f))
        .Disc({8, 6}, 29, c)
        .Ring({8, 6}, 23, 3, Mix(c, WHITE, 0.5f))
        .Star({8, 6}, 15, 7, 5, Mix(c, WHITE, 0.6f));
}
void Cash(Pen& pen, const Color&) {
    pen.Gem({0, 2}, 40, Color::Hex(0xFF6FA5FF));
}
void StarSign(Pen& pen, const Color& c) {
    pen.Star({0, -2}, 42, 20, 5, c);
}
void HeartSign(Pen& pen, const Color&) {
    pen.Heart({0, -2}, 40, RED).Oval({-18, 14}, {8, 5}, WHITE, 35);
}
void Percent(Pen& pen, const Color& c) {
    pen.Star({0, 0}, 43, 35, 14, c)
        .Line({{-14, -18}, {14, 18}}, 6, WHITE)
        .Ring({-12, 12}, 6, 4, WHITE)
        .Ring({12, -12}, 6, 4, WHITE);
}
void Paw(Pen& pen, const Color& c) {
    pen.Oval({0, -14}, {22, 18}, c);
    for (vec2 p : {vec2(-28, 6), vec2(-11, 22), vec2(11, 22), vec2(28, 6)}) pen.Oval(p, {9, 12}, c);
}
void Sad(Pen& pen, const Color&) {
    pen.Disc({0, 0}, 38, STONE)
        .Disc({-13, 8}, 5, INK)
        .Disc({13, 8}, 5, INK)
        .Line({{-14, -20}, {0, -12}, {14, -20}}, 5, INK);
}
// The ribbons come first, so that the rosette covers their upper ends.
void Badge(Pen& pen, const Color& c) {
    pen.Line({{-8, -8}, {-16, -40}}, 13, RED)
        .Line({{8, -8}, {16, -40}}, 13, RED)
        .Star({0, 8}, 34, 28, 12, c)
        .Star({0, 8}, 17, 8, 5, WHITE);
}
void Arrow(Pen& pen, const Color& c) {
    pen.Shape({{-38, 0}, {-8, 28}, {-8, 12}, {36, 12}, {36, -12}, {-8, -12}, {-8, -28}}, c, 3);
}
void Hands(Pen& pen, const Color&) {
    pen.Tilted({-13, -6}, {11, 26}, 10, -16, SKIN)
        .Tilted({13, -6}, {11, 26}, 10, 16, SKIN)
        .Heart({0, 28}, 13, RED)
        .Box({-20, -34}, {13, 8}, 3, WATER)
        .Box({20, -34}, {13, 8}, 3, ROSE);
}
// The beams have an alpha of 0.7, so both show where they overlap in the middle. The dancer comes
// last, in front of them, with the feet at -22, just under the floor's top of -20.
void Stage(Pen& pen, const Color& c) {
    pen.Box({0, -28}, {42, 8}, 3, c)
        .Shape({{-30, 40}, {-18, 40}, {4, -20}, {-34, -20}}, GOLD.WithAlpha(0.7f), 0)
        .Shape({{30, 40}, {18, 40}, {-4, -20}, {34, -20}}, ROSE.WithAlpha(0.7f), 0)
        .Person({0, -22}, 32, VIOLET);
}
void Melon(Pen& pen, const Color&) {
    // Discs of 38, 32 and 28 leave a green rind of 6 and a white one of 4 around the red.
    pen.Disc({0, 0}, 38, Color::Hex(0x3F9B5BFF)).Disc({0, 0}, 32, WHITE).Disc({0, 0}, 28, RED);
    for (vec2 p : {vec2(-12, 8), vec2(10, 10), vec2(0, -4), vec2(-10, -14), vec2(13, -10)})
        pen.Oval(p, {2.5f, 4.5f}, INK);
}
// The head's oval goes over the ears and hides their lower corners.
void Cat(Pen& pen, const Color&) {
    Color c = Color::Hex(0xF0A860FF);
    pen.Shape({{-32, 38}, {-32, 6}, {-8, 22}}, c, 4)
        .Shape({{32, 38}, {32, 6}, {8, 22}}, c, 4)
        .Oval({0, -4}, {38, 31}, c)
        .Disc({-14, 2}, 5, INK)
        .Disc({14, 2}, 5, INK)
        .Oval({0, -9}, {5, 3.5f}, ROSE)
        .Line({{-9, -14}, {-4, -18}, {0, -14}, {4, -18}, {9, -14}}, 3, INK);
}
// The white bars mirror each other about the ring's centre at (0, 8): 25 and -9 both lie 17 away
// from it. Raising the ring means raising them all.
void Puddle(Pen& pen, const Color&) {
    pen.Oval({0, -14}, {42, 18}, WATER)
        .Ring({0, 8}, 24, 11, RED)
        .Line({{-17, 25}, {-10, 16}}, 11, WHITE)
        .Line({{17, 25}, {10, 16}}, 11, WHITE)
        .Line({{-17, -9}, {-10, 0}}, 11, WHITE)
        .Line({{17, -9}, {10, 0}}, 11, WHITE);
}

// One row of the table. The word must equal a whole part of the name; the colour is what Draw
// gives Palette::Of beside the name.
struct Sign {
    const char* word;
    Drawer draw;
    Color color;
};
// The last word of a name that stands here counts.
const Sign SIGNS[] = {
    {"key", Key, GOLD},
    {"treasure", Chest, WOOD},
    {"ticket", Ticket, ROSE},
    {"pass", Ticket, VIOLET},
    {"charter", Scroll, RED},
    {"handover", Scroll, VIOLET},
    {"blueprint", Blueprint, WATER},
    {"letter", Letter, ROSE},
    {"questbook", Book, VIOLET},
    {"change", Tag, WATER},
    {"tag", Tag, ROSE},
    {"shout", Horn, WATER},
    {"loud", Horn, RED},
    {"boast", Horn, GOLD},
    {"old", Horn, STONE},
    {"hat", Hat, RED},
    {"carrot", Carrot, GOLD},
    {"continue", Play, LEAF},
    {"replay", Again, WATER},
    {"recyclecoin", Again, LEAF},
    {"slot", Hanger, VIOLET},
    {"extension", Closet, WOOD},
    {"bell", Bell, GOLD},
    {"eraser", Eraser, ROSE},
    {"remover", Eraser, WATER},
    {"keeper", Badge, GOLD},
    {"page", Page, VIOLET},
    {"room", Room, RED},
    {"male", Pose, WATER},
    {"male3", Pose, LEAF},
    {"male4", Pose, VIOLET},
    {"female2", Pose, ROSE},
    {"female3", Pose, GOLD},
    {"female4", Pose, RED},
    {"biscuit", Bone, Color::Hex(0xE8C99AFF)},
    {"bath", Tub, WATER},
    {"crystal", Jewel, VIOLET},
    {"feast", Bowl, RED},
    {"fish", Fish, WATER},
    {"shampoo", Bottle, ROSE},
    {"soap", Soap, ROSE},
    {"storm", Storm, GOLD},
    {"up", Soap, WATER},
    {"warehouse", Crate, WOOD},
    {"song", Whale, WATER},
    {"whalecoin", Whale, WATER},
    {"package", Parcel, RED},
    {"box", Parcel, VIOLET},
    {"accessory", Parcel, ROSE},
    {"clothes", Parcel, WATER},
    {"set", Parcel, LEAF},
    {"coins", Coins, GOLD},
    {"badge", Badge, GOLD},
    {"level", Arrow, WATER},
    {"jewel", Jewel, VIOLET},
    {"paint", Bucket, ROSE},
    {"dust", Jar, ROSE},
    {"button", Button, ROSE},
    {"cloth", Fabric, ROSE},
    {"wire", Coil, GOLD},
    {"feather", Feather, WHITE},
    {"bead", Bead, WATER},
    {"leather", Leather, WOOD},
    {"ribbon", Bow, RED},
    {"thread", Spool, RED},
    {"flowers", Flowers, ROSE},
    {"chocolates", Sweets, RED},
    {"ring", WeddingRing, GOLD},
    {"harbour", Landscape, WATER},
    {"meadow", Landscape, LEAF},
    {"sky", Landscape, NIGHT},
    {"wall", Landscape, VIOLET},
    {"back", Couple, ROSE},
    {"side", Couple, ROSE},
    {"hug", Couple, ROSE},
    {"five", Hands, ROSE},
    {"hands", Hands, ROSE},
    {"dance", Pose, VIOLET},
    {"moonwalk", Pose, INK},
    {"somersault", Pose, RED},
    {"bow", Pose, LEAF},
    {"lean", Pose, WATER},
    {"greeting", Pose, GOLD},
    {"jump", Pose, RED},
    {"banner", Flag, RED},
    {"castle", Castle, STONE},
    {"house", Room, RED},
    {"call", List, VIOLET},
    {"card", Card, VIOLET},
    {"beaticon", Note, Color::Hex(0xB36AE8FF)},
    {"fambeat", Note, Color::Hex(0xF08A4BFF)},
    {"cashicon", Cash, ROSE},
    {"cash", Cash, ROSE},
    {"bonus", Cash, ROSE},
    {"famcash", Cash, ROSE},
    {"expicon", StarSign, LEAF},
    {"coupon", Percent, RED},
    {"quest", Percent, VIOLET},
    {"lovepointicon", HeartSign, RED},
    {"luckycoin", Coins, LEAF},
    {"goldicon", Coins, GOLD},
    {"fail", Sad, STONE},
    {"mscoin", Coins, VIOLET},
    {"tscoin", Coins, ROSE},
    {"arcadecoinicon", Coins, WATER},
    {"petcoin", Paw, WOOD},
    // Modes.
    {"classic", Play, VIOLET},
    {"classic2", Play, VIOLET},
    {"bubble", Note, WATER},
    {"bubble2", Note, WATER},
    {"individual", StarSign, GOLD},
    {"team", Flag, WATER},
    {"smtb", Stage, VIOLET},
    {"smtb", Stage, VIOLET},
    {"bomb", Bomb, BLACK},
    {"fambomb", Bomb, BLACK},
    {"meeting", HeartSign, RED},
    {"zombie", Zombie, LEAF},
    {"rank", Trophy, GOLD},
    {"ranking", Trophy, GOLD},
    {"title", Trophy, GOLD},
    {"challenge", Trophy, ROSE},
    {"quiz", Question, VIOLET},
    {"king", Question, VIOLET},
    {"iq", Question, WATER},
    {"tower", Question, WATER},
    {"rudevabridge", Question, LEAF},
    {"chance", Question, ROSE},
    {"monster", Zombie, RED},
    {"explorer", Swords, SILVER},
    {"ruzizoz", Swords, SILVER},
    {"zodarazo", Swords, SILVER},
    {"frozen", Snow, WATER},
    {"survival", Snow, WATER},
    {"figure", WeddingRing, SILVER},
    {"mole", Bell, WOOD},
    {"hammer", Bell, WOOD},
    {"fighter", Swords, SILVER},
    {"poolparty", Puddle, WATER},
    {"pool", Puddle, WATER},
    {"liar", Card, RED},
    {"liargame", Card, RED},
    {"dice", Dice, RED},
    {"yut", Dice, WOOD},
    {"zoo", Cat, WOOD},
    {"cat", Cat, WOOD},
    {"jelly", Cat, WOOD},
    {"suika", Melon, RED},
    {"whale", Whale, WATER},
    {"talkroom", Letter, WATER},
    {"npc", Stage, ROSE},
    {"arcade", Coins, WATER},
    {"spectrum", StarSign, VIOLET},
    {"runner", Arrow, RED},
    {"prison", List, STONE},
    {"raid", Swords, SILVER},
    {"story", Book, VIOLET},
    {"versus", Swords, SILVER},
    {"couple", Couple, ROSE},
    {"exp", StarSign, LEAF},
    {"fam", Flag, RED},
    {"market", Crate, WOOD},
    {"pet", Paw, WOOD},
    {"private", Room, RED},
    {"bonuscash", Cash, ROSE},
    {"random", Dice, RED},
};

// Goes through all words and rows without stopping, so the last word that matches wins:
// ring_box_02 gives the parcel, since box comes after ring and 02 matches nothing. If a word
// stands in two rows, the later row counts. The comparison is exact, so famcash needs a row apart
// from cash. The result points into the constant table and stays valid; null means that no word
// matched.
const Sign* FindSign(const std::string& name) {
    const Sign* found = nullptr;
    for (const std::string& word : Text::Split(name, '_'))
        for (const Sign& sign : SIGNS)
            if (word == sign.word) found = &sign;
    return found;
}

}  // namespace

bool Signs::Has(const std::string& name) {
    return FindSign(name) != nullptr;
}

Image Signs::Draw(const std::string& name) {
    // Null is an ordinary result here: the parcel is drawn then, with a colour that Palette::For
    // picks for the name.
    const Sign* sign = FindSign(name);
    Pen pen;
    (sign ? sign->draw : Parcel)(pen, Palette::Of(name, sign ? sign->color : Palette::For(name)));
    // Picture refers to the canvas inside the pen, so the image is returned by value, copied
    // before the pen is gone.
    return pen.Picture();
}
