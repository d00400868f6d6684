#pragma once
#include "platform/scene/component.h"

// Slides the room's chat out of the way, and back.
class ChattingWindowFold : public Component {
    COMPONENT(ChattingWindowFold)
public:
    void OnClick();  // also for games in which the chat would be in the way

private:
    bool m_isFold = false;
};
