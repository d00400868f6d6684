/*
 * Passes the ending camera to FilmWith for the finish and null before the dance filming begins,
 * both only while IsMoving() holds.
 */
#include "modes/fighter/camera_ctrl_dance_fighter.h"

#include "platform/render/camera.h"

REFLECT(CameraCtrl_DanceFighter, CameraCtrl_TS, FIELDS(m_EndingCam))

void CameraCtrl_DanceFighter::StartDanceCamera() {
    if (!IsMoving()) return;
    FilmWith(nullptr);
    CameraCtrl_TS::StartDanceCamera();
}

void CameraCtrl_DanceFighter::EndingCam() {
    if (IsMoving()) FilmWith(m_EndingCam);
}
