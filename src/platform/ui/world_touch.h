#pragma once

#include "platform/ui/ui_input.h"

// Stands beside a camera of the scene: the shapes in space that it sees can then be touched as interface boxes can,
// wherever no interface lies over them.
class WorldTouch : public Component {
    COMPONENT(WorldTouch)
public:
    UiInput::Hit ObjectAt(Camera& camera, glm::vec2 position) const;

private:
    std::vector<std::string> m_layers;  // by name; none: all that the camera draws
};
