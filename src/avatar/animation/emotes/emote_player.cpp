/*
 * Plays one emote at a time on an avatar, from loading to clearing up. Start replaces what was
 * running and launches Run, which loads clip and props, waits for a couple's object or a group,
 * starts the motion and sets a timer. m_phase tells how far it has come, and decides whether
 * idling may cut it off and whether there is anything to undo. End, Abort and Replace all go
 * through ClearUp, which empties m_emote, so whatever they need from it must be read before. End
 * also starts the idle motion, carries out the stored wishes and announces the end.
 */
#include "avatar/animation/emotes/emote_player.h"

#include "app/scene_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/clip_slots.h"
#include "avatar/animation/controllers/controller_builder.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/animation/couples/couple_pose.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/emotes/ride_rule.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/rides/room_avatars.h"
#include "core/rules/custom_function_looks.h"
#include "core/waiting/touch_pause.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"
#include "play/row/mode_row.h"
#include "room/camera/taget_camera.h"
#include "room/emotes/emotion_manager.h"
#include "social/chat_types.h"

// CallLater is given these two by name, so a renamed method needs its string in ScheduleEnd or
// WatchPet changed too.
REFLECT(EmotePlayer, AnimationPart, METHODS(End, KeepPose))

static constexpr char EmoteSlot[] = "Emotion";

bool EmotePlayer::IsLocalPlayer() const {
    return Info().m_Player;
}

// No emote lasts as long as the pause, but a download may take minutes.
void EmotePlayer::HoldTouch() {
    // The old pause goes first, so a second call starts a fresh one; with no emote running, the
    // call merely releases the touch.
    m_touchPause.Stop();
    if (m_phase != Phase::None) m_touchPause = PauseTouches(*this);
}

// ---- Starting

void EmotePlayer::Start(Emote emote) {
    // With nothing to play, the request still counts as an emote that ended at once: the old one
    // is cleared, the avatar idles and listeners are told.
    if (!emote.row) {
        Replace({});
        return End();
    }
    Replace(std::move(emote));
    m_phase = Phase::Loading;
    CharAni& ani = Ani();
    ani.isLoadingEmotion = ModeRow::PlayedIn(SceneManager::NowScene()).windows.awaitEmotes;
    ani.isEndEmotion = false;
    ani.isGroupAnimationState = m_emote.isGroup || m_emote.isCouple;
    // A motion of 4 seconds with the usual share of 0.95 counts as 3.8.
    ani.currentAnimTime = m_emote.row->PlayTime * m_emote.blendingTime;
    ani.currentEmotionName = m_emote.name;
    // HoldTouch does nothing in phase None, so this has to follow the change to Loading.
    if (m_emote.holdsTouch && IsLocalPlayer()) HoldTouch();
    Rnd().RemoveEmotonObj();
    Run();
}

// No Run is started: m_emote stays empty, the avatar stands halted, and the timer leads to End
// after the pet's time.
void EmotePlayer::WatchPet(int emotionID) {
    bool wasPlaying = m_phase != Phase::None;
    Replace({});
    if (wasPlaying) Part<BasicMotions>().StartIdle(true);
    Part<BasicMotions>().Halt();
    m_phase = Phase::Playing;
    Ani().IsPlayEmotion = true;
    Ani().isEndEmotion = false;
    EventHub::PetEmotion(Info().m_UID(), emotionID);
    CallLater("End", Rnd().GetPetEmotionTime("Emotion"));
}

// A ride that the emote before has hidden stays so, and what was asked for meanwhile is meant for the new one.
void EmotePlayer::Replace(Emote emote) {
    if (m_phase != Phase::None) {
        LeaveRiders();
        ClearUp();
    }
    Interrupt();
    // GroupEmotionWait may come before the group emote itself, so that one keeps the flag. Any
    // other emote would be stuck in Run, waiting for a group it does not belong to.
    if (!emote.isGroup) m_wishes.waitsForGroup = false;
    m_emote = std::move(emote);
}

Routine EmotePlayer::Run() {
    BasicMotions& motions = Part<BasicMotions>();
    // States cannot be relied on while the controller is being built, so the check for the emote's
    // own state comes after this wait.
    if (Part<ControllerBuilder>().IsBuilding()) {
        co_await Until([this] { return !Part<ControllerBuilder>().IsBuilding(); });
        if (!motions.IsWalking()) motions.Halt();
        Ani().currentEmotionName = m_emote.name;
    }
    // An emote with a state of its own in the controller skips Load, and with it the props; the
    // others share the one slot.
    bool isInController = motions.Motions().statesByName.contains(m_emote.name);
    if (!isInController) co_await Load();
    co_await JoinCouplesObject();

    m_phase = Phase::Starting;
    Ani().isLoadingEmotion = false;
    // The avatar idles until GroupEmotionPlay, with its clip already loaded, so that the group can
    // begin together.
    if (m_wishes.waitsForGroup) {
        motions.StartIdle(false);
        co_await Until([this] { return !m_wishes.waitsForGroup; });
    }
    // Walking may have begun during the waits above, and it wins over the emote. The test is
    // repeated after FirstPose, which waits as well.
    if (motions.IsWalking()) co_return Abort();
    motions.Halt();
    // A clip from the slot is rebound whatever isRebind says; the flag matters just for states of
    // the controller.
    if (m_emote.isRebind || !isInController) {
        Ani().Rebind();
        co_await Part<BodyAnimator>().FirstPose();
        if (motions.IsWalking()) co_return Abort();
    }

    Part<FaceCues>().Play(m_emote.name, false);
    Ani().IsPlayEmotion = true;
    Ani().currentEmotionName = m_emote.name;
    co_await StartMotion(isInController);
    co_await Rnd().ReFlashDualRideEmotion(m_emote.emotionID, m_emote.ids);
    co_await JoinCouplesObject();
    motions.Halt();
    ScheduleEnd();
}

// ---- Loading

bool EmotePlayer::IsPropLoading() const {
    return Rnd().GetEmotionObjectCount() > 0;
}

Routine EmotePlayer::Load() {
    Ref<MyAssetBundleManager> device = MyAssetBundleManager::Inst();
    // Without a bundle manager the clip counts as not downloaded.
    if (!device || !device->CheckDownloaded(m_emote.row->ABInfo)) co_await Download();
    Rnd().LoadEmotionObj(m_emote.props, m_emote.propBones, m_emote.objType, m_emote.isObjectEncryption, m_emote.onLink);
    co_await Part<ClipSlots>().Load(EmoteSlot, m_emote.row->ABInfo);
    // The download's hold on the clip is given up after the slot has loaded it, not before.
    m_download.reset();
    co_await Until([this] { return !IsPropLoading(); });
}

// Clip and props are fetched first, so that they appear together.
Routine EmotePlayer::Download() {
    // The waiting display stays for at least this many seconds, even if the download is finished
    // sooner.
    constexpr double WaitOnFoot = 2, WaitOnRide = 1;
    m_download.emplace().LoadClip(m_emote.row->ABInfo, {});
    Rnd().LoadEmotionObjPrev(m_emote.props, m_emote.objType, m_emote.isObjectEncryption);
    if (m_emote.showsWaiting) {
        m_showsBalloon = true;
        Rnd().PlayBalloon("", ChatType::Wait, m_emote.name);
        if (!IsRiding()) Ani().PlayAni(AniState::Wait, true, true);
        co_await Seconds(IsRiding() ? WaitOnRide : WaitOnFoot);
    }
    co_await Until([this] { return !m_download->IsPending() && !IsPropLoading(); });
    // Clearing the flag together with the test keeps ClearUp from stopping the balloon a second
    // time.
    if (std::exchange(m_showsBalloon, false)) Rnd().StopBalloon();
}

// One of the two brings the object; each then hangs its body on its own node.
Routine EmotePlayer::JoinCouplesObject() {
    if (m_emote.onLink.empty()) co_return;
    // A link found by an earlier call still counts, and if several match, the last one is kept.
    auto findLink = [this] {
        for (Ref<CoupleOnLink> link : Scene::FindAll<CoupleOnLink>())
            if (link->IsEmotionObjectLoad() && (link->IsUID(Info().m_UID()) || link->IsLinked(Rnd()))) m_link = link;
        return bool(m_link);
    };
    // During Loading the partner's object is given time to arrive. Run's second call comes in
    // phase Starting, with a patience of 0, and catches an object that came late. If there is
    // still none, the emote plays on without it.
    co_await Within(m_phase == Phase::Loading ? CouplePose::PartnerPatience : 0, findLink);
    Ref<SceneObject> body = Rnd().GetBody();
    Ref<SceneObject> node = m_link ? Skeleton::FindBone(*m_link->EmotionObject(), m_emote.onLink) : nullptr;
    if (!body || !node) co_return;
    m_link->Init(Rnd(), body, nullptr);
    body->SetParent(node, false);
    body->SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
}

// ---- Playing

Routine EmotePlayer::StartMotion(bool isInController) {
    bool isSpecial = m_type == EMOTION_TYPE::SPECIAL;
    if (isSpecial && IsRiding())
        co_await StartOnRide();
    else if (isSpecial && Part<FaceCues>().HasPremiumAcc())
        PlayOnFoot(isInController ? m_emote.name : EmoteSlot, true);
    else
        PlayOnFoot(isInController ? m_emote.name : EmoteSlot, false);
    // The props were loaded before the waits in Run, so their motion is set back to begin with the
    // body's.
    if (!isInController) RestartProps();
}

// Hides the ride for the motion; End and Abort bring it back through ShowOwnRideAgain, and
// LeaveRiders resets the bone check.
void EmotePlayer::PlayOnFoot(const std::string& state, bool isSpecial) {
    BodyAnimator& body = Part<BodyAnimator>();
    Rnd().BipObjCheck_Ride(false);
    if (IsRiding()) body.SetRideActive(false);
    body.Play(state, {.isSpecialEmotion = isSpecial, .emotionID = isSpecial ? m_emote.emotionID : -1});
}

Routine EmotePlayer::StartOnRide() {
    constexpr double SettleSeconds = 0.5;
    std::shared_ptr<EmotionInfo> info = EmotionManager::Inst()->GetEmotionInfo(m_emote.emotionID);
    // An emote without a record is treated as one that hides the ride.
    RideRule rule = info ? RideRuleOf(*info, Info(), Ani().m_Figure) : RideRule::Hide;
    if (rule == RideRule::Hide) co_return PlayOnFoot(EmoteSlot, true);

    // The partner is the second id of the couple. LeaveRiders clears the body stored here.
    if (rule == RideRule::MoveAccessory && m_emote.ids.size() >= 2)
        if (Ref<CharRnd> partner = FindRoomAvatar(m_emote.ids[1])) Ani().EmotionSlaveBody = partner->GetBody();
    Rnd().BipObjCheck_Ride(true);
    Part<BodyAnimator>().ShowOwnRideAgain();
    // Under Keep the pause covers just the half second of settling; under MoveAccessory it is for
    // the local player and is not stopped here.
    if (rule == RideRule::Keep || IsLocalPlayer()) HoldTouch();
    co_await Seconds(SettleSeconds);
    if (rule == RideRule::Keep) m_touchPause.Stop();
    if (rule == RideRule::MoveAccessory)
        Part<BodyAnimator>().Play(EmoteSlot, {.isSpecialEmotion = true, .emotionID = m_emote.emotionID});
    else
        Part<BodyAnimator>().Play(EmoteSlot, {.isTrigger = false});
}

void EmotePlayer::RestartProps() {
    for (Ref<SceneObject> prop : Rnd().GetEmotionObjectList()) {
        if (!prop) continue;
        // In each prop, the first animator that accepts the state ends the search.
        for (Ref<Animator> animator : prop->GetAllInChildren<Animator>())
            if (animator->Play("Stand1", 0)) break;
    }
}

void EmotePlayer::ScheduleEnd() {
    m_phase = Phase::Playing;
    // In a duet the pet's length counts: 3 seconds at 0.95 end the emote after 2.85.
    float seconds = (m_emote.pet ? m_emote.pet->seconds : m_emote.row->PlayTime) * m_emote.blendingTime;
    if (m_emote.pet) EventHub::PetEmotion(Info().m_UID(), m_emote.pet->emotionID);
    if (m_emote.isFacialAniLoop || CustomFunction::isLoopPlayFacial(m_emote.name))
        Part<FaceCues>().Play(m_emote.name, true);
    // A loop gets no timer and lasts until something calls End, Abort or Start.
    if (m_emote.isLoop) return;
    CallLater(m_emote.isRetain ? "KeepPose" : "End", seconds);
    if (!m_emote.isRetain) Ani().UpdateActionItem();
}

// The emote is reported as over, but phase and props remain, so that the pose is held until a
// later request or idling clears it.
void EmotePlayer::KeepPose() {
    Ani().IsPlayEmotion = false;
    Ani().isEndEmotion = true;
}

// ---- Ending

void EmotePlayer::End() {
    LeaveRiders();
    Part<BodyAnimator>().ShowOwnRideAgain();
    // The bone has to be read while the motion still holds the body, before ClearUp and the idle
    // motion.
    if (m_emote.setsEndPos)
        StayWhereBodyIs();
    else if (m_emote.isGroup)
        Scene::Destroy(EmotionManager::Inst()->GroupAniBoard);
    bool wasCouple = m_emote.isCouple;
    ClearUp();
    ReleaseGroupCamera();
    // The wishes are taken out after the camera's release, which reads them, and before
    // PlayEmotion, so that a reserved emote starts with none left over.
    Wishes wishes = std::exchange(m_wishes, {});
    Part<BasicMotions>().StartIdle(false);
    ReturnToFloor(wasCouple, wishes.turnsBack);
    if (wishes.next) Ani().PlayEmotion(wishes.next->name, -1, 0.95f, wishes.next->isRebind, wishes.next->isLoop);
    EventHub::EndEmotion();
}

void EmotePlayer::Abort() {
    // Unlike End, this starts no idle motion, tells no listener and drops a reserved emote.
    if (m_phase == Phase::None) return;
    LeaveRiders();
    Part<BodyAnimator>().ShowOwnRideAgain();
    ClearUp();
    ReleaseGroupCamera();
    m_wishes = {};
}

void EmotePlayer::GiveWayToIdle() {
    // An emote that is loading or starting survives, which matters because Run itself idles while
    // it waits for a group.
    if (m_phase == Phase::Playing) Abort();
}

void EmotePlayer::LeaveRiders() {
    Ani().EmotionSlaveBody = nullptr;
    Rnd().BipObjCheck_Ride(true);
    Rnd().EndDualRideEmotion();
    Part<FaceCues>().RenewRideName();
}

void EmotePlayer::ClearUp() {
    // Routine and timers go first, so that a late End cannot strike the next emote.
    StopRoutines();
    CancelCalls();
    m_download.reset();
    Part<ClipSlots>().CancelLoad(EmoteSlot);
    if (std::exchange(m_showsBalloon, false)) Rnd().StopBalloon();
    if (Ref<CoupleOnLink> link = std::exchange(m_link, nullptr)) link->Unlink(Rnd());
    Rnd().RemoveEmotonObj();
    // This depends on onLink, so it must come before m_emote is emptied.
    if (!m_emote.onLink.empty() && IsActive()) Rnd().ReFlashOnRodeObject();

    m_emote = {};
    m_phase = Phase::None;
    CharAni& ani = Ani();
    ani.isLoadingEmotion = ani.IsPlayEmotion = ani.isGroupAnimationState = false;
    ani.isEndEmotion = true;
    ani.currentAnimTime = 0;
    ani.currentEmotionName.clear();
}

void EmotePlayer::StayWhereBodyIs() {
    if (Ref<TagetCamera> camera = Object().Get<TagetCamera>()) camera->SmoothMovingCamera();
    Ref<SceneObject> root = Rnd().GetBip();
    if (!root) return;
    // Just x and z follow the bone: with the avatar at (2, 0, 4) and the bone at (3, 1, 5), it
    // ends at (3, 0, 5).
    glm::vec3 position = Object().Position();
    Object().SetPosition({root->Position().x, position.y, position.z});
}

void EmotePlayer::ReturnToFloor(bool wasCouple, bool turnsBack) {
    Ref<CharCtrl> ctrl = Object().Get<CharCtrl>();
    if (!ctrl) return;
    if (wasCouple) ctrl->CheckArea();
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) ctrl->ResetNowHeight();
    if (turnsBack) ctrl->ResetDir();
}

void EmotePlayer::ReleaseGroupCamera() {
    // A camera that no group has asked for keeps its target.
    if (Ref<TagetCamera> camera = Object().Get<TagetCamera>(); camera && m_wishes.hasGroupCamera) camera->Untarget();
    m_wishes.hasGroupCamera = false;
}
