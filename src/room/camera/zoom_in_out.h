#pragma once
#include "platform/scene/component.h"

// Zooms the camera that it stands on, by two fingers or the wheel.
class ZoomInOut : public Component {
    COMPONENT(ZoomInOut)
public:
    void OnStart() override;
    void OnFrame() override;
    void OnScroll(float delta);

private:
    void CamZoom(float delta);

    bool m_isStart = false;  // a finger has come down beside the interface
    float m_Dist = 0;        // between two fingers, in units of the interface
};
