/*
 * Starts the client: reads the options, opens the window, sets up either the game or the show of
 * widgets, and runs the frame loop. An input script, if given, is stepped at the end of each
 * frame. Whatever throws a standard exception on the way ends the program with its message and
 * exit code 1.
 */
#include <filesystem>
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
#include "platform/template/templates.h"
#include "platform/ui/root.h"
#include "play/row/missing_rows.h"

// Shows every widget of the interface kit.
class WidgetShow : public Component {
    COMPONENT(WidgetShow)
public:
    void OnFrame() override {
        // The first frame gets past this in either orientation because there is no screen yet;
        // later, only a turn of the device builds a new one.
        if (m_screen && m_isLandscape == Device::IsLandscape()) return;
        m_isLandscape = Device::IsLandscape();
        if (m_screen) Scene::Destroy(m_screen.Get());
        Object().Get<Root>()->SetFrame(m_isLandscape ? 1280 : 720, m_isLandscape ? 720 : 1280, Root::Fit::Inside);
        m_screen = Templates::Create(m_isLandscape ? "demo/landscape" : "demo/portrait", &Object());
        // Without its template the widget would try again every frame.
        if (!m_screen) SetEnabled(false);
    }

private:
    Ref<SceneObject> m_screen;
    bool m_isLandscape = false;
};
REFLECT(WidgetShow, Component)

static void ShowWidgets() {
    // The path is made plain before use: a builtin folder /app/data gives /app/content/templates.
    Templates::AddFolder(std::filesystem::path(Files::BuiltinFolder() + "/../content/templates").lexically_normal());
    Root::Create("UI Root", "UI", 0).Object().Add<WidgetShow>();
}

// A phone starts the client without any of these.
struct Options {
    bool showsWidgets = false;          // --widgets, in place of the game
    std::optional<InputScript> script;  // --script FILE, for machines and eyes that can't hold it: see input_script.h

    Options(int count, char** values) {
        for (int i = 1; i < count; ++i) {
            std::string_view option = values[i];
            if (option == "--widgets") {
                // When --script is the last word, no file follows, and it ends in the usage
                // message.
                showsWidgets = true;
            } else if (option == "--script" && i + 1 < count) {
                std::optional<std::string> text = Files::Read(values[++i]);
                if (!text) throw std::runtime_error(fmt::format("{} can't be read", values[i]));
                script.emplace(*text);
            } else {
                throw std::runtime_error("usage: client [--widgets] [--script FILE]");
            }
        }
    }
};

int main(int count, char** values) {
    try {
        // Read before the window exists, so a wrong option fails without opening one.
        Options options(count, values);
        Window window({.title = "Quavera"});
        Program program(window);
#ifndef __ANDROID__
        Device::Use(std::make_unique<LocalSignIn>());
#endif
        if (options.showsWidgets)
            ShowWidgets();
        else
            StartGame();
#ifndef __ANDROID__
        for (const std::string& row : MissingRows()) Log::Error("{}", row);
#endif
        // Declared after options and window, so it ends before them; the step joined below holds
        // references to both.
        Lifetime running;
        if (options.script)
            Engine::Join(Engine::Phase::EndOfFrame,
                         {running, [&] { options.script->Step(window, Time::UnscaledDelta()); }});
        program.Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
