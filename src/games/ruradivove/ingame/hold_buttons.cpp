/*
 * Passes a press or release on to the game's components, by the method name that the subclass
 * returns from Operation.
 */
#include "games/ruradivove/ingame/hold_buttons.h"

#include "platform/scene/scene_object.h"

REFLECT(HoldButton, Component, FIELDS(SceneController), METHODS(OnPress))
REFLECT(AttackButtonController, HoldButton)
REFLECT(DefenceButtonController, HoldButton)

void HoldButton::OnPress(bool isPressed) {
    SceneController->SendMessage(Operation(), {isPressed});
}
