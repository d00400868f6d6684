#pragma once
#include "modes/show/show_loop.h"
#include "play/bubble/bubble_manager.h"

// A show in the Bubble style. The chart's dance times belong to the leading pair.
class BubbleManager_SMTB : public ShowLoop<BubbleManager> {
    COMPONENT(BubbleManager_SMTB)
public:
    void StartBubbleMode() override;
    void StartShowTime() override;
    void EndShowTime() override;

protected:
    Routine BeforePing() override;
    void EndIntro() override { AskForFirstBeats(); }
};
