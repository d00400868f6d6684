/*
 * Switches the stage between its cameras. Each shot but the standings goes through Announce, which
 * stops the opening, turns the cameras off, enables one and reports it; SetRanking enables two by
 * itself. The default camera is also a movable one: TakeView puts it before a chance's player or
 * at the ending's view, and SetDefault brings it back to the pose stored in OnCreate. The opening
 * plays its states in order and ends in that usual view.
 */
#include "games/quiz/king/stage/camera_ctrl_quiz.h"

#include "avatar/model/look_types.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "games/common/avatar_portrait.h"
#include "games/quiz/king/stage/quiz_raycast_check.h"
#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"

REFLECT(CameraCtrl_Quiz, Component,
        FIELDS(CamDefault, CamAnimator, CamEnding, CamTeamRank, CamChance, CamRanking_L, CamRanking_R, animCamera,
               sceneInfos, OpeningTime))

void CameraCtrl_Quiz::OnCreate() {
    const SceneObject& view = CamDefault->Object();
    // Read before a shot can move this camera, as SetDefault has to find the way back.
    defultCamaeraPos = view.Position();
    defaultForward = view.Forward();
    defaultFieldOfView = CamDefault->FieldOfView();
    quizRaycastCheck = CamDefault->Object().Add<QuizRaycastCheck>();
    quizRaycastCheck->SetCamera(CamDefault);
    CameraDisableAll();
}

void CameraCtrl_Quiz::CameraDisableAll() {
    for (Ref<Camera> camera : {CamDefault, CamAnimator, CamEnding, CamTeamRank, CamChance, CamRanking_L, CamRanking_R})
        camera->SetEnabled(false);
}

void CameraCtrl_Quiz::Announce(Ref<Camera> camera) {
    // A shot chosen during the opening cuts it off, and the opening's callback is then not called.
    IEStartSceneAnim.Stop();
    CameraDisableAll();
    camera->SetEnabled(true);
    EventHub::ChangeCamera(&camera->Object());
}

void CameraCtrl_Quiz::TakeView(glm::vec3 position, glm::vec3 forward, float fieldOfView) {
    CamDefault->SetEnabled(true);
    CamDefault->SetFieldOfView(fieldOfView);
    CamDefault->Object().SetPosition(position);
    CamDefault->Object().SetRotation(LookRotation(forward));
}

// ---- Shots

void CameraCtrl_Quiz::SetDefault() {
    Announce(CamDefault);
    TakeView(defultCamaeraPos, defaultForward, defaultFieldOfView);
}

void CameraCtrl_Quiz::SetChance(const SceneObject& target) {
    constexpr float DISTANCE = 4.75f, HEIGHT = 1.5f;
    // The default camera goes 4.75 in front of the target, at a fixed height, and looks back at
    // it. CamChance stays enabled beside it.
    glm::vec3 ahead = target.Forward(), place = target.Position() + DISTANCE * ahead;
    Announce(CamChance);
    TakeView({place.x, HEIGHT, place.z}, -ahead, CamDefault->FieldOfView());
}

// Kids stand on stools.
static float HeightOf(FIGURE figure) {
    return CustomFunction::IsKid(figure) ? 1.35f : AvatarPortrait::HeightOf(figure);
}

// A desk lies on its back: its upper side looks away from whoever stands before it.
void CameraCtrl_Quiz::SetRanking(const SceneObject& firstTarget, const SceneObject& secondTarget, FIGURE firstFigure,
                                 FIGURE secondFigure) {
    constexpr float DISTANCE = 2;
    // Announce isn't used here, as it enables one camera only, so the opening has to be stopped by
    // hand.
    IEStartSceneAnim.Stop();
    CameraDisableAll();
    auto film = [](Camera& camera, const SceneObject& desk, FIGURE figure) {
        // A desk at z = 5 whose upper side points along +z puts the camera at z = 3, looking along
        // +z.
        glm::vec3 up = desk.Up(), place = desk.Position() - DISTANCE * up;
        camera.SetEnabled(true);
        camera.Object().SetPosition({place.x, HeightOf(figure), place.z});
        camera.Object().SetRotation(LookRotation(up));
    };
    film(*CamRanking_L, firstTarget, firstFigure);
    film(*CamRanking_R, secondTarget, secondFigure);
}

void CameraCtrl_Quiz::SetTeamRanking() {
    Announce(CamTeamRank);
}

void CameraCtrl_Quiz::SetEnding() {
    Announce(CamEnding);
    const SceneObject& view = CamEnding->Object();
    // Both cameras are enabled now, with one and the same view.
    TakeView(view.Position(), view.Forward(), CamEnding->FieldOfView());
}

// ---- The opening

void CameraCtrl_Quiz::Opening(Callback<void()> callback) {
    Announce(CamAnimator);
    IEStartSceneAnim = PlayOpening(std::move(callback));
}

Routine CameraCtrl_Quiz::PlayOpening(Callback<void()> callback) {
    // A copy, because the routine is suspended inside the loop and a change of sceneInfos
    // meanwhile would break its iterators.
    for (std::string state : std::vector(sceneInfos)) {
        animCamera->Play(state);
        co_await Until([this, state] {
            AnimatorState now = animCamera->CurrentState();
            // The name is checked too, so that the time of the state before doesn't count.
            return now.name == state && now.time >= 1;
        });
    }
    // SetDefault stops whatever this member holds. If that were still this routine, the callback
    // below wouldn't be reached.
    IEStartSceneAnim = {};  // it goes on to its end
    SetDefault();
    callback();
}

void CameraCtrl_Quiz::SetEmotionActive(bool isActive) {
    quizRaycastCheck->SetCheckState(isActive);
}
