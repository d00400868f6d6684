#pragma once

// Lets a long job go on within a frame without holding the frame up:
//   for (...) { co_await Until(FrameBudget::HasTime); Work(); }
// All such jobs share 8 ms of each frame, in the order in which they wait.
namespace FrameBudget {

bool HasTime();
// For what may load at any time, even in the middle of a song: it waits once 2 ms of the frame are spent.
bool HasSpareTime();

}  // namespace FrameBudget
