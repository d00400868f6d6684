#pragma once

#include "platform/scene/shapes.h"
#include "platform/stage/geometry.h"

// Writes models as binary glTF files. Everything is given in the client's own space and turned into the file's here.
class GltfWriter {
public:
    GltfWriter();
    ~GltfWriter();
    GltfWriter(GltfWriter&& other) noexcept;
    GltfWriter& operator=(GltfWriter&& other) noexcept;

    struct Material {
        std::string name;
        std::string shader;
        Color color;
        std::vector<uint8_t> png;  // may be empty
    };
    struct Surface {
        std::vector<glm::vec3> positions, normals;
        std::vector<glm::vec2> uvs;
        std::vector<Geometry::Influence> influences;  // bones as numbers of the skin's nodes; empty without a skin
        std::vector<uint32_t> corners;                // clockwise as seen from the front
        int material = -1;
    };
    struct Motion {
        int node = 0;
        std::vector<glm::vec3> positions;  // either list may be empty
        std::vector<glm::quat> rotations;
    };

    int AddNode(const std::string& name, int parent, const glm::vec3& position,
                const glm::quat& rotation = glm::quat(1, 0, 0, 0));  // parent -1: a root
    glm::mat4 WorldOf(int node) const;
    int AddMaterial(const Material& material);
    // The nodes stand where the meshes were laid on them.
    int AddSkin(const std::vector<int>& nodes);
    void AddMesh(int node, const std::vector<Surface>& surfaces, int skin = -1);
    void AddClip(const std::string& name, bool isLooping, float framesPerSecond, const std::vector<Motion>& motions);

    std::vector<uint8_t> Write() const;

    // What was added, for whoever takes a picture of it.
    std::span<const Surface> Surfaces() const;
    const Material& MaterialOf(const Surface& surface) const;

private:
    struct State;
    std::unique_ptr<State> m_state;
};
