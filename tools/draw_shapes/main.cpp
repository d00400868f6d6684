/*
 * Samples a table of distance functions over square cells and writes the result as one PNG, with a
 * JSON list of sprites beside it. Each function gives a signed distance in pixels, negative inside
 * the shape, which main turns into the alpha of a white pixel. Shapes are drawn with y upwards
 * while the JSON counts y from the top, and main converts between the two. The PNG is saved first,
 * so a failure there leaves the JSON unwritten.
 */
#include "platform/device/files.h"
#include "platform/render/image.h"

// Draws the atlas of plain white shapes that sample screens are made of, and that widgets colour as they like:
//   draw_shapes builtin/shapes

namespace {

constexpr int CELL = 64, MARGIN = 2, COLUMNS = 5;

// How far a point lies outside the shape, in pixels; the origin is the cell's centre.
using Distance = std::function<float(glm::vec2)>;

struct Shape {
    const char* name;
    int border;  // of a sliced sprite
    Distance distance;
    float softness = 1;  // width of the edge in pixels
};

// The radius is taken off the half size and given back at the end, which rounds the corners. With
// half 32 and radius 16, the point (32, 0) gives q = (16, -16), so 16 + 0 - 16 = 0: it lies on the
// edge.
float Box(glm::vec2 p, float half, float radius) {
    glm::vec2 q = glm::abs(p) - (half - radius);
    return glm::length(glm::max(q, 0.f)) + std::min(std::max(q.x, q.y), 0.f) - radius;
}

// Clamping `along` to the segment gives round ends. The points a and b must differ, or the
// division is 0 / 0.
float Line(glm::vec2 p, glm::vec2 a, glm::vec2 b, float width) {
    float along = std::clamp(glm::dot(p - a, b - a) / glm::dot(b - a, b - a), 0.f, 1.f);
    return glm::length(p - a - along * (b - a)) - width / 2;
}

float Star(glm::vec2 p, float outer, float inner) {
    // One tenth of the star, folded: between a tip and the notch beside it.
    constexpr float STEP = glm::pi<float>() / 5;
    float angle = std::abs(std::remainder(std::atan2(p.x, p.y), 2 * STEP)), length = glm::length(p);
    glm::vec2 q = length * glm::vec2(std::sin(angle), std::cos(angle));
    glm::vec2 tip(0, outer), notch = inner * glm::vec2(std::sin(STEP), std::cos(STEP)), edge = notch - tip;
    // The normal points away from the centre, so the result is negative inside.
    return glm::dot(q - tip, glm::normalize(glm::vec2(-edge.y, edge.x)));
}

const Shape SHAPES[] = {
    {"white", 0, [](glm::vec2) { return -1.f; }},
    {"box", 20, [](glm::vec2 p) { return Box(p, 32, 16); }},
    {"frame", 20, [](glm::vec2 p) { return std::abs(Box(p, 30.5f, 14.5f)) - 1.5f; }},
    {"shadow", 31, [](glm::vec2 p) { return Box(p, 24, 16) - 2; }, 16},
    {"disc", 0, [](glm::vec2 p) { return glm::length(p) - 32; }},
    {"ring", 0, [](glm::vec2 p) { return std::abs(glm::length(p) - 28) - 4; }},
    {"tick", 0, [](glm::vec2 p) { return std::min(Line(p, {-20, 0}, {-6, -15}, 9), Line(p, {-6, -15}, {20, 16}, 9)); }},
    {"cross", 0,
     [](glm::vec2 p) { return std::min(Line(p, {-18, -18}, {18, 18}, 9), Line(p, {-18, 18}, {18, -18}, 9)); }},
    {"arrow", 0, [](glm::vec2 p) { return std::min(Line(p, {-8, 18}, {10, 0}, 9), Line(p, {10, 0}, {-8, -18}, 9)); }},
    {"star", 0, [](glm::vec2 p) { return Star(p - glm::vec2(0, -2), 32, 14); }},
};

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} ATLAS\n", values[0]);
        return 2;
    }
    int rows = (int(std::size(SHAPES)) + COLUMNS - 1) / COLUMNS, pitch = CELL + 2 * MARGIN;
    Image sheet(COLUMNS * pitch, rows * pitch, {1, 1, 1, 0});
    std::string sprites;
    for (int i = 0; i < int(std::size(SHAPES)); ++i) {
        const Shape& shape = SHAPES[i];
        int left = i % COLUMNS * pitch + MARGIN, top = i / COLUMNS * pitch + MARGIN;
        // The margin is sampled too, so filtering at a sprite's edge meets the shape's own
        // continuation and not its neighbour.
        for (int y = -MARGIN; y < CELL + MARGIN; ++y) {
            for (int x = -MARGIN; x < CELL + MARGIN; ++x) {
                float distance = shape.distance({float(x) + 0.5f - CELL / 2, float(y) + 0.5f - CELL / 2});
                // With softness 1, alpha falls from 1 at half a pixel inside to 0 at half a pixel
                // outside; with 16, the same fall takes 16 pixels.
                float alpha = std::clamp(0.5f - distance / shape.softness, 0.f, 1.f);
                sheet.Set(left + x, sheet.height - top - CELL + y, {1, 1, 1, alpha});
            }
        }
        int b = shape.border;
        sprites += fmt::format("{}\n  \"{}\": {{\"x\": {}, \"y\": {}, \"width\": {}, \"height\": {}{}}}", i ? "," : "",
                               shape.name, left, top, CELL, CELL,
                               b ? fmt::format(", \"border\": [{}, {}, {}, {}]", b, b, b, b) : "");
    }
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name.
    std::string path = values[1], file = path.substr(path.rfind('/') + 1);
    try {
        sheet.SavePng(path + ".png");
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    std::string text = fmt::format("{{\"texture\": \"{}.png\", \"sprites\": {{{}\n}}}}\n", file, sprites);
    return Files::Write(path + ".json", text) ? 0 : 1;
}
