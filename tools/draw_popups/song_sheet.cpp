/*
 * Draws what the lists of songs show: tabs, tool buttons, slots, tags, sorting arrows and the
 * frames of a download. The sign functions return only shapes around the origin, without colour,
 * and the picture functions put them on a ground and choose the colours by state. This lets one
 * sign serve several pictures, as shuffle does for a button and a tag. SongSheet joins them under
 * their names, first the pictures with one state, then those with an on and an off state, and last
 * the numbered frames.
 */
#include "canvas.h"
#include "sheet.h"

using namespace Shapes;

namespace {

using Strokes = std::vector<Canvas::Distance>;

// The radius leads to the middle of the band: radius 10 and width 5 cover 7.5 to 12.5.
Canvas::Distance RingShape(glm::vec2 center, float radius, float width) {
    return [=](glm::vec2 p) { return std::abs(glm::length(p - center) - radius) - width / 2; };
}

// ---- What the buttons say, around the origin and about 32 high

Canvas::Distance NoteSign() {
    return Any({Ellipse({-8, -11}, {7, 5}, 20), Ellipse({9, -8}, {7, 5}, 20), Lines({{-2, -10}, {-2, 13}}, 4),
                Lines({{15, -7}, {15, 16}}, 4), Lines({{-2, 13}, {15, 16}}, 6)});
}

Canvas::Distance ListSign() {
    Strokes lines;
    for (float y : {11.f, 0.f, -11.f}) {
        lines.push_back(Disc({-14, y}, 3));
        lines.push_back(Lines({{-5, y}, {15, y}}, 5));
    }
    return Any(lines);
}

Canvas::Distance SearchSign() {
    return Any({RingShape({-4, 4}, 10, 5), Lines({{5, -5}, {14, -14}}, 6)});
}

Canvas::Distance ShuffleSign() {
    return Any({Lines({{-16, 9}, {-7, 9}, {7, -9}, {14, -9}}, 4), Lines({{-16, -9}, {-7, -9}, {7, 9}, {14, 9}}, 4),
                Lines({{9, 15}, {15, 9}, {9, 3}}, 4), Lines({{9, -3}, {15, -9}, {9, -15}}, 4)});
}

// The loudspeaker is a box, a closed triangle drawn as a line, and a thick stroke that fills the
// hollow inside the triangle. A cross beside it stands for mute, two bent waves for sound.
Canvas::Distance MuteSign(bool isMute) {
    Strokes strokes = {Box({-11, 0}, {5, 6}, 1), Lines({{-8, 0}, {0, 11}, {0, -11}, {-8, 0}}, 5),
                       Lines({{-4, 6}, {-4, -6}}, 8)};
    if (isMute) {
        strokes.push_back(Lines({{7, 6}, {17, -6}}, 4));
        strokes.push_back(Lines({{7, -6}, {17, 6}}, 4));
    } else {
        strokes.push_back(Lines({{7, 7}, {10, 0}, {7, -7}}, 4));
        strokes.push_back(Lines({{13, 12}, {18, 0}, {13, -12}}, 4));
    }
    return Any(strokes);
}

// 1 points up and -1 down: the factor mirrors all heights, so the head ends up at y = 14 or -14.
Canvas::Distance ArrowSign(float way) {
    return Any({Lines({{0, -14 * way}, {0, 14 * way}}, 5), Lines({{-11, 3 * way}, {0, 14 * way}, {11, 3 * way}}, 5)});
}

Canvas::Distance BinSign() {
    return Any({Lines({{-13, 10}, {13, 10}}, 4), Lines({{-5, 15}, {5, 15}}, 4),
                Lines({{-10, 8}, {-8, -14}, {8, -14}, {10, 8}}, 4), Lines({{-3, 4}, {-3, -9}}, 3),
                Lines({{3, 4}, {3, -9}}, 3)});
}

Canvas::Distance TickSign() {
    return Lines({{-11, 1}, {-3, -9}, {12, 10}}, 6);
}

// ---- Pictures

Image Tab(const Canvas::Distance& sign, bool isOn) {
    Canvas canvas(260, 64);
    canvas.Fill(Box({0, -2}, {126, 28}, 26), Color::Hex(0x2B1B4D44), 6);
    canvas.Fill(Box({0, 1}, {126, 28}, 26), Color::Hex(isOn ? 0xFFDFA3FF : 0xE9E3FAFF),
                Color::Hex(isOn ? 0xFFB95CFF : 0xD3C8F3FF));
    Image picture = canvas.Picture();
    Canvas icon(260, 64);
    // Subtracting the offset from the point moves the sign to x = -92, near the left end, and
    // leaves the rest of the tab free.
    icon.Fill([&](glm::vec2 p) { return sign(p - glm::vec2(-92, 1)); }, Color::Hex(isOn ? 0x4A3B6BFF : 0x7A68ACFF));
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            Color ink = icon.Picture().Get(x, y);
            // The icon's alpha is the share of its colour. Its own alpha is set to 1 for the
            // mixing, so an opaque tab stays opaque under the icon's soft edges.
            picture.Set(x, y, Mix(picture.Get(x, y), ink.WithAlpha(1), ink.a));
        }
    return picture;
}

// The two colours count only while the button is on, when the sign turns white. Off, the button is
// pale with a violet sign, whatever is passed.
Image ToolButton(const Canvas::Distance& sign, bool isOn, uint32_t onTop = 0xFFB45EFF, uint32_t onBottom = 0xF27A2EFF) {
    Canvas canvas(80, 64);
    canvas.Fill(Box({0, -2}, {37, 28}, 18), Color::Hex(0x2B1B4D44), 6);
    canvas.Fill(Box({0, 1}, {37, 28}, 18), Color::Hex(isOn ? onTop : 0xFFFFFFFF),
                Color::Hex(isOn ? onBottom : 0xE9E3FAFF));
    canvas.Fill([&](glm::vec2 p) { return sign(p - glm::vec2(0, 1)); }, Color::Hex(isOn ? 0xFFFFFFFF : 0x6B4FC0FF));
    return canvas.Picture();
}

Image Slot(bool hasFocus) {
    Canvas canvas(64, 64);
    canvas.Fill(Box({0, 0}, {31, 31}, 18), Color::Hex(hasFocus ? 0xFF9F45FF : 0xDDD3F7FF));
    // The inner box leaves a rim of 3 pixels with focus and 1.5 without.
    canvas.Fill(Box({0, 0}, {hasFocus ? 28.f : 29.5f, hasFocus ? 28.f : 29.5f}, 16),
                Color::Hex(hasFocus ? 0xFFF1DCFF : 0xFBF9FFFF));
    return canvas.Picture();
}

Image SortingArrow(float way) {
    Canvas canvas(32, 24);
    canvas.Fill(Lines({{-9, -5 * way}, {0, 5 * way}, {9, -5 * way}}, 6), Color::Hex(0xF27A2EFF));
    return canvas.Picture();
}

// The sign is not scaled, so it has to fit the ground, which reaches 30 to the sides and 19 up and
// down.
Image Tag(const Canvas::Distance& sign, uint32_t top, uint32_t bottom) {
    Canvas canvas(64, 44);
    canvas.Fill(Box({0, 0}, {30, 19}, 19), Color::Hex(top), Color::Hex(bottom));
    canvas.Fill(sign, Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

Image Down(int frame) {
    Canvas canvas(44, 44);
    canvas.Fill(Disc({0, 0}, 20), Color::Hex(0x5FA8FFFF), Color::Hex(0x2F6FE0FF));
    // Frames count from 1. The arrow sinks by 1.5 each time, from 6 to -4.5 at frame 8, where its
    // tip at -10.5 nearly touches the line at -12.
    float drop = 6 - 1.5f * float(frame - 1);
    canvas.Fill(Any({Lines({{0, drop + 6}, {0, drop - 5}}, 4), Lines({{-6, drop}, {0, drop - 6}, {6, drop}}, 4),
                     Lines({{-9, -12}, {9, -12}}, 3)}),
                Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

Image DownEnd(int frame) {
    Canvas canvas(44, 44);
    // Grows quickly, overshoots a little and settles: 0.52 at frame 1, 1.0 at 5, 1.05 at 6, then
    // back to 1.0 at 8.
    float size = std::min(0.4f + 0.12f * float(frame), 1.2f - 0.025f * float(frame));
    canvas.Fill(Disc({0, 0}, 20 * std::min(size, 1.05f)), Color::Hex(0x7FE3B5FF), Color::Hex(0x2FB57CFF));
    // Dividing the point enlarges or shrinks the tick, and multiplying the result turns the
    // distance back into pixels, so the edge is equally sharp at all sizes. The size must not be
    // 0.
    canvas.Fill([=](glm::vec2 p) { return TickSign()(p / (0.8f * size)) * 0.8f * size; }, Color::Hex(0xFFFFFFFF));
    return canvas.Picture();
}

}  // namespace

std::vector<SheetEntry> SongSheet() {
    std::vector<SheetEntry> sheet = {
        {"wsetting_music_slot", Slot(false), 24},
        {"wsetting_music_slot_focus", Slot(true), 24},
        {"wsetting_music_category_up", SortingArrow(1)},
        {"wsetting_music_category_down", SortingArrow(-1)},
        {"wsetting_music_tag_new", Tag(Star({0, 0}, 15, 7, 5), 0xFFD97AFF, 0xF39A2DFF)},
        {"wsetting_music_tag_hot",
         Tag(Any({Ellipse({0, -5}, {9, 9}), Lines({{0, 12}, {-5, 0}, {5, -2}, {0, 12}}, 5)}), 0xFF9AA5FF, 0xEE4A5CFF)},
        {"wsetting_music_tag_event",
         Tag(Any({Lines({{-7, -13}, {-7, 13}}, 3), Box({2, 6}, {8, 6}, 1)}), 0x86B6FFFF, 0x4C7DF0FF)},
        {"wsetting_music_tag_random", Tag(ShuffleSign(), 0xB79BFFFF, 0x7A4FE0FF)},
        {"wsetting_song_tab_06up", ToolButton(ArrowSign(1), false)},
        {"wsetting_song_tab_07down", ToolButton(ArrowSign(-1), false)},
        {"wsetting_song_tab_08delete", ToolButton(BinSign(), false)}};
    for (bool isOn : {false, true}) {
        // Adds the ending for the state of the current round, so each name here yields two
        // sprites.
        auto add = [&](const char* name, Image picture) {
            sheet.push_back({std::string(name) + (isOn ? "_on" : "_off"), std::move(picture)});
        };
        add("wsetting_music_tab_05playlist", Tab(ListSign(), isOn));
        add("wsetting_music_tab_06musiclist", Tab(NoteSign(), isOn));
        add("wsetting_song_tab_01search", ToolButton(SearchSign(), isOn));
        add("wsetting_song_tab_02new", ToolButton(Star({0, 0}, 17, 8, 5), isOn));
        add("wsetting_song_tab_05shuffle", ToolButton(ShuffleSign(), isOn));
        add("wsetting_song_tab_09all", ToolButton(TickSign(), isOn));
        // Here the state changes the sign as well as the colours: on shows the cross on pink, off
        // the waves on the pale button.
        add("wsetting_song_tab_11mute", ToolButton(MuteSign(isOn), isOn, 0xFFA3B5FF, 0xEE5A78FF));
    }
    // The names have a fixed 0 before the number, which suits frames of one digit.
    for (int frame = 1; frame <= 8; ++frame) {
        sheet.push_back({fmt::format("wait_slot_music_down0{}", frame), Down(frame)});
        sheet.push_back({fmt::format("wait_slot_music_end0{}", frame), DownEnd(frame)});
    }
    return sheet;
}
