/*
 * Puts whole figure files together from a style: the skeleton, a skin on it, and the parts whose
 * surfaces come from PartShapes. AddSkin must be the first to add nodes to a file, and the number
 * it returns goes to AddPart for each part. Part does both for a file with a single part.
 */
#include "figures/figure.h"

#include "figures/parts.h"
#include "figures/skeleton.h"

void PartShapes::Add(Surfaces& all, GltfWriter& file, GltfWriter::Surface surface,
                     const GltfWriter::Material& material) {
    // A surface without points leaves no trace, not even its material.
    if (surface.positions.empty()) return;
    surface.material = file.AddMaterial(material);
    all.push_back(std::move(surface));
}

namespace {

// The bones come first, so that their numbers in the file are those of the list of bones.
std::vector<int> AddSkeleton(GltfWriter& file, const FigureStyle& style) {
    std::vector<int> nodes;
    // A parent is given by its index in the list, which is its node number only in a file that had
    // no nodes before.
    for (const Bones::Bone& bone : Bones::All())
        nodes.push_back(
            file.AddNode(bone.name, bone.parent, bone.LocalPlace({style.height, style.width}), bone.LocalTurn()));
    return nodes;
}

const char* PartName(Figures::PartKind kind) {
    // In the order of PartKind, as are the SHAPES in AddPart: a new kind needs its entry in both.
    constexpr const char* names[] = {"hair", "face", "tunic", "pants", "shoes"};
    return names[size_t(kind)];
}

}  // namespace

namespace Figures {

FigureStyle StyleOf(std::string_view body) {
    FigureStyle style;
    style.body = body;
    Physique physique = Physique::Of(body);
    style.height = physique.height;
    style.width = physique.width;
    // Only the hair's colour depends on the letter; height and width come from the physique, and
    // the rest stays as the style has it.
    if (body.starts_with('f')) style.hair = {0.45f, 0.24f, 0.16f, 1};
    return style;
}

std::vector<uint8_t> Skeleton(const FigureStyle& style) {
    GltfWriter file;
    AddSkeleton(file, style);
    return file.Write();
}

int AddSkin(GltfWriter& file, const FigureStyle& style) {
    return file.AddSkin(AddSkeleton(file, style));
}

void AddPart(GltfWriter& file, int skin, const FigureStyle& style, PartKind kind) {
    using namespace PartShapes;
    // The shapes get the file as well, because PartShapes::Add writes materials to it while they
    // are made.
    constexpr std::array SHAPES = {Hair, Head, Top, Legs, Shoes};
    Surfaces surfaces = SHAPES[size_t(kind)](style, file);
    file.AddMesh(file.AddNode(PartName(kind), -1, glm::vec3(0)), surfaces, skin);
}

std::vector<uint8_t> Part(const FigureStyle& style, PartKind kind) {
    GltfWriter file;
    AddPart(file, AddSkin(file, style), style, kind);
    return file.Write();
}

glm::vec3 BonePlace(const FigureStyle& style, std::string_view bone) {
    // The resting place, fitted to the style's height and width; no motion is in it.
    return Physique{style.height, style.width}.Scaled(Bones::All()[size_t(Bones::Number(bone))].place);
}

int BoneNumber(std::string_view bone) {
    return Bones::Number(bone);
}

}  // namespace Figures
