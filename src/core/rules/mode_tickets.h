#pragma once

enum class GAMEMODE : int;

// The general item without which a mode can't be played; 0 for none.
int TicketOfMode(GAMEMODE mode, bool isTest);
