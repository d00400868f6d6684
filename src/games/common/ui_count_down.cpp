/*
 * Keeps the seconds left, takes each frame's time off them and shows them rounded up until none
 * are left.
 */
#include "games/common/ui_count_down.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"

REFLECT(UICountDown, Component, FIELDS(m_lbNum))

void UICountDown::CountStart(float seconds) {
    m_left = std::max(seconds, 0.0f);
    m_isPause = false;
    Object().SetActive(m_left > 0);
    Show();
}

void UICountDown::Hide() {
    m_left = 0;
    Object().SetActive(false);
}

void UICountDown::Show() {
    // With 2.1 left it shows 3, and 0 is never seen while time remains.
    m_lbNum->SetText(std::to_string(int(std::ceil(m_left))));
}

void UICountDown::OnFrame() {
    if (m_isPause || IsDone()) return;
    m_left -= Time::Delta();
    if (IsDone())
        Hide();
    else
        Show();
}
