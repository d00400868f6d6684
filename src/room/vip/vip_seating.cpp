/*
 * Carries out the entries of the seating queue, each a routine that runs alone. SeatIn waits until
 * avatar and props are at rest, builds the avatar anew and gives it the motions of its seat;
 * SeatOut stops the props and takes the avatar away; Redress renews a player's body. They share
 * m_ObserverCharData, which keeps slot and avatar by user ID. The waits for loading and props give
 * up after LONGEST_WAIT, so one stuck avatar delays the queue but does not block it.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/body/slime.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/render_target.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/template/templates.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/vip_waiting_room.h"
#include "room/vip/waiting_room_observer_char.h"

static bool ShowsSlimes() {
    return !PlayerInfo::Inst()->m_OnCharacterWaitingOnOff;
}

// ---- The entries of the queue

Routine WaitingRoom_ObserverChar::AwaitAvatar(uint32_t uid) {
    // IsCharLoading also answers true while the stage loads, so this waits for the stage even if
    // the user has no avatar yet.
    co_await Within(LONGEST_WAIT, [this, uid] { return !IsCharLoading(uid); });
}

Routine WaitingRoom_ObserverChar::AwaitProps(int slot) {
    co_await Within(LONGEST_WAIT, [this, slot] { return !m_vipWaitingRoom || !m_vipWaitingRoom->IsPlayEffect(slot); });
}

Routine WaitingRoom_ObserverChar::SeatIn(uint32_t uid) {
    co_await AwaitAvatar(uid);
    // Looked up only after the wait, because the user may have left or changed slot meanwhile;
    // without a user or a matching seat nothing is built.
    Waitingroom_State::User user = Waitingroom_State::Inst()->GetObserverInfo(uid);
    std::shared_ptr<VipSlotData> seat = user ? GetAniData(user->m_SlotNum) : nullptr;
    if (seat) {
        isCharLoadUID = uid;
        StopProps(uid);
        co_await AwaitProps(seat->ServerSlot);
        co_await BuildOnSeat(user, seat);
        isCharLoadUID = 0;
    }
    // The local player's flag has to be cleared even when no seat was found, or the change between
    // playing and watching would never end.
    if (uid != PlayerInfo::Inst()->m_UID) co_return;
    if (seat) co_await AwaitProps(seat->ServerSlot);
    co_await Seconds(0.3);
    m_isPlayerLoading = false;
}

// The avatar may be taken away at any of the waits, when the player switches avatars off or on.
Routine WaitingRoom_ObserverChar::BuildOnSeat(std::shared_ptr<UserInfo> user, std::shared_ptr<VipSlotData> seat) {
    Ref<CharInfo> avatar = CreateChar(*user);
    co_await NextFrame();
    // A timeout and a destroyed avatar both end the seating here.
    if (!co_await Within(LONGEST_WAIT, [avatar] { return !avatar || !avatar->NowLoading(); }) || !avatar) co_return;
    Ref<CharAni> ani = avatar->GetCharAni();
    ani->SetFigure(avatar->m_Figure);
    if (!ShowsSlimes()) {
        CustomFunction::ChangeLayerAll(avatar->Object(), GameLayers::HIDDEN);  // until its first motion
        AddFilter(*avatar, *seat);
    }
    ani->SetVIPEmotionInfo(seat->GetAniType(), {this, &WaitingRoom_ObserverChar::OnNext}, true);
    co_await Within(LONGEST_WAIT, [ani] { return !ani || (ani->IsLoadVipAnimation && ani->CheckSetVip()); });
    // Only a destroyed avatar ends it here; after a mere timeout the motions are set all the same.
    if (!ani) co_return;
    Ref<CharCtrl> ctrl = avatar->Object().Get<CharCtrl>();
    ctrl->CompulsionStop();
    ctrl->SetVIPEmotion(seat->GetAniID(user->Figure()), {});
    co_await Within(LONGEST_WAIT, [ani] { return !ani || ani->m_isVipEmotionFirstLoad; });
}

// Only the user's own seat is freed; most who come as players never had one.
Routine WaitingRoom_ObserverChar::SeatOut(uint32_t uid) {
    if (int slot = GetSlot(uid); slot >= 0) {
        StopProps(uid);
        co_await AwaitProps(slot);
        RemoveChar(uid);
    }
    if (uid != PlayerInfo::Inst()->m_UID) co_return;
    co_await Seconds(0.1);
    m_isPlayerLoading = false;
}

// A player takes the idles and the walk of the new stage.
Routine WaitingRoom_ObserverChar::Redress(uint32_t uid) {
    Ref<CharInfo> avatar = Waitingroom_State::Inst()->GetCharInfo(uid);
    co_await Within(LONGEST_WAIT, [avatar] { return !avatar || !avatar->NowLoading(); });
    // CheckDualRide has already put a rider back on the ride when it returns true, so the body is
    // reset only for those on foot.
    if (avatar && !CheckDualRide(uid)) avatar->ResetBody(true);
}

// ---- Avatars and props

Ref<CharInfo> WaitingRoom_ObserverChar::CreateChar(const UserInfo& info) {
    // Whatever avatar the user still has goes first, so that a user never has two.
    RemoveChar(info.m_UID);
    SceneObject& object = Scene::Create(info.NickName());
    CharInfo& avatar = object.Add<CharInfo>();
    object.Add<CharCtrl>();
    avatar.m_SlotNum = info.m_SlotNum;
    avatar.GetCharRnd()->SetSlotNumber(info.m_SlotNum);
    avatar.GetCharRnd()->BipObjCheck_Ride(false);
    // Recorded before it is dressed, so that GetObserver and RemoveChar find the avatar while it
    // is still loading.
    m_ObserverCharData[info.m_UID] = {info.m_SlotNum, avatar};
    if (ShowsSlimes()) {
        avatar.SetUID(info.m_UID);
        object.SetLocalEuler({0, 180, 0});  // as it will sit
        PutSlimeOn(avatar, info.Gender);
    } else {
        CustomFunction::InputCharInfo(avatar, info, true, false);
    }
    return avatar;
}

// The avatar's animation puts its face on the one layer that this camera draws.
void WaitingRoom_ObserverChar::AddFilter(CharInfo& avatar, const VipSlotData& seat) {
    constexpr int FACE_PIXELS = 200, FACE_LAYERS = 6;
    Ref<SceneObject> head = avatar.Object().FindDeep("Bip01 Head");
    if (seat.filter != VipRoomFilter::FACE_TEXTURE || !head || !seat.trans || !seat.m_renderMat || !m_vipWaitingRoom)
        return;
    // The check above guarantees a filter: VipWaitingRoom adds one to each seat that has trans and
    // a kind other than NONE. The filter hides the screen once this avatar is gone.
    m_vipWaitingRoom->FilterOf(seat.ServerSlot)->m_charocj = avatar.Object();
    Ref<Camera> camera = Templates::Create("Camera/WaitringRoom_VipFaceCamera", head)->GetInChildren<Camera>();
    camera->SetTarget(std::make_shared<RenderTarget>(FACE_PIXELS, FACE_PIXELS));
    // Slots 0 to 5 give players 1 to 6, then it starts over: slot 7 gives 7 % 6 + 1 = 2, the same
    // layer as slot 1.
    camera->SetLayerMask(1u << GameLayers::Player(seat.ServerSlot % FACE_LAYERS + 1));
    seat.m_renderMat->SetActive(true);
    seat.m_renderMat->Get<MeshRenderer>()->OwnMaterial()->SetMainTexture(camera->Target()->Picture());
}

void WaitingRoom_ObserverChar::OnNext(int slot, int aniID) {
    if (m_vipWaitingRoom) m_vipWaitingRoom->SlotAnimation(slot, aniID);
}

void WaitingRoom_ObserverChar::StopProps(uint32_t uid) {
    // The slot is the one recorded when the avatar was built, not the user's present one, so after
    // a change of seat the props of the old seat stop.
    int slot = GetSlot(uid);
    if (slot < 0) return;
    EventHub::StopSlotAnimation(uid, uint8_t(slot));
    if (m_vipWaitingRoom) m_vipWaitingRoom->StopAnimation(slot);
}

void WaitingRoom_ObserverChar::RemoveChar(uint32_t uid) {
    // The avatar may be gone already; the entry is erased either way, and the loop in RemoveAll
    // relies on that to end.
    if (Ref<CharInfo> avatar = GetObserver(uid)) Scene::Destroy(avatar->Object());
    m_ObserverCharData.erase(uid);
    m_defaultPos.erase(uid);
}

void WaitingRoom_ObserverChar::RemoveAll() {
    while (!m_ObserverCharData.empty()) RemoveChar(m_ObserverCharData.begin()->first);
}
