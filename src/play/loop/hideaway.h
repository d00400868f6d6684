#pragma once
#include "platform/scene/scene_object.h"

// Keeps a part of the play screen out of sight while it goes on running, as when a spectator hides the notes.
class Hideaway {
public:
    void Hide(SceneObject& object, bool isHidden) {
        if (isHidden == m_place.has_value()) return;
        if (isHidden) m_place = object.LocalPosition();
        object.SetLocalPosition(isHidden ? FAR_AWAY : *std::exchange(m_place, std::nullopt));
    }

private:
    static constexpr glm::vec3 FAR_AWAY{0, 500000, 0};
    std::optional<glm::vec3> m_place;  // while it is hidden
};
