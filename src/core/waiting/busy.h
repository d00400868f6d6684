#pragma once
#include "platform/scene/entity.h"

class NetLoading;

// Keeps the spinner on, or the touches off, until it ends: as a routine's variable with the routine, as a member with
// its owner, or by End. Several may overlap, and each ends only what it began.
//   Busy busy = Busy::Spinner();
class [[nodiscard]] Busy {
public:
    Busy() = default;  // holds nothing
    static Busy Spinner();
    static Busy Spinner(int depth, int order);  // above what would hide it
    static Busy LingeringSpinner();             // goes a second after its end, so that what follows keeps it on
    static Busy NoTouch();                      // a message or a question still takes its answer
    static Busy SpinnerAndNoTouch();

    Busy(Busy&& other) noexcept : m_held(std::exchange(other.m_held, {})) {}
    Busy& operator=(Busy&& other) noexcept;
    ~Busy() { End(); }

    void End();
    explicit operator bool() const { return m_held.isBegun; }

private:
    // Spinner and gate can be reset over the heads of their holders. Each reset begins a new round; 0 is none.
    struct Held {
        bool isBegun = false;
        Ref<NetLoading> spinner;
        int spinnerRound = 0, touchRound = 0;
        bool lingers = false, isRaised = false;
    };
    Held m_held;
};
