#pragma once

#include "platform/scene/scene_object.h"

class Camera;

// Stands beside a camera and keeps its picture between two objects of an interface, such as the frame in which a figure
// is shown: the upper left and the lower right corner.
class Viewport : public Component {
    COMPONENT(Viewport)
public:
    void SetSourceCamera(Ref<Camera> camera) { m_sourceCamera = camera; }  // the one that draws the interface
    void SetCorners(Ref<SceneObject> topLeft, Ref<SceneObject> bottomRight) {
        m_topLeft = topLeft;
        m_bottomRight = bottomRight;
    }
    void OnLateFrame() override;

private:
    Ref<Camera> m_sourceCamera;
    Ref<SceneObject> m_topLeft, m_bottomRight;
    float m_fullSize = 1;  // an orthographic camera's size when it fills the whole height; 0 leaves it as it is
};
