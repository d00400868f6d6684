#pragma once

#include "platform/scene/scene_object.h"

class TouchBox;
class Widget;

// Where things lie on the screen, in pixels from the lower left corner, and what lies over what.
namespace ScreenPlaces {

// The upright rectangle around an area of the object's own space. None when no camera shows the object on the screen.
std::optional<Rect> Of(const SceneObject& object, const Rect& area);
std::optional<Rect> Of(const Widget& widget);
std::optional<Rect> Of(const TouchBox& box);

Rect Screen();
Rect Common(const Rect& a, const Rect& b);
Rect Around(const Rect& a, const Rect& b);
float ShareIn(const Rect& area, const Rect& frame);  // how much of the area lies in the frame: 0 to 1
inline glm::vec2 Middle(const Rect& area) {
    return {area.x + area.width / 2, area.y + area.height / 2};
}

bool IsDrawnOver(const Widget& upper, const Widget& lower);  // whatever cameras draw them
// A place where a finger reaches the box, as near its middle as may be. None when it is covered, clipped or off screen.
std::optional<glm::vec2> WhereToTouch(const TouchBox& box);

}  // namespace ScreenPlaces
