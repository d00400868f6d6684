/*
 * Names three starting points for wandering, two of them with the steps that lead there.
 */
#include "support/lobby_world.h"
#include "support/wanderer.h"

WANDER(LogIn, LoginWorld, world.Start(), world.Shows("Play as a guest"))
WANDER(NewCharacter, LoginWorld, world.Start(), world.SignInAsGuest(), world.Touch("Popup_YesOrNo/Yes"),
       world.Shows("CREATE_CHARACTER"))
WANDER(Lobby, LobbyWorld)
