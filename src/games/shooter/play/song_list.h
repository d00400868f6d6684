/*
 * Declares the parts of the song list, which pass one shared song record from the list to a row,
 * and from the selected row to the container that talks to the player.
 */
#pragma once
#include "core/widgets/custom_wrap.h"

class MoveLabel;
class Spectrum_MusicContainer;
class Spectrum_MusicPlayer;
struct Spectrum_MusicData;

// A row of the song list.
class Spectrum_MusicInfo : public Component {
    COMPONENT(Spectrum_MusicInfo)
public:
    using Song = std::shared_ptr<Spectrum_MusicData>;
    void SetMusicInfo(Song song);
    void DisableMusicInfo() { Object().SetActive(false); }
    void OnSelectMusic();

private:
    Ref<MoveLabel> title, singer, bpm;
    // Handed to the container on selection, so a row must be filled before it can be chosen.
    Song data;
};

// Owns the songs and fills a row whenever InitItem asks for an index, so rows needn't match songs
// in number.
class Spectrum_MusicListWrap : public CustomWrap {
    COMPONENT(Spectrum_MusicListWrap)
public:
    using Song = std::shared_ptr<Spectrum_MusicData>;
    void SetMusicList(std::vector<Song> songs);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    std::vector<Song> musicDataList;
};

// The chosen song above the list, and the way into it.
class Spectrum_MusicContainer : public Component {
    COMPONENT(Spectrum_MusicContainer)
public:
    using Song = std::shared_ptr<Spectrum_MusicData>;
    void OnCreate() override;
    void SetMusicInfo(Song song);
    void OnPlay();
    void OnCloseMusicList();

private:
    Ref<MoveLabel> title, singer, bpm;
    Ref<Spectrum_MusicPlayer> player;
};
