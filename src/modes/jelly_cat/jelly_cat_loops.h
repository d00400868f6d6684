/*
 * Joins each style's team loop with what JellyCatLoop does around the cats, adding the signal at
 * the song's start and the style's own measure of the time to the next mission.
 */
#pragma once
#include "modes/jelly_cat/jelly_cat_loop.h"
#include "modes/team/bubble_manager_ts.h"
#include "modes/team/ingame_manager_classic_ts.h"

class InGameManager_Classic_JellyCat : public JellyCatLoop<InGameManager_Classic_TS> {
    COMPONENT(InGameManager_Classic_JellyCat)
public:
    float GetNextMissionTime() const override;

protected:
    Routine LeadIn() override;
};

class BubbleManager_JellyCat : public JellyCatLoop<BubbleManager_TS> {
    COMPONENT(BubbleManager_JellyCat)
public:
    void StartBubbleMode() override;
    float GetNextMissionTime() const override;
};
