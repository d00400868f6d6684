#pragma once
#include "platform/scene/component.h"

class Texture;

// A moving picture that an item carries for its effects.
class TextureFrameList : public Component {
    COMPONENT(TextureFrameList)
public:
    std::vector<int> Frames;  // how long each picture stays, in 1/30 s
    std::vector<std::shared_ptr<Texture>> Textures;
};
