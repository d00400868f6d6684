#pragma once
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"

class SlideWindow;

// How a button opens its window: the spinner, the load, a wait until the window is ready, and a call.
//
//   OpenWindow<RankingListUI>(*this, {.type = UITYPE::RANKING_LIST, .then = [](RankingListUI& list) { list.Open(); }});
//
// The routine ends with its host, whose window then doesn't come. Nor does a sliding window whose player has asked
// for another one since. It also ends with the window: one that is closed on the way is not waited for.
template <class T = Component>
struct WindowOpening {
    UITYPE type;
    ScreenLife life = ScreenLife::OfScene;
    Busy (*hold)() = Busy::Spinner;  // meanwhile; or Busy::NoTouch, Busy::LingeringSpinner, none
    Callback<bool(T&)> isReady;      // none: as soon as it is there
    Callback<void(T&)> then;
};

// Takes a window away for which nobody waits any more when it could be filled.
class UnfilledWindow {
public:
    UnfilledWindow(Component& host, UITYPE type, bool isMenu);
    ~UnfilledWindow();
    UnfilledWindow(const UnfilledWindow&) = delete;
    void Keep() { m_isOwed = false; }
    bool IsTooLate() const;  // the player has asked for another menu since

private:
    Ref<Component> m_host;
    UITYPE m_type;
    bool m_isMenu, m_isOwed;
};

template <class T = Component>
Routine OpenWindow(Component& host, WindowOpening<T> how) {
    Busy busy = how.hold ? how.hold() : Busy();
    UnfilledWindow unfilled(host, how.type, std::derived_from<T, SlideWindow>);
    if (!how.then) unfilled.Keep();
    Awaitable<Ref<T>> load = LoadScreen<T>(how.type, how.life);
    // A silent content server can draw a load out to minutes, and touches aren't off that long.
    if (!co_await Within(LONGEST_WAIT, load.isOver)) busy = Busy::Spinner();
    Ref<T> window = co_await load;
    if (how.isReady && !co_await Needed([&] { return !window || how.isReady(*window); })) co_return unfilled.Keep();
    if (unfilled.IsTooLate()) co_return;
    unfilled.Keep();
    if (window) how.then(*window);
}
