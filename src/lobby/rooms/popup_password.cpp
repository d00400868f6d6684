/*
 * Checks the typed password and the free places before it asks RoomEntry to enter, then passes the
 * outcome on through the callbacks. m_isEnable blocks a second Confirm until Failure raises it
 * again.
 */
#include "lobby/rooms/popup_password.h"

#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"

REFLECT(Popup_Password, Popup_Base, METHODS(Confirm, Cancel))

void Popup_Password::Confirm() {
    if (!m_isEnable) return;
    InputField& input = *Object().GetInChildren<InputField>(true);
    std::string password = input.Value();
    // Trimming serves the test alone: the password is sent as it was typed.
    if (Text::Trim(password).empty()) {
        Feedback::Message(TextEnum::EnterRoom_Error_7);
        return input.SetValue("");
    }
    RoomListUI::Info listed = RoomListUI::Inst() ? RoomListUI::Inst()->GetRoomInfo(m_RoomNum) : nullptr;
    // A room that isn't in the list is tried as PLAYER. A listed room without a free role gives no
    // value and stops at the next check.
    std::optional<ENTER_TYPE> role = listed ? listed->FreeRole() : ENTER_TYPE::PLAYER;
    if (!role) return Feedback::Message(TextEnum::EnterRoom_Error_4);  // a place may get free
    m_isEnable = false;
    ConfirmCall();
    RoomEntry::Enter({.room = m_RoomNum,
                      .password = password,
                      .type = *role,
                      .leavesFirst = !m_LeaveSkip,
                      .then = {this, [this](bool isIn) { isIn ? Success() : Failure(); }}});
}

void Popup_Password::Failure() {
    FailureCallback();
    m_isEnable = true;
}

void Popup_Password::Cancel() {
    CancelCall();
    CloseAs(UITYPE::POPUP_PASSWORD);
}
