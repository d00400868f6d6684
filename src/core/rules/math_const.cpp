/*
 * Computes directions, box and circle overlaps and the points where lines leave the screen.
 * Methods that take degrees convert them with GetRadian first. GetLineStartEndPosition draws both
 * ends too far out and has GetMaxScreenPosition pull each back to the edge.
 */
#include "core/rules/math_const.h"

static constexpr float HALF_SCREEN_WIDTH = 360, HALF_SCREEN_HEIGHT = 640;

float MathConst::GetRadian(glm::vec2 vector) {
    // With x as the first argument the angle counts from +y: (0, 1) gives 0 and (1, 0) gives a
    // quarter turn.
    return float(std::atan2(double(vector.x), double(vector.y)));
}

glm::vec3 MathConst::GetShootPointOverScreen(glm::vec3 startPoint, float degree) {
    float bearing = GetRadian(degree);
    // Sine belongs to x here because the angle is a bearing: 90 degrees moves the point along +x.
    return startPoint + glm::vec3(std::sin(bearing), std::cos(bearing), 0) * SCREEN_MAX_DISTANCE;
}

float MathConst::GetTargetAngle(glm::vec3 target, glm::vec3 start) {
    return GetDegree(std::atan2(target.y - start.y, target.x - start.x));
}

glm::vec3 MathConst::GetAngleDistancePosition(glm::vec3 position, float theta, float distance) {
    float angle = GetRadian(theta);
    return {position.x + std::cos(angle) * distance, position.y + std::sin(angle) * distance, 0};
}

glm::vec3 MathConst::GetDirection(glm::vec3 from, glm::vec3 to) {
    glm::vec3 way = to - from;
    float length = glm::length(way);
    // Points that are almost equal count as equal, which keeps the division away from a length
    // near zero.
    return length > 0.00001f ? way / length : glm::vec3(0);
}

float MathConst::GetCurvedValue(float percent, float maxValue, float overValue) {
    // With maxValue 100 and overValue 120, a percent of 0.9 gives 120 - 0.5 * 20 = 110. Percent
    // isn't clamped, so beyond 1 the value keeps falling.
    if (double(percent) > 0.8) return overValue + (percent - 0.8f) / -0.2f * (overValue - maxValue);
    return percent / 0.8f * overValue;
}

bool MathConst::CheckBoxCollision2D(float box1Left, float box1Right, float box1Top, float box1Bottom,
                                    glm::vec2 box2Center, glm::vec2 box2Offset, glm::vec2 boxColliderSize) {
    glm::vec2 center = box2Center + box2Offset, half = boxColliderSize / 2.f;
    // The y axis points up: box1Top must be the larger y and box1Bottom the smaller.
    return box1Left <= center.x + half.x && box1Right >= center.x - half.x && box1Top >= center.y - half.y &&
           box1Bottom <= center.y + half.y;
}

bool MathConst::CheckBoxCircleCollision2D(glm::vec2 circleCenter, float radius, float boxCenterX, float boxCenterY,
                                          float boxSizeWidth, float boxSizeHeight) {
    float left = boxCenterX - boxSizeWidth / 2, right = boxCenterX + boxSizeWidth / 2;
    float bottom = boxCenterY - boxSizeHeight / 2, top = boxCenterY + boxSizeHeight / 2;
    float x = circleCenter.x, y = circleCenter.y;
    // Beside an edge the box is widened by the radius; diagonally off it, only the distance to the
    // corner counts. For a box from -5 to 5 and radius 2, a centre at (0, 7) misses, (6, 6) hits
    // and (7, 7) misses.
    if ((x >= left && x <= right) || (y >= bottom && y <= top))
        return x > left - radius && x < right + radius && y > bottom - radius && y < top + radius;
    glm::vec2 corner(x < left ? left : right, y < bottom ? bottom : top);  // the nearest one
    return glm::distance(circleCenter, corner) <= radius;
}

bool MathConst::CheckBoxCircleCollision2D(glm::vec2 circleCenter, float radius, glm::vec2 boxCenter,
                                          glm::vec2 boxOffSet, glm::vec2 boxSize) {
    glm::vec2 center = boxCenter + boxOffSet;
    return CheckBoxCircleCollision2D(circleCenter, radius, center.x, center.y, boxSize.x, boxSize.y);
}

void MathConst::GetLineStartEndPosition(float angle, glm::vec3 position, glm::vec3& lineStart, glm::vec3& lineEnd) {
    float radian = GetRadian(angle);
    glm::vec3 direction(std::cos(radian), std::sin(radian), 0);
    lineStart = position + direction * SCREEN_MAX_DISTANCE;
    lineEnd = position - direction * SCREEN_MAX_DISTANCE;
    GetMaxScreenPosition(lineStart, position, direction);
    GetMaxScreenPosition(lineEnd, position, -direction);
}

void MathConst::GetMaxScreenPosition(glm::vec3& resultPosition, glm::vec3 position, glm::vec3 direction) {
    bool isBesideX = std::abs(resultPosition.x) > HALF_SCREEN_WIDTH;
    bool isBesideY = std::abs(resultPosition.y) > HALF_SCREEN_HEIGHT;
    if (!isBesideX && !isBesideY) return;
    // A quotient is used only if the end lies beyond that edge, and then a ray that started on the
    // screen has a direction other than 0 on that axis.
    float toX = (std::copysign(HALF_SCREEN_WIDTH, resultPosition.x) - position.x) / direction.x;
    float toY = (std::copysign(HALF_SCREEN_HEIGHT, resultPosition.y) - position.y) / direction.y;
    // Beyond both edges, the one reached first counts. From the origin along (0.6, 0.8) toX is 600
    // and toY 800, so the end becomes (360, 480).
    float length = isBesideX && isBesideY ? std::min(toX, toY) : isBesideX ? toX : toY;
    resultPosition = position + direction * length;
}
