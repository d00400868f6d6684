/*
 * Holds the rows of the slot column, passes the room's changes on to them and to the strip, and
 * places them by group. Slot numbers are fixed at creation from the order of the children;
 * Reposition sorts a copy, so m_PlyerSlots stays indexed by slot while the places on screen
 * change. Handlers update the row first and reposition afterwards, because the grouping reads the
 * row's team and dancer state. Changes of occupancy or lock also raise m_slotChanges, which wakes
 * the routine that keeps the dancers' slots closed.
 */
#include "room/slots/slot_ui_side.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "platform/ui/touch_box.h"
#include "play/row/mode_room.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_waiting_room_slot.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/slots/player_slot_side.h"
#include "room/strip/slot_ui.h"

REFLECT(SlotUI_Side, Component, FIELDS(m_strip))

static void CountPeopleInMenuBar() {
    if (MenuBar_Waitingroom::Inst()) MenuBar_Waitingroom::Inst()->ChangePersonCount();
}

bool SlotUI_Side::IsTeamMode(GAMEMODE mode) {
    GAMEMODE_TEAM kind = CustomFunction::GetModeTeam(mode);
    return kind == GAMEMODE_TEAM::TEAM || kind == GAMEMODE_TEAM::TRIPLE || kind == GAMEMODE_TEAM::FREE_TEAM;
}

void SlotUI_Side::OnCreate() {
    m_Inst = this;
    m_PlyerSlots = Object().GetAllInChildren<PlayerSlot_Side>(true);
    for (size_t slot = 0; slot < m_PlyerSlots.size(); ++slot) m_PlyerSlots[slot]->SetSlotNumber(int(slot));
    // Places the rows before the first event arrives.
    Reposition();
    EventHub::OnChangeTeam.Add(this, &SlotUI_Side::OnChangeTeam);
    EventHub::OnChangeGameMode.Add(this, &SlotUI_Side::OnChangeGameMode);
    EventHub::OnChangeSlot.Add(this, &SlotUI_Side::OnChangeSlot);
    EventHub::OnRoomNotifyNetStrength.Add(this, &SlotUI_Side::OnNetStrength);
    EventHub::OnChangeGameRoomOption.Add(this, &SlotUI_Side::OnChangeGameRoomOption);
    EventHub::OnReflashNPCSlot.Add(this, &SlotUI_Side::ReflashNPCSlot);
}

SlotUI_Side::Row SlotUI_Side::RowOf(int slot) const {
    // A negative slot turns into a huge unsigned number, so this one test covers both ends.
    return size_t(slot) < m_PlyerSlots.size() ? m_PlyerSlots[size_t(slot)] : nullptr;
}

void SlotUI_Side::SetSlot(int slot, const std::shared_ptr<UserInfo>& user) {
    if (Row row = RowOf(slot)) {
        // Adds one only if the row was empty; new data for a seated player doesn't wake the
        // closing routine.
        m_slotChanges += row->IsEmpty();
        row->SetData(user);
    }
    if (m_strip) m_strip->SetSlot(slot, user);
    Reposition();
    // The event comes back to ReflashNPCSlot, which shares out the dancers anew for the changed
    // number of players.
    EventHub::ReflashNPCSlot();
}

void SlotUI_Side::EmptySlot(int slot) {
    if (Row row = RowOf(slot)) row->SlotEmpty();
    if (m_strip) m_strip->EmptySlot(slot);
    ++m_slotChanges;
    CountPeopleInMenuBar();
    Reposition();
    EventHub::ReflashNPCSlot();
}

void SlotUI_Side::SetReady(int slot, bool isReady) {
    if (Row row = RowOf(slot)) row->SetReady(isReady);
    if (m_strip) m_strip->SetReady(slot, isReady);
}

void SlotUI_Side::SetSlotState(const std::vector<SlotState>& states) {
    // A list of another length is ignored as a whole, which keeps the index below in range.
    if (states.size() != m_PlyerSlots.size()) return;
    for (size_t slot = 0; slot < states.size(); ++slot)
        if (states[slot] == SlotState::Close) m_PlyerSlots[slot]->Lock(true);
    ReflashNPCSlot();
}

bool SlotUI_Side::IsThereUseableSlot() const {
    return std::ranges::any_of(m_PlyerSlots, [](Row row) { return row->IsEmpty() && !row->IsLocked(); });
}

Reply SlotUI_Side::KickUser(int slot) {
    return PlayerInfo::Inst()->KickUser(slot);
}

Reply SlotUI_Side::SlotLock(bool isLocked, int slot) {
    return PlayerInfo::Inst()->SlotLock(isLocked, slot);
}

// Rows are listed group by group.
int SlotUI_Side::GroupOf(const PlayerSlot_Side& row) const {
    // With dancers the order is players in a team, other rows, dancers, then places kept for
    // dancers. Two players in six rows give the groups 0, 0, 1, 2, 2, 3 from the top.
    if (ModeRoom::Of(m_currentMode).hasNpcs)
        return row.Team() != TEAM::NONE ? 0 : row.IsNPCSlot() ? 2 : row.IsNPCSlotEmpty() ? 3 : 1;
    if (!IsTeamMode(m_currentMode)) return 0;
    // Rows without a team go one past TEAM_C, below the teams.
    return row.Team() == TEAM::NONE ? int(TEAM::TEAM_C) + 1 : int(row.Team());
}

void SlotUI_Side::Reposition() {
    constexpr float COLUMN_X = -520, FIRST_Y = 246, ROW_HEIGHT = 69;
    std::vector<Row> rows = m_PlyerSlots;
    // The sort has to be stable, so that rows of one group stay in slot order and don't swap
    // places without cause.
    std::ranges::stable_sort(rows, {}, [this](Row row) { return GroupOf(*row); });
    for (size_t i = 0; i < rows.size(); ++i) {
        SceneObject& row = rows[i]->Object();
        // The first row is at y 246, the second at 177 and the sixth at -99.
        glm::vec3 place{COLUMN_X, FIRST_Y - ROW_HEIGHT * float(i), 0};
        // Whoever changes teams moves the others, and the master would send out somebody else.
        if (!rows[i]->IsEmpty() && row.LocalPosition() != place) TouchBox::ShowOther(row);
        row.SetLocalPosition(place);
    }
}

void SlotUI_Side::OnChangeTeam(TEAM team, int slot) {
    if (Row row = RowOf(slot)) row->SetTeam(team);
    Reposition();
    CountPeopleInMenuBar();
}

void SlotUI_Side::OnChangeGameMode(GAMEMODE mode) {
    m_currentMode = mode;  // a new room's mode is its master's choice, and not yet the server's
    for (Row row : m_PlyerSlots) row->SetTeamMode(IsTeamMode(mode));
    Reposition();
    EventHub::ReflashNPCSlot();
    CountPeopleInMenuBar();
}

void SlotUI_Side::OnChangeSlot(int command, int slot, ENTER_TYPE enterType) {
    using enum NetComponent_WaitingRoomSlot::Command;
    if (enterType != ENTER_TYPE::PLAYER) return;
    // Commands other than CLOSE and OPEN leave the lock alone, but still count as a change below.
    if (Row row = RowOf(slot); row && (command == CLOSE || command == OPEN)) row->Lock(command == CLOSE);
    ++m_slotChanges;
    Reposition();
    EventHub::ReflashNPCSlot();
}

void SlotUI_Side::OnNetStrength(int slot, int strength) {
    if (Row row = RowOf(slot)) row->SetNetStrength(strength);
}

void SlotUI_Side::OnChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option) {
    // Stores the mode without redrawing; the grouping uses it the next time it runs.
    m_currentMode = option->m_Mode;
}
