#pragma once
#include "modes/bomb/bomb_loop.h"
#include "play/bubble/bubble_manager.h"

// The Bubble song around a bomb. The chart's dance times belong to the leading team.
class BubbleManager_Bomb : public BombLoop<BubbleManager> {
    COMPONENT(BubbleManager_Bomb)
public:
    void StartBubbleMode() override;
    void OnFixedCamera(uint32_t mission, int missionComboCount) override;
    void EndEarly() override;

protected:
    Routine Ceremony() override;

private:
    Routine Open();

    bool m_isEndedEarly = false;
};
