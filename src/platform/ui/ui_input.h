#pragma once

#include "platform/render/window.h"
#include "platform/ui/handlers.h"

class Camera;

// One finger from its press to its release; the mouse's left button is one too. Whoever keeps it can go on reading it
// after the release.
struct UiTouch {
    int finger = 0;
    glm::vec2 position{0}, startPosition{0};  // pixels from the lower left corner
    glm::vec2 delta{0};                       // since the last move that was told
    glm::vec2 dragStart{0};                   // where it became a drag
    double startTime = 0;                     // real seconds
    Ref<SceneObject> current;                 // what lies under it
    Ref<SceneObject> pressed;                 // what it went down on: hears of its release, wherever that is
    Ref<SceneObject> dragged;  // what hears of its moves: the pressed one, unless a handler says otherwise
    Ref<Camera> camera;        // the one that shows `current`
    bool isDragging = false;   // it has moved further than a tap does
    bool isTaken = true;       // what it went down on took a tap then (TouchBox::Taps)
    bool mayClick = true;      // a handler clears this when the touch has turned into something else
    bool isDown = true;

    bool IsMouse() const { return finger < 0; }
    bool IsOverUi() const;  // on something that belongs to an interface root
};

// Brings what fingers, mouse and keys do to the objects of the interface. Each frame begins with it. A press goes to
// the topmost active touch box under the finger: cameras by depth, then panels, then widgets; what is transparent or
// clipped away is passed over. Objects hear of it through these operations, as far as their components name them in
// METHODS:
//   OnPress(bool isPressed)      OnClick()   OnDoubleClick()   OnLongPress(): a click doesn't follow once this is heard
//   OnDragStart()  OnDrag(glm::vec2 delta)  OnDragEnd()        on the one that was pressed; pixels
//   OnDragOver(Ref<SceneObject> dragged)  OnDragOut(...)  OnDrop(...)     on the one under the finger
//   OnHover(bool isOver)         the mouse, with no button down
//   OnScroll(float steps)        the wheel
//   OnOtherClick(int finger)     the mouse's right button (-2) or its middle one (-3)
//   OnSelect(bool isSelected)    the last one pressed is selected
//   OnKey(Key key)  OnInput(std::string text)                  on the selected one
namespace UiInput {

// Asked once a frame: while it says no, nothing is told. A finger that came down meanwhile does nothing until its next
// press, and one that was lifted meanwhile ends its press without a click.
void SetGate(Callback<bool()> isOpen);

// The touch whose handlers run, else the one that did something last, while it is down. None otherwise.
const std::shared_ptr<UiTouch>& CurrentTouch();
std::span<const std::shared_ptr<UiTouch>> Touches();  // all that are down
bool IsOverUi();                                      // whether any of them is
bool IsPressed(const SceneObject& object);
void EndTouch(int finger);  // as if it were lifted, without a click

// Of the finger or mouse that did something last.
glm::vec2 LastPosition();
glm::vec3 LastWorldPosition();  // where it met the touched object
Camera* CurrentCamera();        // the one that shows what it met, else the main one
Camera* MainCamera();           // the lowest one that draws an interface

Ref<SceneObject> Hovered();  // under the finger whose handlers run, else under the mouse
Ref<SceneObject> Selected();
void Select(Ref<SceneObject> object);  // none deselects

enum class Scheme { Touch, Mouse, Keys };
Scheme CurrentScheme();
void SetScheme(Scheme scheme);

// Heard for every object, after its own handlers.
Handlers<SceneObject*, bool>& AnyPress();
Handlers<SceneObject*>& AnyClick();

// The device itself, whatever the gate says: the fingers on the screen and those lifted in this frame. One that isn't
// meant (see below) stands here neither, or the stage would take it.
struct Finger {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    glm::vec2 position{0}, delta{0};
};
std::span<const Finger> Fingers();
bool IsDown(Key key);
bool WasPressed(Key key);  // in this frame
float Wheel();             // its steps in this frame

// What lies under a point of the screen.
struct Hit {
    SceneObject* object = nullptr;
    Camera* camera = nullptr;
    glm::vec3 point{0};
};
Hit ObjectAt(glm::vec2 position);

// Whether somebody who taps there now can mean what lies there. People tap again when nothing seems to happen: that is
// for what the first tap hit, and not for what has just come up in its place, or lay below it.
bool IsMeant(glm::vec2 position);
// Whether a tap there now would also be taken by what lies there (TouchBox::Taps).
bool Counts(glm::vec2 position);
// For a tap that the stage has answered, and no object was told of.
void NoteTap(glm::vec2 position);
// Calls the operation on each component that names it. An error is logged, and the next one is called all the same.
// Returns how many were called.
int Tell(Ref<SceneObject> object, const char* operation, std::initializer_list<Value> arguments = {});

// Where touches come from in place of the device: a keyboard that covers the screen passes them on. None: the device.
void SetTouchSource(Callback<std::vector<InputEvent>()> source);

// One frame's input; the frame calls it by itself with what its window heard.
void Process(std::span<const InputEvent> events);

}  // namespace UiInput
