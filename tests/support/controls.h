#pragma once

#include "platform/scene/scene_object.h"

class TouchBox;

// Buttons, fields, sliders: whatever invites a tap or takes one. A dimming that only keeps touches off is none.
namespace Controls {

std::vector<Ref<TouchBox>> All();  // covered ones too
bool IsSwitchedOff(const SceneObject& object);
bool Works(const SceneObject& object);  // a tap does more than a sound or a change of its look

}  // namespace Controls
