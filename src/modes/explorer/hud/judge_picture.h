#pragma once
#include "platform/ui/sprite.h"

// Shows the style's grade on the sprite, as large as its picture times these factors.
void ShowJudge(Sprite& sprite, uint8_t judge, glm::vec2 inBubble, glm::vec2 inClassic);
