#include "room/slots/player_slot_down_icon.h"

#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(PlayerSlot_DownIcon, Component)

static constexpr int MARK_FRAMES = 8;
static constexpr double MARK_FRAME_SECONDS = 0.1;

void PlayerSlot_DownIcon::OnCreate() {
    m_Icon = Object().Get<Sprite>();
}

// Its list may have been hidden while the news came.
void PlayerSlot_DownIcon::OnEnable() {
    m_Icon->SetAlpha(0);
    if (m_isDownloading) DownStart();
}

void PlayerSlot_DownIcon::DownStart() {
    Cancel();
    m_isDownloading = true;
    if (IsActive()) m_animation = ShowDownloading();
}

void PlayerSlot_DownIcon::DownEnd() {
    if (!m_isDownloading) return;
    Cancel();
    if (IsActive()) m_animation = ShowDone();
    EventHub::DownloadMusic_Apply(m_UID, false);
}

void PlayerSlot_DownIcon::Hide() {
    Cancel();
    EventHub::DownloadMusic_Apply(m_UID, false);
    if (m_Icon) m_Icon->SetAlpha(0);
}

void PlayerSlot_DownIcon::Cancel() {
    m_animation.Stop();
    m_isDownloading = false;
}

Routine PlayerSlot_DownIcon::ShowDownloading() {
    m_Icon->SetAlpha(1);
    for (int frame = 0;; frame = (frame + 1) % MARK_FRAMES) {
        m_Icon->SetSpriteName(fmt::format("wait_slot_music_down0{}", frame + 1));
        co_await Seconds(MARK_FRAME_SECONDS);
    }
}

Routine PlayerSlot_DownIcon::ShowDone() {
    m_Icon->SetAlpha(1);
    for (int frame = 1; frame <= MARK_FRAMES; ++frame) {
        m_Icon->SetSpriteName(fmt::format("wait_slot_music_end0{}", frame));
        co_await Seconds(frame < MARK_FRAMES ? MARK_FRAME_SECONDS : 2);
    }
    while (m_Icon->Alpha() > 0.1f) {
        m_Icon->SetAlpha(m_Icon->Alpha() - 0.05f);
        co_await Seconds(0.01);
    }
    m_Icon->SetAlpha(0);
}
