// The client with somebody to play it: a script leads it from screen to screen, and a dancer's hands play the songs.
#include <iostream>

#include "app/game_start.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/local_sign_in.h"
#include "platform/program/input_script.h"
#include "platform/program/program.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "support/dancer_hands.h"

// Whether it went without an error.
static bool Walk(InputScript script) {
    // Static, because the listener captures nothing and may be called after Walk has returned.
    static std::atomic<bool> s_hasFailed = false;
    Log::AddListener([](const std::string&, const std::string&, Log::Kind kind) {
        if (kind == Log::Kind::Error) s_hasFailed = true;
    });
    Window window({.title = "Quavera"});
    Program program(window);
    Device::Use(std::make_unique<LocalSignIn>());
    StartGame();
    DancerHands hands([](int) { return 0.0; });
    // Declared after the hands, so it is destroyed before them and before the script, both of
    // which the callback holds by reference.
    Lifetime running;
    Engine::Join(Engine::Phase::EndOfFrame, {running, [&] {
                                                 // The script acts before the hands in each frame.
                                                 // Both use unscaled time, so a change of the game's
                                                 // time scale doesn't slow them.
                                                 script.Step(window, Time::UnscaledDelta());
                                                 hands.Play(Time::UnscaledDelta());
                                             }});
    // Returns when the program ends, so the result covers the errors logged until then.
    program.Run();
    return !s_hasFailed;
}

int main(int count, char** values) {
    try {
        // A wrong number of arguments and a script that Read gives nothing for end in the same
        // usage message.
        std::optional<std::string> script = count == 2 ? Files::Read(values[1]) : std::nullopt;
        if (!script) throw std::runtime_error("usage: walker SCRIPT");
        return Walk(InputScript(*script)) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
