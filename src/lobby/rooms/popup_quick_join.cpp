/*
 * Fills a grid with one slot for each mode on offer. A touch goes from the slot up to the popup
 * that holds it, whose Select enters a room and closes.
 */
#include "lobby/rooms/popup_quick_join.h"

#include "app/server.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "play/row/mode_row.h"

REFLECT(Popup_QuickJoin, Popup_Base, FIELDS(m_Grid, m_Slot), METHODS(Close))
REFLECT(Popup_QuickJoinSlot, Component, METHODS(OnClick))

void Popup_QuickJoin::Close() {
    CloseAs(UITYPE::POPUP_QUICKJOIN);
}

static bool IsQuickJoinOffered(const MODEINFO& mode) {
    bool isQuizServer = Server::Inst()->currentServer() == ServerType::Quiz;
    // A quiz server offers the modes marked Common or Orivel, any other server those marked Common
    // or Serenta. A mode must also have QuickJoin set and pass IsForOwnRooms.
    ChannelType own = isQuizServer ? ChannelType::Orivel : ChannelType::Serenta;
    return mode.QuickJoin && ModeRow::IsForOwnRooms(mode.MODE) &&
           (mode.ChannelType == ChannelType::Common || mode.ChannelType == own);
}

void Popup_QuickJoin::OnCreate() {
    ListenToClosing();
    for (const auto& [id, mode] : TableManager::m_ModeTable) {
        if (!IsQuickJoinOffered(*mode)) continue;
        SceneObject& slot = Scene::Copy(*m_Slot, &m_Grid->Object());
        // Switched on explicitly, so that the copy shows even if the template is kept hidden.
        slot.SetActive(true);
        slot.Get<Popup_QuickJoinSlot>()->Init(*mode);
    }
    // Asked for once, after the last slot is in the grid.
    m_Grid->SetRepositionNow(true);
}

void Popup_QuickJoin::Select(GAMEMODE mode) {
    // A refused mode leaves the popup open for another choice. Without a room list nothing is
    // entered, and the popup just closes.
    if (RoomListUI::IsRefusedWithoutFam(mode)) return;
    if (RoomListUI::Inst()) RoomListUI::Inst()->EnterQuick_Mode(mode);
    Close();
}

void Popup_QuickJoinSlot::Init(const MODEINFO& mode) {
    m_mode = mode.MODE;
    Object().SetName(EnumName(m_mode));
    Object().GetInChildren<TextureAsset>(true)->SetTexture(mode.Icon_Large);
}

void Popup_QuickJoinSlot::OnClick() {
    UIManager::Inst()->CloseSlideMenu();
    // The slot keeps no reference to its popup, so it must stay somewhere below a Popup_QuickJoin.
    Object().GetInParents<Popup_QuickJoin>(true)->Select(m_mode);
}
