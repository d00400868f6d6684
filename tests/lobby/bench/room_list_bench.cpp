/*
 * Times lobby frames while news of rooms keeps arriving from the servers; filling the list happens
 * before the timed loop.
 */
#include <benchmark/benchmark.h>

#include "lobby/rooms/room_list_ui.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/room_messages.h"
#include "support/lobby_world.h"

// A frame of the lobby without drawing, with 500 rooms of which 20 change in a second: at most 0.4 ms.
static void LobbyFrameWithRooms(benchmark::State& state) {
    constexpr uint32_t ROOMS = 500;
    LobbyWorld world;
    Local::Room& model = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {}, 3);
    const std::vector<uint8_t> record = Local::DescribeForList(model).Bytes();
    auto announce = [&](uint32_t number, bool isPlaying) {
        // The number and the two flags take the place of the record's first six bytes.
        BodyWriter news = BodyWriter().U8(1).U32(number).Bool(false).Bool(isPlaying);
        world.servers.Game.SendAll(317, news.Raw(std::span(record).subspan(6)));
    };
    for (uint32_t number = 1; number <= ROOMS; ++number) announce(number, false);
    if (!world.bench.StepUntil([] { return RoomListUI::Inst()->GetRoomInfo(ROOMS) != nullptr; }))
        return state.SkipWithError("the rooms are not listed");

    uint32_t frame = 0;
    for (auto _ : state) {
        // Frame 3 sends room 22 as not playing, and frame 1503 sends the same room as playing, so
        // a room's state flips each time its turn comes round again.
        if (++frame % 3 == 0) announce(1 + frame * 7 % ROOMS, frame / ROOMS % 2);
        world.bench.Step();
    }
}
BENCHMARK(LobbyFrameWithRooms)->Unit(benchmark::kMicrosecond);
