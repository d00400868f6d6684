#pragma once

#include "platform/render/window.h"

// Plays the client by itself and takes pictures of it. One line for each step, with its time in seconds:
//   1    touch "Close"          an object's name or path, or a text that is shown; or a place in pixels: touch 640 360
//   1.5  drag 640 100 640 500
//   2    wait "Welcome"        what follows comes so much later as this takes to appear; a minute is too long
//   2    gone "Please wait"    the same until this has disappeared
//   2    type Hello
//   2.5  key Escape
//   3    turn Portrait
//   4    picture run/after.png
//   5    quit
class InputScript {
public:
    explicit InputScript(const std::string& text);  // throws an error that names a wrong line

    // Does what is due, to be called once a frame with the time since the last one.
    void Step(Window& window, float seconds);

private:
    using Action = std::function<void(Window&)>;
    struct Entry {
        double time;
        Action act;
        std::string awaited = {};   // must be on the screen before anything goes on
        bool awaitsItsEnd = false;  // or must not be
    };
    void Add(double time, Action act) { m_entries.push_back({time, std::move(act)}); }
    void AddLine(double time, const std::string& command, const std::string& rest);
    void AddTouch(double time, std::vector<glm::vec2> way);

    std::vector<Entry> m_entries;  // by time
    size_t m_next = 0;
    double m_time = 0;
    double m_waited = 0;
};
