#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"
#include "platform/scene/shapes.h"

class CallbackList;
class Panel;
class SceneObject;
class Texture;
class Viewport;

// Where windows stand: the ordinary interface under "UI Root" on the layer LowerUI, and the upper one under "UpperUI
// Root" on the layer UpperUI, which is drawn over it. What must be seen above both is moved between them.
namespace CustomFunction {

// Raises every active panel and widget by so much; returns the highest panel's new depth.
int ChangeUIDepth(SceneObject& uiObj, int depth);
void ChangeRenderQueue(SceneObject& uiObj, int depth);  // of its active particles
void MoveUpperUIRoot(SceneObject& target, bool isUpperUIRoot, glm::vec3 position = glm::vec3(0));
// With everything below it; the first two leave an object that is on the layer already as it is.
void ChangeLayer(SceneObject& object, const std::string& layerName);
// No plain bool: a name in quotes would pass for one.
void ChangeLayer(SceneObject& object, std::same_as<bool> auto isUpperUIRoot) {
    ChangeLayer(object, isUpperUIRoot ? "UpperUI" : "LowerUI");
}
void ChangeLayerAll(SceneObject& object, const std::string& layerName);
void SetLayer(SceneObject& object, int layer,
              std::span<const std::string> ignoredNames);  // without these and what is below
int GetTopLayer();                                         // for windows that must be on top
void ChangeTopLayer(SceneObject& object);
bool IsActiveUpperUI();
// The part of the screen that shows a figure between the windows.
void SetViewport(Viewport& viewport);
Rect GetOnGUIRect(float x, float y, float width, float height, float uiWidth, float uiHeight);
void PrintDebug_InGame(const std::string& message);

// The object itself or the first one below it, depth first.
Ref<SceneObject> FindChildByName(std::string_view name, SceneObject& object);

// Makes this the only thing that happens. The object has the button or tween that the name says.
void SetBtnEvent(SceneObject& object, Callback<void()> call);
void SetTweenPositionEvent(SceneObject& object, Callback<void()> call);
void SetTweenEvent(SceneObject& object, Callback<void()> call);  // of transparency
void SetTweenScaleEvent(SceneObject& object, Callback<void()> call);

// Touches in units of a portrait screen, 720 wide and 1280 high, from its centre.
glm::vec3 GetTouchPosition(glm::vec2 position);
glm::vec3 GetInterfaceTouchPosition();

// Some games are played upright. The device may turn the screen upside down, not to the side.
bool IsLandscape();
void SetLandscape();
void SetPortrait();
void ToggleDisplay();

}  // namespace CustomFunction
