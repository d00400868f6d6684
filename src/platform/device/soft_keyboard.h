#pragma once
#include "platform/scene/callback.h"

enum class KeyboardLayout {
    Default,
    AsciiCapable,
    NumbersAndPunctuation,
    Url,
    NumberPad,
    PhonePad,
    NamePhonePad,
    EmailAddress,
    MultiLine,
};

struct KeyboardRequest {
    std::string text;
    KeyboardLayout layout = KeyboardLayout::Default;
    bool hasAutoCorrection = false;
    bool isMultiLine = false;
    bool isSecure = false;
    bool isAlert = false;
    std::string placeholder;
};

// A keyboard on the screen, from its opening until it is done.
struct KeyboardSession {
    std::string text;
    bool isActive = true;
    bool isDone = false;
    bool wasCancelled = false;
};

struct KeyboardTouch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
    int finger = 0;
    Phase phase = Phase::Began;
    glm::vec2 position{};
    int tapCount = 1;
};

// The keyboard on the phone's screen. A computer has none, so nothing opens; its real keys arrive as typed text.
class SoftKeyboard {
public:
    enum class InputMode { Pan, Resize };

    virtual ~SoftKeyboard() = default;

    // None where there is no such keyboard. It is on the screen once IsOpen says so.
    virtual std::shared_ptr<KeyboardSession> Open(const KeyboardRequest& request) { return nullptr; }
    virtual bool Exists() const { return false; }
    virtual bool IsOpen() const { return false; }
    virtual int Height() const { return 0; }  // in pixels, while it is open
    virtual void Close() {}
    // Positions in the text count UTF-16 units.
    virtual void SetCursor(int start, int end) {}
    virtual void SetText(const std::string& text) {}
    virtual void ClearText() {}
    virtual void ClearComposition() { Composition.clear(); }
    // The keyboard then shows no edit line of its own.
    virtual void HideInput(bool isHidden) {}
    // The touches that the open keyboard keeps from the screen.
    virtual std::vector<KeyboardTouch> Touches() const { return {}; }

    bool SelectsAllOnFocus = true;
    bool StaysOn = false;
    InputMode Mode = InputMode::Pan;

    bool IsReturnPressed = false;
    int CursorStart = 0;
    int CursorEnd = 0;
    // Committed since the field last emptied it, and the syllable that is still being composed.
    std::string Typed;
    std::string Composition;
    bool IsShiftHeld = false;

    Callback<void(bool hasChanged)> OnTextUpdated;
    Callback<void(int start, int end)> OnCursorChanged;
    Callback<void()> OnClosed;
};
