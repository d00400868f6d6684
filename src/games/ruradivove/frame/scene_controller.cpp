/*
 * Marks a screen as loaded after a frame, and widens its cameras when the window is narrower than
 * the layout they were made for. Cameras are touched only when the aspect ratio has changed.
 */
#include "games/ruradivove/frame/scene_controller.h"

#include "platform/render/camera.h"
#include "platform/render/window.h"

REFLECT(SceneController, Component, FIELDS(cameras, defaultCameraValues, baseWidth, baseHeight), METHODS(GotoNextScene))

void SceneController::OnStart() {
    WaitingForSceneLoading();
}

Routine SceneController::WaitingForSceneLoading() {
    co_await NextFrame();
    LoadingComplete = true;
}

void SceneController::OnFrame() {
    AdjustScreenView();
}

void SceneController::AdjustScreenView() {
    glm::vec2 screen(ScreenSize());
    float aspect = screen.x / screen.y;
    if (aspect == currentAspect) return;
    currentAspect = aspect;
    // A 4:3 window against 1280 by 720 gives 1.333, and a wider one gives 1. A field of view of 60
    // degrees then becomes about 75; it is scaled through its tangent because the visible width
    // grows with that and not with the angle.
    float narrowness = std::max(baseWidth / baseHeight / aspect, 1.f);
    for (size_t i = 0; i < std::min(cameras.size(), defaultCameraValues.size()); ++i) {
        Camera& camera = *cameras[i];
        // Taken from the default and not from the camera, so repeated changes don't add up.
        float value = defaultCameraValues[i];
        if (camera.IsOrthographic())
            camera.SetOrthographicSize(value * narrowness);
        else
            camera.SetFieldOfView(2 * glm::degrees(std::atan(std::tan(glm::radians(value) / 2) * narrowness)));
    }
}
