/*
 * Moves a shutter between height 0, where it covers the prize, and 295, where it is out of the
 * way. The owner closes it, waits for IsClose, and calls SetIcon once it may be pulled. From then
 * on OnPress and OnFrame follow one finger, and letting go runs Open for the rest of the way.
 */
#include "shop/boxes/random_box_shutter.h"

#include "platform/scene/scene_object.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(RandomBoxShutter, Component, FIELDS(m_hint), METHODS(OnPress))

static constexpr float RAISED = 295, STEP = 13.75f;
static constexpr double PAUSE = 0.0125;

void RandomBoxShutter::Init() {
    m_moving.Stop();
    m_isClose = m_isTouch = false;
    SetHeight(RAISED);
    SetPullable(false);
}

void RandomBoxShutter::SetHeight(float y) {
    Object().SetLocalPosition({0, y, 0});
}

void RandomBoxShutter::SetPullable(bool isPullable) {
    Object().Get<TouchBox>()->SetEnabled(isPullable);
    m_hint->SetActive(isPullable);
}

void RandomBoxShutter::SetIcon() {
    SetPullable(true);
}

Routine RandomBoxShutter::Close() {
    constexpr int STEPS = 20;
    // The steps go from 295 down to 33.75, and the line after the loop lands on exactly 0.
    // m_isClose is set only then, because RandomBoxUI puts the prize in place as soon as it reads
    // true.
    for (int i = 0; i < STEPS; ++i) {
        SetHeight(RAISED - STEP * float(i));
        co_await Seconds(PAUSE);
    }
    SetHeight(0);
    m_isClose = true;
}

Routine RandomBoxShutter::Open() {
    SetPullable(false);
    // Starts from wherever the finger left it: from 100 it climbs in 14 steps to 292.5, then is
    // set to 295.
    for (float y = Object().LocalPosition().y; y + STEP <= RAISED; y += STEP) {
        SetHeight(y + STEP);
        co_await Seconds(PAUSE);
    }
    SetHeight(RAISED);
    m_isClose = false;
}

// ---- The finger

float RandomBoxShutter::FingerHeight(glm::vec2 finger) const {
    // Measured in the parent's space, as the shutter's own moves with the pull.
    return UiTools::FromScreen(finger, *Object().Parent()).y;
}

void RandomBoxShutter::OnPress(bool press) {
    // During a pull any further press event ends it, release or not. Even a short tap therefore
    // opens the shutter.
    if (m_isTouch) return LetGo();
    if (!press) return;
    m_isTouch = true;
    m_TouchIndex = UiInput::CurrentTouch()->finger;
    m_TouchPos = FingerHeight(UiInput::LastPosition());
}

void RandomBoxShutter::OnFrame() {
    if (!m_isTouch) return;
    auto fingers = UiInput::Fingers();
    auto finger = std::ranges::find(fingers, m_TouchIndex, &UiInput::Finger::finger);
    if (finger == fingers.end()) return LetGo();
    // The pull is relative: a finger that went down at 40 and is now at 140 holds the shutter at
    // 100.
    SetHeight(std::clamp(FingerHeight(finger->position) - m_TouchPos, 0.f, RAISED));
}

void RandomBoxShutter::LetGo() {
    m_isTouch = false;
    m_moving = Open();
}
