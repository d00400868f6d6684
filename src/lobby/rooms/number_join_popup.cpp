/*
 * Turns the typed text into a room number, looks the room up in the room list, and then opens its
 * lock, enters it or says why not. Most refusals close the popup, but a room without a free place
 * leaves it open.
 */
#include "lobby/rooms/number_join_popup.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_ui.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"

REFLECT(NumberJoinPopup, Popup_Base, FIELDS(m_Input), METHODS(Confirm, Cancel, OnClick))

void NumberJoinPopup::Close() {
    CloseAs(UITYPE::POPUP_NUMBERJOIN);
}

void NumberJoinPopup::OnFrame() {
    // Checked in each frame, so the popup comes back to the top when another layer has been put
    // above it.
    if (Object().Layer() != CustomFunction::GetTopLayer()) CustomFunction::ChangeTopLayer(Object());
}

void NumberJoinPopup::CloseWith(TextEnum message) {
    Feedback::Message(message);
    Close();
}

void NumberJoinPopup::Confirm() {
    // Nine digits reach 999999999, which fits an int. Ten could exceed it, and std::stoi would
    // throw.
    constexpr size_t MOST_DIGITS = 9;
    Ref<RoomListUI> list = RoomListUI::Inst();
    if (!list) return Close();
    std::string digits = m_Input->Value();
    // Whatever isn't a digit is dropped, a minus sign too: "12 a3" becomes 123.
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    if (digits.empty()) return CloseWith(TextEnum::Popup_Room_InputRoomNumber);

    RoomListUI::Info room = digits.size() <= MOST_DIGITS ? list->GetRoomInfo(std::stoi(digits)) : nullptr;
    if (!room) return CloseWith(TextEnum::Popup_Room_Error_NotIntoRoom);
    if (!room->m_isWait) return CloseWith(TextEnum::Popup_Room_NotWaitingRoom);
    if (RoomListUI::IsRefusedWithoutFam(room->m_Mode)) return Close();
    if (!CustomFunction::IsEnterableMode(room->m_Mode)) return CloseWith(TextEnum::Popup_Room_Error_NotIntoRoom);

    // Here the popup stays until OpenLock calls Close back. The plain entry below closes it
    // whether or not the player got in.
    if (room->m_isSecret || room->m_Mode == GAMEMODE::ROOM_PUNCHING)
        list->OpenLock(*room, {this, &NumberJoinPopup::Close});
    else if (std::optional<ENTER_TYPE> role = room->FreeRole())
        RoomEntry::Enter({.room = room->m_RoomID, .type = *role, .then = {this, [this](bool) { Close(); }}});
    else
        Feedback::Message(TextEnum::EnterRoom_Error_4);
}
