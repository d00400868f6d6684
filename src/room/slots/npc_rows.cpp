/*
 * Keeps the tail of the slot column for the computer's dancers. ReflashNPCSlot only marks and
 * orders the empty rows, while two routines send lock commands to the server: one goes on closing
 * rows as long as the mode has dancers, the other opens them again and ends. The closing routine
 * waits on m_slotChanges, which the column raises when its slots change.
 */
#include "avatar/model/player_info.h"
#include "net/request/reply.h"
#include "play/row/mode_room.h"
#include "room/slots/player_slot_side.h"
#include "room/slots/slot_ui_side.h"
#include "room/state/waitingroom_state.h"

std::vector<SlotUI_Side::Row> SlotUI_Side::EmptyRowsLastFirst() const {
    std::vector<Row> rows;
    std::copy_if(m_PlyerSlots.rbegin(), m_PlyerSlots.rend(), std::back_inserter(rows),
                 [](Row row) { return row->IsEmpty(); });
    return rows;
}

// The computer brings one dancer for each player.
void SlotUI_Side::ReflashNPCSlot() {
    using enum PlayerSlot_Side::Npc;
    bool hasNpcs = ModeRoom::Of(m_currentMode).hasNpcs;
    std::vector<Row> empty = EmptyRowsLastFirst();
    size_t players = m_PlyerSlots.size() - empty.size();
    // With six rows and two players, the four empty rows from the last upwards become NPC_ON,
    // NPC_ON, NPC_OFF and NONE.
    for (size_t i = 0; i < empty.size(); ++i)
        empty[i]->Npclock(!hasNpcs ? NONE : i < players ? NPC_ON : i < NPC_SLOTS ? NPC_OFF : NONE);
    if (hasNpcs) Reposition();
}

void SlotUI_Side::PlayUpdateAddSlot() {
    StopUpdateAddSlot();
    if (IsActive()) m_CoUpateNpcSlot = KeepNpcSlotsClosed();
}

void SlotUI_Side::ClearNPCSlot() {
    m_CoClearNPCSlot.Stop();
    if (IsActive()) m_CoClearNPCSlot = OpenNpcSlots();
}

static bool IsRoomWithNpcs() {
    Ref<Waitingroom_State> state = Waitingroom_State::Inst();
    return state && ModeRoom::Of(state->m_SelectMode()).hasNpcs;
}

Routine SlotUI_Side::KeepNpcSlotsClosed() {
    while (IsRoomWithNpcs()) {
        // Read before the first command, so that a change arriving during the waits still starts
        // another round.
        int changes = m_slotChanges;
        std::vector<Row> rows = EmptyRowsLastFirst();
        rows.resize(std::min<size_t>(rows.size(), NPC_SLOTS));
        // Each row is checked again in its turn, since somebody may have taken it during an
        // earlier wait.
        for (Row row : rows)
            if (row->IsEmpty() && !row->IsLocked())
                co_await PlayerInfo::Inst()->SlotLock(true, row->SlotNumber(), true);
        // What the server has refused, it would refuse again.
        co_await Until([this, changes] { return m_slotChanges != changes || !IsRoomWithNpcs(); });
        co_await NextFrame();
    }
}

Routine SlotUI_Side::OpenNpcSlots() {
    int opened = 0;
    for (Row row : EmptyRowsLastFirst()) {
        if (!row->IsLocked()) continue;
        co_await PlayerInfo::Inst()->SlotLock(false, row->SlotNumber(), true);
        // Counts the commands sent, whatever the server answers, and ends after three.
        if (++opened == NPC_SLOTS) break;
    }
}
