/*
 * Keeps an avatar moving when nothing else does, as a chain of timers: each idle books the next, a
 * walk's start books its loop and its stop books the return to idling. PlayIdle and Walk are the
 * two gates. They refuse while a controller is being built or there is no animator, and a rare
 * show holds back walks and the idles that StartIdle or the timer ask for. The wish to walk is
 * remembered through a refusal, so that Resume can act on it later.
 */
#include "avatar/animation/driver/basic_motions.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/driver/shared_ride.h"
#include "avatar/animation/emotes/emote_player.h"
#include "avatar/animation/emotes/vip_emotes.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/device/chance.h"
#include "platform/device/text.h"
#include "room/emotes/action_items/action_item_manager.h"

REFLECT(BasicMotions, AnimationPart, METHODS(NextIdle, LoopWalk, EndWalk))

// How much of a walk's start and of its stop is played before the next motion blends in.
static constexpr float WalkBeginShare = 0.95f, WalkEndShare = 0.5f;

// With keepsFirstIdles the idles already in use stay, and the new ones become the wonder idles.
// The exchange has to come before the move, which overwrites the old set.
void BasicMotions::SetMotions(MotionSet motions) {
    if (motions.keepsFirstIdles && !m_motions.idles.empty())
        motions.wonderIdles = std::exchange(motions.idles, m_motions.idles);
    m_motions = std::move(motions);
}

void BasicMotions::DropWalkBeginAndEnd() {
    m_motions.walkBegin = m_motions.walkEnd = nullptr;
}

bool BasicMotions::IsActionMotion(std::string_view name) const {
    if (m_motions.actionIdles.empty() || Ani().m_isDual || IsRiding()) return false;
    // The test is for a part of the name, so "WalkBegin" and "Stand1" both pass.
    if (name.find("Walk") == name.npos && name.find("Stand") == name.npos) return false;
    const ActionItemData* user = ActionItemManager::GetChar(Info().m_UID());
    return user && user->loadActionItem() && !user->IsLoadActionItemPlayDirection(*user->loadActionItem());
}

bool BasicMotions::IsRareShowOn() const {
    return Ani().isReadyRareAni || Ani().isPlayRareAni;
}

void BasicMotions::Resume() {
    if (!m_isWalking) return StartIdle(true);
    if (!m_CancelIdle) Walk(true);  // it set out while that was refused, or its controller is new
    Ani().m_AniState = AniState::Walk;
}

// With the last index at 0, ordered idles go on with number 1, and a random choice among several
// avoids 0.
void BasicMotions::ResumeAfterChange() {
    m_IsBuyShop = false;
    m_preIndex = 0;  // a new controller starts on that one
    if (m_isWalking)
        Resume();
    else
        PlayIdle(true);
}

// m_isWalking is left alone, so Resume still knows that the avatar was walking. Lifting
// m_CancelIdle also makes Resume start that walk afresh.
void BasicMotions::Halt() {
    CancelCalls();
    m_CancelIdle = m_IsBuyShop = false;
}

// ---- Idles

bool BasicMotions::CanIdle() const {
    return Part<BodyAnimator>().HasAnimator() && !m_CancelIdle && !Ani().m_nowChangingAnimation;
}

void BasicMotions::StartIdle(bool isTrigger) {
    if (IsRareShowOn()) return;
    // Forgetting the last idle makes an ordered set begin at its first and lets a random choice
    // take any.
    m_preIndex = -1;
    PlayIdle(isTrigger);
    Ani().m_AniState = AniState::IdleStart;
}

void BasicMotions::NextIdle() {
    if (!IsRareShowOn()) PlayIdle(true);
}

void BasicMotions::PlayIdle(bool isTrigger) {
    if (!CanIdle()) return;
    // This cancels the pending NextIdle before a new one is booked below; otherwise two chains of
    // idles would run side by side.
    Halt();
    Part<EmotePlayer>().GiveWayToIdle();
    Part<VipEmotes>().Pause();
    const MotionSet::Rows& idles = Idles();
    if (idles.empty()) return;

    m_preIndex = int(ChooseIdle(idles.size()));
    MotionSet::Row row = idles[size_t(m_preIndex)];
    PlaceProps(row.get());
    // StartState puts the prefix back for the body when the action form applies, while items, face
    // and listeners work with the plain name.
    std::string name = Text::Replace(row->AniType, "Action", "");
    Part<BodyAnimator>().Play(name, {.isTrigger = isTrigger});
    Ani().currentEmotionName.clear();
    Part<FaceCues>().PlayIdle(name, row->AnimatorString);
    CallLater("NextIdle", row->PlayTime);
    Ani().m_AniState = AniState::IdleStart;
}

const MotionSet::Rows& BasicMotions::Idles() const {
    // Action idles take precedence over the wonder idles.
    if (IsActionMotion("Stand")) return m_motions.actionIdles;
    bool wonders = Ani().m_IdleArrayType == EStandType::Wonder && !m_motions.wonderIdles.empty();
    return wonders ? m_motions.wonderIdles : m_motions.idles;
}

// In order, the idle after number 3 of 4 is (3 + 1) % 4 = 0. At random, with 2 played last, a step
// of 1 to 3 leads to 3, 0 or 1, so the same idle never comes twice running.
size_t BasicMotions::ChooseIdle(size_t count) const {
    if (count == 1) return 0;
    bool hasLast = m_preIndex >= 0 && size_t(m_preIndex) < count;
    if (m_motions.idlesInOrder) return hasLast ? size_t(m_preIndex + 1) % count : 0;
    if (!hasLast) return size_t(Chance::Cosmetic().Int(0, int(count)));
    return size_t(m_preIndex + Chance::Cosmetic().Int(1, int(count))) % count;  // any but the last
}

void BasicMotions::PlaceProps(const CharacterAniInfo* row) {
    // A row with a nonzero Multi is not treated as bare, even when it lists no objects.
    if (!row || (row->Obj_InfoList.empty() && row->Multi == 0)) {
        // The props of a group's emote are in place while its members wait for each other.
        if (!Part<EmotePlayer>().IsWaitingForGroup()) Rnd().RemoveEmotonObj();
    } else if (!Rnd().CheckRemoveEmotonObj(*row)) {
        Rnd().LoadEmotionObj(row->Obj_InfoList, row->Add_BipList, -1, true);
    }
}

// ---- The walk

void BasicMotions::SetWalking(bool isWalking, bool isTrigger) {
    // Only a change starts anything. The wish is stored before Walk can refuse it.
    if (std::exchange(m_isWalking, isWalking) != isWalking) Walk(isTrigger);
}

void BasicMotions::Walk(bool isTrigger) {
    CharAni& ani = Ani();
    if (!Part<BodyAnimator>().HasAnimator() || ani.m_nowChangingAnimation || ani.DualRideAniLoading || IsRareShowOn())
        return;
    // Everything else ends first: Halt inside clears m_CancelIdle and the timers, which BeginWalk
    // and StopWalk then set anew.
    Interrupt();
    Part<SharedRide>().TellPassengers(m_isWalking);
    ani.currentEmotionName.clear();
    if (m_isWalking)
        BeginWalk(isTrigger);
    else
        StopWalk();
}

void BasicMotions::BeginWalk(bool isTrigger) {
    BodyAnimator& body = Part<BodyAnimator>();
    if (Rnd().IsRide()) PlaceProps(m_motions.walk.get());
    // From here until the walk is halted or ends, CanIdle is false, so no idle can cut in.
    m_CancelIdle = true;
    body.ShowOwnRideAgain();
    if (m_motions.walkBegin) {
        bool isAction = m_motions.actionWalkBegin && IsActionMotion("Stand");
        body.Play("WalkBegin");
        // The delay comes from the form that is shown, action or plain. A start of 1 second goes
        // over into the loop after 0.95 seconds.
        CallLater("LoopWalk", (isAction ? m_motions.actionWalkBegin : m_motions.walkBegin)->PlayTime * WalkBeginShare);
    } else {
        body.Play("Walk", {.isTrigger = isTrigger});
    }
    Part<FaceCues>().Play("Walk", true);
}

void BasicMotions::LoopWalk() {
    Part<BodyAnimator>().Play("Walk");
}

void BasicMotions::StopWalk() {
    // Without a stop motion the avatar idles at once. With one of 1.2 seconds, idling begins after
    // 0.6.
    if (!m_motions.walkEnd) return EndWalk();
    bool isAction = m_motions.actionWalkEnd && IsActionMotion("Stand");
    Part<BodyAnimator>().Play("WalkEnd");
    CallLater("EndWalk", (isAction ? m_motions.actionWalkEnd : m_motions.walkEnd)->PlayTime * WalkEndShare);
}

void BasicMotions::EndWalk() {
    m_CancelIdle = false;
    StartIdle(true);
}

// How long a stop takes before idling, for callers that must wait for it. It is 0 without
// blending, except on a ride.
float BasicMotions::GetWalkEndTime(bool isUseBlending) const {
    constexpr float WithoutStopMotion = 0.5f;
    if (!isUseBlending && !IsRiding()) return 0;
    return m_motions.walkEnd ? m_motions.walkEnd->PlayTime * WalkEndShare : WithoutStopMotion;
}

// ---- Waiting and buying

void BasicMotions::PlayWait() {
    if (CanIdle()) Part<BodyAnimator>().Play("Wait");
}

void BasicMotions::PlayPurchase(bool isClothes) {
    MotionSet::Row row = isClothes ? m_motions.shopBuy : m_motions.shopBuyHair;
    // m_IsBuyShop holds off a second purchase until the next idle, or another Halt, clears it.
    if (!row || m_IsBuyShop || !Part<BodyAnimator>().HasAnimator() || Ani().m_order != AnimationOrder::None) return;
    Part<EmotePlayer>().Abort();
    m_IsBuyShop = true;
    Part<BodyAnimator>().Play(isClothes ? "ShopBuy" : "ShopBuyHair");
    if (isClothes) Part<FaceCues>().Play("ShopBuy", false);
    // The idle that was already booked would cut the purchase short, so it makes way for one timed
    // to this motion.
    CancelCalls();
    CallLater("NextIdle", row->PlayTime);
}
