#include <filesystem>
#include <iostream>

#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/program/input_script.h"
#include "platform/program/program.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "platform/ui/root.h"

// Shows every widget, until there is a first scene of the game.
class WidgetShow : public Component {
    COMPONENT(WidgetShow)
public:
    void OnFrame() override {
        if (m_screen && m_isLandscape == Device::IsLandscape()) return;
        m_isLandscape = Device::IsLandscape();
        if (m_screen) Scene::Destroy(m_screen.Get());
        Object().Get<Root>()->SetFrame(m_isLandscape ? 1280 : 720, m_isLandscape ? 720 : 1280, Root::Fit::Inside);
        m_screen = Templates::Create(m_isLandscape ? "demo/landscape" : "demo/portrait", &Object());
        if (!m_screen) SetEnabled(false);
    }

private:
    Ref<SceneObject> m_screen;
    bool m_isLandscape = false;
};
REFLECT(WidgetShow, Component)

// The client takes one option, for machines and eyes that can't hold it: --script FILE, as input_script.h describes.
static std::optional<InputScript> ReadScript(int count, char** values) {
    if (count == 1) return std::nullopt;
    if (count != 3 || std::string_view(values[1]) != "--script")
        throw std::runtime_error("usage: client [--script FILE]");
    std::optional<std::string> text = Files::Read(values[2]);
    if (!text) throw std::runtime_error(fmt::format("{} can't be read", values[2]));
    return InputScript(*text);
}

int main(int count, char** values) {
    try {
        std::optional<InputScript> script = ReadScript(count, values);
        Window window({.title = "Client"});
        Program program(window);
        Templates::AddFolder(
            std::filesystem::path(Files::BuiltinFolder() + "/../content/templates").lexically_normal());
        Root::Create("UI Root", "UI", 0).Object().Add<WidgetShow>();
        if (script) Engine::Join(Engine::Phase::EndOfFrame, [&] { script->Step(window, Time::UnscaledDelta()); });
        program.Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
