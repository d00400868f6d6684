#pragma once
#include "platform/ui/button.h"

// A button's picture, and its pressed one, which has the same name with "_click".
inline void SetButtonPictures(Button& button, const std::string& name) {
    button.SetNormalSprite(name);
    button.SetPressedSprite(name + "_click");
}
