#pragma once
#include "platform/scene/scene_object.h"

class Animator;
class Camera;

// Films the dancer in the spotlight, shot after shot. Its parent is the mount, which stands where the show is.
class DanceTimeCamera : public Component {
    COMPONENT(DanceTimeCamera)
public:
    void OnCreate() override;
    void OnLateFrame() override;

    void RestartCamera();  // with the next shot
    void PauseCamera();
    void SetDanceCamPosition(glm::vec3 pos) { m_danceCamPos = pos; }  // from the next shot on

private:
    void ChageState();
    void PlaceMount();
    void SetFOV(int fov);
    void SetKid(bool isKid);

    int LimitIndex = 1;                // the shots are numbered from 1 to this
    std::vector<int> CameraIndexList;  // those with which the first show may begin
    std::string CameraName;            // of the shots' states, without the number

    Ref<Camera> m_danceCamera;
    Ref<Animator> m_danceCameraAnimator;
    Ref<SceneObject> m_targetTF;
    int m_stateIndex = 0;
    glm::vec3 m_danceCamPos{0};
    bool m_isKid = false;
};
