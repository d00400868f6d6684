#pragma once

// A game of the lab is played over the lobby, which lives on behind it. This takes what the two would fight for, and
// gives it back at its end, however that comes: LabGame holds it, and goes with its screen.
class [[nodiscard]] LabVisit {
public:
    LabVisit() = default;  // holds nothing
    static LabVisit
    Begin();  // the lobby's music pauses; popups, messages and the spinner show above the game from now on
    LabVisit(LabVisit&& other) noexcept : m_held(std::exchange(other.m_held, {})) {}
    LabVisit& operator=(LabVisit&& other) noexcept;
    ~LabVisit() { End(); }

    // The lobby can neither be seen nor touched. It isn't switched off: its routines and lists would end for good.
    void HideInterface();
    // Whether the display turns: it takes about a second. The end turns it back too.
    bool TurnUpright();
    bool TurnBack();

    void End();
    explicit operator bool() const { return m_held.isBegun; }

private:
    struct Held {
        bool isBegun = false;
        bool hasPausedMusic = false;
    };
    Held m_held;
};
