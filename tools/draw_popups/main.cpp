/*
 * Draws all the sheets and single pictures and writes them into two folders given on the command
 * line. Small functions paint one picture each; PopupSheet, LoadingSheet and SyncSheet collect
 * them with names and borders, and WriteSheet packs each collection into a texture with its
 * description. The sheets of popups, loading, sync and log-in go to the first folder along with
 * the logo, the film and the two backgrounds, while the song sheet goes to the second. Nothing is
 * read in: the backgrounds' scattered lights come from fixed seeds. The exit code tells whether
 * the writing worked.
 */
#include "pictures.h"
#include "platform/device/files.h"
#include "platform/video/video_clip.h"
#include "sheet.h"

// Draws the pictures of the built-in popups, of the loading screen, of the log-in and of the sound test, the two
// backgrounds, and what the lists of songs show:
//   draw_popups builtin content

using namespace Shapes;

namespace {

// ---- Popups

Image Panel() {
    // The border of 42 in PopupSheet leaves 28 pixels in the middle to stretch. The corners must
    // end before it: the box starts 10 from the edge and its radius is 26, so they are over at 36.
    Canvas canvas(112, 112);
    canvas.Fill(Box({0, -3}, {44, 44}, 26), Color::Hex(0x2B1B4D66), 18);
    canvas.Fill(Box({0, 0}, {46, 46}, 26), Color::Hex(LILAC));
    canvas.Fill(Box({0, 0}, {43, 43}, 23), Color::Hex(0xFFFCFFFF));
    return canvas.Picture();
}

// The edge is a whole box painted first; the face, 2 smaller with a radius 2 smaller, leaves it
// visible as an even line. The border of 31 keeps the round ends out of the stretched middle.
Image Strip(uint32_t edge, uint32_t top, uint32_t bottom) {
    Canvas canvas(96, 64);
    canvas.Fill(Box({0, 0}, {46, 30}, 29), Color::Hex(edge));
    canvas.Fill(Box({0, 0}, {44, 28}, 27), Color::Hex(top), Color::Hex(bottom));
    return canvas.Picture();
}

enum class Sign { Tick, Cross, Stars };

// Rim and shadow stay in place while the face moves. Raised, the face spans -28 to 36 and shows 8
// pixels of the rim below it; pressed, it spans -32 to 32 and shows 4. Gloss and sign are placed
// from the face and sink with it.
Image Pill(uint32_t top, uint32_t bottom, uint32_t rim, Sign sign, bool isPressed) {
    Canvas canvas(208, 80);
    glm::vec2 face(0, isPressed ? 0 : 4);
    canvas.Fill(Box({0, -6}, {98, 30}, 30), Color::Hex(0x2B1B4D55), 8);
    canvas.Fill(Box({0, -2}, {100, 34}, 32), Color::Hex(rim));
    canvas.Fill(Box(face, {100, 32}, 32), Color::Hex(top), Color::Hex(bottom));
    canvas.Fill(Box(face + glm::vec2(0, 16), {84, 9}, 9), Color::Hex(0xFFFFFF55), 6);
    std::vector<Canvas::Distance> signs;
    // Only Cross gets the cross; any other sign is drawn as a tick.
    if (sign == Sign::Cross)
        signs = {Lines({face + glm::vec2(-13, 13), face + glm::vec2(13, -13)}, 9),
                 Lines({face + glm::vec2(-13, -13), face + glm::vec2(13, 13)}, 9)};
    else
        signs = {Lines({face + glm::vec2(-17, 1), face + glm::vec2(-5, -12), face + glm::vec2(17, 13)}, 9)};
    // The same shape, grown by 2.5 in the colour of the rim, goes first and stays as an outline
    // around the white sign.
    canvas.Fill(Grown(Any(signs), 2.5f), Color::Hex(rim));
    canvas.Fill(Any(signs), Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

// The buttons of the daily challenge have a star on each side.
Image StarPill(uint32_t top, uint32_t bottom, uint32_t rim, Sign sign, bool isPressed) {
    Canvas canvas(208, 80);
    Image plain = Pill(top, bottom, rim, sign, isPressed);
    // Must match the offset of the face in Pill, or the stars would not sink along with the
    // button.
    float y = isPressed ? 0 : 4;
    // Pill returns a finished image that can no longer be filled, so the stars get a canvas of
    // their own and are mixed in by their alpha. At alpha 0 the button's pixel stays as it was; at
    // 1 the star replaces it.
    Canvas stars(208, 80);
    for (float x : {-66.f, 66.f}) stars.Fill(Star({x, y}, 17, 8, 5), Color::Hex(0xFFF3B0FF));
    for (int v = 0; v < plain.height; ++v)
        for (int u = 0; u < plain.width; ++u) {
            Color star = stars.Picture().Get(u, v);
            plain.Set(u, v, Mix(plain.Get(u, v), star.WithAlpha(1), star.a));
        }
    return plain;
}

Image LevelRays() {
    Canvas canvas(256, 256);
    canvas.Fill(Disc({0, 0}, 92), Color::Hex(0xFFD16688), 60);
    // Fourteen tips reach 126 of the 128 pixels to the edge. The orange disc covers the foot of
    // the rays, and the violet one, 6 smaller, leaves it as a ring.
    canvas.Fill(Star({0, 0}, 126, 92, 14), Color::Hex(0xFFE59AFF), Color::Hex(0xFFB84DFF));
    canvas.Fill(Disc({0, 0}, 88), Color::Hex(0xFF9F45FF));
    canvas.Fill(Disc({0, 0}, 82), Color::Hex(0x8B5CF6FF), Color::Hex(0x5B2FC9FF));
    return canvas.Picture();
}

// The width is three quarters of the height in whole pixels: 104 gives 78 and 64 gives 48. The
// digit takes only 0.88 of the height, so that the edge, 3 wide, still fits around it. The stroke
// is in pixels and does not follow the height.
Image NumberPicture(int digit, int height, float stroke, uint32_t top, uint32_t bottom, uint32_t edge) {
    int width = height * 3 / 4;
    Canvas canvas(width, height);
    auto shape = Digit(digit, {0, 0}, float(height) * 0.88f, stroke);
    canvas.Fill(Grown(shape, 3), Color::Hex(edge));
    canvas.Fill(shape, Color::Hex(top), Color::Hex(bottom));
    return canvas.Picture();
}

// ---- The loading screen

Image Dots() {
    Canvas canvas(96, 32);
    for (float x : {-30.f, 0.f, 30.f}) {
        canvas.Fill(Disc({x, 0}, 12), Color::Hex(0x5B2FC9FF));
        canvas.Fill(Disc({x, 0}, 9), Color::Hex(0xFFFFFFFF));
    }
    return canvas.Picture();
}

// The two small circles are rings: the distance to a circle of radius 7, less 3, covers radii 4 to
// 10. Being part of one shape with the slash, they share a single outline.
Image Percent() {
    Canvas canvas(52, 64);
    auto shape = Any({Lines({{-13, -20}, {13, 20}}, 7),
                      [](glm::vec2 p) { return std::abs(glm::length(p - glm::vec2(-12, 14)) - 7) - 3; },
                      [](glm::vec2 p) { return std::abs(glm::length(p - glm::vec2(12, -14)) - 7) - 3; }});
    canvas.Fill(Grown(shape, 3), Color::Hex(0x5B2FC9FF));
    canvas.Fill(shape, Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

// ---- Backgrounds: an evening sky over a stage's lights

Image Backdrop(uint32_t top, uint32_t bottom, uint32_t light, int seed) {
    // The layers are sky, beams, blurred discs and stars, in this order. The coordinates below are
    // made for 1280 by 720 and run from -640 to 640 and from -360 to 360.
    Canvas canvas(1280, 720);
    canvas.Fill([](glm::vec2) { return -1000.f; }, Color::Hex(top), Color::Hex(bottom));
    uint32_t state = uint32_t(seed);
    auto random = [&](float from, float to) {
        // The state wraps around at 32 bits as unsigned numbers do. Its upper 24 bits fit a float
        // exactly and are divided by 2^24, giving a share from 0 to just under 1. Every call moves
        // the state on, so adding or dropping one call changes all that is drawn after it.
        state = state * 1664525 + 1013904223;
        return from + (to - from) * float(state >> 8) / float(1 << 24);
    };
    for (int i = 0; i < 5; ++i) {
        float x = -560 + 280 * float(i);
        // A beam widens from its lamp at y = 400: half its width is 20 + 0.12 * along, about 25 at
        // the top of the picture and 111 at the bottom. The factor 2 - i tilts the outer beams
        // inwards. The first starts at x = -560 and reaches about -378 at the bottom, while the
        // middle one falls straight.
        auto beam = [=](glm::vec2 p) {
            float along = 400 - p.y;  // from a lamp above the screen
            return std::abs(p.x - x - along * 0.12f * float(2 - i)) - 20 - along * 0.12f;
        };
        // The light fades to nothing towards the bottom by its alpha, and the wide softness blurs
        // its sides.
        canvas.Fill(beam, Color::Hex(light).WithAlpha(0.22f), Color::Hex(light).WithAlpha(0), 60);
    }
    for (int i = 0; i < 46; ++i) {
        glm::vec2 place(random(-640, 640), random(-360, 360));
        float radius = random(5, 46);
        // Larger discs get softer edges: a radius of 5 gives 4, one of 45 gives 12.
        canvas.Fill(Disc(place, radius), Color::Hex(0xFFFFFFFF).WithAlpha(random(0.04f, 0.13f)), 3 + radius / 5);
    }
    for (int i = 0; i < 24; ++i)
        canvas.Fill(Star({random(-640, 640), random(-100, 350)}, random(4, 11), 2.5f, 4),
                    Color::Hex(0xFFFFFFFF).WithAlpha(random(0.3f, 0.8f)), 2);
    return canvas.Picture();
}

// The names become the keys in the sheet's description, and the order of the entries decides where
// each picture lands in the texture.
std::vector<SheetEntry> PopupSheet() {
    std::vector<SheetEntry> sheet = {
        {"popup_panel", Panel(), 42},
        {"message_base", Strip(0x8B5CF6FF, 0x3B2A6BF2, 0x2B1B4DF2), 31},
        {"notice_base", Strip(0xCFC2F2FF, 0x7C5CE0F2, 0x5B2FC9F2), 31},
        {"notice_rare", Strip(0xFFF3B0FF, 0xFFB84DF2, 0xF2762EF2), 31},
        {"level_rays", LevelRays()},
    };
    // Each button appears twice, at rest under its plain name and pressed with "_click" added.
    for (bool isPressed : {false, true}) {
        const char* click = isPressed ? "_click" : "";
        sheet.push_back(
            {std::string("popup_btn_ok") + click, Pill(0x86B6FFFF, 0x4C7DF0FF, 0x2F55B8FF, Sign::Tick, isPressed)});
        sheet.push_back({std::string("popup_btn_confirm") + click,
                         Pill(0x86B6FFFF, 0x4C7DF0FF, 0x2F55B8FF, Sign::Tick, isPressed)});
        sheet.push_back(
            {std::string("popup_btn_yes") + click, Pill(0x7FE3B5FF, 0x2FB57CFF, 0x1D7F55FF, Sign::Tick, isPressed)});
        sheet.push_back(
            {std::string("popup_btn_no") + click, Pill(0xFFA3B5FF, 0xEE5A78FF, 0xB03350FF, Sign::Cross, isPressed)});
        sheet.push_back({std::string("chlg_popup_btn_yes") + click,
                         StarPill(0xFFD97AFF, 0xF39A2DFF, 0xB5651AFF, Sign::Tick, isPressed)});
        sheet.push_back({std::string("chlg_popup_btn_no") + click,
                         StarPill(0xB79BFFFF, 0x7A4FE0FF, 0x4F2BA8FF, Sign::Cross, isPressed)});
    }
    for (int digit = 0; digit < 10; ++digit)
        sheet.push_back({fmt::format("result_recieve_levelup_num{}", digit),
                         NumberPicture(digit, 104, 15, 0xFFFFFFFF, 0xFFE59AFF, 0x3B2A6BFF)});
    return sheet;
}

std::vector<SheetEntry> LoadingSheet() {
    std::vector<SheetEntry> sheet;
    // The poses count from 0 but the names from 01, so the upright rabbit is loading_main_ani01.
    for (int pose = 0; pose < 5; ++pose)
        sheet.push_back({fmt::format("loading_main_ani{:02}", pose + 1), Rabbit(pose)});
    for (int digit = 0; digit < 10; ++digit)
        sheet.push_back({fmt::format("loading_main_num{}", digit),
                         NumberPicture(digit, 64, 8, 0xFFFFFFFF, 0xFFFFFFFF, 0x5B2FC9FF)});
    sheet.push_back({"loading_main_percent", Percent()});
    sheet.push_back({"loading_main_now", Dots()});
    return sheet;
}

// Where players match notes and sound.
std::vector<SheetEntry> SyncSheet() {
    // A band from radius 142 to 154. Grown by 3 it reaches 157, just inside the 160 that the
    // picture has from middle to edge.
    auto ring = [](glm::vec2 p) { return std::abs(glm::length(p) - 148) - 6; };
    auto cross = Any({Lines({{-16, 0}, {16, 0}}, 9), Lines({{0, -16}, {0, 16}}, 9)});
    auto button = [](const Canvas::Distance& sign) {
        Canvas canvas(96, 96);
        // The dark disc lies 5 lower than the bright one and shows beneath it as the button's
        // side.
        canvas.Fill(Disc({0, -3}, 40), Color::Hex(0x2F55B8FF));
        canvas.Fill(Disc({0, 2}, 40), Color::Hex(0x86B6FFFF), Color::Hex(0x4C7DF0FF));
        canvas.Fill(sign, Color::Hex(0xFFFFFFFF));
        return canvas.Picture();
    };
    // The minus is 64 high like the digits made below, so that it can stand in a row with them.
    Canvas note(144, 144), closing(320, 320), minus(40, 64), badge(40, 40);
    note.Fill(Disc({0, 0}, 68), Color::Hex(0xFFFFFFFF));
    note.Fill(Disc({0, 0}, 62), Color::Hex(0xFF8FB8FF), Color::Hex(0xEE5A78FF));
    note.Fill(Star({0, 0}, 34, 15, 5), Color::Hex(0xFFFFFFFF));
    closing.Fill(Grown(ring, 3), Color::Hex(0x5B2FC9FF));
    closing.Fill(ring, Color::Hex(0xFFFFFFFF));
    minus.Fill(Grown(Lines({{-10, 0}, {10, 0}}, 8), 3), Color::Hex(0x5B2FC9FF));
    minus.Fill(Lines({{-10, 0}, {10, 0}}, 8), Color::Hex(0xFFFFFFFF));
    badge.Fill(Star({0, 0}, 18, 8, 5), Color::Hex(0xFFB84DFF));
    std::vector<SheetEntry> sheet = {
        {"sync_popup_ring", closing.Picture()}, {"sync_popup_note", note.Picture()},
        {"sync_popup_minus", minus.Picture()},  {"sync_popup_default", badge.Picture()},
        {"sync_btn_plus", button(cross)},       {"sync_btn_minus", button(Lines({{-16, 0}, {16, 0}}, 9))},
    };
    for (int digit = 0; digit < 10; ++digit)
        sheet.push_back(
            {fmt::format("sync_popup_num{}", digit), NumberPicture(digit, 64, 8, 0xFFFFFFFF, 0xFFFFFFFF, 0x5B2FC9FF)});
    return sheet;
}

}  // namespace

int main(int count, char** values) {
    if (count != 3) {
        fmt::print(stderr, "usage: {} BUILTIN CONTENT\n", values[0]);
        return 2;
    }
    std::string folder = values[1];
    try {
        // The chain stops at the first sheet that fails, and those after it are not even drawn.
        // The logo, film and backgrounds below are still attempted.
        bool isWritten = WriteSheet(folder + "/popup", PopupSheet()) &&
                         WriteSheet(folder + "/loading", LoadingSheet()) && WriteSheet(folder + "/sync", SyncSheet()) &&
                         WriteSheet(folder + "/login", LoginSheet()) &&
                         WriteSheet(values[2] + std::string("/atlases/wsetting"), SongSheet());
        CompanyLogo().SavePng(folder + "/Logo/company.png");
        std::vector<std::vector<uint8_t>> film;
        for (const Image& picture : AprilFilm()) film.push_back(picture.ToJpeg(62));
        // Unlike &&, this runs the write even when an earlier one failed, and keeps the failure
        // for the exit code.
        isWritten &= Files::Write(folder + "/Logo/film.clip", VideoClip::Pack(9, film, {}));
        struct {
            const char* name;
            Image picture;
        } backdrops[] = {{"login", Backdrop(0x2B1B6BFF, 0xF27BAFFF, 0xFFD9F5FF, 7)},
                         {"default", Backdrop(0x24306EFF, 0x8F7BE8FF, 0xBFE3FFFF, 3)}};
        for (const auto& [name, picture] : backdrops)
            isWritten &= Files::Write(fmt::format("{}/BGTexture/{}_background.jpg", folder, name), picture.ToJpeg(88));
        // 0 means that the checked writes succeeded, 1 that one failed or an exception arrived,
        // and 2, above, that the arguments were wrong.
        return isWritten ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
