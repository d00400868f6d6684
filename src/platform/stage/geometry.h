#pragma once

#include "platform/scene/shapes.h"

class Mesh;

// Triangles of the 3D scene, with what bones, colours and pictures do to them. Models bring theirs; code may build one
// and rewrite its points every frame. Every list is as long as the positions, or empty.
class Geometry {
public:
    // The triangles of one material.
    struct Part {
        size_t first = 0, count = 0;  // corners
    };
    // A point follows up to four bones.
    struct Influence {
        std::array<uint16_t, 4> bones{};
        glm::vec4 weights{1, 0, 0, 0};
    };
    // Where a bone was when the points were laid on it, undone: the first three rows of the matrix.
    using BindPose = std::array<glm::vec4, 3>;
    // What phones can hold for one mesh while they draw it.
    static constexpr size_t MAX_BONES = 75;

    explicit Geometry(std::string name = {});
    ~Geometry();

    const std::string& Name() const { return m_name; }
    void Clear();

    void SetPositions(std::vector<glm::vec3> positions);
    void SetNormals(std::vector<glm::vec3> normals);
    void SetColors(std::vector<Color> colors);
    void SetUvs(std::vector<glm::vec2> uvs);
    void SetUvs2(std::vector<glm::vec2> uvs);
    // Corners clockwise as seen from the front. Without parts, all triangles use the first material.
    void SetTriangles(std::vector<uint32_t> corners, std::vector<Part> parts = {});
    // Bones are numbers of bind poses. Throws when a point names one that isn't there, or when there are more in use
    // than phones can hold.
    void SetSkin(std::vector<Influence> influences, std::vector<glm::mat4> bindPoses);
    // Points that code rewrites again and again say so: the device then keeps the old ones while it draws them.
    void SetChangedOften(bool isChangedOften) { m_isChangedOften = isChangedOften; }

    const std::vector<glm::vec3>& Positions() const { return m_positions; }
    const std::vector<glm::vec3>& Normals() const { return m_normals; }
    const std::vector<Color>& Colors() const { return m_colors; }
    const std::vector<glm::vec2>& Uvs() const { return m_uvs; }
    const std::vector<uint32_t>& Triangles() const { return m_triangles; }
    const std::vector<Part>& Parts() const { return m_parts; }
    const std::vector<Influence>& Influences() const { return m_influences; }
    const std::vector<BindPose>& BindPoses() const { return m_bindPoses; }
    // The bones that points follow, in the order in which drawing hands them over.
    const std::vector<uint16_t>& UsedBones() const { return m_usedBones; }
    glm::vec3 Center() const { return m_center; }
    float Radius() const { return m_radius; }

    // The triangles on the graphics side, brought up to date. Needs a window.
    const Mesh& Uploaded() const;

private:
    std::string m_name;
    std::vector<glm::vec3> m_positions, m_normals;
    std::vector<Color> m_colors;
    std::vector<glm::vec2> m_uvs, m_uvs2;
    std::vector<uint32_t> m_triangles;
    std::vector<Part> m_parts;
    std::vector<Influence> m_influences;
    std::vector<BindPose> m_bindPoses;
    std::vector<uint16_t> m_usedBones;
    glm::vec3 m_center{0};
    float m_radius = 0;
    bool m_isChangedOften = false;

    mutable std::unique_ptr<Mesh> m_mesh;
    mutable bool m_hasNewPoints = true, m_hasNewTriangles = true;
};
