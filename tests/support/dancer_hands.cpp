/*
 * Carries out what the styles decide, as touch events pushed to the window. A tap is a press that
 * the next Play lifts, so it stays down for one frame; the destructor lifts whatever is left.
 */
#include "support/dancer_hands.h"

#include "platform/render/window.h"
#include "platform/scene/time.h"

DancerHands::DancerHands(ErrorOf errorOf) : m_errorOf(std::move(errorOf)) {
    m_styles.push_back(MakeClassicStyle());
    m_styles.push_back(MakeBubbleStyle());
}

DancerHands::~DancerHands() {
    while (!m_fingers.empty()) Release(m_fingers.begin()->first);
}

void DancerHands::Play(double frameLength) {
    m_frameLength = frameLength;
    // Lifted before the styles play, so that these finger numbers are free for them again.
    for (int finger : std::exchange(m_tapping, {})) Release(finger);
    for (const auto& style : m_styles) style->Play(*this);
}

// A touch made now lands one frame ahead, and half a frame more is still nearest to it. At 60
// frames a second, whatever aims less than 0.025 s ahead is due, the past included.
bool DancerHands::IsDue(double time) const {
    double landing = Time::RealSinceStart() + m_frameLength;
    return time < landing + m_frameLength / 2;
}

int DancerHands::Press(glm::vec2 place) {
    int finger = 1;  // the bench's own touches have 0
    while (m_fingers.contains(finger)) ++finger;
    m_fingers[finger] = place;
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Began, place));
    return finger;
}

void DancerHands::Move(int finger, glm::vec2 place) {
    m_fingers.at(finger) = place;
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Moved, place));
}

void DancerHands::Release(int finger) {
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Ended, m_fingers.at(finger)));
    m_fingers.erase(finger);
}

void DancerHands::Tap(glm::vec2 place) {
    m_tapping.push_back(Press(place));
}
