#pragma once
#include "platform/scene/shapes.h"

// Finds room for what floats over the heads. All of it is as a camera sees it, at a distance of 1.

struct BoardsSeen {
    std::vector<Rect> areas;
    float edge = std::numeric_limits<float>::infinity();  // of the picture, from its middle
};

// From a sign's place to where no board covers it and the picture's edges don't cut it. It keeps to the way that it
// went last, unless another one is much shorter.
glm::vec2 WayAround(const BoardsSeen& boards, const Rect& sign, glm::vec2 last = {0, 0});

struct NameSeen {
    Rect home;  // over its head, with the badge
    Rect mark;  // over the player's own: other names leave it free, and boards may cover it
    bool isPlayers = false;
    bool isPinned = false;  // the name stays where it is, and the others make room
    glm::vec2 last{0};      // its way in the frame before
};

// The way of each name from its home, so that none hides another or lies under a board.
std::vector<glm::vec2> ArrangeNames(std::span<const NameSeen> names, const BoardsSeen& boards);

// Shows a name at the place that was found for it. It keeps up with a dancer who bobs below a board, glides wherever
// the place becomes another one, and is there at once when the camera cuts.
class NameGlide {
public:
    glm::vec2 Step(glm::vec2 home, glm::vec2 way, float seconds);  // the way to show it at
    glm::vec2 Last(glm::vec2 home, float seconds) const { return IsCut(home, seconds) ? glm::vec2(0) : m_way; }

private:
    bool IsCut(glm::vec2 home, float seconds) const;

    glm::vec2 m_home{std::numeric_limits<float>::infinity()};
    glm::vec2 m_way{0}, m_behind{0};
};
