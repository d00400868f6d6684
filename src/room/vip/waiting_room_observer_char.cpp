/*
 * Decides when the spectators of a premium room are seated and answers questions about them.
 * Initialize starts EnterVipRoom, which waits for the stage, takes its seats and at last sets
 * m_waitRoomStageID; from then on OnFrame advances the queue. Arrivals, departures and changed
 * looks only add entries, so they may come before the stage does. LeaveVipRoom gives players their
 * usual motions back and ends with Cleanup, which destroys the object; Inst makes a new one when
 * next asked.
 */
#include "room/vip/waiting_room_observer_char.h"

#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/stage/stage_loader.h"
#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/user_info_room.h"
#include "room/vip/vip_waiting_room.h"

REFLECT(WaitingRoom_ObserverChar, Component)

Ref<WaitingRoom_ObserverChar> WaitingRoom_ObserverChar::Inst() {
    // OnCreate of the new component sets m_Inst, which is then returned.
    if (!m_Inst) Scene::Create("WaitingRoom_ObserverChar").Add<WaitingRoom_ObserverChar>();
    return m_Inst;
}

void WaitingRoom_ObserverChar::OnCreate() {
    m_Inst = this;
    isPrevOption = PlayerInfo::Inst()->m_OnCharacterWaitingOnOff;
    EventHub::OnOptionPopup.Add(this, &WaitingRoom_ObserverChar::ChangeSlimeOption);
}

void WaitingRoom_ObserverChar::Cleanup() {
    // m_Inst is emptied first, so the static questions answer as in a usual room while the rest is
    // taken down.
    Ref<WaitingRoom_ObserverChar> seats = std::exchange(m_Inst, nullptr);
    if (!seats) return;
    seats->m_waitRoomStageID = 0;
    // The queue must stop before the avatars go, or a running entry could build another one.
    seats->m_QueueUpdate.Clear();
    seats->RemoveAll();
    Scene::Destroy(seats->Object());
}

void WaitingRoom_ObserverChar::OnFrame() {
    // On the way from one premium room to another the old ID is still set, so the running
    // co_Initialize has to hold the queue back as well.
    if (m_waitRoomStageID != 0 && !co_Initialize.IsRunning()) m_QueueUpdate.Advance();
}

// ---- Questions

bool WaitingRoom_ObserverChar::IsVipSlot(uint32_t uid) {
    return IsVipRoom() && Waitingroom_State::Inst() && Waitingroom_State::Inst()->IsObserverPlayer(uid);
}

bool WaitingRoom_ObserverChar::IsOpenCheck(uint32_t uid) {
    // m_Inst may be used here because IsVipRoom has just found it. The avatar counts too, since a
    // user who now plays keeps it until SeatOut has run.
    return IsVipRoom() && SceneManager::NowScene() == SCENE::WAITINGROOM &&
           (IsVipSlot(uid) || m_Inst->GetObserver(uid));
}

bool WaitingRoom_ObserverChar::CodiOutSlot() {
    return !IsVipSlot(PlayerInfo::Inst()->m_UID);
}

bool WaitingRoom_ObserverChar::CheckNorMotion(uint32_t stageID) {
    // A signed -1 that a caller casts arrives as 4294967295; casting it back catches it before the
    // lookup.
    std::shared_ptr<WR_INFO> room = int(stageID) == -1 ? nullptr : StageLoader::Inst()->GetWRInfo(stageID);
    return room && (!room->Animation_Idle.empty() || !room->Animation_Walk.empty());
}

bool WaitingRoom_ObserverChar::IsNorMotionRoom() {
    return !IsVipRoom() && CheckNorMotion(StageLoader::Inst()->GetNextWaitingRoom());
}

bool WaitingRoom_ObserverChar::IsVipNorMotionChange() const {
    return m_waitRoomStageID != 0 && SceneManager::NowScene() == SCENE::WAITINGROOM &&
           CheckNorMotion(uint32_t(StageLoader::Inst()->GetCurrentStage()));
}

bool WaitingRoom_ObserverChar::IsBeingSeated(uint32_t uid) {
    return IsVipRoom() && (m_Inst->isCharLoadUID == uid || m_Inst->IsCharLoading(uid));
}

bool WaitingRoom_ObserverChar::IsCharLoading(uint32_t uid) const {
    if (!StageLoader::Inst()->isLoad()) return true;
    Ref<CharInfo> avatar = GetObserver(uid);
    // Motions still loading count only for a spectator; for somebody who is leaving a seat the
    // avatar alone matters.
    return avatar && (avatar->NowLoading() || (IsVipSlot(uid) && avatar->GetCharAni()->isLoadingEmotion));
}

int WaitingRoom_ObserverChar::GetSlot(uint32_t uid) const {
    return m_ObserverCharData.contains(uid) ? m_ObserverCharData.at(uid).slot : -1;
}

Ref<CharInfo> WaitingRoom_ObserverChar::GetObserver(uint32_t uid) const {
    return m_ObserverCharData.contains(uid) ? m_ObserverCharData.at(uid).avatar : nullptr;
}

std::shared_ptr<VipSlotData> WaitingRoom_ObserverChar::GetAniData(int serverSlot) const {
    return size_t(serverSlot) < m_vipSlotData.size() ? m_vipSlotData[size_t(serverSlot)] : nullptr;
}

// ---- Another stage

void WaitingRoom_ObserverChar::Initialize(uint32_t waitRoomID) {
    // The call comes with every option, so an ID that is already wanted changes nothing and does
    // not restart a wait in progress.
    if (std::exchange(m_wantedStageID, waitRoomID) == waitRoomID) return;
    co_Initialize.Stop();
    if (waitRoomID != 0)
        co_Initialize = EnterVipRoom(waitRoomID);
    else
        LeaveVipRoom();
}

// A stage that never comes, or has no seats, leaves the room without seated spectators.
Routine WaitingRoom_ObserverChar::EnterVipRoom(uint32_t id) {
    Ref<StageLoader> stages = StageLoader::Inst();
    // This wait has no time limit; only another Initialize, or the end of this object, stops it.
    co_await Until([stages, id] {
        return stages->isLoad() && stages->GetCurrentStage() == int(id) && stages->m_Obj &&
               stages->m_Obj->Get<VipWaitingRoom>() && UserInfo_Room::Inst();
    });
    m_vipWaitingRoom = stages->m_Obj->Get<VipWaitingRoom>();
    m_vipSlotData = m_vipWaitingRoom->MakeSlotData();
    UserInfo_Room::Inst()->ResetWalkingZone();
    UserInfo_Room::Inst()->ResetPosition();
    // Set last, because it opens the queue and makes IsVipRoom true, and both need the seats to be
    // there.
    m_waitRoomStageID = id;
}

void WaitingRoom_ObserverChar::LeaveVipRoom() {
    // The former ID is kept to tell whether that stage gave players idles or a walk of its own,
    // which they must now give up.
    uint32_t formerID = std::exchange(m_waitRoomStageID, 0);
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (room && CheckNorMotion(formerID))
        for (Ref<CharInfo> avatar : room->GetNotObserverInfo()) {
            Waitingroom_State::User user = avatar ? room->GetUserInfo(avatar->m_UID()) : nullptr;
            if (user && !CheckDualRide(user->m_UID)) avatar->SetEquip(user->m_FigureChar, false, true);
        }
    // This destroys the component itself, so nothing may use its members afterwards.
    Cleanup();
}

// Riders get their motions by being put on their ride again.
bool WaitingRoom_ObserverChar::CheckDualRide(uint32_t uid) {
    Ref<UserInfo_Room> users = UserInfo_Room::Inst();
    Ref<Char_WaitingRoom> holder = users ? users->GetWaitingRoom(uid) : nullptr;
    if (!holder) return false;
    uint32_t master = holder->OnSeat(Char_WaitingRoom::OWNER_SEAT);
    // A passenger finds the owner on OWNER_SEAT; an owner finds 0 there and uses their own holder.
    // If 7 rides with 5, a call for 7 searches the seats of 5 until it meets 7, while a call for 5
    // takes the first passenger it meets.
    Ref<Char_WaitingRoom> owner = master != 0 ? users->GetWaitingRoom(master) : holder;
    if (!owner) return false;
    for (uint32_t seat = Char_WaitingRoom::FIRST_PASSENGER_SEAT; seat <= Char_WaitingRoom::LAST_SEAT; ++seat) {
        uint32_t rider = owner->OnSeat(seat);
        if (rider == 0 || (master != 0 && rider != uid)) continue;
        users->ReEquipDualRide(owner->m_UID, rider, seat);
        return true;
    }
    return false;
}

// ---- What there is to do

void WaitingRoom_ObserverChar::SeatEverybody() {
    // The running entry must end before its avatar is destroyed. It then never reaches its own
    // last lines, so what they would have reset is reset here.
    m_QueueUpdate.Clear();
    RemoveAll();
    isCharLoadUID = 0;
    m_isPlayerLoading = false;
    Waitingroom_State& room = *Waitingroom_State::Inst();
    for (const auto& [uid, user] : room.m_ObserverDic) SpectatorCame(uid);
    // Players need new motions only if this stage, or the waiting room that comes next, has idles
    // or a walk of its own.
    if (!CheckNorMotion(m_waitRoomStageID) && !CheckNorMotion(StageLoader::Inst()->GetNextWaitingRoom())) return;
    for (const auto& [uid, user] : room.m_UserDic)
        if (!user->m_isObserver) m_QueueUpdate.Add({this, [this, player = uid] { return Redress(player); }});
}

void WaitingRoom_ObserverChar::SpectatorCame(uint32_t uid) {
    // Only the ID is kept; SeatIn looks the user up when its turn comes, so it sees the slot of
    // that moment.
    m_QueueUpdate.Add({this, [this, uid] { return SeatIn(uid); }});
}

void WaitingRoom_ObserverChar::SpectatorLeft(uint32_t uid) {
    m_QueueUpdate.Add({this, [this, uid] { return SeatOut(uid); }});
}

void WaitingRoom_ObserverChar::CharReflash(uint32_t uid) {
    // The entry changes nothing itself; it holds later ones back until the avatar has loaded its
    // new look.
    if (IsVipRoom()) m_QueueUpdate.Add({this, [this, uid] { return AwaitAvatar(uid); }});
}

// Avatars become slimes, or slimes avatars.
void WaitingRoom_ObserverChar::ChangeSlimeOption(bool isOpen) {
    bool showsAvatars = PlayerInfo::Inst()->m_OnCharacterWaitingOnOff;
    // The exchange comes first, so the setting is recorded even when the popup is just opening and
    // nothing is rebuilt.
    if (std::exchange(isPrevOption, showsAvatars) == showsAvatars || isOpen) return;
    for (const auto& [uid, seated] : m_ObserverCharData) {
        // StopProps needs the recorded slot, so it has to come before RemoveAll. SpectatorCame
        // only queues, which leaves the map unchanged during the loop.
        StopProps(uid);
        SpectatorCame(uid);
    }
    RemoveAll();
}
