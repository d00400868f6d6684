#pragma once

class Waitingroom_State;

// What each mode asks of a room before its game may start, and of a player before they may get ready.
namespace StartRules {

// Why not, as the player is told; an empty text refuses without a word.
using Refusal = std::optional<std::string>;

bool LooksReady(const Waitingroom_State& room);  // lights the master's button, which promises less than the check
Refusal CheckStart(const Waitingroom_State& room);
Refusal CheckReady(const Waitingroom_State& room);

}  // namespace StartRules
