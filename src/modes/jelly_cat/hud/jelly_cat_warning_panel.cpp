/*
 * Flashes a warning while playTime is above 0. A notice from the hub sets the time and restarts
 * the tween, OnFrame counts down, and Calm ends it.
 */
#include "modes/jelly_cat/hud/jelly_cat_warning_panel.h"

#include "events/event_hub.h"
#include "modes/jelly_cat/hud/jelly_cat_notice.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(JellyCat_WarningPanel, Component, FIELDS(alpha, sprite))

void JellyCat_WarningPanel::OnCreate() {
    EventHub::OnRecvJellyCatParam.Add(this, &JellyCat_WarningPanel::RecvJellyCatParam);
    Calm();
}

void JellyCat_WarningPanel::RecvJellyCatParam(const std::string& param, const std::string& param1) {
    constexpr float MOMENT = 2;
    JellyCatNotice notice = JellyCatNotice::Read(param, param1);
    if (notice.kind == JELLY_PARAM::ENDPLAY) Calm();
    if (notice.kind != JELLY_PARAM::WARNING) return;
    // The larger time wins: a 50 from one tower must not cut the endless flash of the other to 2
    // seconds.
    if (notice.value == 50) playTime = std::max(playTime, MOMENT);
    // Infinity less a frame's time is still infinity, so the countdown never ends this flash.
    if (notice.value == 30) playTime = std::numeric_limits<float>::infinity();
    alpha->ResetToBeginning();
    alpha->SetEnabled(true);
}

void JellyCat_WarningPanel::OnFrame() {
    if (playTime > 0 && (playTime -= Time::Delta()) <= 0) Calm();
}

void JellyCat_WarningPanel::Calm() {
    playTime = 0;
    alpha->SetEnabled(false);
    sprite->SetAlpha(0);
}
