#pragma once

#include "platform/render/window.h"

// Runs the frames of the client in its window: what the system and the player did, one step of the engine, the
// picture. The client's main function and the tests run the same one.
class Program {
public:
    explicit Program(Window& window);
    ~Program();  // tells every component that the client ends, saves the settings and destroys all objects
    Program(const Program&) = delete;

    // One frame, or a short wait while the system has taken the client off the screen.
    void Frame();
    // Frames at the rate that the device wishes for, until the client quits.
    void Run();

    // The touches, keys and texts since the last frame, in order: for services that join the input phase.
    static std::span<const InputEvent> Input();

private:
    void FollowOrientation();
    void Handle(InputEvent& event);

    Window& m_window;
    bool m_isLandscape;
    std::vector<InputEvent> m_input;
};
