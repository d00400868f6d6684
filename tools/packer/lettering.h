#pragma once
#include "platform/render/image.h"

// Writes a line of text around a point of the picture, made narrower when it would be wider than `width`.
void WriteText(Image& picture, const std::string& text, glm::vec2 center, float size, const Color& color,
               float width = 1e6f);
