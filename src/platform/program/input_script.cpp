/*
 * Plays a text script of timed commands into a window: touches, keys, text, turns of the screen,
 * pictures and quitting. The constructor turns lines into entries sorted by time. Step, called
 * with the seconds that passed, runs those that are due and stops at an entry that waits for
 * something to appear or go.
 */
#include "platform/program/input_script.h"

#include <sstream>

#include "platform/device/device.h"
#include "platform/program/on_screen.h"
#include "platform/scene/log.h"

InputScript::InputScript(const std::string& text) {
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line);
        double time = 0;
        std::string command, rest;
        if (!(words >> command)) continue;
        // The first read just found out whether the line is blank. Reading starts over here to
        // take the time before the command.
        words = std::istringstream(line);
        if (!(words >> time >> command))
            throw Error(fmt::format("line {} of the script has no time: {}", number, line));
        std::getline(words >> std::ws, rest);
        try {
            AddLine(time, command, rest);
        } catch (const std::exception&) {
            throw Error(fmt::format("line {} of the script is wrong: {}", number, line));
        }
    }
    // Entries of equal time keep their order in the script. The press and release of a key rely on
    // this.
    std::ranges::stable_sort(m_entries, {}, &Entry::time);
}

void InputScript::Step(Window& window, float seconds) {
    constexpr double LONGEST_WAIT = 120;  // for the rest of a long song
    // On a slow computer the script waits for the frames: what it looks at must have been drawn.
    m_time += double(std::min(seconds, 0.05f));
    for (; m_next < m_entries.size() && m_entries[m_next].time <= m_time; ++m_next) {
        const Entry& entry = m_entries[m_next];
        // True while the wait isn't over: "wait" goes on while nothing is found, "gone" while
        // something is.
        if (!entry.awaited.empty() && bool(OnScreen::Find(entry.awaited)) == entry.awaitsItsEnd) {
            // The script's clock stands still meanwhile. After a wait at 2.0 an entry at 2.5 comes
            // half a second after the wait ended, however long that took.
            m_time = entry.time;
            // Counts the full seconds, not the capped ones, so the limit holds on a slow computer
            // too.
            m_waited += seconds;
            if (m_waited < LONGEST_WAIT) return;
            Log::Error("The script waits for {} in vain", entry.awaited);
            return Device::Quit();
        }
        m_waited = 0;
        if (entry.act) entry.act(window);
    }
}

void InputScript::AddLine(double time, const std::string& command, const std::string& rest) {
    std::istringstream numbers(rest);
    glm::vec2 from, to;
    if (command == "touch" && rest.starts_with('"') && rest.ends_with('"') && rest.size() > 2) {
        Add(time, [what = rest.substr(1, rest.size() - 2)](Window& window) {
            // Looked up when the touch is due, not when the script is read, since the object may
            // not exist before.
            Ref<SceneObject> object = OnScreen::Find(what);
            if (!object) {
                Log::Error("The script finds no {}", what);
                return;
            }
            glm::vec2 place = OnScreen::Middle(*object);
            window.Push(InputEvent::Touch(0, TouchPhase::Began, place));
            window.Push(InputEvent::Touch(0, TouchPhase::Ended, place));
        });
    } else if ((command == "wait" || command == "gone") && rest.starts_with('"') && rest.ends_with('"') &&
               rest.size() > 2) {
        m_entries.push_back({time, nullptr, rest.substr(1, rest.size() - 2), command == "gone"});
    } else if (command == "touch" && numbers >> from.x >> from.y) {
        // The same point twice, so that AddTouch makes both a beginning and an end.
        AddTouch(time, {from, from});
    } else if (command == "drag" && numbers >> from.x >> from.y >> to.x >> to.y) {
        std::vector<glm::vec2> way;
        // Makes 21 points, which AddTouch spreads over 20/60 of a second.
        for (int i = 0; i <= 20; ++i) way.push_back(glm::mix(from, to, float(i) / 20));
        AddTouch(time, way);
    } else if (command == "type") {
        Add(time, [rest](Window& window) { window.Push({.kind = InputEvent::Kind::Text, .text = rest}); });
    } else if (command == "key") {
        // A name that is no key throws here, and the constructor reports it with the line's
        // number.
        Key key = EnumFromName<Key>(rest).value();
        for (bool isDown : {true, false})
            Add(time, [key, isDown](Window& window) {
                window.Push({.kind = InputEvent::Kind::Key, .key = key, .isOn = isDown});
            });
    } else if (command == "turn" && (rest == "Portrait" || rest == "Landscape")) {
        ScreenOrientation side = rest == "Portrait" ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
        Add(time, [side](Window&) { Device::Turn(side); });
    } else if (command == "picture" && !rest.empty()) {
        Add(time, [rest](Window& window) {
            window.Read().SavePng(rest);
            Log::Info("saved the picture {}", rest);
        });
    } else if (command == "quit") {
        Add(time, [](Window&) { Device::Quit(); });
    } else {
        throw Error("unknown");
    }
}

void InputScript::AddTouch(double time, std::vector<glm::vec2> way) {
    for (size_t i = 0; i < way.size(); ++i) {
        // The first point begins the touch and the last ends it. A way of one point would never be
        // ended.
        TouchPhase phase = i == 0 ? TouchPhase::Began : i + 1 == way.size() ? TouchPhase::Ended : TouchPhase::Moved;
        Add(time + double(i) / 60,
            [event = InputEvent::Touch(0, phase, way[i])](Window& window) { window.Push(event); });
    }
}
