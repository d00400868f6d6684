#pragma once

#include "platform/render/gl_object.h"

// The parts of a vertex, at the same place in every shader: each reads the ones it declares by these names.
enum class VertexPart : uint8_t {
    Position,  // a_position
    Normal,    // a_normal
    Tangent,   // a_tangent
    Color,     // a_color
    Uv,        // a_uv
    Uv2,       // a_uv2
    Joints,    // a_joints
    Weights,   // a_weights
    Unit,      // a_unit: which of several textures
};

// Where a part lies within one vertex, and as what.
struct VertexField {
    enum class Type : uint8_t {
        Float,
        Fraction8,  // a byte that reads as 0..1
        Integer8,   // a byte that reads as a whole number
        Integer16,
    };
    VertexPart part;
    uint8_t count;
    Type type;
    uint16_t offset;
};

// Triangles on the graphics side, with the corners clockwise as seen from the front. What they mean, such as bones, is
// kept by the owner.
class Mesh {
public:
    Mesh(std::span<const VertexField> fields, int vertexSize);

    // Vertices that code writes every frame say so, which lets the device keep the last frame's while it draws them.
    void SetVertices(const void* vertices, size_t count, bool isChangedOften = false);
    void SetIndices(std::span<const uint32_t> indices);

    bool IsAlive() const { return m_array.IsAlive(); }  // false once its window is gone
    size_t IndexCount() const { return m_indexCount; }
    void Draw() const { Draw(0, m_indexCount); }
    void Draw(size_t firstIndex, size_t count) const;

private:
    GlObject m_array, m_vertices, m_indices;
    int m_vertexSize;
    size_t m_indexCount = 0;
    bool m_isShort = false;  // two bytes an index
};
