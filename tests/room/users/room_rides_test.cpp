/*
 * Seats players on a shared ride, takes them off again and lets owners and passengers leave at
 * awkward moments. Most notices go through the event hub, and the result is read from the scene: a
 * passenger sits where their body hangs in the ride's skeleton. The last two tests send the
 * server's own message instead and look at the player's records and at what the client sends back.
 * Getting on and off takes time, so a check made without stepping sees the state halfway.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "events/event_hub.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/ride_seats.h"
#include "room/users/user_info_room.h"
#include "support/scripted_room.h"

namespace {

constexpr int TANDEM = 2033, BUS = 2044;
constexpr uint32_t OWNER = 101;

// The owner of a ride and four others, 102 to 105.
struct RideRoom : ScriptedRoom {
    explicit RideRoom(int ride) {
        Add({.uid = OWNER, .name = "Owen", .slot = 1, .accessories = {ride}});
        for (uint32_t slot = 2; slot < 6; ++slot)
            Add({.uid = 100 + slot, .name = fmt::format("Guest {}", slot), .slot = slot, .body = int(slot) + 2});
        Enter();
        bench.StepSeconds(3);
    }
    void Ride(uint32_t passenger, bool isOn, uint32_t seat) {
        EventHub::DualRide(OWNER, passenger, isOn, seat);
        bench.StepSeconds(2);
    }
    // The bone of the owner's ride that carries this body; empty for one on foot.
    std::string SeatOf(uint32_t uid) {
        Ref<SceneObject> body = State().GetCharInfo(uid)->GetCharRnd()->GetBody();
        // An owner who has left has no avatar to ask, so the ride is null and everybody counts as
        // being on foot.
        Ref<SceneObject> ride =
            State().GetCharInfo(OWNER) ? State().GetCharInfo(OWNER)->GetCharRnd()->m_Ride() : nullptr;
        // Every look at a seat also makes sure that the body is back on the visible layer.
        EXPECT_EQ(body->Layer(), Layers::Index("Default")) << uid << " can't be seen";
        return ride && body->IsChildOf(*ride) ? body->Parent()->Name() : "";
    }
};

}  // namespace

TEST(RoomRides, APassengerGetsOnATandemAndOff) {
    RideRoom room(TANDEM);
    room.Ride(102, true, 2);
    EXPECT_EQ(room.SeatOf(OWNER), "Seat1");
    EXPECT_EQ(room.SeatOf(102), "Seat2");
    room.bench.Look("room/tandem", {"runs into"});

    EventHub::DualRide(OWNER, 102, true, 2);
    EXPECT_EQ(room.SeatOf(102), "Seat2");  // a repeated notice doesn't even hide him

    EventHub::DualRide(OWNER, 102, false, 2);
    // Getting off isn't finished when the notice returns; the passenger is on foot only once this
    // flag has fallen.
    EXPECT_TRUE(room.Users().IsLoadingDualAni());
    room.bench.StepUntil([&] { return !room.Users().IsLoadingDualAni(); });
    EXPECT_EQ(room.SeatOf(102), "");
    EXPECT_FALSE(room.State().GetCharInfo(102)->m_isDualRideSlave);
}

TEST(RoomRides, EverybodyOnABusKeepsTheirOwnSeat) {
    RideRoom room(BUS);
    room.Ride(102, true, 2);
    room.Ride(103, true, 6);
    room.Ride(104, true, 3);
    room.Ride(105, true, 9);  // no such seat
    room.Ride(999, true, 4);  // no such player
    room.bench.Look("room/bus", {"runs into"});
    // Puts one passenger on again while the others stay seated; nobody may lose their seat or swap
    // it.
    room.Users().ReEquipDualRide(OWNER, 102, 2);
    room.bench.StepSeconds(2);
    EXPECT_EQ(room.SeatOf(102), "Seat2");
    EXPECT_EQ(room.SeatOf(103), "Seat6");
    EXPECT_EQ(room.SeatOf(104), "Seat3");
    EXPECT_EQ(room.SeatOf(105), "");

    room.Ride(103, false, 6);
    room.Leave(102);
    room.bench.StepSeconds(2);
    EXPECT_EQ(room.SeatOf(103), "");
    EXPECT_EQ(room.SeatOf(104), "Seat3");
    EXPECT_EQ(room.SeatOf(OWNER), "Seat1");
    // The ride's own list has to agree with the scene after one passenger got off and another left
    // the room.
    EXPECT_EQ(room.Users().GetWaitingRoom(OWNER)->OnSeat(3), 104u);
}

TEST(RoomRides, PassengersOutliveAnOwnerWhoLeaves) {
    RideRoom room(BUS);
    room.Ride(102, true, 2);
    // Sent without the two seconds that Ride would wait, so the owner leaves while 103 has no seat
    // yet.
    EventHub::DualRide(OWNER, 103, true, 3);  // still getting on
    room.Leave(OWNER);
    room.bench.StepSeconds(3);
    for (uint32_t passenger : {102, 103}) {
        EXPECT_EQ(room.SeatOf(passenger), "");
        EXPECT_FALSE(room.State().GetCharInfo(passenger)->m_isDualRideSlave);
    }
}

TEST(RoomRides, AnOwnerWhoLeavesFreesThePlayer) {
    constexpr uint8_t SEATED = 7;
    RideRoom room(BUS);
    PlayerInfo& player = *PlayerInfo::Inst();
    // The body holds a kind, the owner, the passenger and the seat. Here the player is the
    // passenger, and seat 3 fills the field checked below.
    room.Send(368, BodyWriter().U8(SEATED).U32(OWNER).U32(player.m_UID).U8(3));
    EXPECT_EQ(player.m_multiRide3rdUID, player.m_UID);
    room.Leave(OWNER);
    EXPECT_TRUE(AreFree(SeatsOf(player)));
}

// They would sit on while the owner's look changes in the shop.
TEST(RoomRides, AnOwnerWhoGoesShoppingSetsEverybodyDown) {
    constexpr uint8_t SEATED = 7, SET_DOWN = 9;
    RideRoom room(TANDEM);
    // This time the player is the owner, with 103 in seat 2.
    room.Send(368, BodyWriter().U8(SEATED).U32(PlayerInfo::Inst()->m_UID).U32(103).U8(2));
    room.servers.Game.Forget();
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
    room.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; });
    room.bench.Step(2);
    // Exactly one message may go out: the kind, 103 as four bytes with the lowest first, and the
    // seat.
    EXPECT_EQ(room.Heard(367), (std::vector<std::vector<uint8_t>>{{SET_DOWN, 103, 0, 0, 0, 2}}));
}
