/*
 * Makes the materials of a figure by painting small square pictures and pairing them with the name
 * of a shader. Each painted material gives Paint a function that tells the colour at a place
 * between 0 and 1, so patterns don't depend on the picture's size. Cloth gets its pattern from
 * MarkOf, which only says how strongly a spot is marked.
 */
#include "figures/stuff.h"

#include "platform/render/image.h"

namespace {

constexpr const char *CLOTH_SHADER = "MatCap/Vertex/Textured Add_2side", *SKIN_SHADER = "Custom/BlendingTexture_MatCap";
constexpr Color LIGHT{1, 1, 1, 1}, SHADE = Color::Hex(0x2B2A55FF);

std::vector<uint8_t> Paint(int size, const std::function<Color(glm::vec2 place)>& colorAt) {
    Image image(size, size);
    // Colours are taken at the middle of each pixel: in a picture of 4 the first one is at 0.125.
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) image.Set(x, y, colorAt((glm::vec2(x, y) + 0.5f) / float(size)));
    return image.ToPng();
}

// How much of the second colour there is, from 0 to 1.
float MarkOf(FigureStyle::Cloth pattern, glm::vec2 place) {
    using enum FigureStyle::Cloth;
    // Six by five cells, with each row shifted by half a cell against the one below; off is the
    // distance from the cell's middle, 0 to 0.5 each way.
    glm::vec2 cell = place * glm::vec2(6, 5);
    cell.x += 0.5f * std::floor(cell.y);
    glm::vec2 off = glm::abs(glm::fract(cell) - 0.5f);
    // 1 inside the size, 0 outside, with a soft edge of 0.04 to either side.
    auto within = [](float far, float size) { return 1 - glm::smoothstep(size - 0.04f, size + 0.04f, far); };
    switch (pattern) {
        case Stripes:
            return within(off.y, 0.2f);
        case Dots:
            return within(glm::length(off), 0.17f);
        case Stars:
            // The roots pull the sides inwards: the points reach 0.38 from the middle, but the
            // diagonals only 0.096 each way.
            return within(std::sqrt(off.x) + std::sqrt(off.y), 0.62f);
        case Knit:
            // One zigzag band of ten teeth, its middle line running between 0.58 and 0.65 of the
            // height.
            return within(std::abs(place.y * 5 - 2.9f - std::abs(glm::fract(place.x * 10) - 0.5f) * 0.7f), 0.16f);
        case Checks:
            // The two sets of bands add up, so crossings are twice as strong as single bands: 0.5
            // against 0.25.
            return 0.25f * (within(off.y, 0.15f) + within(std::abs(glm::fract(place.x * 10) - 0.5f), 0.18f));
        default:
            return 0;
    }
}

}  // namespace

GltfWriter::Material Stuff::Cloth(const std::string& name, const Color& color, FigureStyle::Cloth pattern) {
    auto colorAt = [&](glm::vec2 place) { return Mix(color, LIGHT, 0.85f * MarkOf(pattern, place)); };
    // One colour needs no more than 4 pixels a side.
    return {name, CLOTH_SHADER, {}, Paint(pattern == FigureStyle::Cloth::Plain ? 4 : 64, colorAt)};
}

// Darker at the tips, with a band of light around the crown.
GltfWriter::Material Stuff::Hair(const Color& color) {
    auto colorAt = [&](glm::vec2 place) {
        float strand = std::abs(glm::fract(place.x * 16) - 0.5f);
        // The strands make the band wavy: its middle moves between 0.74 and 0.715.
        float shine = 1 - glm::smoothstep(0.015f, 0.04f, std::abs(place.y - 0.74f + 0.05f * strand));
        return Mix(Mix(color, SHADE, 0.22f * (1 - place.y) + 0.06f * strand), LIGHT, 0.25f * shine);
    };
    return {"hair", CLOTH_SHADER, {}, Paint(64, colorAt)};
}

GltfWriter::Material Stuff::Skin(const FigureStyle& style) {
    // A body "m3" gives "m3_nude"; the picture is the style's skin in one colour.
    return {style.body.empty() ? "skin" : style.body + "_nude", SKIN_SHADER, {}, Image(4, 4, style.skin).ToPng()};
}

GltfWriter::Material Stuff::Face(const FigureStyle& style) {
    auto twoEyesAndAMouth = [&](glm::vec2 place) {
        // Folds the face down its middle, so that the one eye tested at 0.17 appears at 0.33 and
        // 0.67.
        place.x = std::abs(place.x - 0.5f);
        if (glm::length((place - glm::vec2(0.17f, 0.42f)) / glm::vec2(0.045f, 0.075f)) < 1) return SHADE;
        bool isMouth = glm::length((place - glm::vec2(0, 0.23f)) / glm::vec2(0.05f, 0.02f)) < 1;
        return isMouth ? Color::Hex(0xC24B55FF) : style.skin;
    };
    // A face picture that the style brings along is used as it is; the drawn one only fills in.
    return {"face", SKIN_SHADER, {}, style.face.empty() ? Paint(64, twoEyesAndAMouth) : style.face};
}
