#pragma once
#include "platform/scene/component.h"

class Camera;
struct Rect;

// Stands on what lies over the stage for the whole song, such as a row of a scoreboard. The names over the avatars'
// heads give way to what can be seen of it.
class NamesKeepOff : public Component {
    COMPONENT(NamesKeepOff)
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    // All of them as the viewer sees them, at a distance of 1.
    static std::vector<Rect> SeenBy(const Camera& viewer);

private:
    std::optional<Rect> m_onScreen;  // in pixels
};
