/*
 * Checks the geometry helpers: angles and directions, lines cut at the edges of the screen,
 * collisions of boxes and circles, and a curve for animated values. The functions keep no state,
 * so the cases are independent of each other. Points are compared by distance, because sines and
 * cosines leave small rounding errors.
 */
#include "core/rules/math_const.h"

#include <gtest/gtest.h>

static void ExpectNear(glm::vec3 actual, glm::vec3 expected) {
    EXPECT_LT(glm::distance(actual, expected), 0.01f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(MathConst, AnglesAreCountedInTwoWays) {
    EXPECT_FLOAT_EQ(MathConst::GetRadian(glm::vec2(1, 0)), glm::half_pi<float>());
    EXPECT_FLOAT_EQ(MathConst::GetDegree(glm::vec2(0, -1)), 180);
    EXPECT_FLOAT_EQ(MathConst::GetTargetAngle({0, 1, 0}, {0, 0, 0}), 90);
    // An angle of 90 points right here, because it is counted from the upward axis. The length is
    // the diagonal of a 720 by 1280 screen, the root of 518,400 + 1,638,400, so the point lies
    // outside from wherever the shot starts.
    ExpectNear(MathConst::GetShootPointOverScreen({0, 0, 2}, 90), {1468.6047f, 0, 2});
    // Here 90 points up, because the angle is counted from the axis to the right. The z coordinate
    // is dropped.
    ExpectNear(MathConst::GetAngleDistancePosition({1, 1, 5}, 90, 10), {1, 11, 0});
    // Two equal points have no direction. The result must be zero, as normalizing a zero vector
    // would give NaN.
    EXPECT_EQ(MathConst::GetDirection({3, 3, 3}, {3, 3, 3}), glm::vec3(0));
}

TEST(MathConst, LinesEndAtTheScreensEdge) {
    // The screen reaches from -360 to 360 and from -640 to 640. The start lies along the angle and
    // the end opposite. From (0, 500) at 45 degrees the top is reached after 140 units at (140,
    // 640), and the left edge after 360 at (-360, 140).
    struct {
        float angle;
        glm::vec3 position, start, end;
    } cases[] = {
        {0, {0, 0, 0}, {360, 0, 0}, {-360, 0, 0}},
        {90, {0, 0, 0}, {0, 640, 0}, {0, -640, 0}},
        {45, {0, 0, 0}, {360, 360, 0}, {-360, -360, 0}},
        {45, {0, 500, 0}, {140, 640, 0}, {-360, 140, 0}},
    };
    for (const auto& [angle, position, start, end] : cases) {
        glm::vec3 lineStart, lineEnd;
        MathConst::GetLineStartEndPosition(angle, position, lineStart, lineEnd);
        ExpectNear(lineStart, start);
        ExpectNear(lineEnd, end);
    }
}

TEST(MathConst, CirclesMustReachOverEdgesAndUpToCorners) {
    // The box is centred on 0 with a half size of 5. Circle (8, 9) lies 3 and 4 from the corner,
    // exactly 5 away, which counts; (8.6, 8.6) is about 5.09 away, which does not.
    struct {
        glm::vec2 circle;
        float radius;
        bool meets;
    } cases[] = {
        {{6, 0}, 1, false},        // touches the right edge
        {{5.9f, 0}, 1, true},      // reaches over it
        {{8, 9}, 5, true},         // touches the corner (5, 5)
        {{8.6f, 8.6f}, 5, false},  // beside the corner, though both edges are near enough
        {{0, 0}, 0.1f, true},
    };
    for (const auto& [circle, radius, meets] : cases)
        EXPECT_EQ(MathConst::CheckBoxCircleCollision2D(circle, radius, 0, 0, 10, 10), meets) << circle.x;
    // Boxes that merely touch do collide, unlike a circle at an edge: the second box begins at 15
    // - 5 = 10. Shifted by 0.5 it begins at 10.5 and misses.
    EXPECT_TRUE(MathConst::CheckBoxCollision2D(0, 10, 10, 0, {15, 5}, {0, 0}, {10, 10}));
    EXPECT_FALSE(MathConst::CheckBoxCollision2D(0, 10, 10, 0, {15, 5}, {0.5f, 0}, {10, 10}));
}

TEST(MathConst, TheCurveOvershootsAndSettles) {
    // The value rises evenly to the peak of 120 at 0.8, so 0.4 gives half of it, and then falls
    // back to 100 at 1.
    EXPECT_FLOAT_EQ(MathConst::GetCurvedValue(0.4f, 100, 120), 60);
    EXPECT_FLOAT_EQ(MathConst::GetCurvedValue(0.8f, 100, 120), 120);
    EXPECT_NEAR(MathConst::GetCurvedValue(1, 100, 120), 100, 0.001f);
}
