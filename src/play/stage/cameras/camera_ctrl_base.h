#pragma once
#include "platform/scene/scene_object.h"

class Animator;
class Camera;
class DanceTimeCamera;
enum class FIGURE : int;

// Chooses which camera films the stage, and tells every change to the hub. With the player's camera option off there is
// only the fixed one.
class CameraCtrl_Base : public Component {
    COMPONENT(CameraCtrl_Base)
public:
    void OnCreate() override;

    virtual void SetCamSpeed(float speed);
    virtual void StartDanceCamera();
    virtual void EndDanceCamera();
    virtual void DefaultCamera(int userCount) {}
    virtual void RankCamera(FIGURE leftFigure, FIGURE rightFigure) {}
    virtual void StartCamera() {}
    virtual void ResultCamera() {}
    virtual void OnFixedCamera(bool isActive) {}
    virtual void FeverCamera(int slot, bool isFeverTime, Ref<SceneObject> tr) {}
    virtual void OpeningCam(bool active) {}
    virtual void EndingCam() {}
    virtual void PlayIngameCam() {}
    virtual void LongCam_Start() {}
    virtual void LongCam_End() {}
    void FixedCamera();
    void RefreshCamera();

protected:
    virtual void EndCamera() {}

    static bool IsOptionOn();
    bool IsMoving() const { return IsOptionOn() && DefaultCam; }  // the option may have been off at the creation
    static void Announce(Ref<Component> camera);
    void EnableDefaultCamera(bool isEnabled);
    void EnableDanceTimeCamera(bool isEnabled);
    void PlaceFixedCamera(int dummyCount);
    // The only one to film from now on, or none; the hub hears of it.
    void FilmWith(Ref<Camera> chosen);
    virtual std::vector<Ref<Camera>> Cameras() const { return {FixedCam, DefaultCam}; }
    Ref<Camera> UsualCamera() const { return IsMoving() ? DefaultCam : FixedCam; }
    void TakeResultShot();  // the winners from near by, over whatever other cameras have drawn
    void PlayMove(const std::string& state);

    Ref<Camera> FixedCam, DefaultCam, DanceTimeCam;
    Ref<DanceTimeCamera> DanceTimeCamScript;
    Ref<Animator> m_defaultCam_animator;
    bool m_onFeverMode = false;
    bool m_onFixedCam = false;
    bool m_isEndCam = false;  // a mode has gone to its closing camera
    float CameraSpeed = 1;
    glm::vec3 m_danceCamPos{0.1f, 0, 0};
};
