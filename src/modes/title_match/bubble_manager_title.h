#pragma once
#include "play/bubble/bubble_manager.h"

// The Bubble song of a title match: a wheel spins before it, and a vote follows it.
class BubbleManager_Title : public BubbleManager {
    COMPONENT(BubbleManager_Title)
public:
    void StartBubbleMode() override;
    void StartTitleMode() { BubbleManager::StartBubbleMode(); }  // the wheel has stopped
    void EndGame() override;
};
