#include "platform/program/program.h"

#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"

static Program* s_program = nullptr;
static glm::ivec2 s_sizeTurned;  // the last one that the window had the other way round

Program::Program(Window& window) : m_window(window), m_isLandscape(window.Width() >= window.Height()) {
    Device::Turn(m_isLandscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait);
    s_program = this;
    s_sizeTurned = {0, 0};
}

Program::~Program() {
    Engine::Quit();
    Settings::SaveForGood();
    Engine::Clear();
    s_program = nullptr;
}

std::span<const InputEvent> Program::Input() {
    return s_program ? std::span<const InputEvent>(s_program->m_input) : std::span<const InputEvent>();
}

void Program::Frame() {
    FollowOrientation();
    m_input.clear();
    for (InputEvent& event : m_window.TakeEvents()) Handle(event);
    if (Engine::IsPaused() && !Device::RunsInBackground()) {
        if (!Time::IsManual()) std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return;
    }
    Engine::Step();
    m_window.Swap();
}

void Program::Run() {
    using Clock = std::chrono::steady_clock;
    Clock::time_point next = Clock::now();
    while (!Device::IsQuitting()) {
        Frame();
        // A late frame is not made up for by hurried ones.
        next = std::max(next + std::chrono::nanoseconds(1'000'000'000 / Device::TargetFrameRate()), Clock::now());
        std::this_thread::sleep_until(next);
    }
}

// Back on its side it has its old size, also where the display was too low for it upright.
static void TurnWindow(Window& window) {
    glm::ivec2 present(window.Width(), window.Height()), former = std::exchange(s_sizeTurned, present);
    if (former == glm::ivec2(0)) former = {present.y, present.x};
    window.Resize(former.x, former.y);
}

// A phone turns its screen by itself; on a computer the window takes the other shape.
void Program::FollowOrientation() {
    if (m_isLandscape == Device::IsLandscape()) return;
    m_isLandscape = !m_isLandscape;
    if (m_isLandscape != (m_window.Width() >= m_window.Height())) TurnWindow(m_window);
}

void Program::Handle(InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::Focus:
            Engine::SetFocus(event.isOn);
            break;
        case InputEvent::Kind::Pause:
            Engine::SetPaused(event.isOn);
            if (event.isOn) Settings::SaveForGood();  // the system may end a client that is out of sight
            break;
        case InputEvent::Kind::Quit:
            Device::Quit();
            break;
        case InputEvent::Kind::Resize:
        case InputEvent::Kind::LowMemory:
            break;
        default:
            m_input.push_back(std::move(event));
    }
}
