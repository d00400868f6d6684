/*
 * Fits camera viewports to a design shape, in fractions of the screen. CentredPicture finds the
 * largest centred rectangle of that shape; CameraAspectRatio2 refits it when the screen's size
 * changes and lets its subclasses choose a part through Choose. DuelCamera moves the camera
 * instead of its viewport.
 */
#include "play/stage/cameras/aspect_ratio.h"

#include "core/rules/custom_function_ui.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/viewport.h"

REFLECT(CameraAspectRatio, Component)
REFLECT(CameraAspectRatio2, Component, FIELDS(Width, Height))
REFLECT(CameraAspectRatio3, CameraAspectRatio2)
REFLECT(CameraAspectRatio4, CameraAspectRatio2, FIELDS(screenType))
REFLECT(DuelCamera, Component)
REFLECT(CharWinCamera, Component, FIELDS(viewPort))

static Rect CentredPicture(glm::vec2 screen, glm::vec2 design) {
    // Above 1 the screen is too wide, below 1 too narrow. For a 16:9 design, 1440x720 gives 1.125,
    // so the width is 0.889 with 0.056 free at either side; 960x720 gives 0.75, so the height is
    // 0.75 with 0.125 above and below.
    float ratio = (screen.x / screen.y) / (design.x / design.y);
    if (ratio < 1) return {0, (1 - ratio) / 2, 1, ratio};
    return {(1 - 1 / ratio) / 2, 0, 1 / ratio, 1};
}

void CameraAspectRatio::OnEnable() {
    Ref<Camera> camera = Object().Get<Camera>();
    camera->SetViewport(CentredPicture(camera->ScreenSize(), {1280, 720}));
}

void CameraAspectRatio2::OnFrame() {
    if (Object().Get<Camera>()->ScreenSize() != m_screen) SetCamera();
}

void CameraAspectRatio2::SetCamera() {
    Ref<Camera> camera = Object().Get<Camera>();
    m_screen = camera->ScreenSize();
    Rect whole = CentredPicture(m_screen, {Width, Height});
    if (m_screen.x <= m_screen.y) whole.y = 1 - whole.height;
    camera->SetViewport(Choose(whole, camera->Viewport()));
}

Rect CameraAspectRatio3::Choose(const Rect& whole, const Rect& present) const {
    return {present.x, whole.y, present.width, whole.height};
}

Rect CameraAspectRatio4::Choose(const Rect& whole, const Rect&) const {
    if (screenType == ScreenType::Full) return whole;
    // The whole is centred, so its right half begins at 0.5 at any width.
    return {screenType == ScreenType::HalfLeft ? whole.x : 0.5f, whole.y, whole.width / 2, whole.height};
}

void DuelCamera::OnFrame() {
    constexpr float USUAL_HALF = 8.f / 9;
    Ref<Camera> camera = Object().Get<Camera>();
    glm::vec3 place = Object().LocalPosition();
    float more = std::max(camera->Aspect() - USUAL_HALF, 0.f) * std::tan(glm::radians(camera->FieldOfView() / 2));
    // Moves outward by the width gained on one side at the distance |z|, which keeps the inner
    // edge in place. With aspect 1, a 90 degree view and z -9, an m_x of 2 becomes 3 and -2
    // becomes -3. Starting from m_x and not from the present x keeps the shift from adding up.
    Object().SetLocalPosition({m_x + std::copysign(more * std::abs(place.z), m_x), place.y, place.z});
}

void CharWinCamera::OnCreate() {
    if (viewPort) return viewPort->SetSourceCamera(Camera::ForLayer(Layers::Index("LowerUI")));
    viewPort = Object().Add<Viewport>();
    CustomFunction::SetViewport(*viewPort);
}
