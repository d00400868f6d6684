#pragma once

// Towards `to` by at most `step`.
inline float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + (to > from ? step : -step);
}

// One step of a critically damped spring: it speeds up, slows down in time, and never swings past its target. The
// velocity is the last step's, and becomes this one's.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float delta);
