/*
 * Turns the drag of one finger into the two movement flags of a receiver, which acts on them in
 * its own OnFrame. OnPress takes hold of the touch, OnFrame follows it while it is down, and LetGo
 * puts knob and flags back to rest.
 */
#include "games/party/suika/whale/stick_horizontal.h"

#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(StickReceiver_Horizontal, Component, METHODS(OnLeft, OnRight))
REFLECT(StickHandler_Horizontal, Component,
        FIELDS(m_receiver, m_stickSprite, m_stickSpriteNormal, m_stickSpriteClick, m_stickRadius), METHODS(OnPress))

void StickReceiver_Horizontal::OnFrame() {
    if (onMoveLeft) MoveLeft();
    if (onMoveRight) MoveRight();
}

void StickHandler_Horizontal::OnCreate() {
    m_spriteCenter = m_stickSprite->Object().LocalPosition();
}

// The end of the touch is seen in the frame: a board that has stopped meanwhile takes no more events.
void StickHandler_Horizontal::OnPress(bool isPressed) {
    // While a finger holds the knob, a second one is ignored.
    if (!isPressed || m_touch || !m_receiver->isActive) return;
    m_touch = UiInput::CurrentTouch();
    if (m_touch) m_stickSprite->SetSpriteName(m_stickSpriteClick);
}

void StickHandler_Horizontal::OnFrame() {
    constexpr float DEAD_ZONE = 1;
    if (!m_touch) return;
    if (!m_touch->isDown) return LetGo();
    SceneObject& knob = m_stickSprite->Object();
    float x = m_spriteCenter.x + UiTools::FromScreen(m_touch->position, Object()).x;
    x = std::clamp(x, -m_stickRadius, m_stickRadius);
    // Within 1 unit of zero nothing moves: 0.5 is still CENTER, 1.5 is RIGHT.
    SetState(x < -DEAD_ZONE ? STATE::LEFT : x > DEAD_ZONE ? STATE::RIGHT : STATE::CENTER);
    knob.SetLocalPosition({x, m_spriteCenter.y, m_spriteCenter.z});
}

void StickHandler_Horizontal::SetState(STATE state) {
    // The flags are written only on a change, so a knob at rest in one state does not overwrite in
    // each frame what OnLeft and OnRight have set.
    if (std::exchange(m_currentState, state) == state) return;
    m_receiver->onMoveLeft = state == STATE::LEFT;
    m_receiver->onMoveRight = state == STATE::RIGHT;
}

void StickHandler_Horizontal::LetGo() {
    m_touch = nullptr;
    m_stickSprite->SetSpriteName(m_stickSpriteNormal);
    m_stickSprite->Object().SetLocalPosition(m_spriteCenter);
    m_currentState = STATE::CENTER;
    // Cleared directly, since SetState would skip the flags if the state were already CENTER.
    m_receiver->onMoveLeft = m_receiver->onMoveRight = false;
}
