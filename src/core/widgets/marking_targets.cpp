/*
 * Places marks at objects in the scene. OnInitialize stores the target and camera and places the
 * mark once; OnFrame then follows the target and turns the mark to the camera. The label version
 * afterwards shifts its text for the viewing camera. The sprite version listens to two game
 * events, picks a picture by its player's state and moves it through addPos, which Reposition adds
 * to the target's position.
 */
#include "core/widgets/marking_targets.h"

#include "events/event_hub.h"
#include "modes/judge_time_sprite_name.h"
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(UIMarkingTarget, Component, FIELDS(uiRoot, isFixedPosition, isBillBoard, target, billBoardCam, offset))
REFLECT(UILabelMarkingTarget, UIMarkingTarget, FIELDS(label))
REFLECT(UISpriteMarkingTarget, UIMarkingTarget, FIELDS(sprite, spriteName))

void UIMarkingTarget::OnStart() {
    EventHub::OnChangeCamera.Add(this, &UIMarkingTarget::SetBillBoardCam);
}

void UIMarkingTarget::OnInitialize(Ref<SceneObject> to, bool isFixed, bool facesCamera, Ref<SceneObject> camera) {
    target = to;
    isFixedPosition = isFixed;
    isBillBoard = facesCamera;
    billBoardCam = camera;
    // Set before Reposition, which takes it back if the target or uiRoot is missing. OnFrame then
    // stays idle until OnInitialize is called again.
    isInitialized = true;
    Reposition();
}

void UIMarkingTarget::Reposition() {
    if (!target || !uiRoot) {
        isInitialized = false;
        return;
    }
    // Turns a world position into units of the scaled root: at a scale of 0.01 a target at x = 2
    // gives 200. Only the x scale is read, so the root has to be scaled evenly.
    Object().SetLocalPosition((target->Position() + offset + addPos) / uiRoot->LocalScale().x);
    Object().SetLocalEuler({0, target->LocalEuler().y, 0});
}

void UIMarkingTarget::OnFrame() {
    if (!isInitialized) return;
    if (!isFixedPosition) Reposition();
    if (!isBillBoard || !billBoardCam) return;
    Object().LookAt(billBoardCam->Position());
    Object().Rotate({0, 180, 0});  // an interface is seen from behind
}

void UILabelMarkingTarget::OnInitialize(const std::string& name, Ref<SceneObject> to, bool isFixed, bool facesCamera,
                                        Ref<SceneObject> camera) {
    if (label) label->SetText(name);
    UIMarkingTarget::OnInitialize(to, isFixed, facesCamera, camera);
}

void UILabelMarkingTarget::OnLateFrame() {
    // The main camera is used only if billBoardCam is not set, not if that object lacks a camera.
    Ref<Camera> viewer = billBoardCam ? billBoardCam->Get<Camera>() : Camera::Main();
    if (!isInitialized || !label || !viewer) return;
    // Takes back the shift of the last frame, so that shifts do not add up.
    label->Object().SetLocalPosition({0, 0, 0});
    m_place.StepAside(label->Object(), *viewer, {label.Get()});
}

void UISpriteMarkingTarget::OnStart() {
    UIMarkingTarget::OnStart();
    if (sprite) sprite->SetAlpha(0);
    EventHub::OnJudgeExplorerZodaRazo.Add(this, &UISpriteMarkingTarget::Judged);
    EventHub::OnReceiveHitTimeExplorerZodaRazo.Add(this, &UISpriteMarkingTarget::HitTimeCame);
}

void UISpriteMarkingTarget::OnInitialize(uint32_t user, Ref<SceneObject> to, bool isFixed, glm::vec3 above,
                                         bool facesCamera, Ref<SceneObject> camera) {
    uid = user;
    // Has to be set before the base call, which places the mark with it; a fixed mark is not moved
    // again by OnFrame.
    offset = above;
    UIMarkingTarget::OnInitialize(to, isFixed, facesCamera, camera);
}

// Only swaps the values. A mark that follows its target takes them up in the next OnFrame, while a
// fixed one stays where it is.
void UISpriteMarkingTarget::ChangeTarget(Ref<SceneObject> to, glm::vec3 above, Ref<SceneObject> camera) {
    target = to;
    offset = above;
    billBoardCam = camera;
}

std::optional<size_t> UISpriteMarkingTarget::OwnPlace(Users uids, Bytes states) const {
    auto own = std::ranges::find(uids, uid);
    size_t place = size_t(own - uids.begin());
    // An unknown uid gives the size of uids, so states must not be longer than uids. A missing
    // spriteName also counts as no place, which lets callers use it unchecked.
    return place < states.size() && spriteName ? std::optional(place) : std::nullopt;
}

// From the sixth mission on a player in state 1 costs time; those in state 2 are judged, but for their first hit.
static constexpr uint32_t LAST_FREE_MISSION = 5;
static constexpr uint8_t COSTS_TIME = 1, IS_JUDGED = 2;

void UISpriteMarkingTarget::Judged(uint32_t nextMission, DateTime, uint8_t, uint8_t, Users uids, Bytes states,
                                   Bytes judges, Bytes) {
    std::optional<size_t> place = OwnPlace(uids, states);
    if (!place) return;
    if (nextMission > LAST_FREE_MISSION && states[*place] == COSTS_TIME) Show(spriteName->defaultBadSec);
    // The exchange returns the state known before, so the first report of state 2 is only recorded
    // and results show from the next one on. HitTimeCame may have recorded it already. Nothing
    // here sets it back.
    if (states[*place] != IS_JUDGED || std::exchange(state, IS_JUDGED) != IS_JUDGED) return;
    const std::vector<std::string>& names = spriteName->spriteNames;
    // The judge's byte picks the sprite name; a missing or too large one shows nothing.
    if (*place < judges.size() && judges[*place] < names.size()) Show(names[judges[*place]]);
}

void UISpriteMarkingTarget::HitTimeCame(uint32_t nextMission, DateTime, uint8_t, uint8_t, Users uids, Bytes states,
                                        Bytes, Bytes) {
    std::optional<size_t> place = OwnPlace(uids, states);
    if (!place) return;
    if (nextMission > LAST_FREE_MISSION && states[*place] == COSTS_TIME) Show(spriteName->defaultBadSec);
    if (states[*place] == IS_JUDGED) state = IS_JUDGED;
}

void UISpriteMarkingTarget::Show(const std::string& name) {
    if (!sprite) return;
    sprite->SetSpriteName(name);
    // An older View left running would hide the sprite in the middle of the new one.
    m_view.Stop();
    m_view = View(1);
}

Routine UISpriteMarkingTarget::View(double duration) {
    sprite->SetAlpha(1);
    addPos = {0, 0, 0};
    double end = Time::RealSinceStart() + duration;
    for (double now = end - duration; now < end; now = Time::RealSinceStart()) {
        // Runs from -0.3 up to 0, with -0.15 at half time, so the picture rises to its place.
        // OnFrame carries this over only for marks that are not fixed.
        addPos = {0, 0.3f * float((now - end) / duration), 0};
        co_await NextFrame();
    }
    sprite->SetAlpha(0);
    addPos = {0, 0, 0};
}
