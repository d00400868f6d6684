#pragma once
#include "platform/scene/entity.h"

class SceneObject;
class Sprite;

// Shows the picture in place of the stage, behind those who are on it. Whoever asks for it destroys it in the end.
Ref<SceneObject> HideStageBehind(const Sprite& picture);
