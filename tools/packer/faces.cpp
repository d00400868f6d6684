#include "draw_popups/canvas.h"
#include "figures/figure.h"
#include "packer/clothes.h"
#include "packer/palette.h"

using namespace Shapes;

namespace {

constexpr float Y = -8;  // of the eyes, from the picture's middle

struct Looks {
    Color eyes;
    float tall, wide;  // of the eyes
    float apart = 20;
};

// The four faces that every body has: calm, sunny, dreamy and cheeky.
constexpr Looks LOOKS[] = {{Color::Hex(0x4A3226FF), 10, 7.5f},
                           {Color::Hex(0x3E7C59FF), 11.5f, 9},
                           {Color::Hex(0x5B5FC0FF), 12, 8},
                           {Color::Hex(0xA5542FFF), 9, 9.5f}};

}  // namespace

std::vector<uint8_t> Wardrobe::FacePicture(const std::string& name) {
    FigureStyle style = Figures::StyleOf(name.substr(0, 2));
    size_t digits = name.find("face_") + 5;
    const Looks& looks = LOOKS[size_t(std::clamp(name.at(digits + 1) - '1', 0, 3))];
    std::string mood = name.size() > digits + 3 ? name.substr(digits + 3) : "normal";
    auto is = [&](const char* word) { return mood.find(word) != mood.npos; };

    Canvas canvas(256, 128);
    canvas.Fill([](glm::vec2) { return -1.f; }, style.skin);
    Color blush = Mix(style.skin, {1, 0.35f, 0.4f, 1}, is("shy") ? 0.65f : 0.35f), ink = Palette::INK,
          brow = Mix(style.hair, ink, 0.3f);
    for (float side : {-1.f, 1.f}) {
        float x = side * looks.apart;
        canvas.Fill(Ellipse({x * 1.45f, Y - 15}, {9, 5}), blush, 4);
        bool isClosed = is("blink") || is("smile") || (is("wink") && side > 0) || is("bored");
        if (isClosed) {
            float bend = is("smile") || is("wink") ? 5 : is("bored") ? 0 : -4;
            canvas.Fill(Lines({{x - 8, Y - bend / 2}, {x, Y + bend}, {x + 8, Y - bend / 2}}, 3), ink);
        } else {
            canvas.Fill(Ellipse({x, Y}, {looks.wide + 1.5f, looks.tall + 1.5f}), ink);
            canvas.Fill(Ellipse({x, Y}, {looks.wide, looks.tall}), {1, 1, 1, 1});
            canvas.Fill(Ellipse({x - side, Y - 1}, {looks.wide * 0.72f, looks.tall * 0.82f}), looks.eyes);
            canvas.Fill(Ellipse({x - side, Y - 2}, {looks.wide * 0.35f, looks.tall * 0.45f}), ink);
            canvas.Fill(is("twinkle") ? Star({x + 1, Y + 3}, 6, 2.5f, 4) : Disc({x + 1.5f, Y + 4}, 2.5f), {1, 1, 1, 1});
        }
        float tilt = is("angry") ? -5 : is("cry") ? 5 : 0;
        canvas.Fill(Lines({{x - side * 8, Y + 17 + tilt}, {x + side * 8, Y + 18 - tilt * 0.4f}}, 3), brow);
        if (is("cry")) canvas.Fill(Ellipse({x + side * 5, Y - 15}, {3.5f, 6}), Color::Hex(0x7CC8F2FF));
    }
    canvas.Fill(Lines({{-1.5f, Y - 10}, {1.5f, Y - 10}}, 2.5f), blush);
    Color lips = Color::Hex(0xC24B55FF);
    if (is("big") || is("open") || is("twinkle")) {
        canvas.Fill(Ellipse({0, Y - 23}, {is("open") ? 4.f : 8.f, 6}), lips);
        if (is("big")) canvas.Fill(Ellipse({0, Y - 20}, {6, 2}), {1, 1, 1, 1});
    } else {
        float bend = is("cry") || is("angry") ? -3 : is("bored") ? 0 : 3;
        canvas.Fill(Lines({{-6, Y - 21 + bend / 2}, {0, Y - 22 - bend / 2}, {6, Y - 21 + bend / 2}}, 3), lips);
    }
    return canvas.Picture().ToPng();
}

void Makers::FacePicture(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("picture", order.name, Wardrobe::FacePicture(order.name));
}
