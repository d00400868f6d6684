/*
 * Helpers for interface objects: they shift drawing order, change layers, move objects under a
 * root, set handlers, convert screen positions and turn the display. Most work only on what they
 * are given. Kept between calls are the two roots found by InterfaceRoot and s_isLandscape, which
 * tells SetLandscape and SetPortrait whether there is anything to turn.
 */
#include "core/custom_function_ui.h"

#include "platform/device/device.h"
#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/renderer.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/viewport.h"

namespace CustomFunction {

// Adds to the present depths, so a second call shifts them again. Panels at 1 and 4 shifted by 10
// return 14; widgets do not count, and the result is never below 0.
int ChangeUIDepth(SceneObject& uiObj, int depth) {
    int highest = 0;
    for (Panel* panel : uiObj.GetAllInChildren<Panel>()) {
        panel->SetDepth(panel->Depth() + depth);
        highest = std::max(highest, panel->Depth());
    }
    for (Widget* widget : uiObj.GetAllInChildren<Widget>()) widget->SetDepth(widget->Depth() + depth);
    return highest;
}

void ChangeRenderQueue(SceneObject& uiObj, int depth) {
    // Particle systems without a renderer or material are passed over. The shift adds up over
    // repeated calls, as with depths.
    for (ParticleSystem* particles : uiObj.GetAllInChildren<ParticleSystem>())
        if (Renderer* renderer = particles->Object().Get<Renderer>())
            if (auto material = renderer->OwnMaterial()) material->SetRenderQueue(material->RenderQueue() + depth);
}

static SceneObject* InterfaceRoot(bool isUpper) {
    static Ref<SceneObject> roots[2];
    // Index 0 is the ordinary root and 1 the upper one. The search by name is repeated only while
    // the kept reference is empty.
    Ref<SceneObject>& root = roots[isUpper];
    if (!root) root = Scene::Find(isUpper ? "UpperUI Root" : "UI Root");
    return root.Get();
}

void MoveUpperUIRoot(SceneObject& target, bool isUpperUIRoot, glm::vec3 position) {
    target.SetParent(InterfaceRoot(isUpperUIRoot), false);
    // Scale and position are relative to the parent, so they are set after the move to the new
    // root.
    target.SetLocalScale(glm::vec3(1));
    target.SetLocalPosition(position);
    ChangeLayer(target, isUpperUIRoot);
}

void ChangeLayer(SceneObject& object, const std::string& layerName) {
    // Looks at the object's own layer only: if that already matches, children on other layers stay
    // there. ChangeLayerAll sets them regardless.
    if (object.Layer() != Layers::Index(layerName)) ChangeLayerAll(object, layerName);
}

void ChangeLayer(SceneObject& object, bool isUpperUIRoot) {
    // The std::string is needed: a bare literal would convert to bool more readily than to a
    // string, and this function would call itself without end.
    ChangeLayer(object, std::string(isUpperUIRoot ? "UpperUI" : "LowerUI"));
}

void ChangeLayerAll(SceneObject& object, const std::string& layerName) {
    object.SetLayerDeep(Layers::Index(layerName));
}

void SetLayer(SceneObject& object, int layer, std::span<const std::string> ignoredNames) {
    // An ignored name shields the whole branch below it, since the walk stops here.
    if (std::ranges::find(ignoredNames, object.Name()) != ignoredNames.end()) return;
    object.SetLayer(layer);
    for (SceneObject* child : object.Children()) SetLayer(*child, layer, ignoredNames);
}

int GetTopLayer() {
    // pending: SceneManager.m_NowScene, MenuBar_Waitingroom.m_isUI_Hide (UpperUI in a waiting room whose interface is
    // hidden, and in INGAME_YUT)
    return Layers::Index(IsActiveUpperUI() ? "UpperUI" : "LowerUI");
}

void ChangeTopLayer(SceneObject& object) {
    object.SetLayerDeep(GetTopLayer());
}

bool IsActiveUpperUI() {
    return false;  // pending: UIManager.p_State (CHACRATER_INFO, RANKING_LIST, FAM, FREEBOARD, COUPLE_UI, OBSERVERUI
                   // and MARKET_UI)
}

void SetViewport(Viewport& viewport) {
    SceneObject* frame = Scene::Find("Viewport");
    // Without the frame object the corners stay as they were, but the camera is still set.
    if (frame) viewport.SetCorners(frame->FindChild("TopLeft"), frame->FindChild("BottomRight"));
    viewport.SetSourceCamera(UiInput::MainCamera());
}

// Scales a rectangle from the design size to the screen, keeping proportions and centring the
// rest. On a 1080 by 2160 screen with a 720 by 1280 design, the scale is 1.5 and 120 is spare
// above and below, so x 10, y 20, 100 by 40 becomes 15, 150, 150 by 60.
Rect GetOnGUIRect(float x, float y, float width, float height, float uiWidth, float uiHeight) {
    glm::vec2 screen(ScreenSize());
    float scale = std::min(screen.x / uiWidth, screen.y / uiHeight);
    glm::vec2 spare = (screen - scale * glm::vec2(uiWidth, uiHeight)) / 2.f;
    return {scale * x + spare.x, scale * y + spare.y, scale * width, scale * height};
}

void PrintDebug_InGame(const std::string& message) {
    // pending: SceneManager.IsIngame (only then)
    SceneObject* object = Scene::Find("Debug Label");
    if (Label* label = object ? object->Get<Label>() : nullptr) label->SetText(label->Text() + "\n" + message);
}

SceneObject* FindChildByName(std::string_view name, SceneObject& object) {
    // The object itself can be the match; its descendants are searched only after that.
    return object.Name() == name ? &object : object.FindDeep(name);
}

void SetBtnEvent(SceneObject& object, std::function<void()> call) {
    if (Button* button = object.Get<Button>()) button->ClickHandlers().Set(std::move(call));
}

// T chooses which kind of tween on the object gets the handler. If the object has none, the call
// is dropped silently.
template <class T>
static void SetFinished(SceneObject& object, std::function<void()> call) {
    if (T* tween = object.Get<T>()) tween->FinishedHandlers().Set(std::move(call));
}

void SetTweenPositionEvent(SceneObject& object, std::function<void()> call) {
    SetFinished<TweenPosition>(object, std::move(call));
}
void SetTweenEvent(SceneObject& object, std::function<void()> call) {
    SetFinished<TweenAlpha>(object, std::move(call));
}
void SetTweenScaleEvent(SceneObject& object, std::function<void()> call) {
    SetFinished<TweenScale>(object, std::move(call));
}

// Puts the origin at the screen's centre and scales to a 720 by 1280 interface. On a 1080 by 2400
// screen the larger ratio is 2/3, so the corner (1080, 2400) becomes (360, 800, 0).
glm::vec3 GetTouchPosition(glm::vec2 position) {
    glm::vec2 screen(ScreenSize());
    float scale = std::max(720 / screen.x, 1280 / screen.y);
    return glm::vec3(scale * (position - screen / 2.f), 0);
}

glm::vec3 GetInterfaceTouchPosition() {
    return GetTouchPosition(UiInput::LastPosition());
}

// Starts as landscape, so SetLandscape does nothing until SetPortrait has turned the display.
static bool s_isLandscape = true;

bool IsLandscape() {
    return s_isLandscape;
}

// Turns to a fixed side first, then allows only the two sides of that kind, and goes back to
// automatic last. From then on the device can flip between those two but not leave them.
static void TurnDisplay(bool isLandscape) {
    using enum ScreenOrientation;
    s_isLandscape = isLandscape;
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
    // pending: UIManager.m_State = NONE
    TurnDisplay(false);
}

void ToggleDisplay() {
    if (s_isLandscape) return SetPortrait();
    // pending: UIManager.m_State = FULLSCREEN_CHAT, when it is NONE
    SetLandscape();
}

}  // namespace CustomFunction
