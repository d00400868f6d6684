/*
 * Counts a vote down by comparing real time with a stored end, frame by frame, and reports once
 * when that end has passed.
 */
#include "modes/outcome/vote_count.h"

#include "app/resources_file_define.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(VoteCount, Component)

static constexpr int SECONDS = 10;

void VoteCount::OnCreate() {
    m_digit = Object().Get<Sprite>();
    m_digit->SetAlpha(0);
}

void VoteCount::Begin(Callback<void()> ended) {
    m_ended = std::move(ended);
    m_end = Time::RealSinceStart() + SECONDS;
    // One above the first digit, so that Show, which takes falling numbers only, lets the 9
    // through.
    m_shown = SECONDS;
    m_digit->SetAlpha(1);
    Show(SECONDS - 1);
}

void VoteCount::OnFrame() {
    if (!m_end) return;
    double left = *m_end - Time::RealSinceStart();
    Show(std::max(int(left), 0));
    if (left >= 0) return;
    // Cleared before the call, so that the callback may begin a new count.
    m_end.reset();
    m_ended();
}

void VoteCount::Show(int seconds) {
    if (seconds >= m_shown) return;
    m_shown = seconds;
    m_digit->SetSpriteName(ResourcesFileDefine::TitleMatch::GetNumberSprite(uint32_t(seconds)));
}

void VoteCount::Hide() {
    m_end.reset();
    m_digit->SetAlpha(0);
}
