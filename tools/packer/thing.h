#pragma once
#include "packer/solid.h"

// An accessory, a ride or a prop: a solid, with pieces that turn on hinges and marks where somebody sits or stands.
// Clips and tables know hinges and marks by their names.
class Thing : public Solid {
public:
    // What is added to it is counted from the hinge.
    Solid& Hinge(std::string name, Vec place);
    void Mark(std::string name, Vec place, float yaw = 0);
    // A pole from a place of the thing to a hinge. It grows and shrinks when the hinge is moved.
    void Stay(Vec foot, const std::string& hinge, float radius, const Color& color);

    Solid Whole() const;
    // An empty node among the model's first children, for code that goes by their order.
    void Place(std::string name, Vec at) { m_places.emplace_back(std::move(name), at); }
    void AddStanding(GltfWriter& file) const;
    // The same as one mesh on bones: the frame and the hinges.
    void AddCreature(GltfWriter& file) const;
    // Bound to bones of the avatars' skeleton, once for each. On a right limb it is the left one's, turned over.
    void AddWorn(GltfWriter& file, const std::vector<std::string>& bones) const;

private:
    struct Skin;
    struct Piece {
        std::string name;
        Vec place;
        float yaw = 0;
        std::optional<Solid> solid;
    };
    struct Pole {
        Vec foot;
        size_t hinge;
        Solid solid;
    };

    std::deque<Piece> m_pieces;
    std::vector<std::pair<std::string, Vec>> m_places;
    std::vector<Pole> m_poles;
};
