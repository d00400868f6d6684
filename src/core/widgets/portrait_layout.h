#pragma once
#include "platform/scene/component.h"

// These keep what is laid out for 1280 x 720 at the top of a screen that is turned upright.
class PortraitLayout : public Component {
    COMPONENT(PortraitLayout)
public:
    void OnCreate() override;
    static float Offset();  // from the middle of the upright screen to that of the layout

protected:
    virtual void OnRotateScreen(bool isPortrait) = 0;
};

class PortraitBackgroundUI : public PortraitLayout {
    COMPONENT(PortraitBackgroundUI)
protected:
    void OnRotateScreen(bool isPortrait) override;
};

class PortraitCameraUI : public PortraitLayout {
    COMPONENT(PortraitCameraUI)
public:
    void OnCreate() override;

protected:
    void OnRotateScreen(bool isPortrait) override;
};

// Its panel shows only sideways.
class PortraitBlankUI : public PortraitLayout {
    COMPONENT(PortraitBlankUI)
protected:
    void OnRotateScreen(bool isPortrait) override;
};
