/*
 * Turns a picture name into an SVG face and renders it as PNG or JPEG. DrawFace reads looks and
 * mood from the name, lets Side draw each half (Side calls Eye, which may call OpenEye), adds nose
 * and mouth and hands the text to SvgLibrary. The helpers keep no state; they share the Face
 * passed down, the gradients iris and blush that DrawFace defines, and the word SKIN, which
 * DrawFace turns into a colour at the end.
 */
#include "drawing/svg_library.h"
#include "packer/clothes.h"
#include "packer/palette.h"
#include "platform/device/text.h"

// A face is drawn 256 wide and high, over the front of the head. One side is drawn, the other is its mirror image.
namespace {

constexpr const char* LASH = "#3B2A3F";

struct Looks {
    const char *iris, *glow;
    float wide, tall;  // of the eyes
    // In degrees, clockwise on the half where the nose is to the left, so 9 lowers the outer
    // corner and -8 raises it. The other half is mirrored.
    float slant;
    bool hasFreckles;
};

// The faces that every body has: calm, sunny, dreamy, cheeky, a doll's and a starry one.
constexpr Looks LOOKS[] = {{"#5A3826", "#C98A4B", 19, 22, 0, false}, {"#22694A", "#7FDDA0", 20, 25, 2, false},
                           {"#44409E", "#A9B8FF", 20, 23, 9, false}, {"#9A4220", "#FFB257", 20, 20, -8, true},
                           {"#2B2A55", "#58B7E8", 21, 27, 0, true},  {"#7A2FA8", "#FF9BE0", 21, 26, 3, false}};

struct Face {
    const Looks& looks;
    std::string mood;
    bool isFemale;

    // Finds the word anywhere in the mood, so "smile" also holds for "smile_big", and the order in
    // which callers test matters.
    bool Is(std::string_view word) const { return mood.find(word) != mood.npos; }
};

std::string Hex(const Color& color) {
    return fmt::format("#{:02X}{:02X}{:02X}", int(color.r * 255 + 0.5f), int(color.g * 255 + 0.5f),
                       int(color.b * 255 + 0.5f));
}

std::string Line(std::string_view path, float width, std::string_view color = LASH) {
    return fmt::format(R"(<path d="{}" fill="none" stroke="{}" stroke-width="{}"/>)", path, color, width);
}

// Around its own middle; the nose is to the left. `mirror` keeps the highlights of both eyes on one side.
std::string OpenEye(const Face& face, int mirror) {
    float w = face.looks.wide, h = face.looks.tall * (face.isFemale ? 1 : 0.92f);
    // The middle literal needs its own delimiter, because the end of url(#iris)" would close a
    // plain raw string.
    std::string eye = fmt::format(R"(<ellipse rx="{}" ry="{}" fill="#FFF"/>)"
                                  R"svg(<ellipse cx="-1.5" cy="1" rx="{}" ry="{}" fill="url(#iris)"/>)svg"
                                  R"(<ellipse cx="-1.5" cy="-1" rx="{}" ry="{}" fill="{}"/>)",
                                  w, h, w * 0.8f, h * 0.95f, w * 0.38f, h * 0.48f, LASH);
    std::string light =
        face.Is("twinkle") ? R"(<path d="M0-17Q2-2 13 0Q2 2 0 17Q-2 2-13 0Q-2-2 0-17" fill="#FFF6C8"/>)"
        : face.Is("heart")
            ? R"(<path d="M0 14C-24-4-8-20 0-7C8-20 24-4 0 14" fill="#FF5C8A"/>)"
            : R"(<circle cx="-6" cy="-8" r="6" fill="#FFF"/><circle cx="6" cy="10" r="2.8" fill="#FFF"/>)";
    // Side mirrors the whole half, so the same factor here undoes that for the highlights: -1 * -1
    // = 1.
    eye += fmt::format(R"svg(<g transform="scale({} 1)">{}</g>)svg", mirror, light);
    eye += Line(fmt::format("M{} -4A{} {} 0 0 1 {} -3", -w, w + 0.5f, h + 1, w + 1), face.isFemale ? 6 : 5);
    if (face.isFemale) eye += Line(fmt::format("M{} {}l9-6M{} -6l8-3", w * 0.72f, -h * 0.66f, w), 3.5f);
    // Added last, so that this skin-coloured lid hides the eye and its lashes down to y = -4,
    // where a new line closes it. The right end at 34 is enough for the widest eye, whose lashes
    // end at 21 + 8 = 29.
    if (face.Is("bored") || face.Is("haughty"))
        eye += R"(<path d="M-28-36H34V-4H-28" fill="SKIN"/>)" + Line("M-20-4H22", 5);
    return eye;
}

std::string Eye(const Face& face, int mirror) {
    if (face.Is("blink") || face.Is("close")) return Line("M-18 4Q0 17 19 3", 5);
    if (face.Is("smile_big") || (face.Is("wink") && mirror > 0)) return Line("M-17 8Q0-16 18 8", 5.5f);
    if (face.Is("cry"))
        return Line("M17-8L-15 3L16 11", 5) + R"(<path d="M14 14Q27 36 14 38Q2 36 14 14" fill="#7CC8F2"/>)";
    return OpenEye(face, mirror);
}

std::string Side(const Face& face, int mirror) {
    // Degrees around the brow's middle: -20 pulls the inner end down into a frown, 16 lifts it.
    float tilt = face.Is("angry") ? -20 : face.Is("cry") || face.Is("shy") ? 16 : 4;
    std::string side =
        fmt::format(R"svg(<ellipse cx="66" cy="179" rx="24" ry="14" fill="url(#blush)" opacity="{}"/>)svg",
                    face.Is("shy") ? 1 : 0.6f);
    side +=
        fmt::format(R"svg(<g transform="translate(46 146) rotate({})">{}</g>)svg", face.looks.slant, Eye(face, mirror));
    side += fmt::format(R"svg(<g transform="translate(46 {}) rotate({})">{}</g>)svg", face.Is("angry") ? 118 : 111,
                        tilt, Line("M-15 1Q0-5 15 1", face.isFemale ? 3 : 4.5f, "#6B4330"));
    // Strokes only 0.1 long become dots 3 wide, thanks to the round line caps set on the svg
    // element.
    if (face.looks.hasFreckles) side += Line("M54 177h.1M63 182h.1M70 175h.1", 3, "#C9805A");
    return fmt::format(R"svg(<g transform="scale({} 1)">{}</g>)svg", mirror, side);
}

std::string Mouth(const Face& face) {
    constexpr const char* LIPS = "#B8434F";
    if (face.Is("smile") || face.Is("twinkle") || face.Is("wink") || face.Is("heart"))
        return fmt::format(
            R"svg(<g transform="translate(0 188) scale({})"><path d="M-16 0Q0 3 16 0Q13 21 0 21Q-13 21-16 0" fill="{}"/>)svg"
            R"(<ellipse cy="15.5" rx="8" ry="5" fill="#FF94A2"/></g>)",
            face.Is("big") ? 1.1f : 0.75f, LIPS);
    if (face.Is("open") || face.Is("cry")) return fmt::format(R"(<ellipse cy="197" rx="7" ry="7.5" fill="{}"/>)", LIPS);
    // As y grows downwards, a control point at 189 between ends at 199 turns the corners down, and
    // one at 202 between ends at 191 turns them up.
    return Line(face.Is("angry")   ? "M-10 199Q0 189 10 199"
                : face.Is("bored") ? "M-8 196H8"
                                   : "M-11 191Q0 202 11 191",
                3.5f, LIPS);
}

Image DrawFace(const std::string& name) {
    constexpr int SIZE = 256;
    // For "f_face_03_smile" this is 7: the second digit, 3, picks LOOKS[2] and the mood becomes
    // "_smile". A 0 or a 9 is clamped to the first or last looks, and at() throws if the name ends
    // before that digit.
    size_t digits = name.find("face_") + 5;
    Face face{LOOKS[size_t(std::clamp(name.at(digits + 1) - '1', 0, int(std::size(LOOKS)) - 1))],
              name.substr(digits + 2), name.starts_with('f')};
    std::string svg = fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-128 0 256 256" stroke-linecap="round" stroke-linejoin="round">)"
        R"(<linearGradient id="iris" x2="0" y2="1"><stop offset=".35" stop-color="{}"/><stop offset="1" stop-color="{}"/></linearGradient>)"
        R"(<radialGradient id="blush"><stop stop-color="#FF7F8E"/><stop offset="1" stop-color="#FF7F8E" stop-opacity="0"/></radialGradient>)"
        R"(<rect x="-128" width="256" height="256" fill="SKIN"/>{}{}{}{}</svg>)",
        face.looks.iris, face.looks.glow, Side(face, -1), Side(face, 1), Line("M-2 175h4", 3.5f, "#D9907C"),
        Mouth(face));
    // Comes after everything is assembled, since the lids from OpenEye use the same word as the
    // background and have to match its colour.
    svg = Text::Replace(svg, "SKIN", Hex(face.Is("skin01") ? Palette::TANNED_SKIN : FigureStyle().skin));
    return SvgLibrary::Render(svg, SIZE, SIZE);
}

}  // namespace

std::vector<uint8_t> Wardrobe::FacePicture(const std::string& name) {
    return DrawFace(name).ToPng();
}

// Each avatar loads twenty of them, and JPEG is read in a third of the time.
void Makers::FacePicture(const AssetOrder& order, BundleWriter& bundle) {
    // JPEG has no transparency; none is needed, as the skin rect fills the whole picture.
    bundle.Add("picture", order.name, DrawFace(order.name).ToJpeg(92));
}
