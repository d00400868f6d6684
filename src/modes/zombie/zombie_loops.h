#pragma once
#include "modes/fallen/fallen_loop.h"

// The song is survived when somebody is still human at the end of it.
class IngameManager_Zombie : public FallenClassicLoop {
    COMPONENT(IngameManager_Zombie)
public:
    void EndEarly() override;

protected:
    double SecondsOfIntro() const override { return 5; }
    double SecondsOfOutcome() const override { return 5; }
    void OnIntro() override;
    void FirstMissionStart() override;
};

class BubbleManager_Zombie : public FallenLoop<BubbleManager> {
    COMPONENT(BubbleManager_Zombie)
public:
    void StartBubbleMode() override;
    void StartShowTime() override;
    void EndShowTime() override;
    void EndEarly() override;

protected:
    double SecondsOfOutcome() const override { return 5; }
    bool SendsLeaderBack() const override { return true; }
    void DrawKeynote(size_t index) override;

private:
    Routine Intro();

    bool m_attaked = false;  // the zombie dances
};
