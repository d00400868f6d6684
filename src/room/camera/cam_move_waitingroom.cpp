/*
 * Shifts the camera's viewport sideways, a little each frame, towards 0.6 of the screen while the
 * half window is open and back to 0 once it closes.
 */
#include "room/camera/cam_move_waitingroom.h"

#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(CamMove_Waitingroom, Component)

void CamMove_Waitingroom::OnCreate() {
    EventHub::OnOpenHalfPopup.Add(this, &CamMove_Waitingroom::OpenPopup);
}

void CamMove_Waitingroom::OnLateFrame() {
    constexpr float FULL_GAP = 0.6f, SECONDS = 0.3f;
    // The full way takes 0.3 seconds, so a frame of 0.05 seconds moves it by 0.1.
    float step = Time::Delta() * FULL_GAP / SECONDS;
    float gap = std::clamp(m_Gap + (m_isOpen ? step : -step), 0.f, FULL_GAP);
    // The clamp returns the exact end value, so at rest the viewport is not written again.
    if (gap == m_Gap) return;
    Ref<Camera> camera = Object().Get<Camera>();
    Rect viewport = camera->Viewport();
    viewport.x = m_Gap = gap;
    camera->SetViewport(viewport);
}
