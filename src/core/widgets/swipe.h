#pragma once

// What a finger meant that went down at one place and up at another, in pixels.
enum class Swipe { None, Tap, Next, Back };
inline Swipe ReadSwipe(glm::vec2 down, glm::vec2 up) {
    constexpr float REACH = 25;
    glm::vec2 way = down - up;
    if (way.x >= REACH) return Swipe::Next;  // the content goes to the left
    if (way.x <= -REACH) return Swipe::Back;
    return std::abs(way.y) < REACH ? Swipe::Tap : Swipe::None;
}
