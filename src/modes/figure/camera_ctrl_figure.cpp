/*
 * Registers the skating camera with its intro and result cameras.
 */
#include "modes/figure/camera_ctrl_figure.h"

#include "platform/render/camera.h"

REFLECT(CameraCtrl_Figure, CameraCtrl_Base, FIELDS(IntroCamera, result_Cam))
