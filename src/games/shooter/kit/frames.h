#pragma once
#include "platform/scene/component.h"

class Sprite;
class UiArea;

// Real seconds since then.
float Since(double start);

// Pictures of one sprite, one after another, each in its own size. The routine belongs to whoever starts it; an
// empty list ends at once.
Routine ShowFrames(Ref<Sprite> sprite, std::vector<std::string> names, float interval, bool loops = false);
// One picture in its own size, wherever the sprite stands.
void ShowFrame(Sprite& sprite, const std::string& name);

// A word over the screen: it fades in, grows, and fades out again.
Routine ShowInPassing(Ref<UiArea> area);
