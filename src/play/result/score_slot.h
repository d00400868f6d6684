#pragma once
#include "platform/scene/component.h"

class Label;

// A score on a scoreboard, and the gain that pops up beside it: the child "Add Score Label", if there is one.
class ScoreSlot : public Component {
    COMPONENT(ScoreSlot)
public:
    void OnStart() override;
    void SetScore(uint32_t score);
    void AddScore(uint32_t gain);
    void SetPlayerSlot();  // larger, for the local player

private:
    Routine ShowGain();

    Ref<Label> ScoreLabel;
    Ref<Label> m_addScoreLabel;
};
