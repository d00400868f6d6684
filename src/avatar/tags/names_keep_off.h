#pragma once
#include "avatar/tags/name_places.h"
#include "platform/scene/component.h"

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

    // All of them. The list stands until the next frame.
    static const BoardsSeen& SeenBy(const Camera& viewer);

private:
    std::optional<Rect> m_outline;  // on the plane of the interface
    std::vector<Ref<Widget>> m_widgets;
    uint32_t m_treeVersion = 0;  // for which they were found
};
