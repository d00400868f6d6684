#pragma once
#include "modes/fallen/fallen_screen.h"

class Panel;

// The frozen world's screen: while the player's own avatar is frozen, frost covers the picture from its edges.
class FrozenWorld_MainManager : public FallenScreen {
    COMPONENT(FrozenWorld_MainManager)
public:
    void OnCreate() override;

    void OffIntro();
    void OnOwnFall() override;

protected:
    void EndOwnFall(bool isWon) override;

private:
    Routine AnimateFrozen();
    void OffFrozen();

    Ref<Sprite> IntroSprite, FrozenTextSprite;
    Ref<Panel> FrozenPanel;
    float FrozenDuration = 2;
    Routine m_animateFrozenCoroutine;
};
