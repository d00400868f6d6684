#pragma once

#include "platform/render/drawable.h"
#include "platform/render/gl_object.h"
#include "platform/render/image.h"

class Material;
class Texture;

// One corner of a flat quad. Corners go lower left, upper left, upper right, lower right.
struct QuadCorner {
    glm::vec2 position{0, 0};
    glm::vec2 uv{0, 0};
    uint32_t color = ~0u;  // PackColor
    uint32_t unit = 0;     // for the batch's own use
};

// The corners that a widget draws, four for each quad.
class QuadList {
public:
    std::vector<QuadCorner> corners;

    void Add(const Rect& area, const Rect& uv, const Color& color) { Add(area, uv, PackColor(color)); }
    void Add(const Rect& area, const Rect& uv, uint32_t color) {
        float right = area.x + area.width, top = area.y + area.height;
        float uvRight = uv.x + uv.width, uvTop = uv.y + uv.height;
        corners.push_back({{area.x, area.y}, {uv.x, uv.y}, color});
        corners.push_back({{area.x, top}, {uv.x, uvTop}, color});
        corners.push_back({{right, top}, {uvRight, uvTop}, color});
        corners.push_back({{right, area.y}, {uvRight, uv.y}, color});
    }
};

// A rectangle that lets through only what lies in it, fading at its edges.
struct ClipArea {
    glm::mat4 fromBatch{1};  // from the batch's space to the rectangle's own
    glm::vec2 center{0, 0}, size{0, 0}, softness{0, 0};
};

// Quads that are drawn together again and again, while some of them change. Pieces stay in the order in which they
// were added. Neighbours share a draw call, also with different textures, until one brings a material of its own.
class Batch {
public:
    void Clear();
    // Without a material the batch's own shader draws it. Room is kept for `room` corners at least, so that the piece
    // may grow.
    int Add(std::shared_ptr<Texture> texture, std::shared_ptr<Material> material, size_t count, size_t room = 0);
    bool Fits(int piece, size_t count) const { return count <= m_pieces[size_t(piece)].room; }
    // Where to write the piece's corners: exactly `count`, which must fit, else everything is added anew.
    std::span<QuadCorner> Write(int piece, size_t count);

    int RunCount() const { return int(m_runs.size()); }  // draw calls
    bool IsEmpty() const { return m_corners.empty(); }
    void Draw(int run, const View& view, const glm::mat4& model, float alpha, std::span<const ClipArea> clips);

private:
    struct Piece {
        uint32_t first, room;
        uint32_t used;
        uint32_t unit;
    };
    struct Run {
        std::shared_ptr<Material> material;
        std::vector<std::shared_ptr<Texture>> textures;
        uint32_t first, count;  // corners
    };
    void Upload();

    std::vector<QuadCorner> m_corners;
    std::vector<Piece> m_pieces;
    std::vector<Run> m_runs;
    bool m_isChanged = false;
    GlObject m_array, m_buffer;
};
