/*
 * Turns a finger's place on the screen into a walking direction and moves the knob to match. Steer
 * filters the touch by a dead zone and a least turn, then hands what is left to Walk, which sends
 * it to the avatar or, for a spectator, to the event hub. Entering the dead zone starts a delayed
 * stop, and walking again calls it off. Grab clears the last direction, or a new touch close to
 * the old one would be ignored.
 */
#include "room/sticks/stick.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/ui/ui_tools.h"
#include "room/emotes/emotion_manager.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/joystick.h"
#include "room/sticks/ui_restore.h"
#include "room/users/user_info_room.h"

REFLECT(Stick, Component, METHODS(StopInvoke))

void Stick::CancelAll(bool immediately) {
    if (Joystick::Inst()) Joystick::Inst()->CancelTouch(immediately);
    if (UIRestore::Inst()) UIRestore::Inst()->CancelTouch(immediately);
}

void Stick::UnlockAll() {
    if (Joystick::Inst()) Joystick::Inst()->Lock(false);
    if (UIRestore::Inst()) UIRestore::Inst()->LockJoystick(false);
}

void Stick::OnCreate() {
    m_OutCircle = Object().FindChild("Out");
    m_InnerCircle = Object().FindChild("Inner");
    // Half the difference lets the knob's edge just reach the ring's: widths of 200 and 80 give
    // 60.
    m_dist = float(m_OutCircle->Get<Widget>()->Width() - m_InnerCircle->Get<Widget>()->Width()) / 2;
}

Ref<CharCtrl> Stick::Target() const {
    return UserInfo_Room::Inst() && !IsSpectator() ? UserInfo_Room::Inst()->GetPlayerCtrl() : nullptr;
}

bool Stick::IsSpectator() {
    return Waitingroom_State::Inst() && Waitingroom_State::Inst()->IsPlayerObserver();
}

void Stick::Grab() {
    m_taken = m_StickPos = glm::vec2(0);
}

void Stick::CenterKnob() {
    m_InnerCircle->SetLocalPosition(m_OutCircle->LocalPosition());
}

void Stick::Steer(glm::vec2 touch) {
    constexpr float DEAD_ZONE = 0.25f;  // of the knob's travel
    constexpr float LEAST_TURN = 0.5f;  // every turn is a message to the whole room
    glm::vec2 offset = UiTools::FromScreen(touch, Object()) - glm::vec2(m_OutCircle->LocalPosition());
    float length = glm::length(offset);
    glm::vec2 direction = length > 1e-5f ? offset / length : glm::vec2(0);
    m_InnerCircle->SetLocalPosition(m_OutCircle->LocalPosition() + glm::vec3(direction * std::min(length, m_dist), 0));

    if (length < m_dist * DEAD_ZONE) {
        OnDeadZone();
        if (!m_isWalk) return;
        // Zero lets the next direction count even if it is the old one, since a unit vector has a
        // part of at least 0.7; Walk is then called and cancels the stop.
        m_taken = glm::vec2(0);
        return StopSoon();
    }
    // A turn counts once x or y has changed by 0.5: from (1, 0) to (0.8, 0.6) it does, to (0.95,
    // 0.3) it doesn't.
    if (glm::all(glm::lessThan(glm::abs(direction - m_taken), glm::vec2(LEAST_TURN)))) return;
    m_taken = m_StickPos = direction;
    if (!m_isLock) Walk({-direction.x, 0, -direction.y});
}

void Stick::Walk(glm::vec3 direction) {
    m_isWalk = true;
    m_isStopInvoke = false;
    CancelCalls("StopInvoke");
    if (IsSpectator()) return EventHub::PlayerObserverMove(direction);
    Ref<CharCtrl> avatar = Target();
    if (!avatar) return;
    if (PlayerInfo::Inst()->m_DualRideMasterUID != 0) EmotionManager::Inst()->SendDualRide_Unload(0);
    avatar->SetMove(direction);
    UserInfo_Room::Inst()->PlayerInfoMove(avatar->Object().Position(), direction);
}

// A finger that crosses the middle doesn't halt the avatar.
void Stick::StopSoon() {
    // The flag stays set until Walk clears it, so further frames in the dead zone don't start
    // another call.
    if (!std::exchange(m_isStopInvoke, true)) CallLater("StopInvoke", 0.15f);
}

void Stick::StopWalking(bool immediately) {
    m_isWalk = false;
    if (Ref<CharCtrl> avatar = Target()) immediately ? avatar->CompulsionStop() : avatar->SetStop();
    if (UserInfo_Room::Inst()) UserInfo_Room::Inst()->PlayerStop();
}
