#pragma once

#include "platform/render/window.h"
#include "platform/scene/component.h"

// Lets a key stand for a finger on its object's touch box, for one mouse can't be two thumbs. The finger lands on the
// object's origin, and only where a real one would reach it. Without a key of its own it answers to all but the back
// key, for what a phone's player drums on with several fingers.
class KeyFinger : public Component {
    COMPONENT(KeyFinger)
public:
    // Where the key's finger comes down now, in pixels.
    static std::optional<glm::vec2> PlaceOf(Key key);

private:
    Key m_key = Key::None;
};
