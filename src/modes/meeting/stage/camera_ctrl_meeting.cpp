/*
 * Switches between a fixed camera, with one view of everybody, three of a couple and two more for
 * the vote and the result, and the scripted camera of dance times. m_type remembers the last stand
 * that was chosen, so that EndDanceCamera can go back to it; VoteCam and ArrowResultCam leave it
 * alone. A couple's view announces MeetingMode_CharacterDraw(false), while DefultCamera, VoteCam
 * and a dance announce true.
 */
#include "modes/meeting/stage/camera_ctrl_meeting.h"

#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "play/stage/cameras/dance_time_camera.h"

REFLECT(CameraCtrl_Meeting, CameraCtrl_Base)

struct CameraCtrl_Meeting::View {
    glm::vec3 position;
    float pitch, yaw, fieldOfView;
};

void CameraCtrl_Meeting::Take(const View& view) {
    FilmWith(FixedCam);
    FixedCam->Object().SetPosition(view.position);
    FixedCam->Object().SetEuler({view.pitch, view.yaw, 0});
    FixedCam->SetFieldOfView(view.fieldOfView);
}

void CameraCtrl_Meeting::DefultCamera() {
    m_type = MeetingGenderType::None;
    Take({{0, 2.1f, -12.5f}, 2.3f, 0, 20});
    EventHub::MeetingMode_CharacterDraw(true);
}

void CameraCtrl_Meeting::SetPlayerSlot(MeetingGenderType type) {
    static constexpr View COUPLES[] = {{{2.8f, 1.83f, -10.24f}, 1.9f, -26.2f, 15},
                                       {{0, 1.83f, -11}, 1.9f, 0, 15},
                                       {{-0.3f, 1.83f, -11.34f}, 1.9f, 13.5f, 15}};
    // None is 99, and 99 % 3 is 0, so without this check it would show the first couple.
    if (type == MeetingGenderType::None) return DefultCamera();
    m_type = type;
    // Roles three apart share a view: Male2 (1) and Female2 (4) both take entry 1.
    Take(COUPLES[size_t(type) % std::size(COUPLES)]);
    EventHub::MeetingMode_CharacterDraw(false);
}

void CameraCtrl_Meeting::VoteCam() {
    Take({{0, 1.6f, -10.7f}, 1.8f, 0, 15});
    EventHub::MeetingMode_CharacterDraw(true);
}

void CameraCtrl_Meeting::ArrowResultCam() {
    Take({{0, 4.68f, -9.18f}, 19.09f, 0, 20});
}

// ---- Dance times

void CameraCtrl_Meeting::StartDanceCamera() {
    if (!IsOptionOn() || !DanceTimeCamScript) {
        // DefultCamera resets m_type to None, which would make EndDanceCamera show everybody.
        MeetingGenderType seat = m_type;
        DefultCamera();
        m_type = seat;  // the view goes back there
        return;
    }
    FilmWith(nullptr);
    DanceTimeCamScript->SetEnabled(true);
    DanceTimeCamScript->RestartCamera();
    Announce(DanceTimeCamScript);
    EventHub::MeetingMode_CharacterDraw(true);
}

void CameraCtrl_Meeting::EndDanceCamera() {
    SetPlayerSlot(m_type);
}
