/*
 * Two components take the touch messages an object receives and pass them on. EventTrigger sends
 * them through Run to lists without arguments, whose handlers ask Current() for the trigger.
 * EventListener calls typed handlers instead, with the object first and then the details of the
 * message.
 */
#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/handlers.h"

// Runs lists that a template fills when its object is touched.
class EventTrigger : public Component {
    COMPONENT(EventTrigger)
public:
    static Ref<EventTrigger> Current();  // the one whose handlers run

    // One message serves two lists: the flag chooses between press and release, as it does below
    // for hover and select.
    void OnPress(bool isPressed) { Run(isPressed ? m_onPress : m_onRelease); }
    void OnClick() { Run(m_onClick); }
    void OnDoubleClick() { Run(m_onDoubleClick); }
    void OnHover(bool isOver) { Run(isOver ? m_onHoverOver : m_onHoverOut); }
    void OnSelect(bool isSelected) { Run(isSelected ? m_onSelect : m_onDeselect); }
    void OnDragStart() { Run(m_onDragStart); }
    // The distance is dropped, since the lists take no arguments; code that needs it can use
    // EventListener::Drag.
    void OnDrag(glm::vec2) { Run(m_onDrag); }
    void OnDragEnd() { Run(m_onDragEnd); }
    void OnDragOver() { Run(m_onDragOver); }
    void OnDragOut() { Run(m_onDragOut); }

    CallbackList& ReleaseHandlers() { return m_onRelease; }
    CallbackList& ClickHandlers() { return m_onClick; }

private:
    void Run(CallbackList& handlers);

    CallbackList m_onPress, m_onRelease, m_onClick, m_onDoubleClick, m_onHoverOver, m_onHoverOut, m_onSelect,
        m_onDeselect, m_onDragStart, m_onDrag, m_onDragEnd, m_onDragOver, m_onDragOut;
};

// Lets code hear what is done to an object that has no component for it:
//   EventListener::On(pad).Press.Add(this, [this](SceneObject*, bool isPressed) { ... });
class EventListener : public Component {
    COMPONENT(EventListener)
public:
    // Adds the component on first use; later calls give the same one, so several subscribers share
    // its handlers.
    static EventListener& On(SceneObject& object) { return object.GetOrAdd<EventListener>(); }

    // The first argument is the object that was touched, so one handler can serve many objects.
    Handlers<SceneObject*> Click, DoubleClick, DragStart, DragEnd;
    Handlers<SceneObject*, bool> Press, Hover, Select;
    Handlers<SceneObject*, glm::vec2> Drag;  // pixels
    Handlers<SceneObject*, float> Scroll;
    Handlers<SceneObject*, SceneObject*> DragOver, DragOut, Drop;  // and what is dragged

    // These pass each message straight on, without the check for being active that
    // EventTrigger::Run makes.
    void OnClick() { Click.Run(&Object()); }
    void OnDoubleClick() { DoubleClick.Run(&Object()); }
    void OnPress(bool isPressed) { Press.Run(&Object(), isPressed); }
    void OnHover(bool isOver) { Hover.Run(&Object(), isOver); }
    void OnSelect(bool isSelected) { Select.Run(&Object(), isSelected); }
    void OnScroll(float steps) { Scroll.Run(&Object(), steps); }
    void OnDragStart() { DragStart.Run(&Object()); }
    void OnDrag(glm::vec2 delta) { Drag.Run(&Object(), delta); }
    void OnDragEnd() { DragEnd.Run(&Object()); }
    void OnDragOver(Ref<SceneObject> dragged) { DragOver.Run(&Object(), dragged.Get()); }
    void OnDragOut(Ref<SceneObject> dragged) { DragOut.Run(&Object(), dragged.Get()); }
    void OnDrop(Ref<SceneObject> dragged) { Drop.Run(&Object(), dragged.Get()); }
};
