/*
 * Two ways to show one bomb: a bar that runs down its time, and a tap game that holds the bomb
 * back. SetTimer gives the bar its length and OnPlay its start; from then on OnFrame works out the
 * seconds left from real time and draws gauge, trail and bomb from them. The tap game is one
 * routine, Burn, which OnBomb starts and which tells its callback whether the bomb has exploded.
 * Both paint through a BombDanger.
 */
#include "modes/explorer/prison/hud/bomb_parts.h"

#include "modes/bomb/dancers/bomb_effect.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(ExplorerZodaRazo_HpBarUI, Component,
        FIELDS(m_all, HpBarGaugeSprite, HpBarMinusSprite, HpBarMaxSprite, HpBarBombSprite, HpBarBombSparkSprite,
               MinWidth, MaxWidth, Distance, m_bombSpriteName, m_bombSparkSpriteName))
REFLECT(ExplorerZodaRazo_BombUI, Explorer_ParentUI, FIELDS(m_touchArea, MaxTime), METHODS(OnClick))

void BombDanger::Show(int level) {
    constexpr int WORST = 2;
    // The texture index is the memory of the level. ShowBomb comes here on each drawn frame, and
    // without this return the light would be started or hidden anew every time.
    if (bomb->GetTextureIndex() == level) return;
    if (level == WORST)
        light->OnPlay(true);
    else
        light->Hide();
    bomb->SetTexture(level);
}

float BombDanger::Pulse(float time) {
    // A triangle wave: 0.1 seconds into a cycle gives 0.04, the middle at 0.25 gives 0.1, and 0.5
    // is back at 0. Negative time is held at 0, as fmod would keep the sign.
    float inCycle = std::fmod(std::max(time, 0.f), 0.5f);
    return 0.4f * std::min(inCycle, 0.5f - inCycle);
}

// ---- The bomb's time

void ExplorerZodaRazo_HpBarUI::OnCreate() {
    SetActive(false);
    HpBarMaxSprite->SetAlpha(0);
    HpBarMinusSprite->SetEnabled(false);
}

void ExplorerZodaRazo_HpBarUI::SetActive(bool isActive) {
    m_isActive = isActive;
    m_all->SetAlpha(isActive);
}

void ExplorerZodaRazo_HpBarUI::SetTimer(float seconds, DateTime end) {
    m_duration = seconds;
    m_defaultEndTime = m_currentEndTime = end;
    HpBarGaugeSprite->SetWidth(MaxWidth);
    SetActive(true);
}

void ExplorerZodaRazo_HpBarUI::OnPlay(Callback<void()> ranOut) {
    m_callback = std::move(ranOut);
    m_start = Time::RealSinceStart();
}

float ExplorerZodaRazo_HpBarUI::SecondsLeft() const {
    // With 60 seconds given, 10 passed and the end moved 5 seconds earlier, 45 are left. A bar
    // that is frozen before it starts would have a negative passed time, which counts as 0.
    double passed = m_start ? m_frozenAt.value_or(Time::RealSinceStart()) - *m_start : 0;
    return m_duration - float(std::max(passed, 0.0)) + float((m_currentEndTime - m_defaultEndTime).TotalSeconds());
}

bool ExplorerZodaRazo_HpBarUI::AddTime(DateTime end) {
    // Read before the end moves, since the trail and the growth start from the old value. An end
    // that is less than a second later counts as a loss.
    float before = SecondsLeft();
    bool isGain = (end - m_currentEndTime).TotalSeconds() >= 1;
    m_currentEndTime = end;
    m_change = {before, Time::RealSinceStart(), isGain};
    HpBarMinusSprite->SetEnabled(!isGain);
    HpBarMinusSprite->SetWidth(WidthOf(before));
    return !isGain;
}

void ExplorerZodaRazo_HpBarUI::SetTime(DateTime end) {
    m_currentEndTime = end;
}

void ExplorerZodaRazo_HpBarUI::SetMax(float seconds) {
    if (m_hasMax || seconds < 0 || seconds == m_duration) return;
    m_hasMax = true;
    HpBarMaxSprite->SetAlpha(1);
    SceneObject& marker = HpBarMaxSprite->Object();
    int width = WidthOf(SecondsLeft());  // the gauge itself may be out of date, and hidden
    marker.SetLocalPosition({width - Distance, marker.LocalPosition().y, marker.LocalPosition().z});
}

void ExplorerZodaRazo_HpBarUI::EndGame() {
    if (!m_frozenAt) m_frozenAt = Time::RealSinceStart();
}

void ExplorerZodaRazo_HpBarUI::OnFrame() {
    constexpr float GRACE = 1;
    if (!m_isActive || !m_start) return;
    float left = SecondsLeft();
    if (left < -GRACE && !m_frozenAt) {
        // Off before the callback, so that the next frame doesn't run out a second time. The alpha
        // of m_all isn't touched here.
        m_isActive = false;
        return std::exchange(m_callback, nullptr)();
    }
    ShowGauge(left);
    ShowBomb(left);
}

int ExplorerZodaRazo_HpBarUI::WidthOf(float seconds) const {
    if (m_duration <= 0) return MinWidth;  // the server hasn't told it yet
    return int(std::max(seconds, 0.f) / m_duration * float(MaxWidth - MinWidth) + float(MinWidth));
}

void ExplorerZodaRazo_HpBarUI::ShowGauge(float left) {
    constexpr float GAINED_A_SECOND = 15, LOST_A_SECOND = 20, TRAIL_STAYS = 1;
    float shown = left;
    if (m_change) {
        float passed = float(Time::RealSinceStart() - m_change->at);
        // From 40 up to 50 the gauge climbs by 15 a second until it meets the time left. From 40
        // down to 30 it drops at once, while the trail stays at 40 for a second, then falls by 20
        // a second and meets the gauge after about 1.6 seconds.
        float moving = m_change->isGain ? m_change->from + GAINED_A_SECOND * passed
                                        : m_change->from - LOST_A_SECOND * std::max(passed - TRAIL_STAYS, 0.f);
        if (m_change->isGain) shown = std::min(moving, left);
        HpBarMinusSprite->SetWidth(WidthOf(std::max(moving, left)));
        bool isOver = m_change->isGain ? moving >= left : moving <= left;
        if (isOver) {
            HpBarMinusSprite->SetEnabled(false);
            m_change.reset();
        }
    }
    HpBarGaugeSprite->SetWidth(WidthOf(shown));
}

void ExplorerZodaRazo_HpBarUI::ShowBomb(float left) {
    constexpr float DANGER = 15, GREAT_DANGER = 6;
    constexpr std::array SPARK_TIME = {0.22f, 0.16f, 0.1f};
    constexpr std::array SPARK_PLACE = {glm::vec3{51, 14, 0}, glm::vec3{43, 25, 0}, glm::vec3{28, 46, 0}};
    int level = m_frozenAt || left > DANGER ? 0 : left > GREAT_DANGER ? 1 : 2;
    m_danger.Show(level);
    HpBarBombSprite->SetSpriteName(m_bombSpriteName.at(size_t(level)));
    HpBarBombSparkSprite->Object().SetLocalPosition(SPARK_PLACE[size_t(level)]);

    float time = float(Time::RealSinceStart() - *m_start), step = SPARK_TIME[size_t(level)];
    HpBarBombSparkSprite->SetSpriteName(m_bombSparkSpriteName.at(size_t(time / step) % 2));
    float inCycle = std::fmod(time, 2 * step);
    HpBarBombSprite->Object().SetLocalScale(glm::vec3(1 - 0.04f * std::min(inCycle, 2 * step - inCycle) / step));

    // The bomb grows by nothing at 15 seconds, by 1.2 at 6 and by 2 at 0. A frozen one is back at
    // its plain size.
    float growth = m_frozenAt || left >= DANGER ? 0 : 2 * (DANGER - left) / DANGER;
    m_danger.bomb->SetScale(1 + growth + BombDanger::Pulse(left));
}

// ---- Holding it back

void ExplorerZodaRazo_BombUI::OnCreate() {
    m_touchArea->SetActive(false);
}

void ExplorerZodaRazo_BombUI::OnBomb(float seconds, double wait, Callback<void(bool)> ended) {
    OffPlay();
    m_callBack = std::move(ended);
    m_onClickingTime.reset();
    m_accumulateTime = 0;
    m_touchArea->SetActive(true);
    m_play = Burn(seconds, wait);
}

Routine ExplorerZodaRazo_BombUI::Burn(float seconds, double wait) {
    constexpr float SMALLEST = 2;
    int levelBefore = m_danger.bomb->GetTextureIndex();
    m_danger.Show(1);
    m_danger.bomb->SetScale(SMALLEST);
    double begin = Time::RealSinceStart();
    for (double now = begin; now <= begin + double(seconds); now = Time::RealSinceStart()) {
        if (now > begin + wait) {
            if (!m_onClickingTime) m_onClickingTime = now;
            // The fuse starts with 1 second already burnt, so with a MaxTime of 3 an untouched
            // bomb explodes 2 seconds after the wait. A tap wins 0.25 seconds back, so four taps a
            // second hold it level.
            float burnt = float(std::max(now - begin - wait + 1 - m_accumulateTime, 0.0)), part = burnt / MaxTime;
            m_danger.Show(part < 0.5f ? 1 : 2);
            m_danger.bomb->SetScale(SMALLEST + std::min(part, 1.f) + BombDanger::Pulse(burnt));
            if (part >= 1) {
                End(true);
                co_return;
            }
        }
        co_await NextFrame();
    }
    m_danger.Show(levelBefore);
    End(false);
}

void ExplorerZodaRazo_BombUI::End(bool isExploded) {
    m_touchArea->SetActive(false);
    // Emptied before the call, so that a callback that starts the next bomb keeps its new one.
    if (Callback<void(bool)> ended = std::exchange(m_callBack, nullptr)) ended(isExploded);
}

void ExplorerZodaRazo_BombUI::OnClick() {
    constexpr double WON_BY_A_TAP = 0.25;
    if (!IsPlaying() || !m_onClickingTime) return;
    // Taps win back no more than has burnt since the fuse was lit, so quick tapping can't save up
    // time for later.
    m_accumulateTime = std::min(m_accumulateTime + WON_BY_A_TAP, Time::RealSinceStart() - *m_onClickingTime);
}

void ExplorerZodaRazo_BombUI::DisableUI() {
    OffPlay();
    m_touchArea->SetActive(false);
}
