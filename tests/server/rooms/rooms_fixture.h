#pragma once
#include "events/event_hub.h"
#include "requests/request_fixture.h"
#include "requests/rooms/net_scenario_enter_room.h"
#include "server/rooms/computer_players.h"

// The server's rooms, with a client that has only its requests: no scene, no screen.
class ServerRooms : public RequestTest {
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
    // By slot, from the results that the room is told from now on. Before the players' rows stand the mode and a count.
    std::shared_ptr<std::map<int, int>> HearPlaces(Local::Room& room) {
        auto places = std::make_shared<std::map<int, int>>();
        Computers().Add(room, {.getsReady = false}, Local::Role::Spectator).ear = [=](uint16_t type, BodyReader body) {
            if (type != 347) return;
            body.U16();
            int count = body.U8();
            size_t rest = body.Left() / size_t(count) - 2;
            for (; count > 0; --count) {
                int slot = body.U8();
                (*places)[slot] = body.U8();
                body.Raw(rest);
            }
        };
        return places;
    }
    // Sends a request as the player, and lets it be answered.
    static void SendAsPlayer(uint16_t type, const BodyWriter& body = {}) {
        Packet packet(PacketType(type), true);
        if (!body.Bytes().empty()) packet.Write(std::span<const uint8_t>(body));
        packet.Send();
        Pump(3);
    }
    Local::Member& Me() { return *Rooms().RoomOf(*account)->Find(account->uid); }
};
