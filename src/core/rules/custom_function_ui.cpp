/*
 * Places windows and figures in two stacked interfaces and turns the screen between landscape and
 * portrait. A window changes interface through MoveUpperUIRoot, which finds the root, hangs the
 * window under it and then puts it on the matching layer; depths and render queues are shifted
 * separately. GetTopLayer picks the layer from the scene, the menu state and the waiting room's
 * menu bar. Turning goes through TurnDisplay, which keeps s_isLandscape in step with the
 * orientation it asks of the device.
 */
#include "core/rules/custom_function_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "platform/device/device.h"
#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/renderer.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/viewport.h"
#include "play/row/mode_row.h"
#include "room/menu/menu_bar_waitingroom.h"

namespace CustomFunction {

// Panels and widgets move by the same amount, so their order among themselves stays. Panels at 3
// and 7 raised by 10 stand at 13 and 17, and 17 is returned. The result is never below 0, which is
// also the answer when there is no panel.
int ChangeUIDepth(SceneObject& uiObj, int depth) {
    int highest = 0;
    for (Ref<Panel> panel : uiObj.GetAllInChildren<Panel>()) {
        panel->SetDepth(panel->Depth() + depth);
        highest = std::max(highest, panel->Depth());
    }
    for (Ref<Widget> widget : uiObj.GetAllInChildren<Widget>()) widget->SetDepth(widget->Depth() + depth);
    return highest;
}

void ChangeRenderQueue(SceneObject& uiObj, int depth) {
    for (Ref<ParticleSystem> particles : uiObj.GetAllInChildren<ParticleSystem>())
        if (Ref<Renderer> renderer = particles->Object().Get<Renderer>())
            if (auto material = renderer->OwnMaterial()) material->SetRenderQueue(material->RenderQueue() + depth);
}

// For the ordinary interface the manager's root comes first. Otherwise the root is searched by
// name and kept, one for each interface; while the kept reference is empty, every call searches
// again.
static SceneObject* InterfaceRoot(bool isUpper) {
    if (!isUpper && UIManager::Inst()) return &UIManager::Inst()->UIRoot();
    static Ref<SceneObject> roots[2];
    Ref<SceneObject>& root = roots[isUpper];
    if (!root) root = Scene::Find(isUpper ? "UpperUI Root" : "UI Root");
    return root.Get();
}

void MoveUpperUIRoot(SceneObject& target, bool isUpperUIRoot, glm::vec3 position) {
    SceneObject* root = InterfaceRoot(isUpperUIRoot);
    if (!root) return Log::Error("There is no interface for {}", target.Path());
    if (target.Parent() != root) target.SetParent(root, false);
    // Scale and place are set even if the parent was right already, so that repeated calls end in
    // the same state.
    target.SetLocalScale(glm::vec3(1));
    target.SetLocalPosition(position);
    ChangeLayer(target, isUpperUIRoot);
}

void ChangeLayer(SceneObject& object, const std::string& layerName) {
    if (object.Layer() != Layers::Index(layerName)) ChangeLayerAll(object, layerName);
}

void ChangeLayerAll(SceneObject& object, const std::string& layerName) {
    object.SetLayerDeep(Layers::Index(layerName));
}

// The name is checked before anything is set, so an ignored name cuts off its whole branch. This
// holds for the object passed in, too.
void SetLayer(SceneObject& object, int layer, std::span<const std::string> ignoredNames) {
    if (std::ranges::find(ignoredNames, object.Name()) != ignoredNames.end()) return;
    object.SetLayer(layer);
    for (Ref<SceneObject> child : object.Children()) SetLayer(*child, layer, ignoredNames);
}

int GetTopLayer() {
    bool isUpper = ModeRow::PlayedIn(SceneManager::NowScene()).windows.areOnTop || IsActiveUpperUI() ||
                   MenuBar_Waitingroom::IsUIHidden();
    return Layers::Index(isUpper ? "UpperUI" : "LowerUI");
}

void ChangeTopLayer(SceneObject& object) {
    object.SetLayerDeep(GetTopLayer());
}

bool IsActiveUpperUI() {
    // The lab flag answers first, whatever the menu state is and even without a UIManager.
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->PlayingQuaveraLab) return true;
    if (!UIManager::Inst()) return false;
    switch (UIManager::Inst()->State()) {
        case MenuState::CHACRATER_INFO:
        case MenuState::RANKING_LIST:
        case MenuState::FAM:
        case MenuState::FREEBOARD:
        case MenuState::COUPLE_UI:
        case MenuState::OBSERVERUI:
        case MenuState::MARKET_UI:
            return true;
        default:
            return false;
    }
}

void SetViewport(Viewport& viewport) {
    Ref<SceneObject> frame = Scene::Find("Viewport");
    if (frame) viewport.SetCorners(frame->FindChild("TopLeft"), frame->FindChild("BottomRight"));
    viewport.SetSourceCamera(UiInput::MainCamera());
}

Rect GetOnGUIRect(float x, float y, float width, float height, float uiWidth, float uiHeight) {
    glm::vec2 screen(ScreenSize());
    // The smaller ratio lets the whole layout fit, and what is left over becomes equal margins. A
    // 1280 x 720 layout on a 1600 x 720 screen gets scale 1 and 160 spare on each side, so x = 0
    // lands on 160.
    float scale = std::min(screen.x / uiWidth, screen.y / uiHeight);
    glm::vec2 spare = (screen - scale * glm::vec2(uiWidth, uiHeight)) / 2.f;
    return {scale * x + spare.x, scale * y + spare.y, scale * width, scale * height};
}

void PrintDebug_InGame(const std::string& message) {
    if (!SceneManager::IsIngame()) return;
    Ref<SceneObject> object = Scene::Find("Debug Label");
    if (Ref<Label> label = object ? object->Get<Label>() : nullptr) label->SetText(label->Text() + "\n" + message);
}

Ref<SceneObject> FindChildByName(std::string_view name, SceneObject& object) {
    return object.Name() == name ? &object : object.FindDeep(name);
}

void SetBtnEvent(SceneObject& object, Callback<void()> call) {
    if (Ref<Button> button = object.Get<Button>()) button->ClickHandlers().Set(std::move(call));
}

template <class T>
static void SetFinished(SceneObject& object, Callback<void()> call) {
    if (Ref<T> tween = object.Get<T>()) tween->FinishedHandlers().Set(std::move(call));
}

void SetTweenPositionEvent(SceneObject& object, Callback<void()> call) {
    SetFinished<TweenPosition>(object, std::move(call));
}
void SetTweenEvent(SceneObject& object, Callback<void()> call) {
    SetFinished<TweenAlpha>(object, std::move(call));
}
void SetTweenScaleEvent(SceneObject& object, Callback<void()> call) {
    SetFinished<TweenScale>(object, std::move(call));
}

glm::vec3 GetTouchPosition(glm::vec2 position) {
    glm::vec2 screen(ScreenSize());
    // The larger ratio makes the screen at least 720 x 1280 units. With 1080 x 2400 pixels it is
    // 2/3, so the edges lie 360 and 800 units from the centre.
    float scale = std::max(720 / screen.x, 1280 / screen.y);
    return glm::vec3(scale * (position - screen / 2.f), 0);
}

glm::vec3 GetInterfaceTouchPosition() {
    return GetTouchPosition(UiInput::LastPosition());
}

// The orientation last asked for, not one read from the device. SetLandscape and SetPortrait do
// nothing when it fits already.
static bool s_isLandscape = true;

bool IsLandscape() {
    return s_isLandscape;
}

static void TurnDisplay(bool isLandscape) {
    using enum ScreenOrientation;
    s_isLandscape = isLandscape;
    // The fixed orientation is asked for first. Automatic comes last, when only the two sides that
    // suit the new orientation are allowed, so the device can choose between these alone.
    Device::SetOrientation(isLandscape ? LandscapeLeft : Portrait);
    for (ScreenOrientation side : {LandscapeLeft, LandscapeRight}) Device::AllowRotation(side, isLandscape);
    for (ScreenOrientation side : {Portrait, PortraitUpsideDown}) Device::AllowRotation(side, !isLandscape);
    Device::SetOrientation(Automatic);
}

void SetLandscape() {
    if (!s_isLandscape) TurnDisplay(true);
}

void SetPortrait() {
    if (!s_isLandscape) return;
    if (UIManager::Inst()) UIManager::Inst()->SetState(MenuState::NONE);
    TurnDisplay(false);
}

void ToggleDisplay() {
    if (s_isLandscape) return SetPortrait();
    // SetPortrait leaves the menu state at NONE. If it is still so on the way back, the chat
    // opens; any other state is kept.
    if (UIManager::Inst() && UIManager::Inst()->State() == MenuState::NONE)
        UIManager::Inst()->SetState(MenuState::FULLSCREEN_CHAT);
    SetLandscape();
}

}  // namespace CustomFunction
