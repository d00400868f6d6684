/*
 * Shows the songs in a wrapping list and passes the chosen one on. The list fills its rows by
 * index; a selected row gives its song to the container, which shows it and has the player play
 * it. The container's buttons then start the game or leave the list.
 */
#include "games/shooter/play/song_list.h"

#include "core/widgets/move_label.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/spectrum_music_player.h"

REFLECT(Spectrum_MusicInfo, Component, FIELDS(title, singer, bpm), METHODS(OnSelectMusic))
REFLECT(Spectrum_MusicListWrap, CustomWrap)
REFLECT(Spectrum_MusicContainer, Component, FIELDS(title, singer, bpm), METHODS(OnPlay, OnCloseMusicList))

// ---- A row

void Spectrum_MusicInfo::SetMusicInfo(Song song) {
    data = std::move(song);
    title->SetText(data->title);
    singer->SetText(data->singer);
    bpm->SetText(data->bpm);
    Object().SetActive(true);
}

void Spectrum_MusicInfo::OnSelectMusic() {
    PartOfScreen<Spectrum_MusicContainer>(*this)->SetMusicInfo(data);
}

// ---- The list

void Spectrum_MusicListWrap::SetMusicList(std::vector<Song> songs) {
    musicDataList = std::move(songs);
    // Rows count downwards from 0. With three songs the range is -3 to 0, and index 3 has no song,
    // so InitItem hides that row.
    SetRange(-int(musicDataList.size()), 0);
    Reset();
}

void Spectrum_MusicListWrap::InitItem(SceneObject& row, int, int realIndex) {
    auto index = size_t(std::abs(realIndex));
    row.SetName(std::to_string(index));
    if (musicDataList.empty()) return;
    Ref<Spectrum_MusicInfo> info = row.Get<Spectrum_MusicInfo>();
    // Rows are used again for other songs; SetMusicInfo also switches a hidden row back on.
    index < musicDataList.size() ? info->SetMusicInfo(musicDataList[index]) : info->DisableMusicInfo();
}

// ---- The chosen song

void Spectrum_MusicContainer::OnCreate() {
    player = PartOfScreen<Spectrum_MusicPlayer>(*this);
}

void Spectrum_MusicContainer::SetMusicInfo(Song song) {
    title->SetText(song->title);
    singer->SetText(song->singer);
    bpm->SetText(song->bpm);
    // Moves the song away, so the labels are filled before it.
    player->PlayMusic(std::move(song));
}

void Spectrum_MusicContainer::OnPlay() {
    player->PlayGame();
}

void Spectrum_MusicContainer::OnCloseMusicList() {
    player->ExitMusicList();
}
