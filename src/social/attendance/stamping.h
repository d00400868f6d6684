#pragma once
#include "platform/scene/scene_object.h"

// Shows a stamp and brings it down on its card, with a thud. Over when it has settled.
Routine PressStamp(Ref<SceneObject> stamp);
