#pragma once
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"

// How a button opens its window: the spinner, the load, a wait until the window is ready, and a call.
//
//   OpenWindow<RankingListUI>(*this, {.type = UITYPE::RANKING_LIST, .then = [](RankingListUI& list) { list.Open(); }});
//
// The routine ends with its host, and also with the window: one that is closed on the way is not waited for.
template <class T = Component>
struct WindowOpening {
    UITYPE type;
    ScreenLife life = ScreenLife::OfScene;
    Busy (*hold)() = Busy::Spinner;  // meanwhile; or Busy::NoTouch, Busy::LingeringSpinner, none
    Callback<bool(T&)> isReady;      // none: as soon as it is there
    Callback<void(T&)> then;
};

template <class T = Component>
Routine OpenWindow(Component& host, WindowOpening<T> how) {
    Busy busy = how.hold ? how.hold() : Busy();
    Ref<T> window = co_await LoadScreen<T>(how.type, how.life);
    if (how.isReady && !co_await Needed([&] { return !window || how.isReady(*window); })) co_return;
    if (window) how.then(*window);
}
