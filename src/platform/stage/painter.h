#pragma once

#include "platform/render/drawable.h"

class Geometry;
class Material;
class Mesh;

// Hands triangles to the shaders: the one place that fills what is not a material's own.
namespace Painter {

// Three rows of a matrix for each bone. What has no bones moves as if it had one.
using BoneRows = std::array<glm::vec4, 3>;
BoneRows ToRows(const glm::mat4& matrix);

struct LightMapPlace {
    int index = -1;
    glm::vec4 scaleOffset{1, 1, 0, 0};
};

// Whether any of the ball may be in the picture.
bool IsInPicture(const View& view, const glm::vec3& center, float radius);

void Draw(const Geometry& geometry, size_t part, const Material& material, const View& view,
          std::span<const BoneRows> bones, const LightMapPlace& lightMap = {});
// Triangles that already lie in the world.
void Draw(const Mesh& mesh, const Material& material, const View& view);

}  // namespace Painter
