/*
 * Builds the skin and cloth of a figure as grids of points joined by triangles. Lock makes rings
 * for Loft, and Loft and Ball describe their surface as a function that Sheet samples; Sheet alone
 * applies the origin and scale and writes to the surface. Shapes are added behind what a surface
 * already holds, so several can share one.
 */
#include "figures/body_builder.h"

#include <glm/gtc/constants.hpp>

#include "figures/figure.h"

std::string SideBone(float side, std::string_view bone) {
    return fmt::format("Bip01 {} {}", side < 0 ? 'L' : 'R', bone);
}

BodyBuilder::BodyBuilder(const FigureStyle& style)
    : m_scale(Physique{style.height, style.width}.Scaled(glm::vec3(1))),
      m_headMiddle(Figures::BonePlace(style, "Bip01 Head") + Y(Figures::HEAD_MIDDLE * style.headSize)),
      m_headSize(style.headSize) {}

// A copy with another origin and scale, so the builder it came from goes on working in the body's
// measures.
BodyBuilder BodyBuilder::OnHead() const {
    BodyBuilder head = *this;
    head.m_origin = m_headMiddle;
    head.m_scale = glm::vec3(m_headSize);
    return head;
}

// The corner order that shows its front where the normals point.
static void AddTriangle(GltfWriter::Surface& to, uint32_t a, uint32_t b, uint32_t c) {
    // Turned by the normals, so the shapes needn't care which way round their grid runs, but their
    // normals must point outward.
    glm::vec3 face = glm::cross(to.positions[b] - to.positions[a], to.positions[c] - to.positions[a]);
    if (glm::dot(face, to.normals[a] + to.normals[b] + to.normals[c]) < 0) std::swap(b, c);
    to.corners.insert(to.corners.end(), {a, b, c});
}

// Makes (columns + 1) * (rows + 1) points, row by row, so both counts must be at least 1. On a
// closed shape the last column lies on the first: the two need different places in the picture.
void BodyBuilder::Sheet(int columns, int rows, const std::function<Point(float, float)>& at, Surface& to) const {
    auto first = uint32_t(to.positions.size()), width = uint32_t(columns) + 1;
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column) {
            Point point = at(float(column) / float(columns), float(row) / float(rows));
            Geometry::Influence influence;
            influence.bones[0] = uint16_t(Bones::Number(point.hold.bone));
            // Without a share, `other` may be empty and isn't looked up.
            if (point.hold.share > 0) influence.bones[1] = uint16_t(Bones::Number(point.hold.other));
            influence.weights = {1 - point.hold.share, point.hold.share, 0, 0};
            to.positions.push_back(m_origin + point.place * m_scale);
            // Normals are divided by the scale to stay upright on a stretched surface: with x
            // doubled, (1, 1, 0) becomes (0.5, 1, 0) before it is brought to length 1.
            to.normals.push_back(glm::normalize(point.normal / m_scale));
            // Not on the picture's very edge, where the opposite one would show.
            to.uvs.push_back(glm::clamp(point.uv, 0.01f, 0.99f));
            to.influences.push_back(influence);
        }
    for (uint32_t row = 0; row < uint32_t(rows); ++row)
        for (uint32_t column = 0; column < uint32_t(columns); ++column) {
            uint32_t a = first + row * width + column;
            AddTriangle(to, a, a + width, a + width + 1);
            AddTriangle(to, a, a + width + 1, a + 1);
        }
}

void BodyBuilder::Loft(const std::vector<Ring>& rings, int sides, Surface& to) const {
    // Takes at least two rings, one for each row of the sheet. `along` is a row's share of the
    // way, so multiplying by `last` and rounding gives back the ring's index.
    size_t last = rings.size() - 1;
    auto at = [&](float around, float along) {
        auto index = size_t(std::lround(along * float(last)));
        float angle = around * glm::two_pi<float>();
        auto out = [angle](const Ring& ring) { return ring.across * std::sin(angle) - ring.ahead * std::cos(angle); };
        const Ring &ring = rings[index], &before = rings[index ? index - 1 : 0],
                   &after = rings[std::min(index + 1, last)];
        // The slope runs from the ring before to the ring after at the same angle; the end rings
        // use themselves for the missing neighbour.
        glm::vec3 slope = after.center + out(after) - before.center - out(before);
        glm::vec3 normal = glm::cross(slope, ring.across * std::cos(angle) + ring.ahead * std::sin(angle));
        return Point{
            ring.center + out(ring), glm::dot(normal, out(ring)) < 0 ? -normal : normal, {around, along}, ring.hold};
    };
    Sheet(sides, int(last), at, to);
}

void BodyBuilder::Ball(glm::vec3 center, glm::vec3 radii, const Hold& hold, Surface& to, int sides) const {
    auto at = [&](float around, float along) {
        // Runs from the bottom to the top, and around from behind.
        float yaw = around * glm::two_pi<float>(), up = along * glm::pi<float>();
        glm::vec3 out(std::sin(up) * std::sin(yaw), -std::cos(up), -std::sin(up) * std::cos(yaw));
        return Point{center + out * radii, out / radii, {around, along}, hold};
    };
    Sheet(sides, sides * 2 / 3, at, to);
}

void BodyBuilder::Lock(glm::vec3 root, glm::vec3 bend, glm::vec3 tip, float radius, const Hold& hold,
                       Surface& to) const {
    std::vector<Ring> rings;
    // The three places must not lie on one line, or there is no side to find.
    glm::vec3 side = glm::normalize(glm::cross(bend - root, tip - bend));
    // The tip comes first, so the picture's foot lies there. `t` also sets the hold: the root
    // follows `bone` alone, and the other's share grows to its full size at the tip.
    for (float t : {1.f, 0.8f, 0.6f, 0.4f, 0.2f, 0.f}) {
        glm::vec3 from = glm::mix(root, bend, t), until = glm::mix(bend, tip, t);
        // About 0.45 of the radius at the root, nearly all of it at 0.4, and 0.03 at the tip,
        // since a ring of no size would have no normals.
        float size = radius * std::max(0.03f, std::sin(glm::pi<float>() * (0.15f + 0.85f * t)));
        glm::vec3 ahead = glm::cross(side, glm::normalize(until - from));
        rings.push_back({glm::mix(from, until, t), side * size, ahead * size, {hold.bone, hold.other, hold.share * t}});
    }
    Loft(rings, 7, to);
}
