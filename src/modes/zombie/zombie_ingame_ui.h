#pragma once
#include "modes/fallen/fallen_screen.h"

class TweenAlpha;

// The zombies' screen: the alarm at the beginning, and what an infected player sees.
class ZombieIngameUI : public FallenScreen {
    COMPONENT(ZombieIngameUI)
public:
    void OnCreate() override;

    void OnIntro();
    void OnOwnFall() override;
    void OnDanceTime(bool isOn);  // the mark of an infection doesn't cover the show

protected:
    void EndOwnFall(bool isWon) override;

private:
    Routine Intro();
    Routine Infection();

    Ref<Sprite> IntroSprite, WarningSprite, InfectionSprite, Scratch1, Scratch2;
    Ref<TweenAlpha> WarningAlpha;
    bool m_isInfected = false;
};
