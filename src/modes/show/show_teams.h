#pragma once
#include "room/room_types.h"

// The teams of the running show, the red one first: two or three of them.
std::vector<TEAM> TeamsOfShow();
// Where what is said of a team stands across the screen.
float PlaceAcross(size_t teams, size_t index);
