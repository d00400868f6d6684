#include "modes/zombie/camera_ctrl_zombie.h"

#include "play/stage/cameras/dance_time_camera.h"

REFLECT(CameraCtrl_Zombie_Classic, CameraCtrl_Classic)
REFLECT(CameraCtrl_Zombie_Bubble, CameraCtrl_Bubble)

// The show is danced in the middle, where the zombie has stood.
void CameraCtrl_Zombie_Bubble::OnStart() {
    CameraCtrl_Bubble::OnStart();
    m_danceCamPos = {0.1f, 0, 0};
    if (DanceTimeCamScript) DanceTimeCamScript->SetDanceCamPosition(m_danceCamPos);
}
