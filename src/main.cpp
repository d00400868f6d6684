#include <fstream>
#include <iostream>
#include <sstream>

#include "platform/program/input_script.h"
#include "platform/program/program.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

// The client takes one option, for machines and eyes that can't hold it: --script FILE, as input_script.h describes.
static std::optional<InputScript> ReadScript(int count, char** values) {
    if (count == 1) return std::nullopt;
    if (count != 3 || std::string_view(values[1]) != "--script")
        throw std::runtime_error("usage: client [--script FILE]");
    std::ifstream file(values[2]);
    if (!file) throw std::runtime_error(fmt::format("can't read {}", values[2]));
    std::ostringstream text;
    text << file.rdbuf();
    return InputScript(text.str());
}

int main(int count, char** values) {
    try {
        std::optional<InputScript> script = ReadScript(count, values);
        Window window({.title = "Client"});
        Program program(window);
        if (script) Engine::Join(Engine::Phase::EndOfFrame, [&] { script->Step(window, Time::RealSinceStart()); });
        program.Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
