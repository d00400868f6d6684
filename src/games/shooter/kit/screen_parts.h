#pragma once
#include "platform/scene/scene_object.h"

// The one component of its kind in the shooter's screen, or who offers an interface there; none when it has none. To be
// kept from OnCreate on. The search walks the whole screen, and hundreds of pooled things ask for the same part.
template <class T>
Ref<T> PartOfScreen(const Component& component) {
    static Ref<SceneObject> s_screen;
    static Ref<T> s_part;
    Ref<SceneObject> screen = &component.Object().Root();
    if (s_screen == screen && s_part) return s_part;
    s_screen = screen;
    return s_part = screen->GetInChildren<T>(true);
}
