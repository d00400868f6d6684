/*
 * Keeps one position in a circular copy of the jukebox list and moves it on when the music falls
 * silent. ResetPlayList rebuilds the copy and places the position just before the wanted song, so
 * nothing new is heard until a step. Step moves the position and hands the song there to the
 * SoundManager; OnFrame steps forward once a song has ended. The SoundManager's own playing and
 * paused flags, not mJukeBoxState, tell OnFrame when that is.
 */
#include "core/sound/juke_box.h"

#include "app/player_prefs_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"

REFLECT(JukeBox, Component)

void JukeBox::OnCreate() {
    ResetPlayList(nullptr);
}

bool JukeBox::IsDownloaded(MusicInfo& song) {
    // Without a registry every song counts as downloaded, so Step passes over none.
    Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst();
    return !registry || registry->CheckDownloaded(song.ABInfo());
}

void JukeBox::ResetPlayList(const Song& song) {
    MusicInfoTable* table = SoundManager::MusicInfoTable();
    table->ResetPlayList();
    mMusicInfoList.clear();
    for (int i = 0; i < table->GetLength(); ++i) mMusicInfoList.push_back(table->GetJukeBoxIndex(i));
    int count = int(mMusicInfoList.size());
    // Shuffles from the back: entry i - 1 swaps with one of the first i entries, which may be
    // itself.
    if (PlayerPrefsManager::GetShufflePlayListFlag() != 0)
        for (int i = count; i > 1; --i)
            std::swap(mMusicInfoList[size_t(i - 1)], mMusicInfoList[size_t(Chance::Cosmetic().Int(0, i))]);
    auto isWanted = [&](const Song& entry) { return song && entry->m_ID == song->m_ID; };
    auto wanted = std::ranges::find_if(mMusicInfoList, isWanted);
    int next = wanted == mMusicInfoList.end() ? 0 : int(wanted - mMusicInfoList.begin());
    // Stands one before the wanted song, since Step moves before it plays. With 5 songs and the
    // wanted one at 0 this gives (0 + 5 - 1) % 5 = 4, and a step forward lands on 0.
    mCurrentIndex = count ? (next + count - 1) % count : 0;
    m_pauseUntil = 0;
}

JukeBox::Song JukeBox::At(int offset) const {
    int count = int(mMusicInfoList.size());
    // Adding count keeps the sum from going negative: from index 0 of 5, offset -1 gives 4.
    return count ? mMusicInfoList[size_t((mCurrentIndex + offset + count) % count)] : nullptr;
}
JukeBox::Song JukeBox::m_Now() const {
    return At(0);
}
JukeBox::Song JukeBox::m_Pre() const {
    return mMusicInfoList.size() > 2 ? At(-1) : nullptr;
}
JukeBox::Song JukeBox::m_Next() const {
    return mMusicInfoList.size() > 1 ? At(1) : nullptr;
}

void JukeBox::Step(int direction) {
    int count = int(mMusicInfoList.size());
    if (count == 0) return;
    auto move = [&] { mCurrentIndex = (mCurrentIndex + direction + count) % count; };
    move();
    // Lists of one or two songs skip the download check.
    if (count > 2) {
        int steps = 0;
        for (; steps < count && !IsDownloaded(*m_Now()); ++steps) move();
        // After a full round the index is back on the first candidate. PlayNow still gets that
        // song, while Rest keeps OnFrame from stepping on for ten seconds.
        if (steps == count) {
            if (UIManager::Inst()) UIManager::Inst()->Popup_OK("다운로드된 음원을 찾지 못하였습니다.");
            Rest();
        }
    }
    PlayNow();
}

void JukeBox::PlayNow() {
    mJukeBoxState = eJukeBoxState::Play;
    SoundManager::Inst()->SetIsPause(false);
    SoundManager::Inst()->PlayBGM(m_Now());
    EventHub::PlayJukeBox(m_Now().get());
}

void JukeBox::OnFrame() {
    if (!m_isTurnOn || NowPlaying() || NowPause() || Time::RealSinceStart() < m_pauseUntil) return;
    bool wasHeard = bool(SoundManager::Inst()->NowMusic());
    // Silence without any current music counts as a miss. With 3 songs, the fourth miss in a row
    // leads to Rest instead of another step.
    m_missed = wasHeard ? 0 : m_missed + 1;
    if (m_missed > int(mMusicInfoList.size())) return Rest();
    Forward();
}

void JukeBox::Rest() {
    m_missed = 0;
    m_pauseUntil = Time::RealSinceStart() + 10;
}

void JukeBox::Pause() {
    bool isPause = mJukeBoxState == eJukeBoxState::Play;
    mJukeBoxState = isPause ? eJukeBoxState::Pause : eJukeBoxState::Play;
    SoundManager::Inst()->PauseBGM(isPause);
}

// The song is only tested for null; what plays depends on where ResetPlayList left mCurrentIndex.
void JukeBox::PlayFromPlayList(const Song& song) {
    if (mJukeBoxState == eJukeBoxState::Play)
        SoundManager::Inst()->StopBGM();
    else if (!song && !SoundManager::Inst()->NowMusic())
        return;
    Forward();
}

void JukeBox::TurnOn() {
    SoundManager::Inst()->StopBGM();
    if (mJukeBoxState == eJukeBoxState::Create || mJukeBoxState == eJukeBoxState::Play) Forward();
    m_isTurnOn = true;
}

void JukeBox::TurnOff() {
    // With the flag off, OnFrame doesn't take the silence for the end of a song. mJukeBoxState
    // stays as it is, and TurnOn decides by it whether to step.
    m_isTurnOn = false;
    SoundManager::Inst()->StopBGM();
}

// There is room for one volume, so pause and resume must alternate; a second pause would overwrite
// the value to restore.
void JukeBox::WaitingRoom_Pause() {
    m_Volume = SoundManager::Inst()->BGMVolume();
    SoundManager::Inst()->BGMVolume(0);
}

void JukeBox::WaitingRoom_Resume() {
    SoundManager::Inst()->BGMVolume(m_Volume);
}

bool JukeBox::NowPlaying() const {
    return SoundManager::Inst()->isPlaying();
}
bool JukeBox::NowPause() const {
    return SoundManager::Inst()->isPause();
}
