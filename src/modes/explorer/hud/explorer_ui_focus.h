#pragma once
#include "modes/explorer/hud/explorer_ui_parts.h"

// Lines from the edges that draw the eye to what has just happened.
class Explorer_UIFocus : public Explorer_ParentUI {
    COMPONENT(Explorer_UIFocus)
public:
    void OnCreate() override;
    void OnPlay();

private:
    Routine Flash();

    Ref<Sprite> FocusSprite;
};
