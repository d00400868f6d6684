#pragma once

// What homing shots fly at. A shot keeps the index that a search gave it, and asks each frame for the way there.
class ShotTargets {
public:
    static constexpr int NONE = std::numeric_limits<int>::min();

    virtual ~ShotTargets() = default;
    // Whose turn it is: the highest is asked, and 0 not at all. The monsters have 1, the patterns 2, the boss 3.
    virtual int TargetRank() const = 0;
    virtual int GetCloseDistanceIndex(glm::vec3 bulletPosition) = 0;
    // False, and no direction, once the target has gone.
    virtual bool GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) = 0;
};

// Finds the nearest of what is offered to it. Only what lies well inside the field counts.
class TargetSearch {
public:
    static constexpr float WIDTH = 320, WIDTH_OF_PATTERNS = 350;

    explicit TargetSearch(glm::vec3 from, float halfWidth = WIDTH) : m_from(from), m_halfWidth(halfWidth) {}

    void Offer(int index, glm::vec3 target);  // of equally near ones the first wins
    int Nearest() const { return m_index; }   // ShotTargets::NONE when nothing was in reach

    static bool IsInReach(glm::vec3 target, float halfWidth = WIDTH);
    // GetCloseDistance for a target that stands there now.
    static bool Aim(glm::vec3 from, glm::vec3 target, glm::vec3& direction, float halfWidth = WIDTH);

private:
    glm::vec3 m_from;
    float m_halfWidth;
    float m_distance = std::numeric_limits<float>::max();
    int m_index = ShotTargets::NONE;
};
