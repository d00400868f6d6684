/*
 * Builds meshes of triangles from simple shapes and hands them to a glTF file. The shape methods
 * append to two shared lists, the points and the indices into them, note how many points were
 * there before, and return the solid so that calls can be chained. Flat sides go through Face,
 * which gives each side its own points, while Ball and Tube go through Grid, which shares points
 * for a round look. Glow changes only what Box, Ball, Tube, Ring and Slab add after it. At the end
 * SurfaceIn paints a palette and points each vertex at its colour and shade.
 */
#include "packer/solid.h"

#include <glm/gtc/constants.hpp>

#include "platform/render/image.h"

using Vec = Solid::Vec;

// The corners must lie in one plane, run counterclockwise seen from outside, and form a convex
// shape, because they are cut into a fan around the first one: four corners give 0 1 2 and 0 2 3.
// The first three may not lie on one line, or the normal can't be normalized.
void Solid::Face(std::initializer_list<Vec> corners, const Color& color) {
    const Vec* c = corners.begin();
    Vec normal = glm::normalize(glm::cross(c[1] - c[0], c[2] - c[0]));
    auto first = uint32_t(m_vertices.size());
    for (const Vec& corner : corners) m_vertices.push_back({corner, normal, color, m_glows});
    for (uint32_t i = 2; i < corners.size(); ++i) m_corners.insert(m_corners.end(), {first, first + i - 1, first + i});
}

Solid& Solid::Box(Vec center, Vec size, const Color& color, Vec turn) {
    glm::quat rotation = FromEuler(turn);
    auto corner = [&](float x, float y, float z) { return center + rotation * (Vec(x, y, z) * size * 0.5f); };
    for (int axis = 0; axis < 3; ++axis)
        for (float side : {-1.f, 1.f}) {
            auto at = [&](float u, float v) {
                Vec p(0);
                p[axis] = side;
                // Multiplying u by the side reverses the order of the corners on the negative
                // side, so that the normal Face works out leads outward on both.
                p[(axis + 1) % 3] = u * side;
                p[(axis + 2) % 3] = v;
                return corner(p.x, p.y, p.z);
            };
            Face({at(-1, -1), at(1, -1), at(1, 1), at(-1, 1)}, color);
        }
    return *this;
}

// Rows of points around something; normals lead away from `inside` along the surface.
void Solid::Grid(const std::vector<std::vector<Vec>>& rows, Vec inside, const Color& color) {
    // There must be at least one row, and all rows need the width of the first, since a point is
    // found as first + r * width + i.
    auto first = uint32_t(m_vertices.size()), width = uint32_t(rows[0].size());
    for (const auto& row : rows)
        for (const Vec& point : row) m_vertices.push_back({point, Vec(0), color, m_glows});
    for (uint32_t r = 0; r + 1 < rows.size(); ++r)
        for (uint32_t i = 0; i + 1 < width; ++i) {
            uint32_t a = first + r * width + i, b = a + width;
            for (auto corners : {std::array{a, b, b + 1}, std::array{a, b + 1, a + 1}}) {
                Vec p[3];
                for (int k = 0; k < 3; ++k) p[k] = m_vertices[corners[size_t(k)]].position;
                Vec normal = glm::cross(p[1] - p[0], p[2] - p[0]);
                // Where a row shrinks to a single point, one triangle of a cell has no area. It is
                // left out, as it has no direction to offer.
                if (glm::length(normal) < 1e-9f) continue;
                // This compares the normal with the way from `inside` to the triangle's middle,
                // times three. Callers may therefore give their rows in either direction.
                if (glm::dot(normal, p[0] + p[1] + p[2] - inside * 3.f) < 0) {
                    std::swap(corners[1], corners[2]);
                    normal = -normal;
                }
                // The normal isn't normalized yet, so larger triangles weigh more in the sum.
                for (uint32_t corner : corners) m_vertices[corner].normal += normal;
                m_corners.insert(m_corners.end(), corners.begin(), corners.end());
            }
        }
    // The first point of each row is also its last.
    for (uint32_t r = 0; r < rows.size(); ++r) {
        // Both ends of the seam have gathered only the triangles on their own side. Sharing the
        // sum keeps a visible edge from showing there.
        Vertex &a = m_vertices[first + r * width], &b = m_vertices[first + r * width + width - 1];
        if (glm::distance(a.position, b.position) < 1e-5f) a.normal = b.normal = a.normal + b.normal;
    }
    for (uint32_t i = first; i < m_vertices.size(); ++i) {
        float length = glm::length(m_vertices[i].normal);
        m_vertices[i].normal = length > 0 ? m_vertices[i].normal / length : Vec(0, 1, 0);
    }
}

Solid& Solid::Ball(Vec center, Vec radii, const Color& color) {
    std::vector<std::vector<Vec>> rows;
    for (int r = 0; r <= 8; ++r) {
        std::vector<Vec>& row = rows.emplace_back();
        float up = glm::pi<float>() * float(r) / 8;
        for (int i = 0; i <= 14; ++i) {
            // The remainder makes point 14 exactly the same as point 0, which closes the row and
            // lets Grid find the seam.
            float around = glm::two_pi<float>() * float(i % 14) / 14;
            row.push_back(center +
                          radii * Vec(std::sin(up) * std::cos(around), std::cos(up), std::sin(up) * std::sin(around)));
        }
    }
    Grid(rows, center, color);
    return *this;
}

Solid& Solid::Tube(Vec from, Vec to, float fromRadius, float toRadius, const Color& color, int sides) {
    Vec axis = glm::normalize(to - from);
    // The helper direction must not be parallel to the axis, or the cross product vanishes; a
    // nearly upright tube uses x instead of y. The two ends must differ, too.
    Vec side = glm::normalize(glm::cross(axis, std::abs(axis.y) > 0.9f ? Vec(1, 0, 0) : Vec(0, 1, 0)));
    Vec ahead = glm::cross(axis, side);
    auto circle = [&](Vec center, float radius) {
        std::vector<Vec> points;
        for (int i = 0; i <= sides; ++i) {
            float angle = glm::two_pi<float>() * float(i % sides) / float(sides);
            points.push_back(center + radius * (side * std::cos(angle) + ahead * std::sin(angle)));
        }
        return points;
    };
    auto point = [&](Vec center) { return std::vector<Vec>(size_t(sides) + 1, center); };
    Vec middle = (from + to) / 2.f;
    Grid({circle(from, fromRadius), circle(to, toRadius)}, middle, color);
    // The caps have points of their own, so their normals don't mix with those of the wall and the
    // rim stays sharp. An end with radius 0 needs none.
    if (fromRadius > 0) Grid({point(from), circle(from, fromRadius)}, middle, color);
    if (toRadius > 0) Grid({point(to), circle(to, toRadius)}, middle, color);
    return *this;
}

Solid& Solid::Ring(Vec center, float radius, float thickness, const Color& color, Vec turn) {
    glm::quat rotation = FromEuler(turn);
    constexpr int AROUND = 24, SIDES = 8;
    auto first = uint32_t(m_vertices.size());
    for (int i = 0; i <= AROUND; ++i)
        for (int k = 0; k <= SIDES; ++k) {
            float a = glm::two_pi<float>() * float(i) / AROUND, b = glm::two_pi<float>() * float(k) / SIDES;
            // The normal comes straight from the angles. Grid wouldn't do here: the ring's center
            // lies outside its body, and the inner half has to face towards it.
            Vec out(std::cos(a), 0, std::sin(a)), normal = out * std::cos(b) + Vec(0, std::sin(b), 0);
            m_vertices.push_back(
                {center + rotation * (out * radius + normal * thickness), rotation * normal, color, m_glows});
        }
    for (uint32_t i = 0; i < AROUND; ++i)
        for (uint32_t k = 0; k < SIDES; ++k) {
            uint32_t a = first + i * (SIDES + 1) + k, b = a + SIDES + 1;
            for (auto corners : {std::array{a, a + 1, b + 1}, std::array{a, b + 1, b}}) {
                Vec p[3];
                for (int c = 0; c < 3; ++c) p[c] = m_vertices[corners[size_t(c)]].position;
                if (glm::dot(glm::cross(p[1] - p[0], p[2] - p[0]), m_vertices[corners[0]].normal) < 0)
                    std::swap(corners[1], corners[2]);
                m_corners.insert(m_corners.end(), corners.begin(), corners.end());
            }
        }
    return *this;
}

Solid& Solid::Slab(Vec center, const std::vector<glm::vec2>& outline, float depth, const Color& color, Vec turn) {
    glm::quat rotation = FromEuler(turn);
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        glm::vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Twice the signed area: negative for an outline that runs clockwise, as those of Outlines
        // do. Swapping a and b below then keeps the faces outward.
        area += a.x * b.y - b.x * a.y;
    }
    auto at = [&](glm::vec2 p, float z) { return center + rotation * Vec(p.x, p.y, z * depth / 2); };
    for (size_t i = 0; i < outline.size(); ++i) {
        glm::vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if (area < 0) std::swap(a, b);
        // Each edge gives a triangle in front, one behind in reverse order, and a piece of the
        // rim. The triangles start at the outline's own origin, and two neighbouring points may
        // not coincide.
        Face({at({0, 0}, 1), at(a, 1), at(b, 1)}, color);
        Face({at({0, 0}, -1), at(b, -1), at(a, -1)}, color);
        Face({at(a, 1), at(a, -1), at(b, -1), at(b, 1)}, color);
    }
    return *this;
}

Solid& Solid::Sky(float radius, const Color& bottom, const Color& top) {
    constexpr int ROWS = 8, SIDES = 20;
    auto first = uint32_t(m_vertices.size());
    for (int r = 0; r <= ROWS; ++r)
        for (int i = 0; i <= SIDES; ++i) {
            // It begins a little below the floor.
            float up = -0.1f + float(r) / ROWS * (glm::half_pi<float>() + 0.1f),
                  around = glm::two_pi<float>() * float(i) / SIDES;
            Vec out(std::cos(up) * std::cos(around), std::sin(up), std::cos(up) * std::sin(around));
            // The fade stays at the bottom colour up to the horizon and reaches the top colour at
            // 1 / 1.1 = 0.91 radians, about 52 degrees up.
            m_vertices.push_back({out * radius, -out, bottom, true, top, std::clamp(up * 1.1f, 0.f, 1.f)});
        }
    for (uint32_t r = 0; r < ROWS; ++r)
        for (uint32_t i = 0; i < SIDES; ++i) {
            uint32_t a = first + r * (SIDES + 1) + i, b = a + SIDES + 1;
            for (auto corners : {std::array{a, b, b + 1}, std::array{a, b + 1, a + 1}}) {
                Vec p[3];
                for (int c = 0; c < 3; ++c) p[c] = m_vertices[corners[size_t(c)]].position;
                // The dome stands around the origin, so a normal along p[0] leads outward and is
                // turned to face inside.
                if (glm::dot(glm::cross(p[1] - p[0], p[2] - p[0]), p[0]) > 0) std::swap(corners[1], corners[2]);
                m_corners.insert(m_corners.end(), corners.begin(), corners.end());
            }
        }
    return *this;
}

Solid& Solid::Add(const Solid& part, Vec place, float scale, Vec turn) {
    glm::quat rotation = FromEuler(turn);
    auto first = uint32_t(m_vertices.size());
    // Glow and fade come along with each point, whatever this solid's own Glow says. The scale is
    // the same in all directions, so normals only need the rotation. `part` must be another solid,
    // as the lists grow while it is read.
    for (Vertex vertex : part.m_vertices) {
        vertex.position = place + rotation * (vertex.position * scale);
        vertex.normal = rotation * vertex.normal;
        m_vertices.push_back(vertex);
    }
    for (uint32_t corner : part.m_corners) m_corners.push_back(first + corner);
    return *this;
}

// Each colour is a column of a small picture, dark at its foot and light at its head.
GltfWriter::Surface Solid::SurfaceIn(GltfWriter& file, const std::string& name) const {
    constexpr int SHADES = 32, WIDTH = 4;
    std::vector<std::pair<Color, std::optional<Color>>> colors;
    auto column = [&](const Vertex& vertex) {
        // A plain colour and a fade that starts with it are different entries, each with its own
        // column.
        std::pair color(vertex.color, vertex.fade < 0 ? std::nullopt : std::optional(vertex.above));
        auto known = std::ranges::find(colors, color);
        if (known == colors.end()) known = colors.insert(known, color);
        return int(known - colors.begin());
    };
    // All colours have to be known before the picture gets its size; the later calls of column()
    // only look them up.
    for (const Vertex& vertex : m_vertices) column(vertex);
    // The width is a power of two: 5 colours need 20 pixels and get 32.
    int width = 4;
    while (width < int(colors.size()) * WIDTH) width *= 2;
    Image palette(width, SHADES);
    for (int x = 0; x < int(colors.size()) * WIDTH; ++x)
        for (int y = 0; y < SHADES; ++y) {
            const auto& [color, above] = colors[size_t(x / WIDTH)];
            float light = float(y) / (SHADES - 1);
            if (above) {
                palette.Set(x, y, Mix(color, *above, light));
                continue;
            }
            // The plain colour sits at 0.85 of the height. Below it the column darkens towards
            // violet, and above it at most 0.15 of white is mixed in.
            Color dark = color * Color{0.5f, 0.46f, 0.62f, 1};
            palette.Set(x, y,
                        light < 0.85f ? Mix(dark, color, light / 0.85f) : Mix(color, {1, 1, 1, 1}, light - 0.85f));
        }

    GltfWriter::Surface surface;
    surface.material = file.AddMaterial({name, "Unlit/Texture", {}, palette.ToPng()});
    for (const Vertex& vertex : m_vertices) {
        surface.positions.push_back(vertex.position);
        surface.normals.push_back(vertex.normal);
        // Half the dot product plus a half keeps sides turned away from the light from going all
        // black. A normal straight up gives 0.90 and lands at 0.86 in the column; one straight
        // down gives 0.10 and lands at 0.19.
        float light = 0.5f + 0.5f * glm::dot(vertex.normal, glm::normalize(Vec(-0.35f, 0.8f, 0.5f)));
        light = vertex.fade >= 0 ? 0.02f + 0.96f * vertex.fade : vertex.glows ? 0.85f : 0.1f + 0.85f * light;
        // The middle of the column, so that smoothing doesn't draw in a neighbour's colour: column
        // 2 in a width of 16 gives 2.5 * 4 / 16 = 0.625.
        surface.uvs.push_back({(float(column(vertex)) + 0.5f) * WIDTH / float(width), light});
    }
    surface.corners = m_corners;
    // What counts is the number of stored points: a box takes 24, a ball 135, a ring 225.
    if (m_vertices.size() > 65000) throw std::runtime_error(name + " has too many corners");
    return surface;
}

void Solid::AddTo(GltfWriter& file, const std::string& name, int skin, int bone, Vec offset) const {
    GltfWriter::Surface surface = SurfaceIn(file, name);
    for (Vec& point : surface.positions) point += offset;
    // One influence for each point, all on the same bone, so the mesh moves stiffly with it.
    if (bone >= 0) surface.influences.assign(PointCount(), {.bones = {uint16_t(bone)}});
    file.AddMesh(file.AddNode(name, -1, Vec(0)), {surface}, skin);
}

namespace Outlines {

std::vector<glm::vec2> Star(float outer, float inner, int tips) {
    std::vector<glm::vec2> points;
    for (int i = 0; i < 2 * tips; ++i) {
        // Starts with a tip at the top and goes clockwise, outer and inner points in turn; five
        // tips make ten points, 36 degrees apart.
        float angle = glm::pi<float>() * float(i) / float(tips);
        points.push_back((i % 2 ? inner : outer) * glm::vec2(std::sin(angle), std::cos(angle)));
    }
    return points;
}

std::vector<glm::vec2> Heart(float size) {
    std::vector<glm::vec2> points;
    for (int i = 0; i < 28; ++i) {
        float t = glm::two_pi<float>() * float(i) / 28, s = std::sin(t);
        // At half of t the height is -17, so dividing by 17 puts the lower tip exactly `size`
        // below the origin.
        points.push_back(
            size / 17 *
            glm::vec2(16 * s * s * s, 13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)));
    }
    return points;
}

std::vector<glm::vec2> Disc(float radius, int sides) {
    std::vector<glm::vec2> points;
    for (int i = 0; i < sides; ++i) {
        float angle = glm::two_pi<float>() * float(i) / float(sides);
        points.push_back(radius * glm::vec2(std::sin(angle), std::cos(angle)));
    }
    return points;
}

}  // namespace Outlines
