#pragma once
#include "modes/fallen/fallen_loop.h"

// What the loops of both styles do alike in the frozen world. Whoever is still unfrozen when the song ends has won it
// for all.
template <class Loop>
class FrozenLoop : public Loop {
public:
    void EndEarly() override;

protected:
    double SecondsOfOutcome() const override { return 3; }
    void OnMusicStarts() override;
    void BeginAttack();  // the queen takes her stance, before the camera of the missions
    Routine Ceremony() override;

private:
    double m_endSceneTime = 0;  // what the last one looks like is to be seen until then
};

class FrozenWorld_ClassicManager : public FrozenLoop<FallenClassicLoop> {
    COMPONENT(FrozenWorld_ClassicManager)
protected:
    double SecondsOfIntro() const override { return 4; }
    void FirstMissionStart() override { BeginAttack(); }
    void MissionStart() override { BeginAttack(); }
};

class FrozenWorld_BubbleManager : public FrozenLoop<FallenLoop<BubbleManager>> {
    COMPONENT(FrozenWorld_BubbleManager)
public:
    void StartBubbleMode() override;

protected:
    void EndIntro() override { BeginAttack(); }
    bool SendsLeaderBack() const override { return true; }
};
