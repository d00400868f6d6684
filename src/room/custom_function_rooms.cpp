/*
 * Answers questions about rooms and modes from the modes' rows, the player's inventory and the
 * current scene. The functions keep no state, so each call reflects the data of that moment.
 */
#include "room/custom_function_rooms.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/mode_records.h"
#include "core/tables/table_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "play/row/mode_row.h"
#include "room/state/waitingroom_state.h"

namespace CustomFunction {

bool CheckFamMode(GAMEMODE mode) {
    return ModeRoom::Of(mode).guests == ModeRoom::Guests::FamMembers;
}

bool PlayableThisMode(GAMEMODE mode) {
    auto info = TableManager::GetModeInfo(mode);
    // A mode without an entry in the table cannot be played, with or without a ticket.
    if (!info) return false;
    int ticket = ModeRoom::Of(mode).Ticket(info->isTest);
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    // Ticket 0 means that none is needed, and the inventory is then not asked. Otherwise a missing
    // inventory counts as owning no ticket.
    return !ticket || (inventory && inventory->GetItemCount(TABLE_TYPE::GENERAL, ticket) > 0);
}

// A quiz has no song to choose, and its stage's page opens all the same.
bool IsNotSelectMusicAndStageMode(GAMEMODE mode) {
    return ModeRoom::Of(mode).choice == ModeRoom::Choice::Nothing && GetModeType(mode) != GAMEMODE_TYPE::QUIZ;
}
bool IsNotUseFiltering(GAMEMODE mode) {
    return ModeRow::Of(mode).songs.areAllFitting;
}
// Reads the same flag as IsNotUseFiltering, so a change to a mode's row alters both answers
// together.
bool IsNotContainRandomMusic(GAMEMODE mode) {
    return ModeRow::Of(mode).songs.areAllFitting;
}

bool CheckTalkRoom() {
    // Without a room state the mode is no obstacle, and only the search for the object decides.
    if (Waitingroom_State::Inst() && !IsNormalRoom(Waitingroom_State::Inst()->m_SelectMode())) return false;
    return !Scene::Find("TalkCheck");
}

}  // namespace CustomFunction
