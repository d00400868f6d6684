/*
 * Moves the fever and health bars of a duel by sliding them between BarPosition, where they are
 * empty, and the middle, where they are full. Each bar holds one running animation, which is
 * stopped before another takes over. The health bar has two layers: the foreground shows the
 * health, and the background trails behind it.
 */
#include "games/ruradivove/versus/versus_bars.h"

#include "games/ruradivove/kit/hud_moves.h"
#include "platform/scene/scene_object.h"

REFLECT(VersusFeverBarUI, Component, FIELDS(BarPosition, FeverBar))
REFLECT(VersusHealthBarUI, HealthBarBaseUI,
        FIELDS(BarPosition, HealthBarBackground, HealthBarForeground, OtherSideFeverBar))

// ---- Fever

void VersusFeverBarUI::Place(float x) {
    FeverBar->SetLocalPosition({x, BarPosition.y, BarPosition.z});
}

void VersusFeverBarUI::OnInitialize() {
    m_animation.Stop();
    m_gauge = 0;
    Place(BarPosition.x);
}

void VersusFeverBarUI::SetFeverGauge(uint8_t feverGauge, float decreaseDuration, Callback<void()> endFunction) {
    // The same gauge again leaves a running slide alone, and the new endFunction is dropped.
    if (feverGauge == m_gauge) return;
    m_gauge = feverGauge;
    m_animation.Stop();
    m_animation = Animate(decreaseDuration, std::move(endFunction));
}

Routine VersusFeverBarUI::Animate(float seconds, Callback<void()> endFunction) {
    constexpr float RISE = 0.2f, FULL = 100;
    auto place = [this](float x) { Place(x); };
    // With BarPosition.x at -100, a gauge of 75 lies at -25 and one of 100 at 0.
    float x = BarPosition.x * (FULL - float(m_gauge)) / FULL;
    co_await HudMoves::Slide(*this, FeverBar->LocalPosition().x, x, RISE, place);
    // Without a duration the bar stays where it is and endFunction is not called. Otherwise the
    // rise is taken off the time, so that the bar is empty when the seconds are over.
    if (seconds == 0) co_return;
    co_await HudMoves::Slide(*this, x, BarPosition.x, std::max(seconds - RISE, 0.f), place);
    endFunction();
}

// ---- Health

void VersusHealthBarUI::Place(Ref<SceneObject> bar, float rate) {
    (bar == HealthBarForeground ? m_shown : m_trail) = rate;
    bar->SetLocalPosition({BarPosition.x * (1 - rate), BarPosition.y, BarPosition.z});
}

void VersusHealthBarUI::OnInitialize() {
    Initialized = false;
    OtherSideFeverBar->OnInitialize();
    // Also sets m_shown and m_trail to 0, from where Rise fills the bar.
    for (const Ref<SceneObject>& bar : {HealthBarBackground, HealthBarForeground}) Place(bar, 0);
    m_animation.Stop();
    m_animation = Rise(1, 1);
}

Routine VersusHealthBarUI::Rise(float by, float seconds) {
    float full = std::min(m_shown + by, 1.f);
    co_await HudMoves::Slide(*this, m_shown, full, seconds, [this](float rate) { Place(HealthBarForeground, rate); });
    // The background jumps up only when the foreground has arrived, and only then does the bar
    // count as filled.
    Place(HealthBarBackground, full);
    Initialized = true;
}

void VersusHealthBarUI::HealthBarAnimate(bool increase, float rate) {
    m_animation.Stop();
    if (increase) {
        m_animation = Rise(rate, 0.2f);
        return;
    }
    // The foreground falls at once, while the background follows from wherever it stood, even in
    // the middle of an earlier fall.
    Place(HealthBarForeground, rate);
    m_animation = HudMoves::TrailBar(*this, m_trail, rate, [this](float shown) { Place(HealthBarBackground, shown); });
}
