#pragma once

#include "platform/ui/widget.h"

class TouchBox;

namespace UiTools {

// With every object below it: a window that was put away piece by piece comes back whole.
void SetActive(SceneObject& object, bool isActive);

// The smallest upright rectangle, in the space of `space`, around the active widgets at and below the object; nothing
// when there are none.
std::optional<Rect> Bounds(const SceneObject& object, const SceneObject& space, bool withInactive = false);

// A touch box over all its widgets, or over its own one and following it.
TouchBox& AddTouchBox(SceneObject& object);

// A place on the screen, in pixels, in the space of an interface object; its origin while no camera shows that. A drag
// is the difference of two, taken in the same frame. A mark over the stage stands at
// FromScreen(stage->WorldToScreen(point), space), as both cameras may fill different parts of the screen.
glm::vec2 FromScreen(glm::vec2 pixels, const SceneObject& space);

// Part of the way to a target that a spring has gone after so many seconds: the same at any frame rate.
float SpringPart(float strength, float seconds);

}  // namespace UiTools
