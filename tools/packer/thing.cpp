/*
 * Gathers a thing's body, hinged pieces, marks and poles, and writes them to a glTF file in
 * several forms. AddStanding keeps the pieces as nodes with meshes of their own, while AddCreature
 * and AddWorn merge solids through Skin into one mesh whose points each follow one joint. Pieces
 * are modelled around their hinge, poles in the thing's own coordinates.
 */
#include "packer/thing.h"

#include "figures/skeleton.h"

// The reference stays good while more pieces are added, because a deque doesn't move its elements
// when it grows at the end.
Solid& Thing::Hinge(std::string name, Vec place) {
    return *m_pieces.emplace_back(Piece{std::move(name), place, 0, Solid()}).solid;
}

void Thing::Mark(std::string name, Vec place, float yaw) {
    m_pieces.push_back({std::move(name), place, yaw, std::nullopt});
}

// The hinge has to be added before its pole. The pole keeps the piece's index, so pieces must keep
// their order.
void Thing::Stay(Vec foot, const std::string& hinge, float radius, const Color& color) {
    auto piece = std::ranges::find(m_pieces, hinge, &Piece::name);
    m_poles.push_back({foot, size_t(piece - m_pieces.begin()), Solid().Tube(foot, piece->place, radius, color)});
}

Solid Thing::Whole() const {
    Solid whole = *this;
    for (const Piece& piece : m_pieces)
        if (piece.solid) whole.Add(*piece.solid, piece.place);
    for (const Pole& pole : m_poles) whole.Add(pole.solid, Vec(0));
    return whole;
}

void Thing::AddStanding(GltfWriter& file) const {
    for (const auto& [name, place] : m_places) file.AddNode(name, -1, place);
    int frame = file.AddNode("Frame", -1, Vec(0));
    if (!IsEmpty()) file.AddMesh(frame, {SurfaceIn(file, "frame")});
    std::vector<int> nodes;
    for (const Piece& piece : m_pieces) {
        nodes.push_back(file.AddNode(piece.name, frame, piece.place, FromEuler({0, piece.yaw, 0})));
        if (piece.solid) file.AddMesh(nodes.back(), {piece.solid->SurfaceIn(file, "piece")});
    }
    for (const Pole& pole : m_poles) {
        GltfWriter::Surface surface = pole.solid.SurfaceIn(file, "pole");
        for (const Vec& point : surface.positions) {
            // Each point follows the nearer end: 0 is the frame and 1 the hinge, as in the list
            // given to AddSkin below. Moving the hinge thus stretches the pole.
            bool isAtHinge = glm::distance(point, m_pieces[pole.hinge].place) < glm::distance(point, pole.foot);
            surface.influences.push_back({.bones = {isAtHinge}});
        }
        file.AddMesh(file.AddNode("Pole", -1, Vec(0)), {surface}, file.AddSkin({frame, nodes[pole.hinge]}));
    }
}

// Solids that become one mesh, each on a bone of its own.
struct Thing::Skin {
    GltfWriter& file;
    Solid all;
    std::vector<int> joints;
    std::vector<Geometry::Influence> influences;

    void Add(const Solid& solid, int node, Vec turn = Vec(0)) {
        // The mesh's node stands at the origin, so the solid is moved to where its joint is in the
        // world.
        all.Add(solid, Vec(file.WorldOf(node)[3]), 1, turn);
        // Only the new points get this joint's number, the earlier ones keep theirs. The joint
        // must be appended afterwards, or the number would be one too high.
        influences.resize(all.PointCount(), {.bones = {uint16_t(joints.size())}});
        joints.push_back(node);
    }
    // Call it once, after the last Add, as it gives the influences away.
    void Finish(const std::string& material) {
        GltfWriter::Surface surface = all.SurfaceIn(file, material);
        surface.influences = std::move(influences);
        file.AddMesh(file.AddNode("Mesh", -1, Vec(0)), {surface}, file.AddSkin(joints));
    }
};

void Thing::AddCreature(GltfWriter& file) const {
    Skin skin{file};
    int frame = file.AddNode("Frame", -1, Vec(0));
    skin.Add(*this, frame);
    for (const Piece& piece : m_pieces) {
        int node = file.AddNode(piece.name, frame, piece.place);
        if (piece.solid) skin.Add(*piece.solid, node);
    }
    skin.Finish("creature");
}

// It brings only the bones that it needs.
void Thing::AddWorn(GltfWriter& file, const std::vector<std::string>& bones) const {
    int root = file.AddNode("Bip01", -1, Vec(0));
    Skin skin{file};
    for (const std::string& bone : bones) {
        std::string fit = Bones::FitOf(bone);
        Vec place = Bones::All()[size_t(Bones::Number(bone))].place;
        int node = file.AddNode(fit.empty() ? bone : fit, root, place);
        // Only a bone after the first, and higher than 1, counts as the other arm; a pair of feet
        // isn't turned.
        bool isOtherArm = bone != bones.front() && place.y > 1;
        skin.Add(*this, node, {0, 0, isOtherArm ? 180 : 0});
        for (const Piece& piece : m_pieces)
            if (piece.solid) skin.Add(*piece.solid, file.AddNode(piece.name, node, piece.place));
    }
    skin.Finish("worn");
}
