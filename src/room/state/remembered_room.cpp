#include "room/state/remembered_room.h"

REFLECT(WaitingRoomState, Component)
