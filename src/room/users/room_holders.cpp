/*
 * Creates one holder per room slot, sets it at its stage marker and answers questions about the
 * avatars in them. Lookups by UID go through the user's record to its slot and from there to the
 * holder, so a user without a valid slot yields nothing. Movement notices go out to the holders,
 * while the local player's own steps leave through m_NetMove, or as events when they are an
 * observer.
 */
#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation.h"
#include "requests/rooms/net_component_char_move.h"
#include "room/slots/slot_ui_side.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"

void UserInfo_Room::StartRnd() {
    m_SlotSide = SlotUI_Side::Inst();
    for (size_t slot = 0; slot < SLOTS; ++slot) {
        m_Char_WR[slot] = Scene::Create(fmt::format("Char {}", slot)).Add<Char_WaitingRoom>();
        SceneManager::Inst()->GameObject_AddScene(m_Char_WR[slot]->Object());
    }
    // Comes after the loop, since it calls into the holders that the loop has just put in the
    // array.
    PlaceHolders();
}

void UserInfo_Room::PlaceHolders() {
    Ref<SceneObject> markers = StageLoader::Inst()->m_Dummy;
    // Slots beyond the stage's markers keep their holder but get no Init here: with 6 markers,
    // only slots 0 to 5 are set up.
    for (size_t slot = 0; slot < SLOTS; ++slot)
        if (markers && slot < markers->ChildCount())
            m_Char_WR[slot]->Init(m_SlotSide, markers->Child(slot), m_NetMove.get());
}

void UserInfo_Room::ResetWalkingZone() {
    for (Ref<Char_WaitingRoom> holder : m_Char_WR) holder->ResetWalkingZone();
    PlaceHolders();
}

void UserInfo_Room::ResetPosition() {
    for (Ref<Char_WaitingRoom> holder : m_Char_WR)
        if (holder->m_Ctrl) holder->m_Ctrl->CheckArea();
}

Ref<Char_WaitingRoom> UserInfo_Room::GetWaitingRoom(uint32_t uid) const {
    User user = GetUserInfo(uid);
    // The cast turns a negative slot number into a huge one, so a single comparison refuses both
    // ends.
    return user && size_t(user->m_SlotNum) < SLOTS ? m_Char_WR[size_t(user->m_SlotNum)] : nullptr;
}

Ref<SceneObject> UserInfo_Room::GetObject(uint32_t uid) const {
    // For a moment the holder may still show whoever had the slot before.
    Ref<Char_WaitingRoom> holder = GetWaitingRoom(uid);
    return holder && holder->m_UID == uid ? holder->m_Obj : nullptr;
}

Ref<CharAni> UserInfo_Room::GetCharAni(int slot) const {
    return size_t(slot) < SLOTS ? m_Char_WR[size_t(slot)]->m_Ani : nullptr;
}

Ref<CharCtrl> UserInfo_Room::GetPlayerCtrl() const {
    for (Ref<Char_WaitingRoom> holder : m_Char_WR)
        if (holder->m_Player) return holder->m_Ctrl;
    return nullptr;
}

bool UserInfo_Room::IsCharacterLoaded(uint32_t uid) const {
    return GetObject(uid) != nullptr;
}

bool UserInfo_Room::IsLoadingComplete() const {
    return std::ranges::all_of(m_Char_WR, [](Ref<Char_WaitingRoom> holder) { return holder->m_isComplete(); });
}

bool UserInfo_Room::OwnLoadingComplete() const {
    // Holders of others pass at once, so this is also true while no holder has the player's
    // avatar.
    return std::ranges::all_of(
        m_Char_WR, [](Ref<Char_WaitingRoom> holder) { return !holder->m_Player || holder->m_isComplete(); });
}

bool UserInfo_Room::CheckAniChange(uint32_t uid) const {
    // The loaded check comes first: it proves that the user has a holder, which the second half
    // dereferences.
    return IsCharacterLoaded(uid) && GetWaitingRoom(uid)->m_Ani->m_nowChangingAnimation;
}

bool UserInfo_Room::CheckAniChange(const std::vector<uint32_t>& uids) const {
    return std::ranges::any_of(uids, [this](uint32_t uid) { return CheckAniChange(uid); });
}

void UserInfo_Room::ShowVvipEffect() {
    for (Ref<Char_WaitingRoom> holder : m_Char_WR) holder->ShowVvipEffect();
}

void UserInfo_Room::SetVIP() {
    WaitingRoom_ObserverChar::Inst()->SeatEverybody();
}

void UserInfo_Room::ClearVIPSlot(uint32_t uid, int seat) {
    const auto& animations = StageLoader::Inst()->VIPSlotAnimation;
    // A user who is gone, a seat out of range or a seat without an animation leaves everything as
    // it is.
    if (GetUserInfo(uid) && size_t(seat) < animations.size() && animations[size_t(seat)])
        animations[size_t(seat)]->SetPlayTime(0);
}

// ---- Moves

void UserInfo_Room::CharMove(int type, uint32_t uid, glm::vec3 position, glm::vec3 direction, int64_t tick) {
    for (Ref<Char_WaitingRoom> holder : m_Char_WR) holder->CharMove(type, uid, position, direction, tick);
}

void UserInfo_Room::PlayerInfoMove(glm::vec3 position, glm::vec3 direction) {
    // For an observer only the direction is passed on, as an event; nothing goes to m_NetMove.
    if (m_state->IsPlayerObserver()) return EventHub::PlayerObserverMove(direction);
    m_NetMove->SetMove(NetComponent_CharMove::MOVE, position, direction);
}

void UserInfo_Room::PlayerStop() {
    if (m_state->IsPlayerObserver()) return EventHub::PlayerObserverMoveStop();
    // Without a holder marked as the player's there is no position to report, and no stop is sent.
    if (Ref<CharCtrl> avatar = GetPlayerCtrl())
        m_NetMove->SetStop(NetComponent_CharMove::MOVE, avatar->Object().Position(), avatar->Heading());
}
