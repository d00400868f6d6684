/*
 * Plays the touch sound for a press on the background while that is switched on. EventHub's
 * OnBackgroundTouch drives SetTouchable, which sets both the flag and the touch box. The flag
 * starts as false, so OnPress is silent until the first SetTouchable(true).
 */
#include "core/widgets/background_touch_area.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/ui/touch_box.h"

REFLECT(TestBackgroundTouchArea, Component, METHODS(OnPress))

constinit Ref<TestBackgroundTouchArea> TestBackgroundTouchArea::m_Inst;

void TestBackgroundTouchArea::OnCreate() {
    m_Inst = this;
    m_box = Object().GetInChildren<TouchBox>();
    EventHub::OnBackgroundTouch.Add(this, &TestBackgroundTouchArea::SetTouchable);
}

void TestBackgroundTouchArea::SetTouchable(bool isTouchable) {
    m_enableTouch = isTouchable;
    if (m_box) m_box->SetEnabled(isTouchable);
}

void TestBackgroundTouchArea::OnPress(bool isPressed) {
    // The release is passed over, so that one tap sounds once.
    if (isPressed && m_enableTouch && SoundManager::Inst()) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Touch);
}
