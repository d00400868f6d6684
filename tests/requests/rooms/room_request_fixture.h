/*
 * Puts the test's account into a room opened through ComputerPlayers, then lets a test compare the
 * server's view of that room with what the client sent. EnterRoomOf has to run before Me, which
 * dereferences the room and the member it looks up without checking either.
 */
#pragma once
#include "events/event_hub.h"
#include "requests/request_fixture.h"
#include "requests/rooms/net_scenario_enter_room.h"
#include "server/rooms/computer_players.h"

// The rooms' requests against the server's rooms, without any scene or screen.
class RoomRequestTest : public RequestTest {
protected:
    Local::Rooms& Rooms() { return world.Get<Local::Rooms>(); }
    Local::ComputerPlayers& Computers() { return world.Get<Local::ComputerPlayers>(); }

    Local::Room& EnterRoomOf(int computers, Local::RoomOptions options = {}, Local::Manners manners = {}) {
        Local::Room& room = Computers().OpenRoom(1, options, computers, manners);
        Ref<NetScenario_EnterRoom> entry = Scene::Create("entry").Add<NetScenario_EnterRoom>();
        entry->SetRoom(int(room.number), options.password, ENTER_TYPE::PLAYER, false, false);
        EXPECT_TRUE(PumpUntil([&] { return !entry; }));
        return room;
    }
    Local::Member& Me() { return *Rooms().RoomOf(*account)->Find(account->uid); }
    // The last request of this type, without its key.
    std::vector<uint8_t> LastSent(uint16_t type) {
        // Pumping first lets a request that was only just made reach the server's record.
        Pump(2);
        std::vector<uint8_t> body = world.Game.Received(type).at(world.Game.Received(type).size() - 1);
        return {body.begin() + 8, body.end()};
    }
};
