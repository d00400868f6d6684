#include "room/state/waiting_room_state.h"

REFLECT(WaitingRoomState, Component)
