/*
 * Shows the room's spectators in rows by slot, and sends the commands to lock a slot or kick its
 * spectator. The list numbers its rows once and then hands them their states and spectators; a row
 * draws itself from m_NowState and m_UID. Touches on a row go up to the list, which moves the
 * focus and tells the window whom to show. Changes of slots, of the master and of downloads arrive
 * through EventHub.
 */
#include "room/spectators/observer_list.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/rooms/net_component_waiting_room_slot.h"
#include "room/menu/button_pictures.h"
#include "room/slots/player_slot_down_icon.h"
#include "room/spectators/observer_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/waiting_room_observer_char.h"

REFLECT(ObserverList, Component, FIELDS(m_Focus))
REFLECT(ObserverListItem, Component, FIELDS(m_NameLabel, m_Gender, m_SlotBG, m_Down, m_KickButton),
        METHODS(OnClick, KickButton))

using SpectatorPictures = ResourcesFileDefine::Observer;

// ---- The list

void ObserverList::OnCreate() {
    m_ItemList = Object().GetAllInChildren<ObserverListItem>(true);
    // The numbers follow the order in which the rows are found, and that order ties a row to its
    // slot from here on.
    for (size_t slot = 0; slot < m_ItemList.size(); ++slot) m_ItemList[slot]->SlotNum = int(slot);
    EventHub::OnChangeSlot.Add(this, &ObserverList::OnChangeSlot);
}

Ref<ObserverListItem> ObserverList::Row(int slot) const {
    // A negative slot becomes a huge size_t, so one comparison turns away both ends. Callers have
    // to expect null.
    return size_t(slot) < m_ItemList.size() ? m_ItemList[size_t(slot)] : nullptr;
}

void ObserverList::SetState(const std::vector<SlotState>& states) {
    for (size_t slot = 0; slot < std::min(states.size(), m_ItemList.size()); ++slot)
        m_ItemList[slot]->SetState(states[slot]);
}

void ObserverList::SetInfo(Spectators spectators) {
    // The map is kept, since Focus looks up the selected spectator in it later. Rows get a bare
    // pointer that they use during Show and don't store.
    m_InfoDic = std::move(spectators);
    for (Ref<ObserverListItem> row : m_ItemList) {
        auto spectator = m_InfoDic.find(row->SlotNum);
        row->Show(spectator == m_InfoDic.end() ? nullptr : spectator->second.get());
    }
}

// A slot without a row leaves the marker where it was. A slot without a spectator clears the
// avatar in the window.
void ObserverList::Focus(int slot) {
    if (Ref<ObserverListItem> row = Row(slot)) {
        m_Focus->SetParent(row->Object(), false);
        m_Focus->SetLocalPosition({0, 0, 0});
    }
    Ref<ObserverUI> window = Object().GetInParents<ObserverUI>(true);
    if (m_InfoDic.contains(slot))
        window->SelectChar(m_InfoDic.at(slot));
    else
        window->RemoveChar();
}

void ObserverList::Lock(bool isLock, int slot) {
    PlayerInfo::Inst()->SlotLock_Observer(isLock, slot).Holding(Busy::NoTouch());
}

void ObserverList::Kick(int slot) {
    PlayerInfo::Inst()->KickUser_Observer(slot).Holding(Busy::NoTouch());
}

void ObserverList::OnChangeSlot(int type, int slotNumber, ENTER_TYPE enterType) {
    using Change = NetComponent_WaitingRoomSlot;
    // A kicked slot ends up open, like an unlocked one. Other types of change leave the row as it
    // is.
    Ref<ObserverListItem> row = Row(slotNumber);
    if (!row || enterType != ENTER_TYPE::OBSERVER) return;
    if (type == Change::CLOSE) row->SetState(SlotState::Close);
    if (type == Change::OPEN || type == Change::KICK) row->SetState(SlotState::Open);
}

// ---- A row

void ObserverListItem::OnCreate() {
    EventHub::OnRefreshMaster.Add(this, &ObserverListItem::ChangeKickButton);
    EventHub::OnDownloadMusic_Ani.Add(this, &ObserverListItem::DownloadMusic_Ani);
}

// The button that locks a free slot sends its spectator out, without a question.
void ObserverListItem::Show(const UserInfo* spectator) {
    // The row is emptied first, so nothing of the former spectator stays behind. Comparing the UID
    // across both steps finds a real change: 7 to 9 or 7 to 0 counts, 7 to 7 doesn't, though the
    // row was 0 in between.
    uint32_t before = m_UID;
    Empty();
    if (spectator) SetInfo(*spectator);
    if (m_UID != before) TouchBox::ShowOther(m_KickButton->Object());
}

void ObserverListItem::SetInfo(const UserInfo& spectator) {
    bool isMale = spectator.Gender == GENDER::MALE;
    m_UID = spectator.m_UID;
    m_Down->SetUID(m_UID);
    m_NameLabel->SetText(spectator.NickName());
    m_Gender->SetSpriteName(spectator.m_isMaster ? SpectatorPictures::Gender_Master
                            : isMale             ? SpectatorPictures::Gender_Male
                                                 : SpectatorPictures::Gender_Female);
    // Empty has hidden the icon just before, so a spectator whose download is complete needs no
    // call.
    if (!spectator.m_isDownComplete) m_Down->DownStart();
    SetState(isMale ? SlotState::Male : SlotState::Female);
}

void ObserverListItem::Empty() {
    m_UID = 0;
    m_Down->SetUID(0);
    m_Down->Hide();
    m_NameLabel->SetText("");
    m_Gender->SetSpriteName(SpectatorPictures::Gender_Empty);
    // A closed slot stays closed; Male and Female give way to Open.
    SetState(m_NowState == SlotState::Close ? SlotState::Close : SlotState::Open);
}

void ObserverListItem::SetState(SlotState state) {
    m_NowState = state;
    ChangeKickButton();
}

void ObserverListItem::ChangeKickButton() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    bool isClosed = m_NowState == SlotState::Close;
    // Everybody sees the lock on a free slot, but the button on a taken one is for the master. The
    // room may not be there yet, or no longer, when this runs.
    m_KickButton->Object().SetActive(IsFree() || (room && room->IsMaster()));
    SetButtonPictures(*m_KickButton, !IsFree()  ? SpectatorPictures::KickButton
                                     : isClosed ? SpectatorPictures::UnLockButton
                                                : SpectatorPictures::LockButton);
    if (IsFree())
        m_SlotBG->SetSpriteName(isClosed ? SpectatorPictures::ObserverLock : SpectatorPictures::ObserverUnlock);
}

void ObserverListItem::OnClick() {
    Object().GetInParents<ObserverList>()->Focus(SlotNum);
}

void ObserverListItem::KickButton() {
    Waitingroom_State& room = *Waitingroom_State::Inst();
    if (!room.IsMaster()) return;
    Ref<ObserverList> list = Object().GetInParents<ObserverList>();
    // The kick comes before the question of the mode, so ROOM_PUNCHING forbids locking but not
    // kicking. The player can't kick themselves, nor somebody who is just being seated. On a free
    // slot the button toggles: Open asks for the lock, Close for its removal.
    if (!IsFree()) {
        if (m_UID != PlayerInfo::Inst()->m_UID && !WaitingRoom_ObserverChar::IsBeingSeated(m_UID)) list->Kick(SlotNum);
    } else if (room.m_SelectMode() == GAMEMODE::ROOM_PUNCHING) {
        UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseAtEvent);
    } else {
        list->Lock(m_NowState == SlotState::Open, SlotNum);
    }
}

void ObserverListItem::DownloadMusic_Ani(uint32_t uid, bool isStart) {
    // Free rows have the UID 0, so without the first test a message for 0 would reach them all.
    if (uid != 0 && uid == m_UID) isStart ? m_Down->DownStart() : m_Down->DownEnd();
}
