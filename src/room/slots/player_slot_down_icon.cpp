/*
 * Passes ending and hiding on to the base mark, then announces false for the stored user through
 * DownloadMusic_Apply.
 */
#include "room/slots/player_slot_down_icon.h"

#include "events/event_hub.h"

REFLECT(PlayerSlot_DownIcon, DownloadMark)

void PlayerSlot_DownIcon::DownEnd() {
    if (!IsDownloading()) return;
    DownloadMark::DownEnd();
    EventHub::DownloadMusic_Apply(m_UID, false);
}

void PlayerSlot_DownIcon::Hide() {
    DownloadMark::Hide();
    EventHub::DownloadMusic_Apply(m_UID, false);
}
