/*
 * Shows the event of a punching room and lets the player guess its code, one request at a time.
 * OnStart asks for the event and ChallengeEvent sends a guess; both answers come back through
 * ReceiveResultPacket, which hands them to ShowEvent or TakeVerdict. A verdict either closes the
 * popup, by way of the room or of a message, or adds a hint and starts a wait. The wait and the
 * count of misses live in PlayerInfo under the room's number, not in the popup.
 */
#include "lobby/rooms/room_punching_guest.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/rooms/code_wheel.h"
#include "lobby/rooms/prize_view.h"
#include "lobby/rooms/room_entry.h"
#include "platform/ui/label.h"
#include "platform/ui/text_list.h"
#include "requests/feedback.h"
#include "requests/rooms/net_component_room_punching.h"

REFLECT(RoomPunchingGuest, Popup_Base,
        FIELDS(Prize, Wheels, TitleLabel, ChallengeCostLabel, CooltimeCountLabel, HintLog, ChallengeButton,
               CooltimeButton),
        METHODS(ChallengeEvent, Close))

void RoomPunchingGuest::Close() {
    CloseAs(UITYPE::ROOM_PUNCHING_GUEST);
}

static NetComponent_RoomPunching& PunchingRequest() {
    return *PlayerInfo::Inst()->m_RoomPunching;
}

static void RefetchMoney() {
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
}

// The listener is added before the request goes out, so the answer finds it. The room's number is
// copied once, and every later step uses that copy.
void RoomPunchingGuest::OnStart() {
    ListenToClosing();
    PunchingRequest().ResultCallback.Add(this, &RoomPunchingGuest::ReceiveResultPacket);
    m_roomNumber = PlayerPrefsManager::GetRoomNumber();
    PunchingRequest().RequestEventInformation(m_roomNumber);
    m_sending = Send();
}

void RoomPunchingGuest::ChallengeEvent() {
    // The opening request and each guess share m_sending, so a press does nothing until the last
    // answer is in. This keeps m_password equal to the guess that was sent, which AddHint and
    // EnterRoom read when the verdict comes.
    if (m_sending.IsRunning()) return;
    m_password = Wheels->Code();
    PunchingRequest().RequestEventChallenge(m_roomNumber, m_password);
    m_sending = Send();
}

Routine RoomPunchingGuest::Send() {
    Busy busy = Busy::Spinner();
    if (!co_await PunchingRequest().WaitComplete()) Close();
}

// An answer that comes twice must not count as a second guess.
void RoomPunchingGuest::ReceiveResultPacket(uint8_t kind, Packet& packet) {
    if (PunchingRequest().Complete) return;
    if (kind == NetComponent_RoomPunching::INFORMATION) ShowEvent(packet);
    if (kind == NetComponent_RoomPunching::CHALLENGE) TakeVerdict(packet);
}

void RoomPunchingGuest::CloseWith(TextEnum message, int result) {
    Feedback::Message(TextManager::GetText(message, result));
    Close();
}

void RoomPunchingGuest::ShowEvent(Packet& packet) {
    if (int result = packet.ReadAsByte(); result != 1) return CloseWith(TextEnum::End_Event, result);
    // A field that isn't shown is still read, as the title comes after it. For the same reason the
    // period is read below even when the item is unknown.
    packet.ReadAsUInt32();
    TitleLabel->SetText(TextManager::GetText(TextEnum::RoomPunching_Title, packet.ReadAsString(60)));
    auto table = TABLE_TYPE(packet.ReadAsByte());
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(table, packet.ReadAsInt32());
    auto period = DAY(packet.ReadAsByte());
    if (item) Prize->Show(*item, Helper::GetRealPrice(*item, period));
    ChallengeCostLabel->SetText(std::to_string(packet.ReadAsUInt32()));
    CheckCooltime();
}

void RoomPunchingGuest::TakeVerdict(Packet& packet) {
    // The numbers run from 1 to 4. A result outside them ends like OVER, with the message that the
    // event has ended, but leaves the count of misses alone, as NO_BEAT does.
    enum { RIGHT = 1, WRONG, NO_BEAT, OVER };
    int result = packet.ReadAsByte();
    if (result == WRONG) return AddHint(packet);
    if (result == RIGHT || result == OVER) PlayerInfo::Inst()->InitRoomPunchingCount(m_roomNumber);
    if (result == RIGHT) return EnterRoom();
    CloseWith(result == NO_BEAT ? TextEnum::Trade_Error_NotEnoughBeat : TextEnum::End_Event, result);
}

void RoomPunchingGuest::EnterRoom() {
    RefetchMoney();
    RoomEntry::Enter({m_roomNumber, m_password});
    RefetchMoney();
    Close();
}

void RoomPunchingGuest::AddHint(Packet& packet) {
    // Each digit counts for a quarter: 3 present and 1 in its place are told as 75 and 25. The two
    // bytes must be read in this order.
    constexpr int PERCENT_OF_A_DIGIT = 25;
    int present = packet.ReadAsByte() * PERCENT_OF_A_DIGIT, placed = packet.ReadAsByte() * PERCENT_OF_A_DIGIT;
    m_hints.insert(0, TextManager::GetText(TextEnum::RoomPunching_Hint, m_password, present, placed) + "\n");
    HintLog->Clear();
    HintLog->Add(m_hints);
    HintLog->SetScrollValue(0);
    RefetchMoney();
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    PlayerInfo& player = *PlayerInfo::Inst();
    // The wait is set from the number of misses, this one included, and before CheckCooltime,
    // which would otherwise find none and show the button again.
    player.SetRoomPunchingDelay(m_roomNumber, player.GetRoomPunchingCount(m_roomNumber) + 1);
    CheckCooltime();
}

// Asks for the rest of the wait anew in each frame. It is rounded up, so 0.2 still shows as 1 and
// a locked button never shows 0. Without a wait the button appears at once.
Routine RoomPunchingGuest::CheckCooltime() {
    auto delay = [this] { return PlayerInfo::Inst()->GetRoomPunchingDelay(m_roomNumber); };
    while (delay() > 0) {
        ShowButton(false);
        CooltimeCountLabel->SetText(std::to_string(int(std::ceil(delay()))));
        co_await EndOfFrame();
    }
    ShowButton(true);
}

void RoomPunchingGuest::ShowButton(bool mayGuess) {
    ChallengeButton->SetActive(mayGuess);
    CooltimeButton->SetActive(!mayGuess);
}
