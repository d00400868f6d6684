/*
 * Switches the prison's cameras, tells EventHub which one is on, and puts screen effects on them.
 */
#include "modes/explorer/prison/match/explorer_zodarazo_cam_manager.h"

#include "events/event_hub.h"
#include "platform/stage/camera_effect.h"

REFLECT(ExplorerZodaRazo_CamManager, Component, FIELDS(Scene))

void ExplorerZodaRazo_CamManager::SetCamera(View view) {
    m_view = view;
    for (const Ref<SceneObject>& camera : Scene) camera->SetActive(camera == Get(view));
    EventHub::ChangeCamera(Get(view).Get());
}

void ExplorerZodaRazo_CamManager::Shake() {
    constexpr float RADIUS = 0.3f, SECONDS = 0.6f;
    // Only the camera that SetCamera chose last shakes, and GetOrAdd uses its effect again on
    // later calls.
    Get(m_view)->GetOrAdd<ScreenShake>().Shake(RADIUS, SECONDS);
}

void ExplorerZodaRazo_CamManager::TurnGrey() {
    for (const Ref<SceneObject>& camera : Scene) camera->GetOrAdd<GrayscaleEffect>();
}
