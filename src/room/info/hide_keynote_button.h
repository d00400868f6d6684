#pragma once
#include "platform/scene/component.h"

// A spectator's button in a game of the Classic style: hides the notes, to watch only the dance.
class HideKeynoteButton : public Component {
    COMPONENT(HideKeynoteButton)
public:
    void Hide();

private:
    bool m_Hide = false;
};
