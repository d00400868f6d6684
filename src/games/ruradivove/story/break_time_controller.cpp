/*
 * Shows a break as a banner of two halves that meet, then as a panel with a draining clock.
 * PlayOnBreakTime starts Open, which hands over to CountDown once the panel has reached its
 * corner. Both routines are kept in members, so PlayOffBreakTime can cut them off at any point.
 * The end of the break is measured in song time.
 */
#include "games/ruradivove/story/break_time_controller.h"

#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(BreakTimeController, Component,
        FIELDS(IngameCon, BreakTimeGroup, BreakTimeImageLeft, BreakTimeImageRight, IconImage, IconTimeImage,
               IconBackgroundImage))

void BreakTimeController::OnCreate() {
    // Read before Open moves the panel to the middle, as this place and scale are the goal of its
    // slide.
    m_breakTimeTargetPosition = BreakTimeGroup->Object().LocalPosition();
    m_breakTimeTargetScale = BreakTimeGroup->Object().LocalScale();
    Hide();
}

void BreakTimeController::Hide() {
    StopRoutines();
    BreakTimeGroup->SetAlpha(0);
    ShowClock(false);
}

void BreakTimeController::ShowClock(bool isShown) {
    for (const Ref<PictureWidget>& part : {IconImage, IconTimeImage, IconBackgroundImage}) part->SetAlpha(isShown);
}

void BreakTimeController::PlaceHalves(float fromMiddle) {
    BreakTimeImageLeft->Object().SetLocalPosition({-fromMiddle, 0, 0});
    BreakTimeImageRight->Object().SetLocalPosition({fromMiddle, 0, 0});
}

void BreakTimeController::PlayOnBreakTime(float duration) {
    m_panel.Stop();
    m_panel = Open(duration);
}

Routine BreakTimeController::Open(float duration) {
    constexpr double STEP = 0.047;
    constexpr std::array WAY = {180.f, 144.f, 112.f, 84.f, 60.f, 40.f, 24.f, 12.f, 4.f, 0.f};
    // Fixed before the opening, so that its time comes off the countdown: if it takes 1.5 of 8
    // seconds, the clock starts with 6.5.
    float end = IngameCon->CurrentMusicTime() + duration;
    SceneObject& panel = BreakTimeGroup->Object();
    BreakTimeGroup->SetAlpha(0);
    ShowClock(false);  // one that an enemy has stopped
    panel.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, glm::vec3(1));
    PlaceHalves(220);
    for (size_t i = 0; i < WAY.size(); ++i) {
        co_await Seconds(STEP);
        // The alpha climbs from 0 to 0.9 in ten steps, about 0.47 seconds in all; the line after
        // the loop completes it.
        BreakTimeGroup->SetAlpha(float(i) / float(WAY.size()));
        PlaceHalves(WAY[i]);
    }
    BreakTimeGroup->SetAlpha(1);
    co_await Seconds(0.5);
    co_await HudMoves::Slide(*this, 0, 1, 0.5f, [this, &panel](float part) {
        panel.SetLocalPosition(m_breakTimeTargetPosition * part);
        panel.SetLocalScale(glm::mix(glm::vec3(1), m_breakTimeTargetScale, part));
    });
    m_timeImageCoroutine.Stop();
    m_timeImageCoroutine = CountDown(end - IngameCon->CurrentMusicTime());
}

Routine BreakTimeController::CountDown(float seconds) {
    // A break shorter than its opening shows no clock, and the division below never meets zero.
    if (seconds <= 0) co_return;
    ShowClock(true);
    float end = IngameCon->CurrentMusicTime() + seconds;
    // With 8 seconds to count, the picture is filled to 0.75 after 2.
    for (float now = 0; (now = IngameCon->CurrentMusicTime()) < end; co_await NextFrame())
        IconTimeImage->SetFillAmount((end - now) / seconds);
    ShowClock(false);
}

void BreakTimeController::PlayOffBreakTime() {
    m_panel.Stop();
    m_timeImageCoroutine.Stop();
    // The fade starts from the present alpha, so closing a half-open banner doesn't make it flash.
    m_panel = HudMoves::Slide(*this, BreakTimeGroup->Alpha(), 0, 0.5f,
                              [this](float alpha) { BreakTimeGroup->SetAlpha(alpha); });
}
