#include "room/camera/taget_camera.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_math.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/physics/collider.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(TagetCamera, Component)
REFLECT(ObserverTaget, Component)

static Ref<BoxCollider> WalkingZone() {
    Ref<SceneObject> zone = Scene::FindTagged("Walking Zone");
    return zone ? zone->Get<BoxCollider>() : nullptr;
}

// The corner with the least coordinates for -1, that with the greatest for 1.
static glm::vec3 CornerOf(const BoxCollider& zone, float side) {
    // Half the size to either side of the centre: a centre at x 1 and a size of 10 give -4 and 6.
    return zone.Object().Position() + zone.Center() + zone.Size() * side / 2.f;
}

// ---- The camera

void TagetCamera::OnStart() {
    if (Ref<BoxCollider> zone = WalkingZone()) {
        Min_X = CornerOf(*zone, -1).x;
        Max_X = CornerOf(*zone, 1).x;
    }
    // A target that was set before the start is kept.
    if (!m_TR) m_TR = Object();
    // Whoever changes sides gets a new one, while the spectators' list is open.
    m_isOpen = UIManager::Inst()->State() == MenuState::OBSERVERUI;
    EventHub::OnOpenHalfPopup.Add(this, &TagetCamera::OpenHalfPopup);
    m_CamTR = Scene::Find("Main Camera");
    Ref<SceneObject> lens = m_CamTR ? m_CamTR->FindChild("WaitingRoom_Camera") : nullptr;
    // Without this camera m_Cam stays empty, and OnLateFrame then moves nothing.
    if (!lens) return;
    m_Cam = lens->Get<Camera>();
    m_Cam->SetFieldOfView(20);
    glm::vec3 rig = m_CamTR->Position();
    m_CamTR->SetPosition({Object().Position().x, rig.y, rig.z});
}

void TagetCamera::SetTarget(Ref<SceneObject> target) {
    m_TR = target;
    m_onChangeTarget = true;
    if (!m_Cam || !target) return;
    glm::vec3 rig = m_CamTR->LocalPosition();
    m_CamTR->SetLocalPosition({-target->Position().x, rig.y, rig.z});
}

void TagetCamera::Untarget() {
    // Works once for each SetTarget; further calls leave the camera alone, so OnLateFrame may call
    // this in every frame without a target.
    if (!std::exchange(m_onChangeTarget, false)) return;
    SmoothMovingCamera();
    m_TR = Object();
}

void TagetCamera::SmoothMovingCamera() {
    // A call during a glide keeps its speed and its hold on touches.
    if (std::exchange(m_smoothMoving, true)) return;
    m_glideSpeed = 0;
    m_noTouch = Busy::NoTouch();
}

void TagetCamera::RoughMovingCamera() {
    m_smoothMoving = false;
    m_noTouch.End();
}

void TagetCamera::OnLateFrame() {
    if (!m_TR) Untarget();  // the group has gone without its emote
    // Ends the glide as well, or touches would stay off with nothing left to reach.
    if (!m_Cam || !m_TR) return RoughMovingCamera();
    // Zero at 18 degrees, -2 at the widest view of 20 and 6.5 at the nearest of 11.5.
    float zoom = 18 - m_Cam->FieldOfView();
    SlideGap(zoom, m_TR->LocalPosition().z);
    float target = m_TR->Position().x;
    glm::vec3 rig = m_CamTR->Position();
    rig.x = KeepInZone(Follow(rig.x, target + m_Gap), zoom, target);
    m_CamTR->SetPosition(rig);
}

void TagetCamera::SlideGap(float zoom, float targetDepth) {
    constexpr float SLIDE_SECONDS = 0.3f;
    float gap = zoom * 0.10909091f - 2.2f;
    if (m_isOpen) gap += targetDepth * -0.1667f;
    float step = gap * Time::Delta() / SLIDE_SECONDS;
    // The full gap is normally negative, so opening moves down to it and closing moves up to 0. At
    // 18 degrees and depth 0 it is -2.2, and a frame of 0.03 seconds moves by 0.22. If zooming in
    // makes the full gap smaller, max takes the new one at once.
    m_Gap = m_isOpen ? std::max(m_Gap + step, gap) : std::min(m_Gap - step, 0.f);
}

float TagetCamera::Follow(float rig, float goal) {
    if (!m_smoothMoving) return goal;
    // A critically damped spring.
    constexpr float GLIDE_SECONDS = 0.2f, STIFFNESS = 2 / GLIDE_SECONDS, NEAR_ENOUGH = 0.01f;
    // With a stiffness of 10, a distance of 1, no speed and a frame of 0.1 seconds, the decay is
    // 0.37 and the pull 1, so about 0.74 of the way is left. The pull has to be taken before speed
    // and distance are overwritten.
    float away = rig - goal, decay = std::exp(-STIFFNESS * Time::Delta());
    float pull = (m_glideSpeed + STIFFNESS * away) * Time::Delta();
    m_glideSpeed = (m_glideSpeed - STIFFNESS * pull) * decay;
    away = (away + pull) * decay;
    if (std::abs(away) <= NEAR_ENOUGH) RoughMovingCamera();
    return goal + away;
}

float TagetCamera::KeepInZone(float rig, float zoom, float target) {
    constexpr float RETURN_SPEED = 8.5f;
    // A narrower view may go further: at 11.5 degrees the limits lie about 0.83 outside the zone,
    // at 20 degrees about 0.25 inside it.
    float margin = zoom * 0.12727273f, left = Min_X - margin, right = Max_X + margin;
    if (rig >= left && rig <= right) return rig;
    // A glide towards a goal beyond the limit could never arrive, so it ends here and gives
    // touches back.
    RoughMovingCamera();
    if (rig > right) return right;
    // Beside a half window it may look past the zone's edge.
    if (m_Gap != 0) {
        // Remembers the target's place, so that the way back to the limit starts there once the
        // gap has closed.
        tempVecX = target;
        return rig;
    }
    float next = tempVecX + RETURN_SPEED * Time::Delta();
    // With the limit at -5, a start at -6 and frames of 0.1 seconds, this gives -5.15 and then -5.
    // The limit itself is not stored.
    if (next > left) return left;
    return tempVecX = next;
}

// ---- The spectator's walker

void ObserverTaget::OnCreate() {
    EventHub::OnPlayerObserverMove.Add(this, &ObserverTaget::SetMove);
    EventHub::OnPlayerObserverMoveStop.Add(this, &ObserverTaget::SetStop);
}

void ObserverTaget::OnStart() {
    Ref<BoxCollider> zone = WalkingZone();
    if (!zone || SceneManager::NowScene() != SCENE::WAITINGROOM) return;
    // The walker may go 1.5 past the zone on the low side of x and 2.5 on the high side; z keeps
    // to the zone.
    m_min = CornerOf(*zone, -1) - glm::vec3(1.5f, 0, 0);
    m_max = CornerOf(*zone, 1) + glm::vec3(2.5f, 0, 0);
    zone->SetEnabled(false);  // it would catch the touches that are meant for avatars
}

void ObserverTaget::SetMove(glm::vec3 direction) {
    // The walker goes against the given direction and is turned to face the way it goes.
    m_Rot = -direction;
    Object().SetLocalEuler({0, CustomFunction::LookAtAngles_Y(m_Rot.x, m_Rot.y, m_Rot.z), 0});
    m_isMove = true;
}

void ObserverTaget::OnFrame() {
    if (!m_isMove) return;
    glm::vec3 next = Object().Position() + m_Rot * Time::Delta();
    // Only x and z are held within the bounds; the height passes unchanged.
    Object().SetPosition({std::clamp(next.x, m_min.x, m_max.x), next.y, std::clamp(next.z, m_min.z, m_max.z)});
}
