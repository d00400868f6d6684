#pragma once

#include "figures/gltf_writer.h"
#include "figures/skeleton.h"

struct FigureStyle;

// Makes the soft surfaces of a figure. Places are those of the grown-up man, and are fitted to the figure's size; on
// the head they are counted from its middle, because heads are as large on children as on grown-ups.
class BodyBuilder {
public:
    using Surface = GltfWriter::Surface;
    // Whom a point follows: one bone, or partly another.
    struct Hold {
        std::string bone, other = {};
        float share = 0;  // of the other
    };
    // Points around an axis.
    struct Ring {
        glm::vec3 center;
        glm::vec3 across, ahead;  // half its width and half its depth
        Hold hold;
    };
    struct Point {
        glm::vec3 place, normal;
        glm::vec2 uv;
        Hold hold;
    };

    explicit BodyBuilder(const FigureStyle& style);
    BodyBuilder OnHead() const;

    // The picture's seam lies behind, and its foot at the first ring.
    void Loft(const std::vector<Ring>& rings, int sides, Surface& to) const;
    void Ball(glm::vec3 center, glm::vec3 radii, const Hold& hold, Surface& to, int sides = 10) const;
    // Full in the middle and pointed at its end: a lock of hair, a tail.
    void Lock(glm::vec3 root, glm::vec3 bend, glm::vec3 tip, float radius, const Hold& hold, Surface& to) const;
    // Any surface, by its point for each share of the way around and along.
    void Sheet(int columns, int rows, const std::function<Point(float around, float along)>& at, Surface& to) const;

private:
    glm::vec3 m_origin{0}, m_scale{1};
    glm::vec3 m_headMiddle;
    float m_headSize;
};

constexpr glm::vec3 X(float size) {
    return {size, 0, 0};
}
constexpr glm::vec3 Y(float size) {
    return {0, size, 0};
}
constexpr glm::vec3 Z(float size) {
    return {0, 0, size};
}

// "Bip01 L Hand" for the side -1.
std::string SideBone(float side, std::string_view bone);
