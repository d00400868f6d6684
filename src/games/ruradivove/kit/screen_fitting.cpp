/*
 * Fits layouts, cameras and the display to screens of other shapes. The canvas scalers remember
 * the last size of their roots and act only when it changes: the base class resizes the bars below
 * the root, then OnResized lets a derived class lay out its halves. The camera holds its sideways
 * angle of view by changing the vertical one, and does so only when the aspect changes.
 */
#include "games/ruradivove/kit/screen_fitting.h"

#include "core/rules/custom_function_ui.h"
#include "games/lab/lab_game.h"
#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/stage/renderer.h"
#include "platform/ui/root.h"
#include "platform/ui/widget.h"

REFLECT(FillRectTransform, Component,
        FIELDS(leftRectTransform, rightRectTransform, topRectTransform, bottomRectTransform))
REFLECT(CanvasScreenScaler, Component, FIELDS(canvasScaleres, defaultWidth, defaultHeight))
REFLECT(CanvasScalerResolution, CanvasScreenScaler, FIELDS(IsLandscape, ResizeRectTransform))
REFLECT(RectTransformResolution, Component, FIELDS(ChildRectTransform))
REFLECT(FollowTargetResolution, Component, FIELDS(TargetRect))
REFLECT(CameraScreenResolution, Component, FIELDS(MainCam, DefaultFOV, DefaultAspect))
REFLECT(RefreshShader, Component)

static void Resize(const Ref<Widget>& widget, glm::vec2 size) {
    // Sizes are rounded to whole units, and a missing widget is passed over.
    if (widget) widget->SetSize(int(std::lround(size.x)), int(std::lround(size.y)));
}

void FillRectTransform::SetSize(glm::vec2 defaultSize, glm::vec2 canvasSize) {
    float shape = defaultSize.x / defaultSize.y;
    // Half of what is left on each axis when the design fills the other, so the two signs differ.
    // For 1280x720, a canvas of 1600x720 gives (160, -90) and bars of 160x720 at the sides;
    // 1280x960 gives 120 in y and bars of 1280x120 at the ends.
    glm::vec2 free = (canvasSize - glm::vec2(canvasSize.y * shape, canvasSize.x / shape)) / 2.f;
    if (free.x == 0) return;
    glm::vec2 side = free.x > 0 ? glm::vec2(free.x, canvasSize.y) : glm::vec2(0);
    glm::vec2 end = free.x > 0 ? glm::vec2(0) : glm::vec2(canvasSize.x, free.y);
    Resize(leftRectTransform, side);
    Resize(rightRectTransform, side);
    Resize(topRectTransform, end);
    Resize(bottomRectTransform, end);
}

// ---- Canvases

void CanvasScreenScaler::OnCreate() {
    for (const Ref<Root>& canvas : canvasScaleres) canvas->SetFrame(defaultWidth, defaultHeight, Root::Fit::Inside);
    canvasRectSizeArray.resize(canvasScaleres.size());
    OnFrame();
}

void CanvasScreenScaler::OnFrame() {
    for (size_t i = 0; i < canvasScaleres.size(); ++i) {
        glm::vec2 size = canvasScaleres[i]->Size();
        // The new size is stored as it is compared. The array starts at zero, so the first pass
        // counts a canvas of any real size as changed.
        if (std::exchange(canvasRectSizeArray[i], size) == size) continue;
        if (Ref<FillRectTransform> bars = canvasScaleres[i]->Object().GetInChildren<FillRectTransform>(true))
            bars->SetSize({defaultWidth, defaultHeight}, size);
        OnResized(size);
    }
}

void CanvasScalerResolution::OnCreate() {
    canvasScaleres = {Object().Get<Root>()};
    // Must come before the base call, which hands both numbers to the root.
    if (!IsLandscape) std::swap(defaultWidth, defaultHeight);
    CanvasScreenScaler::OnCreate();
}

void CanvasScalerResolution::OnResized(glm::vec2 canvas) {
    for (const Ref<Widget>& half : ResizeRectTransform) Resize(half, {canvas.x / 2, canvas.y});
}

void RectTransformResolution::OnFrame() {
    constexpr float WIDTH = 1280, HEIGHT = 720;
    glm::vec2 screen(ScreenSize());
    // 2400x1080 gives 1600, with halves of 800. 1024x768 would give 960 and is held at 1280.
    float width = std::max(HEIGHT / screen.y * screen.x, WIDTH);
    Resize(Object().Get<Widget>(), {width, HEIGHT});
    for (const Ref<Widget>& half : ChildRectTransform) Resize(half, {width / 2, HEIGHT});
}

void FollowTargetResolution::OnFrame() {
    Resize(Object().Get<Widget>(), {TargetRect->Width(), TargetRect->Height()});
}

// ---- Cameras and the device

void CameraScreenResolution::OnStart() {
    // With the defaults, 60 degrees from top to bottom come to about 36 from side to side.
    defaultHFOV = 2 * glm::degrees(std::atan(std::tan(glm::radians(DefaultFOV) / 2) * DefaultAspect));
    currentAspect = DefaultAspect;
    UpdateFov();
}

float CameraScreenResolution::AngleOf(float fieldOfView) const {
    return 2 * glm::degrees(std::atan(std::tan(glm::radians(fieldOfView) / 2) * MainCam->Aspect()));
}

void CameraScreenResolution::UpdateFov() {
    float aspect = MainCam->Aspect();
    if (aspect == currentAspect) return;
    currentAspect = aspect;
    auto errorOf = [this](float angle) { return std::abs(defaultHFOV - AngleOf(angle)); };
    // A narrower screen needs a larger angle. The walk starts from the default, not from the last
    // result, so the outcome depends on the aspect alone: at 0.5 it goes from 60 up to 66, where
    // another degree would only add to the error.
    float step = aspect < DefaultAspect ? 1 : -1, best = std::floor(DefaultFOV);
    while (best + step >= 1 && errorOf(best + step) < errorOf(best)) best += step;
    MainCam->SetFieldOfView(best);
}

void RefreshShader::OnStart() {
    // Shared materials are changed in place, so other renderers that use them get the new shader
    // too. A shader whose name is not found stays.
    for (Ref<Renderer> renderer : Object().GetAllInChildren<Renderer>(true))
        for (const std::shared_ptr<Material>& material : renderer->SharedMaterials())
            if (material && material->GetShader())
                if (auto own = Shader::Find(material->GetShader()->Name())) material->SetShader(own);
}

// A visit gives the display back at its end, whatever has become of the game.
void GameViewOrientationChanger::ChangeGameView(bool isPortrait) {
    // Equal values mean that the display is turned the other way from the one asked for.
    if (isPortrait != CustomFunction::IsLandscape()) return;
    if (Ref<LabGame> visitor = LabGame::Playing()) {
        isPortrait ? visitor->Visit.TurnUpright() : visitor->Visit.TurnBack();
        return;
    }
    isPortrait ? CustomFunction::SetPortrait() : CustomFunction::SetLandscape();
}
