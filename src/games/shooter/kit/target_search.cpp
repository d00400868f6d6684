/*
 * Keeps the nearest of the offered targets or gives the way to a single one, and both use the same
 * test, which looks only at where the target is.
 */
#include "games/shooter/kit/target_search.h"

#include "core/rules/math_const.h"

void TargetSearch::Offer(int index, glm::vec3 target) {
    if (!IsInReach(target, m_halfWidth)) return;
    float distance = glm::distance(m_from, target);
    if (distance >= m_distance) return;
    m_distance = distance;
    m_index = index;
}

bool TargetSearch::IsInReach(glm::vec3 target, float halfWidth) {
    // The edges count: y = 640 is in reach, 641 is not.
    return std::abs(target.x) <= halfWidth && target.y >= -600 && target.y <= 640;
}

bool TargetSearch::Aim(glm::vec3 from, glm::vec3 target, glm::vec3& direction, float halfWidth) {
    bool isInReach = IsInReach(target, halfWidth);
    direction = isInReach ? MathConst::GetDirection(from, target) : glm::vec3(0);
    return isInReach;
}
