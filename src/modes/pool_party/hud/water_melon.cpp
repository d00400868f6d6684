/*
 * Runs the melon from its first swipe to its bonus. Begin sets how many slices are needed and
 * starts the clock, and OnFrame follows a single finger while that clock runs. Swipe turns its
 * path into slices, and the last slice stops the clock and sends a request. The answer arrives
 * through ShowBonus, whose routine plays the burst and then clears up with End.
 */
#include "modes/pool_party/hud/water_melon.h"

#include "core/rules/custom_function_math.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/hit_time/hit_clock.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(WaterMelon, Component,
        FIELDS(hitTimeWidget, m_task, m_clock, hitTimeTouckArrow, hitTimeTouckHand, hitTimeTouchTrail,
               waterMelonAnimator, waterMelonBurstParticle, hitTimeWaterMelonSplashSprite, hitTimeBonusScoreSprite))

static constexpr float SECONDS_FOR_THE_BONUS = 1;

void WaterMelon::OnCreate() {
    End();
}

void WaterMelon::Begin(float seconds) {
    constexpr float SHORTEST = 1.1f, SLICES_A_SECOND = 2;
    // Too short a hit time leaves everything as it is, since hardly any time would remain beside
    // the second for the bonus.
    if (seconds < SHORTEST) return;
    // Clears what an earlier hit time may have left, and has to come before the widget, the melon
    // and the hint are switched on.
    End();
    float slicing = seconds - SECONDS_FOR_THE_BONUS;
    // Two slices for each second before the bonus: 6 seconds leave 5 for slicing and ask for 10.
    // Below 1.5 seconds this is 0, and the first slice already bursts the melon.
    burstSliceCount = int(slicing * SLICES_A_SECOND);
    m_slices = 0;
    m_end = Time::RealSinceStart() + double(seconds);
    hitTimeWidget->SetAlpha(1);
    waterMelonAnimator->Object().SetActive(true);
    ShowHint(true);
    // ShowBonus switches this off and End does not touch it, so it has to be switched on here.
    m_task->SetActive(true);
    m_clock->Run(double(slicing), {this, &WaterMelon::End});
}

void WaterMelon::End() {
    m_clock->Stop();
    m_burst.Stop();
    ShowHint(false);
    startPos.reset();
    hitTimeTouchTrail->SetAlpha(0);
    hitTimeWaterMelonSplashSprite->SetAlpha(0);
    hitTimeBonusScoreSprite->SetAlpha(0);
    waterMelonAnimator->Object().SetActive(false);
    hitTimeWidget->SetAlpha(0);
}

// ---- Slicing

void WaterMelon::ShowHint(bool isShown) {
    m_hint = isShown ? std::optional(Time::RealSinceStart()) : std::nullopt;
    hitTimeTouckArrow->SetAlpha(isShown ? 0.8f : 0);
    hitTimeTouckHand->SetAlpha(isShown);
}

std::optional<glm::vec2> WaterMelon::Finger() const {
    std::span<const UiInput::Finger> fingers = UiInput::Fingers();
    // Two fingers count as none, which also makes OnFrame drop the swipe that was running.
    if (fingers.size() != 1) return std::nullopt;
    return UiTools::FromScreen(fingers[0].position, Object());
}

void WaterMelon::OnFrame() {
    constexpr float HAND_FROM = -200, HAND_TO = 200, HAND_Y = -50;
    if (m_hint) {
        // The hand crosses in the first half of each second and waits at the right for the other
        // half. After 0.25 seconds it is in the middle.
        float part = std::min(2 * glm::fract(float(Time::RealSinceStart() - *m_hint)), 1.f);
        hitTimeTouckHand->Object().SetLocalPosition({glm::mix(HAND_FROM, HAND_TO, part), HAND_Y, 0});
    }
    if (!m_clock->IsRunning()) return;
    // Keeps its last value once the clock has stopped, and ShowBonus reads it from there.
    remainHitTime = m_end - Time::RealSinceStart();
    std::optional<glm::vec2> finger = Finger();
    hitTimeTouchTrail->SetAlpha(finger.has_value());
    if (finger)
        Swipe(*finger);
    else
        startPos.reset();
}

// From within the square over the melon to its outside.
void WaterMelon::Swipe(glm::vec2 at) {
    constexpr float HALF = 150, SHORTEST = 200, TRAIL_ABOVE = 7;
    hitTimeTouchTrail->Object().SetLocalPosition({at.x, at.y + TRAIL_ABOVE, 0});
    float fromMiddle = std::max(std::abs(at.x), std::abs(at.y));
    // Taken once for each swipe: moving on within the square does not shift the start.
    if (!startPos && fromMiddle < HALF) startPos = at;
    if (!startPos || fromMiddle <= HALF) return;
    // From (-100, 0) to (160, 0) is 260 and counts. From (100, 0) to the same point is 60 and does
    // not. Either way the finger has to come back into the square to start again.
    bool counts = glm::distance(at, *startPos) > SHORTEST;
    startPos.reset();
    if (counts) Slice();
}

void WaterMelon::Slice() {
    ShowHint(false);
    waterMelonAnimator->Play("Slice");
    SoundManager::Inst()->PlaySE(eSoundEffect::PP_Watermelon1);
    if (++m_slices < burstSliceCount) return;
    // Stops OnFrame from reading the finger, so that no further slice can send a second request.
    m_clock->Stop();
    hitTimeTouchTrail->SetAlpha(0);
    EventHub::ReqHitTimePoolParty(1);
}

// ---- The bonus

void WaterMelon::ShowBonus(uint32_t bonus) {
    constexpr std::array<uint32_t, 5> BONUSES = {50, 100, 500, 1000, 5000};
    SoundManager::Inst()->PlaySE(eSoundEffect::PP_Watermelon2);
    bool hasPicture = std::ranges::count(BONUSES, bonus) > 0;
    hitTimeBonusScoreSprite->SetSpriteName(hasPicture ? fmt::format("pool_melon_{}", bonus) : "");
    hitTimeBonusScoreSprite->MakePixelPerfect();
    waterMelonAnimator->Object().SetActive(false);
    m_task->SetActive(false);
    waterMelonBurstParticle->Play();
    // A burst still running would go on setting the same sprites.
    m_burst.Stop();
    m_burst = Burst(std::min(remainHitTime, double(SECONDS_FOR_THE_BONUS)));
}

// The juice splashes first, and the bonus drops onto it.
Routine WaterMelon::Burst(double remaining) {
    constexpr double STEP = 0.3;
    auto show = [](Sprite& sprite, float scale, float alpha) {
        sprite.Object().SetLocalScale(glm::vec3(scale));
        sprite.SetAlpha(alpha);
    };
    double begin = Time::RealSinceStart();
    // Runs from 0 to 2 in 0.6 seconds. At 1.5 the splash is complete and the bonus is halfway in.
    for (double part = 0; part < 2; part = (Time::RealSinceStart() - begin) / STEP) {
        float splash = float(std::min(part, 1.0)), drop = float(std::max(part - 1, 0.0));
        show(*hitTimeWaterMelonSplashSprite, CustomFunction::RedicalValue(splash, 2), splash);
        show(*hitTimeBonusScoreSprite, 2 - CustomFunction::ProgressiveValue(drop, 3), drop);
        co_await NextFrame();
    }
    // The last frame of the loop ends a little below 2, so the final state is set here.
    show(*hitTimeWaterMelonSplashSprite, 1, 1);
    show(*hitTimeBonusScoreSprite, 1, 1);
    co_await RealSeconds(STEP + std::max(remaining, 0.0));
    End();
}
