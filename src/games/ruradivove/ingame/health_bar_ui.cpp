/*
 * Shows a runner's health as numbers, a front bar that jumps to the new rate and a back bar that
 * trails after it. The numbers come from UserCon, so its health has to be updated before
 * HealthBarAnimate is called.
 */
#include "games/ruradivove/ingame/health_bar_ui.h"

#include "games/ruradivove/ingame/user_controller.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(HealthBarBaseUI, Component)
REFLECT(HealthBarUI, HealthBarBaseUI, FIELDS(HpProgressBarFront, HpProgressBarBack, HpText, UserCon),
        METHODS(Initialize))

void HealthBarUI::ShowNumbers() {
    // Health below zero isn't shown: -5 of 100 reads 0 / 100.
    HpText->SetText(fmt::format("{} / {}", std::max(UserCon->CurrentHealthPoint, 0), UserCon->HealthPoint));
}

void HealthBarUI::Initialize() {
    hpProgressBarCoroutine.Stop();
    ShowNumbers();
    HpProgressBarFront->SetFillAmount(1);
    HpProgressBarBack->SetFillAmount(1);
}

void HealthBarUI::HealthBarAnimate(bool, float rate) {
    ShowNumbers();
    HpProgressBarFront->SetFillAmount(rate);
    hpProgressBarCoroutine.Stop();
    auto show = [bar = HpProgressBarBack](float fill) { bar->SetFillAmount(fill); };
    // The trail starts from what the back bar shows now, so a hit during an earlier trail causes
    // no jump.
    hpProgressBarCoroutine = HudMoves::TrailBar(*this, HpProgressBarBack->FillAmount(), rate, show);
}
