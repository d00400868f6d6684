/*
 * Begins and ends holds on the spinner and on touches. The makers note in m_held what they began
 * and in which round; End gives back just that, and moving hands the note on, so that each hold
 * ends once.
 */
#include "core/waiting/busy.h"

#include "core/screens/touch_ctrl.h"
#include "net/request/net_loading.h"

Busy Busy::Spinner() {
    Busy busy;
    busy.m_held = {.isBegun = true, .spinner = NetLoading::Inst()};
    if (Ref<NetLoading> spinner = busy.m_held.spinner) {
        // The round is noted so that End can tell whether the spinner was reset since.
        busy.m_held.spinnerRound = spinner->m_round;
        spinner->StartLoading();
    }
    return busy;
}

Busy Busy::Spinner(int depth, int order) {
    Busy busy = Spinner();
    busy.m_held.isRaised = true;
    if (busy.m_held.spinner) busy.m_held.spinner->Raise(depth, order);
    return busy;
}

Busy Busy::LingeringSpinner() {
    Busy busy = Spinner();
    busy.m_held.lingers = true;
    return busy;
}

Busy Busy::NoTouch() {
    Busy busy;
    busy.m_held = {.isBegun = true, .touchRound = TouchCtrl::Hold()};
    return busy;
}

Busy Busy::SpinnerAndNoTouch() {
    Busy busy = Spinner();
    busy.m_held.touchRound = TouchCtrl::Hold();
    return busy;
}

Busy& Busy::operator=(Busy&& other) noexcept {
    // The new hold has already begun when the old one ends, so the spinner doesn't go out between
    // them. Taking it out first also keeps an assignment to itself harmless.
    Held next = std::exchange(other.m_held, {});
    End();
    m_held = next;
    return *this;
}

void Busy::End() {
    // Emptied first, so that a second End, or the destructor after it, finds nothing to give back.
    Held held = std::exchange(m_held, {});
    TouchCtrl::LetGo(held.touchRound);
    // After a reset this hold no longer counts, and ending it would take away from somebody
    // else's.
    if (!held.spinner || held.spinner->m_round != held.spinnerRound) return;
    if (held.lingers)
        held.spinner->EndLoading();
    else
        held.spinner->EndLoadingImmediately(held.isRaised);
}
