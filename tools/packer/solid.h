#pragma once
#include "figures/gltf_writer.h"

// A thing put together from simple bodies in plain colours. Its light is painted on, softly and from above, so that it
// looks the same wherever it stands.
class Solid {
public:
    using Vec = glm::vec3;

    Solid& Box(Vec center, Vec size, const Color& color, Vec turn = {0, 0, 0});
    Solid& Ball(Vec center, Vec radii, const Color& color);
    Solid& Ball(Vec center, float radius, const Color& color) { return Ball(center, Vec(radius), color); }
    // From one end to the other; a radius of 0 makes a tip.
    Solid& Tube(Vec from, Vec to, float fromRadius, float toRadius, const Color& color, int sides = 14);
    Solid& Tube(Vec from, Vec to, float radius, const Color& color, int sides = 14) {
        return Tube(from, to, radius, radius, color, sides);
    }
    // Around the y axis unless it is turned.
    Solid& Ring(Vec center, float radius, float thickness, const Color& color, Vec turn = {0, 0, 0});
    // A flat shape in the plane of x and y, with this depth. Its outline runs once around and is seen whole from the
    // center.
    Solid& Slab(Vec center, const std::vector<glm::vec2>& outline, float depth, const Color& color,
                Vec turn = {0, 0, 0});
    // Seen from inside only, fading from the floor's colour to the top's.
    Solid& Sky(float radius, const Color& bottom, const Color& top);
    Solid& Add(const Solid& part, Vec place, float scale = 1, Vec turn = {0, 0, 0});
    // What follows shines by itself.
    Solid& Glow(bool glows = true) {
        m_glows = glows;
        return *this;
    }

    // As meshes of the file; with a bone's number they follow it.
    void AddTo(GltfWriter& file, const std::string& name, int skin = -1, int bone = -1, Vec offset = {0, 0, 0}) const;
    // For whoever puts it into the file in another way; its material is added there.
    GltfWriter::Surface SurfaceIn(GltfWriter& file, const std::string& material) const;
    size_t PointCount() const { return m_vertices.size(); }
    bool IsEmpty() const { return m_vertices.empty(); }

private:
    struct Vertex {
        Vec position, normal;
        Color color;
        bool glows;
        Color above{};    // of a fade
        float fade = -1;  // how far up in it; below 0: none
    };
    void Face(std::initializer_list<Vec> corners, const Color& color);
    void Grid(const std::vector<std::vector<Vec>>& rows, Vec inside, const Color& color);

    std::vector<Vertex> m_vertices;
    std::vector<uint32_t> m_corners;
    bool m_glows = false;
};

namespace Outlines {
std::vector<glm::vec2> Star(float outer, float inner, int tips);
std::vector<glm::vec2> Heart(float size);
std::vector<glm::vec2> Disc(float radius, int sides = 24);
}  // namespace Outlines
