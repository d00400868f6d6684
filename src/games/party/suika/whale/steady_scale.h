#pragma once
#include "platform/scene/component.h"

class Camera;

// Keeps its object at one size in the world, whatever the screen is like. An interface is a hundred times smaller than
// what flat physics is made for, and a phone that turns would throw everything out of its box. So the board has a root
// and a camera of its own, and `space`, around both, makes up for what the root and the frame do.
class SteadyScale : public Component {
    COMPONENT(SteadyScale)
public:
    void OnCreate() override { Fit(); }
    void OnLateFrame() override { Fit(); }  // after the frame around it

private:
    void Fit();

    Ref<SceneObject> m_space;
    Ref<Camera> m_camera;
    float m_unit = 0.01f;  // in the world, of one interface unit
};
