/*
 * Shows a stick where the finger lands and steers from there; the panel's alpha doubles as the
 * sign that it is up.
 */
#include "room/sticks/pop_joystick.h"

#include "avatar/model/char_ctrl.h"
#include "platform/ui/panel.h"
#include "platform/ui/ui_tools.h"

REFLECT(PopJoystick, Stick)

void PopJoystick::OnCreate() {
    Stick::OnCreate();
    Hide();
}

bool PopJoystick::HasSomebodyToMove() const {
    // A spectator needs no target.
    return IsSpectator() || Target();
}

void PopJoystick::OnPop(glm::vec2 touch) {
    if (!HasSomebodyToMove()) return;
    Object().Get<Panel>()->SetAlpha(1);
    Object().SetLocalPosition({UiTools::FromScreen(touch, *Object().Parent()), 0});
    Grab();
}

void PopJoystick::OnMovePos(glm::vec2 touch) {
    // After a refused OnPop the alpha is still 0, so moves are ignored.
    if (Object().Get<Panel>()->Alpha() > 0 && HasSomebodyToMove()) Steer(touch);
}

void PopJoystick::Stop(bool immediately) {
    if (m_isWalk) StopWalking(immediately);
    m_StickPos = glm::vec2(0);
}

void PopJoystick::Hide() {
    Object().Get<Panel>()->SetAlpha(0);
}
