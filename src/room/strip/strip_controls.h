#pragma once
#include "platform/scene/component.h"

class Camera;
class Panel;

// Makes the top strip low, or high again.
class SlotRecduceButton : public Component {
    COMPONENT(SlotRecduceButton)
public:
    void OnCreate() override;
    void OnClick();

private:
    void OnReduceSlot(bool isReduced);

    bool m_isNowLarge = true;
};

// Changes between the column and the strip.
class SlotTranslate : public Component {
    COMPONENT(SlotTranslate)
public:
    void OnStart() override { Show(); }
    void TranslateSlot();

private:
    void Show();

    bool IsSideSlot = true;
    Ref<Panel> Slot, Slot_Side;
    Ref<Camera> Slot_Camera;
};

// The local player's face in their slot of the strip, filmed while the camera is allowed to see anything.
class SlotCharWindow : public Component {
    COMPONENT(SlotCharWindow)
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Ref<Camera> m_camera;
};
