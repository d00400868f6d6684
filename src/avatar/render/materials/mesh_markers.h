#pragma once
#include "platform/scene/component.h"

class SkinnedRenderer;

// For whoever makes items: tells the log when its mesh is switched on or off.
class meshCapture : public Component {
    COMPONENT(meshCapture)
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Ref<SkinnedRenderer> r;
    bool last = false;
};

// Some models mark their highest point with it.
class MaxHeightChecker : public Component {
    COMPONENT(MaxHeightChecker)
};
