/*
 * Moves the avatar, a target or the stick, steps the room and reads the x of the main camera.
 * Following takes a frame or two, while a glide and a half window need time to run out before the
 * end position can be compared.
 */
#include "room/camera/taget_camera.h"

#include "events/event_hub.h"
#include "support/room_world.h"

// The zone reaches from -1.1 to 1.1, of which the usual field of view takes 0.2545 on each side.
static constexpr float CAMERA_LIMIT = 0.8455f;

static float RigX() {
    return Scene::Find("Main Camera")->Position().x;
}

TEST(TagetCamera, FollowsWithinTheZoneAndMakesWayForAHalfWindow) {
    RoomWorld world;
    SceneObject& avatar = Scene::FindAll<TagetCamera>().at(0)->Object();
    // Inside the zone the rig stands where the avatar does; at 2 it stops at 0.8455.
    for (auto [x, rig] : {std::pair{0.5f, 0.5f}, {2.f, CAMERA_LIMIT}, {-2.f, -CAMERA_LIMIT}, {0.f, 0.f}}) {
        avatar.SetPosition({x, 0, 0});
        world.bench.Step(2);
        EXPECT_NEAR(RigX(), rig, 0.001);
    }
    EventHub::OpenHalfPopup(true);
    world.bench.StepSeconds(0.4);
    // The place depends on the avatar's depth: -2.4182 at z = 0, but -2.5849 at z = 1.
    EXPECT_NEAR(RigX(), -2.4182f - 0.1667f * avatar.LocalPosition().z, 0.001);
    EventHub::OpenHalfPopup(false);
    world.bench.StepSeconds(0.4);
    EXPECT_NEAR(RigX(), 0, 0.001);
}

TEST(TagetCamera, AGlideIsOverWithinASecond) {
    RoomWorld world;
    Ref<TagetCamera> camera = Scene::FindAll<TagetCamera>().at(0);
    camera->Object().SetPosition({-0.7f, 0, 0});
    SceneObject& group = Scene::Create("Group");
    group.SetPosition({0.7f, 0, 0});
    camera->SetTarget(group);
    world.bench.Step();
    EXPECT_NEAR(RigX(), 0.7, 0.001);
    // Without the group the camera returns to the avatar, from 0.7 to -0.7.
    camera->Untarget();
    world.bench.StepSeconds(0.2);
    EXPECT_TRUE(camera->IsGliding());
    world.bench.StepSeconds(0.7);
    EXPECT_FALSE(camera->IsGliding());
    EXPECT_NEAR(RigX(), -0.7, 0.001);
}

TEST(TagetCamera, ASpectatorLooksAroundByTheStick) {
    RoomWorld world({.computers = 1, .isMaster = false, .role = Local::Role::Spectator});
    glm::vec2 stick = world.bench.PlaceOf("Joystick/Out");
    world.bench.Press(stick);
    world.bench.Move(stick + glm::vec2(60, 0));
    world.bench.StepSeconds(6);
    EXPECT_NEAR(RigX(), CAMERA_LIMIT, 0.001);
    // The invisible target runs on to 3.6, well past the point where the camera stops.
    EXPECT_NEAR(Scene::Find("ObserverTaget")->Position().x, 1.1 + 2.5, 0.001);
}
