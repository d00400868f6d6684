/*
 * Shows the room's title and password and sends changes to the room if the player is its master.
 * Two events keep the popup current while it is open: one refreshes the texts, the other the
 * confirm button.
 */
#include "lobby/rooms/popup_room_option.h"

#include "app/server.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"
#include "requests/rooms/game_room_option.h"
#include "room/state/waitingroom_state.h"

REFLECT(Popup_RoomOption, Popup_Base, FIELDS(m_RoomTitle, m_Password), METHODS(Confirm, Cancel))

void Popup_RoomOption::Cancel() {
    CloseAs(UITYPE::POPUP_ROOMOPTION);
}

void Popup_RoomOption::OnStart() {
    ListenToClosing();
    ShowOption();
    EventHub::OnUpdateGameRoomOption.Add(this, &Popup_RoomOption::ShowOption);
    EventHub::OnRefreshMaster.Add(this, &Popup_RoomOption::LetMasterConfirm);
    // The event tells only of later changes, so the button's first state is set by hand.
    LetMasterConfirm();
}

// Whoever looks at it may be the master next, and would undo what the last one has changed.
void Popup_RoomOption::ShowOption() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // Until the room has its option, the name and password held by Server stand in for it.
    bool isKnown = room && room->m_pRoomOption;
    m_title.Follow(*m_RoomTitle, isKnown ? room->LatestOption().m_RoomName : Server::Inst()->m_RoomName);
    m_code.Follow(*m_Password, isKnown ? room->LatestOption().m_Password : Server::Inst()->m_RoomPassword);
}

void Popup_RoomOption::LetMasterConfirm() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    Object().FindDeep("Confirm")->Get<Button>()->SetInteractive(room && room->IsMaster(), true);
}

// Returns the first fault found, or nothing for a usable title, so one message is shown at a time.
static std::optional<TextEnum> FaultOfRoomTitle(const std::string& title) {
    constexpr size_t MOST_BYTES = 36;
    if (Text::Trim(title).empty()) return TextEnum::Popup_Room_InputRoomTitle;
    if (TextManager::CheckFiltering(title)) return TextEnum::String_Error_Unserviceability;
    // The size is in bytes, not letters: in UTF-8, twelve letters of three bytes each fill the 36.
    if (title.size() > MOST_BYTES) return TextEnum::Popup_Room_OverName;
    return std::nullopt;
}

void Popup_RoomOption::Confirm() {
    constexpr size_t LONGEST_PASSWORD = 4;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // The master may have changed since the popup opened, so Confirm asks again and doesn't rely
    // on the button.
    if (!room || !room->IsMaster()) return;
    if (room->m_SelectMode() == GAMEMODE::ROOM_PUNCHING) return Feedback::Message(TextEnum::Error_CannotUseAtEvent);
    std::string title = m_RoomTitle->Value(), password = m_Password->Value();
    if (std::optional<TextEnum> fault = FaultOfRoomTitle(title)) return Feedback::Message(*fault);
    if (Text::Length(password) > LONGEST_PASSWORD) return;
    // An empty password passes, since there is no character to object to. "0042" passes too, while
    // "42a" gets the warning.
    if (password.find_first_not_of("0123456789") != std::string::npos)
        return Feedback::Message(TextEnum::WaitingRoom_PasswordWarnning);
    room->ChangeRoomOption(TextManager::CheckSpecialCharacter(title), password);
    // Cancel does no more than close, so the change just sent isn't taken back.
    Cancel();
}
