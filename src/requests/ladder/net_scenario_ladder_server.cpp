/*
 * Moves the player between servers: it logs out, then repeats the login until it holds, with a
 * message between tries. Success is withheld when MakeCharacterIfNone returns true.
 */
#include "requests/ladder/net_scenario_ladder_server.h"

#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "platform/scene/scene.h"

REFLECT(NetScenario_LadderServer, RoomJourney)

Routine NetScenario_LadderServer::Go(std::shared_ptr<ServerInfo> server) {
    co_await LogOut();
    co_await LogIn(server);
    while (!IsLoggedIn()) {
        co_await TellAndWait(TextEnum::RetryConnectServer);
        co_await LogIn(server);
    }
    if (!MakeCharacterIfNone()) CallSuccess();
    Scene::Destroy(&Object());
}
