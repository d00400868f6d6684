#pragma once

#include "platform/scene/shapes.h"

class GltfWriter;

// Generated dancing figures: a skeleton of 60 bones and clothes that are models of their own, each with its own copy of
// the skeleton. They stand in for drawn ones in the sample content and in tests.
struct FigureStyle {
    float height = 1;  // 1: a grown-up of 1.7
    float width = 1;
    float headSize = 1;  // the same on all six bodies
    bool hasSkirt = false;

    // The cut of the clothes.
    enum class Hair { Ponytail, Short, Swept, Long, Cap, Bunches, Hood } hairdo = Hair::Ponytail;
    enum class Cloth { Plain, Stripes, Dots, Stars, Knit, Checks } topCloth = Cloth::Stripes;
    std::optional<Cloth> legsCloth;  // skirts have dots, unless said
    Cloth shoesCloth = Cloth::Plain;
    std::string topMaterial = "top";  // its name tells which dyes it takes
    bool hasLongSleeves = false;
    bool isOpen = false;   // a jacket over a shirt
    bool isShort = false;  // trousers to the knee
    bool isLong = false;   // a skirt over the knee
    bool hasBoots = false;
    bool hasPaws = false;
    std::vector<uint8_t> face;  // a picture for it, or the usual one
    std::string body;           // the body type, by which the client finds the skin's pictures
    Color skin = Color::Hex(0xFFDFC9FF);
    Color hair{0.35f, 0.2f, 0.14f, 1};
    Color top{0.9f, 0.3f, 0.35f, 1};
    Color legs{0.2f, 0.28f, 0.5f, 1};
    Color shoes{0.95f, 0.95f, 0.92f, 1};
    Color trim = Color::Hex(0xFDFBF7FF);      // collar, cuffs and soles
    Color headwear = Color::Hex(0xF06A8AFF);  // cap, hood or ribbons
};

namespace Figures {

// The six bodies of the game: "m1", "f2" and grown-up, "m3", "f3" and small, "m4", "f4" and tall.
FigureStyle StyleOf(std::string_view body);

constexpr float HEAD_MIDDLE = 0.165f;  // above its bone

enum class PartKind { Hair, Face, Tunic, Pants, Shoes };

std::vector<uint8_t> Skeleton(const FigureStyle& style);
std::vector<uint8_t> Part(const FigureStyle& style, PartKind kind);
// For models of several parts: the skeleton first, then each part on it.
int AddSkin(GltfWriter& file, const FigureStyle& style);
void AddPart(GltfWriter& file, int skin, const FigureStyle& style, PartKind kind);
// Where a bone begins, and its number in a skin.
glm::vec3 BonePlace(const FigureStyle& style, std::string_view bone);
int BoneNumber(std::string_view bone);
// Motions that fit every style: "Stand1", "Walk", "Dance1", "Dance2".
std::vector<uint8_t> Clip(const FigureStyle& style, const std::string& name);
std::span<const char* const> ClipNames();
// What moves each bone's points from where they were made to where they are at a moment of the clip, from 0 to 1.
std::vector<glm::mat4> Pose(const FigureStyle& style, const std::string& clip, float moment);

}  // namespace Figures
