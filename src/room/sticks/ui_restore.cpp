/*
 * Watches the fingers frame by frame and turns a single one that rests on the room for 0.3 seconds
 * into a popped-up stick. OnFrame starts Hold, Hold raises m_isTouch, and from then on OnFrame
 * feeds the finger's position to the stick until CancelTouch drops the flag. RestoreUI moves the
 * stick and the shortcuts between this object and the upper root.
 */
#include "room/sticks/ui_restore.h"

#include "core/rules/custom_function_ui.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "platform/scene/scene.h"
#include "room/menu/waiting_room_short_cut.h"
#include "room/proposals/waiting_room_mini_popup.h"
#include "room/sticks/fingers.h"
#include "room/sticks/pop_joystick.h"

REFLECT(UIRestore, Component)

void UIRestore::OnCreate() {
    inst = this;
    m_Joystic = Object().GetInChildren<PopJoystick>(true);
    m_ShortCut = Object().GetInChildren<WaitingRoomShortCut>(true);
}

// They may be under the upper root, where nothing else would take them away.
void UIRestore::OnDestroy() {
    if (m_Joystic) Scene::Destroy(m_Joystic->Object());
    if (m_ShortCut) Scene::Destroy(m_ShortCut->Object());
}

void UIRestore::OnFrame() {
    auto fingers = UiInput::Fingers();
    // Whatever else is going on, the avatar doesn't walk on without its finger.
    if (fingers.size() != 1 || IsLifted(fingers[0])) {
        // A tap shorter than the wait must end the routine here, or the stick would pop up with no
        // finger under it.
        m_holding.Stop();
        if (m_isTouch) CancelTouch(false);
        return;
    }
    if (!TouchCtrl::EnableUI() || UIManager::Inst()->ClickButton() || m_ShortCut->m_isWindowOpened) return;
    // The wait starts only with a touch that begins off the interface, so a finger that slides off
    // a button brings up nothing.
    if (fingers[0].phase == TouchPhase::Began && !UiInput::IsOverUi()) m_holding = Hold(fingers[0].position);
    if (m_isTouch) m_Joystic->OnMovePos(fingers[0].position);
}

Routine UIRestore::Hold(glm::vec2 touch) {
    co_await Seconds(0.3);
    m_isTouch = true;
    m_Joystic->OnPop(touch);
}

void UIRestore::LockJoystick(bool isLocked) {
    m_Joystic->Lock(isLocked);
}

void UIRestore::CancelTouch(bool immediately) {
    // CancelAll also gets here with the finger still down; without the flag OnFrame no longer
    // moves the stick.
    m_isTouch = false;
    m_Joystic->Stop(immediately);
    m_Joystic->Hide();
}

glm::vec3 UIRestore::GetStickPos() const {
    return {m_Joystic->Direction(), 0};
}

void UIRestore::RestoreUI(bool isRestore) {
    for (SceneObject* object : {&m_Joystic->Object(), &m_ShortCut->Object()}) {
        CustomFunction::MoveUpperUIRoot(*object, !isRestore);
        if (isRestore) object->SetParent(Object(), false);
    }
    if (Ref<WaitingRoomMiniPopup> popup = WaitingRoomMiniPopup::Inst())
        CustomFunction::ChangeLayer(popup->Object(), !isRestore);
}

void UIRestore::SetJoystickParent(Ref<SceneObject> parent) {
    Object().SetParent(parent, false);
}
