/*
 * Runs the life of one avatar: Add, Change and Remove put a routine in the queue, and OnFixedStep
 * advances it while the waiting room is shown. AddChar builds the avatar, waits until it has
 * loaded and then sets its place and height; ChangeChr dresses the same avatar anew, and Delete
 * clears the members so that the next AddChar can run. What CharMove and Ready hear is applied at
 * once, beside the queue. The avatar can go away during a wait, so AddChar and ChangeChr test
 * m_Info again before they use it.
 */
#include "room/users/char_waiting_room.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/effects/particle_ctrl.h"
#include "core/rules/custom_function_looks.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "requests/rooms/net_component_char_move.h"
#include "room/camera/taget_camera.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emote_reactions.h"
#include "room/slots/slot_ui_side.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"

REFLECT(Char_WaitingRoom, Component)

void Char_WaitingRoom::OnCreate() {
    EventHub::OnReady.Add(this, &Char_WaitingRoom::Ready);
    EventHub::OnRemoveUser.Add(this, &Char_WaitingRoom::Remove);
    Object().Add<EmoteReactions>();
}

void Char_WaitingRoom::OnFixedStep() {
    // The routines use Waitingroom_State::Inst() without a test, so none may start before it
    // exists.
    if (SceneManager::NowScene() == SCENE::WAITINGROOM && Waitingroom_State::Inst()) m_queue.Advance();
}

// On the floor, also under whoever stands higher.
void Char_WaitingRoom::OnLateFrame() {
    constexpr float OVER_THE_FLOOR = 0.02f;
    if (!m_shadow || !m_Obj) return;
    glm::vec3 place = m_Obj->Position();
    m_shadow->SetPosition({place.x, m_marker.y + OVER_THE_FLOOR, place.z});
}

void Char_WaitingRoom::OnDestroy() {
    SavePlayerPlace();
}

void Char_WaitingRoom::Init(Ref<SlotUI_Side> slotSide, Ref<SceneObject> pos, Ref<NetComponent_CharMove> netMove) {
    m_SlotSide = slotSide;
    m_NetMove = netMove;
    m_Pos = pos;
    // The new marker is stored first, since MoveToMarker reads it; the old one tells whether the
    // avatar still stands where it was put.
    glm::vec3 oldMarker = std::exchange(m_marker, pos->Position());
    if (m_Obj && IsAt(oldMarker)) MoveToMarker();
}

bool Char_WaitingRoom::IsAt(glm::vec3 place) const {
    constexpr float STEP = 0.1f;
    glm::vec3 way = m_Obj->Position() - place;
    // Height is left out, as shoes lift an avatar off its marker. An offset of 0.06 both ways
    // counts as there, at 0.085.
    return std::hypot(way.x, way.z) < STEP;
}

// Another stage has other markers, and newcomers will stand there. Whoever has walked stays where they are.
void Char_WaitingRoom::MoveToMarker() {
    m_Obj->SetPosition({m_marker.x, m_Obj->Position().y, m_marker.z});
    if (m_Player) m_NetMove->ReLoad(m_Obj->Position(), m_Obj->LocalEuler());
}

void Char_WaitingRoom::Add(User info) {
    if (ActionItemManager::Inst()) ActionItemManager::Inst()->AddChar(info->m_UID, info->m_FigureChar);
    // The copied pointer keeps the user's data alive until the routine's turn comes.
    m_queue.Add({this, [this, info] { return AddChar(info); }});
}

void Char_WaitingRoom::Change(User info) {
    if (ActionItemManager::Inst()) ActionItemManager::Inst()->ChargeChar(info->m_UID, info->m_FigureChar);
    m_queue.Add({this, [this, info] { return ChangeChr(info); }});
}

void Char_WaitingRoom::Remove(uint32_t uid) {
    if (ActionItemManager::Inst()) ActionItemManager::Inst()->RemoveChar(uid);
    // The uid is compared in Delete, not here, because an Add for the same user may still be
    // waiting in the queue.
    m_queue.Add({this, [this, uid] { return Delete(uid); }});
    FreePlayersSeats(uid);
    ForgetRider(uid);
    SavePlayerPlace();
}

bool Char_WaitingRoom::m_isComplete() const {
    return !m_queue.HasWaiting() && !(m_Info && m_Info->NowLoading());
}

void Char_WaitingRoom::ResetWalkingZone() {
    if (m_Ctrl) m_Ctrl->ResetWalkingZone();
}

// After a game or the shop the player is back on the same spot. A passenger's is taken: the ride's owner returns to it.
void Char_WaitingRoom::SavePlayerPlace() const {
    if (!m_Player || !m_Obj) return;
    // A passenger who got off counts as on the ride until they have gone 0.1 or more from where it
    // stood.
    bool isOnSomebodysRide = OnSeat(OWNER_SEAT) != 0 || (m_gotOffAt && IsAt(*m_gotOffAt));
    glm::vec3 place = isOnSomebodysRide ? m_marker : m_Obj->Position(), ahead = m_Ctrl->Ahead();
    PlayerPrefsManager::SetPlayerTransform(place.x, place.y, place.z, ahead.x, ahead.y, ahead.z);
}

// ---- Building

Routine Char_WaitingRoom::AddChar(User info) {
    // A taken place drops the newcomer for good, so the Remove of the old user has to be queued
    // before the Add.
    if (m_Obj || !m_Pos) co_return;
    MakeAvatar(info);
    AnnounceVip();
    ShowInSlotList(info);
    EventHub::DownloadMusic_Ani(m_UID, !info->m_isDownComplete);
    // ShowInSlotList must have run, as it sets m_Player.
    if (m_Player) TakeOverAsPlayer();

    while (m_Info && m_Info->NowLoading()) co_await NextFixedStep();
    if (!m_Info || !m_Pos) co_return;
    StandAtMarker();
    FinishDressing();
    if (!SceneManager::Inst()->Loading()) ShowVvipEffect();
}

void Char_WaitingRoom::MakeAvatar(User info) {
    constexpr glm::vec3 OVER_THE_FLOOR{0, 0.05f, 0};
    m_User = info;
    m_UID = info->m_UID;
    // Until loading ends, CharMove or TakeOverAsPlayer may raise this, and StandAtMarker then
    // leaves the position alone.
    m_isPlaced = false;
    m_Obj = Scene::Create(info->NickName(), Object());
    m_Obj->SetRotation(m_Pos->Rotation());
    m_Obj->SetPosition(m_Pos->Position() + OVER_THE_FLOOR);
    Waitingroom_State::Inst()->m_UserObj[m_UID] = m_Obj;
    m_shadow = Templates::Create("BIP/Shadow", m_Obj);

    m_Info = m_Obj->Add<CharInfo>();
    m_Info->SetCollder(true);
    m_Info->m_isWaitingroomChar = true;
    m_Ctrl = m_Obj->Add<CharCtrl>();
    CustomFunction::InputCharInfo(*m_Info, *info, true, !WaitingRoom_ObserverChar::IsNorMotionRoom());
    m_Info->m_SlotNum = info->m_SlotNum;
    m_Rnd = m_Info->GetCharRnd();
    m_Ani = m_Info->GetCharAni();
    m_Rnd->SetAngleCorrection();
}

void Char_WaitingRoom::AnnounceVip() const {
    if (m_Info->VipGrade == VIP_Grade::VVIP)
        EventHub::SystemMessage(TextManager::GetText(TextEnum::SystemMsg_EnterVvip, m_User->NickName()));
    if (m_Info->VipGrade == VIP_Grade::VIP)
        EventHub::SystemMessage(TextManager::GetText(TextEnum::SystemMsg_EnterVip, m_User->NickName()));
}

void Char_WaitingRoom::ShowVvipEffect() const {
    if (!m_Info || m_Info->VipGrade != VIP_Grade::VVIP) return;
    ParticleCtrl& effect = ParticleCtrl::Create(PARTICLE_TYPE::SuccessLove);
    effect.SenderHeight = effect.ReceiverHeight = m_Info->MaxHeight();
}

void Char_WaitingRoom::ShowInSlotList(const User& info) {
    m_Info->m_isMaster = info->m_isMaster;
    // A master's ready flag stays as it was.
    if (!info->m_isMaster) m_Info->m_isReady = info->m_isReady;
    m_SlotSide->SetSlot(info->m_SlotNum, info);
    m_Player = info->IsPlayer();
    if (m_Player) EventHub::Master(info->m_isMaster);
}

void Char_WaitingRoom::TakeOverAsPlayer() {
    m_Obj->GetOrAdd<TagetCamera>();
    glm::vec3 place = m_Obj->Position(), ahead{0};  // towards the camera, also where the marker has no direction
    // A fresh entry clears the flag and stands at the marker; when the avatar is built again
    // without it, the saved place and direction are used.
    if (!std::exchange(PlayerInfo::Inst()->m_isEnterRoom, false)) PlayerPrefsManager::GetPlayerTransform(place, ahead);
    m_NetMove->ReLoad(place, ahead);
    m_Ctrl->SetPos(place, ahead);
    m_isPlaced = true;
    EventHub::SetPlayer(m_Obj.Get());
}

void Char_WaitingRoom::StandAtMarker() {
    if (!m_isPlaced) m_Obj->SetPosition(m_Pos->Position());
    // This holds for a placed avatar too: its default height is the marker's even when it stands
    // elsewhere.
    m_Ctrl->SetHeightDefalut(m_Pos->Position().y);
}

void Char_WaitingRoom::FinishDressing() {
    m_Ctrl->ResetDefaultHeight();
    glm::vec3 place = m_Obj->Position();
    // With a ride ID of -1, or during a rare animation, the shoes count: a floor at 0 and shoes of
    // 0.1 give 0.1.
    if (m_Info->GetCurrentRideID() == -1 || m_Ani->isPlayRareAni) place.y += m_Info->ShoesHeight();
    m_Ctrl->SetHeightNow(place.y);

    float scale = m_Info->IsEventAcc(EVENT_TYPE_ACC::BIG) ? 1.5f : m_Info->IsEventAcc(EVENT_TYPE_ACC::SMALL) ? 0.5f : 1;
    Object().SetLocalScale(glm::vec3(scale));
    // The holder carries the scale and the avatar keeps 1, so the two don't multiply. When the
    // holder goes from 1 to 1.5, an avatar 2 away from it would end up at 3, which is why the
    // position is set again.
    m_Obj->SetLocalScale(glm::vec3(1));
    m_Obj->SetPosition(place);  // after the scaling, which would carry it off
    if (Waitingroom_State::Inst()->IsMaster()) EventHub::RefreshMaster();
}

// ---- Dressing anew

Routine Char_WaitingRoom::ChangeChr(User info) {
    if (!m_Info || m_UID != info->m_UID || !m_SlotSide) co_return;
    while (m_Ani && m_Ani->DualRideAniLoading) co_await EndOfFrame();
    if (!m_Info) co_return;
    m_User = info;
    m_Info->SetCollder(true);
    // Read before the new look goes in, as the comparison after loading needs the old state.
    bool wasTurned = m_Rnd->StartAngle() != 0;
    CustomFunction::InputCharInfo(*m_Info, *info, true, false);
    ShowInSlotList(info);

    while (m_Info && m_Info->NowLoading()) co_await NextFixedStep();
    if (!m_Info) co_return;
    // The ride's turn was undone with it, though a walk may have ended it before.
    if (wasTurned && m_Rnd->StartAngle() == 0) m_Ctrl->SetDir(m_Ctrl->Ahead());
    if (!WaitingRoom_ObserverChar::IsVipSlot(m_UID)) {
        if (m_Info->isFrontFixAcc) m_Ctrl->CheckFontFix();
        co_await NextFrame();
    }
    // The frame waited above may have taken the avatar away, and FinishDressing uses it unchecked.
    if (!m_Info) co_return;
    FinishDressing();
    co_await ShowChangeParticle(info);
    WaitingRoom_ObserverChar::Inst()->CharReflash(info->m_UID);
}

Routine Char_WaitingRoom::ShowChangeParticle(User info) {
    PARTICLE_TYPE type = info->GetParticleType();
    if (type == PARTICLE_TYPE::NONE) co_return;
    Ref<ParticleCtrl> effect = ParticleCtrl::Create(type);
    effect->CreateParticle(m_Rnd->m_BodyPos());
    // An effect that is gone counts as done, or the queue would be held up for good.
    co_await Until([effect] { return !effect || effect->isCreated; });
}

// ---- Taking away

Routine Char_WaitingRoom::Delete(uint32_t uid) {
    if (!m_User || uid != m_UID) co_return;
    m_SlotSide->EmptySlot(m_User->m_SlotNum);
    if (m_Info) co_await Dismount();

    Ref<Waitingroom_State> state = Waitingroom_State::Inst();
    // The user may have an avatar in another place by now.
    if (state->m_UserObj.get(uid) == m_Obj) state->m_UserObj.erase(uid);
    Scene::Destroy(m_Obj);
    // m_Obj at null frees the place for the next AddChar, and m_Info at null turns away late
    // server moves.
    m_Obj = nullptr, m_Info = nullptr, m_Ctrl = nullptr, m_Ani = nullptr, m_Rnd = nullptr, m_User = nullptr;
    m_Player = false;
    m_UID = 0;
    m_seats = {};
    if (state->IsMaster()) EventHub::RefreshMaster();
}

// ---- What the server says

// The player's own avatar stands where it was put: an echo of that may be late, when a ride has turned the avatar.
void Char_WaitingRoom::CharMove(int type, uint32_t uid, glm::vec3 pos, glm::vec3 dir, int64_t tick) {
    if (!m_Info || uid != m_UID || m_Player) return;
    // During these the avatar takes no position from the server, and m_isPlaced stays as it was.
    if (m_Ani->isGroupAnimationState || m_Info->Delivery || m_Info->IsRareAni()) return;
    using enum NetComponent_CharMove::Kind;
    // MOVE with a tick matches none of these branches and goes on to SetMove alone; with tick 0 it
    // stops at pos. EVERYBODY and PLACE set the position and, with a tick, walk on as well.
    if (type == EVERYBODY)
        m_Ctrl->MovePos(pos, dir, tick);
    else if (type == PLACE)
        m_Ctrl->SetPos(pos, dir, tick);
    else if (type != MOVE)
        return;
    else if (tick == 0)
        m_Ctrl->SetStop(pos);
    if (tick != 0) m_Ctrl->SetMove(dir);
    m_isPlaced = true;
}

void Char_WaitingRoom::Ready(uint32_t uid, bool isReady) {
    constexpr uint8_t HIGHEST_LEVEL = 15;
    if (!m_User || uid != m_UID) return;
    m_User->m_isReady = isReady;
    Ref<Waitingroom_State> state = Waitingroom_State::Inst();
    // The uid test above keeps the holders of other users from sending the request again.
    if (state->ReadyCount() == UserInfo_Room::SLOTS && state->IsMaster())
        NetworkManager::Inst()->RequestNotify(HIGHEST_LEVEL);
}
