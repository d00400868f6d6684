/*
 * Draws one room of the list from its RoomInfo and passes a touch on to the list. OnCreate finds
 * the widgets by the names of the child objects, and SetInfo then fills them. It stores the record
 * first, because the Show methods read it from m_Info. The mode's picture is kept by a component
 * of its own, which remembers the mode to avoid setting the same texture again.
 */
#include "lobby/rooms/room_tile.h"

#include "app/server.h"
#include "core/rules/mode_records.h"
#include "core/stage/stage_loader.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/room_records.h"

REFLECT(RoomListModeTexture, Component)
REFLECT(Room, Component, METHODS(OnClick))

void RoomListModeTexture::SetMode(GAMEMODE mode) {
    if (m_mode == mode) return;
    std::shared_ptr<MODEINFO> row = TableManager::GetModeInfo(mode);
    // Leaving before m_mode is set means that an unknown mode is looked up again next time, while
    // m_mode still matches the picture on the screen.
    if (!row) return;
    m_mode = mode;
    Object().Get<TextureAsset>()->SetTexture(row->Icon_RoomList);
}

void Room::OnCreate() {
    auto child = [this](const char* name) { return Object().FindChild(name); };
    m_RoomName = child("RoomLabel")->Get<Label>();
    m_RoomNumber = child("RoomNumber")->Get<Sprite>();
    m_Base = child("Base")->Get<Sprite>();
    m_WaitingRoom = child("WatingRoom")->Get<Sprite>();
    m_State = child("State")->Get<Sprite>();
    m_Mode = child("Mode")->Get<RoomListModeTexture>();
    m_Lock = child("Lock");
    // The order of these children matters: ShowUsers pairs them with the room's slots by index.
    m_User = child("User")->GetAllInChildren<Sprite>(true);
}

// A room that changes comes as a new record.
void Room::SetInfo(const std::shared_ptr<RoomInfo>& info) {
    // Pointers are compared, not contents: a record changed in place would not be drawn again.
    if (std::exchange(m_Info, info) == info) return;
    ShowName();
    ShowUsers();
    uint32_t place = StageLoader::Inst()->GetWaitingRoomID(info->m_WRType);  // 0 for one that the table lacks
    ShowState(place != 0);
    m_Lock->SetActive(info->m_isSecret);
    m_Mode->SetMode(info->m_Mode);
    SetWRSprite(place);
}

// Server 0 stands for this one. Its room 12 called Dance reads "12. Dance"; a room from elsewhere
// shows the name alone, 44 units further right, and the mark appears.
void Room::ShowName() {
    bool isElsewhere = m_Info->m_ServerID != 0;
    m_RoomName->Object().SetLocalPosition({isElsewhere ? -114 : -158, 44, 0});
    m_RoomName->SetText(isElsewhere ? m_Info->m_RoomName : fmt::format("{}. {}", m_Info->m_RoomID, m_Info->m_RoomName));
    m_RoomNumber->SetAlpha(isElsewhere ? 1 : 0);
}

void Room::ShowUsers() {
    // Stops at the shorter of the two lists, so a tile and a record with different numbers of
    // slots don't overrun each other. A closed slot is hidden by its alpha and keeps its place.
    for (size_t slot = 0; slot < std::min(m_User.size(), m_Info->m_SlotState.size()); ++slot) {
        SlotState state = m_Info->m_SlotState[slot];
        m_User[slot]->SetAlpha(state == SlotState::Close ? 0 : 1);
        m_User[slot]->SetSpriteName(state == SlotState::Male     ? "lobby_slot_gender_male"
                                    : state == SlotState::Female ? "lobby_slot_gender_female"
                                                                 : "lobby_slot_gender_none");
    }
}

// A game under way wins over premium, so the vip ground shows only while the room waits. On the
// quiz server the name gets a suffix, as in "lobby_slot_base_vip_quiz".
void Room::ShowState(bool isPremium) {
    std::string base = !m_Info->m_isWait ? "lobby_slot_base_playing"
                       : isPremium       ? "lobby_slot_base_vip"
                                         : "lobby_slot_base_wait";
    m_Base->SetSpriteName(Server::Inst()->currentServer() == ServerType::Quiz ? base + "_quiz" : base);
    m_State->SetSpriteName(m_Info->m_isWait ? "lobby_slot_status_waiting" : "lobby_slot_status_playing");
}

void Room::SetWRSprite(uint32_t id) {
    std::shared_ptr<WR_INFO> place = StageLoader::Inst()->GetWRInfo(id);
    m_WaitingRoom->SetSpriteName(place ? place->WatingRoomSpriteName : "");
}

void Room::OnClick() {
    // The tile must stand somewhere below the RoomListUI, which decides how the room is entered. A
    // tile that was never filled ignores the touch.
    if (m_Info) Object().GetInParents<RoomListUI>(true)->EnterListed(*m_Info);
}
