#pragma once
#include "platform/scene/component.h"

// A spectator's button in a game: hides the notes, to watch only the dance.
class HideKeynoteButton : public Component {
    COMPONENT(HideKeynoteButton)
public:
    void Hide();

private:
    bool m_Hide = false;
};
