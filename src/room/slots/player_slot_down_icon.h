#pragma once
#include "core/widgets/download_mark.h"

// Shows beside a player or a spectator that they are downloading the room's song, and for a moment that they have it.
class PlayerSlot_DownIcon : public DownloadMark {
    COMPONENT(PlayerSlot_DownIcon)
public:
    void SetUID(uint32_t uid) { m_UID = uid; }
    void DownEnd();  // only after a start
    void Hide();

private:
    uint32_t m_UID = 0;
};
