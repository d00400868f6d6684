/*
 * Films with the intro camera until StartCamera switches to the fixed one. A fever moves that same
 * fixed camera into a close-up, so its shot is stored at the start and put back at the end.
 */
#include "modes/frozen_world/camera_ctrl_frozen_world.h"

#include "avatar/model/player_info.h"
#include "platform/render/camera.h"

REFLECT(CameraCtrl_FrozenWorld, CameraCtrl_Base, FIELDS(IntroCamera))

void CameraCtrl_FrozenWorld::OnCreate() {
    FilmWith(IntroCamera);
}

// Each mission calls for it.
void CameraCtrl_FrozenWorld::StartCamera() {
    if (!FixedCam->IsEnabled()) FilmWith(FixedCam);
}

void CameraCtrl_FrozenWorld::FeverCamera(int, bool isFeverTime, Ref<SceneObject> tr) {
    SceneObject& camera = FixedCam->Object();
    if (isFeverTime) {
        // Stored only once: if a second fever call came before the end, the close-up would
        // otherwise be kept as the normal shot.
        if (!m_beforeFever) m_beforeFever = {camera.Position(), camera.Rotation(), FixedCam->FieldOfView()};
        FixedCam->SetFieldOfView(20);
        return m_closeUp.Begin(camera, tr, PlayerInfo::Inst()->m_Figure);
    }
    m_closeUp.End();
    if (!m_beforeFever) return;
    camera.SetPosition(m_beforeFever->position);
    camera.SetRotation(m_beforeFever->rotation);
    // The exchange empties the store, so another call for the end changes nothing.
    FixedCam->SetFieldOfView(std::exchange(m_beforeFever, std::nullopt)->fieldOfView);
}
