/*
 * Drives the client frame by frame for a test and judges its log and its pictures. The constructor
 * wipes the state left in the engine, templates and device, sets the clock and then starts the
 * program in a shared off-screen window. Touches, text and keys all go the same way: an event is
 * pushed into the window, and Step moves the clock and runs the frame that takes it. Log errors
 * arrive through a listener, possibly from other threads, so the lists they are checked against
 * lie behind a lock. Pictures are drawn on request and compared pixel by pixel with stored ones.
 */
#include "support/bench.h"

#include <gtest/gtest.h>

#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/program/on_screen.h"
#include "platform/render/camera.h"
#include "platform/scene/frame_loop.h"
#include "platform/template/templates.h"
#include "platform/ui/ui_input.h"
#include "server/world/habits.h"
#include "support/local_clock.h"

namespace {

// Making a window takes a tenth of a second, so the tests of a suite share one.
std::unique_ptr<Window> s_benchWindow;

class WindowCloser : public testing::EmptyTestEventListener {
    void OnTestSuiteEnd(const testing::TestSuite&) override { s_benchWindow.reset(); }
};

Window& BenchWindow(const Bench::Options& options) {
    // The static makes this run once in the process, so the listener isn't added again when a
    // later suite needs a new window.
    static const bool isListening = [] {
        // googletest owns an appended listener and deletes it itself, hence the bare new.
        testing::UnitTest::GetInstance()->listeners().Append(new WindowCloser);
        return true;
    }();
    (void)isListening;
    if (!s_benchWindow)
        s_benchWindow.reset(new Window({.width = options.width, .height = options.height, .isOffScreen = true}));
    s_benchWindow->Resize(options.width, options.height);
    // Throws away input that an earlier test left in the shared window, or the first frame of this
    // test would get it.
    s_benchWindow->TakeEvents();
    return *s_benchWindow;
}

// Reference pictures lie beside their test, which may know itself by any path.
std::string PictureFolder() {
    // There must be a running test, as the path comes from it. With "../tests/avatar/hat_test.cpp"
    // the part after the last "tests/" and before the file name is "avatar", which gives
    // TESTS_FOLDER/avatar/pictures/.
    std::string file = testing::UnitTest::GetInstance()->current_test_info()->file();
    size_t start = file.rfind("tests/") + 6;
    return TESTS_FOLDER + std::string("/") + file.substr(start, file.rfind('/') - start) + "/pictures/";
}

}  // namespace

Bench::Bench(const Options& options) : m_window(BenchWindow(options)) {
    Engine::Clear();
    Templates::Clear();
    Device::Reset();
    UseLocalClock(DateTime(2025, 1, 1, 12));  // tests cross midnight only where they mean to
    // Listens before the program exists, so errors during its start count too.
    m_listener =
        Log::AddListener([this](const std::string& text, const std::string&, Log::Kind kind) { HearLog(text, kind); });
    m_program.emplace(m_window);
    Engine::SetDrawing(false);
}

// The program goes first, while the listener still hears it and the test clock still runs. Once
// the listener is removed, the expected errors that are left can be read without the lock: each is
// one that never came.
Bench::~Bench() {
    m_program.reset();
    Engine::SetDrawing(true);
    Log::RemoveListener(m_listener);
    Templates::Clear();
    Device::Reset();
    Time::UseRealClock();
    for (const std::string& part : m_expectedErrors) ADD_FAILURE() << "The log holds no error with: " << part;
}

// An expected error is used up by the first message that holds its text, so two such messages need
// two calls of ExpectError. Allowed texts are looked at afterwards and stay for the whole test.
void Bench::HearLog(const std::string& text, Log::Kind kind) {
    if (kind != Log::Kind::Error) return;
    std::lock_guard guard(m_lock);
    auto isInText = [&](const std::string& part) { return text.find(part) != text.npos; };
    auto expected = std::ranges::find_if(m_expectedErrors, isInText);
    if (expected != m_expectedErrors.end()) {
        m_expectedErrors.erase(expected);
        return;
    }
    if (std::ranges::any_of(m_allowedErrors, isInText)) return;
    ++m_unexpectedErrors;
    ADD_FAILURE() << "The log holds an error: " << text;
}

void Bench::ExpectError(const std::string& part) {
    std::lock_guard guard(m_lock);
    m_expectedErrors.push_back(part);
}

void Bench::AllowErrors(const std::string& part) {
    std::lock_guard guard(m_lock);
    m_allowedErrors.insert(part);
}

// The clock moves before the frame, so the frame already sees its new time. Zero or fewer frames
// do nothing.
void Bench::Step(int frames) {
    for (; frames > 0; --frames) {
        Time::Advance(1.0 / 60);
        m_program->Frame();
    }
}

// The condition is asked before each frame, so one that already holds costs none. It is asked once
// more after the loop, to see what the last frame did, and must therefore still hold when asked
// twice in a row. The limit in the message includes the added patience.
bool Bench::StepUntil(const std::function<bool()>& condition, double limit) {
    limit += ServerHabits::PATIENCE;
    for (int frames = int(limit * 60); frames > 0 && !condition(); --frames) Step();
    if (condition()) return true;
    ADD_FAILURE() << "It didn't happen within " << limit << " s of the client's time";
    return false;
}

SceneObject& Bench::Find(std::string_view what) {
    Ref<SceneObject> object = OnScreen::Find(what);
    if (!object) throw Error(fmt::format("There is no {} on the screen", what));
    return *object;
}

bool Bench::Shows(std::string_view what) {
    return OnScreen::Find(what) != nullptr;
}

glm::vec2 Bench::PlaceOf(std::string_view what) {
    return OnScreen::Middle(Find(what));
}

// The place is worked out anew in each round and again for the touch, because the object may move
// while frames pass. If it vanishes meanwhile, Find throws.
void Bench::Touch(std::string_view what) {
    while (!UiInput::Counts(PlaceOf(what))) Step();  // whoever knows its name has seen it
    Touch(PlaceOf(what));
}

void Bench::Touch(glm::vec2 place) {
    Press(place);
    Release(place);
}

// The pause follows the second tap too. With 0.1 s that makes 2 frames for a tap and 6 of pause,
// twice: 16 frames.
void Bench::TouchTwice(glm::vec2 place, double pause) {
    for (int tap = 0; tap < 2; ++tap) {
        Touch(place);
        StepSeconds(pause);
    }
}

// A quarter of a second gives 15 moves, or 17 frames with press and release. The last move lies
// exactly on the goal, and even a drag of no length in time makes one move.
void Bench::Drag(glm::vec2 from, glm::vec2 to, double seconds) {
    Press(from);
    int steps = std::max(int(seconds * 60), 1);
    for (int i = 1; i <= steps; ++i) Move(glm::mix(from, to, float(i) / float(steps)));
    Release(to);
}

void Bench::Press(glm::vec2 place, int finger) {
    m_window.Push(InputEvent::Touch(finger, TouchPhase::Began, place));
    Step();
}

void Bench::Move(glm::vec2 place, int finger) {
    m_window.Push(InputEvent::Touch(finger, TouchPhase::Moved, place));
    Step();
}

void Bench::Release(glm::vec2 place, int finger) {
    m_window.Push(InputEvent::Touch(finger, TouchPhase::Ended, place));
    Step();
}

void Bench::Type(const std::string& text) {
    m_window.Push({.kind = InputEvent::Kind::Text, .text = text});
    Step();
}

void Bench::PressKey(Key key) {
    for (bool isDown : {true, false}) {
        m_window.Push({.kind = InputEvent::Kind::Key, .key = key, .isOn = isDown});
        Step();
    }
}

void Bench::Turn(bool isLandscape) {
    Device::Turn(isLandscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait);
    Step();
}

Image Bench::Picture() const {
    // Draws what the last frame left, without moving the clock, so taking a picture doesn't change
    // the course of the test.
    Camera::RenderAll();
    return m_window.Read();
}

void Bench::SavePicture(const std::string& name) const {
    std::string path = "run/" + name + ".png";
    // The name may hold folders of its own: "popups/closed" needs run/popups.
    Files::CreateFolder(path.substr(0, path.rfind('/')));
    Picture().SavePng(path);
}

void Bench::ExpectPicture(const std::string& name, double percent) {
    Image actual = Picture();
    std::string reference = PictureFolder() + name + ".png";
    if (std::getenv("UPDATE_PICTURES")) {
        Files::CreateFolder(PictureFolder());
        actual.SavePng(reference);
        return;
    }
    if (!Files::Exists(reference)) {
        SavePicture(name);
        ADD_FAILURE() << "There is no " << reference << ". Look at run/" << name
                      << ".png and, if it is right, run the test again with UPDATE_PICTURES=1";
        return;
    }
    PictureDifference difference = ComparePictures(actual, Image::Load(reference));
    // At 1280 x 720 the usual 0.1 percent is 921.6 pixels, so 921 pass and 922 fail.
    double part = 100.0 * difference.count / (actual.width * actual.height);
    if (part <= percent) return;
    SavePicture(name);
    difference.picture.SavePng("run/" + name + ".difference.png");
    ADD_FAILURE() << fmt::format(
        "The picture differs in {:.2f}% of its pixels from {}: see run/{}.png and "
        "run/{}.difference.png",
        part, reference, name, name);
}

// The result is as large as the wider and the higher of the two, and a pixel that lies in just one
// of them counts as different. Alpha isn't compared. A step of 16 in a channel passes, 17 doesn't.
PictureDifference ComparePictures(const Image& actual, const Image& expected) {
    PictureDifference result{Image(std::max(actual.width, expected.width), std::max(actual.height, expected.height))};
    for (int y = 0; y < result.picture.height; ++y) {
        for (int x = 0; x < result.picture.width; ++x) {
            bool isInBoth = x < std::min(actual.width, expected.width) && y < std::min(actual.height, expected.height);
            // Outside the common part the pointers stay null; the test of isInBoth comes first
            // below, so they aren't read there.
            const uint8_t *a = isInBoth ? actual.At(x, y) : nullptr, *b = isInBoth ? expected.At(x, y) : nullptr;
            // Rounding differs between drawing programs; an eye sees no step below about 16.
            bool differs =
                !isInBoth || std::abs(a[0] - b[0]) > 16 || std::abs(a[1] - b[1]) > 16 || std::abs(a[2] - b[2]) > 16;
            result.count += differs;
            // Differences become pure red, and the rest keeps a quarter of its brightness so that
            // one can still see where they lie.
            uint8_t* pixel = result.picture.At(x, y);
            for (int channel = 0; channel < 3; ++channel)
                pixel[channel] = uint8_t(isInBoth && !differs ? a[channel] / 4 : channel == 0 ? 255 : 0);
            pixel[3] = 255;
        }
    }
    return result;
}
