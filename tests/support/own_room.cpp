/*
 * Leads the client by touch to a room of the given mode and waits for company. The constructor
 * returns before the song: StartSong begins it, and DanceToTheLobby needs it running.
 */
#include "support/own_room.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "server/rooms/crowd.h"

// One without songs is on the server of the quizzes.
static SongWorld::Options InCompany(GAMEMODE mode, const std::function<void(LobbyWorld&)>& prepare) {
    return {.mode = CustomFunction::IsQuizSubMenu(mode) ? GAMEMODE::QUIZ_KING : GAMEMODE::INDIVIDUAL_BUBBLE,
            .player = {.prepare = [prepare](LobbyWorld& world) {
                if (prepare) prepare(world);
                world.servers.Get<Local::Crowd>().FillPeoplesRooms();
            }}};
}

OwnRoom::OwnRoom(GAMEMODE mode, const std::function<void(LobbyWorld&)>& prepare, size_t players)
    : SongWorld(InCompany(mode, prepare), Start::Later) {
    Touch("Choices/Mode");
    std::string tile = fmt::format("Mode {}", int(mode));
    if (!Shows(tile)) throw Error("the room doesn't offer the mode");
    // Each drag moves the finger 240 down, until the tile's y is at least 160. A tile already
    // there needs none, and after twelve the touch is tried anyway.
    for (int i = 0; i < 12 && bench.PlaceOf(tile).y < 160; ++i) {  // the list is long, and rolls on
        bench.Drag({500, 160}, {500, 400});
        bench.StepSeconds(1);
    }
    Touch(tile);
    bench.StepSeconds(0.5);
    Touch("Apply");
    auto isReady = [this](const Local::Member& one) { return one.isReady || Room().IsMaster(one); };
    auto areReady = [&] {
        const auto& members = Room().members;
        // The number must be even as well: with players at 4, five members keep waiting for a
        // sixth. The room's master counts as ready without saying so.
        return members.size() >= players && members.size() % 2 == 0 && std::ranges::all_of(members, isReady);
    };
    if (!bench.StepUntil(areReady, 90)) throw Error("nobody wants to play in the player's room");
}

void OwnRoom::StartSong() {
    Touch("START_BUTTON/Start");
    WaitForSong();
}

void OwnRoom::DanceToTheLobby() {
    DanceToResult();
    CloseResult();
    Touch("ExitButton");
    Touch("Yes");
    EXPECT_TRUE(IsInLobby());
}
