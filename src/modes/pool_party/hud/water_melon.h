#pragma once
#include "platform/scene/scene_object.h"

class Animator;
class HitClock;
class ParticleSystem;
class Sprite;
class Widget;

// The game of a hit time: swipes over a melon slice it, and when there are enough, it bursts. What that was worth comes
// from the server.
class WaterMelon : public Component {
    COMPONENT(WaterMelon)
public:
    void OnCreate() override;
    void OnFrame() override;

    void Begin(float seconds);  // nothing happens in one that is too short
    void End();
    void ShowBonus(uint32_t bonus);

private:
    std::optional<glm::vec2> Finger() const;  // the only one on the screen
    void Swipe(glm::vec2 at);
    void Slice();
    void ShowHint(bool isShown);
    Routine Burst(double remaining);

    Ref<Widget> hitTimeWidget;
    Ref<SceneObject> m_task;  // what to do, and how long there is for it
    Ref<HitClock> m_clock;
    Ref<Sprite> hitTimeTouckArrow, hitTimeTouckHand, hitTimeTouchTrail;
    Ref<Animator> waterMelonAnimator;
    Ref<ParticleSystem> waterMelonBurstParticle;
    Ref<Sprite> hitTimeWaterMelonSplashSprite, hitTimeBonusScoreSprite;

    int burstSliceCount = 0, m_slices = 0;
    std::optional<glm::vec2> startPos;  // of the running swipe
    double m_end = 0;                   // of the whole hit time, as real time
    double remainHitTime = 0;
    std::optional<double> m_hint;  // since when it shows
    Routine m_burst;
};
