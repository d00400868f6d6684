#pragma once
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

// What a finger meant that went down at one place and up at another.
enum class Swipe { None, Tap, Next, Back };
inline Swipe ReadSwipe(glm::vec2 down, glm::vec2 up) {
    constexpr float REACH = 25;
    glm::vec2 way = glm::round(down - up);
    if (way.x >= REACH) return Swipe::Next;  // the content goes to the left
    if (way.x <= -REACH) return Swipe::Back;
    return std::abs(way.y) < REACH ? Swipe::Tap : Swipe::None;
}

// Follows the finger on an object that hears OnPress.
class SwipeReader {
public:
    template <class Tap, class Turn>
    void Press(const SceneObject& area, bool isPress, Tap tap, Turn turn) {
        glm::vec2 place = UiInput::LastPosition();
        if (isPress) {
            m_down = place;
            return;
        }
        Swipe swipe = ReadSwipe(UiTools::FromScreen(m_down, area), UiTools::FromScreen(place, area));
        if (swipe == Swipe::Tap) tap();
        if (swipe == Swipe::Next || swipe == Swipe::Back) turn(swipe == Swipe::Next);
    }

private:
    glm::vec2 m_down{0};  // in pixels
};
