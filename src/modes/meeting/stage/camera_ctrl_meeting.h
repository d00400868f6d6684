#pragma once
#include "modes/meeting_types.h"
#include "play/stage/cameras/camera_ctrl_base.h"

// Shows everybody, or from near by a couple alone: the others are out of sight then.
class CameraCtrl_Meeting : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_Meeting)
public:
    void OnStart() override { DefultCamera(); }
    void StartDanceCamera() override;
    void EndDanceCamera() override;
    void ResultCamera() override { TakeResultShot(); }

    void DefultCamera();
    void SetPlayerSlot(MeetingGenderType type);  // the couple at this stand; nobody's is the view of all
    void VoteCam();
    void ArrowResultCam();

private:
    struct View;
    void Take(const View& view);

    MeetingGenderType m_type = MeetingGenderType::None;
};
