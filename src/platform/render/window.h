#pragma once

#include "platform/render/image.h"
#include "platform/render/keys.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// One thing that the player or the system did. Positions are pixels of the picture, origin lower left.
struct InputEvent {
    enum class Kind {
        Touch,        // finger, phase, position
        Hover,        // position: the mouse moved with no button down
        Wheel,        // position; delta: steps right and up
        Key,          // key, isOn: pressed; isRepeat: held down
        Text,         // text: committed characters
        Composition,  // text: characters that the input method hasn't committed yet
        Focus,        // isOn
        Pause,        // isOn: the system took the client off the screen
        Resize,
        LowMemory,
        Quit,
    };

    Kind kind;
    // Fingers count from 0. The mouse is a finger too: -1 its left button, -2 the right one, -3 the middle one.
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    glm::vec2 position = {0, 0};
    glm::vec2 delta = {0, 0};
    ::Key key = ::Key::None;
    bool isOn = false;
    bool isRepeat = false;
    std::string text;

    static InputEvent Touch(int finger, TouchPhase phase, glm::vec2 position) {
        return {.kind = Kind::Touch, .finger = finger, .phase = phase, .position = position};
    }
};

// The screen in pixels. Without a window, as in tests that draw nothing, it is 1280 x 720.
glm::ivec2 ScreenSize();

// The window that the client draws in, with its graphics context. Off screen it is a picture of any size and needs no
// display. There is one at a time.
class Window {
public:
    struct Options {
        std::string title;
        int width = 1280, height = 720;
        bool isOffScreen = false;  // also chosen by itself when there is no display
        bool isFullScreen = false;
        bool waitsForScreen = true;  // Swap keeps to the screen's rhythm
        // A pixel's, for smooth edges. Unless said 4, but none without a graphics card: frames would take longer.
        std::optional<int> samples;
    };

    explicit Window(const Options& options);  // throws when the device can't draw
    ~Window();
    Window(const Window&) = delete;
    static Window* Current();

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    bool IsOffScreen() const { return m_isOffScreen; }
    void Resize(int width, int height);
    void SetSamples(int samples);  // from the next frame on

    // What happened since the last call, in order.
    std::vector<InputEvent> TakeEvents();
    // Adds an event as if it had come from outside: tests and recorded input.
    void Push(InputEvent event) { m_pushed.push_back(std::move(event)); }

    // Ends the frame: shows what was drawn.
    void Swap();
    // What was drawn since the last Swap, opaque.
    Image Read() const;

    // The system's text input: its keyboard, where it has one, and its composition of syllables near `area` (pixels).
    void StartTextInput(const Rect& area);
    void StopTextInput();

    // What the player has copied, here or in another program.
    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

private:
    struct System;
    void MakeScreen();
    void ShowScreen();

    std::unique_ptr<System> m_system;
    std::vector<InputEvent> m_pushed;
    int m_width, m_height;
    bool m_isOffScreen;
};
