/*
 * Switches a stage between its default camera, its fixed one, the pair of a duel and the one of
 * the result. RankCamera disables the song's camera in favour of the duellists', StartCamera
 * reverses that, OnFixedCamera may interrupt the song's view, and ResultCamera replaces them all.
 * IsMoving() decides whether the default or the fixed camera films the song.
 */
#include "play/stage/cameras/camera_ctrl_style.h"

#include "avatar/model/look_types.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "play/stage/cameras/dance_time_camera.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CameraCtrl_Style, CameraCtrl_Base, FIELDS(RankingLeftCam, RankingRightCam, RankingResultCam))

static void AimAtDuellist(SceneObject& camera, FIGURE figure) {
    using enum FIGURE;
    struct Shot {
        FIGURE figure;
        float height, fieldOfView;
    };
    constexpr Shot SHOTS[] = {{F1, 1.29f, 19},    {M1, 1.29f, 21}, {M2, 1.27f, 20}, {F2, 1.29f, 20},
                              {M3, 1.27f, 20.5f}, {F3, 1.28f, 21}, {M4, 1.26f, 20}, {F4, 1.27f, 20.5f}};
    const Shot* shot = std::ranges::find(SHOTS, figure, &Shot::figure);
    // A figure without a row gets the first one, F1's: height 1.29 and a field of view of 19.
    if (shot == std::end(SHOTS)) shot = SHOTS;
    glm::vec3 place = camera.LocalPosition();
    camera.SetLocalPosition({place.x, shot->height, place.z});
    camera.Get<Camera>()->SetFieldOfView(shot->fieldOfView);
}

void CameraCtrl_Style::OpenOnDefaultCamera(int dummyCount) {
    DefaultCamera(dummyCount);
    FixedCam->Object().SetActive(false);
    Announce(DefaultCam);
}

void CameraCtrl_Style::SetDuelCamerasActive(bool isActive) {
    // Either may be null here, whereas RankCamera dereferences both and needs them set.
    for (const Ref<SceneObject>& camera : {RankingLeftCam, RankingRightCam})
        if (camera) camera->SetActive(isActive);
}

void CameraCtrl_Style::RankCamera(FIGURE leftFigure, FIGURE rightFigure) {
    AimAtDuellist(*RankingLeftCam, leftFigure);
    AimAtDuellist(*RankingRightCam, rightFigure);
    (IsMoving() ? DefaultCam : FixedCam)->SetEnabled(false);
    SetDuelCamerasActive(true);
}

void CameraCtrl_Style::StartCamera() {
    SetDuelCamerasActive(false);
    if (!IsMoving()) return FixedCam->SetEnabled(true);
    FixedCam->Object().SetActive(false);  // it has filmed what some modes show before the song
    EnableDefaultCamera(true);
    Announce(DefaultCam);
    PlayOpening();
}

void CameraCtrl_Style::ResultCamera() {
    // Routines and delayed calls end first, or one could still switch the view after the result
    // has taken over.
    StopRoutines();
    CancelCalls();
    if (IsMoving()) EnableDefaultCamera(false);
    FixedCam->Object().SetActive(false);
    SetDuelCamerasActive(false);
    RankingResultCam->SetActive(true);
    FixedCam->Object().SetLocalPosition({0, 1.45f, -8});
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    // One above the highest queue of the spotlights, so a maximum of 3000 gives 3001; without a
    // manager it is 1.
    EventHub::ChangeCameraWithRenderQueue(&FixedCam->Object(), (spotlight ? spotlight->GetMaxRenderQueue() : 0) + 1);
}

bool CameraCtrl_Style::IsFilmingShow() const {
    return DanceTimeCamScript && DanceTimeCamScript->IsEnabled();
}

// In a duel the other's score may begin the show before the player's own mission is graded.
void CameraCtrl_Style::StartDanceCamera() {
    // The base runs first, because the test below must see the state it leaves.
    CameraCtrl_Base::StartDanceCamera();
    if (IsFilmingShow()) FixedCam->Object().SetActive(false);
}

void CameraCtrl_Style::OnFixedCamera(bool isActive) {
    if (!IsMoving()) return;
    m_onFixedCam = isActive;
    // The wish is recorded above even so, but releasing the fixed camera during the show must not
    // bring the default one back over it.
    if (!isActive && IsFilmingShow()) return;
    EnableDefaultCamera(!isActive);
    FixedCam->Object().SetActive(isActive);
    Announce(isActive ? FixedCam : DefaultCam);
}
