/*
 * Flashes one sprite by setting its alpha from real time, and a new flash cuts off the one before.
 */
#include "modes/explorer/hud/explorer_ui_focus.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Explorer_UIFocus, Explorer_ParentUI, FIELDS(FocusSprite))

void Explorer_UIFocus::OnCreate() {
    FocusSprite->SetAlpha(0);
}

void Explorer_UIFocus::OnPlay() {
    OffPlay();
    m_play = Flash();
}

Routine Explorer_UIFocus::Flash() {
    constexpr double APPEARS = 0.1, FADES_AT = 1.1, FADES = 0.8;
    double begin = Time::RealSinceStart();
    for (double time = 0; time < FADES_AT + FADES; time = Time::RealSinceStart() - begin) {
        // The lowest of rise, full and fade wins: full from 0.1 s to 1.1 s, then at 1.5 s it is
        // min(15, 1, 0.5) = 0.5.
        FocusSprite->SetAlpha(float(std::min({time / APPEARS, 1.0, 1 - (time - FADES_AT) / FADES})));
        co_await NextFrame();
    }
    FocusSprite->SetAlpha(0);
}
