/*
 * Opens the one SDL window with its OpenGL ES context, turns SDL's events into InputEvents and
 * brings each frame to the screen. The constructor sets up SDL, window and context in that order,
 * then MakeScreen decides whether drawing goes straight to the window's surface or into a render
 * target, and publishes the choice in Gl::g_screen. Resize, SetSamples and size changes from the
 * system run MakeScreen again. Sizes and positions are kept in pixels with the origin at the lower
 * left, while SDL counts in window units from the upper left, so the methods convert wherever the
 * two meet.
 */
#include "platform/render/window.h"

#include <SDL2/SDL.h>
#include <malloc.h>

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"
#include "platform/render/render_target.h"

// TakeEvents casts SDL's key codes straight to Key, so the values must agree; these samples stop
// the build if the two drift apart.
static_assert(int(Key::Left) == int(SDLK_LEFT) && int(Key::F12) == int(SDLK_F12) &&
              int(Key::Delete) == int(SDLK_DELETE) && int(Key::RightCommand) == int(SDLK_RGUI) &&
              int(Key::PageDown) == int(SDLK_PAGEDOWN));

// Set as the constructor's last step and cleared first in the destructor, so it doesn't point to a
// window that is half built or half gone.
static Window* s_currentWindow = nullptr;

// Owns what belongs to SDL and the context. When the Window constructor throws after making it,
// ~Window doesn't run, but this member is still destroyed and cleans up whatever exists by then.
struct Window::System {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::shared_ptr<RenderTarget> screen;
    std::map<std::array<int, 3>, std::shared_ptr<RenderTarget>> formerScreens;  // by width, height and samples
    std::vector<SDL_FingerID> fingers;  // the system's id of each finger that is down, by our number; -1: free

    ~System() {
        // The order matters: g_screen holds a bare pointer to the target, so it is emptied first,
        // and the targets need a living context to be released. The context goes before its
        // window, and the video system last. Either pointer may be null after a failed start.
        Gl::g_screen = {};
        screen.reset();
        formerScreens.clear();
        Gl::ContextGone();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    // All of the window stays on its display, around the same middle as far as that goes. In the system's own units.
    void Resize(glm::ivec2 size) {
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0)
            return SDL_SetWindowSize(window, size.x, size.y);
        int top = 0, left = 0, bottom = 0, right = 0;  // its frame
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
        // SDL places a window by its inner area, so the frame is taken off the usable room: `low`
        // is the first allowed corner and `space` the largest inner size.
        glm::ivec2 low(room.x + left, room.y + top), space(room.w - left - right, room.h - top - bottom), place, before;
        SDL_GetWindowPosition(window, &place.x, &place.y);
        SDL_GetWindowSize(window, &before.x, &before.y);
        // One factor for both sides keeps the shape, and it never enlarges: 2000 x 1600 asked for
        // in a space of 1900 x 800 gives min(1, 0.95, 0.5) = 0.5, so 1000 x 800.
        float fits = std::min({1.f, float(space.x) / float(size.x), float(space.y) / float(size.y)});
        size = glm::ivec2(glm::vec2(size) * fits);
        SDL_SetWindowSize(window, size.x, size.y);
        // Half the difference in size keeps the middle in place: a window at x = 300 that goes
        // from 800 to 1000 wide moves to 200. Clamping needs the size already reduced, or the
        // upper bound could fall below `low`.
        place = glm::clamp(place + (before - size) / 2, low, low + space - size);
        SDL_SetWindowPosition(window, place.x, place.y);
    }

    // Gives each finger the lowest free number and keeps it until the finger lifts. Slots are
    // freed but not erased, since that would renumber the others: with A as 0 and B as 1, lifting
    // A and touching with C makes C 0, while B stays 1.
    int Finger(SDL_FingerID id, TouchPhase phase) {
        auto found = std::ranges::find(fingers, id);
        if (found == fingers.end()) {
            found = std::ranges::find(fingers, SDL_FingerID(-1));
            if (found == fingers.end()) found = fingers.insert(fingers.end(), id);
            *found = id;
        }
        int number = int(found - fingers.begin());
        if (phase == TouchPhase::Ended) *found = -1;
        return number;
    }
};

// Tells only whether a display is named in the environment, not whether it answers; the
// constructor finds that out once SDL has started.
static bool HasDisplay() {
#ifdef __ANDROID__
    return true;
#else
    return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
#endif
}

// Needs a current context, as glGetString gives null without one; the answer is then false.
static bool DrawsInSoftware() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    std::string_view renderer = name ? name : "";
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SwiftShader", "Software"},
                               [&](const char* known) { return renderer.find(known) != renderer.npos; });
}

static bool IsWithoutWindows(std::string_view driver) {
    return driver == "offscreen" || driver == "dummy" || driver == "evdev";
}

// Hints and environment are set before SDL starts, GL attributes before the window is created, and
// GL calls follow the context. Each of these is read at the step after it and would have no effect
// if set later.
Window::Window(const Options& options)
    : m_width(options.width), m_height(options.height), m_isOffScreen(options.isOffScreen || !HasDisplay()) {
    if (s_currentWindow) throw std::runtime_error("there is a window already");
#ifdef __GLIBC__
    // A software renderer asks for and returns its large buffers every frame; served afresh by the system each time,
    // frames take four times as long.
    mallopt(M_MMAP_THRESHOLD, 256 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
#endif
    if (m_isOffScreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        setenv("EGL_PLATFORM", "surfaceless", 1);
    }
    // SDL would otherwise also report touches as mouse events and the mouse as touches, and
    // TakeEvents would deliver one press twice, as finger 0 and as finger -1.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Keeps SDL from catching SIGINT and SIGTERM and turning them into SDL_QUIT.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(fmt::format("the window system doesn't start: {}", SDL_GetError()));
    // Made only after SDL has started, because its destructor calls SDL_QuitSubSystem, which must
    // pair with a successful start.
    m_system = std::make_unique<System>();
    // Where no display answers, the library goes on without a window.
    if (!m_isOffScreen && IsWithoutWindows(SDL_GetCurrentVideoDriver()))
        throw std::runtime_error(
            "no display answers at DISPLAY or WAYLAND_DISPLAY; without either the game runs off screen");

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.isFullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    m_system->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, m_width,
                                        m_height, flags);
    if (m_system->window) m_system->context = SDL_GL_CreateContext(m_system->window);
    // Covers both failures: without a window no context was tried, and the pointer is still null.
    if (!m_system->context) throw std::runtime_error(fmt::format("the device can't draw: {}", SDL_GetError()));
    if (!m_isOffScreen && !options.isFullScreen) m_system->Resize({m_width, m_height});
    SDL_GL_SetSwapInterval(options.waitsForScreen && !m_isOffScreen ? 1 : 0);
    Gl::ContextCreated();
    glFrontFace(GL_CW);
    // Asking for the renderer needs the context, and MakeScreen below reads the result. An
    // explicit 0 in the options is kept; only a missing value is chosen here.
    Gl::g_screen.samples = options.samples.value_or(DrawsInSoftware() ? 0 : 4);
    MakeScreen();
    s_currentWindow = this;
}

// The body runs before m_system is destroyed, so Current() is already null while the graphics
// objects go.
Window::~Window() {
    s_currentWindow = nullptr;
}

glm::ivec2 ScreenSize() {
    return s_currentWindow ? glm::ivec2(s_currentWindow->Width(), s_currentWindow->Height()) : glm::ivec2(1280, 720);
}

Window* Window::Current() {
    return s_currentWindow;
}

// Off screen the system's own surface keeps its first size, and not every device gives its surface several samples:
// then the picture is drawn into a target of ours.
void Window::MakeScreen() {
    // On a dense display the surface has more pixels than the window has units: 1280 asked for may
    // become 2560 here, and m_width then holds 2560.
    if (!m_isOffScreen) SDL_GL_GetDrawableSize(m_system->window, &m_width, &m_height);
    // The bare pointer is dropped before the reset, which may free the target it points to.
    Gl::g_screen.target = nullptr;
    m_system->screen.reset();
    if (m_isOffScreen || Gl::g_screen.samples) {
        // Off screen the picture goes back and forth between a few shapes, and to make one takes longer than to draw
        // it.
        std::shared_ptr<RenderTarget>& former = m_system->formerScreens[{m_width, m_height, Gl::g_screen.samples}];
        // The lookup inserts an empty pointer for a new shape, which is filled here; a known shape
        // reuses its target.
        if (!former) former = std::make_shared<RenderTarget>(m_width, m_height, "screen");
        m_system->screen = former;
        // On screen, dragging the window's edge would pile up a target for each size, so none is
        // kept. `former` refers into this map and is dangling from here on; m_system->screen keeps
        // the target alive.
        if (!m_isOffScreen) m_system->formerScreens.clear();
        Gl::g_screen.target = m_system->screen.get();
    }
    Gl::g_screen.width = m_width;
    Gl::g_screen.height = m_height;
    RenderTarget::BindScreen();
    if (!m_system->screen) return;
    // A clear is confined to the scissor box, so that is reset first; a reused target still holds
    // its earlier picture.
    Gl::g_state.SetScissor({});
    Gl::g_state.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, {0, 0, 0, 0});
}

// Takes pixels. The same size again does nothing and raises no event.
void Window::Resize(int width, int height) {
    if (width == m_width && height == m_height) return;
    if (!m_isOffScreen) {
        int windowWidth = 1, windowHeight = 1;
        SDL_GetWindowSize(m_system->window, &windowWidth, &windowHeight);
        // Turns pixels into window units by the present ratio: with 2560 pixels on 1280 units, a
        // width of 1920 becomes 1920 * 1280 / 2560 = 960.
        m_system->Resize({width * windowWidth / m_width, height * windowHeight / m_height});
    }
    // Off screen these are final. On screen MakeScreen overwrites them with what the system really
    // granted, which may be less.
    m_width = width;
    m_height = height;
    MakeScreen();
    m_pushed.push_back({.kind = InputEvent::Kind::Resize});
}

// Takes a new target at once and clears it, so it belongs between frames. The size stays, so no
// Resize event follows.
void Window::SetSamples(int samples) {
    if (samples == Gl::g_screen.samples) return;
    Gl::g_screen.samples = samples;
    MakeScreen();
}

// Empties SDL's queue, then appends the pushed events, so those come after the system's own within
// one call.
std::vector<InputEvent> Window::TakeEvents() {
    using Kind = InputEvent::Kind;
    std::vector<InputEvent> events;
    int windowWidth = 1, windowHeight = 1;
    SDL_GetWindowSize(m_system->window, &windowWidth, &windowHeight);
    // The system counts in its own units, from the upper left corner.
    auto position = [&](float x, float y) {
        // With 2560 x 1440 pixels on 1280 x 720 units, the point (320, 180) becomes (640, 1080):
        // scaled by two, and counted from the bottom.
        return glm::vec2(x / float(windowWidth) * float(m_width), (1 - y / float(windowHeight)) * float(m_height));
    };
    auto button = [](int number) { return number == SDL_BUTTON_LEFT ? -1 : number == SDL_BUTTON_RIGHT ? -2 : -3; };
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                                   : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                                : TouchPhase::Moved;
                // SDL gives finger places as fractions of the window from 0 to 1, so they are
                // multiplied by the pixel size without going through `position`.
                events.push_back(
                    InputEvent::Touch(m_system->Finger(event.tfinger.fingerId, phase), phase,
                                      {event.tfinger.x * float(m_width), (1 - event.tfinger.y) * float(m_height)}));
                break;
            }
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // SDL numbers left, middle and right 1 to 3. Side buttons come after these and
                // would pass for the middle one in `button`.
                if (event.button.button > SDL_BUTTON_RIGHT) break;
                events.push_back(
                    InputEvent::Touch(button(event.button.button),
                                      event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
                                      position(float(event.button.x), float(event.button.y))));
                break;
            case SDL_MOUSEMOTION: {
                glm::vec2 at = position(float(event.motion.x), float(event.motion.y));
                bool isDown = false;
                // Each held button is a finger of its own, so one movement with two buttons down
                // gives two Moved events. Hover is sent only when none of the three is down.
                for (int number : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT, SDL_BUTTON_MIDDLE}) {
                    if (!(event.motion.state & SDL_BUTTON(number))) continue;
                    isDown = true;
                    events.push_back(InputEvent::Touch(button(number), TouchPhase::Moved, at));
                }
                if (!isDown) events.push_back({.kind = Kind::Hover, .position = at});
                break;
            }
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                // The place is taken from the mouse's present state, as the event's own numbers
                // are only the steps turned.
                SDL_GetMouseState(&x, &y);
                events.push_back({.kind = Kind::Wheel,
                                  .position = position(float(x), float(y)),
                                  .delta = {event.wheel.preciseX, event.wheel.preciseY}});
                break;
            }
            case SDL_KEYDOWN:
            case SDL_KEYUP: {
                // A phone's back button does what Escape does on a keyboard.
                Key key = event.key.keysym.sym == SDLK_AC_BACK ? Key::Escape : Key(event.key.keysym.sym);
                // The cast above accepts any code; keys that Key doesn't list are dropped here.
                if (!IsDeclared(key)) break;
                events.push_back({.kind = Kind::Key,
                                  .key = key,
                                  .isOn = event.type == SDL_KEYDOWN,
                                  .isRepeat = event.key.repeat != 0});
                break;
            }
            case SDL_TEXTINPUT:
                events.push_back({.kind = Kind::Text, .text = event.text.text});
                break;
            case SDL_TEXTEDITING:
                events.push_back({.kind = Kind::Composition, .text = event.edit.text});
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED ||
                    event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                    events.push_back({.kind = Kind::Focus, .isOn = event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED});
                // SDL sends this for changes by the player and by the program alike, so an
                // on-screen Resize may be followed by a second event. The event carries no size:
                // MakeScreen has updated Width and Height by the time it is read. Off screen the
                // picture's size is independent of SDL's window.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED && !m_isOffScreen) {
                    MakeScreen();
                    events.push_back({.kind = Kind::Resize});
                }
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                events.push_back({.kind = Kind::Pause, .isOn = true});
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                events.push_back({.kind = Kind::Pause, .isOn = false});
                break;
            case SDL_APP_LOWMEMORY:
                events.push_back({.kind = Kind::LowMemory});
                break;
            case SDL_QUIT:
                events.push_back({.kind = Kind::Quit});
                break;
        }
    }
    std::ranges::move(m_pushed, std::back_inserter(events));
    // Moving left emptied events behind, which would be delivered again without this.
    m_pushed.clear();
    return events;
}

// Needs m_system->screen, which Swap checks. Framebuffer 0 is the window's surface; afterwards
// drawing is directed back to the target for the next frame.
void Window::ShowScreen() {
    m_system->screen->BindForReading();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    RenderTarget::BindScreen();
}

void Window::Swap() {
    if (m_isOffScreen) {
        // There is nothing to show off screen, but the commands are still sent on their way to the
        // driver.
        glFlush();
    } else {
        if (m_system->screen) ShowScreen();
        SDL_GL_SwapWindow(m_system->window);
    }
    Gl::DeleteWaiting();
}

// Reads from the target if there is one, else from the window's surface, and puts the caller's
// read binding back.
Image Window::Read() const {
    GLint previous = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &previous);
    if (m_system->screen)
        m_system->screen->BindForReading();
    else
        glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    Image image(m_width, m_height);
    glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(previous));
    // Alpha is every fourth byte, from index 3. Drawing can leave any value there, which would
    // make a saved picture partly see-through.
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

void Window::StartTextInput(const Rect& area) {
    int windowWidth = 1, windowHeight = 1;
    SDL_GetWindowSize(m_system->window, &windowWidth, &windowHeight);
    float x = float(windowWidth) / float(m_width), y = float(windowHeight) / float(m_height);
    // SDL wants the upper left corner in window units: in a picture 1440 high shown on 720 units,
    // an area at y = 200 with height 80 starts at (1440 - 200 - 80) * 0.5 = 580.
    SDL_Rect rect{int(area.x * x), int((float(m_height) - area.y - area.height) * y), int(area.width * x),
                  int(area.height * y)};
    // Set before input starts, so that the keyboard or the list of candidates can open in the
    // right place.
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}

void Window::StopTextInput() {
    SDL_StopTextInput();
}

std::string Window::Clipboard() const {
    // SDL hands over a buffer that must be released with SDL_free; the returned string is copied
    // from it before that happens. Null gives an empty string.
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Window::SetClipboard(const std::string& text) {
    // Passed as a C string, so the text ends at its first zero byte.
    SDL_SetClipboardText(text.c_str());
}
