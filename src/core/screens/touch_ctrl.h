#pragma once

// Whether the interface listens to touches at all. Whoever starts something during which taps must be ignored holds a
// Busy::NoTouch().
class TouchCtrl {
public:
    static bool EnableUI() { return m_holders == 0; }
    static bool PriorityEnableUI() { return m_isPriority; }
    static bool SuperEnableGUIView() { return m_isSuperEnableGUIView; }

    // Switches touches on over the heads of all holders: for a new scene, or when something has gone wrong.
    static void setTouchUI(bool isEnable)
        __attribute__((diagnose_if(!isEnable, "touches are switched off by a Busy::NoTouch()", "error")));
    // On: touches count although others have switched them off.
    static void setPriorityTouchUI(bool isEnable) { m_isPriority = isEnable; }
    // On: no touch counts, whatever the other two say.
    static void setSuperTouchUI(bool isEnable) { m_isSuperEnableGUIView = isEnable; }

    static bool IsOpen();

private:
    friend class Busy;
    static int Hold();  // gives the round
    static void LetGo(int round);

    static inline int m_holders = 0;
    static inline int m_round = 1;
    static inline bool m_isPriority = false;
    static inline bool m_isSuperEnableGUIView = false;
};
