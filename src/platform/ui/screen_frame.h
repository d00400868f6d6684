#pragma once

#include "platform/scene/scene.h"

class Root;

// Stands on the root of a screen that is laid out for a frame of 1280 x 720, or another. Where the device is too low
// for that, the screen shrinks until all of the frame shows, and gains room at the sides. A small window can say that
// it needs less width on an upright device, and is shown larger there.
class ScreenFrame : public Component {
    COMPONENT(ScreenFrame)
public:
    // What the screen has room for, in its own units. Held sideways that is never higher than the frame: bars cover
    // what a squarer device has above and below. Nor is it for a wide frame on an upright device.
    glm::vec2 Room() const;
    void SetUprightWidth(int width) { m_uprightWidth = width; }

    // How much larger than the root's units its own are shown, whatever animates it.
    float Scale() const { return ScaleFor(DeviceSize()); }

    void OnEnable() override { Fit(); }
    void OnLateFrame() override { Fit(); }

private:
    glm::vec2 DeviceSize() const;
    float ScaleFor(glm::vec2 device) const;
    void Fit();

    glm::vec2 m_frame{1280, 720};
    int m_uprightWidth = 0;  // none: the frame's
    float m_scale = 1;       // the last that it has set
    mutable Ref<Root> m_root;
    mutable uint32_t m_treeVersion = 0;  // for which it was found
};
