/*
 * Turns the wheel and the distance between two fingers into changes of the camera's field of view.
 * Both ways end in CamZoom, which sets the limits, and both announce the zoom through the event
 * ZoomPlay_Waitingroom. A pinch depends on state kept between frames: whether the first finger
 * came down off the interface, and the last distance.
 */
#include "room/camera/zoom_in_out.h"

#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/ui/ui_tools.h"
#include "room/sticks/fingers.h"

REFLECT(ZoomInOut, Component, METHODS(OnScroll))

void ZoomInOut::OnStart() {
    EventHub::ZoomPlay_Waitingroom();
}

void ZoomInOut::OnFrame() {
    if (UIManager::Inst()->State() == MenuState::CHACRATER_INFO) return;
    constexpr float WAY_OF_A_STEP = 40;
    // A positive wheel step narrows the view: one step gives -40 units, or 0.8 degrees less.
    if (float steps = UiInput::Wheel(); steps != 0 && !UiInput::Hovered()) OnScroll(-steps * WAY_OF_A_STEP);

    auto fingers = UiInput::Fingers();
    if (fingers.empty()) return;
    // Decided by the first finger alone and kept until it lifts, so a touch that began on the
    // interface cannot become a zoom.
    if (fingers[0].phase == TouchPhase::Began) m_isStart = !UiInput::IsOverUi();
    if (IsLifted(fingers[0])) m_isStart = false;
    if (!m_isStart || fingers.size() < 2) return;

    const SceneObject& interface = UIManager::Inst()->UIRoot();
    float distance = glm::distance(UiTools::FromScreen(fingers[0].position, interface),
                                   UiTools::FromScreen(fingers[1].position, interface));
    if (fingers[1].phase == TouchPhase::Began) {
        // The second finger's first distance is the starting point, so the change in this frame is
        // 0 and the view does not jump.
        m_Dist = distance;
        EventHub::ZoomPlay_Waitingroom();
    }
    // Spreading gives a negative change and zooms in: from 100 to 150 units is -50, or one degree
    // less.
    CamZoom(std::exchange(m_Dist, distance) - distance);
}

void ZoomInOut::OnScroll(float delta) {
    EventHub::ZoomPlay_Waitingroom();
    CamZoom(delta);
}

void ZoomInOut::CamZoom(float delta) {
    constexpr float DEGREES_A_UNIT = 0.02f, NEAREST = 11.5f, WIDEST = 20;
    Ref<Camera> camera = Object().Get<Camera>();
    if (!camera) return;
    float degrees = std::clamp(camera->FieldOfView() + delta * DEGREES_A_UNIT, NEAREST, WIDEST);
    camera->SetFieldOfView(degrees);
    // The name tags have a camera of their own, which needs the same angle for the tags to stay in
    // line with the avatars.
    if (Ref<SceneObject> tags = Object().FindChild("WaitingRoom_NameTagCamera"))
        tags->Get<Camera>()->SetFieldOfView(degrees);
}
