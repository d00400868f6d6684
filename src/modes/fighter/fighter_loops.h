#pragma once
#include "modes/fighter/fighter_loop.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"

// The duel in the Classic style. Everybody plays each mission, and the avatars of two dance it.
class InGameManager_Classic_DanceFighter : public FighterLoop<InGameManager_Classic> {
    COMPONENT(InGameManager_Classic_DanceFighter)
public:
    void EndEarly() override;
    int GetDanceNum() const;  // of the running mission

protected:
    bool MayHideOthers() const override { return false; }
    Routine BeforePing() override;
    void OnMusicStarts() override;
    void EndIntro() override;
};

// The duel in the Bubble style. The chart's dance times belong to the leading team.
class BubbleManager_DanceFighter : public FighterLoop<BubbleManager> {
    COMPONENT(BubbleManager_DanceFighter)
public:
    void StartBubbleMode() override;
    void EndGame() override;
    void EndEarly() override;

protected:
    Routine BeforePing() override;
    void EndIntro() override;
};
