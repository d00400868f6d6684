/*
 * Shows a download's state on a sprite: a still picture, a loop, a closing animation or whatever
 * Rest leaves there. The public calls go through Turn, which stops the running animation before it
 * starts another. On an inactive object Turn only stores the state, and OnEnable applies it later.
 */
#include "core/widgets/download_mark.h"

#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(DownloadMark, Component)

static constexpr int DOWNLOAD_FRAMES = 8;
static constexpr double DOWNLOAD_FRAME_SECONDS = 0.1;

void DownloadMark::OnCreate() {
    m_Icon = Object().Get<Sprite>();
    m_Icon->SetAlpha(0);
}

// Its list may have been hidden when the news came.
void DownloadMark::OnEnable() {
    // A flourish that was cut off by hiding is not played again.
    Turn(m_state == State::Ending ? State::Hidden : m_state);
}

void DownloadMark::Turn(State state) {
    m_state = state;
    m_animation.Stop();
    if (!m_Icon || !IsActive()) return;
    if (state == State::Hidden) return Rest();
    m_Icon->SetAlpha(1);
    if (state == State::Waiting) Show("down", 1);
    if (state == State::Moving) m_animation = Move();
    if (state == State::Ending) m_animation = End();
}

void DownloadMark::Rest() {
    m_Icon->SetAlpha(0);
}

void DownloadMark::Show(const char* motion, int frame) {
    m_Icon->SetSpriteName(fmt::format("{}_{}0{}", m_pictures, motion, frame));
}

Routine DownloadMark::Move() {
    for (int frame = 0;; frame = (frame + 1) % DOWNLOAD_FRAMES) {
        Show("down", frame + 1);
        co_await Seconds(DOWNLOAD_FRAME_SECONDS);
    }
}

Routine DownloadMark::End() {
    for (int frame = 1; frame <= DOWNLOAD_FRAMES; ++frame) {
        Show("end", frame);
        // The eighth picture stands for two seconds before the fade begins.
        co_await Seconds(frame < DOWNLOAD_FRAMES ? DOWNLOAD_FRAME_SECONDS : 2);
    }
    // Fades in steps of 0.05 down to about 0.1; Rest then settles what the place shows.
    while (m_Icon->Alpha() > 0.1f) {
        m_Icon->SetAlpha(m_Icon->Alpha() - 0.05f);
        co_await Seconds(0.01);
    }
    m_state = State::Hidden;
    Rest();
}
