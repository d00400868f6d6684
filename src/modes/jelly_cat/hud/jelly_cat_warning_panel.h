#pragma once
#include "platform/scene/component.h"

class Sprite;
class TweenAlpha;

// Flashes when a tower of either team is in danger: for a moment below half, and to the end below 30 percent.
class JellyCat_WarningPanel : public Component {
    COMPONENT(JellyCat_WarningPanel)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void RecvJellyCatParam(const std::string& param, const std::string& param1);
    void Calm();

    Ref<TweenAlpha> alpha;
    Ref<Sprite> sprite;
    float playTime = 0;
};
