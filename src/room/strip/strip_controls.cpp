/*
 * Switches the slots between high and low and between column and strip, and films the local
 * player's face into a texture. The reduce button changes its own state when it hears the event,
 * not on the click, while SlotTranslate keeps its state itself. Column and strip are shown and
 * hidden by alpha alone. A layer mask of 0 makes SlotCharWindow turn its camera off.
 */
#include "room/strip/strip_controls.h"

#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/ui/button.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "room/state/waitingroom_state.h"

REFLECT(SlotRecduceButton, Component, METHODS(OnClick))
REFLECT(SlotTranslate, Component, FIELDS(Slot, Slot_Side, Slot_Camera), METHODS(TranslateSlot))
REFLECT(SlotCharWindow, Component, FIELDS(m_camera))

void SlotRecduceButton::OnCreate() {
    EventHub::OnReduceSlot.Add(this, &SlotRecduceButton::OnReduceSlot);
}

void SlotRecduceButton::OnClick() {
    // While the strip is high this asks for true, meaning reduced; the next click then asks for
    // false.
    EventHub::ReduceSlot(m_isNowLarge);
}

void SlotRecduceButton::OnReduceSlot(bool isReduced) {
    m_isNowLarge = !isReduced;
    Object().Get<Sprite>()->SetSpriteName(isReduced ? "navi_wait_maximize" : "navi_wait_minimize");
}

void SlotTranslate::TranslateSlot() {
    UIManager::Inst()->CloseSlideMenu();
    IsSideSlot = !IsSideSlot;
    Show();
}

// Both stay active, so that their routines run on.
void SlotTranslate::Show() {
    Slot->SetAlpha(IsSideSlot ? 0 : 1);
    Slot_Side->SetAlpha(IsSideSlot ? 1 : 0);
    Slot_Camera->SetLayerMask(IsSideSlot ? 0 : 1);
    // The picture shows the form a click leads to, not the present one.
    Object().GetInChildren<Button>()->SetNormalSprite(IsSideSlot ? "navi_wait_top" : "navi_wait_left");
}

void SlotCharWindow::OnCreate() {
    constexpr int PIXELS = 128;
    m_camera->SetTarget(std::make_shared<RenderTarget>(PIXELS, PIXELS));
    Object().Get<TextureWidget>()->SetTexture(m_camera->Target()->Picture());
}

void SlotCharWindow::OnLateFrame() {
    constexpr glm::vec3 CHIN_TO_NOSE{0, 0.12f, 0};
    constexpr float DISTANCE = 1.5f;
    Ref<Waitingroom_State> state = m_camera->LayerMask() ? Waitingroom_State::Inst() : nullptr;
    Ref<CharInfo> avatar = state ? state->PlayerCharInfo() : nullptr;
    Ref<SceneObject> head = avatar ? avatar->GetCharRnd()->m_headHeight() : nullptr;
    // A missing state, avatar or head comes through as null, so the camera stops without a
    // separate check for each.
    m_camera->SetEnabled(head != nullptr);
    if (!head) return;
    glm::vec3 face = head->Position() + CHIN_TO_NOSE;
    m_camera->Object().SetPosition(face + avatar->Object().Forward() * DISTANCE);
    m_camera->Object().LookAt(face);
}
