#pragma once
#include "platform/scene/component.h"

// Starts the whole game anew: back to the logo, which ends all managers, and a second later away with what survives
// that. CustomFunction::GotoLogo makes it.
class GotoLogo : public Component {
    COMPONENT(GotoLogo)
public:
    void OnStart() override;
    void OnClear();
};
