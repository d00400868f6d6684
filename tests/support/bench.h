#pragma once

#include "platform/program/program.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "support/temp_folder.h"

// Runs the client in a test as it runs on a phone, without a display: its own empty data folder, a clock that moves
// only with the frames, fingers and keys, and the picture. An error in the log that nobody expects fails the test, and
// so does an expected one that doesn't come.
//
//     Bench bench;
//     Templates::Create("popups/ok");
//     bench.Step();
//     bench.Touch("Close");  // the text on a button, or an object's path
//     EXPECT_TRUE(bench.StepUntil([] { return !Scene::Find("Popup_Ok"); }));
//     bench.Look("popups/closed");
class Bench {
public:
    struct Options {
        int width = 1280, height = 720;
    };
    Bench() : Bench(Options()) {}
    explicit Bench(const Options& options);
    ~Bench();
    Bench(const Bench&) = delete;

    // Frames of a 60th of a second.
    void Step(int frames = 1);
    void StepSeconds(double seconds) { Step(int(std::ceil(seconds * 60))); }
    // Until the condition holds. False, and a failed test, when it takes longer than so many seconds. The servers run
    // by the same clock (one_clock.h).
    bool StepUntil(const std::function<bool()>& condition, double limit = 10);

    // An object by name or path, or by the text that it shows; throws when there is none.
    SceneObject& Find(std::string_view what);
    template <class T>
    T& Get(std::string_view what) {
        Ref<T> component = Find(what).Get<T>();
        if (!component) throw Error(fmt::format("{} has no {}", what, T::StaticClass().name));
        return *component;
    }
    bool Shows(std::string_view what);

    // The middle of it, in pixels from the lower left corner like all places.
    glm::vec2 PlaceOf(std::string_view what);

    // Each takes as many frames as a person's finger would at least.
    void Touch(std::string_view what);
    void Touch(glm::vec2 place);
    // A hasty finger: it taps the same place again, whatever lies there by then.
    void TouchTwice(glm::vec2 place, double pause = 0.1);
    void TouchTwice(std::string_view what) { TouchTwice(PlaceOf(what)); }
    void Drag(glm::vec2 from, glm::vec2 to, double seconds = 0.25);
    void Press(glm::vec2 place, int finger = 0);
    void Move(glm::vec2 place, int finger = 0);
    void Release(glm::vec2 place, int finger = 0);
    void Type(const std::string& text);
    void PressKey(Key key);
    void Turn(bool isLandscape);

    // One error that the log will hold, by a part of its text.
    void ExpectError(const std::string& part);
    void AllowErrors(const std::string& part);  // any number of them, or none
    int UnexpectedErrors() const { return m_unexpectedErrors; }

    // Waits until things have moved into their places, saves run/screens/NAME.png and fails on what a player would call
    // broken, also on screens of other shapes. Complaints that hold one of the texts in `meant` are passed over.
    void Look(const std::string& name, const std::vector<std::string>& meant = {});

    // What the client shows now. Only this draws: frames that nobody looks at are quick.
    Image Picture() const;
    void SavePicture(const std::string& name) const;  // as run/NAME.png
    // Compares with pictures/NAME.png beside the test. On a difference the picture and where it differs go to run/.
    // Of a hundred pixels so many may differ visibly. With UPDATE_PICTURES=1 the picture becomes the new reference:
    // look at it before you keep it.
    void ExpectPicture(const std::string& name, double percent = 0.1);

    const TempFolder& Folder() const { return m_folder; }

private:
    void HearLog(const std::string& text, Log::Kind kind);

    TempFolder m_folder;
    Window& m_window;
    std::optional<Program> m_program;
    int m_listener = 0;
    std::mutex m_lock;  // the log is written from many threads
    std::vector<std::string> m_expectedErrors;
    std::set<std::string> m_allowedErrors;
    std::atomic<int> m_unexpectedErrors = 0;
};

// The picture with every pixel marked that differs visibly, and how many do.
struct PictureDifference {
    Image picture;
    int count = 0;
};
PictureDifference ComparePictures(const Image& actual, const Image& expected);
