/*
 * Turns switches on and off, alone or in groups, and runs their handlers. Taps and callers go
 * through Set, which may refuse; Change then does the work without asking, so a group can turn off
 * its former toggle. Groups are searched through s_activeToggles, which holds the enabled toggles
 * only.
 */
#include "platform/ui/toggle.h"

#include "platform/ui/handlers.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_area.h"
#include "platform/ui/ui_reaction.h"

REFLECT(Toggle, Component,
        FIELDS(m_isOn, m_group, m_canBeNone, m_mark, m_invertsMark, m_fadeDuration, m_tween, m_onChange),
        METHODS(OnClick, Set))

static Ref<Toggle> s_currentToggle;
static std::vector<Toggle*> s_activeToggles;

Ref<Toggle> Toggle::Current() {
    return s_currentToggle;
}

Ref<Toggle> Toggle::ActiveOf(int group) {
    for (Toggle* toggle : s_activeToggles)
        if (toggle->m_group == group && toggle->m_isOn) return toggle;
    return nullptr;
}

void Toggle::OnCreate() {
    Show(true);
}

void Toggle::OnEnable() {
    s_activeToggles.push_back(this);
}

void Toggle::OnDisable() {
    std::erase(s_activeToggles, this);
}

// Goes past Set, which would return at once for an unchanged value.
void Toggle::OnStart() {
    // Whoever shows something by the toggle's state learns how it begins.
    if (!m_hasStarted) Change(m_isOn, true);
}

void Toggle::Show(bool isImmediate) {
    if (UiArea* mark = m_mark.Get()) {
        float alpha = m_isOn != m_invertsMark ? 1.f : 0.f;
        if (isImmediate || m_fadeDuration <= 0 || !IsActive())
            mark->SetAlpha(alpha);
        else
            TweenAlpha::Begin(mark->Object(), m_fadeDuration, alpha);
    }
    if (!isImmediate && m_tween) m_tween->Play(m_isOn);
}

void Toggle::Set(bool isOn, bool isTold) {
    if (isOn == m_isOn || (m_mayChange && !m_mayChange(isOn))) return;
    if (!isOn && m_group != 0 && !m_canBeNone) return;
    Change(isOn, isTold);
}

bool Toggle::IsGroupedWith(const Toggle& other) const {
    return other.m_group == m_group && (m_group != SIBLINGS || other.Object().Parent() == Object().Parent());
}

void Toggle::Change(bool isOn, bool isTold) {
    m_isOn = isOn;
    if (isOn && m_group != 0) {
        // A copy, because handlers run by other->Change may enable or disable toggles and so alter
        // the list under the loop.
        std::vector<Toggle*> toggles = s_activeToggles;
        for (Toggle* other : toggles)
            if (other != this && other->m_isOn && IsGroupedWith(*other)) other->Change(false, isTold);
    }
    Show(!m_hasStarted);
    if (!isTold) return;
    // Set before the handlers run; a change that isn't told leaves it alone, so OnStart still
    // tells the state later.
    m_hasStarted = true;
    CurrentScope scope(s_currentToggle, this);
    m_onChange.Run();
}

void Toggle::OnClick() {
    if (IsEnabled()) Set(!m_isOn);
}
