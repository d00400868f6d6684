/*
 * Small components that touches and other objects drive: a sprite animation shown on demand, a
 * base for swiped content, a touch box that moves to the middle, and buttons that switch a list of
 * objects on or off. For a swipe, OnPress hands press and release to SwipeReader, which on release
 * may call ClickMethod or DragScroll. By default DragScroll starts MoveScroll, which waits for the
 * frame's end before EndMove.
 */
#include "core/widgets/small_widgets.h"

#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/sprite_animation.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(SpinObject, Component, FIELDS(fixedSpriteName), METHODS(Spin, UnSpin))
REFLECT(DragScrollUI, Component, FIELDS(ScrollingDirection, Texture1, Texture2), METHODS(OnPress))
REFLECT(BoxColliderToCenter, Component)
REFLECT(CustomOpenObjectsButton, Component, FIELDS(ObjectArray), METHODS(OnClick))
REFLECT(CustomCloseObjectsButton, Component, FIELDS(ObjectArray), METHODS(OnClick, CallOnClick))
REFLECT(Button_Custom, Button)

void SpinObject::OnCreate() {
    m_spriteAni = Object().Get<SpriteAnimation>();
    if (!m_spriteAni) return;
    m_spriteAni->Pause();
    m_spriteAni->SetNamePrefix(fixedSpriteName);
}

void SpinObject::Spin() {
    UiTools::SetActive(Object(), true);
    if (m_spriteAni) m_spriteAni->Play();
}

void SpinObject::UnSpin() {
    Object().SetActive(false);
}

float SpinObject::SpinDuration() {
    // Worked out once and kept: 12 frames at 24 per second give 0.5. Without an animation nothing
    // is kept and the answer is 0.
    if (!m_spinDuration && m_spriteAni)
        m_spinDuration = float(m_spriteAni->FrameCount()) / float(m_spriteAni->FramesPerSecond());
    return m_spinDuration.value_or(0);
}

void DragScrollUI::OnCreate() {
    bool isUpright = ScrollingDirection == eScrollingDirection::Up || ScrollingDirection == eScrollingDirection::Down;
    if (Texture1) m_moveValue = isUpright ? Texture1->Height() : Texture1->Width();
    glm::vec2 view = Object().Get<Panel>() ? Object().Get<Panel>()->ViewSize() : glm::vec2(0);
    Object().Add<TouchBox>().SetSize({view, 0});
}

void DragScrollUI::OnPress(bool isPress) {
    m_swipe.Press(
        Object(), isPress, [this] { ClickMethod(); }, [this](bool isNext) { DragScroll(isNext); });
}

Routine DragScrollUI::MoveScroll(bool) {
    co_await EndOfFrame();
    EndMove();
}

void BoxColliderToCenter::OnStart() {
    auto box = Object().Get<TouchBox>();
    if (!box) return;
    glm::vec3 way(0);
    // The root's own position is left out, and the parents' scale and turn don't count. An object
    // at (100, 0) under a parent at (50, 20), itself below the root, gives way (150, 20), so the
    // centre goes to (-150, -20).
    for (Ref<SceneObject> object = Object(); object->Parent(); object = object->Parent())
        way += object->LocalPosition();
    box->SetCenter({-way.x, -way.y, 0});
}

static void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const Ref<SceneObject>& object : objects)
        if (object) UiTools::SetActive(*object, isActive);
}

void CustomOpenObjectsButton::OnClick() {
    SetAllActive(ObjectArray, true);
}

void CustomCloseObjectsButton::OnClick() {
    SetAllActive(ObjectArray, false);
}
