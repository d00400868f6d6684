/*
 * Draws the pictures of the log-in, the company logo and the frames of a short film. Each drawing
 * function opens a Canvas, lays filled shapes over one another from back to front and returns an
 * Image, so the order of the Fill calls decides what covers what. Letters start as strokes one
 * unit high, which Letter scales, places and turns. Paste puts one finished image onto another, as
 * with the rabbit. LoginSheet gathers the log-in pictures with names and borders for WriteSheet,
 * while main writes the results of CompanyLogo and AprilFilm itself.
 */
#include "pictures.h"

using namespace Shapes;

namespace {

using Strokes = std::vector<std::vector<glm::vec2>>;

// Angles are in degrees and both ends are included, which gives 25 points. With y upward a falling
// angle runs clockwise: 90 to -90 starts at the top, passes the right side at i = 12 and ends at
// the bottom.
std::vector<glm::vec2> Arc(glm::vec2 center, glm::vec2 radii, float from, float to) {
    std::vector<glm::vec2> points;
    for (int i = 0; i <= 24; ++i) {
        float angle = glm::radians(from + (to - from) * float(i) / 24);
        points.push_back(center + radii * glm::vec2(std::cos(angle), std::sin(angle)));
    }
    return points;
}

// A capital letter, one high, around the origin.
Strokes LetterStrokes(char letter) {
    // Half the width and half the height of the strokes' middle lines. They stay below 0.5 to
    // leave room for the thickness of the stroke.
    constexpr float W = 0.29f, H = 0.42f;
    // The bow of P and R. The arc spans y from 0.19 + 0.23 = 0.42, which is H, down to -0.04, so
    // the two points added at -W join it to the stem by level lines. Changing the centre or radius
    // means changing these ends too.
    std::vector<glm::vec2> bow = Arc({0.04f, 0.19f}, {0.23f, 0.23f}, 90, -90);
    bow.insert(bow.begin(), {-W, H});
    bow.push_back({-W, -0.04f});
    // The U: a half circle whose lowest point is -0.13 - 0.29 = -0.42, again -H, with a straight
    // side added at both ends.
    std::vector<glm::vec2> cup = Arc({0, -0.13f}, {W, W}, 180, 360);
    cup.insert(cup.begin(), {-W, H});
    cup.push_back({W, H});
    switch (letter) {
        case 'A':
            return {{{-W - 0.03f, -H}, {0, H}, {W + 0.03f, -H}}, {{-0.17f, -0.14f}, {0.17f, -0.14f}}};
        case 'E':
            return {{{W, H}, {-W, H}, {-W, -H}, {W, -H}}, {{-W, 0}, {0.18f, 0}}};
        case 'H':
            return {{{-W, H}, {-W, -H}}, {{W, H}, {W, -H}}, {{-W, 0}, {W, 0}}};
        case 'L':
            return {{{-W, H}, {-W, -H}, {W, -H}}};
        case 'N':
            return {{{-W, -H}, {-W, H}, {W, -H}, {W, H}}};
        case 'O':
            return {Arc({0, 0}, {0.36f, H}, 0, 360)};
        case 'P':
            return {{{-W, H}, {-W, -H}}, bow};
        case 'Q':
            return {Arc({0, 0}, {0.36f, H}, 0, 360), {{0.1f, -0.18f}, {0.36f, -0.47f}}};
        case 'R':
            return {{{-W, H}, {-W, -H}}, bow, {{0.02f, -0.04f}, {W, -H}}};
        case 'U':
            return {cup};
        // Any letter without a case of its own also ends up here, so a new word may need new cases
        // first.
        default:  // V
            return {{{-W - 0.03f, H}, {0, -H}, {W + 0.03f, H}}};
    }
}

// The height scales the strokes, but the width is in pixels already and stays the same at any
// height. The turn is about the letter's own centre, so tilting does not move it along the line.
Canvas::Distance Letter(char letter, glm::vec2 center, float height, float width, float degrees = 0) {
    std::vector<Canvas::Distance> strokes;
    for (std::vector<glm::vec2> stroke : LetterStrokes(letter)) {
        for (glm::vec2& point : stroke) point = center + point * height;
        strokes.push_back(Lines(std::move(stroke), width));
    }
    return Turned(Any(std::move(strokes)), center, degrees);
}

// Lays a picture over another where both may be partly transparent. Columns past the right edge
// are dropped; the other sides are not checked, so the place must not be negative and the rows
// must fit.
void Paste(Image& onto, const Image& picture, glm::ivec2 place) {
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < std::min(picture.width, onto.width - place.x); ++x) {
            Color above = picture.Get(x, y), below = onto.Get(place.x + x, place.y + y);
            // The colours are not multiplied by their alpha, so the upper one counts by its share
            // of the joint alpha. Half-transparent over opaque gives alpha 1 and share 0.5; over
            // an empty pixel it gives alpha 0.5 and share 1, so the hidden colour beneath does not
            // leak in. At alpha 0 the division is skipped.
            float alpha = above.a + below.a * (1 - above.a);
            if (alpha > 0) onto.Set(place.x + x, place.y + y, Mix(below, above, above.a / alpha).WithAlpha(alpha));
        }
}

// Letters that dance, and a note in place of a full stop.
Image GameLogo() {
    Canvas canvas(940, 260);
    std::vector<Canvas::Distance> letters;
    float x = -386;
    int i = 0;
    for (char letter : std::string_view("QUAVERA")) {
        // Even letters sit at y = -18 and odd ones at 0, tilted opposite ways. The seven centres
        // run from -386 in steps of 113 to 292, which leaves the right end for the note.
        letters.push_back(Letter(letter, {x, (i % 2 ? 10.f : -8.f) - 10}, 128, 25, i % 2 ? -5.f : 5.f));
        x += 113;
        ++i;
    }
    glm::vec2 note(382, -50);
    letters.push_back(
        Any({Ellipse(note, {24, 18}, 20), Lines({note + glm::vec2(20, 6), note + glm::vec2(20, 122)}, 11),
             Lines({note + glm::vec2(20, 118), note + glm::vec2(44, 88), note + glm::vec2(38, 58)}, 13)}));
    auto all = Any(letters);
    // Asking for the distance at a point that lies higher by some pixels moves the shape down by
    // as many.
    auto below = [&](float by) { return [all, by](glm::vec2 p) { return all(p + glm::vec2(0, by)); }; };
    // From back to front: a soft shadow, a dark edge 6 lower that gives depth, the violet rim, a
    // white line and the letters. Each layer is grown less than the one beneath it, so a band of
    // the lower one stays visible.
    canvas.Fill(Grown(below(10), 16), Color::Hex(0x1B0F3D88), 16);
    canvas.Fill(Grown(below(6), 13), Color::Hex(0x3B1F86FF));
    canvas.Fill(Grown(all, 13), Color::Hex(0x6A3BE0FF));
    canvas.Fill(Grown(all, 4), Color::Hex(0xFFFFFFFF));
    canvas.Fill(all, Color::Hex(0xFFE36EFF), Color::Hex(0xFF5FA8FF));
    for (glm::vec2 star : {glm::vec2(-446, 88), glm::vec2(-214, 106), glm::vec2(300, 104)})
        canvas.Fill(Star(star, 19, 6, 4), Color::Hex(0xFFFFFFFF), 2);
    return canvas.Picture();
}

// Moves a colour towards dark violet for a negative amount and towards white for a positive one;
// the size is the share, from 0 to 1. Red 0x4C is 76, so 0.25 gives 76 + 0.25 * 179 = 120.75, cut
// to 120. The alpha of the input is dropped and the result is opaque.
uint32_t Shade(uint32_t color, float by) {
    Color shaded = Mix(Color::Hex(color), by < 0 ? Color{0.1f, 0, 0.25f, 1} : Color{1, 1, 1, 1}, std::abs(by));
    return uint32_t(shaded.r * 255) << 24 | uint32_t(shaded.g * 255) << 16 | uint32_t(shaded.b * 255) << 8 | 255;
}

// A button without a sign, to be stretched; it carries a text.
Image PlainPill(uint32_t color) {
    // LoginSheet gives this a border of 39, which leaves 96 - 78 = 18 columns and 2 rows in the
    // middle to stretch. The round ends must stay inside that border or they would be pulled out
    // of shape.
    Canvas canvas(96, 80);
    canvas.Fill(Box({0, -6}, {44, 30}, 30), Color::Hex(0x2B1B4D55), 8);
    canvas.Fill(Box({0, -2}, {46, 34}, 32), Color::Hex(Shade(color, -0.35f)));
    canvas.Fill(Box({0, 4}, {46, 32}, 32), Color::Hex(Shade(color, 0.25f)), Color::Hex(color));
    return canvas.Picture();
}

void DrawPaper(Canvas& canvas, glm::vec2 center, glm::vec2 half) {
    canvas.Fill(Box(center + glm::vec2(0, -6), half, 34), Color::Hex(0x2B1B4D77), 22);
    canvas.Fill(Box(center, half, 34), Color::Hex(LILAC));
    // Inset by 4 with a radius that is also 4 smaller, so the lilac rim is equally wide along the
    // sides and around the corners.
    canvas.Fill(Box(center, half - 4.f, 30), Color::Hex(0xFFFCFFFF));
}

// With room for a title over the text, and a badge above both.
Image SmallNotice() {
    Canvas canvas(660, 520);
    DrawPaper(canvas, {0, -24}, {314, 222});
    // The paper's upper edge is at -24 + 222 = 198, so this disc sits across it. It is 7 larger
    // than the pink one and parts the badge from the rim.
    canvas.Fill(Disc({0, 192}, 54), Color::Hex(0xFFFCFFFF));
    canvas.Fill(Disc({0, 192}, 47), Color::Hex(0xFF9FC0FF), Color::Hex(0xEE4F86FF));
    canvas.Fill(Any({Lines({{0, 214}, {0, 188}}, 12), Disc({0, 168}, 7)}), Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

// Its paper leaves room at the right for somebody who waits with the player.
Image LargeNotice() {
    Canvas canvas(1016, 668);
    glm::vec2 center(-40, 0);
    DrawPaper(canvas, center, {448, 314});
    auto paper = Box(center, {444, 310}, 30);
    // The larger of two distances is the overlap of two shapes: here the part of the paper above y
    // = 222. The inner paper ends at 310, so the title band is 88 high and keeps the round upper
    // corners.
    auto head = [paper](glm::vec2 p) { return std::max(paper(p), 222 - p.y); };
    canvas.Fill(head, Color::Hex(0xB79BFFFF), Color::Hex(0x5B2FC9FF));
    Image picture = canvas.Picture();
    // The rabbit is 320 wide, but only 1016 - 748 = 268 columns are left, so Paste cuts off its
    // right side.
    Paste(picture, Rabbit(1), {748, 18});
    return picture;
}

// A young dancer, down to the shoulders.
Image Dancer(bool isMale) {
    Canvas canvas(280, 320);
    uint32_t cloth = isMale ? 0x4C7DF0FF : 0xEE5A9AFF, hair = isMale ? 0x3B2A6BFF : 0x8A3B2AFF, skin = 0xFFDCC2FF;
    // The outer card is white and the inner one, 8 smaller on all sides, holds the coloured
    // ground, which leaves a white frame.
    auto card = Box({0, 0}, {132, 152}, 40);
    canvas.Fill(Box({0, -4}, {132, 152}, 40), Color::Hex(0x2B1B4D66), 12);
    canvas.Fill(card, Color::Hex(0xFFFFFFFF));
    auto inner = Box({0, 0}, {124, 144}, 33);
    canvas.Fill(inner, Color::Hex(isMale ? 0xD6E6FFFF : 0xFFE3F0FF), Color::Hex(isMale ? 0x9CC0FFFF : 0xFFAFD2FF));
    // Overlaps the shape with the inner card, so hair and shoulders that reach too far end at the
    // frame instead of covering it.
    auto fill = [&](Canvas::Distance shape, uint32_t color) {
        canvas.Fill([=](glm::vec2 p) { return std::max(shape(p), inner(p)); }, Color::Hex(color));
    };
    glm::vec2 head(0, 22);
    // Long hair comes before clothes, neck and face so that it hangs behind them; the fringe and
    // the star follow after the face.
    if (!isMale) fill(Any({Ellipse(head + glm::vec2(0, -12), {80, 92}), Box({0, -56}, {78, 50}, 30)}), hair);
    fill(Box({0, -124}, {88, 70}, 48), Shade(cloth, -0.25f));
    fill(Box({0, -129}, {80, 70}, 44), cloth);
    fill(Box({0, -46}, {19, 30}, 16), Shade(skin, -0.12f));
    fill(Ellipse(head, {60, 64}), skin);
    if (isMale) {
        fill(Any({Ellipse(head + glm::vec2(0, 48), {66, 34}), Ellipse(head + glm::vec2(-54, 22), {14, 36}),
                  Ellipse(head + glm::vec2(54, 22), {14, 36}),
                  Lines({head + glm::vec2(10, 62), head + glm::vec2(38, 84)}, 22)}),
             hair);
    } else {
        fill(Any({Ellipse(head + glm::vec2(-26, 44), {44, 30}, 24), Ellipse(head + glm::vec2(30, 46), {40, 28}, -26)}),
             hair);
        fill(Star(head + glm::vec2(50, 52), 17, 8, 5), 0xFFE36EFF);
    }
    for (float side : {-1.f, 1.f}) {
        fill(Ellipse(head + glm::vec2(side * 23, -2), {7, 10}), INK);
        // The glint is shifted by +2 on both sides, not mirrored, so both eyes seem lit from the
        // same direction.
        fill(Disc(head + glm::vec2(side * 23 + 2, 2), 3), 0xFFFFFFFF);
        fill(Ellipse(head + glm::vec2(side * 38, -22), {10, 6}), 0xFFA9A9FF);
    }
    fill(Lines({head + glm::vec2(-11, -28), head + glm::vec2(0, -34), head + glm::vec2(11, -28)}, 5), 0xB0435AFF);
    return canvas.Picture();
}

// The frame around the chosen one.
Image Choice() {
    Canvas canvas(316, 356);
    // The absolute distance to the box's outline minus 7 is a band 14 wide along that outline. It
    // reaches from 139 to 153 beside the middle, so it clears the 132 of a Dancer card by 7.
    auto ring = [](glm::vec2 p) { return std::abs(Box({0, 0}, {146, 166}, 52)(p)) - 7; };
    canvas.Fill(Grown(ring, 6), Color::Hex(0xFFD16699), 12);
    canvas.Fill(ring, Color::Hex(0xFFE36EFF), Color::Hex(0xFF9F45FF));
    return canvas.Picture();
}

// ---- The list of servers

Image ServerSlot(uint32_t color) {
    Canvas canvas(112, 80);
    canvas.Fill(Box({0, -2}, {53, 36}, 24), Color::Hex(0x2B1B4D55), 6);
    canvas.Fill(Box({0, 0}, {53, 36}, 24), Color::Hex(Shade(color, -0.2f)));
    canvas.Fill(Box({0, 1}, {50, 33}, 21), Color::Hex(Shade(color, 0.55f)), Color::Hex(Shade(color, 0.35f)));
    return canvas.Picture();
}

// The first bars take the colour and the rest of the four stay pale, so the count should lie
// between 0 and 4.
Image LoadSign(int bars, uint32_t color) {
    Canvas canvas(64, 48);
    for (int i = 0; i < 4; ++i) {
        // This is half a bar's height. The centre at height - 20 puts all the feet at -20: the
        // first bar spans -20 to -10, the last -20 to 20.
        float height = 5 + 5 * float(i);
        canvas.Fill(Box({-22.f + 15 * float(i), height - 20}, {5, height}, 4),
                    Color::Hex(i < bars ? color : 0xBDB3D6FF));
    }
    return canvas.Picture();
}

}  // namespace

// The third value is the border of a sliced sprite in pixels; without it the border is 0 and
// WriteSheet leaves it out.
std::vector<SheetEntry> LoginSheet() {
    return {{"login_popup_notice_construct", LargeNotice()},
            {"login_popup_notice_issue", SmallNotice()},
            {"gender_male", Dancer(true)},
            {"game_logo", GameLogo()},
            {"gender_female", Dancer(false)},
            {"gender_choice", Choice()},
            {"pill_blue", PlainPill(0x4C7DF0FF), 39},
            {"pill_green", PlainPill(0x2FB57CFF), 39},
            {"pill_pink", PlainPill(0xEE5A78FF), 39},
            {"pill_purple", PlainPill(0x7A4FE0FF), 39},
            {"pill_white", PlainPill(0xE6DFF7FF), 39},
            {"server_slot01", ServerSlot(0x4C7DF0FF), 26},
            {"server_slot03", ServerSlot(0x2FB57CFF), 26},
            {"server_slot04", ServerSlot(0xF39A2DFF), 26},
            {"server_graph_on", LoadSign(2, 0x2FB57CFF)},
            {"server_graph_off", LoadSign(4, 0xEE5A78FF)}};
}

// A moon with long ears.
Image CompanyLogo() {
    Canvas canvas(760, 440);
    glm::vec2 moon(0, 34);
    // The second value makes the ear thinner and shorter by as much on all sides: 0 gives the
    // outer ear, 10 the pink inside. The side mirrors both place and tilt.
    auto ear = [moon](float side, float by) {
        return Ellipse(moon + glm::vec2(side * 38, 110), {21 - by, 60 - by}, -side * 18);
    };
    auto ears = Any({ear(-1, 0), ear(1, 0)});
    // Moon and ears are filled as one shape, so no edge shows where they meet.
    canvas.Fill(Any({Disc(moon, 84), ears}), Color::Hex(0xFFE9A8FF), Color::Hex(0xFFC65CFF));
    canvas.Fill(Any({ear(-1, 10), ear(1, 10)}), Color::Hex(0xFFB08AFF));
    canvas.Fill(Any({Disc(moon + glm::vec2(-34, 22), 15), Disc(moon + glm::vec2(38, -34), 21),
                     Disc(moon + glm::vec2(-18, -46), 9)}),
                Color::Hex(0xFFD88AFF), Color::Hex(0xF0AE4AFF));
    for (float side : {-1.f, 1.f}) {
        glm::vec2 eye = moon + glm::vec2(side * 24 + 4, -2);
        canvas.Fill(Lines({eye + glm::vec2(-9, 3), eye + glm::vec2(0, -5), eye + glm::vec2(9, 3)}, 5), Color::Hex(INK));
    }
    std::vector<Canvas::Distance> name;
    float x = -231;
    for (char letter : std::string_view("HOPLUNE")) {
        name.push_back(Letter(letter, {x, -142}, 62, 9));
        x += 77;
    }
    canvas.Fill(Any(name), Color::Hex(INK));
    return canvas.Picture();
}

// The rabbit dances on the moon, and then on the other side of it.
std::vector<Image> AprilFilm() {
    constexpr int PICTURES = 32;
    Canvas sky(640, 360);
    // A distance far below zero at all points counts as deep inside, which fills the whole
    // picture.
    sky.Fill([](glm::vec2) { return -1000.f; }, Color::Hex(0x2B1B6BFF), Color::Hex(0x8F5CE8FF));
    sky.Fill(Disc({0, -330}, 260), Color::Hex(0xFFE9A8FF), Color::Hex(0xFFC65CFF));
    std::vector<Image> film;
    for (int i = 0; i < PICTURES; ++i) {
        int beat = i % 8;
        // Beats 0 to 7 give the poses 0, 1, 2, 3, 4, 3, 2, 1, so the next group of eight starts
        // upright again and the change of side falls on the upright pose.
        Image rabbit = Rabbit(beat < 5 ? beat : 8 - beat), dancer = rabbit;
        if (i / 8 % 2)  // to the other side
            for (int y = 0; y < rabbit.height; ++y)
                for (int x = 0; x < rabbit.width; ++x) dancer.Set(x, y, rabbit.Get(rabbit.width - 1 - x, y));
        Image picture = sky.Picture();
        Paste(picture, dancer, {160, 56});
        Image shown = picture;
        // The second half is the first one upside down, sky included. Pictures 0 to 7 are plain, 8
        // to 15 mirrored, 16 to 23 upside down, 24 to 31 both. The rows go into a copy, since
        // flipping in place would read rows already overwritten.
        if (i >= PICTURES / 2)
            for (int y = 0; y < picture.height; ++y)
                for (int x = 0; x < picture.width; ++x) shown.Set(x, y, picture.Get(x, picture.height - 1 - y));
        film.push_back(std::move(shown));
    }
    return film;
}
