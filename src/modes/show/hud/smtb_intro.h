#pragma once
#include "platform/scene/component.h"

class Sprite;
class Tween;
enum class TEAM : int;

// What opens a show, and the banner of its dance times, which pops in with the beat.
class SMTB_Intro : public Component {
    COMPONENT(SMTB_Intro)
public:
    void OnStart() override;

    void PlayIntro();
    void HideIntro();
    void SetDanceTimeScaleDuration(float beatTime);
    void StartDanceTime(TEAM leader);
    void EndDanceTime();

private:
    Ref<Tween> m_IntroTween;
    Ref<Sprite> DanceTimeSprite;
    Ref<Tween> DanceTimeScale;
};
