#pragma once
#include "platform/scene/routine.h"

class SceneObject;

// Where a game is played. The numbers are rows of a table.
enum class GamePlace { IqTower = 1, Bridge, Dice, Yut };

// Its copy, or none: then there is no game.
Awaitable<Ref<SceneObject>> LoadPlace(GamePlace place);
