#pragma once

// Whether the interface listens to touches at all. Whoever starts something during which taps must be ignored switches
// it off, and on again at the end.
class TouchCtrl {
public:
    static bool EnableUI() { return m_isEnable; }
    static bool PriorityEnableUI() { return m_isPriority; }
    static bool SuperEnableGUIView() { return m_isSuperEnableGUIView; }

    static void setTouchUI(bool isEnable) { m_isEnable = isEnable; }
    // On: touches count although others have switched them off.
    static void setPriorityTouchUI(bool isEnable) { m_isPriority = isEnable; }
    // On: no touch counts, whatever the other two say.
    static void setSuperTouchUI(bool isEnable) { m_isSuperEnableGUIView = isEnable; }

    static bool IsOpen() { return !m_isSuperEnableGUIView && (m_isEnable || m_isPriority); }

private:
    static inline bool m_isEnable = true;
    static inline bool m_isPriority = false;
    static inline bool m_isSuperEnableGUIView = false;
};
