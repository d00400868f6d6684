#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"

class SceneObject;
enum class LOGIN_TYPE : int;

// The ways back to a working client, and facts about this build.
namespace CustomFunction {

void GotoLogo();  // starts anew, after a failure that nothing else mends
// Over the log-in and game servers again; the callback runs when the lobby is there.
void GotoLobby(Callback<void()> callback = {});
// After a move to another game server: everything that the server knows of the player is fetched again.
Routine IUpdateServerAndEnterRoom(Ref<SceneObject> object);

bool IsTestServer();
bool IsDevServer();
std::string GetAccountCompany(LOGIN_TYPE loginType);

}  // namespace CustomFunction
