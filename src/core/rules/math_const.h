#pragma once

// Flat geometry for the spectrum shooter, whose screen is 720 x 1280 units around the origin. A bearing is counted from
// +y toward +x, a math angle from +x toward +y; both are in degrees unless a name says otherwise.
struct MathConst {
    static constexpr float SCREEN_MAX_DISTANCE = 1468.6047f;  // the screen's diagonal: no ray on it is longer
    static constexpr float FRAME_30 = 1 / 30.f;

    static float GetRadian(glm::vec2 vector);  // its bearing
    static float GetRadian(float degree) { return degree * 0.017453292f; }
    static float GetDegree(float radian) { return radian * 57.29578f; }
    static float GetDegree(glm::vec2 vector) { return GetDegree(GetRadian(vector)); }
    static float GetScreenMaxDistance() { return SCREEN_MAX_DISTANCE; }

    // A point beyond the screen along a shot with this bearing.
    static glm::vec3 GetShootPointOverScreen(glm::vec3 startPoint, float degree);
    static float GetTargetAngle(glm::vec3 target, glm::vec3 start);  // a math angle
    static glm::vec3 GetAngleDistancePosition(glm::vec3 position, float theta, float distance);
    static glm::vec3 GetDirection(glm::vec3 from, glm::vec3 to);  // zero for equal points
    static glm::vec3 GetTouchPositionToVerticalUIPosition() { return glm::vec3(0); }

    // Runs past its end value and comes back: 0 at 0, overValue at 0.8, maxValue at 1.
    static float GetCurvedValue(float percent, float maxValue, float overValue);

    // Boxes that share only an edge count as overlapping.
    static bool CheckBoxCollision2D(float box1Left, float box1Right, float box1Top, float box1Bottom,
                                    glm::vec2 box2Center, glm::vec2 box2Offset, glm::vec2 boxColliderSize);
    // A circle must reach over an edge, but only up to a corner.
    static bool CheckBoxCircleCollision2D(glm::vec2 circleCenter, float radius, float boxCenterX, float boxCenterY,
                                          float boxSizeWidth, float boxSizeHeight);
    static bool CheckBoxCircleCollision2D(glm::vec2 circleCenter, float radius, glm::vec2 boxCenter,
                                          glm::vec2 boxOffSet, glm::vec2 boxSize);

    // Both ends, on the screen's edge, of the line through a point at a math angle.
    static void GetLineStartEndPosition(float angle, glm::vec3 position, glm::vec3& lineStart, glm::vec3& lineEnd);
    // Moves the end of a ray from `position` back to the edge. The ray starts on the screen.
    static void GetMaxScreenPosition(glm::vec3& resultPosition, glm::vec3 position, glm::vec3 direction);
};
