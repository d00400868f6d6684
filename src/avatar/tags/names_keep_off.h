#pragma once
#include "platform/scene/component.h"
#include "platform/scene/shapes.h"

class Camera;
class Widget;

// Stands on what lies over the avatars all the time, such as a row of a scoreboard or of a room's slots. What floats
// over their heads gives way to what can be seen of it.
class NamesKeepOff : public Component {
    COMPONENT(NamesKeepOff)
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    // All of them as the viewer sees them, at a distance of 1. The list stands until the next frame.
    static std::span<const Rect> SeenBy(const Camera& viewer);
    // From where a sign would be seen to where none of them covers it and the screen's edges don't cut it. It keeps to
    // the way that it went last, unless another one is much shorter.
    static glm::vec2 WayAround(const Camera& viewer, const Rect& sign, glm::vec2 last = {0, 0});

private:
    std::optional<Rect> m_outline;  // on the plane of the interface
    std::vector<Ref<Widget>> m_widgets;
    uint32_t m_treeVersion = 0;  // for which they were found
};
