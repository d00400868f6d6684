#pragma once
#include "platform/scene/scene_object.h"
#include "platform/stage/virtual_camera.h"

class Animator;
class AssetUse;
class Camera;
class ParticleSystem;

// The cameras of the pool: the opening flight, the fixed one for the song, and a shot of whoever falls in. It also has
// the splashes.
class CinemaCamera_PoolParty : public Component {
    COMPONENT(CinemaCamera_PoolParty)
public:
    CinemaCamera_PoolParty();
    ~CinemaCamera_PoolParty() override;
    void OnCreate() override;
    void OnDestroy() override;

    void StartIntroCamera();
    void EndIntroCamera();
    void ChangeFixedCamera();                              // also in the middle of a shot
    void PlayCinemaCamera(int slot, SceneObject& avatar);  // unless there is a shot already
    void OnSplash(int slot);

private:
    void Film(Ref<Camera> camera);
    void LoadSplashes();
    void LoadedParticle(Ref<SceneObject> splash);
    Routine IWaitForCinemaTime();

    glm::vec3 cinemaPosition{0};  // for those on the left; the others are filmed from the other side
    Ref<Animator> openingAnimator;
    Ref<Camera> fixedCamera, directorCamera;
    Ref<CameraBrain> cinemaBrainCam;
    Ref<VirtualCamera> cinemaVirtualCam;

    float fov = 0;
    ShakeProfile noise;
    std::unique_ptr<AssetUse> m_splashUse;
    std::vector<Ref<SceneObject>> effectList;  // by slot
    bool m_isOpening = false;
    Routine cinemaTimeline;
};
