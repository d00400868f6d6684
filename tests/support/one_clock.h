#pragma once

// In a test the servers run between the client's frames and by its clock. Every frame, whoever steps it, begins and
// ends with Settle, so what a test sees depends on the frames alone and not on how busy the machine is. An answer
// comes in the frame after its request, unless a server was told to be late.
namespace OneClock {

// Runs the servers and the client's transfers until nothing is on its way that could arrive without time passing.
// Tests need it only for what is sent outside a frame.
void Settle();

}  // namespace OneClock
