/*
 * Compares the renderer's switch with its last known state in each late frame and logs a change
 * with the call stack.
 */
#include "avatar/render/materials/mesh_markers.h"

#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(meshCapture, Component)
REFLECT(MaxHeightChecker, Component)

void meshCapture::OnCreate() {
    r = Object().Get<SkinnedRenderer>();
    last = r && r->IsEnabled();
}

void meshCapture::OnLateFrame() {
    // Without a SkinnedRenderer on its own object it stays silent.
    if (!r || r->IsEnabled() == last) return;
    last = !last;
    Log::Warning("[{}] Renderer.enabled changed to {}\nStack:\n{}", Name(), last ? "True" : "False",
                 Log::CaptureStack());
}
