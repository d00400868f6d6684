#pragma once
#include "platform/scene/scene_object.h"

// The one component of its kind in the shooter's screen, or who offers an interface there; none when it has none. To be
// kept from OnCreate on: the search walks the whole screen.
template <class T>
Ref<T> PartOfScreen(const Component& component) {
    return component.Object().Root().GetInChildren<T>(true);
}
