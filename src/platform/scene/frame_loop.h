#pragma once
#include "platform/scene/callback.h"

// One frame after another: input, fixed steps, first-frame callbacks, per-frame callbacks, routines and delayed
// calls that are due, animators, late callbacks, drawing, end-of-frame waits, destruction.
namespace Engine {

// Where the platform's own services join the frame.
enum class Phase { Input, FixedStep, BeforeFrame, Animation, AfterLate, Draw, EndOfFrame };
void Join(Phase phase, Callback<void()> call);

void Step();  // by the clock in use
// For tests: moves the manual clock and steps.
void Step(double seconds);

// Without drawing, frames take a fraction of their time: for tests, which seldom look.
void SetDrawing(bool isDrawing);

void SetPaused(bool isPaused);
bool IsPaused();
void SetFocus(bool hasFocus);
void Quit();  // tells every component, once
// Destroys everything, kept objects too, and forgets waits and calls: the end of the program or of a test.
void Clear();

}  // namespace Engine
