/*
 * Turns the events of a frame into touches, clicks, drags, hovering and key input, and tells them
 * to the components of the objects concerned by the name of a method. The engine calls Process in
 * its input phase; it passes events to HandleTouch and HandleInputKey, which find the object under
 * a position with ObjectAt and report through Tell. All state lies in one InputState. A gate can
 * hold input back, and the record of the last tap keeps hasty taps from hitting what has just come
 * up in its place.
 */
#include "platform/ui/ui_input.h"

#include "platform/device/device.h"
#include "platform/program/program.h"
#include "platform/render/camera.h"
#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene_tree.h"
#include "platform/scene/time.h"
#include "platform/ui/key_finger.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/world_touch.h"

namespace {

constexpr double DOUBLE_CLICK_SECONDS = 0.35, LONG_PRESS_SECONDS = 0.6;

// The one state behind all functions here. Handlers run in the middle of its changes and may call
// back into UiInput, so fields are set before anything is told.
struct InputState {
    Callback<bool()> gate;
    // While set, it delivers the touches in place of the device's fingers; the mouse still comes
    // with the events.
    Callback<std::vector<InputEvent>()> source;
    // Also those that were lifted while the gate was closed, with isDown false, until Process can
    // release them.
    std::vector<std::shared_ptr<UiTouch>> touches;
    std::set<int> ignored;  // fingers that came down while the gate was closed
    std::shared_ptr<UiTouch> current;
    // Lets Hovered answer with the touch's object while a handler runs.
    bool isTelling = false;
    Ref<SceneObject> selected, hovered;
    Ref<Camera> camera;
    glm::vec2 position{0};
    glm::vec3 worldPosition{0};
    UiInput::Scheme scheme = UiInput::Scheme::Touch;

    Ref<SceneObject> otherPressed;  // by the mouse's other buttons

    Ref<SceneObject> clicked;  // for the second click
    double clickTime = 0;

    struct {
        Ref<SceneObject> object;
        ScreenMoment shownSince;
        ScreenMoment moment;
        // Empty as long as no tap is remembered.
        std::optional<glm::vec2> place;
        ScreenMoment repeated;  // by a tap there that was passed over
    } tap;                      // the last one that did something
    // The gate's state at the last Process, to notice when it opens.
    bool wasOpen = true;

    Handlers<SceneObject*, bool> anyPress;
    Handlers<SceneObject*> anyClick;

    // The device's fingers as they are, whether or not the gate is open or a touch source is set.
    std::vector<UiInput::Finger> fingers;
    // The pressed ones last for one frame, the others until the key is released.
    std::set<Key> downKeys, pressedKeys;
    float wheel = 0;
};

InputState& InputNow() {
    static InputState state;
    return state;
}

// A trembling finger still taps. It is as thick on every screen, so the limit grows with the pixels.
float DragThreshold(const UiTouch& touch) {
    glm::ivec2 screen = ScreenSize();
    // With a longer side of 1920 pixels, a finger may move 30 and the mouse 6 before it drags.
    return float(std::max(screen.x, screen.y)) / (touch.IsMouse() ? 320.f : 64.f);
}

// Gives a share of its own, so the touch outlives its removal from the list.
std::shared_ptr<UiTouch> FindTouch(int finger) {
    for (const auto& touch : InputNow().touches)
        if (touch->finger == finger) return touch;
    return nullptr;
}

template <class List, class... A>
void TellListeners(const List& handlers, A... arguments) {
    // A listener that throws is reported, and the touch goes on to its end; otherwise an object
    // could miss its release.
    try {
        handlers.Run(arguments...);
    } catch (...) {
        ReportFailure("an input listener", nullptr);
    }
}

void MeetTouch(UiTouch& touch, const UiInput::Hit& hit) {
    InputState& input = InputNow();
    touch.camera = hit.camera;
    input.camera = hit.camera;
    input.position = touch.position;
    if (hit.object) {
        input.worldPosition = hit.point;
    } else if (Camera* camera = UiInput::MainCamera()) {
        // Over nothing, the point comes from the main camera at depth 0; without such a camera the
        // former one stays.
        input.worldPosition = camera->ScreenToWorld({touch.position, 0});
    }
}

// Two taps that land so close to each other are aimed at the same place: some 4 mm on a phone.
bool IsSamePlace(glm::vec2 a, glm::vec2 b) {
    glm::ivec2 screen = ScreenSize();
    // 60 pixels when the longer side has 1920.
    return glm::distance(a, b) < float(std::max(screen.x, screen.y)) / 32.f;
}

bool IsWhereLastTapWas(glm::vec2 position) {
    const std::optional<glm::vec2>& place = InputNow().tap.place;
    return place && IsSamePlace(position, *place);
}

// Whether the object's box accepts a tap here now. An object without a box accepts each one. A box
// with Taps::Every refuses a tap only while it is unseen; the others also refuse one that follows
// too soon on a tap in the same place, even if that tap was itself passed over.
bool TakesTap(const SceneObject* object, glm::vec2 position) {
    Ref<TouchBox> box = object ? object->Get<TouchBox>() : nullptr;
    if (!box) return true;
    if (box->IsUnseen()) return false;
    const auto& tap = InputNow().tap;
    bool isAfterLast = IsWhereLastTapWas(position) && (tap.moment.IsNews() || tap.repeated.IsNews());
    return box->GetTaps() == TouchBox::Taps::Every || !isAfterLast;
}

void PressTouch(int finger, glm::vec2 position) {
    InputState& input = InputNow();
    // Two touches with one number would make FindTouch ambiguous.
    UiInput::EndTouch(finger);  // its release was lost
    auto touch = std::make_shared<UiTouch>();
    touch->finger = finger;
    touch->position = touch->startPosition = position;
    touch->startTime = Time::RealSinceStart();
    input.touches.push_back(touch);
    input.current = touch;
    input.scheme = touch->IsMouse() ? UiInput::Scheme::Mouse : UiInput::Scheme::Touch;
    UiInput::Hit hit = UiInput::ObjectAt(position);
    MeetTouch(*touch, hit);
    // Decided before any handler runs, since OnPress may change the box. ClickTouch asks once more
    // at the release.
    touch->isTaken = TakesTap(hit.object, position);
    // Set before OnPress is told, so that a handler that asks for the current touch finds it
    // complete.
    touch->current = touch->pressed = touch->dragged = hit.object;
    UiInput::Tell(hit.object, "OnPress", {true});
    TellListeners(input.anyPress, hit.object, true);
    UiInput::Select(hit.object);
}

void MoveTouch(UiTouch& touch, glm::vec2 position) {
    touch.delta = position - touch.position;
    touch.position = position;
    UiInput::Hit hit = UiInput::ObjectAt(position);
    MeetTouch(touch, hit);
    Ref<SceneObject> former = touch.current;
    bool hasLeft = former != hit.object;
    touch.current = hit.object;
    // A touch that came down on nothing, or whose object has gone, has nothing to drag, but its
    // current object is still followed.
    if (!touch.pressed) return;
    if (!touch.isDragging) {
        float way = glm::distance(position, touch.startPosition), threshold = DragThreshold(touch);
        // Leaving the object starts a drag even below the threshold.
        if (!hasLeft && way < threshold) return;
        touch.isDragging = true;
        // The point where the threshold was crossed: from 0 to 40 with a threshold of 30 it is 30.
        // If the object was left sooner, it is the present position.
        touch.dragStart = glm::mix(touch.startPosition, position, way > 0 ? std::min(threshold / way, 1.f) : 0);
        touch.delta = position - touch.startPosition;  // the moves so far were kept back
        UiInput::Tell(touch.dragged.Get(), "OnDragStart");
        // The drag begins over the object that it started on, so that the OnDragOut below has its
        // counterpart.
        UiInput::Tell(former.Get(), "OnDragOver", {touch.dragged});
    }
    if (hasLeft) {
        UiInput::Tell(former.Get(), "OnDragOut", {touch.dragged});
        UiInput::Tell(hit.object, "OnDragOver", {touch.dragged});
    }
    UiInput::Tell(touch.dragged.Get(), "OnDrag", {Value::Of(touch.delta)});
}

ScreenMoment ShownSince(const SceneObject* object) {
    Ref<TouchBox> box = object ? object->Get<TouchBox>() : nullptr;
    // Objects without a box all give the same empty moment, so comparing two of them finds no
    // change.
    return box ? box->ShownSince() : ScreenMoment();
}

// It is still there, and only takes no touches any more.
bool IsUsedUp(const SceneObject& key) {
    Ref<TouchBox> box = key.Get<TouchBox>();
    return key.IsActive() && box && !box->IsEnabled();
}

void ClickTouch(UiTouch& touch) {
    InputState& input = InputNow();
    SceneObject* object = touch.pressed.Get();
    // Kept before the click, whose handlers may remove the object or show it anew.
    Ref<SceneObject> tapped = object;
    ScreenMoment shownSince = ShownSince(object);
    // A mouse that slips a little during a hasty click drags already.
    bool isTap = !touch.isDragging || (touch.IsMouse() && IsSamePlace(touch.position, touch.startPosition));
    // A finger that taps on and on may be held long enough each time for the last tap to be no news at its release.
    bool isTaken = touch.isTaken && TakesTap(object, touch.position);
    // A refused tap is remembered too, so drumming starts the wait again each time. An accepted
    // one is remembered when some component has an OnClick. Since isTap comes last, a click that
    // ends a drag is told but not remembered as a tap.
    if ((!isTaken || UiInput::Tell(object, "OnClick") > 0) && isTap)
        input.tap = {tapped, shownSince, ScreenMoment::Now(), touch.position, {}};
    TellListeners(input.anyClick, object);
    double now = Time::RealSinceStart();
    // Both clicks must hit the same object within 0.35 seconds.
    bool isSecond = input.clicked == object && now - input.clickTime < DOUBLE_CLICK_SECONDS;
    input.clicked = isSecond ? nullptr : object;  // a third one begins anew
    input.clickTime = now;
    if (isSecond) UiInput::Tell(object, "OnDoubleClick");
}

// Ends a touch in a fixed order: the last move, the end of the drag, OnPress with false, then a
// click or a drop. The caller must hold its own share of the touch, because a reference into
// input.touches would become invalid at the erase below.
void ReleaseTouch(const std::shared_ptr<UiTouch>& touch, glm::vec2 position) {
    InputState& input = InputNow();
    input.current = touch;
    // The last move may have been dropped or never sent, and the object under the finger decides
    // about click and drop.
    if (position != touch->position) MoveTouch(*touch, position);
    touch->isDown = false;
    // Out of the list before anything is told, so a handler that calls EndTouch can't release it a
    // second time.
    std::erase(input.touches, touch);
    SceneObject* under = touch->current.Get();
    // A click needs the finger to be over the object it pressed. A drag that comes back to it can
    // still click.
    bool willClick = touch->mayClick && touch->pressed && touch->current == touch->pressed;
    if (touch->isDragging) {
        if (!willClick) UiInput::Tell(under, "OnDragOut", {touch->dragged});
        UiInput::Tell(touch->dragged.Get(), "OnDragEnd");
    }
    UiInput::Tell(touch->pressed.Get(), "OnPress", {false});
    TellListeners(input.anyPress, touch->pressed.Get(), false);
    // Two fingers on Yes and No: the window that the first one has closed takes no second answer.
    if (willClick && touch->pressed && SceneTree::EndsThisFrame(*touch->pressed)) touch->mayClick = false;
    if (willClick && touch->mayClick)
        ClickTouch(*touch);
    else if (touch->isDragging && under && touch->dragged != under)
        UiInput::Tell(under, "OnDrop", {touch->dragged});
}

void HoverMouse(SceneObject* object) {
    InputState& input = InputNow();
    if (input.hovered == object) return;
    SceneObject* former = input.hovered.Get();
    // Changed first, so a handler that leads back here sees the new object.
    input.hovered = object;
    UiInput::Tell(former, "OnHover", {false});
    UiInput::Tell(object, "OnHover", {true});
}

bool IsLifted(const UiInput::Finger& finger) {
    return finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Canceled;
}

void TrackFinger(const InputEvent& event) {
    auto& fingers = InputNow().fingers;
    auto finger = std::ranges::find(fingers, event.finger, &UiInput::Finger::finger);
    // One that was lifted in this frame is still listed, and its next tap is another one.
    bool isUp = finger == fingers.end() || IsLifted(*finger);
    // A finger enters the list with a press that is meant. The moves and the release of one that
    // was turned away are passed over here as well.
    if (isUp && (event.phase != TouchPhase::Began || !UiInput::IsMeant(event.position))) return;
    if (finger == fingers.end())
        finger = fingers.insert(fingers.end(), {event.finger, event.phase, event.position, {0, 0}});
    // Who looks once a frame must not miss a press that moved or ended within the same one.
    if (finger->phase != TouchPhase::Began || event.phase != TouchPhase::Moved) finger->phase = event.phase;
    // Adds up all moves of the frame; Process sets it back to zero.
    finger->delta += event.position - finger->position;
    finger->position = event.position;
}

void HandleOtherButton(const InputEvent& event) {
    // One memory for all of these buttons: each press replaces it, and a release or cancel clears
    // it.
    Ref<SceneObject>& pressed = InputNow().otherPressed;
    if (event.phase == TouchPhase::Moved || event.phase == TouchPhase::Stationary) return;
    SceneObject* object = UiInput::ObjectAt(event.position).object;
    if (event.phase == TouchPhase::Ended && object && pressed == object)
        UiInput::Tell(object, "OnOtherClick", {event.finger});
    pressed = event.phase == TouchPhase::Began ? object : nullptr;
}

void HandleTouch(const InputEvent& event, bool isOpen) {
    InputState& input = InputNow();
    // Below -1 are the mouse's other buttons, which make no touch and can't drag.
    if (event.finger < -1) {
        if (isOpen) HandleOtherButton(event);
        return;
    }
    std::shared_ptr<UiTouch> touch = FindTouch(event.finger);
    switch (event.phase) {
        case TouchPhase::Began:
            input.ignored.erase(event.finger);  // a key's release leaves it there
            if (isOpen && UiInput::IsMeant(event.position)) return PressTouch(event.finger, event.position);
            // Remembered so that its release is swallowed as well.
            input.ignored.insert(event.finger);
            // Whoever drums on the place keeps the last tap fresh for IsMeant and TakesTap, though
            // nothing came of this one.
            if (IsWhereLastTapWas(event.position)) input.tap.repeated = ScreenMoment::Now();
            return;
        case TouchPhase::Moved:
            // Moves are dropped while the gate is closed.
            if (touch && isOpen && event.position != touch->position) {
                input.current = touch;
                MoveTouch(*touch, event.position);
            }
            return;
        case TouchPhase::Stationary:
            return;
        case TouchPhase::Ended:
        case TouchPhase::Canceled:
            if (input.ignored.erase(event.finger)) {
                if (IsWhereLastTapWas(event.position)) input.tap.repeated = ScreenMoment::Now();
                return;
            }
            if (!touch) return;
            // A finger lifted while the gate was closed, or canceled by the system, must not
            // click, but its object still hears of the release.
            if (!isOpen || event.phase == TouchPhase::Canceled) touch->mayClick = false;
            // What is told waits until the gate opens.
            touch->isDown = false;
            if (isOpen) ReleaseTouch(touch, event.position);
    }
}

void TouchWithKey(const InputEvent& event, bool isOpen) {
    // Each key gets a finger number of its own, so several can be held at once beside real
    // fingers.
    constexpr int KEY_FINGERS = 1 << 20;  // beyond the device's own
    InputEvent touch{.kind = InputEvent::Kind::Touch};
    touch.finger = KEY_FINGERS | int(event.key);
    touch.phase = event.isOn ? TouchPhase::Began : TouchPhase::Ended;
    std::optional<glm::vec2> place;
    if (event.isOn && isOpen)
        place = KeyFinger::PlaceOf(event.key);
    else if (std::shared_ptr<UiTouch> down = FindTouch(touch.finger))
        place = down->position;
    if (!place) return;
    touch.position = *place;
    HandleTouch(touch, isOpen);
}

void HandleInputKey(const InputEvent& event, bool isOpen) {
    InputState& input = InputNow();
    if (event.isOn) {
        input.downKeys.insert(event.key);
        if (!event.isRepeat) input.pressedKeys.insert(event.key);
    } else {
        input.downKeys.erase(event.key);
    }
    Device::Keyboard().IsShiftHeld =
        input.downKeys.contains(Key::LeftShift) || input.downKeys.contains(Key::RightShift);
    // The selected object has the first say, also for repeats. Only a key for which it has no
    // OnKey may act as a finger.
    bool isTaken = isOpen && event.isOn && UiInput::Tell(input.selected, "OnKey", {event.key}) > 0;
    // A release gets here whoever took the press; without a touch of that key it does nothing.
    if (!isTaken && !event.isRepeat) TouchWithKey(event, isOpen);
}

void CheckLongPresses() {
    double now = Time::RealSinceStart();
    // A copy, because OnLongPress may end touches and change the list.
    std::vector<std::shared_ptr<UiTouch>> touches = InputNow().touches;
    for (const auto& touch : touches) {
        if (touch->startTime < 0 || touch->isDragging || now - touch->startTime < LONG_PRESS_SECONDS) continue;
        // Asked once for each touch: if the finger is elsewhere at that moment, coming back later
        // gives no long press.
        touch->startTime = -1;
        if (touch->current != touch->pressed) continue;
        InputNow().current = touch;
        // Who acts on the long press gets no click when the finger leaves.
        if (UiInput::Tell(touch->pressed.Get(), "OnLongPress") > 0) touch->mayClick = false;
    }
}

// Where an object stands among those that are drawn over each other. One that draws nothing itself stands with the
// lowest widget below it, so that a window's own area stays behind the buttons on it.
struct DrawnPlace {
    const Panel* panel = nullptr;
    const Widget* widget = nullptr;
};

DrawnPlace DrawnPlaceOf(const SceneObject& object) {
    DrawnPlace place;
    place.widget = object.Get<Widget>().Get();
    if (!place.widget)
        for (Ref<Widget> widget : object.GetAllInChildren<Widget>())
            if (!place.widget || place.widget->IsAbove(*widget)) place.widget = widget.Get();
    // Without a widget, the nearest panel among its parents still gives it a place.
    place.panel = place.widget ? place.widget->GetPanel() : object.GetInParents<Panel>().Get();
    return place;
}

// Panels decide first, and one with a panel lies above one without. Within the same panel the
// widgets decide. When neither is above the other, both questions give false, and ObjectBefore
// needs another rule.
bool IsDrawnAbove(const DrawnPlace& a, const DrawnPlace& b) {
    if (a.panel != b.panel) return a.panel && (!b.panel || a.panel->IsAbove(*b.panel));
    if (a.widget && b.widget) return a.widget->IsAbove(*b.widget);
    return a.widget && !b.widget;
}

// Whether a player sees this point of the object; what belongs to no panel stands freely in space.
bool IsBoxShown(const SceneObject& object, glm::vec3 point) {
    Ref<UiArea> area = object.GetInParents<UiArea>();
    if (!area) return true;
    // What has faded out takes no touches, even if it is an area further up that has faded.
    if (area->FinalAlpha() < 0.001f) return false;
    Ref<Panel> panel = object.GetInParents<Panel>().Get();
    return !panel || panel->Shows(point);
}

// Finds the touched object that one camera shows in front. The boxes come in no order, so each one
// is compared with the best so far: drawing order first, then a child before its parent, then the
// nearer one.
UiInput::Hit ObjectBefore(Camera& camera, glm::vec2 position) {
    Ray ray = camera.ScreenRay(position);
    UiInput::Hit best;
    DrawnPlace bestPlace;
    float bestEnter = 0;
    for (TouchBox* box : TouchBox::All()) {
        SceneObject& object = box->Object();
        float enter = 0;
        // The layer must be among those the camera draws.
        if (!(camera.LayerMask() >> object.Layer() & 1) || !box->Meets(ray.origin, ray.direction, &enter)) continue;
        glm::vec3 point = ray.origin + ray.direction * enter;
        if (!IsBoxShown(object, point)) continue;
        DrawnPlace place = DrawnPlaceOf(object);
        if (!place.panel && enter < 0) continue;  // behind the camera
        if (best.object && !IsDrawnAbove(place, bestPlace)) {
            // Keeps the best when it is drawn above this one, or when the two are level and it is
            // a child of this one.
            if (IsDrawnAbove(bestPlace, place) || best.object->IsChildOf(object)) continue;
            // Among equals, a child of the best wins at any distance; others must be nearer, and
            // at the same distance the first one found stays.
            if (!object.IsChildOf(*best.object) && enter >= bestEnter) continue;
        }
        best = {&object, &camera, point};
        bestPlace = place;
        bestEnter = enter;
    }
    if (best.object) return best;
    // The scene is asked last, so a touch box covers whatever lies in the world behind it.
    if (Ref<WorldTouch> world = camera.Object().Get<WorldTouch>()) return world->ObjectAt(camera, position);
    return {};
}

// Runs before main, just to enter Process into the input phase; the value itself means nothing.
const bool s_isInputJoined = (Engine::Join(Engine::Phase::Input, [] { UiInput::Process(Program::Input()); }), true);

}  // namespace

bool UiTouch::IsOverUi() const {
    return current && Root::Above(*current);
}

namespace UiInput {

void SetGate(Callback<bool()> isOpen) {
    // An empty gate counts as open.
    InputNow().gate = std::move(isOpen);
}

const std::shared_ptr<UiTouch>& CurrentTouch() {
    // A reference to the state, which changes with the next touch; copy the pointer to keep this
    // one.
    return InputNow().current;
}

std::span<const std::shared_ptr<UiTouch>> Touches() {
    // Presses and releases change the list, so the span must not be kept across them.
    return InputNow().touches;
}

bool IsOverUi() {
    return std::ranges::any_of(Touches(), [](const auto& touch) { return touch->IsOverUi(); });
}

bool IsPressed(const SceneObject& object) {
    // True as well while the finger has slid off the object.
    return std::ranges::any_of(Touches(), [&](const auto& touch) { return touch->pressed == &object; });
}

void EndTouch(int finger) {
    std::shared_ptr<UiTouch> touch = FindTouch(finger);
    if (!touch) return;
    // Its object gets OnPress with false and the end of a drag, but no click. An unknown finger is
    // ignored.
    touch->mayClick = false;
    ReleaseTouch(touch, touch->position);
}

glm::vec2 LastPosition() {
    return InputNow().position;
}

glm::vec3 LastWorldPosition() {
    return InputNow().worldPosition;
}

Camera* CurrentCamera() {
    Camera* camera = InputNow().camera.Get();
    return camera ? camera : MainCamera();
}

Camera* MainCamera() {
    for (Camera* camera : Camera::All()) {
        // Takes the first camera without a target that draws the layer of some panel.
        if (camera->Target()) continue;
        for (const Panel* panel : Panel::All())
            if (camera->LayerMask() >> panel->Object().Layer() & 1) return camera;
    }
    return nullptr;
}

Ref<SceneObject> Hovered() {
    const InputState& input = InputNow();
    // While a handler runs for a touch, this is the object under that finger; otherwise it is what
    // the mouse is over.
    return input.isTelling && input.current ? input.current->current.Get() : input.hovered.Get();
}

Ref<SceneObject> Selected() {
    return InputNow().selected;
}

void Select(Ref<SceneObject> object) {
    InputState& input = InputNow();
    if (input.selected == object) return;
    Ref<SceneObject> former = input.selected;
    // Set before the former object is told, so a handler that selects something else isn't
    // overwritten. An empty object just clears the selection.
    input.selected = object;
    Tell(former, "OnSelect", {false});
    if (input.selected == object) Tell(object, "OnSelect", {true});  // the first one may have chosen another
}

Scheme CurrentScheme() {
    return InputNow().scheme;
}

void SetScheme(Scheme scheme) {
    // Holds until the next press, which sets the scheme by itself.
    InputNow().scheme = scheme;
}

Handlers<SceneObject*, bool>& AnyPress() {
    return InputNow().anyPress;
}

Handlers<SceneObject*>& AnyClick() {
    return InputNow().anyClick;
}

std::span<const Finger> Fingers() {
    return InputNow().fingers;
}

bool IsDown(Key key) {
    return InputNow().downKeys.contains(key);
}

float Wheel() {
    return InputNow().wheel;
}

bool WasPressed(Key key) {
    return InputNow().pressedKeys.contains(key);
}

Hit ObjectAt(glm::vec2 position) {
    std::vector<Camera*> cameras = Camera::All();
    // Goes from the last camera to the first, and the first hit ends the search, so later cameras
    // cover earlier ones.
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if ((*camera)->Target() || !(*camera)->PixelRect().Contains(position)) continue;
        if (Hit hit = ObjectBefore(**camera, position); hit.object) return hit;
    }
    return {};
}

// Whether a tap here can be aimed at what stands here now. It is doubted when a tap nearby did
// something a short while ago and something else has come up since. It changes nothing; callers
// note a tap that was passed over in tap.repeated.
bool IsMeant(glm::vec2 position) {
    constexpr double PATIENCE = 5, LONGEST_BURST = 1;
    const auto& tap = InputNow().tap;
    double now = Time::RealSinceStart();
    // Taps passed over count too, so the five seconds start again with each of them.
    if (!IsWhereLastTapWas(position) || now - std::max(tap.moment.time, tap.repeated.time) > PATIENCE) return true;
    SceneObject* object = ObjectAt(position).object;
    ScreenMoment shownSince = ShownSince(object);
    // The same object, shown since the same moment: nothing has come up in between.
    if (tap.object == object && tap.shownSince == shownSince) return true;
    // A key's neighbour is meant, while nothing has come of the first one but a letter. Where that one is used up, what
    // lies below it is no neighbour.
    SceneObject* first = ObjectAt(*tap.place).object;
    bool isThere = tap.object && (tap.object == first || (IsUsedUp(*tap.object) && object != first));
    bool isUnchanged = isThere && tap.shownSince == ShownSince(tap.object.Get());
    // The first key stands as it did, so the finger has just moved to another one beside it,
    // provided that one isn't new either.
    if (isUnchanged && !shownSince.IsNews()) return true;
    // Right after the tap, or after this object appeared, nobody can have reacted yet.
    if (tap.moment.IsNews() || shownSince.IsNews()) return false;
    // Whoever taps on and on hasn't looked yet. But what has come up may be there to be tapped fast.
    return !tap.repeated.IsNews() || now - std::max(tap.moment.time, shownSince.time) > LONGEST_BURST;
}

void NoteTap(glm::vec2 position) {
    // Remembers the place without an object, so whatever stands there afterwards isn't taken for
    // the thing that was tapped.
    InputNow().tap = {nullptr, {}, ScreenMoment::Now(), position, {}};
}

bool Counts(glm::vec2 position) {
    // The same two tests that a press goes through, without telling anyone.
    return IsMeant(position) && TakesTap(ObjectAt(position).object, position);
}

// Calls the operation on each component of the object that has a method of that name, and returns
// how many there were. Callers take 0 to mean that nobody cares. An empty or inactive object gives
// 0.
int Tell(Ref<SceneObject> object, const char* operation, std::initializer_list<Value> arguments) {
    if (!object || !object->IsActive()) return 0;
    int count = 0;
    bool wasTelling = std::exchange(InputNow().isTelling, true);
    // By index, with the count read anew each time, as a handler may add or remove components.
    for (size_t i = 0; i < object->ComponentCount(); ++i) {
        Component* component = &object->ComponentAt(i);
        const MethodInfo* method = component->Class().FindMethod(operation);
        if (!method) continue;
        ++count;
        RunCallback(operation, *component,
                    [&] { method->call(*component, std::span(arguments.begin(), arguments.size())); });
    }
    // Put back rather than cleared, because a handler may have called Tell itself.
    InputNow().isTelling = wasTelling;
    return count;
}

void SetTouchSource(Callback<std::vector<InputEvent>()> source) {
    // Matters when a source comes or goes; one that replaces another leaves the touches as they
    // are.
    bool isChanged = bool(source) != bool(InputNow().source);
    InputNow().source = std::move(source);
    if (!isChanged) return;
    // The former one won't tell any more when its fingers leave.
    std::vector<std::shared_ptr<UiTouch>> touches = InputNow().touches;
    for (const auto& touch : touches)
        if (!touch->IsMouse()) EndTouch(touch->finger);
}

// Handles one frame: it clears what lasted for the last one, releases touches that waited for the
// gate, then takes the source's touches, the events in their order, and at last long presses and
// hovering.
void Process(std::span<const InputEvent> events) {
    using Kind = InputEvent::Kind;
    InputState& input = InputNow();
    // Lifted fingers stay listed for the whole frame of their release and go here.
    std::erase_if(input.fingers, IsLifted);
    for (Finger& finger : input.fingers) finger.phase = TouchPhase::Stationary, finger.delta = {0, 0};
    input.pressedKeys.clear();
    input.wheel = 0;
    // The last touch can still be asked for until the frame after its release.
    if (input.current && !input.current->isDown) input.current = nullptr;
    if (Time::FrameCount() <= input.tap.moment.frame) input.tap = {};  // a test has begun anew

    // Asked for each event: what a tap has begun may let no second one through, though both came in one frame.
    auto isOpen = [&input] { return !input.gate || input.gate(); };
    bool wasOpen = std::exchange(input.wasOpen, isOpen());
    if (input.wasOpen && !wasOpen) input.tap.moment = ScreenMoment::Now();  // only now it shows what the last tap did
    if (input.wasOpen) {
        // A copy, as each release takes its touch out of the list.
        std::vector<std::shared_ptr<UiTouch>> touches = input.touches;
        for (const auto& touch : touches)
            if (!touch->isDown) ReleaseTouch(touch, touch->position);
    }
    std::vector<InputEvent> relayed = input.source ? input.source() : std::vector<InputEvent>();
    for (const InputEvent& event : relayed) HandleTouch(event, isOpen());

    glm::vec2 mouse = input.position;
    bool hasMouseMoved = false;
    for (size_t i = 0; i < events.size(); ++i) {
        const InputEvent& event = events[i];
        switch (event.kind) {
            case Kind::Touch: {
                TrackFinger(event);
                // Tracked above all the same, so Fingers still shows the device's own ones.
                if (input.source && event.finger >= 0) break;
                // Of several moves within one frame only the last one counts.
                auto next = std::ranges::find_if(events.subspan(i + 1), [&](const InputEvent& later) {
                    return later.kind == Kind::Touch && later.finger == event.finger;
                });
                // Skipped when this finger's next event is a move as well. A move before a release
                // is handled, and other fingers in between don't matter.
                if (event.phase == TouchPhase::Moved && next != events.end() && next->phase == TouchPhase::Moved) break;
                HandleTouch(event, isOpen());
                if (event.finger < 0) mouse = event.position, hasMouseMoved = true;
                break;
            }
            case Kind::Hover:
                mouse = event.position;
                hasMouseMoved = true;
                break;
            case Kind::Wheel:
                input.wheel += event.delta.y;
                // The wheel goes to what lies under the pointer, not to the selected object. The
                // sum above counts even while the gate is closed.
                if (isOpen()) Tell(ObjectAt(event.position).object, "OnScroll", {event.delta.y});
                break;
            case Kind::Key:
                HandleInputKey(event, isOpen());
                break;
            case Kind::Text:
                if (!input.selected || !isOpen()) break;
                // Added before OnInput is told, so a handler finds its text there already.
                Device::Keyboard().Typed += event.text;
                Tell(input.selected.Get(), "OnInput", {event.text});
                break;
            case Kind::Composition:
                if (input.selected && isOpen()) Device::Keyboard().Composition = event.text;
                break;
            default:
                break;
        }
    }
    // Asked again, since a handler of this frame may have closed the gate; then neither a long
    // press nor hovering is told.
    if (!isOpen()) return;
    CheckLongPresses();
    bool isButtonDown = std::ranges::any_of(input.touches, [](const auto& touch) { return touch->IsMouse(); });
    // While a mouse button is held, the hovered object stays, and the next mouse move after the
    // release brings it up to date.
    if (!hasMouseMoved || isButtonDown) return;
    // Set first, so that an OnHover handler gets the new place from LastPosition.
    input.position = mouse;
    HoverMouse(ObjectAt(mouse).object);
}

}  // namespace UiInput
