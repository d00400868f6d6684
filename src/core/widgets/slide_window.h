#pragma once
#include "core/screens/menu_state.h"
#include "platform/scene/component.h"

class TweenPosition;
enum class UITYPE : int;

// A window that slides in and is the open menu meanwhile: the back key and the other buttons of the menu bar close it.
// The template's field "slide" names its TweenPosition, which leads from outside to its place; without that field it is
// the first one below the window. A subclass's OnCreate and OnDestroy call these.
//
//   EventUI::EventUI() : SlideWindow(MenuState::EVENT_UI, HALF) {}
class SlideWindow : public Component {
    COMPONENT(SlideWindow)
public:
    static Ref<SlideWindow> Holding(MenuState state);  // the window that is open as this menu
    // Several may be on their way, and the one that the player has asked for last wins.
    static void AskFor(UITYPE menu) { s_asked = menu; }
    static bool IsAskedFor(UITYPE menu) { return s_asked == menu; }

    SlideWindow() = default;
    void OnCreate() override;  // it waits outside
    void OnDestroy() override;

    virtual void Open();   // in place of the menu that is open; also takes back a closing that is under way
    virtual void Close();  // nothing happens to one that isn't open
    bool IsOpen() const { return m_isOpen; }
    bool IsSliding() const;

protected:
    // Who hears of it: rooms move their camera aside for a half window, the menu bar changes its exit for a full one.
    enum Size { SILENT = 0, HALF = 1, FULL = 2, HALF_AND_FULL = 3 };
    SlideWindow(MenuState state, Size size) : m_state(state), m_size(size) {}

    // For a half window, before it shows: a room's camera moves the player to the right of it, in the lobby they stand
    // on the left.
    void TakeSide();
    virtual bool StandsAlone() const { return false; }  // without the interface that a room may have hidden
    virtual void OnSlidIn() {}
    virtual void OnSlidOut();  // deactivates its object

    Ref<TweenPosition> m_slide;

private:
    void Announce(bool isOpen);

    static inline std::map<MenuState, Ref<SlideWindow>> s_open;
    static inline UITYPE s_asked{};
    MenuState m_state = MenuState::NONE;
    Size m_size = SILENT;
    bool m_isOpen = false;
};
