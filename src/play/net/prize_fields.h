#pragma once

class Packet;
struct ResultSlot;

// With which each player's row of a result ends, whatever was played: the magic gauge, the prize and the flags.
void ReadPrize(Packet& packet, ResultSlot& row);
