/*
 * Runs a trigger's list when it has handlers and the trigger is active, and notes which trigger
 * that is for as long as they run.
 */
#include "platform/ui/event_trigger.h"

REFLECT(EventTrigger, Component,
        FIELDS(m_onPress, m_onRelease, m_onClick, m_onDoubleClick, m_onHoverOver, m_onHoverOut, m_onSelect,
               m_onDeselect, m_onDragStart, m_onDrag, m_onDragEnd, m_onDragOver, m_onDragOut),
        METHODS(OnPress, OnClick, OnDoubleClick, OnHover, OnSelect, OnDragStart, OnDrag, OnDragEnd, OnDragOver,
                OnDragOut))
REFLECT(EventListener, Component,
        METHODS(OnClick, OnDoubleClick, OnPress, OnHover, OnSelect, OnScroll, OnDragStart, OnDrag, OnDragEnd,
                OnDragOver, OnDragOut, OnDrop))

static Ref<EventTrigger> s_currentTrigger;

Ref<EventTrigger> EventTrigger::Current() {
    return s_currentTrigger;
}

void EventTrigger::Run(CallbackList& handlers) {
    if (handlers.IsEmpty() || !IsActive()) return;
    // Set before the run, because the handlers get no arguments and can learn only from Current()
    // who called them.
    CurrentScope scope(s_currentTrigger, this);
    handlers.Run();
}
