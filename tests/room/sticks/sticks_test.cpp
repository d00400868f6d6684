/*
 * Plays fingers on the joysticks and the room camera, and checks both ends of the result: the
 * player's own controller and the walk messages that reach the game server. The helper struct
 * enters the room, forgets what entering sent, and turns later messages into a short string. Time
 * matters as much as place, so a push is followed by simulated seconds. Within a test the steps
 * build on each other, as the finger, the stick and the zoom stay where the last step left them.
 */
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "core/waiting/busy.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/ui/panel.h"
#include "room/camera/cam_move_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/joystick.h"
#include "support/scripted_room.h"

namespace {

constexpr glm::vec2 FREE_GROUND{1150, 380};

struct StickRoom : ScriptedRoom {
    StickRoom() {
        Enter();
        servers.Game.Forget();
    }
    // What the others were told: the direction of each walk, and a dot for each stop.
    std::string Moves() {
        std::string moves;
        for (const auto& body : Heard(335)) {
            BodyReader move(body);
            // Skips the byte and the two floats ahead of the direction, 9 bytes in all; the fields
            // have to be read in this order.
            move.Raw(1 + 2 * sizeof(float));
            float x = move.F32(), z = move.F32();
            // A time of zero marks a stop. Otherwise the larger part of the direction decides. The
            // signs look reversed because the message points against the walk: a push to the right
            // sends a negative x while the player's own x grows.
            moves += move.I64() == 0 ? '.' : std::abs(x) > std::abs(z) ? (x < 0 ? '>' : '<') : (z < 0 ? '^' : 'v');
        }
        return moves;
    }
    void Push(glm::vec2 to, double seconds = 0.1) {
        bench.Move(to);
        bench.StepSeconds(seconds);
    }
    bool IsWalking() { return State().PlayerCtrl()->IsMoving(); }
    bool ShowsPopStick() { return bench.Get<Panel>("PopJoystick").Alpha() > 0; }
};

}  // namespace

// The knob travels 48 units, so 12 are dead.
TEST(Sticks, TheFixedOneTellsOnlyRealTurns) {
    StickRoom room;
    glm::vec2 middle = room.bench.PlaceOf("Joystick/Out");
    room.bench.Press(middle);
    room.Push(middle + glm::vec2(11, 0), 0.5);
    EXPECT_FALSE(room.IsWalking());
    room.Push(middle + glm::vec2(13, 0));
    // Far beyond the rim and about 17 degrees off the first direction: the knob stops at 48 units
    // and no second '>' may be sent.
    room.Push(middle + glm::vec2(200, 60), 0.5);
    EXPECT_GT(room.State().PlayerCtrl()->Object().Position().x, 0.5);
    EXPECT_NEAR(glm::distance(room.bench.PlaceOf("Joystick/Inner"), middle), 48, 1);

    room.Push(middle, 0.1);  // across the middle, without a halt
    room.Push(middle + glm::vec2(0, 40), 0.3);
    room.Push(middle, 0.3);
    EXPECT_FALSE(room.IsWalking());
    room.Push(middle + glm::vec2(-40, 0));
    room.bench.Release(middle);
    room.bench.StepSeconds(0.3);
    EXPECT_EQ(room.Moves(), ">^.<.");
}

TEST(Sticks, ALockedOneOnlyPoints) {
    StickRoom room;
    Joystick::Inst()->Lock(true);
    glm::vec2 middle = room.bench.PlaceOf("Joystick/Out");
    room.bench.Press(middle);
    room.Push(middle + glm::vec2(0, 40));
    EXPECT_NEAR(Joystick::Inst()->StickPos().z, 1, 0.01);
    EXPECT_EQ(room.Moves(), "");
    room.SendOption();
    // The finger has been down all the time, so the option message alone must have set the stick
    // free.
    room.Push(middle + glm::vec2(40, 0));
    EXPECT_EQ(room.Moves(), ">");
}

TEST(Sticks, OnePopsUpUnderARestingFinger) {
    StickRoom room;
    room.bench.Touch(FREE_GROUND);
    room.bench.StepSeconds(0.5);
    EXPECT_FALSE(room.ShowsPopStick()) << "after a tap";
    room.bench.Press(room.bench.PlaceOf("Bar/Room"));
    room.bench.StepSeconds(0.5);
    EXPECT_FALSE(room.ShowsPopStick()) << "on the interface";
    room.bench.Release(FREE_GROUND);

    room.bench.Press(FREE_GROUND);
    room.bench.StepSeconds(0.35);
    EXPECT_LT(glm::distance(room.bench.PlaceOf("PopJoystick/Out"), FREE_GROUND), 1);
    room.Push(FREE_GROUND + glm::vec2(-60, 0));
    EXPECT_TRUE(room.IsWalking());
    room.bench.Press({700, 300}, 1);
    room.bench.Release({700, 300}, 1);
    // The first finger still rests on the ground, but the second one has ended its walk, so moving
    // it may bring back neither the stick nor the steps.
    room.Push(FREE_GROUND + glm::vec2(60, 0), 0.5);
    EXPECT_FALSE(room.ShowsPopStick()) << "after a second finger";
    EXPECT_EQ(room.Moves(), "<.");
}

TEST(Sticks, NobodyWalksOnAfterAReleaseThatWasNotHeard) {
    StickRoom room;
    room.bench.Press(FREE_GROUND);
    room.bench.StepSeconds(0.35);
    room.Push(FREE_GROUND + glm::vec2(-60, 0));
    // Holds touches back until the test ends, so the stick has to find out by itself that the
    // finger is gone.
    Busy busy = Busy::NoTouch();
    room.bench.Release(FREE_GROUND);
    room.bench.Step(2);
    EXPECT_FALSE(room.IsWalking());
}

TEST(RoomCamera, ZoomsWithinItsBoundsAndNotFromTheInterface) {
    StickRoom room;
    auto spread = [&](glm::vec2 first, float pixels) {
        room.bench.Press(first);
        room.bench.Press(first + glm::vec2(0, -100), 1);
        room.bench.Move(first + glm::vec2(0, -100 - pixels), 1);
        room.bench.Release(first + glm::vec2(0, -100 - pixels), 1);
        room.bench.Release(first);
        return Camera::Main()->FieldOfView();
    };
    EXPECT_FLOAT_EQ(spread(room.bench.PlaceOf("Bar/Room"), 100), 20);
    EXPECT_FLOAT_EQ(spread({1150, 620}, 100), 18);
    EXPECT_FLOAT_EQ(spread({1150, 620}, -50), 19);
    // The zoom carries on from call to call: 100 units of spreading take 2 degrees off, closing by
    // 50 gives 1 back, and 500 more would lead from 19 to 9, so the bound of 11.5 steps in.
    EXPECT_FLOAT_EQ(spread({1150, 620}, 500), 11.5);
    room.bench.Look("room/zoomed", {"NameTag"});
}

TEST(RoomCamera, MovesItsPictureAsideAndBackFromWhereItIs) {
    Bench bench;
    Scene::Create("EventHub").Add<EventHub>();
    Camera& camera = Scene::Create("Camera").Add<Camera>();
    camera.Object().Add<CamMove_Waitingroom>();
    EventHub::OpenHalfPopup(true);
    // The picture shifts by a thirtieth per frame: 9 frames make 0.3, 18 would make the full 0.6,
    // and 3 frames back from there leave 0.5.
    bench.Step(9);
    EXPECT_NEAR(camera.Viewport().x, 0.3, 0.001);
    bench.Step(20);
    EXPECT_FLOAT_EQ(camera.Viewport().x, 0.6);
    EventHub::OpenHalfPopup(false);
    bench.Step(3);
    EXPECT_NEAR(camera.Viewport().x, 0.5, 0.001);
}
