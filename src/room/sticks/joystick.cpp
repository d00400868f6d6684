/*
 * Turns a press on the ring into steering, following one finger from OnPress through OnFrame to
 * Release. UIManager's click button serves as a lock shared with other controls: it is taken on
 * the press and has to be given back, or no later press gets through.
 */
#include "room/sticks/joystick.h"

#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/widget.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/fingers.h"
#include "room/users/user_info_room.h"

REFLECT(Joystick, Stick, METHODS(OnPress))

void Joystick::OnCreate() {
    Stick::OnCreate();
    inst = this;
    Ref<Widget> ring = m_OutCircle->Get<Widget>();
    Object().GetOrAdd<TouchBox>().Set(m_OutCircle->LocalPosition(), {ring->Width(), ring->Height(), 0});
    EventHub::OnSetPlayer.Add(this, &Joystick::SetPlayer);
}

void Joystick::OnDestroy() {
    // Gives the lock back only if this stick holds it.
    if (UIManager::Inst() && UIManager::Inst()->ClickButton() == &Object()) UIManager::Inst()->SetClickButton(nullptr);
}

void Joystick::SetPlayer(SceneObject*) {
    UserInfo_Room::Inst()->PlayerStop();
}

void Joystick::OnPress(bool isDown) {
    Ref<Waitingroom_State> state = Waitingroom_State::Inst();
    // While the stick is held, the lock is its own, so its release event ends here too. OnFrame
    // notices the lifted finger instead.
    if (UIManager::Inst()->ClickButton() || (state && state->m_isRayCast)) return;
    if (!isDown) return CenterKnob();
    Grab();
    m_Touch = true;
    m_TouchIndex = UiInput::CurrentTouch()->finger;
    UIManager::Inst()->SetClickButton(Object());
}

void Joystick::OnFrame() {
    if (m_Touch) {
        auto fingers = UiInput::Fingers();
        auto finger = std::ranges::find(fingers, m_TouchIndex, &UiInput::Finger::finger);
        // A finger that is no longer listed counts as lifted.
        if (finger == fingers.end() || IsLifted(*finger))
            Release();
        else
            Steer(finger->position);
    }
    if (!m_Touch) m_StickPos = glm::vec2(0);
}

void Joystick::CancelTouch(bool immediately) {
    if (!m_Touch) return;
    // Set ahead of Release, which leads to StopSoon.
    m_isImmediatelyStop = immediately;
    Release();
}

void Joystick::Release() {
    m_Touch = false;
    UIManager::Inst()->SetClickButton(nullptr);
    CenterKnob();
    StopSoon();
}
