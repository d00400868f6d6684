/*
 * Checks ray casts against box, ball, capsule and mesh colliders, the world bounds of a turned
 * box, and places along a closed path. No test steps the engine: queries must reflect objects as
 * soon as they are made, moved or switched off. Most shapes come from Make, which places an object
 * and adds one collider with its default size. The fixture clears the engine around each test, and
 * the table test does so before each case too, because a leftover shape could catch the next ray.
 */
#include <gtest/gtest.h>

#include "platform/physics/physics.h"
#include "platform/physics/waypoint_path.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

namespace {

class RayTest : public testing::Test {
protected:
    void SetUp() override { Engine::Clear(); }
    void TearDown() override { Engine::Clear(); }

    template <class T>
    static T& Make(glm::vec3 position = {0, 0, 0}, glm::vec3 scale = {1, 1, 1}, glm::vec3 euler = {0, 0, 0}) {
        SceneObject& object = Scene::Create("shape");
        object.SetLocalPlace(position, FromEuler(euler), scale);
        return object.Add<T>();
    }
};

void ExpectPoint(glm::vec3 value, glm::vec3 expected) {
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(value[i], expected[i], 1e-4f) << "axis " << i;
}

TEST_F(RayTest, MeetsEachShapeWhereItStands) {
    // All rays run along +z from z = -10; what is not given stays as the component has it.
    struct Case {
        const char* name;
        std::function<void()> make;
        glm::vec2 from;
        std::optional<float> z;
        glm::vec3 normal;
    };
    auto capsule = [](glm::vec3 scale, CapsuleAxis axis) {
        // The returned function runs only when its case comes up, after this call has ended, so it
        // holds scale and axis by value.
        return [=] {
            auto& made = Make<CapsuleCollider>({0, 0, 0}, scale);
            made.SetAxis(axis);
            // The height includes the round ends. With a radius of 0.5 the trunk reaches 1.5 each
            // way, so a ray at 1.8 meets the end 0.3 off its centre, at z = -0.4. Scaling along
            // the axis by 2 stretches the height to 8 and leaves the radius alone; scaling across
            // it by 2 makes the radius 1.
            made.SetHeight(4);
        };
    };
    // The slanted side is the line x + y = 2: a ray at (0.9, 0.9) is inside it, one at (1.1, 1.1)
    // outside. The order of the points makes the face look towards the rays.
    auto mesh = [] { Make<MeshCollider>({0, 0, 5}).SetMesh({{0, 0, 0}, {0, 2, 0}, {2, 0, 0}}, {0, 1, 2}); };
    const Case cases[] = {
        {"box", [] { Make<BoxCollider>(); }, {0.4f, 0.4f}, -0.5f, {0, 0, -1}},
        {"beside a box", [] { Make<BoxCollider>(); }, {0.6f, 0}, {}, {}},
        {"moved, scaled box",
         [] {
             // The centre's -3 cancels the object's y of 3. Half the depth is 0.5 * 4 = 2, so the
             // front is at 1 - 2 = -1.
             Make<BoxCollider>({0, 3, 1}, {1, 1, 4}).SetCenter({0, -3, 0});
         },
         {0, 0},
         -1.0f,
         {0, 0, -1}},
        {"box on its edge",
         [] {
             // Turned by 45 degrees, the box points an edge at the ray, at z = -0.7071. At x = 0.1
             // the side has receded by 0.1.
             Make<BoxCollider>({0, 0, 0}, {1, 1, 1}, {0, 45, 0});
         },
         {0.1f, 0},
         -0.607107f,
         {0.707107f, 0, -0.707107f}},
        {"flat box",
         [] {
             Make<BoxCollider>().SetSize({2, 2, 0});
         },
         {0.9f, 0},
         0.0f,
         {0, 0, -1}},
        {"mirrored box",
         [] {
             // The negative scale carries the centre from 3 to -3, and the normal must still face
             // the ray.
             Make<BoxCollider>({0, 0, 0}, {-1, 1, 1}).SetCenter({3, 0, 0});
         },
         {-3, 0},
         -0.5f,
         {0, 0, -1}},
        {"ball", [] { Make<SphereCollider>(); }, {0.3f, 0}, -0.4f, {0.6f, 0, -0.8f}},
        {"beside a ball", [] { Make<SphereCollider>(); }, {0.4f, 0.4f}, {}, {}},
        {"a stretched ball stays round",
         [] {
             // The largest scale counts for the whole ball, so the radius is 0.5 * 4 = 2. At y =
             // 1.2 that gives z = -1.6.
             Make<SphereCollider>({0, 0, 0}, {1, 1, 4});
         },
         {0, 1.2f},
         -1.6f,
         {0, 0.6f, -0.8f}},
        {"capsule's trunk", capsule({1, 1, 1}, CapsuleAxis::Y_AXIS), {0, 1.4f}, -0.5f, {0, 0, -1}},
        {"capsule's end", capsule({1, 1, 1}, CapsuleAxis::Y_AXIS), {0, 1.8f}, -0.4f, {0, 0.6f, -0.8f}},
        {"above a capsule", capsule({1, 1, 1}, CapsuleAxis::Y_AXIS), {0, 2.01f}, {}, {}},
        {"lying capsule", capsule({1, 1, 1}, CapsuleAxis::X_AXIS), {1.4f, 0}, -0.5f, {0, 0, -1}},
        {"capsule from its end", capsule({1, 1, 1}, CapsuleAxis::Z_AXIS), {0, 0.3f}, -1.9f, {0, 0.6f, -0.8f}},
        {"high capsule keeps its girth", capsule({1, 2, 1}, CapsuleAxis::Y_AXIS), {0, 3.8f}, -0.4f, {0, 0.6f, -0.8f}},
        {"thick capsule", capsule({2, 1, 2}, CapsuleAxis::Y_AXIS), {0, 0.9f}, -1.0f, {0, 0, -1}},
        {"capsule of no girth", [] { Make<CapsuleCollider>().SetRadius(0); }, {0, 0}, {}, {}},
        {"triangle", mesh, {0.9f, 0.9f}, 5.0f, {0, 0, -1}},
        {"beside a triangle", mesh, {1.1f, 1.1f}, {}, {}},
        {"triangle from behind",
         [] {
             // The same kind of triangle with its points in the opposite order faces away from the
             // ray and is not hit.
             Make<MeshCollider>().SetMesh({{0, 0, 0}, {2, 0, 0}, {0, 2, 0}}, {0, 1, 2});
         },
         {0.5f, 0.5f},
         {},
         {}},
        {"scaled to nothing",
         [] {
             Make<BoxCollider>({0, 0, 0}, {1, 0, 1});
         },
         {0, 0},
         {},
         {}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        Engine::Clear();
        test.make();
        // The direction is 3 long on purpose: the distance below must still be in world units, not
        // in multiples of the direction.
        auto hit = Physics::RayCast({{test.from, -10}, {0, 0, 3}});
        ASSERT_EQ(hit.has_value(), test.z.has_value());
        if (!hit) continue;
        ExpectPoint(hit->point, {test.from, *test.z});
        ExpectPoint(hit->normal, test.normal);
        EXPECT_NEAR(hit->distance, *test.z + 10, 1e-4f);
    }
}

TEST_F(RayTest, PicksTheNearestOnTheWantedLayers) {
    auto& far = Make<SphereCollider>({0, 0, 9});
    auto& near = Make<BoxCollider>({0, 0, 3});
    auto& hidden = Make<BoxCollider>({0, 0, 1});
    hidden.Object().SetLayer(Layers::Index("Ignore Raycast"));
    auto& around = Make<BoxCollider>();  // the ray begins inside it
    Ray ray{{0, 0, 0}, {0, 0, 1}};
    EXPECT_EQ(Physics::RayCast(ray)->collider, &near);
    auto all = Physics::RayCastAll(ray);
    // The ray goes through four shapes but reports two: the default layers leave out the hidden
    // one, and a shape that the ray begins inside does not count.
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[1].collider, &far);
    EXPECT_EQ(Physics::RayCast(ray, Physics::UNLIMITED, ~0u)->collider, &hidden);
    // The near box begins at 2.5, just beyond this length.
    EXPECT_FALSE(Physics::RayCast(ray, 2.4f));

    near.SetEnabled(false);
    EXPECT_EQ(Physics::RayCast(ray)->collider, &far);
    far.Object().SetActive(false);
    EXPECT_FALSE(Physics::RayCast(ray));
    far.Object().SetActive(true);
    far.Object().SetPosition({0, 0, -9});
    EXPECT_FALSE(Physics::RayCast(ray));
    EXPECT_FALSE(Physics::RayCast({{0, 0, 0}, {0, 0, 0}}));
    // Moved ahead of the ray's start, the same box now counts, with its front at 5 - 0.5.
    around.SetCenter({0, 0, 5});
    EXPECT_NEAR(Physics::RayCast(ray)->distance, 4.5f, 1e-5f);
}

TEST_F(RayTest, GivesTheWalkingZonesBounds) {
    auto& zone = Make<BoxCollider>({2, 0, 1}, {1, 1, 1}, {0, 90, 0});
    zone.SetSize({10, 1, 4});
    zone.SetCenter({1, 0, 0});
    zone.Object().SetTag("Walking Zone");
    Ref<SceneObject> found = Scene::FindTagged("Walking Zone");
    ASSERT_EQ(found, &zone.Object());
    Box3 bounds = found->Get<BoxCollider>()->Bounds();
    // The turn by 90 degrees swaps the sizes along x and z and takes the centre's offset from +x
    // to -z, so the middle is (2, 0, 0). It then reaches 2 along x and 5 along z.
    ExpectPoint(bounds.min, {0, -0.5f, -5});
    ExpectPoint(bounds.max, {4, 0.5f, 5});
    EXPECT_TRUE(bounds.Contains({1, 0, -4}));
    EXPECT_FALSE(bounds.Contains({5, 0, 0}));
    found->SetActive(false);
    EXPECT_EQ(Scene::FindTagged("Walking Zone"), nullptr);
}

TEST_F(RayTest, RefusesATriangleWithoutItsPoints) {
    auto& mesh = Make<MeshCollider>();
    EXPECT_THROW(mesh.SetMesh({{0, 0, 0}, {0, 1, 0}}, {0, 1, 2}), Error);
    // The refused mesh must leave nothing behind that a ray could meet.
    EXPECT_FALSE(Physics::RayCast({{0, 0, -1}, {0, 0, 1}}));
}

TEST_F(RayTest, LeadsRoundAClosedPath) {
    SceneObject& object = Scene::Create("Path");
    for (glm::vec3 corner :
         {glm::vec3(0, 0, 0), glm::vec3(4, 0, 0), glm::vec3(4, 0, 0), glm::vec3(4, 2, 0), glm::vec3(0, 2, 0)})
        Scene::Create("Point", &object).SetLocalPosition(corner);
    auto& path = object.Add<WaypointPath>();
    // The sides are 4, 0, 2, 4 and the closing 2. The doubled corner adds a side of no length,
    // which must not upset the places or directions after it.
    ASSERT_EQ(path.Length(), 12);
    // Whole rounds forwards or backwards must lead to the same places, so At has to wrap distances
    // below zero too.
    for (float start : {0.0f, 12.0f, -24.0f}) {
        // Every corner is met on the way.
        ExpectPoint(path.At(start).position, {0, 0, 0});
        ExpectPoint(path.At(start + 4).position, {4, 0, 0});
        ExpectPoint(path.At(start + 6).position, {4, 2, 0});
        ExpectPoint(path.At(start + 11.99999f).position, {0, 0, 0});
    }
    ExpectPoint(path.At(2).direction, {1, 0, 0});
    ExpectPoint(path.At(8).direction, {-1, 0, 0});
    // The direction is that of the way itself, and neither makes a jump.
    for (float at = 0; at < 12; at += 0.05f) {
        // The two samples lie 0.01 apart on the way. At the first turn of the loop one of them is
        // before the start, so the seam is covered as well.
        glm::vec3 step = path.At(at + 0.005f).position - path.At(at - 0.005f).position;
        EXPECT_GT(glm::dot(glm::normalize(step), path.At(at).direction), 0.99f) << at;
        EXPECT_LT(glm::length(step), 0.03f) << at;
    }
    object.SetLocalScale({0.5f, 0.5f, 0.5f});
    // The path keeps what it has measured, so after the object is scaled it must be refreshed
    // before its length is halved.
    path.Refresh();
    EXPECT_EQ(path.Length(), 6);
    EXPECT_EQ(Scene::Create("Empty").Add<WaypointPath>().Length(), 0);
}

}  // namespace
