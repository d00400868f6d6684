#include "platform/ui/screen_frame.h"

#include "platform/ui/root.h"
#include "platform/ui/widget.h"

REFLECT(ScreenFrame, Component, FIELDS(m_frame, m_uprightWidth))

// Every screen asks in every frame.
glm::vec2 ScreenFrame::DeviceSize() const {
    if (std::exchange(m_treeVersion, SceneObject::TreeVersion()) != SceneObject::TreeVersion())
        m_root = Root::Above(Object());
    return m_root ? m_root->Size() : m_frame;
}

float ScreenFrame::ScaleFor(glm::vec2 device) const {
    bool isNarrow = device.x < device.y && m_uprightWidth > 0;
    return std::min(device.x / (isNarrow ? float(m_uprightWidth) : m_frame.x), device.y / m_frame.y);
}

glm::vec2 ScreenFrame::Room() const {
    glm::vec2 device = DeviceSize(), room = glm::round(device / ScaleFor(device));
    return {room.x, device.x > device.y || m_frame.x > m_frame.y ? m_frame.y : room.y};
}

void ScreenFrame::Fit() {
    Ref<SceneObject> parent = Object().Parent();
    if (!parent) return;
    glm::vec2 device = DeviceSize();
    float scale = ScaleFor(device);
    // A screen within another has shrunk with it already.
    if (Ref<ScreenFrame> outer = parent->GetInParents<ScreenFrame>(true)) scale /= outer->ScaleFor(device);
    if (std::abs(scale - 1) < 0.001f) scale = 1;
    // Whoever opens a screen sets its scale to 1; any other is somebody's animation, and is left alone.
    bool hasChanged = std::exchange(m_scale, scale) != scale;
    if (hasChanged || (scale != 1 && Object().LocalScale().x == 1)) Object().SetLocalScale(glm::vec3(scale));
    if (!hasChanged) return;
    // Letters are made for the pixels that they are shown on.
    for (Ref<Widget> widget : Object().GetAllInChildren<Widget>(true)) widget->MarkChanged();
}
