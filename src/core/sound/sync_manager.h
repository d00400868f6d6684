#pragma once
#include "platform/scene/component.h"

// How much later than played a sound is heard on this device, in hundredths of a second. Notes are shifted by it. The
// log-in makes it once the tables are loaded.
class SyncManager : public Component {
    COMPONENT(SyncManager)
public:
    static constexpr const char* KEY_STRING = "DeviceSoundDelay";
    static constexpr int LEAST = -30, MOST = 200;

    void OnCreate() override;

    static float SoundDelay();  // for notes, in seconds
    static int DefaultDelay() { return m_defaltDelay; }
    static int GetTime() { return m_soundDelay; }
    static void SetTime(int time);  // the player's own choice, which the server hears of

private:
    static inline int m_soundDelay = 0;
    static inline int m_defaltDelay = 0;
};
