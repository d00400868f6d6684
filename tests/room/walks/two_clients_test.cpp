// Two clients, each a process with a data folder of its own, on the first one's servers.
#include "avatar/model/char_ctrl.h"
#include "platform/ui/sprite.h"
#include "room/state/waitingroom_state.h"
#include "room/walks/talking.h"
#include "server/rooms/rooms.h"
#include "support/lobby_world.h"
#include "support/lock_step.h"

namespace {

constexpr const char* GUESTS_PHONE = "phone-2";
constexpr const char* SHARED_TITLE = "Just us two";

// Null while there is no room, so that a wait can ask again and again during loading.
Ref<CharCtrl> AvatarNamed(const std::string& name) {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    return room ? room->GetUserCtrl(room->GetUID(name)) : nullptr;
}

// Waits until the avatar stands still within 0.1 of x. One that only walks past that place doesn't
// count.
bool SeesAt(LobbyWorld& world, const std::string& name, float x) {
    return world.bench.StepUntil([&] {
        Ref<CharCtrl> avatar = AvatarNamed(name);
        return avatar && !avatar->IsMoving() && std::abs(avatar->Object().Position().x - x) < 0.1f;
    });
}

// Until the walking zone ends: at -2.6 to the left, at 3.6 to the right.
void WalkToTheEdge(LobbyWorld& world, float side) {
    // The place is taken once, before the stick is moved; the drag is measured from it, 60 to the
    // left for side -1.
    glm::vec2 stick = world.bench.PlaceOf("Joystick/Out");
    world.bench.Press(stick);
    world.bench.Move(stick + glm::vec2(60 * side, 0));
    world.bench.StepSeconds(4);
    world.bench.Release(stick);
}

bool SeesPicture(LobbyWorld& world, const std::string& object, const std::string& picture) {
    return world.bench.StepUntil([&] { return world.bench.Get<Sprite>(object).SpriteName() == picture; });
}

}  // namespace

// The host's half. Each step waits for what the guest does: he arrives, walks right, gets ready
// and speaks; only then does the host answer and walk.
TEST(TwoClients, MeetInOneRoom) {
    LobbyWorld world;
    // The guest logs in with this phone, so the account has to exist before his process starts.
    world.servers.AddAccount(GUESTS_PHONE, "Milo", GameAccount::MALE);
    world.Touch("Create room");
    ASSERT_TRUE(world.Shows("Joystick"));
    world.bench.StepSeconds(3);
    // The guest finds the room in the list by this title.
    Waitingroom_State::Inst()->ChangeRoomOption(SHARED_TITLE, "");
    WalkToTheEdge(world, -1);

    // Names the disabled case below by suite and test, so the two must be renamed together.
    SecondProcess guest("TwoClients.DISABLED_TheGuest", world.servers.MasterAddress());
    ASSERT_TRUE(world.bench.StepUntil([] { return AvatarNamed("Milo") != nullptr; }, 90));
    world.bench.StepSeconds(6);
    EXPECT_TRUE(SeesAt(world, "Milo", 3.6f));
    EXPECT_TRUE(SeesPicture(world, "Row1/Status", "wait_slot_status_ready_on"));
    EXPECT_TRUE(SeesPicture(world, "START_BUTTON/Start", "wait_btn_start_on"));
    EXPECT_TRUE(ChatComesToShow(world, "Hello, Luna!"));
    world.bench.Look("room/two_clients");
    SayInRoom(world, "Hello, Milo!");
    // The guest's last check waits for this walk from -2.6 past 0, and his process ends after it.
    WalkToTheEdge(world, 1);

    ASSERT_TRUE(world.bench.StepUntil([&] { return guest.HasEnded(); }, 30));
    EXPECT_TRUE(guest.HasPassed());
    world.bench.StepUntil([] { return Waitingroom_State::Inst()->UserCount() == 1; });
}

// Disabled only so that it never runs by itself: the case above starts it.
TEST(TwoClients, DISABLED_TheGuest) {
    // Without a master address nobody has started this as a second process, and there is no server
    // to join.
    if (!SecondProcess::MasterAddress()) GTEST_SKIP();
    // Declared before the world, which is destroyed first: what Join puts in here outlives it.
    std::optional<LockStep> step;
    LobbyWorld world({.prepare = [&](LobbyWorld&) { SecondProcess::Join(GUESTS_PHONE, step); }});
    world.Touch(fmt::format("1. {}", SHARED_TITLE));
    ASSERT_TRUE(world.Shows("Joystick"));
    world.bench.StepSeconds(3);
    EXPECT_TRUE(SeesAt(world, "Luna", -2.6f)) << "where she stood before he came";
    WalkToTheEdge(world, 1);
    // The same button starts the game for the host; here it makes the guest ready, which the host
    // sees in Row1.
    world.Touch("START_BUTTON/Start");
    EXPECT_TRUE(SeesPicture(world, "START_BUTTON/Start", "wait_btn_ready_on"));
    SayInRoom(world, "Hello, Luna!");
    EXPECT_TRUE(ChatComesToShow(world, "Hello, Milo!"));
    EXPECT_TRUE(world.bench.StepUntil([] { return AvatarNamed("Luna")->Object().Position().x > 0; }, 20));
}
