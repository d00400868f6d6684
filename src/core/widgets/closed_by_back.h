#pragma once
#include "core/screens/soft_key.h"

// On a panel within a window, such as its help: the back key closes the panel first, and the window with the next press.
class ClosedByBack : public Component, public IBack {
    COMPONENT(ClosedByBack)
public:
    void OnEnable() override;
    bool BackClose() override;
};
