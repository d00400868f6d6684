/*
 * Takes the game's animation calls for one avatar and hands each to a component on the same
 * object, which Part fetches or adds at first use. The parts do the work, while the flags that tie
 * the calls together lie in CharAni itself. SetBody and UnsetRideName raise flags that ask for a
 * new controller, and m_nowChangingAnimation holds back SetAnimation and makes
 * AnimatorIsInitialized answer false while one is being built. PlayAni with an AniState keeps the
 * last state in m_AniState and uses it to ignore some repeated requests.
 */
#include "avatar/animation/char_ani.h"

#include "avatar/animation/controllers/controller_builder.h"
#include "avatar/animation/couples/couple_pose.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/driver/rare_show.h"
#include "avatar/animation/driver/shared_ride.h"
#include "avatar/animation/emotes/emote_player.h"
#include "avatar/animation/emotes/emote_requests.h"
#include "avatar/animation/emotes/vip_emotes.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/scene.h"
#include "room/emotes/action_items/action_item_manager.h"

REFLECT(CharAni, Component)

template <class T>
T& CharAni::Part() const {
    // No part needs setting up beforehand, but even a const query such as IsPreparingEmotion can
    // add a component to the object.
    return Object().GetOrAdd<T>();
}

void CharAni::OnDestroy() {
    // The parts are components in their own right and would stay on the object if only CharAni
    // were removed. They are found through their base, so a new part must derive from
    // AnimationPart to be removed here.
    for (Ref<AnimationPart> part : Object().GetAll<AnimationPart>()) Scene::Destroy(part);
}

// ---- Body and ride

void CharAni::SetBody(Ref<SceneObject> body, FIGURE figure) {
    // The same body returns before the figure is stored, so a call that changes only the figure
    // has no effect here; SetFigure stores it without touching the body.
    if (body == Part<BodyAnimator>().Body()) return;
    Part<BodyAnimator>().SetBody(body);
    m_Figure = figure;
    m_changedFigure = true;  // also for the same figure: a new body has no controller yet
}

void CharAni::SetRideObject(Ref<SceneObject> rideBody) {
    Part<BodyAnimator>().SetRide(rideBody);
}

void CharAni::SetRideObjectActive(bool isActive) {
    Part<BodyAnimator>().SetRideActive(isActive);
}

void CharAni::SetRideName(const std::string& rideName) {
    Part<FaceCues>().SetRideName(rideName);
}

void CharAni::UnsetRideName() {
    Part<FaceCues>().UnsetRideName();
    // Asks for a rebuild of the controller even if the list of motions and the figure stay the
    // same.
    m_ReLoadAni = true;
}

void CharAni::SetRideFacialAni(Ref<Ride_FacialAni> face) {
    Part<FaceCues>().SetRideFace(face);
}

void CharAni::ResetBodyRotation() {
    // The identity rotation, with w first. It is local, so the body lines up with its parent
    // again, whichever way the parent faces.
    if (Ref<SceneObject> body = Part<BodyAnimator>().Body()) body->SetLocalRotation({1, 0, 0, 0});
}

void CharAni::PlayMainAnimatorSpeed(float speed) {
    Part<BodyAnimator>().SetSpeed(speed);
}

void CharAni::StopAnimation() {
    // Get, unlike Part, adds nothing: an avatar without a CharRnd just has its body restarted.
    if (Ref<CharRnd> items = Object().Get<CharRnd>()) items->StopMeshAni();
    Part<BodyAnimator>().Restart();
}

void CharAni::StopAnimation_Ride() {
    if (Ref<CharRnd> items = Object().Get<CharRnd>()) items->StopRideAni();
    Part<BodyAnimator>().Restart();
}

void CharAni::Rebind() {
    if (Ref<CharRnd> items = Object().Get<CharRnd>()) items->Rebind();
    Part<BodyAnimator>().Rebind();
}

void CharAni::Rebind_Ride() {
    if (Ref<CharRnd> items = Object().Get<CharRnd>()) items->Rebind_Ride();
    Part<BodyAnimator>().Rebind();
}

bool CharAni::AnimatorIsInitialized() const {
    // While a controller is being built the answer is false, whatever the animator itself reports.
    return !m_nowChangingAnimation && Part<BodyAnimator>().IsInitialized();
}

// ---- The controller

void CharAni::SetAnimationController(AnimationOrder order, const AnimationList& aniList) {
    Part<ControllerBuilder>().Request(order, aniList);
}

void CharAni::SetAnimation(bool isChange) {
    // A build under way stops even a call with isChange true. Otherwise isChange resumes the basic
    // motion even over an emote, while a changed controller alone does so only when isEndEmotion
    // is true.
    if (m_nowChangingAnimation || !(isChange || Part<ControllerBuilder>().HasChangedController())) return;
    // An emote that has waited for the controller is under way by now.
    if (isEndEmotion || isChange) Part<BasicMotions>().ResumeAfterChange();
}

void CharAni::ChangeNowState() {
    Part<BasicMotions>().Resume();
}

// ---- Basic states

void CharAni::PlayAni(AniState aniState, bool isTrigger, bool isOn) {
    BasicMotions& motions = Part<BasicMotions>();
    switch (aniState) {
        case AniState::IdleStart:
            // Returns past the assignment at the end, so IdleStart is not recorded by this method,
            // unlike the other states.
            return motions.StartIdle(isTrigger);
        case AniState::Walk:
            motions.SetWalking(isOn, isTrigger);
            break;
        case AniState::CouplePage:
            // A repeated request while the state is already CouplePage does not start the pose
            // over.
            if (m_AniState != aniState) Part<CouplePose>().Play(isTrigger);
            break;
        case AniState::Shop:
            // The guard compares only the state, so a second Shop request with a different isOn is
            // ignored until another state has come between.
            if (m_AniState != aniState) motions.PlayPurchase(isOn);
            break;
        case AniState::Rare:
            // Has no such guard: each request reaches RareShow, even if Rare is already the
            // current state.
            Part<RareShow>().Play();
            break;
        case AniState::Wait:
            motions.PlayWait();
            break;
        // The emote states have no motion here; asking for one only records it in m_AniState.
        default:
            break;
    }
    m_AniState = aniState;
}

void CharAni::SetImmediatelyStandAnimation(EStandType type) {
    // Stored before the idle starts, because PlayIdle is not given the type.
    m_IdleArrayType = type;
    Part<BasicMotions>().PlayIdle(true);
}

float CharAni::GetWalkEndTime(bool isUseBlending) const {
    return Part<BasicMotions>().GetWalkEndTime(isUseBlending);
}

void CharAni::PlayFacialAni(const std::string& animationString, bool isLoop) {
    Part<FaceCues>().Play(animationString, isLoop);
}

void CharAni::AddAniMehod(Ref<Component> owner, Callback<void(std::string)> listener) {
    Part<BodyAnimator>().AddListener(owner, std::move(listener));
}

void CharAni::RemoveAniMethod(Ref<Component> owner) {
    Part<BodyAnimator>().RemoveListener(owner);
}

void FollowAvatarsMotions(Ref<Component> item, Callback<void(std::string)> listener) {
    // Without an avatar above the item nothing is registered, and the listener is dropped.
    if (Ref<CharAni> avatar = item->Object().GetInParents<CharAni>()) avatar->AddAniMehod(item, std::move(listener));
}

// ---- Emotes

void CharAni::PlayAni(int emotionID, EMOTION_TYPE type, const std::string&, int isloadView) {
    // Only the value 1 turns the loading view on; 0 and 2 both leave it off.
    Part<EmoteRequests>().Single(emotionID, type, isloadView == 1);
}

void CharAni::PlayPairAni(int emotionID, EMOTION_TYPE type, const std::string&, bool isSender) {
    Part<EmoteRequests>().Twin(emotionID, type, isSender);
}

void CharAni::PlayAni(int groupID, int posIndex) {
    Part<EmoteRequests>().Group(groupID, posIndex);
}

void CharAni::PlayAni(int emotionID, FIGURE target, bool isSender, std::vector<uint32_t> ids) {
    Part<EmoteRequests>().Couple(emotionID, target, isSender, std::move(ids));
}

void CharAni::PlayEmotion(const std::string& emotionName, int objType, float blendingTime, bool isRebind, bool isLoop,
                          bool isFacialAniLoop, bool isRetain) {
    Part<EmoteRequests>().ByName({.name = emotionName,
                                  .objType = objType,
                                  .blendingTime = blendingTime,
                                  .isRebind = isRebind,
                                  .isLoop = isLoop,
                                  .isFacialAniLoop = isFacialAniLoop,
                                  .isRetain = isRetain});
}

void CharAni::SetReservationEmotion(const std::string& emotionName, bool isRebind, bool isLoop) {
    // Fields not named here take the defaults of the request type, not those of PlayEmotion's
    // parameters.
    Part<EmotePlayer>().Reserve({.name = emotionName, .isRebind = isRebind, .isLoop = isLoop});
}

void CharAni::SetEmotionEndDir() {
    Part<EmotePlayer>().TurnBackAtEnd();
}

void CharAni::HoldTouchUntilEmotionEnds() {
    Part<EmotePlayer>().HoldTouch();
}

void CharAni::EndEmotion() {
    Part<EmotePlayer>().End();
}

void CharAni::ForceEndemotion() {
    // The action item is switched before the emote ends; a plain EndEmotion goes straight to the
    // EmotePlayer without this step.
    UpdateActionItem();
    EndEmotion();
}

void CharAni::UpdateActionItem() {
    Ref<CharInfo> avatar = Object().GetInParents<CharInfo>(true);
    // Does nothing if there is no CharInfo to give a uid, or if the manager returns no entry for
    // that uid.
    if (ActionItemData* user = avatar ? ActionItemManager::GetChar(avatar->m_UID()) : nullptr) user->SwitchPlayedItem();
}

void CharAni::GroupEmotionWait() {
    Part<EmotePlayer>().GroupEmotionWait();
}

bool CharAni::IsPreparingEmotion() const {
    return Part<EmotePlayer>().IsPreparing();
}

void CharAni::GroupEmotionPlay() {
    Part<EmotePlayer>().GroupEmotionPlay();
}

// ---- VIP seats

void CharAni::SetVIPEmotionInfo(std::vector<std::string> anitypes, Callback<void(int, int)> onPlay, bool isRandom) {
    Part<VipEmotes>().Prepare(std::move(anitypes), std::move(onPlay), isRandom);
}

bool CharAni::CheckSetVip() const {
    return Part<VipEmotes>().IsSet();
}

void CharAni::PlayVIPEmotionAniInfoPlay(std::vector<int> emotionIDs, Callback<void(uint32_t)> emotionComplet) {
    Part<VipEmotes>().Start(std::move(emotionIDs), std::move(emotionComplet));
}

void CharAni::ResetVIPEmotionAni() {
    Part<VipEmotes>().Restart();
}

void CharAni::EndVIPEmotionAniInfoPlay() {
    Part<VipEmotes>().End();
}

// ---- Rare shows

void CharAni::Ready_RareAni(const std::string& rare1, const std::string& rare2) {
    Part<RareShow>().Prepare(rare1, rare2);
}

void CharAni::StopRareAni() {
    Part<RareShow>().Stop();
}

// ---- Shared rides and couples

void CharAni::SetAnimationDualRide(const AnimationList& aniList, const std::string& rideName, DualRideAniType type) {
    Part<SharedRide>().RideAlone(aniList, rideName, type);
}

void CharAni::SetDualRideAni_Master(Ref<CharAni> passenger, const std::string& rideName, DualRideAniType type,
                                    Ref<Char_WaitingRoom> charWaitingroom, uint32_t slot) {
    Part<SharedRide>().Carry(passenger, rideName, type, charWaitingroom, slot);
}

void CharAni::SetDualRideAni_Slave(const std::string& rideName, DualRideAniType type, uint32_t) {
    Part<SharedRide>().Board(rideName, type);
}

void CharAni::UnloadDualRideAni(uint32_t slot, bool isAllSlotsReset) {
    // With isAllSlotsReset the slot number is ignored and the whole ride is left; otherwise just
    // that one seat is freed.
    if (isAllSlotsReset)
        Part<SharedRide>().Leave();
    else
        Part<SharedRide>().FreeSeat(slot);
}

void CharAni::SetCoupleInfo(FIGURE figure, FIGURE target, bool isSender, int poseID) {
    // PlayAni starts the pose only on a change of state, so a pose set while m_AniState is already
    // CouplePage is not started by asking for CouplePage again.
    Part<CouplePose>().Set(figure, target, isSender, poseID);
}
