/*
 * Shows title, singer, tempo, difficulty and remaining time of the current song. OnStart fills the
 * labels once and stores the length; the announcement of the music then fixes a start time, and
 * from there each frame derives the seconds left from the real clock. Until that announcement the
 * full length stays on show.
 */
#include "play/stage/board/music_info_classic.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/widgets/move_label.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "room/state/waitingroom_state.h"

REFLECT(MusicInfo_Classic, Component, FIELDS(m_NameLabel, m_TimeLabel, m_BPM, m_Difficult))

static std::shared_ptr<MusicInfo> SongOfThisGame() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // The room's selected mode wins; without a room the scene manager's counts. A style that is
    // neither Classic nor Bubble keeps song id 1.
    GAMEMODE mode = room ? room->m_SelectMode() : GAMEMODE(SceneManager::GameMode());
    GAMEMODE_TYPE style = CustomFunction::GetModeType(mode);
    int id = 1;
    if (style == GAMEMODE_TYPE::CLASSIC) id = Settings::GetInt("MusicID");
    if (style == GAMEMODE_TYPE::BUBBLE) id = Settings::GetInt("MusicID_Bubble");
    return SoundManager::MusicInfoTable()->GetMusicInfo(id, mode);
}

// Level 5 gives five stars, level 6 gives "★ X 6", and 0 gives an empty text.
static std::string DifficultyStars(int level) {
    if (level > 5) return fmt::format("★ X {}", level);
    std::string stars;
    for (int i = 0; i < level; ++i) stars += "★";
    return stars;
}

void MusicInfo_Classic::OnCreate() {
    EventHub::OnIngameMusicStart.Add(this, &MusicInfo_Classic::MusicStart);
}

void MusicInfo_Classic::OnStart() {
    std::shared_ptr<MusicInfo> song = SongOfThisGame();
    if (!song) return;
    m_NameLabel->SetText(fmt::format("{} - {}", song->Title(), song->Singer()));
    m_length = double(SyncManager::SoundDelay()) + song->Time();
    ShowTime(song->Time());
    m_BPM->SetText(fmt::format("bpm {}", song->m_BPM));
    m_Difficult->SetText(DifficultyStars(song->m_Level));
}

void MusicInfo_Classic::SetDepth(int depth) {
    Object().Get<Panel>()->SetDepth(depth);
    // The name has a panel of its own, which has to be moved along and stays one step above the
    // board's.
    m_NameLabel->Object().Get<Panel>()->SetDepth(depth + 1);
}

void MusicInfo_Classic::SetVisible(bool isVisible) {
    Object().Get<Panel>()->SetAlpha(isVisible);
}

// A song that is taken up again after a pause is announced again.
void MusicInfo_Classic::MusicStart() {
    // The time already played is subtracted: music announced at 100 s with 2 s played started at
    // 98. Later announcements leave the start as it is.
    if (!std::exchange(m_isStart, true)) m_startTime = Time::RealSinceStart() - SoundManager::Inst()->PlayTime();
}

float MusicInfo_Classic::PlayLength() const {
    return float(m_startTime + m_length - Time::RealSinceStart());
}

void MusicInfo_Classic::OnFrame() {
    // Rounding up keeps 0:01 on show until the last second is over; past the end the value is
    // negative and is held at 0.
    if (m_isStart) ShowTime(std::max(0, int(std::ceil(PlayLength()))));
}

void MusicInfo_Classic::ShowTime(int seconds) {
    // The text is built only when the second changes. 125 becomes "2:05".
    if (std::exchange(m_shownSeconds, seconds) != seconds)
        m_TimeLabel->SetText(fmt::format("{}:{:02}", seconds / 60, seconds % 60));
}
