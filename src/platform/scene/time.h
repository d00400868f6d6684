#pragma once

// The clocks. Frame times are single precision, as the game counts steps with them.
namespace Time {

float Delta();  // seconds of game time since the last frame; 0 while the scale is 0
float UnscaledDelta();
float FixedDelta();       // length of one fixed step
double SinceStart();      // game time, scaled
double RealSinceStart();  // real seconds; runs on while the game is paused or the device sleeps
uint64_t FrameCount();

float Scale();
void SetScale(float scale);

// 100 ns ticks since the first day of year 1.
int64_t UtcTicks();
int64_t LocalTicks();

// A test owns its clock: real time and the calendar then move only by Advance.
void UseManualClock(int64_t utcTicks);
void Advance(double seconds);
void UseRealClock();
bool IsManual();

}  // namespace Time
