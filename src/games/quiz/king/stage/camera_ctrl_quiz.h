#pragma once
#include "platform/scene/component.h"

class Animator;
class Camera;
class QuizRaycastCheck;
enum class FIGURE : int;

// Chooses the shot of a quiz's stage, and tells every change but that of the standings to the hub.
class CameraCtrl_Quiz : public Component {
    COMPONENT(CameraCtrl_Quiz)
public:
    void OnCreate() override;

    void Opening(Callback<void()> callback);  // its cut scene, and then the usual view
    void SetDefault();
    void SetChance(const SceneObject& target);
    // The faces of two players, side by side, over their desks.
    void SetRanking(const SceneObject& firstTarget, const SceneObject& secondTarget, FIGURE firstFigure,
                    FIGURE secondFigure);
    void SetTeamRanking();
    void SetEnding();
    void SetEmotionActive(bool isActive);  // a tap on an avatar opens the emotes

    float OpeningTime = 11.029f;

private:
    Routine PlayOpening(Callback<void()> callback);
    void CameraDisableAll();
    void Announce(Ref<Camera> camera);
    void TakeView(glm::vec3 position, glm::vec3 forward, float fieldOfView);

    Ref<Camera> CamDefault, CamAnimator, CamEnding, CamTeamRank, CamChance, CamRanking_L, CamRanking_R;
    Ref<Animator> animCamera;
    std::vector<std::string> sceneInfos;  // the states of the cut scene

    glm::vec3 defultCamaeraPos{0}, defaultForward{0, 0, 1};
    float defaultFieldOfView = 60;
    Ref<QuizRaycastCheck> quizRaycastCheck;
    Routine IEStartSceneAnim;
};
