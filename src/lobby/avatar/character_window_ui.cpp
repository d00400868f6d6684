/*
 * Builds an avatar object and films it with a camera whose field of view is the zoom. Rendering
 * makes and dresses the avatar, CheckLoading waits for its parts, and ResetCamera then returns to
 * the widest view and calls Reposition, which sets the scale and the camera's height. After that
 * OnFrame turns finger movements into MoveChar and CamZoom, and whatever they do to the camera
 * ends in CheckLimit. Subclasses replace single steps through the virtual methods.
 */
#include "lobby/avatar/character_window_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "platform/ui/viewport.h"

REFLECT(CharacterWindowUI, Component, FIELDS(m_Cam), METHODS(OnPress, OnScroll, ResetCamera))

static constexpr glm::vec3 ADULTS_PLACE{0, 0.05f, 0}, KIDS_PLACE{0, -0.24f, 0};
static constexpr float ADULTS_CLOSEST = 19, KIDS_CLOSEST = 25;

void CharacterWindowUI::OnCreate() {
    m_CamScript = m_Cam->Get<Camera>();
    m_CamScript->SetOrthographicSize(1);
    m_CamScript->SetLayerMask(Layers::Mask({m_layer}));
    // Not the lowest camera that draws an interface: in a room that is the one which draws the name tags.
    m_Cam->Get<Viewport>()->SetSourceCamera(UIManager::Inst()->UIRoot().FindChild("UICamera")->Get<Camera>().Get());
    // It stands beside the avatar, however its window slides and shrinks.
    m_Cam->Parent()->SetParent(nullptr, false);
    EventHub::OnRotateScreen.Add(this, &CharacterWindowUI::OnRotateScreen);
}

void CharacterWindowUI::OnEnable() {
    m_Cam->SetActive(true);
}

void CharacterWindowUI::OnDisable() {
    // A finger still down at this moment must not count when the window comes back.
    m_isTouch = false;
    if (m_Cam) m_Cam->SetActive(false);
}

void CharacterWindowUI::OnDestroy() {
    // OnCreate took the camera's parent out of this object, so it doesn't go along with it and has
    // to be destroyed here, as does the avatar.
    if (m_Cam) Scene::Destroy(m_Cam->Parent());
    Scene::Destroy(m_Char);
}

// ---- The avatar

void CharacterWindowUI::MakeCharacter(const char* name, const char* layer, glm::vec3 position) {
    // A wait begun for the previous avatar would otherwise go on and act upon the new one.
    m_check.Stop();
    Scene::Destroy(m_Char);
    m_Char = Scene::Create(name);
    m_Char->SetLayer(Layers::Index(layer));
    m_Char->SetLocalPosition(position);
    m_Char->SetLocalEuler({0, -172, 0});
    m_CharInfo = m_Char->Add<CharInfo>();
    m_Char->Add<CharCtrl>();
}

static bool IsDressedByShop() {
    return SceneManager::NowScene() == SCENE::SHOP;
}

void CharacterWindowUI::Rendering() {
    MakeCharacter(m_charName, "Default", ADULTS_PLACE);
    CharUpdate();
    m_check = CheckLoading();
}

void CharacterWindowUI::Rendering(const FigureChar&, bool isRare) {
    MakeCharacter(m_charName, "Default", ADULTS_PLACE);
    if (!IsDressedByShop())
        CustomFunction::InputCharInfo(*m_CharInfo, *PlayerInfo::Inst()->GetUserInfo(), false, isRare);
    m_check = CheckLoading();
}

void CharacterWindowUI::CharUpdate() {
    if (m_CharInfo && !IsDressedByShop())
        CustomFunction::InputCharInfo(*m_CharInfo, PlayerInfo::Inst()->GetFigureChar(), false);
    ResetCamera();
}

Routine CharacterWindowUI::CheckLoading() {
    co_await Until([this] { return !NowLoading(); });
    // Only now are the parts in, so the layer is set again for all of them, and the reset measures
    // the finished look.
    if (m_Char) CustomFunction::ChangeLayerAll(*m_Char, "Default");
    ResetCamera();
}

bool CharacterWindowUI::NowLoading() const {
    return m_CharInfo && m_CharInfo->NowLoading();
}

std::string CharacterWindowUI::GetLoadingCheck() const {
    return m_CharInfo ? m_CharInfo->GetLoadingCheck() : "";
}

Ref<Preview> CharacterWindowUI::AddPreview() {
    return m_Char->Add<Preview>();
}

Ref<Preview> CharacterWindowUI::GetPreview() const {
    return m_Char ? m_Char->Get<Preview>() : nullptr;
}

bool CharacterWindowUI::RotationLock() const {
    return m_CharInfo && m_CharInfo->isFrontFixAcc;
}

// ---- Its place and size

void CharacterWindowUI::Reposition() {
    // Turning the screen leads here too, perhaps before there is an avatar.
    if (!m_CharInfo) return;
    CharacterPos();
    CheckLimit();
}

// Whoever rides is shown smaller, and so is a look that would be too tall for the view.
void CharacterWindowUI::CharacterPos() {
    FIGURE figure = m_CharInfo->m_Figure;
    m_isKid = CustomFunction::IsKid(figure);
    // Other figures keep the place, scale and zoom limit they have, and only the check of the
    // height below applies to them.
    if (figure >= FIGURE::M1 && figure <= FIGURE::F4) {
        float scale = m_isKid ? 1.1f : 0.75f;
        if (m_CharInfo->IsEquipItem(ACCESSORY_TYPE::DUALRIDING)) scale = 0.6f;
        // Tested last, so for a kid the 0.75 of RIDING wins over the 0.6 of DUALRIDING.
        if (m_isKid && m_CharInfo->IsEquipItem(ACCESSORY_TYPE::RIDING)) scale = 0.75f;
        m_Char->SetLocalPosition(m_isKid ? KIDS_PLACE : ADULTS_PLACE);
        m_Char->SetLocalScale(glm::vec3(scale));
        m_CharInfo->ChangeScale(scale);
        m_MaxZoom = m_isKid ? KIDS_CLOSEST : ADULTS_CLOSEST;
    }
    constexpr float VIEW_HEIGHT = 1.5f;
    float height = m_CharInfo->MaxHeight_ViewPort();
    // The thresholds are 1.5 / 1.1 and 1.5 / 0.75, so the new scale begins where the usual one of
    // a kid or an adult ends. An adult look with a height of 2.5 gets 0.6.
    if (height > (m_isKid ? 1.3636f : 2.f)) m_Char->SetLocalScale(glm::vec3(VIEW_HEIGHT / height));
}

// Gives the avatar an adult's place, scale and zoom limit. The next Reposition works them out
// anew.
void CharacterWindowUI::RideSize_Kid() {
    m_Char->SetLocalPosition(ADULTS_PLACE);
    m_Char->SetLocalScale(glm::vec3(0.75f));
    m_MaxZoom = ADULTS_CLOSEST;
}

// ---- The camera

void CharacterWindowUI::ResetCamera() {
    // With an avatar this height doesn't last: at the widest view CheckLimit replaces it with
    // 0.95, or 0.6 for a kid.
    m_Cam->SetPosition({0, m_resetHeight, -2.75f});
    m_CamScript->SetFieldOfView(m_MinZoom);
    Reposition();
}

float CharacterWindowUI::GetCameraDepth() const {
    return m_CamScript->Depth();
}

void CharacterWindowUI::SetCameraDepth(float depth) {
    m_CamScript->SetDepth(depth);
}

void CharacterWindowUI::SetCameraHeight(float height) {
    glm::vec3 place = m_Cam->Position();
    m_Cam->SetPosition({place.x, height, place.z});
}

float CharacterWindowUI::FieldOfView() const {
    return m_CamScript->FieldOfView();
}

// The closer the camera is, the further it may move up and down. Where the two bounds cross, the lower one holds.
void CharacterWindowUI::CheckLimit() {
    float view = FieldOfView();
    // Comparing for equality works because ResetCamera and the clamp in CamZoom store m_MinZoom
    // itself.
    if (view == m_MinZoom) return SetCameraHeight(m_isKid ? 0.6f : 0.95f);
    float top = m_CharInfo ? m_CharInfo->MaxHeight_Now() - 0.2f : 0;
    // An adult whose height is 1.8 has a top of 1.6. At a view of 20 the upper bound is the
    // smaller of 1.45 and 1.43, and the lower one is 0.6.
    float upper = m_isKid ? CamPosY_Kid : std::min(top + 0.1f - 0.0125f * view, 2 - 0.0285f * view);
    float lower = m_isKid ? CamPosY_Kid - 0.02f * (m_MinZoom - view) : 0.2f + 0.02f * view;
    SetCameraHeight(std::max(std::min(m_Cam->Position().y, upper), lower));
}

// ---- Fingers

void CharacterWindowUI::OnPress(bool isPressed) {
    m_isTouch = isPressed && !UiInput::Fingers().empty();
    // Otherwise the first frame would measure from where the last touch ended, and the avatar
    // would jump.
    if (m_isTouch) m_Touch = UiInput::Fingers()[0].position;
}

// A mouse has no second finger.
void CharacterWindowUI::OnScroll(float steps) {
    constexpr float WAY_OF_A_STEP = 40;
    CamZoom(-steps * WAY_OF_A_STEP);
}

void CharacterWindowUI::OnFrame() {
    if (!m_isTouch) return;
    std::span<const UiInput::Finger> fingers = UiInput::Fingers();
    auto place = [this](glm::vec2 pixels) { return UiTools::FromScreen(pixels, Object()); };
    glm::vec2 before = m_Touch;
    // m_Touch follows the finger, so MoveChar gets only the way since the last frame.
    if (fingers.size() == 1) m_Touch = fingers[0].position, MoveChar(place(before) - place(m_Touch));
    if (fingers.size() != 2) return;
    float distance = glm::distance(place(fingers[0].position), place(fingers[1].position));
    // The stored distance belongs to an earlier pinch. Starting from the present one makes the
    // first change 0.
    if (fingers[1].phase == TouchPhase::Began) m_touchDist = distance;
    // Fingers moving apart give a negative delta: from 100 to 140 it is -40, which narrows the
    // field of view by 2.
    CamZoom(std::exchange(m_touchDist, distance) - distance);
}

void CharacterWindowUI::MoveChar(glm::vec2 way) {
    if (!m_CharInfo) return;
    // The longer axis wins, so a slanting movement either turns the avatar or moves the camera,
    // not both.
    if (std::abs(way.x) >= std::abs(way.y)) {
        if (!RotationLock()) m_Char->Rotate({0, way.x, 0});
        return;
    }
    SetCameraHeight(m_Cam->Position().y + way.y * 0.002f);
    CheckLimit();
}

// Towards the face.
float CharacterWindowUI::ZoomHeight(float view) const {
    float face = m_CharInfo ? m_CharInfo->FaceHeight() + 0.15f : 0;
    return face - 0.005f * view;
}

void CharacterWindowUI::CamZoom(float delta) {
    float view = m_CamScript->FieldOfView();
    // At the closest view the height would otherwise still creep towards the face with each
    // further zoom.
    if ((delta < 0 && view == m_MaxZoom) || (delta > 0 && view == m_MinZoom)) return;
    view = std::clamp(view + delta * 0.05f, m_MaxZoom, m_MinZoom);
    m_CamScript->SetFieldOfView(view);
    if (delta < 0) {
        // The height nears its target by one step at most: a delta of -40 allows 0.2 at the usual
        // pace of 1.
        float height = GetCameraHeight(), step = -delta * 0.005f * ZoomPace();
        SetCameraHeight(std::clamp(ZoomHeight(view), height - step, height + step));
    }
    CheckLimit();
}
