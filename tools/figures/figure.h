#pragma once

#include "platform/scene/shapes.h"

class GltfWriter;

// Generated dancing figures: a skeleton of 60 bones and clothes that are models of their own, each with its own copy of
// the skeleton. They stand in for drawn ones in the sample content and in tests.
struct FigureStyle {
    float height = 1;  // 1: a grown-up of 1.7
    float width = 1;
    bool hasSkirt = false;
    Color skin{0.98f, 0.82f, 0.71f, 1};
    Color hair{0.35f, 0.2f, 0.14f, 1};
    Color top{0.9f, 0.3f, 0.35f, 1};
    Color legs{0.2f, 0.28f, 0.5f, 1};
    Color shoes{0.95f, 0.95f, 0.92f, 1};
};

namespace Figures {

enum class PartKind { Hair, Face, Tunic, Pants, Shoes };

std::vector<uint8_t> Skeleton(const FigureStyle& style);
std::vector<uint8_t> Part(const FigureStyle& style, PartKind kind);
// Motions that fit every style: "Stand1", "Walk", "Dance1", "Dance2".
std::vector<uint8_t> Clip(const FigureStyle& style, const std::string& name);
std::span<const char* const> ClipNames();

}  // namespace Figures
