#pragma once
#include "platform/scene/component.h"

// Placed on a particle object, it logs in which order the object is drawn.
class CheckRenderQ : public Component {
    COMPONENT(CheckRenderQ)
public:
    void OnStart() override;
};
