#pragma once

#include "platform/scene/scene.h"

// Keeps its object at distances from the edges of what it lies in: the nearest widget or clipped panel above it, or
// else the screen. Between two opposite edges the object stretches. It acts only when that area changes its size, so a
// tween may move the object meanwhile.
class Pin : public Component {
    COMPONENT(Pin)
public:
    enum Side { Left, Right, Top, Bottom };
    std::optional<float> Distance(Side side) const;
    void SetDistance(Side side, std::optional<float> units);

    // All pins of a tree at once, from its root down.
    static void PlaceAll(SceneObject& tree);

    void OnEnable() override { Follow(); }
    void OnLateFrame() override { Follow(); }

private:
    Rect Area() const;
    void Follow();
    void Place();

    glm::vec4 m_distances{std::numeric_limits<float>::quiet_NaN()};  // no number: that side is free
    Rect m_area;                                                     // as it was at the last placing
};
