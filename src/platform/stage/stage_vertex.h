#pragma once

#include "platform/render/mesh.h"

// One vertex as every shader of the 3D scene reads it: one layout for all keeps models, lines and particles on the
// same few programs.
struct StageVertex {
    glm::vec3 position{0};
    glm::vec3 normal{0, 0, -1};
    uint32_t color = 0xFFFFFFFF;
    glm::vec2 uv{0}, uv2{0};
    std::array<uint8_t, 4> joints{};
    std::array<uint8_t, 4> weights{255, 0, 0, 0};

    static std::span<const VertexField> Fields();
};
